/*
 * Runs the player's view of one contest, from the rules window to the settlement. Room events lead
 * to `refresh` and `showRanking`, a timer counts the remaining time down, and `roomData` calls
 * back into `throwBall`. The chosen ball is passed to `CatchRoomMgr`, which does the throwing. The
 * end comes through `matchMessages`: a result leads to `endContest`, and a removal without a
 * result leads to `leave` after a wait.
 */
import type { S2C_ContestCatchEnd } from '@proto';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { CatchRoomScene } from '@/catch/room/scene.ts';
import { timeFormat } from '@/config/queries/formats.ts';
import { data } from '@/data/index.ts';
import { CatchPkData } from '@/data/catch/contest-data.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { gameTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseUI, showUI, UIMgr, Win } from '@/ui/index.ts';
import { matchMessages } from './message-buffers.ts';
import { UI_捉宠_房间引导 } from './rules.ts';
import { UI_捉宠_结算 } from './settlement.ts';

/**
 * How long the window waits for the result after the room has closed. If the contest ended while the player had no connection, no result comes,
 * and the window leads the player back to the city.
 */
const RESULT_TIMEOUT_MS = 3000;

const getServerSeconds = () => GameTimeMgr.getInstance().secondTime;

/** HUD of a contest's room: the balls that the contest has given out, the remaining time, and the ranking. */
export class UI_捉宠_房间界面 extends Win('捉宠PK赛/捉宠_比赛房间', BaseUI) {
  override dependencies = ['comm', 'item', 'petsprites'];
  override configRes = ['catchEventConfig', 'catchEventTitle'];
  /**
   * Balls left of each kind, in the order of the list's cells. Each `CatchRoom_fire` event lowers
   * a count here, and a new `roomInfo` replaces the whole array.
   */
  ballsData: { id: number; num: number }[] = [];
  private exitTime = 0;
  /** The `roomInfo` object that the window shows. After a reconnect there is a new one. */
  private shownRoomInfo: object | null = null;
  /**
   * Set once by `endContest`. From then on, further results and the removal from the room are
   * ignored.
   */
  private isOver = false;

  private get ballList() {
    return parts(this.ui.com_ballList).list_ball;
  }

