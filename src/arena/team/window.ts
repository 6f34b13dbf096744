/*
 * Runs the team-up battle window, which shows one of three views chosen from the shared team
 * record: joinable teams, the player's own team, or the opponents of a running match. Opening it
 * starts the redraws and a timer that ticks once a second, then requests the record and, after
 * that, the lists. Buttons send requests or open other windows; the views are drawn from the
 * shared data, so nothing about the team is stored here. The one piece of own state is the
 * opening-hours page last drawn, which tells the timer when a full redraw is due.
 */
import type { TeamUpBattleEnemyTeam, TeamUpBattleTeamInfo } from '@proto';
import { ShopType } from '@/config/enums.ts';
import { GetTeamUpRankRewardTable, GetTeamUpRefreshCostTable } from '@/config/index.ts';
import { ALLCP, clientFormat } from '@/config/queries/formats.ts';
import { TEAM_SIZE } from '@/config/queries/modes/arena.ts';
import { getTeamUpConfig } from '@/config/queries/modes/modes.ts';
import { formatTimeToClose, updateGamePlayOpenCtrlAndTip } from '@/config/queries/modes/opening-hours.ts';
import { BattleType, data, FormationType, TeamUpRole, TeamUpState } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { silentOptions } from '@/net/ask.ts';
import { systemTimer } from '@/platform/timer.ts';
import { showTimeLeft } from '@/ui/countdown.ts';
import { closeWindow, FullWin, openWindow, RedPointConst, RedPointSystem, showRedPoint, UIMgr, Win } from '@/ui/index.ts';
import { showMemberPortraits } from '../ranks/members.ts';
import { updateRefreshButton } from '../refresh.ts';
import { UI_组队战记录 } from '../records/lists.ts';
import { acceptInvitation, challengeTeam, joinTeam, leaveTeam, refreshRivals, startMatch } from './requests.ts';
import { getTeamPower } from './rows.ts';

const tip = ConfigHelper.getClientTip;
/**
 * A missing setting becomes an empty array, so callers can destructure it with a default.
 */
const getTeamUpSetting = (key: string) => getTeamUpConfig(key) ?? [];

