import { type MessageName, typeOf } from '@proto';

const READS: readonly MessageName[] = [
  'C2S_BackActCommGetInfo', 'C2S_CheckPlayerInfo', 'C2S_FindPlayer', 'C2S_FriendIsCatch', 'C2S_GetAllFriendPlantation', 'C2S_GetAllShelvesBall', 'C2S_GetBaseBattleRecord', 'C2S_GetBattleRecord',
  'C2S_GetBattleRecordData', 'C2S_GetExchangeRecord', 'C2S_GetExpedition', 'C2S_GetFriendPlantation', 'C2S_GetFriendSkyTowerBox', 'C2S_GetGymData', 'C2S_GetGymDataByGuid', 'C2S_GetGymRecord',
  'C2S_GetHelpPet', 'C2S_GetLegion', 'C2S_GetMyGymData', 'C2S_GetPlantation', 'C2S_GetPlantationDiary', 'C2S_GetPVPLeague', 'C2S_GetRandFriend', 'C2S_GetSelfCampGym', 'C2S_GetSkyTower',
  'C2S_GetSkyTowerBox', 'C2S_GetTeamUpBattle', 'C2S_GetTeamUpBattleAllInvite', 'C2S_GetTeamUpBattleAllTeam', 'C2S_GetTreasureHunt', 'C2S_GlobalRank', 'C2S_GymCampInfoGet', 'C2S_LegendPet',
  'C2S_QueRank', 'C2S_ReleasePetPreview', 'C2S_RequestWaresList', 'C2S_ResetPetPreview', 'C2S_SearchGym', 'C2S_Shop_Query', 'C2S_TaskStatus',
];

/** The server answers them as before when it has heard them already. */
const HEARD_ONCE: readonly MessageName[] = ['C2S_ChooseCamp', 'C2S_CompleteGuide', 'C2S_WXPaySuccess'];

/** A request that changes nothing more may go out again when a cut has taken its answer. */
export function isRepeatable(request: { Preview?: number; IsPreview?: number }): boolean {
  return !!(request.Preview || request.IsPreview) || [...READS, ...HEARD_ONCE].includes(typeOf(request)!.typeName as MessageName);
}

/** Their buttons stay where they are, or lie over others, and the next tap costs again. Levels aren't among them: there quick taps are meant. */
const ONE_A_TAP: readonly MessageName[] = [
  'C2S_EquipStarUp', 'C2S_ExchangeItem', 'C2S_FastFight', 'C2S_Lottery', 'C2S_PetCharacterUpdate', 'C2S_PetIndividualUpdate', 'C2S_PetMixGrowthUp', 'C2S_PetStarUp', 'C2S_RequestBuyWare', 'C2S_Shop_Buy', 'C2S_Shop_Refresh',
  'C2S_UpdateLegionEnemyList', 'C2S_UpdatePVPLeagueEnemyList', 'C2S_UpdateSkyTowerBox', 'C2S_UpdateTeamUpBattleEnemyList', 'C2S_WatchAD',
];
/** The second of two hasty taps isn't meant for what the first has brought. */
export const isOneATap = (request: object): boolean => ONE_A_TAP.includes(typeOf(request)!.typeName as MessageName);
