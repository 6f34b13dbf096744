const names = (text: string) => text.split(/\s+/);

/** Data tables that are needed together. The content build packs each list into one archive for the main and one for the review edition. */
export const tableArchives = {
  login: names('randname opening avatar rolemode minganci ClientTip NetCode loadingtip btnlimit explain global'),
  /** Tables that any feature may read at any time. The login's tables are loaded by then. */
  common: names(`minganci switch eventAchieveAmount petAwakeParam petSkillMosaic ability item petBagExtend excellenceComeConfig legionConfig
    teamUpConfig catchEventConfig shopconfig mainMap mainNpc mainMonstersBoss mainBattleAllTypeEvent mainBattleEvent mainLevel ClientTip NetCode npc
    npcdirection petdirection mapmonster loadingtip drop merge pettype petskill stage_buff result pet petrarity bagClassify equipment features
    randomPetGrowth petevolution petAwakeLevel petAwakeDefault catchMap global friendConfig playerExp vipprivilege pvpScoresection skill
    system_message explain gymCoordinates treasureTasks direct getgashapon exgashapon gashaponlucky task achievementTotalRewards
    plantationGroundUnlock plantationConfig expeditionRewards expeditionWarConfig expeditionDepot card_reward advertising petStarLevel petexperience
    petseerlimit teamTreasure petStarUp tovani_recharge btnlimit newguide guidetype skyTowerConfig mainMonsters fast_fight_reward gymMaps
    normalPetGroup ballExchange activity_name`),
  bag: names(`petcharacter petbaptize petcharconsume petinit lvup_consumed starup_consumed petMixRate petMixGrowth petreset kivarondrop petAwakeRise
    equipQualityLevel equipQualityParam`),
  catch: names('cost petinit legendPetGroup excellenceComeDate catchRandomEventGroup born kivaronPool catchAuxiliarySkill'),
  gym: names('gymUpdate gymOccupyReward gymConfig'),
  arena: names('pvpConfig pvpRefreshCost pvpRankReward teamUpRefreshCost teamUpRankReward legionRefreshCost legionTreasureSize legionTreasureSharePercent'),
  tower: names('skyTower skyTowerRanking skyTowerMonsters skyTowerBox boxListUnlock openBoxWithDiamond'),
  dex: names('petinit Kivadex Kivadex_reward Kivadex_type kivaron_Reward'),
  hunt: names('treasureConfig completeTasksWithDiamonds'),
  gacha: names('kivamart gashapon'),
  market: names('exchange ballMart ballMartconfig'),
  recharge: names('exchange vipdesc vip_extra_reward'),
};
