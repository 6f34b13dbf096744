import { S2C_MainBattleData } from '@proto';
import { GetMainLevelTable } from '@/config/index.ts';
import { getIdleIncome, getMainLevel, getNextMainLevel, getPassReward } from '@/config/queries/mainline.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, stacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { npcTeam } from '../../battle/monsters.ts';
import { appearance, passersBy } from '../../people/people.ts';
import { progress } from '../../character/progress.ts';
import { startBattle } from '../../battle/running.ts';
import { settleIdleBox } from './idle.ts';
import { setOut } from '../social/lent-pets.ts';
import { count } from '../../character/tasks.ts';

const MOST_MET = 10;

export function load(me: Character): void {
  settleIdleBox(me);
  const mine = progress(me), { CurBattleMaxLevelId: at } = mine;
  // After the very last boss, sends the last level's number plus 1: clients stay at the last level, but know that its boss is beaten.
  me.push(S2C_MainBattleData.create({ ...mine, CurBattleMaxLevelId: victories(me).last === at && !getNextMainLevel(at) ? at + 1 : at }));
}

/** The client stops a trainer's fight at a disconnect, but the server has already counted it as won: sends the progress again. */
export const resume = load;

/** `last`: last level whose boss reward was given; `at`: server time of the latest victory over a boss, in seconds. */
export const victories = (me: Character) => me.part('victories', (): { last: number; at?: number } => ({ last: 0 }));
/** Beating a boss again pays the income of at most this many seconds. */
const MOST_AGAIN = 300;

/** Puts the player at a stage, which is the id of a level or an index into the table of levels. */
function reach(me: Character, stage: number, beaten = 0): void {
  const levels = GetMainLevelTable().all();
  const level = levels.find((l) => l.LevelId === stage) ?? levels[Math.min(stage, levels.length - 1)];
  if (!level) return;
  Object.assign(progress(me), { CurBattleMaxLevelId: level.LevelId, CurBattleMaxNpcIndex: beaten, CurHangupLevelId: level.LevelId, CurHangupNpcIndex: beaten });
  victories(me).last = 0;
  load(me);
}

export const commands: Commands = {
  /** Puts the player at a stage, with `beaten` of its trainers beaten. */
  resetStage: (me, stage, beaten = 0) => reach(me, Number(stage), Number(beaten)),
  /** Puts the player at the stage after the given one. */
  passStage(me, stage) {
    const at = GetMainLevelTable().all().findIndex((l) => l.LevelId === Number(stage));
    reach(me, (at < 0 ? Number(stage) : at) + 1);
  },
};

function idleAt(me: Character, level: number): void {
  const mine = progress(me);
  if (mine.CurHangupLevelId === level) return;
  settleIdleBox(me);
  mine.CurHangupLevelId = level;
  mine.CurHangupNpcIndex = level === mine.CurBattleMaxLevelId ? mine.CurBattleMaxNpcIndex : 0;
}

/**
 * Rewards a victory over a boss. The client then moves to the next level by itself. Only after the last level does it need a message (`load`).
 * There the player can beat the boss again, for the income since the last victory. That income covers at least one second, because clients
 * take an empty reward for the full reward of the level.
 */
function beatBoss(me: Character, level: number) {
  const mine = victories(me), { second } = me.world, waited = Math.min(Math.max(second - (mine.at ?? 0), 1), MOST_AGAIN);
  mine.at = second;
  const next = getNextMainLevel(level);
  // Also moves on players who beat this boss when the next level didn't exist yet.
  if (next) Object.assign(progress(me), { CurBattleMaxLevelId: next.LevelId, CurBattleMaxNpcIndex: 0 });
  if (level <= mine.last) return give(me, stacks(getIdleIncome(level, waited)));
  mine.last = level;
  if (!next) load(me);
  return give(me, stacks(getPassReward(level)));
}

export const handlers: Handlers = {
  C2S_GetRandFriend(me, { Count }) {
    const others = passersBy(me);
    return { PlayerList: Array.from({ length: Math.min(Math.max(0, Count), MOST_MET, others.length) }, () => appearance(others.splice(me.world.between(0, others.length - 1), 1)[0]!)) };
  },
  C2S_ChangeHangupLevel(me, { LevelId }) {
    if (!getMainLevel(LevelId) || LevelId > progress(me).CurBattleMaxLevelId) return ErrorCode.Err_Param;
    idleAt(me, LevelId);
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
    idleAt(me, LevelId);
    if (NpcIndex >= level.NpcId.length) {
      const own = setOut(me, { mode: 'main', friend: HelpPetPlayerId });
      if (typeof own === 'number') return own;
      return { TeamList: startBattle(me, npcTeam(me.world, level.BossId, level.MapName), (won) => (won ? beatBoss(me, LevelId) : []), { own }) };
    }
    if (atFrontier && NpcIndex === reached) mine.CurBattleMaxNpcIndex++;
    mine.CurHangupNpcIndex = atFrontier ? Math.min(NpcIndex + 1, mine.CurBattleMaxNpcIndex) : 0;
    count(me, TaskConditionType.挂机击杀x波怪);
  },
};
