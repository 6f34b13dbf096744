import type { BattlePropertyName } from '@/data/index.ts';

/** Page of `buffCtrl` that shows a raised stat. The next page shows the same stat lowered. */
const statStagePages: Partial<Record<BattlePropertyName, number>> = { 攻击能力变化: 1, 特攻能力变化: 3, 防御能力变化: 5, 特防能力变化: 7, 速度能力变化: 9, 回避能力变化: 11, 会心等级变化: 13, 命中能力变化: 15 };
const statePages: Partial<Record<BattlePropertyName, number>> = { 冰冻: 17, 混乱: 18, 剧毒: 19, 麻痹: 20, 束缚: 21, 睡眠: 22, 畏缩: 23, 硬直: 24, 中毒: 25, 着迷: 26, 灼伤: 27 };

/** The page of `buffCtrl` for a state; 0 is empty. */
export function getStatePage(name: BattlePropertyName, value: number): number {
  const stage = statStagePages[name];
  if (stage) return value > 0 ? stage : stage + 1;
  return statePages[name] ?? 0;
}
