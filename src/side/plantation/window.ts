/*
 * Runs the garden window: it draws the plots from the shared farm data and turns taps into sowing,
 * watering, harvesting or clearing a plot. Watering and harvesting reserve their plots, play an
 * effect and send the request a second later; sowing and clearing ask without that delay. Answers
 * are written back to the farm data, which draw reads. A tick each second moves the bars and
 * redraws when a plot's state has changed. Requests still waiting when the window is destroyed are
 * sent then, if there is a connection.
 */
import { C2S_GetFruit, C2S_OpenNewGround, C2S_Sown, C2S_WateringGround, type PlantationGround, S2C_GetFruit, S2C_OpenNewGround, S2C_Sown, S2C_WateringGround } from '@proto';
import { AdType } from '@/config/enums.ts';
import { getReclaimCost } from '@/config/queries/costs.ts';
import { clientFormat } from '@/config/queries/formats.ts';
import { isGrowing, SoilState } from '@/config/queries/modes/plantation.ts';
import { getName } from '@/config/queries/items.ts';
import { markItemSeen } from '@/data/bag/mark-seen.ts';
import { FeatureRedPointIndex } from '@/data/enums.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { GameEventType } from '@/framework/events.ts';
import { ItemId } from '@/framework/ids.ts';
import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts, uiRoot } from '@/platform/ui/index.ts';
import { ADMgr } from '@/systems/ad-mgr.ts';
import { UI_背包_物体列表弹窗 } from '@/ui/common/item-picker.ts';
import { FullWin, openWindow, UIMgr, Win } from '@/ui/index.ts';
import type { VT_种植园_土地 } from './plot.ts';

/** Time in milliseconds for which an effect is shown before the request is sent. */
const EFFECT_DURATION_MS = 1000;
/**
 * Fields that Ripe copies over the first plot's record. They exist only in the client's data, so
 * the server knows nothing of this fruit.
 */
const GUIDE_FRUIT = { MatureFruitCount: 1, MatureFruitId: 205010, MinMatureFruitCount: 1, SownTime: 0, WateringShortenTime: 0, MatureCostTime: 0 };

const getFarmData = () => data().farmData;

