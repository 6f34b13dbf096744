/*
 * Passes duel requests and answers between two characters as notices that carry the sender's
 * profile. `asked` remembers whom a character asked last, and an answer goes through only if it
 * comes from that person. Cancelling forgets the request without telling the other side.
 */
import { S2C_NoticePlayerCompareFight } from '@proto';
import { DuelStatus } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Character } from '../character.ts';
import type { Commands, Handlers } from '../module.ts';
import { neighbours } from '../people.ts';

const SECONDS = 10;
const asked = new WeakMap<Character, string>();

function notice(to: Character, from: Character, status: number): void {
  const { Id: PlayerId, Name: PlayerName, Icon: PlayerIcon, HeadBorderId: PlayerHeadBorderId, Sex: PlayerSex, Level: PlayerLevel, VipLevel: PlayerVip, RealSvrId } = from.player;
  to.push(S2C_NoticePlayerCompareFight.create({ PlayerId, PlayerName, PlayerIcon, PlayerHeadBorderId, PlayerSex, PlayerLevel, PlayerVip, RealSvrId, Status: status, LeftTime: SECONDS }));
}

export const handlers: Handlers = {
  /** Neighbours have no time for a duel. */
  C2S_ReqCompareFight(me, { PlayerId }) {
    const other = me.world.character(PlayerId);
    if (!other || other === me) return ErrorCode.Err_NoPlayer;
    asked.set(me, PlayerId);
    // Someone connected gets the request, a player with an account but no connection counts as
    // offline, and a character with neither refuses after two seconds.
    if (other.link) notice(other, me, DuelStatus.asks);
    else if (other.state.account) return ErrorCode.Err_Player_Offline;
    else me.world.after(2000, () => notice(me, other, DuelStatus.refuses));
  },
  C2S_ResCompareFight(me, { PlayerId, Status: answer }) {
    const other = me.world.character(PlayerId);
    // A status other than `accepts` is passed on as a refusal.
    if (other && asked.get(other) === me.id) notice(other, me, answer === DuelStatus.accepts ? DuelStatus.accepts : DuelStatus.refuses);
  },
  C2S_CancelCompareFight: (me) => void asked.delete(me),
};

export const commands: Commands = {
  /** A neighbour asks for a duel. */
  duel(me) {
    const other = me.world.pick(neighbours(me.world));
    if (other) notice(me, other, DuelStatus.asks);
  },
};
