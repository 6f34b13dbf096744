/*
 * Collects stacks of fragments in a furnace and sends them to the server to be smelted. Two other
 * windows do the choosing and hand their result to `fill`, which stores and draws it. `smelt`
 * checks the amount, locks the window, plays the shaking and the fire for three seconds and then
 * sends the request. A success shows the rewards and empties the furnace; after a refusal the
 * contents stay.
 */
import { C2S_PieceMachine, S2C_PieceMachine } from '@proto';
import type { BaseItem } from '@/data/index.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Embedded3D } from '@/platform/scene3d/index.ts';
import { gameTimer } from '@/platform/timer.ts';
import { killTweens, shake } from '@/platform/tween.ts';
import { uiRoot } from '@/platform/ui/index.ts';
import { QoViTool } from '@/ui/figures/index.ts';
import { FullWin, showUI, UIMgr, Win } from '@/ui/index.ts';
import { setPage } from '@/ui/presenters/children.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { MIN_FRAGMENTS, countFragments, TOO_FEW_TIP } from './fragments.ts';
import { UI_熔炼机_快速选择 } from './quick.ts';
import { UI_熔炼机_碎片选择 } from './picker.ts';

const FIRE_URL = UrlConst.getPrefabEffectUIEffect('UI_ronglian');
/**
 * Length of the shaking and of the delay before the request leaves.
 */
const SMELTING_MS = 3000;

/** Furnace that turns fragments of pets into fragments of other pets. */
export class UI_熔炼机_主界面 extends Win('熔炼机/熔炼机_主界面', FullWin, { loader_bg: UrlConst.BigPic_新背景, loader_can: UrlConst.BigPic_熔炉 }) {
  override configRes = ['item', 'merge', 'explain'];
  private furnace: readonly BaseItem[] = [];
  private fire: Embedded3D | null = null;
  private isWaiting = false;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.list_item.setVirtual();
    for (const opener of [ui.btn_add, ui.list_item]) opener.onClick(this, this.openPicker);
    ui.btn_add_fast.onClick(this, this.openQuickPicker);
    ui.btn_go.onClick(this, this.smelt);
    this.fill([]);
  }

  override getExplainKey = () => '碎片转换机';

  private fill(entries: readonly BaseItem[]): void {
    // The window that selects fragments may close after this one.
    if (!this.view) return;
    this.furnace = entries;
    this.ui.ctrl.empty.setPage(!entries.length);
    this.ui.list_item.fill(entries, (cell, entry) => {
      cell.Init(entry);
      setPage(cell, 'red', 0);
    });
  }
  private openPicker(): void {
    showUI(UI_熔炼机_碎片选择, this.furnace, (chosen) => this.fill(chosen));
  }
  /**
   * The map keeps the place of the first entry and the value of the last: a stack of 6 in the
   * furnace, chosen again with 9, stays in its place with 9.
   */
  private openQuickPicker(): void {
    // If a stack is selected again, its new object with the current count replaces the old one.
    showUI(UI_熔炼机_快速选择, (chosen) => this.fill([...new Map([...this.furnace, ...chosen].map((entry) => [entry.guidS, entry])).values()]));
  }

  private smelt(): void {
    const { furnace, view } = this;
    if (!furnace.length) return showRefusal(this.ui.btn_go);
    if (countFragments(furnace) < MIN_FRAGMENTS) return UIMgr.getInstance().showListTip(TOO_FEW_TIP);
    // The two lists run in parallel: the count at an index belongs to the id at the same index.
    const request = C2S_PieceMachine.create({ UseItemIdList: furnace.map(({ id }) => id), UseItemNumList: furnace.map(({ count }) => count) });
    // Blocks a second tap while the effects run, which would otherwise start another request.
    view!.touchable = false;
    shake(this.ui.loader_can, 3, SMELTING_MS / 1000);
    void this.playFireEffect();
    this.setWaiting(true);
    gameTimer.once(SMELTING_MS, this, uiRoot.continueTap(() => {
      view!.touchable = true;
      // Lowers just the flag: from here on `onDestroy` leaves the wait display alone.
      this.isWaiting = false;
      ask(this, request, S2C_PieceMachine, ({ RewardList }) => {
        UIMgr.getInstance().showRewardItemsPopup(RewardList);
        this.fill([]);
      });
    }));
  }
  private setWaiting(on: boolean): void {
    this.isWaiting = on;
    if (on) UIMgr.getInstance().showWait();
    else UIMgr.getInstance().closeWait();
  }
  private async playFireEffect(): Promise<void> {
    if (!this.fire && !(await loader.create3d([FIRE_URL]))) return;
    // The window may have closed while the effect was loading.
    if (!this.view) return;
    this.fire ??= QoViTool.add3dToCom(this.ui.eff, FIRE_URL, null, null, 'name');
    // The scene is reused and still active at the next smelting, so it has to be switched off
    // before it can be switched on again.
    this.fire.active = false;
    this.fire.active = true;
  }

  override onDestroy(): void {
    if (this.isWaiting) this.setWaiting(false);
    killTweens(this.ui.loader_can);
    QoViTool.garbageScene(this.fire);
    this.fire = null;
    super.onDestroy();
  }
}