/** Team-up battles, fought by teams of three players. Shows the teams to join, the player's own team, or its opponents during a match. */
export class UI_新竞技场_组队 extends Win('军团对战/新竞技场_组队', FullWin, { loader_bg: UrlConst.BigPic_pvp组队大底图, loader_bg2: UrlConst.BigPic_pvp组队战标题 }) {
  override dependencies = ['comm', 'item'];
  override configRes = ['item', 'pet', 'explain', 'teamUpConfig', 'teamUpRefreshCost', 'teamUpRankReward', 'teamTreasure'];
  /** The page of `state_open` that the window was drawn for. */
  private drawnState = '';

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.teams.setVirtual();
    ui.txt_no_team.text = tip('来早了');
    ui.team_create.onClick(this, () => openWindow('UI_军团_创建队伍'));
    ui.team_refresh.onClick(this, () => data().pvpData.getPvpTeamRequestList(true));
    ui.team_request.onClick(this, this.showInvitations);
    for (const button of [ui.team_setup, ui.team_setup0]) button.onClick(this, this.editPets);
    ui.teamAdd.onClick(this, () => openWindow('UI_军团_招募'));
    ui.teamDel.onClick(this, leaveTeam);
    ui.team_start.onClick(this, startMatch);
    // Without a team the tap does nothing.
    ui.team_set_attack.onClick(this, () => this.info?.TeamInfo && openWindow('UI_阵容多组预览', this.info.TeamInfo));
    ui.team_record.onClick(this, () => UI_组队战记录.Show(BattleType.组队战));
    ui.team_rank.onClick(this, () => data().rankData.getPvpTeamUpRankData((board) => openWindow('UI_通用_排行榜组队战', board)));
    ui.btn_season.onClick(this, () => openWindow('UI_通用_排行榜奖励预览2', GetTeamUpRankRewardTable().all(), this.info?.Rank ?? 0));
    ui.btn_shop.onClick(this, () => openWindow('UI_商店_主界面', ShopType.联赛商店));
    ui.btn_reward.onClick(this, () => openWindow('UI_新竞技场_组队_胜利奖励'));
    this.listen(GameEventType.PVP_UpdateTeamUpData, this.fetchLists);
  }
  override getExplainKey = () => '组队战';

  /**
   * Looks the record up on each access, because it can be missing at first and replaced later.
   * Keeping it in a field could leave the window with an outdated team.
   */
  private get info() {
    return data().pvpData.pvpTeamInfo;
  }
  override onShow(): void {
    this.follow(this.redraw);
    systemTimer.loop(1000, this, this.tick);
    // The answer may come after the window has closed, hence the check of `view`.
    data().pvpData.getPvpTeamUpData(() => this.view && this.fetchLists());
  }
  /** Fetches the best teams, and those that a player without a team can join. */
  private fetchLists(): void {
    const { pvpData, rankData } = data();
    rankData.pvpTeamUpRank.get(null, silentOptions);
    // Skipped while the record is still missing, since the optional chain then gives undefined,
    // which doesn't equal the state.
    if (this.info?.State === TeamUpState.None) pvpData.getPvpTeamRequestList(false);
  }

  private redraw(): void {
    const { ui, info } = this;
    this.showOpeningHours();
    // Has to follow `showOpeningHours`, which sets the page. Taken earlier, it would hold the old
    // page and `tick` would redraw once more for nothing.
    this.drawnState = ui.ctrl.state_open.selectedPage;
    this.showTopTeams();
    this.showRedPoints();
    // Hidden first, so that it stays hidden when the missing record ends the method early.
    ui.teamAdd.visible = false;
    if (!info) return ui.ctrl.hasTeam.setPage('false');
    // The state decides, not the team info: a record in state `None` counts as no team even if it
    // still holds one.
    const team = info.State === TeamUpState.None ? null : info.TeamInfo;
    ui.ctrl.hasTeam.setPage(!team ? 'false' : info.State === TeamUpState.Fighting ? 'fight' : 'true');
    if (!team) this.listTeams();
    else if (info.State === TeamUpState.Fighting) this.showMatch(team);
    else this.showTeam(team);
    // With room for three, a team of two shows the button and a full one hides it.
    ui.teamAdd.visible = !!team && team.PlayerList.length < TEAM_SIZE;
  }
  private showRedPoints(): void {
    const { btn_reward, team_request } = this.ui;
    RedPointSystem.setRedPoint(btn_reward, RedPointConst.PVP_TEAM);
    // A list that hasn't been fetched counts as empty and shows no dot.
    showRedPoint(team_request, !!data().pvpData.pvpTeamBeInvitedList?.length);
  }
  private showInvitations(): void {
    const { pvpData } = data();
    // The list window opens from the callback, once the invitations have been requested. Accepting
    // one leads back here: the stored list is cleared, then this method fetches and opens it
    // again.
    pvpData.getPvpTeamInviteData(() => {
      openWindow('UI_通用_邀请列表', ({ TeamId }: { TeamId: string }) => acceptInvitation(TeamId, () => {
        // The team may be gone or full by now, so fetch the invitations again.
        pvpData.clearPvpTeamInviteData();
        // The player may have closed this window while the acceptance was under way; the list then
        // isn't opened again.
        if (this.view) this.showInvitations();
      }), 0, pvpData.pvpTeamBeInvitedList);
    });
  }
  private showTopTeams(): void {
    const { first, second, third, ctrl } = this.ui, best = data().rankData.pvpTeamUpRank.data?.TeamInfoList ?? [];
    // The page is the number of places taken, at most 3: two teams give page 2, ten give page 3.
    ctrl.rank.setPage(Math.min(best.length, 3));
    // Goes over all three heads even if fewer teams exist, passing undefined for an empty place,
    // so no head is skipped. A team is represented by the first player in its list.
    [first, second, third].forEach((head, i) => head.RefreshByGlobalRankPlayerInfo(best[i]?.TeamInfo?.PlayerList[0]?.PlayerInfo, true));
  }

  // --- opening hours ---

  private showOpeningHours(): void {
    const { ctrl, txt_time } = this.ui;
    updateGamePlayOpenCtrlAndTip(getTeamUpSetting('openDay'), getTeamUpSetting('openTime'), getTeamUpSetting('closeTime'), ctrl.state_open, txt_time);
    // Must come after the call above, which is given the same text field. While the mode is open,
    // the time left replaces what that call wrote.
    if (ctrl.state_open.selectedPage === 'true') txt_time.text = `还剩 ${formatTimeToClose(getTeamUpSetting('openTime'), getTeamUpSetting('closeTime'))}`;
  }
  /**
   * Keeps the remaining time current every second, but redraws the rest only when the opening
   * state has flipped, so lists aren't refilled each second.
   */
  private tick(): void {
    this.showOpeningHours();
    if (this.ui.ctrl.state_open.selectedPage !== this.drawnState) this.redraw();
  }

  // --- without a team ---

  /** While the teams are fetched again, the old list stays where the player has scrolled it. */
  private listTeams(): void {
    // Passed to `joinTeam`, so that the join request can have the list of teams fetched again.
    const { pvpData } = data(), refresh = () => pvpData.getPvpTeamRequestList(true);
    if (pvpData.pvpTeamReqList) this.ui.teams.fill(pvpData.pvpTeamReqList.TeamInfo, (row, team) => row.showJoinable(team, () => joinTeam(team.TeamId, refresh)));
  }

  // --- the team before its match ---

  private showTeam(team: TeamUpBattleTeamInfo): void {
    // The record can't be null here, because `redraw` returns before this call if it is.
    const { ui } = this, isLeader = this.info!.PlayerStatus === TeamUpRole.leader;
    ui.teamName.text = team.TeamName;
    ui.teamPower.text = ALLCP(getTeamPower(team));
    // The array has a fixed length and no values; the row takes its member by index. With two
    // members, the third row gets undefined and shows a free slot.
    ui.teamMems.fill(Array.from({ length: TEAM_SIZE }), (row, _, i) => row.show(team.PlayerList[i], isLeader));
    ui.ctrl.teamMaster.setPage(isLeader);
    // Needs both a full team and the player as its leader.
    ui.ctrl.readyTeam.setPage(isLeader && team.PlayerList.length === TEAM_SIZE);
  }
  private editPets(): void {
    // The bag's pets are copied, so the editor can't reorder or shorten the bag's own array.
    openWindow('UI_我的阵容防守', FormationType.组队战阵容, data().pvpData.getPvpTeamUpDefendPets(), [...data().bagData.petsData], false, false, () => {
      // Reads the data again when the editor calls back, because the team may have changed while
      // it was open.
      const { pvpData, playerData } = data(), info = pvpData.pvpTeamInfo;
      // Gives a falsy value unless the player is in a team that isn't fighting, so pets edited in
      // another state leave the team info alone.
      const own = info?.State === TeamUpState.InTeam && info.TeamInfo?.PlayerList.find((member) => member.PlayerInfo?.PlayerId === playerData.id);
      // Puts the new pets into the player's own entry, so that the team's power can be worked out
      // from them without fetching the team.
      if (own) own.PetList = pvpData.getPvpTeamUpDefendPets().map((pet) => pet.info);
    });
  }

  // --- the match ---

  private showMatch(team: TeamUpBattleTeamInfo): void {
    const { ui } = this, info = this.info!, power = ALLCP(getTeamPower(team));
    // The match view holds two sets of labels and portraits for the own team; both get the same
    // values.
    for (const name of [ui.teamName2, ui.teamName3]) name.text = team.TeamName;
    for (const text of [ui.teamPower2, ui.teamPower3]) text.text = power;
    showMemberPortraits([ui.team_player0, ui.team_player1, ui.team_player2], team);
    showMemberPortraits([ui.team_player00, ui.team_player11, ui.team_player22], team);
    this.updateTeamUpScore();
    showTimeLeft(ui.team_refreshtime, info.NextUpdateTime);
    updateRefreshButton(ui.team_refresh_fight, GetTeamUpRefreshCostTable().all(), info.UpdateTimes, refreshRivals);
    ui.team_fights.fill(info.EnemyList, (row, enemy) => row.showOpponent(enemy.TeamInfo!, enemy.IsWin, () => this.prepareFight(enemy)));
    ui.txt_no_team.visible = !info.EnemyList.length;
  }
  updateTeamUpScore(): void {
    const { ui, info } = this;
    for (const text of [ui.team_score, ui.team_score3]) text.setVars({ point: info?.Score ?? 0 });
    // A rank of 0 or a missing record means unranked and shows the placeholder text instead of a
    // number.
    for (const text of [ui.team_ranknum, ui.team_ranknum3]) text.setVars({ rank: info && info.Rank > 0 ? info.Rank : '暂无' });
  }
  private prepareFight({ TeamInfo: enemy }: TeamUpBattleEnemyTeam): void {
    // Without the setting the limit is 0, and since a count of 0 already reaches it, the question
    // below would come up every time.
    const [limit = 0] = getTeamUpSetting('coinRewardLimitedDaily'), own = this.info!.TeamInfo!;
    // Kept as a function because it runs either at once or after the player has confirmed.
    const order = () => openWindow('UI_阵容多组挑战', enemy!, own, (members) => {
      // The ids are sent in the order the player chose, which is the order of `members`.
      challengeTeam(enemy!.TeamId, members.map((member) => member.PlayerInfo!.PlayerId));
      // The order window doesn't close itself on confirming, so it is closed here.
      closeWindow('UI_阵容多组挑战');
    });
    // With a limit of 5, a count of 4 goes straight to the order window, while 5 asks first.
    if (this.info!.GetRewardCount >= limit) UIMgr.getInstance().showPopupTipWindow2Btn('', clientFormat('pvp币上限', limit), null, order);
    else order();
  }
}
