/*
 * Compares the player's progress with the limits of a feature and words the refusal.
 * `checkIsMeetLimit` gives `progress` to `findUnmetLimit` and gets back an index into the two
 * parallel arrays. The type at that index picks the tip, and the value fills it in.
 */
import { clientFormat } from '@/config/queries/formats.ts';
import { findUnmetLimit, LimitType, type Progress } from '@/config/queries/limits.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { UIMgr } from '@/ui/UIMgr.ts';

/**
 * The index is the rarity, and the entry is the key of its client tip: rarity 2 gives '稀有'.
 */
const RARITY_NAMES = ['', '普通', '稀有', '史诗', '传说', '超越'];

/**
 * Getters, so that each check reads the current data and not a copy from load time.
 */
const progress: Progress = {
  get stage() {
    return data().hangupData.getMaxHangupLevelId();
  },
  get serverAge() {
    return GameTimeMgr.getInstance().secondTime - (data().playerData.info.Player?.OpenServerTime ?? 0);
  },
  get level() {
    return data().playerData.Lv;
  },
  get vip() {
    return data().playerData.vip;
  },
  get pets() {
    return data().bagData.petsData.length;
  },
  // One and the same pet must reach both values; an empty bag never does.
  hasPet: (level, rarity) => data().bagData.petsData.some((pet) => pet.info.Level >= level && pet.rarity >= rarity),
};

const tip = (key: string) => (value: number) => clientFormat(key, value);
const tipByLimitType: Record<number, (value: number) => string> = {
  [LimitType.关卡]: (level) => clientFormat('需要解锁', getMainLevel(level)?.MapName ?? '???'),
  [LimitType.开服天数]: tip('开服第几天'),
  [LimitType.等级]: tip('等级不足'),
  [LimitType.vip等级]: tip('vip等级不足'),
  [LimitType.精灵数量]: tip('精灵数量不足'),
  [LimitType.精灵等级]: (level) => clientFormat('精灵等级不足', level),
  [LimitType.精灵稀有度]: (rarity) => clientFormat('精灵稀有度不足', RARITY_NAMES[rarity] ? ConfigHelper.getClientTip(RARITY_NAMES[rarity]) : ''),
};

/** Whether all limits are met; `values[i]` belongs to `types[i]`. With `showTip`, a tip tells the player about the first unmet one. */
export function checkIsMeetLimit(types: readonly number[], values: readonly number[], showTip = false): boolean {
  const missing = findUnmetLimit(progress, types, values);
  if (missing < 0) return true;
  // A type without a matching value counts as 0 in the tip.
  if (showTip) UIMgr.getInstance().showListTip(getTip(types[missing]!, values[missing] ?? 0));
  return false;
}

/**
 * A type that has no entry in the map still yields a visible text.
 */
const getTip = (type: number, value: number): string => tipByLimitType[type]?.(value) ?? '?????';
