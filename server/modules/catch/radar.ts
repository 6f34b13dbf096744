/*
 * Answers radar requests and counts searches towards tasks.
 */
import { TaskConditionType } from '@/config/task-conditions.ts';
import { CatchErrorCode } from '../../catch/codes.ts';
import { getRadarState, searchForLegend } from '../../catch/radar.ts';
import type { Handlers } from '../../module.ts';
import { count } from '../../character/tasks.ts';

export const handlers: Handlers = {
  C2S_LegendPet: (me) => getRadarState(me),
  C2S_UpdateLegendPet(me) {
    const found = searchForLegend(me);
    // A number is an error code. Finding no legend still counts as a search, the other errors
    // don't.
    if (typeof found !== 'number' || found === CatchErrorCode.noLegend) count(me, TaskConditionType.探测传说精灵x次);
    return found;
  },
};
