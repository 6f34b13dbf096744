import type { CompleteTreasureHuntCondition, Pet } from '@proto';
import { getTreasureInfo } from './modes.ts';

export const TreasureConditionType = { 等级: 1, 星级: 2, 稀有度: 3, 属性: 4 } as const;

/** Whether a pet meets a condition of a treasure-hunt task. */
export function meetsCondition({ PetRaceType, Level, Star, Rarity }: Pick<Pet, 'PetRaceType' | 'Level' | 'Star' | 'Rarity'>, { ConditionType, ConditionValue }: CompleteTreasureHuntCondition): boolean {
  switch (ConditionType) {
    case TreasureConditionType.等级: return Level >= ConditionValue;
    case TreasureConditionType.星级: return Star >= ConditionValue;
    case TreasureConditionType.稀有度: return Rarity >= ConditionValue;
    case TreasureConditionType.属性: return PetRaceType.includes(ConditionValue);
    default: return true;
  }
}

/** A task that is finished early gets an end time this many seconds in the past. */
const END_MARGIN_SECONDS = 10;
/** New start time for a task that is finished early, so that it counts as over. */
export const getBackdatedStart = (task: number, now: number): number => now - (getTreasureInfo(task)?.TaskTime ?? 0) - END_MARGIN_SECONDS;
