/*
 * Hands out the reward for catching all pets of a map and tells clients which species are caught.
 * The reward's state is kept per map in the player's variables. `load` sends the catch list and
 * then, through `newDay`, today's visits, which are also sent alone when the day changes.
 */
import { S2C_NotifyExcellenceComeData, S2C_SendAllMapPetCatchStatus } from '@proto';
import { GetCatchMapTable, GetNormalPetGroupTable } from '@/config/index.ts';
import { ActBackType, TaskStatus } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { getCaughtSpecies, CATCH_REWARD_VARIABLE } from '../../catch/caught-species.ts';
import { CatchErrorCode } from '../../catch/codes.ts';
import { VISIT_GROUP, getTodaysVisits } from '../../catch/pet-visits.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { setPair } from '../../character/variables.ts';
import type { Handlers } from '../../module.ts';
import { details } from '../activity/activities.ts';

export const handlers: Handlers = {
  C2S_GetCatchAllPetReward(me, { MapId }) {
    const row = GetCatchMapTable().Get(MapId);
    const state = me.state.pairs[CATCH_REWARD_VARIABLE]?.[MapId];
    // Checked first, so that a second claim gets its own code instead of the general one.
    if (state === TaskStatus.完成已领奖) return CatchErrorCode.rewardTaken;
    if (!row || state !== TaskStatus.完成未领奖) return ErrorCode.Err_Param;
    setPair(me, CATCH_REWARD_VARIABLE, MapId, TaskStatus.完成已领奖);
    // A missing count means 1: ids [5, 6] with counts [3] give three of 5 and one of 6.
    return { RewardList: give(me, row.AllCatchRewardID.map((id, i): Stack => [id, row.AllCatchRewardCount[i] ?? 1])) };
  },
};

details.set(ActBackType.Act_Back_Type_超越来袭, () => ({ Param: String(VISIT_GROUP) }));

export function newDay(me: Character): void {
  me.push(S2C_NotifyExcellenceComeData.create({ List: getTodaysVisits(me.world) }));
}

export function load(me: Character): void {
  const StatusList = GetNormalPetGroupTable().all().flatMap(({ Group, Monsterid: PetId }) => {
    // Only the group's first map is used; species of a group without a map are left out.
    const MapId = GetCatchMapTable().Get_group(Group)?.[0]?.Id;
    return MapId ? { MapId, PetId, BallId: getCaughtSpecies(me)[MapId]?.[PetId] ?? 0 } : [];
  });
  me.push(S2C_SendAllMapPetCatchStatus.create({ StatusList }));
  newDay(me);
}
/** Clients mark a species as caught when the ball animation ends. A disconnect may have prevented that, so the list is sent again. */
export const resume = load;
