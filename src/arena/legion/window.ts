/*
 * Draws the legion battle from the shared `pvpLegionTeamInfo` and keeps it in step with the clock.
 * `showSeason` sets the page of `camOpen`, and `redraw` remembers that page in `drawnState`. Once
 * a second `tick` calls `showSeason` again and redraws only if the page has changed, so the list
 * isn't refilled every second.
 */
import { C2S_UpdateLegionEnemyList, S2C_UpdateLegionEnemyList } from '@proto';
import { GetLegionRefreshCostTable } from '@/config/index.ts';
import { timeFormat } from '@/config/queries/formats.ts';
import { getLegionConfig } from '@/config/queries/modes/modes.ts';
import { updateGamePlayOpenCtrlAndTip } from '@/config/queries/modes/opening-hours.ts';
import { BattleType, data, FormationType } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { Helper } from '@/framework/helper.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { systemTimer } from '@/platform/timer.ts';
import { showTimeLeft } from '@/ui/countdown.ts';
import { FullWin, openWindow, Win } from '@/ui/index.ts';
import { fillFlags } from '../flags.ts';
import { UI_对战记录 } from '../records/lists.ts';
import { updateRefreshButton } from '../refresh.ts';

/**
 * An unknown key gives an empty list, so callers can read its first entry and fall back to 0.
 */
const getLegionSetting = (key: string) => getLegionConfig(key) ?? [];

/** Legion battles: players win flags from each other, flags earn points over time, and points decide the shares of a treasure. */
export class UI_新竞技场_军团 extends Win('军团对战/新竞技场_军团', FullWin, { loader_bg: UrlConst.BigPic_pvp军团大底图, loader_font: UrlConst.BigPic_军团宝藏, loader_gem: UrlConst.BigPic_充值宝石.replace('{0}', '3') }) {
  override dependencies = ['comm', 'item'];
  override configRes = ['skin', 'legionConfig', 'legionRefreshCost', 'legionTreasureSharePercent', 'rolemode', 'explain'];
  /** The page of `camOpen` that the rows were drawn for. */
  private drawnState = '';

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.list.setVirtual();
    for (const button of [ui.btn_rank, ui.cam_prerank]) button.onClick(this, () => data().rankData.getPvpLegionRankData((board) => openWindow('UI_通用_排行榜军团', board)));
    ui.btn_season.onClick(this, () => openWindow('UI_军团_夺宝奖励'));
    ui.pvp_record.onClick(this, () => UI_对战记录.Show(BattleType.军团));
    ui.pvp_defend.onClick(this, () => openWindow('UI_阵容多组', FormationType.军团防守阵容));
  }
  override getExplainKey = () => '军团夺宝';

  override onShow(): void {
    this.follow(this.redraw);
    // The season and the opening hours change with time alone, without any change in the data, so
    // following the data isn't enough.
    systemTimer.loop(1000, this, this.tick);
    // Requested each time the window is shown; until the answer arrives, `redraw` uses whatever
    // data is already there.
    data().pvpData.getPvpLegionTeamData();
  }
  private get legion() {
    return data().pvpData.pvpLegionTeamInfo;
  }
  private redraw(): void {
    const { ui, legion } = this, { playerData: { info: { Player: player } } } = data();
    // Has to come first, because it sets the page that the next line stores and that `isOpen`
    // depends on.
    this.showSeason();
    // Stored before the return for missing data. Otherwise `tick` would find a difference and
    // redraw every second until the data arrives.
    this.drawnState = ui.ctrl.camOpen.selectedPage;
    ui.txt_reward.text = String(data().pvpData.getPvpLegionTreasureSize());
    if (player) ui.icon.init(player.Icon, player.HeadBorderId, player.Sex);
    // Both stay hidden unless the mode is open, since opponents can be refreshed only then.
    ui.cam_refresh.visible = ui.cam_refreshtime.visible = false;
    if (!legion) return;
    // With 3 flags and a setting of 5 the rate is 15. Without flags or without the setting it is
    // 0, and the text for the score stays empty.
    const isOpen = this.drawnState === 'true', rate = legion.FlagCount * (getLegionSetting('flagAddScore')[0] ?? 0), day = Helper.timeToStrDay;
    if (isOpen) {
      showTimeLeft(ui.cam_refreshtime, legion.NextAutoUpdateTime);
      updateRefreshButton(ui.cam_refresh, GetLegionRefreshCostTable().all(), legion.UpdateTimes, refresh);
    }
    // Each row gets the value of `isOpen` from this moment, which is why a change of page needs a
    // full redraw.
    ui.list.fill(legion.EnemyList, (row, enemy) => row.show(enemy, isOpen, () => openWindow('UI_阵容多组对手', enemy)));
    ui.cam_timewaitday.setVars({ begin: day(legion.LegionStartTime), end: day(legion.LegionEndTime) });
    ui.txt_num.text = String(legion.SeasonCount);
    fillFlags(ui.myflags, legion.FlagCount);
    ui.ctrl.joined.setPage(legion.DefendTeamList.length > 0);
    ui.cam_ranknum.setVars({ rank: legion.Rank > 0 ? legion.Rank : ConfigHelper.getClientTip('排行榜未进') });
    ui.cam_score.setVars({ add: rate ? ` (+${rate}/${getLegionSetting('flagAddScoreInterval')[0] ?? 0}s)` : '' });
  }

  /** Shows whether the season is running and, if so, whether the mode is open at this hour. */
  private showSeason(): void {
    const { ui: { ctrl, txt_end_time, cam_timeopen }, legion } = this, now = GameTimeMgr.getInstance().secondTime;
    // Both ends are excluded: with a season from 100 to 200, the page is still 'wait' at 100 and
    // again at 200. Missing data counts as waiting too.
    if (!legion || legion.LegionStartTime >= now || legion.LegionEndTime <= now) return ctrl.camOpen.setPage('wait');
    txt_end_time.setVars({ time: timeFormat(legion.LegionEndTime - now) });
    // The helper is handed the controller `camOpen`; of its pages, `redraw` treats only 'true' as
    // open.
    updateGamePlayOpenCtrlAndTip(getLegionSetting('openDay'), getLegionSetting('openTime'), getLegionSetting('closeTime'), ctrl.camOpen, cam_timeopen, false, false);
  }
  private tick(): void {
    this.showSeason();
    if (this.ui.ctrl.camOpen.selectedPage !== this.drawnState) this.redraw();
  }
}

/** Requests new opponents. They are stored even if the window has closed meanwhile, because `data()` owns the request. */
function refresh(): void {
  ask(data(), C2S_UpdateLegionEnemyList.create(), S2C_UpdateLegionEnemyList, ({ EnemyList, UpdateTimes }) => data().pvpData.updateLegion({ EnemyList, UpdateTimes }));
}
