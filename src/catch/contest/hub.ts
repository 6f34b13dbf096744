/*
 * Shows the contest's season, rank boards, friends and first-win box in one window and lets the
 * player enter or reconnect. `onShow` hands `draw` to `follow` and then asks for ranks and
 * friends, while a timer runs `tick` once a second for everything that depends on the clock. All
 * content is read from the shared `data()` models, and the window itself holds just its 3D
 * effects. Ranks and effects arrive later through callbacks, which check `this.view` before they
 * touch a component.
 */
import { C2S_ReconnectCatchRoom, type GlobalRankPlayerInfo, S2C_ReconnectCatchRoomInfo } from '@proto';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { GetCatchEventRewardsPoolTable } from '@/config/index.ts';
import { clientFormat, formatTimeOfDay, timeFormat } from '@/config/queries/formats.ts';
import { getCatchEventFirstWin } from '@/config/queries/catching.ts';
import { toPeriods } from '@/config/queries/modes/opening-hours.ts';
import { CatchRoomType, data, FirstWinType } from '@/data/index.ts';
import { CatchPkData, FirstWinData } from '@/data/catch/contest-data.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType } from '@/framework/events.ts';
import { Helper } from '@/framework/helper.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Embedded3D } from '@/platform/scene3d/index.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { QoViTool } from '@/ui/figures/index.ts';
import { RewardPreviewKind } from '@/ui/common/reward-preview.ts';
import { FullWin, openWindow, Win } from '@/ui/index.ts';
import { showTitles } from './small-components.ts';

/** Pages of the box for the day's first win: not won yet, reward taken, reward waiting. */
const BoxPage = { lost: 0, got: 1, won: 2 };
/**
 * Each key must be the name of a component in the view, because `onAnimationComplete` looks it up
 * as `this.ui[place]`. The value is the effect's name, from which the loader's address is built.
 */
const EFFECT_NAMES = { effect_1: 'UI_buzhuopk_01', effect_1_1: 'UI_buzhuopk_01_1', effect_2: 'UI_buzhuopk_02', effect_3: 'UI_buzhuopk_03' } as const;
/**
 * Takes the place of the season number, the period and the scores while there is no `ContestInfo`.
 */
const UNKNOWN_TEXT = '-';

/**
 * In seconds. The exit time of the room and the box's `RefreshTime` are compared with it, so they
 * must be in seconds too.
 */
const getServerSeconds = () => GameTimeMgr.getInstance().secondTime;

