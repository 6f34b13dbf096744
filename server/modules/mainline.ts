/*
 * Moves a player along the main line of levels. The progress holds two places: the frontier, which
 * is the furthest level and trainer reached, and the place where the team idles. Requests are
 * checked against the frontier first, then `idleAt` moves the team, and only then is a trainer
 * beaten or a boss battle started. A won boss battle comes back through `beatBoss`, which sets the
 * next frontier.
 */
import { type BattleInitTeam, S2C_MainBattleData } from '@proto';
import { GetMainLevelTable, GetMainMonstersBossTable, GetMainNpcTable, type MainLevelConfig, type MainMonstersBossConfig, PetPropertyIndex } from '@/config/index.ts';
import { getMainLevel, getNextMainLevel, getPassReward } from '@/config/queries/mainline.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, stacks } from '../bag.ts';
import { battleTeam } from '../battle.ts';
import type { Character } from '../character.ts';
import type { Commands, Handlers } from '../module.ts';
import { newPet, refreshStats, setRow } from '../pets.ts';
import { progress } from '../progress.ts';
import type { World } from '../world.ts';
import { startBattle } from './battles.ts';
import { settleIdleBox } from './idle.ts';
import { count } from './tasks.ts';

export function load(me: Character): void {
  settleIdleBox(me);
  me.push(S2C_MainBattleData.create(progress(me)));
}

/** Stages are named by their place in the row (0 is the first) or by the level's id. */
function reach(me: Character, stage: number): void {
  const levels = GetMainLevelTable().all();
  // A number that is no level id counts as a place, and one past the end gives the last level:
  // with 50 levels, 99 becomes index 49. Negative numbers and NaN find nothing and change nothing.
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

function idleAt(me: Character, level: number): void {
  const mine = progress(me);
  if (mine.CurHangupLevelId === level) return;
  // Must run before the level changes, so that the box is settled with the old level still in the
  // progress.
  settleIdleBox(me);
  mine.CurHangupLevelId = level;
  mine.CurHangupNpcIndex = level === mine.CurBattleMaxLevelId ? mine.CurBattleMaxNpcIndex : 0;
}

/** The client moves ahead by itself after a victory, so nothing is pushed. */
function beatBoss(me: Character, level: number) {
  const next = getNextMainLevel(level);
  // After the last level there is no next one, and the frontier stays where it is.
  if (next) Object.assign(progress(me), { CurBattleMaxLevelId: next.LevelId, CurBattleMaxNpcIndex: 0 });
  return give(me, stacks(getPassReward(level)));
}

function bossTeam(world: World, level: MainLevelConfig): BattleInitTeam {
  const group = GetMainNpcTable().Get_npcId(level.BossId)?.[0]?.MonsterGroup;
  const pets = (GetMainMonstersBossTable().Get_bossID(group) ?? []).map((row) => monster(world, row));
  return battleTeam({ PlayerId: String(level.BossId), PlayerName: level.MapName }, pets);
}

function monster(world: World, row: MainMonstersBossConfig) {
  const pet = newPet(world, row.Petid, { Level: row.Monsterlv, Star: row.Star, AwakeLevel: row.WakeupLv });
  // Maps stat names to the spelling of the table's columns: `MAtk` reads `Matk_init`, `Matk_seer`
  // and `Matk_grow`.
  const trained = { Hp: 'Hp', Atk: 'Atk', Def: 'Def', MAtk: 'Matk', MDef: 'Mdef', Speed: 'Speed' } as const;
  setRow(pet, PetPropertyIndex.individual, (stat) => row[`${trained[stat]}_init`]);
  setRow(pet, PetPropertyIndex.seer, (stat) => row[`${trained[stat]}_seer`]);
  setRow(pet, PetPropertyIndex.growth, (stat) => row[`${trained[stat]}_grow`]);
  refreshStats(pet);
  return pet;
}

export const handlers: Handlers = {
  C2S_ChangeHangupLevel(me, { LevelId }) {
    if (!getMainLevel(LevelId) || LevelId > progress(me).CurBattleMaxLevelId) return ErrorCode.Err_Param;
    idleAt(me, LevelId);
    return { BattleLevelId: LevelId };
  },
  /** Trainers lose every time, without rounds; behind the last of them waits the level's boss. */
  C2S_ChallengeMainBattle(me, { LevelId, NpcIndex }) {
    const mine = progress(me);
    const level = getMainLevel(LevelId);
    const atFrontier = LevelId === mine.CurBattleMaxLevelId;
    // The highest index allowed. With three trainers a passed level ends at 2, so its boss can't
    // be fought again; at the frontier, 3 opens the boss once all trainers are beaten.
    const reached = atFrontier ? mine.CurBattleMaxNpcIndex : (level?.NpcId.length ?? 0) - 1;
    if (!level || LevelId > mine.CurBattleMaxLevelId || NpcIndex < 0 || NpcIndex > reached) return ErrorCode.Err_Param;
    idleAt(me, LevelId);
    if (NpcIndex >= level.NpcId.length) return { TeamList: startBattle(me, bossTeam(me.world, level), (won) => (won ? beatBoss(me, LevelId) : [])) };
    if (atFrontier && NpcIndex === reached) mine.CurBattleMaxNpcIndex++;
    // Relies on the increment above: beating trainer 2 as the newest one raises the limit to 3,
    // and the team moves on to 3.
    mine.CurHangupNpcIndex = atFrontier ? Math.min(NpcIndex + 1, mine.CurBattleMaxNpcIndex) : 0;
    count(me, TaskConditionType.挂机击杀x波怪);
  },
};
