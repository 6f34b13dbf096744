import { C2S_ResCompareFight, type FriendBaseInfo, type S2C_NoticePlayerCompareFight, S2C_ResCompareFight, type S2C_WaitingRoom_Invite_Receive } from '@proto';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { windows } from '@/framework/higher-layers.ts';
import { ask, silentOptions } from '@/net/ask.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { DuelStatus } from '../enums.ts';
import { guide, screens } from '../higher-layers.ts';
import { gameData } from '../root.ts';

/** A request that waits for the player's answer: a duel, an invitation to a contest or a friend request. */
export type PlayerRequest = S2C_NoticePlayerCompareFight | S2C_WaitingRoom_Invite_Receive | FriendBaseInfo;
const isDuelRequest = (request: PlayerRequest): request is S2C_NoticePlayerCompareFight => 'LeftTime' in request;

const DUEL_REQUEST_SECONDS = 10;
const REQUESTS_WINDOW = 'UI_好友_交互提示';

/** Requests of other players, and the duel that the player has asked for. */
export class RequestData {
  /** The request notice shows this list itself, not a copy, and counts its entries down. */
  commonRequests: PlayerRequest[] = [];
  /** Id of the player whom this player has asked for a duel, until that player answers. */
  pvpCurrentPlayerId: string | null = null;

  /** Handles a duel request of another player, or the answer to the player's own request. */
  addPvpNotice(notice: S2C_NoticePlayerCompareFight): void {
    const free = gameData().battleData.checkIsCanAcceptPVPFight();
    if (free && notice.PlayerId === this.pvpCurrentPlayerId) return this.onDuelAnswer(notice);
    if (notice.Status !== DuelStatus.asks) return;
    if (!free || this.pvpCurrentPlayerId || guide.isGuiding()) return this.answerDuel(notice, DuelStatus.refuses);
    notice.LeftTime ||= DUEL_REQUEST_SECONDS;
    // If a player asks again after withdrawing a duel, the new request replaces the old one.
    const before = this.commonRequests.findIndex((request) => isDuelRequest(request) && request.PlayerId === notice.PlayerId);
    this.commonRequests.splice(before < 0 ? this.commonRequests.length : before, 1, notice);
    this.showRequests();
  }
  private onDuelAnswer(notice: S2C_NoticePlayerCompareFight): void {
    // Cleared before the fight arrives, because it may get lost with the connection.
    this.pvpCurrentPlayerId = null;
    // If the other player has asked for a duel at the same time, both want it.
    if (notice.Status === DuelStatus.asks) return this.answerDuel(notice, DuelStatus.accepts);
    windows.showTip(ConfigHelper.getClientTip(notice.Status === DuelStatus.accepts ? '对方接受切磋' : '对方拒绝切磋'));
  }
  private answerDuel({ PlayerId }: S2C_NoticePlayerCompareFight, Status: number): void {
    ask(this, C2S_ResCompareFight.create({ PlayerId, Status }), S2C_ResCompareFight);
  }

  showRequests(): void {
    screens.open(REQUESTS_WINDOW, this.commonRequests);
  }
  delRequestNotice(entry: PlayerRequest): void {
    const at = this.commonRequests.indexOf(entry);
    if (at >= 0) this.commonRequests.splice(at, 1);
    if (this.commonRequests.length) this.showRequests();
    else screens.close(REQUESTS_WINDOW);
  }
  /** Refuses all duels except the accepted one, and clears the list of requests. */
  delAllRequest(accepted?: PlayerRequest): void {
    this.refuseDuels(accepted);
    this.commonRequests.length = 0;
    screens.close(REQUESTS_WINDOW);
  }
  /** Refuses all duels but the accepted one. Without an answer the other players would wait until their time is up. */
  refuseDuels(accepted?: PlayerRequest): void {
    for (const request of this.commonRequests) {
      if (request === accepted || !isDuelRequest(request) || !NetMgr.getInstance().isConnect()) continue;
      console.log('===============拒绝邀请===========,', request.PlayerName);
      ask(this, C2S_ResCompareFight.create({ PlayerId: request.PlayerId, Status: DuelStatus.refuses }), S2C_ResCompareFight, undefined, silentOptions);
    }
  }
}
