import type { RewardItem } from '@proto';
import { AudioMgr } from '@/framework/audio.ts';
import { LayerName } from '@/framework/constants.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { guarded } from '@/platform/fault.ts';
import { gameTimer } from '@/platform/timer.ts';
import { tween } from '@/platform/tween.ts';
import { BaseUI } from '../base-ui.ts';
import { closeUI } from '../functions.ts';
import { UIMgr } from '../UIMgr.ts';
import { Win } from '../win.ts';

/** What an action has brought; closing it sends the rewards flying. */
export class UI_通用_滚动获得物品 extends Win('通用/通用_滚动获得物品', BaseUI) {
  override layerName = LayerName.Loading;
  /** A second list may come while the first is shown: each caller goes on when the window closes. */
  private callbacks: (() => void)[] = [];
  private isCanClose = false;

  override onAwake(): void {
    const { block, confirm, moveClip } = this.ui;
    gameTimer.once(250, this, () => (this.isCanClose = true));
    for (const part of [block, confirm]) part.onClick(this, this.close);
    AudioMgr.inst.playSound(UrlConst.Audio_弹奖励界面);
    moveClip.setPlaySettings(0, -1, 1);
    moveClip.playing = true;
  }

  override onShow(rewardItems: readonly RewardItem[], onClosed?: (() => void) | null): void {
    if (onClosed) this.callbacks.push(onClosed);
    this.ui.list_item.fill(rewardItems, (cell, reward, index) => {
      cell.Init(reward);
      cell.showName();
      cell.nameColor2White();
      cell.ShowInfo(false);
      cell.alpha = 0;
      tween(cell, { alpha: 1 }, 0.2).delay(index * 0.1).ease('backOut');
    });
  }

  private close(): void {
    if (!this.isCanClose) return;
    UIMgr.getInstance().PlayUIRewardListItemFly(this.ui.list_item);
    closeUI(UI_通用_滚动获得物品);
  }

  override onDestroy(): void {
    const { callbacks } = this;
    this.callbacks = [];
    for (const callback of callbacks) guarded('reward list', callback, null, []);
    UIMgr.getInstance().openPopupWindowEndOfGuide();
  }
}
