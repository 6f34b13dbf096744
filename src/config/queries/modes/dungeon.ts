import { AdventureStageType } from '@/framework/constants.ts';

/** For each kind of stage, the VIP privilege that sets the number of visits per day. */
export const STAGE_VISITS: Readonly<Record<number, string>> = {
  [AdventureStageType.金币副本]: 'GoldadventureTimes',
  [AdventureStageType.糖果副本]: 'ExpadventureTimes',
  [AdventureStageType.星星副本]: 'StarsadventureTimes',
};

/** Number of a stage in the player's list of cleared stages. */
export const stageCode = (kind: number, level: number): number => 100 * kind + level;
/** Name of a stage in the button-limit table. Level 1 unlocks the whole kind. */
export const stageLock = (kind: number, level = 1): string => `lubo_${stageCode(kind, level)}`;
