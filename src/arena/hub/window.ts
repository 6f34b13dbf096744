/*
 * Shows a card for each arena mode with the player's standing and opens the mode's window when it
 * is tapped. `onShow` drops ended seasons, requests the current ones and hands `draw` to `follow`,
 * so the cards are drawn from whatever `pvpData` holds. The refresh methods leave the standing
 * alone while its data is missing. Opening hours depend on the clock rather than on an answer, so
 * a timer updates them separately every second.
 */
import { formatTimeOfDay } from '@/config/queries/formats.ts';
import { getLegionConfig, getTeamUpConfig } from '@/config/queries/modes/modes.ts';
import { formatTimeToClose, updateGamePlayOpenCtrlAndTip } from '@/config/queries/modes/opening-hours.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { FeatureRedPointIndex } from '@/data/enums.ts';
import { data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import { Helper } from '@/framework/helper.ts';
import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { FullWin, openWindow, Win } from '@/ui/index.ts';
import { RedPointConst } from '@/ui/red-point-keys.ts';
import { RedPointSystem } from '@/ui/red-points.ts';
import { fillFlags } from '../flags.ts';
import { getLeagueSection } from '../ranks/sections.ts';

const PICTURE_URLS = [
  UrlConst.BigPic_pvp联赛底图, UrlConst.BigPic_pvp联赛标题, UrlConst.BigPic_pvp军团战底图, UrlConst.BigPic_pvp军团战标题, UrlConst.BigPic_pvp组队战底图, UrlConst.BigPic_pvp组队战标题,
];
/** The arena's modes. The argument `page` of the window is an index into this list. */
const ARENA_MODES = [
  { card: 'pvp', window: 'UI_新竞技场_联赛', icons: 'pvpLiansaiIcon' },
  { card: 'legion', window: 'UI_新竞技场_军团', icons: 'pvpJuntuanIcon', limit: 'page2' },
  { card: 'team', window: 'UI_新竞技场_组队', icons: 'pvpZuduiIcon', limit: 'page3' },
] as const;

/**
 * A rank of 0 or less means unranked and gives a text instead of a number.
 */
const formatRank = (rank: number) => (rank > 0 ? String(rank) : ConfigHelper.getClientTip('排行榜未进'));
/**
 * An absent setting becomes an empty list, so callers never have to handle a missing one.
 */
const getLegionSetting = (key: string) => getLegionConfig(key) ?? [];
const getTeamUpSetting = (key: string) => getTeamUpConfig(key) ?? [];

/** The arena's hall. Opens league, legion and team-up battles and shows the player's standing in each. */
export class UI_新竞技场_主界面 extends Win('军团对战/新竞技场_主界面', FullWin, { loader_bg: UrlConst.BigPic_pvp底图 }) {
  override dependencies = ['comm', 'item'];
  override configRes = [
    'legionRefreshCost', 'pvpRankReward', 'pvpScoresection', 'pvpConfig', 'pvpRefreshCost', 'legionConfig', 'legionTreasureSharePercent', 'legionTreasureSize', 'teamUpConfig', 'teamUpRefreshCost', 'teamUpRankReward',
  ];
  override otherPreloadUrls = PICTURE_URLS.reduce((group, url) => group.add(url, LoadType.IMAGE), new LoadGruopInfo());

  override onAwake(): void {
    super.onAwake();
    // `card` is also the name of the control in the window, so the two must stay equal.
    ARENA_MODES.forEach(({ card }, page) => this.ui[card].onClick(this, () => this.open(page)));
    data().activity.removeRedPoint(FeatureRedPointIndex.PVP);
    // Fights in the background may unlock a mode.
    this.listen(GameEventType.HangupLevelChange, this.fetchSeasons);
  }
  /** Starts the arena's music only now that the city is hidden. The city starts its own music again when it is shown. */
  override onAnimationComplete(): void {
    super.onAnimationComplete();
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_道馆2);
  }
  /** `page`: index of a mode to open at once. */
  override onShow(page = -1): void {
    // Must come before the request and the first drawing, so that the standing of a season that is
    // over isn't drawn.
    data().pvpData.dropEndedSeasons();
    for (const { card, icons } of ARENA_MODES) {
      // The config lists item ids. They serve as mere pictures here, hence the amount of 0 and the
      // hidden info.
      parts(this.ui[card]).list_item.fill(ConfigHelper.getGlobalConfigNumArr(icons) ?? [], (row, id) => {
        const { cell } = parts(row);
        cell.initByIdNum(id, 0);
        cell.ShowInfo(false);
      });
    }
    this.fetchSeasons();
    this.follow(this.draw);
    systemTimer.loop(1000, this, this.updateTeamUpTime);
    // The default of -1, like any other index outside the list, finds no mode, so only the hall is
    // shown.
    if (ARENA_MODES[page]) this.open(page);
  }
  /**
   * The answers aren't handled here: `draw` reads the results from `pvpData`.
   */
  private fetchSeasons(): void {
    const { pvpData } = data();
    pvpData.getPvpLeagueData(null, false);
    pvpData.getPvpLegionTeamData(null, false);
    pvpData.getPvpTeamUpData(null, false);
  }
  private open(page: number): void {
    const mode = ARENA_MODES[page]!;
    // The league has no `limit` and opens without a check. The other modes must be unlocked first.
    if (!('limit' in mode) || isFeatureUnlocked(mode.limit, true)) openWindow(mode.window);
  }

  private draw(): void {
    for (const mode of ARENA_MODES) if ('limit' in mode) parts(this.ui[mode.card]).ctrl.locked.setPage(!isFeatureUnlocked(mode.limit));
    this.refreshPVPBtn();
    this.refreshLegionBtn();
    this.refreshTeamBtn();
    // Fills in the opening hours at once instead of leaving them to the timer's first tick.
    this.updateTeamUpTime();
  }
  refreshPVPBtn(): void {
    const { pvp } = this.ui, { txt_rank, txt_lvl, txt_season, txt_time } = parts(pvp), league = data().pvpData.pvpLeagueInfo;
    // Set before the check for data, so the red point is right even while the league's data is
    // missing.
    RedPointSystem.setRedPoint(pvp, RedPointConst.PVP_LEAGUE);
    if (!league) return;
    txt_rank.text = formatRank(league.CurRank);
    txt_lvl.text = getLeagueSection(league.PVPScore)?.Section ?? '';
    txt_season.setVars({ num: league.SeasonCount });
    // Both times are in seconds. The rest of the season is worked out only when the card is drawn,
    // not by the timer.
    txt_time.text = Helper.timeSpanToMin(league.EndTime - GameTimeMgr.getInstance().secondTime);
  }
  refreshLegionBtn(): void {
    const { txt_rank, txt_reward, txt_num, txt_time, myflags } = parts(this.ui.legion), info = data().pvpData.pvpLegionTeamInfo;
    if (!info) return;
    txt_rank.text = formatRank(info.Rank);
    txt_reward.text = String(data().pvpData.getPvpLegionTreasureSize());
    txt_num.setVars({ num: info.SeasonCount });
    // Uses the default of three slots: a count of 2 selects the first two, and a count of 5
    // selects all three.
    fillFlags(myflags, info.FlagCount);
    txt_time.setVars({ time: `${formatTimeOfDay(getLegionSetting('openTime'))}~${formatTimeOfDay(getLegionSetting('closeTime'))}` });
  }
  refreshTeamBtn(): void {
    const { team } = this.ui, { ctrl, player1, player2, player3 } = parts(team), info = data().pvpData.pvpTeamInfo;
    RedPointSystem.setRedPoint(team, RedPointConst.PVP_TEAM);
    if (!info) return;
    // In state 0 the team counts as empty, even if `TeamInfo` is present.
    const members = info.State ? (info.TeamInfo?.PlayerList ?? []) : [];
    ctrl.state.setPage(info.State);
    // Page 0 stands for one member and, thanks to the lower bound, for none as well. Three members
    // give page 2.
    ctrl.playerCount.setPage(Math.max(0, members.length - 1));
    // The card has three places. A fourth member would find no control, so the list is cut.
    members.slice(0, 3).forEach(({ PlayerInfo }, i) => [player1, player2, player3][i]!.RefreshByNetPlayer(PlayerInfo));
  }
  /** Called every second, because team-up and legion battles may open or close while the window is shown. */
  updateTeamUpTime(): void {
    const team = parts(this.ui.team), flags = parts(this.ui.legion);
    updateGamePlayOpenCtrlAndTip(getTeamUpSetting('openDay'), getTeamUpSetting('openTime'), getTeamUpSetting('closeTime'), team.ctrl.state_open, team.txt_time);
    updateGamePlayOpenCtrlAndTip(getLegionSetting('openDay'), getLegionSetting('openTime'), getLegionSetting('closeTime'), flags.ctrl.state_open, flags.txt_time, false, false);
    // Must follow the update above, which sets the controller read here and is given the same
    // text. While the mode is open, the time left until it closes replaces that text.
    if (team.ctrl.state_open.selectedPage === 'true') team.txt_time.text = formatTimeToClose(getTeamUpSetting('openTime'), getTeamUpSetting('closeTime'));
  }
}
