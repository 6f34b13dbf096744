import { type MessageName, typeOf } from '@proto';

const READ_REQUESTS: readonly MessageName[] = [
  'C2S_BackActCommGetInfo', 'C2S_CheckPlayerInfo', 'C2S_FindPlayer', 'C2S_FriendIsCatch', 'C2S_GetAllFriendPlantation', 'C2S_GetAllShelvesBall', 'C2S_GetBaseBattleRecord', 'C2S_GetBattleRecord',
  'C2S_GetBattleRecordData', 'C2S_GetExchangeRecord', 'C2S_GetExpedition', 'C2S_GetFriendPlantation', 'C2S_GetFriendSkyTowerBox', 'C2S_GetGymData', 'C2S_GetGymDataByGuid', 'C2S_GetGymRecord',
  'C2S_GetHelpPet', 'C2S_GetLegion', 'C2S_GetMyGymData', 'C2S_GetPlantation', 'C2S_GetPlantationDiary', 'C2S_GetPVPLeague', 'C2S_GetRandFriend', 'C2S_GetSelfCampGym', 'C2S_GetSkyTower',
  'C2S_GetSkyTowerBox', 'C2S_GetTeamUpBattle', 'C2S_GetTeamUpBattleAllInvite', 'C2S_GetTeamUpBattleAllTeam', 'C2S_GetTreasureHunt', 'C2S_GlobalRank', 'C2S_GymCampInfoGet', 'C2S_LegendPet',
  'C2S_QueRank', 'C2S_ReleasePetPreview', 'C2S_RequestWaresList', 'C2S_ResetPetPreview', 'C2S_SearchGym', 'C2S_Shop_Query', 'C2S_TaskStatus',
];

/** Requests that change something only the first time. If they are repeated, the server gives the same answer again. */
const IDEMPOTENT_REQUESTS: readonly MessageName[] = ['C2S_ChooseCamp', 'C2S_CompleteGuide', 'C2S_WXPaySuccess'];

/** Whether a request may be sent again if its answer got lost with the connection, because a second one changes nothing. */
export function isRepeatable(request: { Preview?: number; IsPreview?: number }): boolean {
  return !!(request.Preview || request.IsPreview) || [...READ_REQUESTS, ...IDEMPOTENT_REQUESTS].includes(typeOf(request)!.typeName as MessageName);
}

/**
 * Requests that cost something. After the answer, the same button or another one is under the player's finger, so a hasty second tap could cost again.
 * Raising a level isn't among them, because players tap quickly there on purpose.
 */
const SINGLE_TAP_REQUESTS: readonly MessageName[] = [
  'C2S_EquipQualityUp', 'C2S_EquipStarUp', 'C2S_ExchangeItem', 'C2S_FastFight', 'C2S_Lottery', 'C2S_PetCharacterUpdate', 'C2S_PetIndividualUpdate', 'C2S_PetMixGrowthUp', 'C2S_PetStarUp', 'C2S_RequestBuyWare', 'C2S_Shop_Buy', 'C2S_Shop_Refresh',
  'C2S_UpdateLegionEnemyList', 'C2S_UpdatePVPLeagueEnemyList', 'C2S_UpdateSkyTowerBox', 'C2S_UpdateTeamUpBattleEnemyList', 'C2S_WatchAD',
];
/** Whether the button of this request takes no taps for a moment after the answer, so that a hasty second tap does nothing. */
export const isSingleTap = (request: object): boolean => SINGLE_TAP_REQUESTS.includes(typeOf(request)!.typeName as MessageName);
