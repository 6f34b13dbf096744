/**
 * Groups the names of data tables by the archive that holds them, so that several missing tables
 * can be fetched with one request. Each list is written as text and split at whitespace, which
 * lets it run over several lines; a space at either end would add an empty name. The key is part
 * of the archive's path, as in "res/plf/tables_gym.zip", and a name such as "gymConfig" stands for
 * "res/config_data/gymConfig.json". A table may be in several lists: "petinit" is in bag, catch
 * and dex, and common repeats seven of the login's tables.
 */
const splitNames = (text: string) => text.split(/\s+/);

/** Data tables that are needed together. The content build packs each list into one archive for the main and one for the review edition. */
export const tableArchives = {
  login: splitNames('randname opening avatar rolemode minganci ClientTip NetCode loadingtip btnlimit explain global'),
  /** Tables that any feature may read at any time. The login's tables are loaded by then. */
  common: splitNames(`minganci switch eventAchieveAmount petAwakeParam petSkillMosaic ability item petBagExtend excellenceComeConfig legionConfig
    teamUpConfig catchEventConfig shopconfig mainMap mainNpc mainMonstersBoss mainBattleAllTypeEvent mainBattleEvent mainLevel ClientTip NetCode npc
    npcdirection petdirection mapmonster loadingtip drop merge pettype petskill stage_buff result pet petrarity bagClassify equipment features
    randomPetGrowth petevolution petAwakeLevel petAwakeDefault catchMap global friendConfig playerExp vipprivilege pvpScoresection skill
    system_message explain gymCoordinates treasureTasks direct getgashapon exgashapon gashaponlucky task achievementTotalRewards
    plantationGroundUnlock plantationConfig expeditionRewards expeditionWarConfig expeditionDepot card_reward advertising petStarLevel petexperience
    petseerlimit teamTreasure petStarUp tovani_recharge btnlimit newguide guidetype skyTowerConfig mainMonsters fast_fight_reward gymMaps
    normalPetGroup ballExchange activity_name`),
  bag: splitNames(`petcharacter petbaptize petcharconsume petinit lvup_consumed starup_consumed petMixRate petMixGrowth petreset kivarondrop petAwakeRise
    equipQualityLevel equipQualityParam`),
  catch: splitNames('cost petinit legendPetGroup excellenceComeDate catchRandomEventGroup born kivaronPool catchAuxiliarySkill'),
  gym: splitNames('gymUpdate gymOccupyReward gymConfig'),
  arena: splitNames('pvpConfig pvpRefreshCost pvpRankReward teamUpRefreshCost teamUpRankReward legionRefreshCost legionTreasureSize legionTreasureSharePercent'),
  tower: splitNames('skyTower skyTowerRanking skyTowerMonsters skyTowerBox boxListUnlock openBoxWithDiamond'),
  dex: splitNames('petinit Kivadex Kivadex_reward Kivadex_type kivaron_Reward'),
  hunt: splitNames('treasureConfig completeTasksWithDiamonds'),
  gacha: splitNames('kivamart gashapon'),
  market: splitNames('exchange ballMart ballMartconfig'),
  recharge: splitNames('exchange vipdesc vip_extra_reward'),
};
