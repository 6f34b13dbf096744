import { S2C_MainBattleData } from '@proto';
import { GetMainLevelTable } from '@/config/index.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Character } from '../character.ts';
import type { Commands, Handlers } from '../module.ts';

/** The level that the player has reached, his next trainer there, and the level where his team fights meanwhile. */
export const progress = (me: Character) =>
  me.part('mainline', () => {
    const first = GetMainLevelTable().all()[0]?.LevelId ?? 0;
    return S2C_MainBattleData.create({ CurBattleMaxLevelId: first, CurHangupLevelId: first });
  });

export function load(me: Character): void {
  me.push(S2C_MainBattleData.create(progress(me)));
}

/** Stages are named by their place in the row (0 is the first) or by the level's id. */
function reach(me: Character, stage: number): void {
  const levels = GetMainLevelTable().all();
  const level = levels.find((l) => l.LevelId === stage) ?? levels[Math.min(stage, levels.length - 1)];
  if (!level) return;
  Object.assign(progress(me), { CurBattleMaxLevelId: level.LevelId, CurBattleMaxNpcIndex: 0, CurHangupLevelId: level.LevelId, CurHangupNpcIndex: 0 });
  load(me);
}

export const commands: Commands = {
  resetStage: (me, stage) => reach(me, Number(stage)),
  /** The stage counts as won: the one behind it is reached. */
  passStage(me, stage) {
    const at = GetMainLevelTable().all().findIndex((l) => l.LevelId === Number(stage));
    reach(me, (at < 0 ? Number(stage) : at) + 1);
  },
};

export const handlers: Handlers = {
  C2S_ChangeHangupLevel(me, { LevelId }) {
    const mine = progress(me);
    if (!GetMainLevelTable().Get_levelId(LevelId) || LevelId > mine.CurBattleMaxLevelId) return ErrorCode.Err_Param;
    mine.CurHangupLevelId = LevelId;
    mine.CurHangupNpcIndex = LevelId === mine.CurBattleMaxLevelId ? mine.CurBattleMaxNpcIndex : 0;
    return { BattleLevelId: LevelId };
  },
};
