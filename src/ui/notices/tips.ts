import { getSmallIconUrl } from '@/config/queries/icons.ts';
import { getItemInfo } from '@/config/queries/items.ts';
import { LayerName } from '@/framework/constants.ts';
import { systemTimer } from '@/platform/timer.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';
import { BaseUI } from '../windows/base-ui.ts';
import { checkIsActive, closeUI } from '../functions.ts';
import { UI_切换场景加载 } from '../loading/scene-loading.ts';
import { Win } from '../windows/win.ts';

const SHOW_INTERVAL_MS = 250;
type TipRow = Parts<'通用/通用_滚动提示'>['item0'];
type TipEntry = string | { itemId: number; count: number };

/** Short texts and won items that rise and fade one after the other, five at a time. */
export class UI_滚动提示 extends Win('通用/通用_滚动提示', BaseUI) {
  override layerName = LayerName.Loading;
  /** Tips shown right before a change of scene can still be read after it. */
  override mDontDestroyAtCloseAll = true;
  /** Free rows. */
  private cachItems: TipRow[] = [];
  /** Rows on screen, oldest first. */
  private useItems: TipRow[] = [];
  /** Tips that wait for their turn. */
  private datas: TipEntry[] = [];
  /** Whether the next tip may appear at once. False for a moment after each tip. */
  private canShowNext = true;

  override onAwake(): void {
    this.view!.touchable = false;
    const { item0, item1, item2, item3, item4 } = this.ui;
    this.cachItems = [item0, item1, item2, item3, item4];
    for (const row of this.cachItems) row.visible = false;
    systemTimer.frameLoop(1, this, this.recycleFadedRow);
    systemTimer.loop(SHOW_INTERVAL_MS, this, this.showNext);
  }

  addContent(text: string): void {
    this.add(text);
  }
  addRewardItem(itemId: number, count: number): void {
    this.add({ itemId, count });
  }
  private add(entry: TipEntry): void {
    this.datas.push(entry);
    if (this.canShowNext) this.showNext();
  }

  private showNext(): void {
    this.canShowNext = false;
    if (checkIsActive(UI_切换场景加载)) return;
    const entry = this.datas.shift();
    this.canShowNext = entry === undefined;
    if (entry === undefined) return;
    if (typeof entry === 'string') this.showText(entry);
    else this.showItem(entry.itemId, entry.count);
  }

  private showText(text: string): void {
    const row = this.takeRow();
    parts(row).ctrl.style.setPage('tip');
    row.title = text;
    this.start(row);
  }

  private showItem(itemId: number, count: number): void {
    const picture = getSmallIconUrl(itemId);
    if (!picture) return;
    const row = this.takeRow();
    const ui = parts(row);
    const item = getItemInfo(itemId);
    ui.ctrl.style.setPage('reward');
    ui.ctrl.isChip.setPage(item?.Debris === 1);
    row.title = '';
    ui.rewardIcon.url = picture;
    ui.rewardTitle.text = item?.Name ?? '';
    ui.rewardNum.text = `+${count}`;
    this.start(row);
  }

  /** Takes a free row, or the oldest row on the screen if none is free. */
  private takeRow(): TipRow {
    const row = this.cachItems.shift() ?? this.useItems.shift()!;
    this.useItems.push(row);
    return row;
  }

  private start(row: TipRow): void {
    const { list_tip: at } = this.ui;
    // After a slow frame the row above may not have moved out of the way yet.
    const above = this.useItems.at(-2);
    const free = above ? above.y + above.height : 0;
    const { title, trans } = parts(row);
    for (const move of [trans.trans_up, trans.trans_fate]) move.stop();
    row.setXY(at.x, Math.max(at.y, free));
    row.visible = true;
    title.alpha = 1;
    trans.trans_up.play();
    trans.trans_fate.play();
  }

  private recycleFadedRow(): void {
    const [oldest] = this.useItems;
    if (oldest && parts(oldest).title.alpha <= 0) {
      oldest.visible = false;
      this.cachItems.push(this.useItems.shift()!);
    }
    if (!this.useItems.length && !this.datas.length) closeUI(UI_滚动提示);
  }
}
