/*
 * Draws the league from the shared `pvpLeagueInfo` and starts fights against its opponents. The
 * data is requested only if there is none yet, so `redraw` has to cope with a missing league. A
 * tap on an opponent leads through `prepareFight`, `chooseTeam` and `fight`, each passed to the
 * next window as a callback. New opponents go into the shared data, from which the window draws
 * them.
 */
import { C2S_ChallengePVPLeague, C2S_UpdatePVPLeagueEnemyList, type PVPLeagueEnemy, S2C_ChallengePVPLeague, S2C_UpdatePVPLeagueEnemyList } from '@proto';
import { AdType, ShopType } from '@/config/enums.ts';
import { GetPvpRefreshCostTable } from '@/config/index.ts';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { BattleType, data, FormationType } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { Helper } from '@/framework/helper.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import type { UIButton } from '@/platform/ui/index.ts';
import { showTimeLeft } from '@/ui/countdown.ts';
import { WindowEffects } from '@/ui/figures/window-effects.ts';
import { FullWin, openWindow, UIMgr, Win } from '@/ui/index.ts';
import { startFight } from '@/ui/navigation/fight.ts';
import { UI_对战记录 } from '../records/lists.ts';
import { getLeagueSection, showSection } from '../ranks/sections.ts';
import { updateRefreshButton } from '../refresh.ts';

/**
 * Counts from 1 because the numbers are part of the child names, `p1` to `p5` and `effect_zhu_1`
 * to `effect_zhu_5`. `EnemyList` is therefore read at `i - 1`.
 */
const OPPONENT_NUMBERS = [1, 2, 3, 4, 5] as const;
const tip = ConfigHelper.getClientTip;

/** The league, where players fight one against one. Offers five opponents at a time. */
export class UI_新竞技场_联赛 extends Win('军团对战/新竞技场_联赛', FullWin, { loader_bg: UrlConst.BigPic_pvp联赛大底图 }) {
  override dependencies = ['comm', 'item'];
  override configRes = ['pvpScoresection', 'pvpRefreshCost', 'rolemode', 'explain'];

  override onAwake(): void {
    super.onAwake();
    const { btn_rank, btn_season, pvp_record, pvp_defend, btn_shop } = this.ui;
    btn_rank.onClick(this, this.openBoard);
    // Until the league is loaded there is no rank or score to pass on, so a tap does nothing.
    btn_season.onClick(this, () => this.league && openWindow('UI_通用_排行榜奖励预览赛季', this.league.CurRank, this.league.PVPScore));
    pvp_record.onClick(this, () => UI_对战记录.Show(BattleType.竞技场));
    pvp_defend.onClick(this, this.openDefence);
    btn_shop.onClick(this, () => openWindow('UI_商店_主界面', ShopType.联赛商店));
    // The name of each child is read as a number and passed to the purchase window, so renaming a
    // child in the layout changes what its button asks for. Children without a `btn_add` are
    // skipped.
    for (const ticket of (this.Label_cost?.children ?? []) as UIButton[]) {
      ticket.getChild('btn_add')?.setClick(() => openWindow('UI_通用_广告购买弹窗', AdType.PvP联赛, Number(ticket.name)));
    }
  }
  override getExplainKey = () => 'PvP联赛';
  override onAnimationComplete(): void {
    super.onAnimationComplete();
    const { ui } = this;
    void new WindowEffects(ui.effect_1).play('UI_buzhuopk_01');
    for (const i of OPPONENT_NUMBERS) void new WindowEffects(ui[`effect_zhu_${i}`]).play('UI_guangzhu_x');
  }

