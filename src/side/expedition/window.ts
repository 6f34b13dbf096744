/*
 * Runs the main expedition screen by comparing two numbers: PassFloor in the shared
 * expeditionInfo, which server answers update, and curFloor of the scene, which startChallenge
 * sets. onShow turns that comparison into a page of the state controller and is called again after
 * each change of the data. The scene reports back through two callbacks set in onAwake, which lead
 * to startChallenge and challengeEnd. Boxes, reset and sweep write their answers into the same
 * expeditionInfo before the screen is redrawn from it.
 */
import { C2S_CleanExpedition, C2S_GetExpeditionBox, C2S_ResetExpedition, type RewardItem, S2C_CleanExpedition, S2C_GetExpeditionBox, S2C_ResetExpedition } from '@proto';
import { AdType } from '@/config/enums.ts';
import { GetExpeditionRewardsTable, GetExpeditionWarTable } from '@/config/index.ts';
import { clientFormat } from '@/config/queries/formats.ts';
import { getName } from '@/config/queries/items.ts';
import { FeatureRedPointIndex } from '@/data/enums.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import { ItemId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { NetHelper } from '@/net/net-helper.ts';
import { parts } from '@/platform/ui/index.ts';
import { closeWindow, FullWin, openWindow, showUI, UIMgr, Win } from '@/ui/index.ts';
import { RewardPreviewKind } from '@/ui/common/reward-preview.ts';
import { goTo } from '@/ui/navigation/navigate.ts';
import { YuanZhengScene } from './scene.ts';
import { UI_远征_队伍状态 } from './squad.ts';

/**
 * The keys are passed to setPage as page names and the numbers are compared with selectedIndex, so
 * both have to match the pages of the view's state controller.
 */
export const ExpeditionState = { 开始: 0, 移动: 1, 挑战: 2, 挑战结束: 3, 补给: 4 } as const;
const getExpedition = () => data().expeditionData;
const tip = (key: string) => ConfigHelper.getClientTip(key);
/**
 * These values are also the pages of a box cell. Their order matters: showBoxes takes any state
 * above 0 as reached.
 */
const BoxState = { ahead: 0, ready: 1, claimed: 2 } as const;
const getScene = () => YuanZhengScene.getInstance();

/** Main window of the expedition. It moves the player's figure in the scene from floor to floor. */
export class UI_远征_主界面 extends Win('远征/远征_主界面', FullWin) {
  override configRes = ['item', 'pet', 'pettype', 'expeditionWar', 'expeditionRewards', 'expeditionDepot'];
  /**
   * Collects the rewards over a chain of claims. It is emptied only after the popup has been given
   * the merged list.
   */
  private claimedRewards: RewardItem[] = [];

  override onAwake(): void {
    super.onAwake();
    const { team, reset, saodang, btn_go } = this.ui, scene = getScene();
    team.onClick(this, () => showUI(UI_远征_队伍状态, getExpedition().getExpeditionBagPets()));
    reset.onClick(this, this.confirmReset);
    saodang.onClick(this, this.sweep);
    btn_go.onClick(this, this.startMoving);
    this.labelListShowAdd(true, () => openWindow('UI_通用_广告购买弹窗', AdType.远征券, ItemId.远征入场券));
    this.listen(GameEventType.ExpeditionChange, () => this.view?.visible && this.onShow());
    this.listen(GameEventType.ExpeditionReset, this.onServerReset);
    data().activity.removeRedPoint(FeatureRedPointIndex.Expedition);
    // The scene calls back long after this point, so both targets check that the view still
    // exists.
    if (scene) Object.assign(scene, { onArrived: () => this.startChallenge(), onGuardPassed: () => this.challengeEnd() });
  }
  override getExplainKey = () => '远征之路';

