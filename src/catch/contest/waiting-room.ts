/*
 * Gathers players for a contest, shows the rewards for their number, and takes them through the
 * countdown into the room. `onShow` stores the server's answer in `data`, and each later change of
 * the players goes through `updatePlayer` and `refresh`. The server's messages then drive
 * `countDown` and `enter`, while `resetCountdown` brings the window back to plain waiting whenever
 * a countdown ends or fails. The flags `isEnterRoom` and `isSendLeave` tell `onDestroy` whether
 * the server still has to hear that the player leaves.
 */
import {
  C2S_WaitingRoom_Invite, C2S_WaitingRoom_StartGame, type CatchRoomPlayerInfo, type FriendBaseInfo, S2C_EnterWaitingRoom, S2C_WaitingRoom_Invite, S2C_WaitingRoom_StartGame,
} from '@proto';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import type { BattleSettlementConfig } from '@/config/index.ts';
import { getMinContestants, getSettlementRewards, getSettlementRows } from '@/config/queries/modes/contest.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemTypeById } from '@/config/queries/items.ts';
import { INVITE_COOLDOWN_SECONDS } from '@/data/catch/contest-data.ts';
import { CatchPlayerStatus, data, put, WaitingRoomChange } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { systemTimer } from '@/platform/timer.ts';
import { tweenValues } from '@/platform/tween.ts';
import { parts, UIGraph } from '@/platform/ui/index.ts';
import { UI_通用_邀请好友 } from '@/ui/common/invite-friends.ts';
import { getUI, UIMgr, Win } from '@/ui/index.ts';
import { hideDuringBattle } from '@/ui/navigation/fight.ts';
import { waitingRoomMessages } from './message-buffers.ts';
import type { VT_捉宠_玩家匹配状态 } from './small-components.ts';

/**
 * Pages of a slot's `state` controller.
 */
const SlotState = { empty: 0, player: 2 };
const COUNTDOWN_SECONDS = 3;
/** If the contest's room hasn't opened this long after the countdown, the window stops waiting for it. */
const OPEN_TIMEOUT_MS = 10_000;

