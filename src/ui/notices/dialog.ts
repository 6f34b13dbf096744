import { LayerName } from '@/framework/constants.ts';
import { type UIButton, type UIRichText, uiRoot } from '@/platform/ui/index.ts';
import type { BagItem } from '../cells/item-cell.ts';
import { closeUIInstance } from '../functions.ts';
import { Win } from '../windows/win.ts';

/** Space above and below the text. */
const TEXT_PADDING = 32;
const SCREEN_MARGIN = 24;

/** Dialog with a question or a message, and one or two buttons. Several dialogs can be open at once. */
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
  /** The box "Don't ask again", hidden until `showToggle` is called. */
  get toggle(): UIButton {
    return this.ui.toggle_nomore;
  }

  override createUI(layer?: LayerName): void {
    if (layer) this.layerName = layer;
    super.createUI();
  }
  override onAwake(): void {
    const room = this.toggleSpace;
    for (const part of [this.content, this.ui.costs]) part.height += room;
    super.onAwake();
    this.btn_confirm.onClick(this, this.btnYes);
    this.btn_cancel.onClick(this, this.btnCancel);
  }
  override onShow(_layer?: LayerName): void {}

  /** Height that the text and the prices gain while the box "Don't ask again" is hidden. */
  private get toggleSpace(): number {
    const { toggle, content } = this;
    return toggle.top + toggle.height - content.top - content.height;
  }
  /** A dialog with a text is as high as the text needs. */
  protected override get contentHeight(): number {
    const { view, content } = this;
    if (this.ui.ctrl.tip.selectedPage !== '文字') return super.contentHeight;
    return Math.min(uiRoot.height - 2 * SCREEN_MARGIN, view!.height - content.height + content.textHeight + 2 * TEXT_PADDING);
  }

  btnYes(): void {
    this.yescallback?.();
    closeUIInstance(this);
  }
  btnCancel(): void {
    this.concelcallback?.();
    closeUIInstance(this);
  }

  refreshText(title: string, text: string): void {
    this.ui.ctrl.tip.setSelectedPage('文字');
    this.ui.frame.title = title;
    this.content.text = text;
    this.fitScreen();
  }
  /** Shows items instead of the text. */
  refreshCost(items: readonly BagItem[]): void {
    this.ui.ctrl.tip.setSelectedPage('消耗');
    this.ui.costs.fill(items, (cell, item) => {
      cell.Init(item);
      cell.ShowInfo(false);
    });
  }

  /** Sets the number of buttons: 1 or 2. */
  refreshBtn(count: number): void {
    if (count === 1 || count === 2) this.ui.ctrl.btn.setSelectedIndex(count - 1);
  }
  hideTitle(): void {
    this.ui.ctrl.showTitle.setSelectedPage('false');
  }
  /** Shows or hides how much the player has of an item. */
  showMoney(show: boolean, itemId = 0): void {
    this.ui.ctrl.showMoney.setSelectedIndex(show ? 1 : 0);
    if (itemId > 0) this.initLabel(this.ui.btn_money, itemId);
  }
  showToggle(): void {
    const { noMore } = this.ui.ctrl;
    if (noMore.selectedIndex === 0) this.content.height = this.toggle.top - this.content.top;
    noMore.setSelectedIndex(1);
    this.fitScreen();
  }

  override onDestroy(): void {
    this.yescallback = this.concelcallback = null;
    super.onDestroy();
  }
}
