import { AdventureStageType } from '@/framework/constants.ts';

/** The privilege that says how often a day each kind of stage pays. */
export const STAGE_VISITS: Readonly<Record<number, string>> = {
  [AdventureStageType.金币副本]: 'GoldadventureTimes',
  [AdventureStageType.糖果副本]: 'ExpadventureTimes',
  [AdventureStageType.星星副本]: 'StarsadventureTimes',
};

/** A stage in the player's list of those that he has cleared. */
export const stageCode = (kind: number, level: number): number => 100 * kind + level;
/** A stage in the table of locks; the first one is its kind's own door. */
export const stageLock = (kind: number, level = 1): string => `lubo_${stageCode(kind, level)}`;