  /**
   * Picks the page from curFloor and PassFloor. With PassFloor 5, a curFloor of 6 means that floor
   * is still unbeaten and is shown again, 5 means it was just beaten and the guard makes way, and
   * 3 means floors were skipped. Without a curFloor no floor has been shown yet, so the start page
   * appears unless the figure is already running.
   */
  override onShow(): void {
    const info = getExpedition().expeditionInfo, scene = getScene(), floors = GetExpeditionWarTable().all().length;
    if (!info || !scene) return;
    const { PassFloor: passed } = info;
    // Names the floor ahead, capped at the last one: with 30 floors and 30 passed it stays at 30.
    this.showTitle(Math.min(passed + 1, floors));
    this.showBoxes();
    // Scrolls to the first box that wasn't claimed yet.
    this.ui.rewards.scrollToView(Math.max(0, GetExpeditionRewardsTable().all().findIndex((_, i) => getExpedition().getBoxState(i) !== BoxState.claimed)), false, true);
    this.ui.txt_end.visible = passed >= floors;
    // Has to come before the comparisons below, because after the last floor there is no next one
    // for startChallenge to show.
    if (passed >= floors) {
      scene.levelPass();
      return this.setState('移动');
    }
    if (scene.curFloor > passed) {
      console.log('打不过，重新来');
      this.startChallenge();
    } else if (scene.curFloor && scene.curFloor === passed) {
      // If levelPass returns false, the page stays as it is.
      if (!scene.levelPass()) return;
      console.log('打过了，让让路');
      this.setState('移动');
    } else if (scene.curFloor) {
      // The player has skipped floors by a sweep, so the guard on the screen still belongs to an earlier floor.
      scene.skipToFloor(passed);
      // An opponent or supplies on the screen would belong to the old floor, so they are replaced.
      // On other pages the player carries on as before.
      if (this.isFloorShown) this.startChallenge();
    } else if (!scene.isMoving) this.setState('开始');
  }
  private setState(state: keyof typeof ExpeditionState): void {
    this.ui.ctrl.state.setPage(state);
  }
  private showTitle(lvl: number): void {
    this.ui.txt_title.setVars({ lvl });
  }
  /** Whether an opponent or an offer of supplies is on the screen. */
  private get isFloorShown(): boolean {
    const { selectedIndex } = this.ui.ctrl.state;
    return selectedIndex === ExpeditionState.挑战 || selectedIndex === ExpeditionState.补给;
  }

  private startMoving(): void {
    getScene()?.startMoving();
    this.setState('移动');
  }
  /** Shows the opponent of the next floor, or the supplies there. The fight itself begins later. */
  startChallenge(): void {
    // The floor to show is the one after the last passed: PassFloor 4 gives floor 5, and a missing
    // expeditionInfo gives floor 1.
    const floor = getExpedition().getExpeditionLevelByFloor((getExpedition().expeditionInfo?.PassFloor ?? 0) + 1), scene = getScene();
    console.log('进入挑战状态');
    if (!floor || !scene || !this.view) return;
    // onShow later compares this value with PassFloor to tell whether the floor has been beaten.
    scene.curFloor = floor.Floor;
    this.setState(floor.IsExpeditionBuff ? '补给' : '挑战');
    if (floor.IsExpeditionBuff) this.ui.com_buji.init(floor.BuffIdList);
    else this.ui.com_lvl_info.init(floor);
  }
  /** Called when the figure has run past a beaten guard: lets the player go on to the next floor. */
  challengeEnd(): void {
    // After the last floor there is nothing to go on to, so the page is left alone.
    if (this.view && (getExpedition().expeditionInfo?.PassFloor ?? 0) < GetExpeditionWarTable().all().length) this.setState('挑战结束');
  }

  // --- boxes on the way ---

