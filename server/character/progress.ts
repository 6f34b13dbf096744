import { S2C_MainBattleData } from '@proto';
import { findUnmetLimit, getButtonLimit, isButtonOpen, type Progress } from '@/config/queries/limits.ts';
import { getNextMainLevel } from '@/config/queries/mainline.ts';
import { getPrivilegeAt } from '@/config/queries/vip.ts';
import { type BtnlimitConfig, GetMainLevelTable } from '@/config/index.ts';
import type { Character } from './character.ts';

/** The player's progress on the main line: the level reached, the next trainer there, and the level where the team earns its income. */
export const progress = (me: Character) =>
  me.getSaved('mainline', () => {
    const first = GetMainLevelTable().all()[0]?.LevelId ?? 0;
    return S2C_MainBattleData.create({ CurBattleMaxLevelId: first, CurHangupLevelId: first });
  });

/** `last`: last level whose boss reward was given; `at`: server time of the latest victory over a boss, in seconds. */
export const getVictories = (me: Character) => me.getSaved('victories', (): { last: number; at?: number } => ({ last: 0 }));
/** The first level whose boss isn't beaten. After the very last boss this is the last level's number plus 1, although there is no such level. */
export function getFrontier(me: Character): number {
  const { CurBattleMaxLevelId: at } = progress(me);
  return getVictories(me).last === at && !getNextMainLevel(at) ? at + 1 : at;
}
export const hasPassed = (me: Character, level: number): boolean => level < getFrontier(me);

/** Replaces levels that the tables no longer contain with the last one before them. */
export function replaceMissingLevels(me: Character): void {
  const mine = progress(me), levels = GetMainLevelTable().all();
  const findLevel = (id: number) => (levels.findLast(({ LevelId }) => LevelId <= id) ?? levels[0])?.LevelId ?? 0;
  const [reached, idles] = [findLevel(mine.CurBattleMaxLevelId), findLevel(mine.CurHangupLevelId)];
  if (reached !== mine.CurBattleMaxLevelId) Object.assign(mine, { CurBattleMaxLevelId: reached, CurBattleMaxNpcIndex: 0 });
  if (idles !== mine.CurHangupLevelId) Object.assign(mine, { CurHangupLevelId: idles, CurHangupNpcIndex: 0 });
}

function getUnlockProgress(me: Character): Progress {
  const { player, pets } = me.state;
  return {
    stage: progress(me).CurBattleMaxLevelId,
    serverAge: me.world.second - player.OpenServerTime,
    level: player.Level,
    vip: player.VipLevel,
    pets: pets.length,
    hasPet: (level, rarity) => pets.some((pet) => pet.Level >= level && pet.Rarity >= rarity),
  };
}
/** Limits with higher ids don't exist in the review edition. The server reads only the main edition's tables. */
const REVIEW_MAX_LIMIT_ID = 30;
/** Whether the feature behind a button of the client is unlocked for the character. */
export function isOpen(me: Character, button: string): boolean {
  const isUnlimited = me.world.state.review && (getButtonLimit(button)?.Id ?? 0) > REVIEW_MAX_LIMIT_ID;
  return isUnlimited || isButtonOpen(getUnlockProgress(me), button);
}
export const meetsUnlockLimit = (me: Character, row: BtnlimitConfig): boolean => findUnmetLimit(getUnlockProgress(me), row.OpenlimitType, row.OpenlimitValue) < 0;

export const getPrivilege = (me: Character, key: string): number => getPrivilegeAt(key, me.player.VipLevel);
