import { GetJsonInfo } from '@/config/GetJsonInfo.ts';
import { LayerName } from '@/framework/constants.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts, type UILabel } from '@/platform/ui/index.ts';
import { BaseUI } from '../base-ui.ts';
import { closeUI } from '../functions.ts';
import { Win } from '../win.ts';

const PACE = 250;
type Entry = string | { itemId: number; count: number };

/** Short texts and won items that rise and fade one after the other, five at a time. */
export class UI_滚动提示 extends Win('通用/通用_滚动提示', BaseUI) {
  override layerName = LayerName.Loading;
  private cachItems: UILabel[] = [];
  /** Rows on screen, oldest first. */
  private useItems: UILabel[] = [];
  private datas: Entry[] = [];
  private canShowNext = true;

  override onAwake(): void {
    this.view!.touchable = false;
    for (let i = 0; i < 5; i++) {
      const row = this.getChild<UILabel>(`item${i}`);
      if (!row) continue;
      row.visible = false;
      this.cachItems.push(row);
    }
    systemTimer.frameLoop(1, this, this.takeFaded);
    systemTimer.loop(PACE, this, this.showNext);
  }

  addContent(text: string): void {
    this.add(text);
  }
  addRewardItem(itemId: number, count: number): void {
    this.add({ itemId, count });
  }
  private add(entry: Entry): void {
    this.datas.push(entry);
    if (this.canShowNext) this.showNext();
  }

  private showNext(): void {
    const entry = this.datas.shift();
    this.canShowNext = entry === undefined;
    if (entry === undefined) return;
    if (typeof entry === 'string') this.showText(entry);
    else this.showItem(entry.itemId, entry.count);
  }

  private showText(text: string): void {
    const row = this.takeRow();
    parts(row, '通用/通用_提示条').ctrl.style.setSelectedPage('tip');
    row.title = text;
    this.start(row);
  }

  private showItem(itemId: number, count: number): void {
    const picture = GetJsonInfo.getSmallIconUrl(itemId);
    if (!picture) return;
    const row = this.takeRow();
    const ui = parts(row, '通用/通用_提示条');
    const item = GetJsonInfo.getItemInfo(itemId);
    ui.ctrl.style.setSelectedPage('reward');
    ui.ctrl.isChip.setSelectedPage(item?.Debris === 1 ? 'true' : 'false');
    row.title = '';
    ui.rewardIcon.url = picture;
    ui.rewardTitle.text = item?.Name ?? '';
    ui.rewardNum.text = `+${count}`;
    this.start(row);
  }

  /** A free row, or the oldest one on screen. */
  private takeRow(): UILabel {
    const row = this.cachItems.shift() ?? this.useItems.shift()!;
    this.useItems.push(row);
    return row;
  }

  private start(row: UILabel): void {
    const at = this.getChild('list_tip')!;
    // A slow frame may bring it before the one above has made room.
    const above = this.useItems.at(-2);
    const free = above ? above.y + above.height : 0;
    const { title, trans } = parts(row, '通用/通用_提示条');
    for (const move of [trans.trans_up, trans.trans_fate]) move.stop();
    row.setXY(at.x, Math.max(at.y, free));
    row.visible = true;
    title.alpha = 1;
    trans.trans_up.play();
    trans.trans_fate.play();
  }

  private takeFaded(): void {
    const [oldest] = this.useItems;
    if (oldest && parts(oldest, '通用/通用_提示条').title.alpha <= 0) {
      oldest.visible = false;
      this.cachItems.push(this.useItems.shift()!);
    }
    if (!this.useItems.length && !this.datas.length) closeUI(UI_滚动提示);
  }
}