  override onAwake(): void {
    const { ui } = this;
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_捕虫大会比赛中);
    showUI(UI_捉宠_房间引导);
    ui.btn_leave.onClick(this, this.leave);
    ui.btn_changeBall.onClick(this, () => ui.ctrl.showBall.setPage(ui.ctrl.showBall.selectedIndex === 0));
    this.ballList.onClickItem(this, this.choose);
    this.listen(GameEventType.CatchPkInfo_update, this.showRanking);
    this.listen(GameEventType.CatchRoom_UpdateUI, this.refresh);
    this.listen(GameEventType.CatchRoom_fire, (id) => {
      const ball = this.ballsData.find((one) => one.id === id);
      if (ball) ball.num--;
      this.showBalls();
    });
    gameTimer.loop(1000, this, this.showTime);
  }
  override onShow(): void {
    data().roomData.throwBallCallBack = () => this.throwBall();
    this.refresh();
    // `read` replays the kept messages at once, and one of them may already be the result. The
    // window is therefore filled before this call.
    matchMessages.read({
      S2C_ContestCatchEnd: (result) => this.endContest(result),
      // A result that arrives within the wait cancels this timer, because `endContest` clears all
      // timers of the window.
      S2C_KickCatchRoom: () => !this.isOver && gameTimer.once(RESULT_TIMEOUT_MS, this, this.leave),
    });
  }
  private refresh(): void {
    const { roomData } = data(), { roomInfo } = roomData;
    // Compares the object itself, not its content. An update to the same room redraws only the
    // ranking, so the balls already thrown aren't given back.
    if (roomInfo !== this.shownRoomInfo) {
      this.shownRoomInfo = roomInfo;
      this.exitTime = roomInfo?.ExitRoomTime ?? 0;
      this.ballsData = roomData.getPkBalls();
      this.showBalls();
      this.showTime();
    }
    this.showRanking();
  }

  // --- balls ---

  private showBalls(): void {
    // Remembers the selection across the refill. A list without a selection has a negative index,
    // which becomes 0, the first ball.
    const chosen = Math.max(0, this.ballList.selectedIndex);
    this.ballList.fill(this.ballsData, (cell, ball) => {
      cell.initByIcost(ball);
      cell.ShowInfo(false);
    });
    if (this.ballsData.length) this.ballList.selectedIndex = chosen;
    this.choose();
  }
  /**
   * Copies the list's selection to the button and the manager, then folds the list up. Without a
   * ball the button is cleared, but the manager keeps its last id. A count of 0 is shown as empty
   * text.
   */
  private choose(): void {
    const ball = this.ballsData[this.ballList.selectedIndex], { icon, num } = parts(this.ui.btn_changeBall);
    icon.url = ball ? `ui://精灵球/${ball.id}` : '';
    num.text = ball?.num ? String(ball.num) : '';
    if (ball) CatchRoomMgr.getInstance().selectedBallInfo = ball.id;
    this.ballList.children.forEach((cell, i) => parts(cell).ctrl.showSelectedBox.setPage(i === this.ballList.selectedIndex));
    this.ui.ctrl.showBall.setPage(false);
  }
  /** Throws a ball of the chosen kind. If none is left, shows a tip and selects the first kind that the player still has. */
  private throwBall(): void {
    // With counts 0, 5 and 2 and the first kind chosen, `left` is 1: the tip appears and the
    // second kind is selected. Nothing is thrown until the next call. If all counts are 0, `left`
    // is -1 and the selection stays.
    const { ballList, ballsData } = this, left = ballsData.findIndex(({ num }) => num > 0);
    if ((ballsData[ballList.selectedIndex]?.num ?? 0) > 0) return CatchRoomMgr.getInstance().throwBallByMousePos();
    UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('精灵球不足'));
    if (left < 0) return;
    ballList.selectedIndex = left;
    this.choose();
  }

  // --- time and points ---

  private showTime(): void {
    // The server's time may pass the exit time before the window closes, so the value stops at 0.
    const left = Math.max(0, this.exitTime - getServerSeconds());
    this.ui.text_time.setVars({ t: timeFormat(left) });
    this.ui.ctrl.ctrl_timeColor.setPage(left <= CatchPkData.roomCountDownTime ? 1 : 0);
  }
  private showRanking(): void {
    // The place is just the position in `playersInfo`, so that array must already be sorted by
    // rank.
    const { catchPkData, playerData } = data(), places = catchPkData.playersInfo.map((player, i) => ({ player, place: i + 1 }));
    parts(this.ui.com_rank).list.fill(places, (row, { player, place }) => {
      row.init(player.PlayerName, player.CatchScore, place);
      parts(row).ctrl.color.setPage(player.PlayerId === playerData.id ? 1 : 0);
    });
  }

  // --- the end ---

  private endContest(result: S2C_ContestCatchEnd): void {
    if (this.isOver) return;
    this.isOver = true;
    const { roomData } = data();
    // Stops the countdown and also a pending `leave`, which would otherwise take the player away
    // from the settlement.
    gameTimer.clearAll(this);
    roomData.defaultUI?.disableInput();
    CatchRoomScene.getInstance()?.onPause();
    this.ui.ctrl.end.setPage(true);
    showUI(UI_捉宠_结算, result);
    // Moves the room's end to the present second, so the room no longer counts as running later.
    if (roomData.roomInfo) roomData.roomInfo.ExitRoomTime = getServerSeconds();
    roomData.msg_reconnectCatchRoom = null;
  }
  private leave(): void {
    CatchRoomMgr.getInstance().onClickLeaveCatchRoom();
  }
  override onDestroy(): void {
    // Removes the handlers that point to this window. The next opening message then starts to keep
    // messages again.
    matchMessages.stop();
  }
}
