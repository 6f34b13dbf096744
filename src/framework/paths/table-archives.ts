const names = (text: string) => text.split(/\s+/);

/** Data tables that are wanted together. The content build packs each list into one file, for either edition. */
export const tableArchives = {
  login: names('randname opening avatar rolemode minganci ClientTip NetCode loadingtip btnlimit explain global'),
  /** What every feature may read at any moment; the login's tables are there by then. */
  common: names(`minganci switch eventAchieveAmount petAwakeParam petSkillMosaic ability item petBagExtend excellenceComeConfig legionConfig
    teamUpConfig catchEventConfig shopconfig mainMap mainNpc mainMonstersBoss mainBattleAllTypeEvent mainBattleEvent mainLevel ClientTip NetCode npc
    npcdirection petdirection mapmonster loadingtip drop merge pettype petskill stage_buff result pet petrarity bagClassify equipment features
    randomPetGrowth petevolution petAwakeLevel petAwakeDefault catchMap global friendConfig playerExp vipprivilege pvpScoresection skill
    system_message explain gymCoordinates treasureTasks direct getgashapon exgashapon gashaponlucky task achievementTotalRewards
    plantationGroundUnlock plantationConfig expeditionRewards expeditionWarConfig expeditionDepot card_reward advertising petStarLevel petexperience
    petseerlimit teamTreasure petStarUp tovani_recharge btnlimit newguide guidetype skyTowerConfig mainMonsters fast_fight_reward gymMaps
    normalPetGroup ballExchange activity_name`),
};
