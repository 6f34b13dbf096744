import {
  C2S_GetFriendPlantation, C2S_HelpFriendWatering, C2S_StealFriendFruit, type FriendPlantation, type PlantationGround, type RewardItem, S2C_GetFriendPlantation, S2C_HelpFriendWatering, S2C_StealFriendFruit,
} from '@proto';
import { FriendSoilState, PlantationConfigKey } from '@/config/queries/modes/plantation.ts';
import { creatRewardItem, getName } from '@/config/queries/items.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { NetHelper } from '@/net/net-helper.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { FullWin, UIMgr, Win } from '@/ui/index.ts';

const getFarmData = () => data().farmData;

/** An action on one plot or on all plots of a friend, and its rewards so far. */
interface GardenVisit {
  friendId: string;
  all: boolean;
  rewards: RewardItem[];
}

/** A friend's garden, where the player can water plants and steal fruit. */
export class UI_种植园_好友种植园详情 extends Win('种植园/种植园_好友种植园界面', FullWin, { loader_bg: UrlConst.BigPic_农场 }) {
  override configRes = ['plantationConfig', 'seedStateDisplay'];
  private friendsInfo: readonly FriendPlantation[] = [];
  private index = 0;
  /** The friend's plots. */
  private cur_ground: PlantationGround[] = [];
  /** How often fruit was stolen from this garden today. */
  private cur_times = 0;
  /** States of the plots as they were last drawn. */
  private drawnStates = '';
  /** The visit and the plot for which the current mini-game (watering or stealing) was started. */
  private pendingAction: [visit: GardenVisit, ground: PlantationGround] | null = null;

  override onAwake(): void {
    super.onAwake();
    const { com_watering, com_steal, btn_oneclickWatering, btn_oneclickFruit, btn_last, btn_next } = this.ui;
    com_watering.onStopCallBack = (grade) => this.pendingAction && this.water(...this.pendingAction, grade);
    com_steal.onStealCallBack = (grade) => this.pendingAction && this.steal(...this.pendingAction, grade);
    btn_oneclickWatering.onClick(this, () => this.startBulkAction(FriendSoilState.可以浇水));
    btn_oneclickFruit.onClick(this, () => this.startBulkAction(FriendSoilState.可以偷取));
    btn_last.onClick(this, () => this.switchFriend(-1));
    btn_next.onClick(this, () => this.switchFriend(1));
    // On a new day `getFarmData().data` is dropped, so everything must be fetched again.
    this.listen(GameEventType.planteDataUpdate, () => getFarmData().data || this.start());
    this.listen(GameEventType.FriendListUpdate, this.closeIfNotFriend);
  }
  override onShow(friends: readonly FriendPlantation[], index: number): void {
    this.friendsInfo = friends;
    this.index = index;
    systemTimer.loop(1000, this, this.tick);
    this.start();
  }
  /** Fetches the player's own record first, because it counts today's visits to friends. */
  private start(): void {
    getFarmData().getMyDatas(() => this.view && this.fetch());
  }
  private get friendId(): string {
    return this.friendsInfo[this.index]?.FriendId ?? '';
  }
  private get isFriend(): boolean {
    return !!data().friendData.getFriendInfoById(this.friendId);
  }
  private closeIfNotFriend(): void {
    if (this.isFriend) return;
    UIMgr.getInstance().showListTip('你们已经不是好友了');
    this.closeWin();
  }
  private get plots() {
    return parts(this.ui.com).list_soil.children;
  }

