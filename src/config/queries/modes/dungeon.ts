import { AdventureStageType } from '@/framework/constants.ts';

/** For each kind of stage, the VIP privilege that sets the number of visits per day. */
export const STAGE_VISIT_PRIVILEGES: Readonly<Record<number, string>> = {
  [AdventureStageType.金币副本]: 'GoldadventureTimes',
  [AdventureStageType.糖果副本]: 'ExpadventureTimes',
  [AdventureStageType.星星副本]: 'StarsadventureTimes',
};

/** Number of a stage in the player's list of cleared stages. */
export const getStageCode = (kind: number, level: number): number => 100 * kind + level;
/** Name of a stage in the button-limit table, whose row says when the stage opens. The entrance to a kind of stages opens together with its level 1. */
export const getStageLimitName = (kind: number, level = 1): string => `lubo_${getStageCode(kind, level)}`;
