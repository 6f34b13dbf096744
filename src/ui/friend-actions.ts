import { C2S_ChangeFriendStatus, C2S_PraisePlayer, type FriendBaseInfo, S2C_ChangeFriendStatus, S2C_PraisePlayer } from '@proto';
import { data, FriendStatusFlag } from '@/data/index.ts';
import type { FriendData } from '@/data/social/friends.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { UIMgr } from './UIMgr.ts';

type FriendAction = keyof typeof FriendStatusFlag;

/** What each change does to the player's lists once the server has agreed. */
const ACTION_HANDLERS: Record<FriendAction, (me: FriendData, who: FriendBaseInfo) => void> = {
  Apply: (me, who) => me.addFriendAppliedsList([who]),
  Accept: (me, who) => me.addFriendList([who]),
  Reject: (me, who) => me.resolveRequest(who),
  Block(me, who) {
    me.resolveRequest(who);
    me.deleteFriend(who);
    me.deleteFriendApplied(who);
    data().chatData.readRecord(who.PlayerId);
    me.addFriendBlackList([who]);
  },
  Unblock: (me, who) => me.deleteFriendBlack(who),
  Delete: (me, who) => me.deleteFriend(who),
};

export function changeFriend(who: FriendBaseInfo, change: FriendAction, fail?: (code: number) => void): void {
  const request = C2S_ChangeFriendStatus.create({ PlayerId: who.PlayerId, Flag: FriendStatusFlag[change] });
  if (change !== 'Unblock' && change !== 'Delete') request.PlayerRealSvrId = who.RealSvrId;
  ask(data().friendData, request, S2C_ChangeFriendStatus, () => ACTION_HANDLERS[change](data().friendData, who), { fail });
}

/** Praises a player. If the day's praises are used up, or this player has been praised already, the player sees a tip; in rankings, the button is only disabled. */
export function praisePlayer(PlayerId: string, done: (answer: S2C_PraisePlayer) => void, isInRanking = false): void {
  const markPraised = () => data().friendData.addFriendPraiseIdList([PlayerId]);
  const fail = (code: number) => {
    if (isInRanking && code === ErrorCode.Err_Max_Time) markPraised();
    else UIMgr.getInstance().showErrorCode(code);
  };
  ask(data().friendData, C2S_PraisePlayer.create({ PlayerId }), S2C_PraisePlayer, (answer) => {
    markPraised();
    done(answer);
  }, { fail });
}