  override onShow(): void {
    this.follow(this.redraw);
    if (!this.league) data().pvpData.getPvpLeagueData();
  }
  /**
   * Read anew on each access, so a callback that runs later sees the current league and not the
   * one from when the window opened.
   */
  private get league() {
    return data().pvpData.pvpLeagueInfo;
  }
  private redraw(): void {
    const { ui, league } = this, { playerData } = data();
    // Hidden before the check for a missing league, so neither shows old values while there is
    // nothing to refresh.
    ui.team_refresh_fight.visible = ui.team_refreshtime.visible = false;
    ui.myicon_pvp.RefreshByNetPlayerWithFight(playerData.info.Player, playerData.power);
    // Comes before the check for a missing league, because an undefined enemy is what makes a
    // button show its empty page. The same happens with a short list: three opponents leave `p4`
    // and `p5` empty.
    for (const i of OPPONENT_NUMBERS) ui[`p${i}`].show(league?.EnemyList[i - 1], (enemy) => this.prepareFight(enemy));
    if (!league) return;
    const { MatchCount, WinCount, CurRank, PVPScore } = league, day = Helper.timeToStrDay2;
    showTimeLeft(ui.team_refreshtime, league.NextAutoUpdateTime);
    updateRefreshButton(ui.team_refresh_fight, GetPvpRefreshCostTable().all(), league.UpdateTimes, refreshOpponents);
    ui.txt_season.setVars({ num: league.SeasonCount });
    ui.txt_end_time.setVars({ time: `${day(league.StartTime)} ~ ${day(league.EndTime)}` });
    showSection(ui.pvp_myrankicon, getLeagueSection(PVPScore));
    ui.pvp_score.setVars({ point: PVPScore });
    ui.pvp_ranknum.setVars({ rank: CurRank > 0 ? CurRank : tip('排行榜未进') });
    ui.pvp_count.setVars({ count: MatchCount });
    // Rounds down, so 2 wins in 3 matches show 66. Without matches it is 0, which avoids dividing
    // by zero.
    ui.pvp_win.setVars({ win: MatchCount ? Math.floor((100 * WinCount) / MatchCount) : 0 });
    playerData.updateSeasonLeagueRank(CurRank);
  }

  // --- a fight ---

  private prepareFight({ PlayerInfo, PetList, WinReward }: PVPLeagueEnemy): void {
    if (!data().pvpData.GetPvpLeagueDefendPets().length) return void UIMgr.getInstance().showPopupTipWindow1Btn(tip('提示'), tip('竞技场需要先布置'), () => this.openDefence());
    const power = PetList.reduce((sum, pet) => sum + getIPetFightPower(pet), 0);
    openWindow('UI_挑战阵容2', PlayerInfo, power, PetList, WinReward, () => this.chooseTeam(PlayerInfo!.PlayerId));
  }
  /**
   * Second step: the player picks the attacking team. If the window calls back without guids, the
   * challenge goes out with an empty `BattleTeam`.
   */
  private chooseTeam(EnemyPlayerId: string): void {
    const { playerData, bagData } = data(), fight = (guids: string[] = []) => this.fight(guids, EnemyPlayerId);
    openWindow('UI_我的阵容防守', FormationType.PVP竞技场攻击, playerData.GetBattlePets(), bagData.petsData, false, false, fight);
  }
  private fight(BattleTeam: string[], EnemyPlayerId: string): void {
    // NaN stands for an unknown score, so it can't be confused with a real score of 0. Rank 0
    // already means unranked.
    const all = data(), { PVPScore = Number.NaN, CurRank = 0 } = all.pvpData.pvpLeagueInfo ?? {};
    all.rankData.pvpLeagueRank.time = 0;
    // Has to happen before the fight starts, because these are the score and rank from before the
    // battle, and its result may change those in the league.
    Object.assign(all.pvpData, { pvpLeagueStartFightScore: PVPScore, pvpLeagueStartFightRank: CurRank });
    startFight(BattleType.竞技场, {
      request: C2S_ChallengePVPLeague.create({ BattleTeam, EnemyPlayerId }),
      answer: S2C_ChallengePVPLeague,
    });
  }

  /**
   * Uses the same window as `chooseTeam`, but with the defence formation and without a callback,
   * so it never starts a fight.
   */
  private openDefence(): void {
    openWindow('UI_我的阵容防守', FormationType.PVP竞技场防守, data().pvpData.GetPvpLeagueDefendPets(), data().bagData.petsData, false, false);
  }
  private openBoard(): void {
    data().rankData.getPvpLeagueRankData((board) => {
      // The ranking brings its own rank for the player, which is passed on just as `redraw` passes
      // on `CurRank`.
      data().playerData.updateSeasonLeagueRank(board.Rank);
      openWindow('UI_通用_排行榜竞技场', board, true);
    });
  }
}

/** Requests new opponents. They are stored even if the window has closed meanwhile, because `data()` owns the request. */
function refreshOpponents(): void {
  ask(data(), C2S_UpdatePVPLeagueEnemyList.create(), S2C_UpdatePVPLeagueEnemyList, ({ EnemyList, UpdateTimes }) => data().pvpData.updateLeague({ EnemyList, UpdateTimes }));
}
