/*
 * Shows one friend's garden at a time and lets the player water or steal there, on one plot or on
 * all that qualify. A tap or a bulk button starts a mini-game through `play`; its grade comes back
 * through a callback and goes to the server with `water` or `steal`, which in a bulk run call
 * themselves for the next plot. The player may leave the garden while answers are on their way, so
 * each action carries its own `GardenVisit` and looks its plot up again with `findPlot`. A timer
 * redraws the window every second from `cur_ground` and `cur_times`.
 */
import {
  C2S_GetFriendPlantation, C2S_HelpFriendWatering, C2S_StealFriendFruit, type FriendPlantation, type PlantationGround, type RewardItem, S2C_GetFriendPlantation, S2C_HelpFriendWatering, S2C_StealFriendFruit,
} from '@proto';
import { FriendSoilState, PlantationConfigKey } from '@/config/queries/modes/plantation.ts';
import { creatRewardItem, getName } from '@/config/queries/items.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { NetId } from '@/net/net-regist.ts';
import { NetHelper } from '@/net/net-helper.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { FullWin, UIMgr, Win } from '@/ui/index.ts';
import type { VT_种植园_好友土地 } from './plot.ts';

const getFarmData = () => data().farmData;

/** An action on one plot or on all plots of a friend, and its rewards so far. */
interface GardenVisit {
  /**
   * Fixed when the action starts. Comparing it with the window's current friend tells whether the
   * player is still in that garden.
   */
  friendId: string;
  all: boolean;
  /**
   * Filled by `water` with each answer, so that a bulk run can show one popup at its end or when
   * it is refused.
   */
  rewards: RewardItem[];
}

/** A friend's garden, where the player can water plants and steal fruit. */
export class UI_种植园_好友种植园详情 extends Win('种植园/种植园_好友种植园界面', FullWin, { loader_bg: UrlConst.BigPic_农场 }) {
  override configRes = ['plantationConfig', 'seedStateDisplay'];
  private friendsInfo: readonly FriendPlantation[] = [];
  /**
   * Position in `friendsInfo`. After opening it changes only when the new garden's data has come,
   * so name and plots change together.
   */
  private index = 0;
  /** The friend's plots. */
  private cur_ground: PlantationGround[] = [];
  /** How often fruit was stolen from this garden today. */
  private cur_times = 0;
  /** The visit and the plot for which the current mini-game (watering or stealing) was started. */
  private pendingAction: [visit: GardenVisit, groundId: number] | null = null;

  override onAwake(): void {
    super.onAwake();
    const { com_watering, com_steal, btn_oneclickWatering, btn_oneclickFruit, btn_last, btn_next } = this.ui;
    // The game reports just a grade; friend and plot come from `pendingAction`. In a bulk run this
    // one grade is used for all plots.
    com_watering.onStopCallBack = (grade) => this.pendingAction && this.water(...this.pendingAction, grade);
    com_steal.onStealCallBack = (grade) => this.pendingAction && this.steal(...this.pendingAction, grade);
    btn_oneclickWatering.onClick(this, () => this.startBulkAction(FriendSoilState.可以浇水));
    btn_oneclickFruit.onClick(this, () => this.startBulkAction(FriendSoilState.可以偷取));
    btn_last.onClick(this, () => this.switchFriend(-1));
    btn_next.onClick(this, () => this.switchFriend(1));
    // Wrapped in a function so that nothing from the event can end up as the `index` of `fetch`.
    this.listen(`NetIn:${NetId.S2C_NotifyResetPlantationData}`, () => this.fetch());
  }
  override onShow(friends: readonly FriendPlantation[], index: number): void {
    this.friendsInfo = friends;
    this.index = index;
    // The player's own record counts today's visits to friends.
    getFarmData().getMyDatas();
    this.fetch();
    // Plants grow with the clock and not through messages, so states and times are worked out
    // again each second.
    systemTimer.loop(1000, this, this.draw);
    // Comes last, because it closes the window if the two are no longer friends.
    this.follow(this.draw);
  }
  private get friendId(): string {
    return this.friendsInfo[this.index]?.FriendId ?? '';
  }
  private get isFriend(): boolean {
    return !!data().friendData.getFriendInfoById(this.friendId);
  }
  private leaveStranger(): void {
    UIMgr.getInstance().showListTip('你们已经不是好友了');
    this.closeWin();
  }
  /**
   * Cell i shows `cur_ground[i]`. `draw` and `findPlot` both rely on this order.
   */
  private get plots() {
    return parts(this.ui.com).list_soil.children;
  }

