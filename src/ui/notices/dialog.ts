import { LayerName } from '@/framework/constants.ts';
import type { UIButton, UIRichText } from '@/platform/ui/index.ts';
import type { BagItem } from '../common/item-cell.ts';
import { closeUIInstance } from '../functions.ts';
import { Win } from '../win.ts';

/** A question or a message with one or two buttons; each is a window of its own. */
export class UI_弹框 extends Win('通用/通用_弹框') {
  override layerName: LayerName = LayerName.PopUp;
  yescallback: (() => void) | null = null;
  concelcallback: (() => void) | null = null;

  get btn_confirm(): UIButton {
    return this.ui.btn_yes;
  }
  get btn_cancel(): UIButton {
    return this.ui.btn_concel;
  }
  get content(): UIRichText {
    return this.ui.text_note;
  }
  /** "Don't ask again"; `showToggle` brings it out. */
  get toggle(): UIButton {
    return this.ui.toggle_nomore;
  }

  override createUI(layer?: LayerName): void {
    if (layer) this.layerName = layer;
    super.createUI();
  }
  override onAwake(): void {
    super.onAwake();
    this.btn_confirm.onClick(this, this.btnYes);
    this.btn_cancel.onClick(this, this.btnConcel);
  }
  override onShow(_layer?: LayerName): void {}

  btnYes(): void {
    this.yescallback?.();
    closeUIInstance(this);
  }
  btnConcel(): void {
    this.concelcallback?.();
    closeUIInstance(this);
  }

  refreshText(title: string, text: string): void {
    this.ui.ctrl.tip.setSelectedPage('文字');
    this.ui.frame.title = title;
    this.content.text = text;
  }
  refreshCost(items: readonly BagItem[]): void {
    this.ui.ctrl.tip.setSelectedPage('消耗');
    this.ui.costs.fill(items, (cell, item) => {
      cell.Init(item);
      cell.ShowInfo(false);
    });
  }

  refreshBtn(count: number): void {
    if (count === 1 || count === 2) this.ui.ctrl.btn.setSelectedIndex(count - 1);
  }
  hideTitle(): void {
    this.ui.ctrl.showTitle.setSelectedPage('false');
  }
  /** How much the player has of an item. */
  showMoney(show: boolean, itemId = 0): void {
    this.ui.ctrl.showMoney.setSelectedIndex(show ? 1 : 0);
    if (itemId > 0) this.initLabel(this.ui.btn_money, itemId);
  }
  showToggle(): void {
    this.ui.ctrl.noMore.setSelectedIndex(1);
  }

  override onDestroy(): void {
    this.yescallback = this.concelcallback = null;
    super.onDestroy();
  }
}