  private showBoxes(): void {
    const rows = GetExpeditionRewardsTable().all(), passed = getExpedition().expeditionInfo?.PassFloor ?? 0;
    if (!this.view) return;
    this.ui.rewards.fill(rows, (cell, row, i) => {
      // Each cell draws its box and the bar towards the next one. The last row has no next box and
      // hides its bar.
      const { box, bar, ctrl } = parts(cell), next = rows[i + 1], isNextReached = getExpedition().getBoxState(i + 1) > 0;
      ctrl.noBar.setPage(!next);
      box.title = String(row.PassFloor);
      parts(box).ctrl.state.setPage(getExpedition().getBoxState(i));
      // The bar counts floors between two boxes: with boxes at 5 and 10 and 7 floors passed, it
      // shows 2 of 5. Once the next box is reached it is simply full, at 100 of 100.
      bar.max = isNextReached || !next ? 100 : next.PassFloor - row.PassFloor;
      bar.value = isNextReached ? 100 : passed - row.PassFloor;
      // The state is read at the time of the tap, since a claim may have changed it after the cell
      // was drawn. A claimed box does nothing.
      box.setClick(() => {
        if (getExpedition().getBoxState(i) === BoxState.ready) this.claimBoxes(i);
        else if (getExpedition().getBoxState(i) === BoxState.ahead) openWindow('UI_任务_累计完成奖励', RewardPreviewKind.远征进度奖励, row, passed);
      });
    });
  }
  /** Claims all waiting boxes one after the other, then shows their rewards together. */
  private claimBoxes(BoxIndex: number): void {
    // Calls itself until claimableBox is negative. With boxes 0 and 1 waiting, the answer for 0
    // leads to a request for 1, and the answer for 1 opens the popup with the rewards of both.
    ask(getExpedition(), C2S_GetExpeditionBox.create({ BoxIndex }), S2C_GetExpeditionBox, ({ RewardList, PassRewardCanGetBox }) => {
      this.claimedRewards.push(...RewardList);
      // Must be stored before claimableBox is read below, or the box just claimed would still
      // count as waiting.
      Object.assign(getExpedition().expeditionInfo ?? {}, { PassRewardCanGetBox });
      this.showBoxes();
      if (getExpedition().claimableBox >= 0) return this.claimBoxes(getExpedition().claimableBox);
      UIMgr.getInstance().showRewardItemsPopup(NetHelper.mergeRewardItems(this.claimedRewards));
      this.claimedRewards = [];
    });
  }

  // --- reset and sweep ---

  private confirmReset(): void {
    const question = `${tip('确定重置远征吗')}\n${clientFormat('远征重置消耗', getName(ItemId.远征入场券) ?? '')}`;
    UIMgr.getInstance().showPopupTipWindow2Btn(tip('重置'), question, null, () => {
      // While boxes wait, confirming only claims them. The journey itself is not reset then, so
      // the player has to tap reset and confirm once more.
      if (getExpedition().claimableBox < 0) return this.reset();
      UIMgr.getInstance().showListTip(tip('奖励未领取'));
      this.claimBoxes(getExpedition().claimableBox);
    });
  }
  private reset(): void {
    ask(this, C2S_ResetExpedition.create(), S2C_ResetExpedition, () => this.onShow(), { keep({ AllPetList, FirstFloorExpeditionData: first, BoxProgress, PassRewardCanGetBox }) {
      // Puts the journey back to its start: no floor passed, no pets in PetList, and a floor list
      // that holds just the first floor, or nothing if the answer has none.
      Object.assign(getExpedition().expeditionInfo ?? {}, { AllPetList, PetList: [], ExpeditionDataList: first ? [first] : [], BoxProgress, PassFloor: 0, PassRewardCanGetBox });
      getScene()?.onReset();
    } });
  }
  private sweep(): void {
    // Err_Nor_Open leads to a dialog that can open the recharge window. Other codes are just
    // shown.
    const fail = (code: number) => {
      if (code !== ErrorCode.Err_Nor_Open) return UIMgr.getInstance().showErrorCode(code);
      UIMgr.getInstance().showPopupTipWindow2Btn('充值', tip('升级vip'), null, () => openWindow('UI_通用_充值界面'));
    };
    ask(this, C2S_CleanExpedition.create(), S2C_CleanExpedition, ({ RewardList }) => {
      UIMgr.getInstance().showRewardItemsPopup(RewardList);
      // Code and RewardList belong to the answer and not to the journey, so they are taken out
      // before the rest is merged into expeditionInfo.
      this.onShow();
    }, { keep: ({ Code: _, RewardList: _items, ...swept }) => Object.assign(getExpedition().expeditionInfo ?? {}, swept), fail });
  }
  /** Called when the server has reset the journey. */
  private onServerReset(): void {
    // These windows may still show pets or floors from before the reset, so they are closed before
    // new data is fetched.
    for (const window of ['UI_远征_队伍状态', 'UI_远征_层信息', 'UI_我的阵容协战'] as const) closeWindow(window);
    getExpedition().getExpeditionData(() => {
      // The scene is reset even if this window was closed while the request ran. Only the redraw
      // needs the view.
      getScene()?.onReset();
      if (this.view) this.onShow();
    }, true);
  }

  /** Players who close the window go back to the city. */
  override onCloseTap(): void {
    super.onCloseTap();
    goTo('HomeScene');
  }
}
