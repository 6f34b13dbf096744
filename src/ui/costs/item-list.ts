/*
 * Fills a virtual list from an array of items and lets the list's selected index alone record the
 * choice. Selecting by code or by tap redraws the cells, and `render` then frames the one at that
 * index. Only a tap runs the callback. `init` has to come first, as it sets the renderer and the
 * tap handler.
 */
import { getName } from '@/config/queries/items.ts';
import { type Callback, runCallback } from '@/platform/handler.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import type { BagItem, VT_背包_道具 } from '../cells/item-cell.ts';

/** List of items from which the player chooses one. */
export class Extension_自定义道具列表 extends UIComponent {
  resourceData: readonly BagItem[] = [];
  onclickCallBack: Callback = null;
  private readonly ui = parts(this, '通用/通用_自定义道具列表');

  init(entries: readonly BagItem[], onClick: Callback = null): void {
    const { list } = this.ui;
    // Without a new callback, an earlier one stays in use.
    if (onClick) this.onclickCallBack = onClick;
    list.setItemRenderer(this, this.render);
    list.setVirtual();
    list.onClickItem(this, this.choose);
    this.refresh(entries);
  }
  /**
   * With null, the present items stay and only the count is set again.
   */
  refresh(entries: readonly BagItem[] | null = null): void {
    if (entries) this.resourceData = entries;
    this.ui.list.numItems = this.resourceData.length;
  }

  render(index: number, cell: VT_背包_道具): void {
    const entry = this.resourceData[index];
    if (!entry) return;
    cell.Init(entry);
    cell.showOther(index === this.ui.list.selectedIndex, true);
  }
  private choose(): void {
    this.ui.list.refresh();
    console.log('当前选中物品名称', getName(this.getSelectedInfo()?.id ?? 0));
    runCallback(this.onclickCallBack);
  }

  setSelectItemId(itemId: number): void {
    const { list } = this.ui, index = this.resourceData.findIndex(({ id }) => id === itemId);
    // An unknown id leaves the selection as it is.
    if (index < 0 || index === list.selectedIndex) return;
    list.selectedIndex = index;
    list.scrollToView(index);
    list.refresh();
  }
  getSelectedInfo(): BagItem | null {
    const entry = this.resourceData[this.ui.list.selectedIndex];
    if (!entry) console.warn('?? 没找到选中的物品');
    return entry ?? null;
  }
}
