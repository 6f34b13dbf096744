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
  // Who has beaten the last boss of all is told the level behind him: clients stay on the last one, and know.
  me.push(S2C_MainBattleData.create({ ...mine, CurBattleMaxLevelId: victories(me).last === at && !getNextMainLevel(at) ? at + 1 : at }));
}

/** Clients give up a trainer's fight that a cut has interrupted; here he is beaten. */
export const resume = load;

/** The last level whose boss has paid, and the second of the latest victory over a boss. */
export const victories = (me: Character) => me.part('victories', (): { last: number; at?: number } => ({ last: 0 }));
/** So many seconds' income brings the last boss of all at most when he is beaten again. */
const MOST_AGAIN = 300;

/** Stages are named by their place in the row (0 is the first) or by the level's id. */
function reach(me: Character, stage: number, beaten = 0): void {
  const levels = GetMainLevelTable().all();
  const level = levels.find((l) => l.LevelId === stage) ?? levels[Math.min(stage, levels.length - 1)];
  if (!level) return;
  Object.assign(progress(me), { CurBattleMaxLevelId: level.LevelId, CurBattleMaxNpcIndex: beaten, CurHangupLevelId: level.LevelId, CurHangupNpcIndex: beaten });
  victories(me).last = 0;
  load(me);
}

export const commands: Commands = {
  /** With so many of its trainers beaten. */
  resetStage: (me, stage, beaten = 0) => reach(me, Number(stage), Number(beaten)),
  /** The stage counts as won: the one behind it is reached. */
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
 * The client moves ahead by itself after a victory; only behind the last level it has to be told. There it stays, and the boss can be beaten again: for
 * the income of the time since then. A second's at least, also after the clock was set back: clients take an empty reward for the level's whole one.
 */
function beatBoss(me: Character, level: number) {
  const mine = victories(me), { second } = me.world, waited = Math.min(Math.max(second - (mine.at ?? 0), 1), MOST_AGAIN);
  mine.at = second;
  const next = getNextMainLevel(level);
  // Also for who had beaten him when there was no level behind him yet.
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
  /** Trainers lose every time, without rounds; behind the last of them waits the level's boss. */
  C2S_ChallengeMainBattle(me, { LevelId, NpcIndex, HelpPetPlayerId }) {
    const mine = progress(me);
    const level = getMainLevel(LevelId);
    const atFrontier = LevelId === mine.CurBattleMaxLevelId;
    const reached = atFrontier ? mine.CurBattleMaxNpcIndex : (level?.NpcId.length ?? 0) - 1;
    if (!level || LevelId > mine.CurBattleMaxLevelId || NpcIndex < 0 || NpcIndex > reached) {
      // A client that asks for this thinks that it is further: it goes on from where it is.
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