/** Main window of the catch contest: the season, the best players, the player's own rank, and the entrance. */
export class UI_捉宠_主界面新 extends Win('捉宠PK赛/捉宠_主界面新', FullWin, { loader_bg: UrlConst.BigPic_捉宠PKBG }) {
  override dependencies = ['comm', 'item'];
  override configRes = ['catchEventTitle', 'catchEventConfig', 'catchEventRanking', 'catchEventRewardsPool', 'catchEventFirstWin', 'catchMap', 'explain'];
  /**
   * Effects added to the view so far. The window owns them and gives them back in `onDestroy`.
   */
  private readonly effects: Embedded3D[] = [];

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.list_friend.setVirtual();
    ui.btn_start.onClick(this, () => CatchRoomMgr.getInstance().enterPKWaitingRoom(CatchPkData.CatchPkMapId, 0));
    ui.btn_reconnect.onClick(this, this.reconnect);
    ui.btn_rank.onClick(this, () => data().rankData.getCatchPkRankData((board) => openWindow('UI_通用_排行榜竞技场', board, false)));
    ui.btn_box.onClick(this, this.openFirstWinBox);
    this.listen(GameEventType.CatchPkInfo_update, this.showRanks);
    systemTimer.loop(1000, this, this.tick);
  }
  override getExplainKey = () => '捕虫大会';
  override onAnimationComplete(): void {
    super.onAnimationComplete();
    // `Object.entries` types the keys as plain strings, so the cast is needed to index `this.ui`
    // with them.
    for (const [place, name] of Object.entries(EFFECT_NAMES) as [keyof typeof EFFECT_NAMES, string][]) {
      const url = UrlConst.getPrefabEffectUIEffect(name);
      void loader.create3d([url]).then((ok) => {
        // Loading can fail, or end after the window has closed. In both cases there is nothing to
        // attach, and nothing is added to `effects`.
        if (!ok || !this.view) return;
        const effect = QoViTool.add3dToCom(this.ui[place], url, null, null, 'eff');
        // A scale of -1 on the x axis mirrors this one effect. The other three keep their
        // direction.
        if (place === 'effect_2') effect.find('eff/e')?.localScale.set(-1, 1, 1);
        this.effects.push(effect);
      });
    }
  }

  override onShow(): void {
    this.follow(this.draw);
    this.showRanks();
    data().friendData.getFriendIsCatchData();
  }
  private draw(): void {
    // Fills the parts that depend on the clock at once. Without this call they would stay blank or
    // old until the timer's next second.
    this.tick();
    this.ui.self.RefreshByNetPlayer(data().playerData.info.Player);
    this.showSeason();
    this.showFriends();
  }

  // --- the season ---

  private showSeason(): void {
    const { ContestInfo: info } = data().catchPkData, { txt_count, txt_time, list_reward } = parts(this.ui.season);
    txt_count.text = info ? String(info.ContestNum) : UNKNOWN_TEXT;
    txt_time.text = info ? `${Helper.timeToStrDay2(info.ContestStartTime)}-${Helper.timeToStrDay2(info.ContestEndTime)}${this.formatOpeningHours()}` : UNKNOWN_TEXT;
    // The rewards come from the config table, so they are shown even while the contest's info is
    // missing.
    list_reward.fill(GetCatchEventRewardsPoolTable().all(), (cell, { Itemid }) => cell.initByIdNum(Itemid, 0));
    showTitles(this.ui.list_achi, info?.HadTitle ?? []);
    // The pages are named by the strings 'true' and 'false'. Missing info and an empty list of
    // titles both lead to 'false'.
    this.ui.ctrl.titled.setPage(info?.HadTitle.length ? 'true' : 'false');
  }
  private formatOpeningHours(): string {
    // A missing config entry becomes an empty list, so `toPeriods` gets two arrays in any case.
    const [open, close] = ['openTime', 'closeTime'].map((key) => CatchPkData.getConfig(key)?.Value ?? []) as [readonly number[], readonly number[]];
    // The hour 0 is written as 00, other hours without a leading zero.
    const format = (time: readonly number[]) => (time[0] ? '' : '0') + formatTimeOfDay(time);
    return toPeriods(open, close).map(({ from, to }) => `${format(from)}-${format(to)}`).join('  ');
  }

  /**
   * Asks for the daily board first and for the season board in its callback, so both texts are
   * written together once the second answer is there. A rank of 0 or less is shown as unranked. A
   * score of 0 is still shown as a score, since `??` replaces only a missing value.
   */
  private showRanks(): void {
    const { rankData, playerData } = data(), place = (rank: number) => (rank > 0 ? clientFormat('第_名', rank) : clientFormat('未上榜'));
    const score = (key: 'DailyScore' | 'WeekScore') => data().catchPkData.ContestInfo?.[key] ?? UNKNOWN_TEXT;
    rankData.getCatchPkDaliyRankData((daily) => rankData.getCatchPkRankData((season) => {
      // Comes before the check of the view, so that the player's data gets the new rank even if
      // the window has closed meanwhile.
      playerData.updateCatchPkRank(season.Rank);
      if (!this.view) return;
      this.ui.txt_today.text = clientFormat('捉宠日赛排名', place(daily.Rank), score('DailyScore'));
      this.ui.txt_season.text = clientFormat('捉宠季赛排名', place(season.Rank), score('WeekScore'));
      this.showTopPlayers(season.PlayerList);
    }));
  }
  private showTopPlayers(best: readonly GlobalRankPlayerInfo[]): void {
    const { ui } = this, places = [[ui.first, ui.name_1, ui.score_1], [ui.second, ui.name_2, ui.score_2], [ui.third, ui.name_3, ui.score_3]] as const;
    // The page is the number of filled places, at most 3: two players give page 2, and fifty give
    // page 3.
    ui.ctrl.rank.setPage(Math.min(best.length, places.length));
    places.forEach(([head, name, score], i) => {
      const player = best[i];
      if (!player) return;
      head.RefreshByGlobalRankPlayerInfo(player);
      name.text = player.PlayerName;
      score.setVars({ score: player.Value });
    });
  }

  private showFriends(): void {
    const { friendData } = data(), { list_friend, txt_friend, ctrl } = this.ui;
    // The list is missing until the friends' data has arrived, and then counts as empty. Friends
    // in other types of room are left out.
    const there = (friendData.friendsIsCatch?.FriendCatchInfoList ?? []).filter(({ RoomType }) => RoomType === CatchRoomType.捉宠pk);
    // `flatMap` with `?? []` drops players for whom there is no friend info, so the count below
    // covers only friends that can be shown.
    const friends = there.flatMap(({ PlayerId }) => friendData.getFriendInfoById(PlayerId) ?? []);
    list_friend.fill(friends, (row, friend) => parts(row).head.RefreshByFriendInfo(friend));
    ctrl.friend.setPage(friends.length ? 1 : 0);
    txt_friend.setVars({ name: friends[0]?.PlayerName ?? '', count: friends.length });
  }

  // --- entering ---

  private tick(): void {
    // `left` is the number of seconds until the player's room closes, and is negative once that
    // time has passed.
    const { roomData, catchPkData } = data(), { ctrl, txt_rest_time } = this.ui, left = roomData.getExitRoomTime() - getServerSeconds();
    this.showFirstWinBox();
    // A contest still runs in its last second, when `left` is exactly 0.
    const runs = roomData.isCatchPKCompetition() && left >= 0;
    ctrl.start.setPage(runs ? 1 : 0);
    // Page 0 also holds for a running contest outside the opening hours, so the player isn't shut
    // out of a contest already begun.
    ctrl.open.setPage(runs || catchPkData.checkIsInOpen() ? 0 : 1);
    if (runs) txt_rest_time.setVars({ time: timeFormat(left) });
  }
  private reconnect(): void {
    const room = CatchRoomMgr.getInstance();
    // The window may close before the answer arrives, but the server has let the player in all the same.
    ask(room, C2S_ReconnectCatchRoom.create({ IsReconnect: true }), S2C_ReconnectCatchRoomInfo, (answer) => room.reconnectCatchRoom(answer, true));
  }

  // --- the day's first win ---

  private get box() {
    // Looked up anew on each access, so callers see the current entry. It is undefined while there
    // is no data for this box.
    return data().firstWinData.map.get(FirstWinType.捕虫大会);
  }
  private showFirstWinBox(): void {
    const { ctrl, txt_box_time } = parts(this.ui.btn_box), { box } = this;
    // The array is indexed by `Status`, whose order differs from the page numbers: 0 gives page 0,
    // 1 gives page 2 (waiting), and 2 gives page 1 (taken). No box, or an unknown status, gives
    // the page for a box not won.
    ctrl.isGet.setPage([BoxPage.lost, BoxPage.won, BoxPage.got][box?.Status ?? 0] ?? BoxPage.lost);
    txt_box_time.text = box ? timeFormat(box.RefreshTime - getServerSeconds()) : '';
  }
  private openFirstWinBox(): void {
    // The page that `tick` set last decides what a tap does. A box not yet won opens a preview of
    // its rewards instead of asking for them.
    if (parts(this.ui.btn_box).ctrl.isGet.selectedIndex === BoxPage.lost) return openWindow('UI_任务_累计完成奖励', RewardPreviewKind.捉宠PK首胜, getCatchEventFirstWin()!);
    // Writes the taken status locally, so that the next `tick` turns the page. The box is looked
    // up again because it may be gone by the time of the callback.
    FirstWinData.getFirWinRewards(FirstWinType.捕虫大会, () => this.box && (this.box.Status = 2));
  }

  override onDestroy(): void {
    super.onDestroy();
    // `splice(0)` empties the array as it hands the effects over, so none can be released twice.
    for (const effect of this.effects.splice(0)) QoViTool.garbageScene(effect);
  }
}
