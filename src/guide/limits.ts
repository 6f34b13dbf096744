import { clientFormat } from '@/config/queries/formats.ts';
import { GetBtnlimitTable, GetMainLevelTable } from '@/config/tables/index.ts';
import { GameDataMgr } from '@/data/index.ts';
import { windows } from '@/framework/above.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';

const DAY = 24 * 3600;
const RARITIES = ['', '普通', '稀有', '史诗', '传说', '超越'];

/** What a function can wait for; the numbers are those of the button-limit table. */
export const LimitType = { 关卡: 1, 开服天数: 2, 等级: 3, vip等级: 4, 精灵数量: 5, 精灵等级: 6, 精灵稀有度: 7 } as const;

interface Limit {
  /** `paired` is the value of the other pet limit of the same list: both ask for one and the same pet. */
  met(value: number, paired: number): boolean;
  tip(value: number): string;
}
const data = () => GameDataMgr.getInstance();
const somePet = (level: number, rarity: number) => data().bagData.petsData.some((pet) => pet.info.Level >= level && pet.rarity >= rarity);
const player = () => data().playerData.info.Player;
const tip = (key: string) => (value: number) => ConfigHelper.getClientTip(key).replace('{0}', String(value));

const limits: Record<number, Limit> = {
  [LimitType.关卡]: {
    met: (level) => data().hangupData.getMaxHangupLevelId() >= level,
    tip: (level) => ConfigHelper.getClientTip('需要解锁').replace('{0}', () => GetMainLevelTable().Get_levelId(level)?.[0]?.MapName ?? '???'),
  },
  [LimitType.开服天数]: { met: (day) => GameTimeMgr.getInstance().secondTime - (player()?.OpenServerTime ?? 0) >= DAY * (day - 1), tip: tip('开服第几天') },
  [LimitType.等级]: { met: (level) => data().playerData.Lv >= level, tip: tip('等级不足') },
  [LimitType.vip等级]: { met: (level) => data().playerData.vip >= level, tip: tip('vip等级不足') },
  [LimitType.精灵数量]: { met: (count) => data().bagData.petsData.length >= count, tip: tip('精灵数量不足') },
  [LimitType.精灵等级]: { met: (level, rarity) => somePet(level, rarity), tip: (level) => clientFormat('精灵等级不足', level) },
  [LimitType.精灵稀有度]: { met: (rarity, level) => somePet(level, rarity), tip: (rarity) => clientFormat('精灵稀有度不足', RARITIES[rarity] ? ConfigHelper.getClientTip(RARITIES[rarity]) : '') },
};
const PAIRS: Record<number, number> = { [LimitType.精灵等级]: LimitType.精灵稀有度, [LimitType.精灵稀有度]: LimitType.精灵等级 };

/** Both lists belong together, place by place. With `showTip` the player reads what is missing first. */
export function checkIsMeetLimit(types: readonly number[], values: readonly number[], showTip = false): boolean {
  const valueOf = (type: number | undefined) => values[types.indexOf(type ?? -1)] ?? 0;
  const missing = types.findIndex((type, i) => !limitOf(type)?.met(values[i] ?? 0, valueOf(PAIRS[type])));
  if (missing < 0) return true;
  if (showTip) windows.showTip(getTip(types[missing]!, values[missing] ?? 0));
  return false;
}

export function getTip(type: number, value: number): string {
  return limitOf(type)?.tip(value) ?? '?????';
}

function limitOf(type: number): Limit | undefined {
  if (!limits[type]) console.error(`未知限制类型:${type}`);
  return limits[type];
}

export const limitOfButton = (name: string) => GetBtnlimitTable().Get_btnName(name)?.[0];