  private switchFriend(step: number): void {
    // Stays within the list: with 4 friends, a step of 1 from index 3 asks for index 3 again.
    this.fetch(Math.max(0, Math.min(this.friendsInfo.length - 1, this.index + step)));
  }
  /** Fetches a garden. Until it has come, or if the server refuses, the shown one stays on the screen. */
  private fetch(index = this.index): void {
    const shownIndex = this.index;
    ask(this, C2S_GetFriendPlantation.create({ FriendId: this.friendsInfo[index]?.FriendId }), S2C_GetFriendPlantation, ({ GroundList, FriendStealTimes }) => {
      // Drops answers that come after the garden has changed. Two quick taps on next at index 2
      // both ask for 3; the first answer sets the index to 3, and the second finds 3 instead of 2
      // and is ignored.
      if (this.index !== shownIndex) return;
      this.index = index;
      // Sorts a copy, which leaves the answer's own list as it is. The order by id decides which
      // cell shows a plot and lets a bulk run go upwards.
      this.cur_ground = [...GroundList].sort((a, b) => a.GroundId - b.GroundId);
      this.cur_times = FriendStealTimes;
    });
  }
  private draw(): void {
    if (!this.isFriend) return this.leaveStranger();
    const { btn_last, btn_next, playerName, ctrl } = this.ui, { friendData } = data();
    // Worked out once per drawing, so the plots and the two bulk buttons agree.
    const states = this.cur_ground.map((ground) => this.getGroundState(ground));
    for (const [i, plot] of this.plots.entries()) {
      const ground = this.cur_ground[i];
      if (!ground) plot.reclaim();
      else {
        // `init` comes first because `updateBar` decides by the state that it stores.
        plot.init(ground, states[i]!);
        plot.updateBar(ground);
      }
      // The cells are reused for each garden, so the handler is replaced every time, and cells
      // without a ground lose theirs.
      plot.setClick(ground ? () => this.onTap(ground) : null);
    }
    ctrl.ctrl_canGet.setPage(states.includes(FriendSoilState.可以偷取));
    ctrl.ctrl_canWatering.setPage(states.includes(FriendSoilState.可以浇水));
    for (const [button, at] of [[btn_last, this.index - 1], [btn_next, this.index + 1]] as const) {
      // At either end of the list there is no entry, which hides that button.
      const other = this.friendsInfo[at];
      button.visible = !!other;
      if (other) parts(button).playerIcon.RefreshByFriendInfo(friendData.getFriendInfoById(other.FriendId));
    }
    playerName.text = friendData.getFriendInfoById(this.friendId)?.PlayerName ?? '';
  }
  private getGroundState(ground: PlantationGround): FriendSoilState {
    return getFarmData().getFriendsGroundType(ground, this.cur_times);
  }
  /** Returns the first plot in that state whose id is higher than `after`. */
  private findGround(state: FriendSoilState, after = -1): PlantationGround | undefined {
    // Finds the lowest matching id only because `cur_ground` is sorted. The default of -1 lets ids
    // from 0 upwards pass.
    return this.cur_ground.find((ground) => ground.GroundId > after && this.getGroundState(ground) === state);
  }

  // --- what the player does -----------------------------------------------------------------------------------------

