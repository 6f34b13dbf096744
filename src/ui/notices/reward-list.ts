import type { RewardItem } from '@proto';
import { GetJsonInfo } from '@/config/GetJsonInfo.ts';
import { LayerName } from '@/framework/constants.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { guarded } from '@/platform/fault.ts';
import { gameTimer } from '@/platform/timer.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseUI } from '../base-ui.ts';
import { closeUI } from '../functions.ts';
import { UIMgr } from '../UIMgr.ts';
import { Win } from '../win.ts';

const COLUMNS = 5;
const MOST_LINES = 3;
/** A line of cells with their names. */
const LINE = 138;
const EDGE = 24;

/** What an action has brought; closing it sends the rewards flying. */
export class UI_通用_滚动获得物品 extends Win('通用/通用_滚动获得物品', BaseUI) {
  override layerName = LayerName.Loading;
  /** A second list may come while the first is shown: each caller goes on when the window closes. */
  private callbacks: (() => void)[] = [];
  private isCanClose = false;

  override onAwake(): void {
    const { block, confirm } = this.ui;
    gameTimer.once(250, this, () => (this.isCanClose = true));
    for (const part of [block, confirm]) part.onClick(this, this.close);
  }

  override onShow(rewardItems: readonly RewardItem[], onClosed?: (() => void) | null): void {
    if (onClosed) this.callbacks.push(onClosed);
    const { party, title, prizes, confirm } = this.ui, { list_item } = parts(prizes);
    list_item.fill(rewardItems, (cell, reward) => {
      cell.Init(reward);
      cell.showName();
      cell.ShowInfo(false);
    });
    const lines = Math.min(MOST_LINES, Math.ceil(rewardItems.length / COLUMNS));
    const lower = lines * LINE + 2 * EDGE - prizes.height;
    prizes.height += lower;
    prizes.y -= lower / 2;
    confirm.y += lower / 2;
    title.y -= lower / 2;
    party.y -= lower / 2;
    const rarity = Math.max(0, ...rewardItems.map(({ ItemId }) => GetJsonInfo.getItemInfo(ItemId)?.Rarity ?? 0));
    party.play({ title, cells: list_item.children, rarity, sound: UrlConst.Audio_弹奖励界面 });
  }

  private close(): void {
    if (!this.isCanClose) return;
    UIMgr.getInstance().PlayUIRewardListItemFly(parts(this.ui.prizes).list_item);
    closeUI(UI_通用_滚动获得物品);
  }

  override onDestroy(): void {
    const { callbacks } = this;
    this.callbacks = [];
    for (const callback of callbacks) guarded('reward list', callback, null, []);
    UIMgr.getInstance().openPopupWindowEndOfGuide();
  }
}
