import { S2C_NoticePlayerCompareFight, S2C_SendInitBattleTeam } from '@proto';
import { BattleType, DuelStatus } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { fight, MAX_SEED } from '../../battle/fight.ts';
import { createOwnTeam, createPlayerTeam } from '../../battle/teams.ts';
import type { Character } from '../../character/character.ts';
import type { Commands, Handlers } from '../../module.ts';
import { getBots } from '../../people/people.ts';
import { joinBattle } from '../../battle/running-battles.ts';
import { getSocialState } from './friends.ts';

const ANSWER_SECONDS = 10;
/** Bots answer a request after `BOT_ANSWER_DELAY_MS`, and refuse it with a probability of `BOT_REFUSAL_CHANCE`. */
const BOT_ANSWER_DELAY_MS = 2000;
const BOT_REFUSAL_CHANCE = 0.25;
/** Seconds that a player has to wait between two requests. */
const REQUEST_INTERVAL_SECONDS = 2;
/** Extra seconds for an answer that is still on its way, or for a player who is reconnecting. */
const GRACE_SECONDS = 3;
/** A request for a duel. `id`: the character who was asked, empty once the request has been answered or cancelled; `second`: when it was sent. */
interface DuelRequest {
  id: string;
  second: number;
}
const duelRequests = new WeakMap<Character, DuelRequest>();

function sendNotice(to: Character, from: Character, status: number): void {
  const { Id: PlayerId, Name: PlayerName, Icon: PlayerIcon, HeadBorderId: PlayerHeadBorderId, Sex: PlayerSex, Level: PlayerLevel, VipLevel: PlayerVip, RealSvrId } = from.player;
  to.push(S2C_NoticePlayerCompareFight.create({ PlayerId, PlayerName, PlayerIcon, PlayerHeadBorderId, PlayerSex, PlayerLevel, PlayerVip, RealSvrId, Status: status, LeftTime: ANSWER_SECONDS }));
}

/** Refuses a request when its time is up, or when one of the two players has been offline for some seconds. */
function watchRequest(request: DuelRequest, me: Character, other: Character): void {
  const { world } = me;
  let lastTogether = world.second;
  const stop = world.every(1000, () => {
    if (duelRequests.get(me) !== request || !request.id) return stop();
    if (me.link && other.link) lastTogether = world.second;
    if (world.second - request.second <= ANSWER_SECONDS + GRACE_SECONDS && world.second - lastTogether <= GRACE_SECONDS) return;
    request.id = '';
    sendNotice(me, other, DuelStatus.refuses);
  });
}

/** Starts a duel. Both players see the same fight, each from their own side. */
function startDuel(challenger: Character, other: Character): void {
  duelRequests.delete(challenger);
  duelRequests.delete(other);
  const outcome = fight(createOwnTeam(challenger), createPlayerTeam(other), challenger.world.randomBetween(0, MAX_SEED));
  for (const [me, opponent] of [[challenger, other], [other, challenger]] as const) {
    if (!me.isPlayer) continue;
    const TeamList = joinBattle(me, BattleType.PVP, [createOwnTeam(me), createPlayerTeam(opponent)], outcome);
    me.push(S2C_SendInitBattleTeam.create({ Code: ErrorCode.Sucess, TeamList }));
  }
}

/** Accepts or refuses the request of `challenger`. If there is no request any more, both had asked each other and their duel has already begun. */
function answerRequest(other: Character, challenger: Character, accepts: boolean): number {
  const request = duelRequests.get(challenger);
  if (!request) return ErrorCode.Sucess;
  if (request.id !== other.id) return accepts ? ErrorCode.Err_Duel_Over : ErrorCode.Sucess;
  sendNotice(challenger, other, accepts ? DuelStatus.accepts : DuelStatus.refuses);
  if (accepts) startDuel(challenger, other);
  else request.id = '';
  return ErrorCode.Sucess;
}

export const handlers: Handlers = {
  C2S_ReqCompareFight(me, { PlayerId }) {
    const other = me.world.character(PlayerId);
    if (!other || other === me) return ErrorCode.Err_NoPlayer;
    if (!other.link && other.isPlayer) return ErrorCode.Err_Player_Offline;
    if (me.world.isWithin(REQUEST_INTERVAL_SECONDS, duelRequests.get(me)?.second ?? 0)) return ErrorCode.Err_CD;
    const request = { id: PlayerId, second: me.world.second };
    duelRequests.set(me, request);
    if (!other.isPlayer) return void me.world.after(BOT_ANSWER_DELAY_MS, () => answerRequest(other, me, me.world.random() > BOT_REFUSAL_CHANCE));
    watchRequest(request, me, other);
    // A player who has blocked the challenger gets no request, and the challenger doesn't notice.
    if (!getSocialState(other).blocked.includes(me.id)) sendNotice(other, me, DuelStatus.asks);
  },
  C2S_ResCompareFight(me, { PlayerId, Status }) {
    const other = me.world.character(PlayerId);
    if (other) return answerRequest(me, other, Status === DuelStatus.accepts);
  },
  C2S_CancelCompareFight(me) {
    const request = duelRequests.get(me);
    if (request) request.id = '';
  },
};

export const commands: Commands = {
  /** A bot asks the player for a duel. */
  duel(me) {
    const other = me.world.draw(getBots(me.world));
    if (!other) return;
    duelRequests.set(other, { id: me.id, second: me.world.second });
    sendNotice(me, other, DuelStatus.asks);
  },
};
