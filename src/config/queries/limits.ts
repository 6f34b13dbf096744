import { GetBtnlimitTable } from '../tables/index.ts';
import type { List } from '../table.ts';

/** Conditions that can unlock a feature. The numbers are those of the button-limit table. */
export const LimitType = { 关卡: 1, 开服天数: 2, 等级: 3, vip等级: 4, 精灵数量: 5, 精灵等级: 6, 精灵稀有度: 7 } as const;

/** How far a player has come. */
export interface Progress {
  /** The furthest main-line level. */
  readonly stage: number;
  /** Seconds since the player's server opened. */
  readonly serverAge: number;
  readonly level: number;
  readonly vip: number;
  readonly pets: number;
  hasPet(level: number, rarity: number): boolean;
}

const DAY_SECONDS = 24 * 3600;
/** Checks for each condition. Level and rarity must be met by one and the same pet, so either check gets the other's value as `paired`. */
const limitChecks: Record<number, (me: Progress, value: number, paired: number) => boolean> = {
  [LimitType.关卡]: (me, stage) => me.stage >= stage,
  [LimitType.开服天数]: (me, day) => me.serverAge >= DAY_SECONDS * (day - 1),
  [LimitType.等级]: (me, level) => me.level >= level,
  [LimitType.vip等级]: (me, vip) => me.vip >= vip,
  [LimitType.精灵数量]: (me, count) => me.pets >= count,
  [LimitType.精灵等级]: (me, level, rarity) => me.hasPet(level, rarity),
  [LimitType.精灵稀有度]: (me, rarity, level) => me.hasPet(level, rarity),
};
const PAIRED_LIMITS: Record<number, number> = { [LimitType.精灵等级]: LimitType.精灵稀有度, [LimitType.精灵稀有度]: LimitType.精灵等级 };

/** Returns the index of the first condition that isn't met, or -1. `types` and `values` belong together by position. */
export function findUnmetLimit(me: Progress, types: List, values: List): number {
  const valueOf = (type: number | undefined) => values[types.indexOf(type ?? -1)] ?? 0;
  return types.findIndex((type, i) => {
    if (!limitChecks[type]) console.error(`未知限制类型:${type}`);
    return !limitChecks[type]?.(me, values[i] ?? 0, valueOf(PAIRED_LIMITS[type]));
  });
}

export const getButtonLimit = (name: string) => GetBtnlimitTable().Get_btnName(name)?.[0];
/** Whether the feature behind a button is unlocked. Always true for a button without conditions. */
export function isButtonOpen(me: Progress, name: string): boolean {
  const row = getButtonLimit(name);
  return !row || findUnmetLimit(me, row.OpenlimitType, row.OpenlimitValue) < 0;
}
