import { C2S_ResCompareFight, type FriendBaseInfo, type S2C_NoticePlayerCompareFight, S2C_ResCompareFight, type S2C_WaitingRoom_Invite_Receive } from '@proto';
import { data, DuelStatus } from '@/data/index.ts';
import type { PlayerRequest } from '@/data/social/requests.ts';
import { LayerName } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { ask } from '@/net/ask.ts';
import { systemTimer } from '@/platform/timer.ts';
import { featureHooks } from '../higher-layers.ts';
import { UIMgr } from '../UIMgr.ts';
import { BaseUI } from '../windows/base-ui.ts';
import { checkIsActive, closeUIInstance } from '../functions.ts';
import { changeFriend } from '../friend-actions.ts';
import { UI_切换场景加载 } from '../loading/scene-loading.ts';
import { getFramedPopups } from '../windows/registry.ts';
import { Win } from '../windows/win.ts';
import type { VT_好友_交互提示 } from './request-row.ts';

interface RequestKind<R> {
  /** Reads and writes the seconds left, which each kind of request keeps in another field. */
  clock: { get(request: R): number; set(request: R, left: number): void };
  show(row: VT_好友_交互提示, request: R): void;
  accept(request: R): void;
  refuse(request: R): void;
}

/**
 * Most requests shown at a time: more would cover the player's buttons. Friend requests wait until there is room for them;
 * duels and contests can't wait.
 */
const MAX_SHOWN_REQUESTS = 3;
/** Friend requests also wait while a window is open, because their "yes" would lie over its close button. */
const isWindowOpen = () => getFramedPopups().length > 0;

/** Shows duels, invitations to a contest and friend requests until the player answers them or they expire. */
export class UI_好友_交互提示 extends Win('通用/通用_聊天玩家交互提示', BaseUI) {
  override layerName = LayerName.PopUp;
  /** The same array as in the player's state (`commonRequests`): what is removed here is removed there. */
  private requests: PlayerRequest[] = [];
  private shownRequests: PlayerRequest[] = [];
  /** The duel that the player has accepted. The fight may begin, and close this window, before the server's answer arrives. */
  private acceptedDuel: PlayerRequest | undefined;

  private readonly duel: RequestKind<S2C_NoticePlayerCompareFight> = {
    clock: { get: (r) => r.LeftTime, set: (r, left) => (r.LeftTime = left) },
    show: (row, r) => row.initByPvpRequese(r),
    accept: (r) => {
      this.acceptedDuel = r;
      ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
      ask(this, C2S_ResCompareFight.create({ PlayerId: r.PlayerId, Status: DuelStatus.accepts }), S2C_ResCompareFight, () => data().requestData.delAllRequest(r));
    },
    refuse: (r) => ask(this, C2S_ResCompareFight.create({ PlayerId: r.PlayerId, Status: DuelStatus.refuses }), S2C_ResCompareFight, () => data().requestData.delRequestNotice(r)),
  };
  private readonly contest: RequestKind<S2C_WaitingRoom_Invite_Receive> = {
    clock: { get: (r) => r.InvitePlayer!.CreateTime, set: (r, left) => (r.InvitePlayer!.CreateTime = left) },
    show: (row, r) => row.initByCatchPkRequese(r),
    accept: (r) => {
      ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
      featureHooks.enterWaitingRoom(r.MapId, r.RoomId, () => data().requestData.delAllRequest());
    },
    refuse: (r) => data().requestData.delRequestNotice(r),
  };
  private readonly friend: RequestKind<FriendBaseInfo> = {
    clock: { get: (r) => r.OfflineTime, set: (r, left) => (r.OfflineTime = left) },
    show: (row, r) => row.initByFriendRequest(r),
    accept: (r) => changeFriend(r, 'Accept', (code) => {
      UIMgr.getInstance().showErrorCode(code);
      data().requestData.delRequestNotice(r);
    }),
    refuse: (r) => changeFriend(r, 'Reject'),
  };
  private getRequestKind(request: PlayerRequest): RequestKind<PlayerRequest> {
    return 'LeftTime' in request ? this.duel : 'MapId' in request ? this.contest : this.friend;
  }

  override onAwake(): void {
    systemTimer.loop(1000, this, this.tick);
  }
  override onShow(requests: PlayerRequest[]): void {
    this.requests = requests;
    this.fill();
    this.tick();
  }
  private canWait(request: PlayerRequest): boolean {
    return this.getRequestKind(request) === this.friend;
  }
  private get requestsToShow(): PlayerRequest[] {
    const requests = isWindowOpen() ? this.requests.filter((request) => !this.canWait(request)) : this.requests;
    const first = requests.toSorted((a, b) => Number(this.canWait(a)) - Number(this.canWait(b))).slice(0, MAX_SHOWN_REQUESTS);
    return requests.filter((request) => first.includes(request));
  }
  private fill(): void {
    this.shownRequests = this.requestsToShow;
    this.ui.list.fill(this.shownRequests, (row, request) => {
      const { show, accept, refuse } = this.getRequestKind(request);
      show(row, request);
      row.setAnswerHandlers(() => accept(request), () => refuse(request));
    });
  }
  private tick(): void {
    // Entering a scene closes the windows that have opened while it loaded. That would refuse requests that the player hasn't seen yet.
    this.mDontDestroyAtCloseAll = SceneMgr.getInstance().isLoading;
    const { requests } = this, isBusy = isWindowOpen(), isCovered = checkIsActive(UI_切换场景加载);
    for (const request of requests.slice()) {
      // Only a duel's time is up for the other player too.
      if ((isBusy && this.canWait(request)) || (isCovered && this.getRequestKind(request) !== this.duel)) continue;
      const { clock } = this.getRequestKind(request), left = clock.get(request);
      if (left <= 0) requests.splice(requests.indexOf(request), 1);
      else clock.set(request, left - 1);
    }
    if (!requests.length) return closeUIInstance(this);
    const { requestsToShow: seen, shownRequests: shown } = this;
    if (seen.length !== shown.length || seen.some((request, i) => request !== shown[i])) this.fill();
    seen.forEach((request, i) => this.ui.list.children[i]!.showTime(this.getRequestKind(request).clock.get(request) + 1));
  }
  /** Refuses all duels except the accepted one, so that nobody waits in vain, and drops contest invitations. Friend requests are kept for the next time. */
  override onDestroy(): void {
    data().requestData.refuseDuels(this.acceptedDuel);
    const friends = this.requests.filter((request) => this.getRequestKind(request) === this.friend);
    this.requests.splice(0, Infinity, ...friends);
    this.requests = [];
  }
}