/** Waiting room of a contest. The player who came first can start the contest. */
export class UI_捉宠_匹配新 extends Win('捉宠PK赛/捉宠_匹配新') {
  override defaultSize = false;
  override dependencies = ['comm', 'item'];
  override configRes = ['catchMap', 'battleSettlement', 'catchEventConfig', 'explain'];
  override otherPreloadUrls = new LoadGruopInfo().add(UrlConst.BigPic_捉宠PKBG, LoadType.IMAGE);
  countDownValue = COUNTDOWN_SECONDS;
  /**
   * True once the server has let the player into the contest's room. It blocks further countdowns
   * and keeps `onDestroy` from reporting that the player left.
   */
  isEnterRoom = false;
  /**
   * Set by `exit`, so that `onDestroy` doesn't report the leaving a second time.
   */
  isSendLeave = false;
  /**
   * An empty message until `onShow` brings the real one, so the methods needn't check for null.
   */
  private data = S2C_EnterWaitingRoom.create();
  private configs: BattleSettlementConfig[] = [];
  /**
   * One entry for each possible player. The slot at an index shows the player at the same index of
   * `PlayerList`.
   */
  private slots: VT_捉宠_玩家匹配状态[] = [];
  /** Takes all taps during the countdown. If the window just took none, they would reach the city behind it and lead the player away. */
  private shield: UIGraph;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    this.configs = getSettlementRows();
    ui.loader_bg.url = UrlConst.BigPic_捉宠PKBG;
    ui.btn_start.onClick(this, () => ask(this, C2S_WaitingRoom_StartGame.create(), S2C_WaitingRoom_StartGame));
    ui.btn_exit.onClick(this, this.exit);
    ui.btn_help.onClick(this, () => UIMgr.getInstance().openExplain('捉宠pk奖励规则'));
    ui.btn_invite.onClick(this, this.openInvite);
    CopyrightMgr.getInstance().uiCopyright(this.view);
    // Added last, so that it lies above the components already in the view.
    this.shield = this.view!.addChild(new UIGraph());
    this.shield.onClick(this, () => {});
  }
  override onShow(answer: S2C_EnterWaitingRoom): void {
    this.data = answer;
    // Emptied first, because the filling below pushes each cell. Otherwise cells from an earlier
    // call would stay in front and shift the players' slots.
    this.slots = [];
    this.ui.list_players.fill(Array.from({ length: answer.MaxPlayerNum }, (_, i) => i), (slot) => this.slots.push(slot));
    this.resetCountdown();
    this.refresh();
    // `read` replays the kept messages at once, so it comes after the slots and the reset. A
    // countdown that arrived during loading would otherwise be cancelled by `resetCountdown`.
    waitingRoomMessages.read({
      S2C_SyncWaitingRoomPlayerInfo: ({ Status, PlayerInfo }) => PlayerInfo && this.updatePlayer(Status, PlayerInfo),
      S2C_WaitingRoom_Countdown: () => this.countDown(),
      S2C_EnterCatchRoom: (room) => this.enter(room),
    });
    // The player may have accepted an invitation during a battle. The window then stays hidden until the battle is over.
    if (hideDuringBattle(this)) UIMgr.getInstance().showListTip('已加入比赛，开赛前可以接着打');
  }

  // --- who is here ---

  private updatePlayer(status: number, player: CatchRoomPlayerInfo): void {
    // `at` is -1 for a player who isn't in the list. A message that such a player left then
    // removes nobody.
    const { PlayerList } = this.data, at = PlayerList.findIndex(({ PlayerId }) => PlayerId === player.PlayerId);
    if (status === WaitingRoomChange.joined) this.data.PlayerList = put(PlayerList, player, ({ PlayerId }) => PlayerId);
    else if (status === WaitingRoomChange.left && at >= 0) PlayerList.splice(at, 1);
    // The server has removed the player from the waiting room while the connection was lost.
    if (status === WaitingRoomChange.left && player.PlayerId === data().playerData.id) return this.exit();
    this.refresh();
  }
  private refresh(): void {
    const { ui, data: { PlayerList: players, MaxPlayerNum: max } } = this, count = players.length;
    // Slots beyond the last player get `undefined` and turn to the empty page.
    this.slots.forEach((slot, i) => slot.init(players[i] ? SlotState.player : SlotState.empty, players[i]));
    // The first player in the list is the owner. When that player leaves, the next one moves up to
    // index 0 and gets the start button on this refresh.
    const isOwner = players[0]?.PlayerId === data().playerData.id;
    ui.btn_start.visible = isOwner && count >= getMinContestants();
    ui.txt_wait.visible = !ui.btn_start.visible;
    ui.txt_wait.text = isOwner ? '再来一位训练师就能开始' : `等${players[0]?.PlayerName ?? ''}开始比赛`;
    for (const text of [ui.txt_count, ui.txt_match]) text.setVars({ count, max });
    this.showRewards(count);
  }
  private showRewards(players: number): void {
    // Counts the rows whose first rank can be reached, which needs rows sorted by rank. With rows
    // that start at 1, 2, 3 and 4, three players give index 2 and so 3 rows. No match gives -1 and
    // so 0 rows, and too few players for a contest also give 0.
    const shown = players < getMinContestants() ? 0 : 1 + this.configs.findLastIndex(({ Ranking }) => Ranking[0]! <= players);
    this.ui.list_reward.fill(this.configs.slice(0, shown), (row, config) => {
      // A row for a single rank may hold just one number: [3] makes `last` 3 too and is written as
      // 3, while [4, 6] is written as 4-6.
      const { ctrl, txt_rank, list } = parts(row), [first = 0, last = first] = config.Ranking;
      ctrl.rank.setPage(first <= 3 ? first : 0);
      txt_rank.text = last === first ? String(first) : `${first}-${last}`;
      // The rewards depend on the number of players as well as on the row, so they are worked out
      // again on each refresh.
      list.fill(getSettlementRewards(config, players), (cell, { id, num }) => {
        cell.icon = getIconUrlById(id);
        cell.title = `x${num}`;
        parts(cell).ctrl.suipian.setPage(getItemTypeById(id) === ItemClassify.PIECES ? 1 : 0);
      });
    });
  }

  // --- into the contest ---

  private resetCountdown(): void {
    // Stops the `tick` loop and the timeout, and with them any other timer that this window has
    // set, such as the refresh after an invitation.
    systemTimer.clearAll(this);
    this.countDownValue = COUNTDOWN_SECONDS;
    this.isEnterRoom = false;
    this.shield.visible = false;
    this.ui.ctrl.state.setPage(0);
  }
  /**
   * Starts from a clean state, so a repeated message begins again at 3 instead of running two
   * loops. Once the player is in the room, the message is ignored.
   */
  private countDown(): void {
    if (this.isEnterRoom) return;
    this.resetCountdown();
    this.ui.ctrl.state.setPage(1);
    // The size is taken now rather than in `onAwake`, so the shield covers the view as it
    // currently is.
    this.shield.setSize(this.view!.width, this.view!.height);
    this.shield.visible = true;
    getUI(UI_通用_邀请好友)?.closeWin();
    this.showCountdown();
    systemTimer.loop(1000, this, this.tick);
    // Fires after 1000 * 3 + 10,000 = 13,000 ms. It lifts the shield again if no room has opened,
    // and `enter` cancels it through `resetCountdown`.
    systemTimer.once(1000 * COUNTDOWN_SECONDS + OPEN_TIMEOUT_MS, this, this.resetCountdown);
  }
  private tick(): void {
    this.countDownValue--;
    this.showCountdown();
    // Stops only the loop. The shield stays up after 0 until the room's message or the timeout
    // arrives.
    if (this.countDownValue <= 0) systemTimer.clear(this, this.tick);
  }
  private showCountdown(): void {
    const { txt_countdown: text } = this.ui;
    text.text = String(this.countDownValue);
    // The values 3, 2, 1 and 0 play the tones 1, 2, 3 and 4.
    AudioMgr.inst.playSound(UrlConst.getToneUrl(COUNTDOWN_SECONDS - this.countDownValue + 1));
    tweenValues(text, 1.6, 1, 0.3, ([size]) => text.setScale(size!, size!)).ease('backOut');
  }
  private enter(room: Parameters<CatchRoomMgr['onS2C_EnterCatchRoom']>[0]): void {
    // Only the first such message counts: the window stays open, and goes on listening, while the room loads.
    if (this.isEnterRoom) return;
    const manager = CatchRoomMgr.getInstance();
    this.resetCountdown();
    // Must follow `resetCountdown`, which sets the flag to false. After a failed answer it stays
    // false, so another countdown can start.
    this.isEnterRoom = room.Code === ErrorCode.Sucess;
    manager.enterParamPlayerStatus = CatchPlayerStatus.捕捉;
    // Called for a failed answer too, with the player's status already set.
    manager.onS2C_EnterCatchRoom(room);
  }

  // --- friends ---

  private openInvite(): void {
    // The second function is asked for the invited friends when needed, so the dialog sees the
    // current ones.
    const dialog = UI_通用_邀请好友.Show((friend) => this.invite([friend]), () => data().catchPkData.invitedFriends);
    dialog.closeWinAfterInvited = dialog.style_canInvitedOffLine = false;
    dialog.showOneClick((friends) => this.invite(friends));
    // The options above are set after `Show`, so the dialog has to be drawn again to follow them.
    dialog.refresh();
  }
  private invite(friends: readonly FriendBaseInfo[]): void {
    // Serves a single friend and the one-click invitation alike. The later refresh comes one
    // second after the cooldown, so that the cooldown is over when the dialog reads its list.
    const { catchPkData } = data(), request = C2S_WaitingRoom_Invite.create({ PlayerId: friends.map(({ PlayerId }) => PlayerId) });
    // The friends can be invited again then, and the dialog may still be open.
    const refreshLater = () => systemTimer.once(1000 * (INVITE_COOLDOWN_SECONDS + 1), this, () => getUI(UI_通用_邀请好友)?.refresh());
    ask(this, request, S2C_WaitingRoom_Invite, refreshLater, { keep: () => friends.forEach((friend) => catchPkData.inviteFriend(friend)) });
  }

  // --- leaving ---

  private exit(): void {
    // Set before the manager is called, since leaving may destroy the window at once, and
    // `onDestroy` reads this flag.
    this.isSendLeave = true;
    CatchRoomMgr.getInstance().leavePkWaitingRoom();
  }
  override onDestroy(): void {
    super.onDestroy();
    waitingRoomMessages.stop();
    // Covers a window that closes in some other way, neither through `exit` nor into the contest.
    // Without this the server would still count the player as waiting.
    if (!this.isEnterRoom && !this.isSendLeave) CatchRoomMgr.getInstance().sendLeaveWaitingRoom();
  }
}