  private onTap(ground: PlantationGround): void {
    this.play({ friendId: this.friendId, all: false, rewards: [] }, ground);
  }
  private startBulkAction(state: FriendSoilState): void {
    const first = this.findGround(state);
    if (first) this.play({ friendId: this.friendId, all: true, rewards: [] }, first);
  }
  private play(visit: GardenVisit, ground: PlantationGround): void {
    // The state is taken at the moment of the tap, as it may have changed since the last drawing.
    // In states other than the two below no game opens.
    const state = this.getGroundState(ground), { com_watering, com_steal } = this.ui;
    this.pendingAction = [visit, ground.GroundId];
    if (state === FriendSoilState.可以浇水) com_watering.show(ground.MatureCostTime);
    else if (state === FriendSoilState.可以偷取) com_steal.show(getName(ground.MatureFruitId) ?? '', getFarmData().remaindsStealNum, getFarmData().getConfig(PlantationConfigKey.每天偷取好友果实的次数));
  }
  /** Returns the plot with this id and the cell that shows it, or nothing if the player has left that garden. */
  private findPlot({ friendId }: GardenVisit, id: number): { ground?: PlantationGround; plot?: VT_种植园_好友土地 } {
    // Searches by id, since a fetch may have replaced the ground records in the meantime. A closed
    // window counts as having left.
    const at = this.view && friendId === this.friendId ? this.cur_ground.findIndex(({ GroundId }) => GroundId === id) : -1;
    return at < 0 ? {} : { ground: this.cur_ground[at], plot: this.plots[at] };
  }

  private water(visit: GardenVisit, GroundId: number, grade: number): void {
    ask(getFarmData(), C2S_HelpFriendWatering.create({ FriendId: visit.friendId, WateringRation: grade, GroundId }), S2C_HelpFriendWatering, ({ WateringShortenTime, WateringReward }) => {
      const { ground, plot } = this.findPlot(visit, GroundId);
      // Runs even if the player has left, in which case `ground` is undefined.
      getFarmData().wateringFriendGround(ground, WateringShortenTime);
      visit.rewards.push(...WateringReward);
      if (plot) {
        plot.playWaterDrop(grade);
        // A single watering shows its reward at the plot. A bulk run saves it for the popup at the
        // end.
        if (!visit.all) UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(plot, WateringReward);
      }
      if (!visit.all) return;
      // Searches from the start again, so the run moves on only because the update above takes the
      // watered plot out of 可以浇水. If the player has left, the run ends here and the popup shows
      // what was collected.
      const next = plot && this.findGround(FriendSoilState.可以浇水);
      if (next) this.water(visit, next.GroundId, grade);
      else UIMgr.getInstance().showRewardItemsPopup(NetHelper.mergeRewardItems(visit.rewards));
    }, { fail: (code) => this.onRefused(visit, code) });
  }
  private steal(visit: GardenVisit, GroundId: number, grade: number): void {
    ask(getFarmData(), C2S_StealFriendFruit.create({ GroundId, FriendId: visit.friendId, StealCount: grade }), S2C_StealFriendFruit, ({ StealCount }) => {
      const { ground, plot } = this.findPlot(visit, GroundId), ui = UIMgr.getInstance();
      getFarmData().stealFriendsFriut(ground, StealCount);
      if (!ground || !plot) return;
      plot.playHarvest();
      if (StealCount) ui.PlayUIRewardItemFlyStartAtUI(plot, [creatRewardItem(ground.MatureFruitId, StealCount)]);
      else ui.showListTip(ConfigHelper.getClientTip('偷取0果实'));
      // The server may grant less than the grade asks for: with grade 3 and `StealCount` 1, one
      // fruit flies off and this tip follows.
      if (grade > StealCount) ui.showListTip(ConfigHelper.getClientTip('好友果实不足'));
      // Passing the id keeps the run moving upwards, so a plot that can still be robbed after this
      // theft isn't tried twice.
      const next = visit.all ? this.findGround(FriendSoilState.可以偷取, GroundId) : undefined;
      if (next) this.steal(visit, next.GroundId, grade);
    }, { fail: (code) => this.onRefused(visit, code) });
  }
  /** Called when the server refuses an action, because the owner or another friend was quicker. */
  private onRefused({ friendId, rewards }: GardenVisit, code: number): void {
    UIMgr.getInstance().showErrorCode(code);
    // In a bulk run the plots before the refused one have already brought rewards, so these are
    // shown now.
    UIMgr.getInstance().showRewardItemsPopup(NetHelper.mergeRewardItems(rewards));
    // Gets the garden's real state after a refusal, but only if it is still the one on the screen.
    if (this.view && friendId === this.friendId && this.isFriend) this.fetch();
  }
}