/** The player's garden. */
export class UI_种植园_主界面 extends Win('种植园/种植园_主界面', FullWin, { loader_bg: UrlConst.BigPic_农场 }) {
  override configRes = ['plantationConfig', 'plantationGroundUnlock', 'seedStateDisplay'];
  /** Icon of the currency, for the question whether to buy a new plot. */
  override otherPreloadUrls = new LoadGruopInfo().add(UrlConst.getPropTipIconUrl(ItemId.金币), LoadType.IMAGE);
  /** The plot that the player is watering; null for all plots that need water. */
  private groundToWater: PlantationGround | null = null;
  /** Ids of plots whose request hasn't been sent yet. */
  private readonly busyGroundIds = new Set<number>();
  /** Functions that send these requests. */
  private readonly waitingActions = new Set<() => void>();
  /** States of the plots at the last tick. */
  private lastStates = '';
  /**
   * Whether this window has opened the wait display, so that onDestroy closes it only if it did.
   */
  private isSpinnerShown = false;
  /** Whether a guide has changed the player's record, so that it must be fetched again after the window has closed. */
  private guideClearData = false;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    this.labelListShowAdd(false);
    // The plot is read when the needle stops, so startWatering has to set groundToWater before
    // each game.
    ui.com_watering.onStopCallBack = (grade) => this.water(grade, this.groundToWater);
    ui.btn_ad.onClick(this, this.watchAd);
    ui.btn_oneclickWatering.onClick(this, () => this.startWatering(null));
    ui.btn_oneclickFruit.onClick(this, () => this.harvest(null));
    ui.btn_toseed.onClick(this, () => openWindow('UI_种植园_仓库'));
    ui.btn_record.onClick(this, () => {
      ui.ctrl.ctrl_newDiary.setPage('false');
      openWindow('UI_种植园_种植记录');
    });
    ui.btn_goFriend.onClick(this, () => openWindow('UI_种植园_好友种植园列表'));
    this.listen(GameEventType.NewPlanteDiary, () => ui.ctrl.ctrl_newDiary.setPage('true'));
    data().activity.removeRedPoint(FeatureRedPointIndex.PLANT);
  }
  override getExplainKey = () => '种植园';
  override onShow(): void {
    getFarmData().getMyDatas();
    getFarmData().getFriendsData(null, true);
    this.follow(this.draw);
    systemTimer.loop(1000, this, this.tick);
  }

  /**
   * Components in the order of the list: the one at index i belongs to grounds[i], and those
   * beyond the last ground are plots not yet cleared.
   */
  private get plots(): VT_种植园_土地[] {
    return parts(this.ui.scrollCom).list_soil.children;
  }
  /**
   * Matches by id rather than by object, so a ground record kept from before an update still finds
   * its component. The id must still be among the grounds, since the result isn't checked.
   */
  private getPlot({ GroundId }: PlantationGround): VT_种植园_土地 {
    return this.plots[getFarmData().grounds.findIndex((ground) => ground.GroundId === GroundId)]!;
  }
  /**
   * Fingerprint of all plots, compared by tick: it changes if one state changes and also if a plot
   * is added, as another entry is appended.
   */
  private get plotStates(): string {
    return getFarmData().grounds.map((ground) => getFarmData().getGroundType(ground)).join();
  }
  private draw(): void {
    const { grounds } = getFarmData(), { ctrl } = this.ui, { Get, Watering } = getFarmData().canOneClickInfo(grounds);
    ctrl.steal.setPage(getFarmData().checkNote);
    ctrl.showAd.setPage(data().playerData.canWatchAD(AdType.种植园时长));
    if (!getFarmData().data) return;
    for (const [i, plot] of this.plots.entries()) {
      const ground = grounds[i];
      // Only the first plot after the player's own can be offered, and only if it has a price.
      // With 3 grounds, index 3 gets true if getReclaimCost(3) finds a cost, and index 4 gets
      // false.
      if (ground) plot.init(ground, getFarmData().getGroundType(ground));
      else plot.reclaim(i === grounds.length && !!getReclaimCost(i));
      plot.setClick(ground ? () => this.onTap(ground.GroundId) : this.reclaim.bind(this));
    }
    ctrl.ctrl_canGet.setPage(Get);
    ctrl.ctrl_canWatering.setPage(Watering);
  }
  private tick(): void {
    const { plotStates } = this;
    // Bars move on each tick, whereas the code below the comparison runs only on a change. As
    // lastStates starts empty, the first tick with a plot counts as one.
    for (const [i, ground] of getFarmData().grounds.entries()) this.plots[i]?.updateBar(ground);
    if (plotStates === this.lastStates) return;
    this.lastStates = plotStates;
    this.draw();
    // Sends a request only if a plant has ripened, because only the server knows its fruit.
    getFarmData().getMyDatas(null, true);
  }

  // --- what the player does -----------------------------------------------------------------------------------------

  private reclaim(): void {
    const cost = getReclaimCost(getFarmData().grounds.length);
    if (!cost) return;
    const text = ConfigHelper.getClientTip('是否开垦土地').replace('{icon=}', UrlConst.getPropTipIconUrl(cost.id)).replace('{cost=}', String(cost.num));
    UIMgr.getInstance().showPopupTipWindow2Btn(ConfigHelper.getClientTip('开垦荒地'), text, null, () => {
      // The amount is checked when the player confirms, not when the question opens, so a change
      // in between counts.
      if (data().bagData.getItemAmount(cost.id) < cost.num) return UIMgr.getInstance().showListTip(clientFormat('_不足', getName(cost.id) ?? ''));
      ask(this, C2S_OpenNewGround.create(), S2C_OpenNewGround, undefined, { keep: ({ GroundId }) => getFarmData().reclaimSoil(GroundId) });
    }).showMoney(true, cost.id);
  }
  private onTap(id: number): void {
    // The record is looked up at the time of the tap. A plot whose effect is still running ignores
    // taps, which keeps one action from being requested twice.
    const ground = getFarmData().getGroudById(id);
    if (!ground || this.busyGroundIds.has(id)) return;
    const state = getFarmData().getGroundType(ground);
    if (state === SoilState.播种) this.chooseSeed(id);
    else if (state === SoilState.成长中) this.startWatering(ground);
    else if (state === SoilState.收获) this.harvest(ground);
  }

  private chooseSeed(id: number): void {
    const seeds = data().bagData.getSeeds();
    const picker = UI_背包_物体列表弹窗.Show(seeds, ItemClassify.PROP, null, (guid) => {
      const seed = seeds.find(({ guidS }) => guidS === guid);
      if (!seed) return;
      if (seed.isNew) markItemSeen(ItemClassify.PROP, seed.guidS);
      ask(this, C2S_Sown.create({ GroundId: id, SeedId: seed.id }), S2C_Sown, undefined, { keep: ({ MatureCostTime }) => getFarmData().sown(id, MatureCostTime, seed.id) });
    });
    picker.ctrl_showExchangeSeed.setPage(String(!seeds.length));
    picker.btn_seed.visible = seeds.length > 0;
    picker.setFrameStyle(false, false, '播种', '确定');
    // With no seeds there is nothing to select, so the picker stays with its exchange page and a
    // hidden button.
    if (!seeds.length) return;
    picker.showTip(ConfigHelper.getClientTip('种子弹窗'));
    picker.select(0);
  }

  private startWatering(ground: PlantationGround | null): void {
    this.groundToWater = ground;
    // For all plots the game shows the time of the first ground, whatever its state, and 0 if
    // there are no grounds.
    this.ui.com_watering.show((ground ?? getFarmData().grounds[0])?.MatureCostTime ?? 0);
  }
  /** Returns the plots for an action and marks them as busy: the plot `ground`, or if that is null all plots in the given state. */
  private reserveGrounds(ground: PlantationGround | null, state: SoilState): PlantationGround[] {
    // If plots 1 and 2 are in the state and 1 is busy, null yields only plot 2; asking again at
    // once yields an empty array, on which the callers stop.
    const freeGrounds = (ground ? [ground] : getFarmData().getGroundsByType(state)).filter(({ GroundId }) => !this.busyGroundIds.has(GroundId));
    for (const { GroundId } of freeGrounds) this.busyGroundIds.add(GroundId);
    return freeGrounds;
  }
  /** Calls `act`, which sends the request, after the effect, or already when the player leaves. */
  private runAfterEffect(grounds: readonly PlantationGround[], act: () => void): void {
    // Removing itself first keeps onDestroy from running an action that the timer has already run.
    // The plots are released before the request goes out, so being busy covers just the effect.
    const run = uiRoot.continueTap(() => {
      this.waitingActions.delete(run);
      for (const { GroundId } of grounds) this.busyGroundIds.delete(GroundId);
      act();
    });
    this.waitingActions.add(run);
    systemTimer.once(EFFECT_DURATION_MS, this, run);
  }
  private water(grade: number, ground: PlantationGround | null): void {
    const grounds = this.reserveGrounds(ground, SoilState.成长中), all = !ground, GroundId = ground?.GroundId ?? 0;
    if (!grounds.length) return;
    for (const one of grounds) this.getPlot(one).playWaterDrop(grade);
    // The grade and the plot are fixed here for the later request, so starting another watering
    // game in the meantime, which changes groundToWater, has no influence on it.
    this.runAfterEffect(grounds, () => ask(this, C2S_WateringGround.create({ IsAll: all ? 1 : 0, GroundId, WateringRation: grade }), S2C_WateringGround, ({ WateringReward }) => {
      if (ground) UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(this.getPlot(ground), WateringReward);
      else UIMgr.getInstance().showRewardItemsPopup(WateringReward);
    }, { keep: ({ WateringShortenTime }) => getFarmData().watering(GroundId, WateringShortenTime, all) }));
  }
  private harvest(ground: PlantationGround | null): void {
    const grounds = this.reserveGrounds(ground, SoilState.收获), all = !ground, GroundId = ground?.GroundId ?? 0;
    if (!grounds.length) return;
    for (const one of grounds) this.getPlot(one).playHarvest();
    this.showSpinner(true);
    this.runAfterEffect(grounds, () => {
      this.showSpinner(false);
      ask(this, C2S_GetFruit.create({ IsAll: all ? 1 : 0, GroundId }), S2C_GetFruit, ({ Fruit }) => {
        if (ground) UIMgr.getInstance().PlayUIRewardItemFlyStartAtUI(this.getPlot(ground), Fruit);
        UIMgr.getInstance().showRewardItemsPopup(Fruit);
      }, { keep: () => getFarmData().harvest(GroundId, all) });
    });
  }
  private showSpinner(on: boolean): void {
    this.isSpinnerShown = on;
    if (on) UIMgr.getInstance().showWait();
    else UIMgr.getInstance().closeWait();
  }

  private watchAd(): void {
    if (!getFarmData().grounds.some((ground) => isGrowing(ground, GameTimeMgr.getInstance().secondTime))) return UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('没有在长'));
    ADMgr.getInstance().SendWatchAD(AdType.种植园时长, 0, ({ Code, Param, RewardList }) => {
      if (Code !== ErrorCode.Sucess) return UIMgr.getInstance().showErrorCode(Code);
      getFarmData().shortenGrowth(Param);
      UIMgr.getInstance().showRewardItemsPopup(RewardList);
    });
  }

  /** Called by a guide, which shows a harvest before any plant could have ripened. */
  Ripe(): void {
    const [first] = getFarmData().grounds;
    if (!first) return;
    // The record is changed in place in the shared farm data, so this flag makes onDestroy drop
    // that data afterwards.
    this.guideClearData = true;
    Object.assign(first, GUIDE_FRUIT);
    this.draw();
  }

  /**
   * The waiting actions run before super.onDestroy. Each deletes itself from the set during the
   * loop, which a JavaScript Set allows without skipping the others.
   */
  override onDestroy(): void {
    // After a logout there is no connection any more.
    if (NetMgr.getInstance().isConnect()) for (const run of this.waitingActions) run();
    // With a connection, a waiting harvest has already closed the wait display while running
    // above; this covers a window destroyed without one.
    if (this.isSpinnerShown) this.showSpinner(false);
    super.onDestroy();
    if (this.guideClearData) getFarmData().data = null;
  }
}
