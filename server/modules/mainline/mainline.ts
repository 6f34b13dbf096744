import { S2C_MainBattleData } from '@proto';
import { GetMainLevelTable } from '@/config/index.ts';
import { getIdleIncome, getMainLevel, getNextMainLevel, getBossRewards } from '@/config/queries/mainline.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, toStacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { createNpcTeam } from '../../battle/monsters.ts';
import { getAppearance, getPassersBy } from '../../people/people.ts';
import { getFrontier, getVictories, progress } from '../../character/progress.ts';
import { startBattle } from '../../battle/running-battles.ts';
import { updateIdleBox } from './idle.ts';
import { prepareFight } from '../social/lent-pets.ts';
import { count } from '../../character/tasks.ts';

const MAX_PASSERS_BY = 10;

export function load(me: Character): void {
  updateIdleBox(me);
  me.push(S2C_MainBattleData.create({ ...progress(me), CurBattleMaxLevelId: getFrontier(me) }));
}

/** The client stops a trainer's fight at a disconnect, but the server has already counted it as won: sends the progress again. */
export const resume = load;

/** Beating a boss again pays the income of at most this many seconds. */
const MAX_REPEAT_SECONDS = 300;

/** Puts the player at a stage, which is the id of a level or an index into the table of levels. */
function moveToStage(me: Character, stage: number, beaten = 0): void {
  const levels = GetMainLevelTable().all();
  const level = levels.find((l) => l.LevelId === stage) ?? levels[Math.min(stage, levels.length - 1)];
  if (!level) return;
  Object.assign(progress(me), { CurBattleMaxLevelId: level.LevelId, CurBattleMaxNpcIndex: beaten, CurHangupLevelId: level.LevelId, CurHangupNpcIndex: beaten });
  getVictories(me).last = 0;
  load(me);
}

export const commands: Commands = {
  /** Puts the player at a stage, with `beaten` of its trainers beaten. */
  resetStage: (me, stage, beaten = 0) => moveToStage(me, Number(stage), Number(beaten)),
  /** Puts the player at the stage after the given one. */
  passStage(me, stage) {
    const at = GetMainLevelTable().all().findIndex((l) => l.LevelId === Number(stage));
    moveToStage(me, (at < 0 ? Number(stage) : at) + 1);
  },
};

function setIdleLevel(me: Character, level: number): void {
  const mine = progress(me);
  if (mine.CurHangupLevelId === level) return;
  updateIdleBox(me);
  mine.CurHangupLevelId = level;
  mine.CurHangupNpcIndex = level === mine.CurBattleMaxLevelId ? mine.CurBattleMaxNpcIndex : 0;
}

/**
 * Rewards a victory over a boss. The client then moves to the next level by itself. Only after the last level does it need a message (`load`).
 * There the player can beat the boss again, for the income since the last victory. That income covers at least one second, because clients
 * take an empty reward for the full reward of the level.
 */
function rewardBossVictory(me: Character, level: number) {
  const mine = getVictories(me), { second } = me.world, waited = Math.min(Math.max(second - (mine.at ?? 0), 1), MAX_REPEAT_SECONDS);
  mine.at = second;
  const next = getNextMainLevel(level);
  // Also moves on players who beat this boss when the next level didn't exist yet.
  if (next) Object.assign(progress(me), { CurBattleMaxLevelId: next.LevelId, CurBattleMaxNpcIndex: 0 });
  if (level <= mine.last) return give(me, toStacks(getIdleIncome(level, waited)));
  mine.last = level;
  if (!next) load(me);
  return give(me, toStacks(getBossRewards(level)));
}

export const handlers: Handlers = {
  C2S_GetRandFriend(me, { Count }) {
    const others = getPassersBy(me);
    return { PlayerList: Array.from({ length: Math.min(Math.max(0, Count), MAX_PASSERS_BY, others.length) }, () => getAppearance(others.splice(me.world.randomBetween(0, others.length - 1), 1)[0]!)) };
  },
  C2S_ChangeHangupLevel(me, { LevelId }) {
    if (!getMainLevel(LevelId) || LevelId > progress(me).CurBattleMaxLevelId) return ErrorCode.Err_Param;
    setIdleLevel(me, LevelId);
    return { BattleLevelId: LevelId };
  },
  /** Fights against trainers are always won, without a battle. After the last trainer comes the level's boss, with a real battle. */
  C2S_ChallengeMainBattle(me, { LevelId, NpcIndex, HelpPetPlayerId }) {
    const mine = progress(me);
    const level = getMainLevel(LevelId);
    const atFrontier = LevelId === mine.CurBattleMaxLevelId;
    const reached = atFrontier ? mine.CurBattleMaxNpcIndex : (level?.NpcId.length ?? 0) - 1;
    if (!level || LevelId > mine.CurBattleMaxLevelId || NpcIndex < 0 || NpcIndex > reached) {
      // The client believes that it is further on: sends it the real progress.
      load(me);
      return ErrorCode.Err_Param;
    }
    setIdleLevel(me, LevelId);
    if (NpcIndex >= level.NpcId.length) {
      const own = prepareFight(me, { mode: 'main', friend: HelpPetPlayerId });
      if (typeof own === 'number') return own;
      return { TeamList: startBattle(me, createNpcTeam(me.world, level.BossId, level.MapName), (won) => (won ? rewardBossVictory(me, LevelId) : []), { own }) };
    }
    if (atFrontier && NpcIndex === reached) mine.CurBattleMaxNpcIndex++;
    mine.CurHangupNpcIndex = atFrontier ? Math.min(NpcIndex + 1, mine.CurBattleMaxNpcIndex) : 0;
    count(me, TaskConditionType.挂机击杀x波怪);
  },
};