  private switchFriend(step: number): void {
    const { index } = this;
    this.index = Math.max(0, Math.min(this.friendsInfo.length - 1, index + step));
    // If the server refuses, the previous garden stays on the screen.
    this.fetch(() => (this.index = index));
  }
  private fetch(onRefused?: () => void): void {
    const { friendId } = this;
    ask(this, C2S_GetFriendPlantation.create({ FriendId: friendId }), S2C_GetFriendPlantation, ({ GroundList, FriendStealTimes }) => {
      if (friendId !== this.friendId) return;
      this.cur_ground = [...GroundList].sort((a, b) => a.GroundId - b.GroundId);
      this.cur_times = FriendStealTimes;
      this.draw();
    }, {
      fail: (code) => {
        UIMgr.getInstance().showErrorCode(code);
        onRefused?.();
      },
    });
  }
  private draw(): void {
    const { btn_last, btn_next, playerName, ctrl } = this.ui, { friendData } = data();
    const { states } = this;
    this.drawnStates = states.join();
    for (const [i, plot] of this.plots.entries()) {
      const ground = this.cur_ground[i];
      if (!ground) plot.reclaim();
      else {
        plot.init(ground, states[i]!);
        plot.updateBar(ground);
      }
      plot.setClick(ground ? () => this.onTap(ground) : null);
    }
    ctrl.ctrl_canGet.setPage(states.includes(FriendSoilState.可以偷取));
    ctrl.ctrl_canWatering.setPage(states.includes(FriendSoilState.可以浇水));
    for (const [button, at] of [[btn_last, this.index - 1], [btn_next, this.index + 1]] as const) {
      const other = this.friendsInfo[at];
      button.visible = !!other;
      if (other) parts(button).playerIcon.RefreshByFriendInfo(friendData.getFriendInfoById(other.FriendId));
    }
    playerName.text = friendData.getFriendInfoById(this.friendId)?.PlayerName ?? '';
  }
  private tick(): void {
    for (const [i, ground] of this.cur_ground.entries()) this.plots[i]?.updateBar(ground);
    if (this.states.join() !== this.drawnStates) this.draw();
  }
  private get states(): FriendSoilState[] {
    return this.cur_ground.map((ground) => this.getGroundState(ground));
  }
  private getGroundState(ground: PlantationGround): FriendSoilState {
    return getFarmData().getFriendsGroundType(ground, this.cur_times);
  }
  /** Returns the first plot in that state whose id is higher than `after`. */
  private findGround(state: FriendSoilState, after = -1): PlantationGround | undefined {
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
    const state = this.getGroundState(ground), { com_watering, com_steal } = this.ui;
    this.pendingAction = [visit, ground];
    if (state === FriendSoilState.可以浇水) com_watering.show(ground.MatureCostTime);
    else if (state === FriendSoilState.可以偷取) com_steal.show(getName(ground.MatureFruitId) ?? '', getFarmData().remaindsStealNum, getFarmData().getConfig(PlantationConfigKey.每天偷取好友果实的次数));
  }
  /** Returns the cell that shows the plot, or undefined if the player has left that garden. */
  private findPlot({ friendId }: GardenVisit, ground: PlantationGround) {
    return this.view && friendId === this.friendId ? this.plots[this.cur_ground.indexOf(ground)] : undefined;
  }

  private water(visit: GardenVisit, ground: PlantationGround, grade: number): void {
    ask(getFarmData(), C2S_HelpFriendWatering.create({ FriendId: visit.friendId, WateringRation: grade, GroundId: ground.GroundId }), S2C_HelpFriendWatering, ({ WateringShortenTime, WateringReward }) => {
      getFarmData().wateringFriendGround(ground, WateringShortenTime);
      visit.rewards.push(...WateringReward);
      const plot = this.findPlot(visit, ground);
      if (plot) {
        this.draw();
        plot.playWaterDrop(grade);
        if (!visit.all) UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(plot, WateringReward);
      }
      if (!visit.all) return;
      const next = plot && this.findGround(FriendSoilState.可以浇水);
      if (next) this.water(visit, next, grade);
      else UIMgr.getInstance().showRewardItemsPopup(NetHelper.mergeRewardItems(visit.rewards));
    }, { fail: (code) => this.onRefused(visit, code) });
  }
  private steal(visit: GardenVisit, ground: PlantationGround, grade: number): void {
    ask(getFarmData(), C2S_StealFriendFruit.create({ GroundId: ground.GroundId, FriendId: visit.friendId, StealCount: grade }), S2C_StealFriendFruit, ({ StealCount }) => {
      getFarmData().stealFriendsFriut(visit.friendId, ground, StealCount);
      const plot = this.findPlot(visit, ground), ui = UIMgr.getInstance();
      if (!plot) return;
      plot.playHarvest();
      if (StealCount) ui.PlayUIRewardItemFlyStartAtUI(plot, [creatRewardItem(ground.MatureFruitId, StealCount)]);
      else ui.showListTip(ConfigHelper.getClientTip('偷取0果实'));
      this.draw();
      if (grade > StealCount) ui.showListTip(ConfigHelper.getClientTip('好友果实不足'));
      const next = visit.all ? this.findGround(FriendSoilState.可以偷取, ground.GroundId) : undefined;
      if (next) this.steal(visit, next, grade);
    }, { fail: (code) => this.onRefused(visit, code) });
  }
  /** Called when the server refuses an action, because the owner or another friend was quicker. */
  private onRefused({ friendId, rewards }: GardenVisit, code: number): void {
    UIMgr.getInstance().showErrorCode(code);
    UIMgr.getInstance().showRewardItemsPopup(NetHelper.mergeRewardItems(rewards));
    if (this.view && friendId === this.friendId && this.isFriend) this.fetch();
  }
}
