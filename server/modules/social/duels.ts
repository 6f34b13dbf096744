import { S2C_NoticePlayerCompareFight, S2C_SendInitBattleTeam } from '@proto';
import { BattleType, DuelStatus } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { fight, SEEDS } from '../../battle/fight.ts';
import { ownTeam, playerTeam } from '../../battle/teams.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { neighbours } from '../../people/people.ts';
import { joinBattle } from '../../battle/running.ts';
import { ties } from './friends.ts';

const SECONDS = 10;
/** Bots answer a request after `NEIGHBOUR_MS`, and refuse it with a probability of `BUSY`. */
const NEIGHBOUR_MS = 2000;
const BUSY = 0.25;
/** Seconds that a player has to wait between two requests. */
const PAUSE = 2;
/** Extra seconds for an answer that is still on its way, or for a player who is reconnecting. */
const GRACE = 3;
/** A request for a duel. `id`: the character who was asked, empty once the request has been answered or cancelled; `second`: when it was sent. */
interface Question {
  id: string;
  second: number;
}
const asked = new WeakMap<Character, Question>();

function notice(to: Character, from: Character, status: number): void {
  const { Id: PlayerId, Name: PlayerName, Icon: PlayerIcon, HeadBorderId: PlayerHeadBorderId, Sex: PlayerSex, Level: PlayerLevel, VipLevel: PlayerVip, RealSvrId } = from.player;
  to.push(S2C_NoticePlayerCompareFight.create({ PlayerId, PlayerName, PlayerIcon, PlayerHeadBorderId, PlayerSex, PlayerLevel, PlayerVip, RealSvrId, Status: status, LeftTime: SECONDS }));
}

/** Refuses a request when its time is up, or when one of the two players has been offline for some seconds. */
function watch(question: Question, me: Character, other: Character): void {
  const { world } = me;
  let together = world.second;
  const stop = world.every(1000, () => {
    if (asked.get(me) !== question || !question.id) return stop();
    if (me.link && other.link) together = world.second;
    if (world.second - question.second <= SECONDS + GRACE && world.second - together <= GRACE) return;
    question.id = '';
    notice(me, other, DuelStatus.refuses);
  });
}

/** Starts a duel. Both players see the same fight, each from their own side. */
function duel(challenger: Character, other: Character): void {
  asked.delete(challenger);
  asked.delete(other);
  const outcome = fight(ownTeam(challenger), playerTeam(other), challenger.world.between(0, SEEDS));
  for (const [me, opponent] of [[challenger, other], [other, challenger]] as const) {
    if (!me.isPlayer) continue;
    const TeamList = joinBattle(me, BattleType.PVP, [ownTeam(me), playerTeam(opponent)], outcome);
    me.push(S2C_SendInitBattleTeam.create({ Code: ErrorCode.Sucess, TeamList }));
  }
}

/** Answers the request of `to`. If that is gone, both had asked each other and the duel has already begun. */
function answerOf(other: Character, to: Character, accepts: boolean): number {
  const question = asked.get(to);
  if (!question) return ErrorCode.Sucess;
  if (question.id !== other.id) return accepts ? ErrorCode.Err_Duel_Over : ErrorCode.Sucess;
  notice(to, other, accepts ? DuelStatus.accepts : DuelStatus.refuses);
  if (accepts) duel(to, other);
  else question.id = '';
  return ErrorCode.Sucess;
}

export const handlers: Handlers = {
  C2S_ReqCompareFight(me, { PlayerId }) {
    const other = me.world.character(PlayerId);
    if (!other || other === me) return ErrorCode.Err_NoPlayer;
    if (!other.link && other.isPlayer) return ErrorCode.Err_Player_Offline;
    if (me.world.isWithin(PAUSE, asked.get(me)?.second ?? 0)) return ErrorCode.Err_CD;
    const question = { id: PlayerId, second: me.world.second };
    asked.set(me, question);
    if (!other.isPlayer) return void me.world.after(NEIGHBOUR_MS, () => answerOf(other, me, me.world.random() > BUSY));
    watch(question, me, other);
    // A player who has blocked the challenger gets no request, and the challenger doesn't notice.
    if (!ties(other).blocked.includes(me.id)) notice(other, me, DuelStatus.asks);
  },
  C2S_ResCompareFight(me, { PlayerId, Status }) {
    const other = me.world.character(PlayerId);
    if (other) return answerOf(me, other, Status === DuelStatus.accepts);
  },
  C2S_CancelCompareFight(me) {
    const question = asked.get(me);
    if (question) question.id = '';
  },
};

export const commands: Commands = {
  /** A bot asks the player for a duel. */
  duel(me) {
    const other = me.world.draw(neighbours(me.world));
    if (!other) return;
    asked.set(other, { id: me.id, second: me.world.second });
    notice(me, other, DuelStatus.asks);
  },
};
