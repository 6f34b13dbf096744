import { getItemTypeById, getMergeId } from '@/config/queries/items.ts';
import { sortItems } from '@/config/queries/sorting.ts';
import { type BaseItem, data, type Equipment } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ItemId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { clearTimers, updateTimer } from '@/platform/timer.ts';
import { type Controller, parts, UIComponent, type UIEvent, type UIList } from '@/platform/ui/index.ts';
import { VT_背包_装备 } from '@/ui/cells/equipment-cell.ts';
import { type BaseVT, VT_背包_道具 } from '@/ui/cells/item-cell.ts';
import { setPage } from '@/ui/presenters/children.ts';

/** Gap between two rows, in pixels. Key: kind of item. Names need room below the cells. */
const ItemListGaps: Partial<Record<number, number>> = {
  [ItemClassify.PROP]: 30, [ItemClassify.STUDY]: 30, [ItemClassify.EQUIPMENT]: 30, [ItemClassify.PIECES]: 15, [ItemClassify.OTHER]: 30, [ItemClassify.CULTIVATE]: 30,
};
const TABS_HEIGHT = 72;
/** For each tab of the fragments page: the kind of the items that its fragments make. `null`: all fragments. */
const FRAGMENT_TAB_KINDS = [null, ItemClassify.PROP, ItemClassify.CULTIVATE, ItemClassify.STUDY, ItemClassify.EQUIPMENT, ItemClassify.OTHER];
const EXTRA_OTHER_FRAGMENTS = [204100, 204101];

/** Grid with the bag's items of one kind, five in a row. */
export class Extension_道具列表 extends UIComponent {
  onClickItemCallBack: ((entry: BaseItem) => void) | null = null;
  /** Entries of the page, in the order of the list. */
  data_selectGroup: BaseItem[] = [];
  /** Scroll positions from 0 to 1, not indexes: one for each kind of item. */
  record_click_indexs: number[] = [];
  /** Scroll positions of the tabs of the fragments page. */
  subrecord_click_indexs: number[] = [];
  private readonly ui = parts(this, '通用/通用_道具列表对象');
  /** The list's y when the tabs of the fragments page are hidden. */
  private topWithoutTabs = 0;
  private areTabsShown = false;
  /** Kind of the entries in the list. After a change of the page, `refresh` updates it. */
  private shownType = 0;
  /** Guids of the entries that have lost their red dot because the player has looked at them. It stays away until `refresh`. */
  private readonly seenGuids = new Set<string>();

  override constructFromXML(): void {
    super.constructFromXML();
    const { list_item: list, ctrl } = this.ui;
    this.topWithoutTabs = list.y;
    this.resetIndexs();
    list.setItemProvider(this, () => UrlConst.getPropVTUrl(this.shownType) ?? '');
    list.setItemRenderer(this, this.draw);
    list.setVirtual();
    list.onClickItem(this, this.onClickItem);
    list.scroll!.onScroll(this, this.saveScrollPosition);
    ctrl.propType.onChange(this, () => this.updatePage(true));
    ctrl.subType.onChange(this, () => this.refresh());
    ListenerMgr.inst.on(GameEventType.Bag_item, this, this.onItemsChange);
  }

  get curType(): number {
    return this.ui.ctrl.propType.selectedIndex + 1;
  }
  get ctrl_propType(): Controller {
    return this.ui.ctrl.propType;
  }
  get ctrl_subType(): Controller {
    return this.ui.ctrl.subType;
  }
  private get list(): UIList<BaseVT> {
    return this.ui.list_item;
  }

  // --- selection --------------------------------------------------------------------------------------------------

  get isSingle(): boolean {
    return this.list.selectionMode === 'single';
  }
  set selectedMode(several: boolean) {
    this.list.selectionMode = several ? 'multiTap' : 'single';
  }
  get selectedIndex(): number {
    return this.list.selectedIndex;
  }
  get selectedInfo(): BaseItem | null {
    return this.data_selectGroup[this.selectedIndex] ?? null;
  }
  getSelectedItems(): BaseItem[] {
    return this.list.getSelection().flatMap((i) => this.data_selectGroup[i] ?? []);
  }
  /** Removes the red dot of the selected entry. */
  onClearRedPointState(): void {
    const cell = this.list.children[this.list.itemIndexToChildIndex(this.selectedIndex)] ?? null;
    if (cell?.getController('red')?.selectedIndex) this.seenGuids.add(this.selectedInfo!.guidS);
    setPage(cell, 'red', 0);
  }

  private onClickItem({ data }: UIEvent): void {
    const { list } = this, entry = this.data_selectGroup[list.childIndexToItemIndex(list.getChildIndex(data))];
    if (entry && this.isSingle) this.onClickItemCallBack?.(entry);
  }

  // --- pages ------------------------------------------------------------------------------------------------------

  /** `fromStart`: whether the player has just opened the page. Otherwise only its items have changed. */
  private updatePage(fromStart: boolean): void {
    const { ui } = this, fragments = this.curType === ItemClassify.PIECES;
    if (this.curType !== ItemClassify.EQUIPMENT) this.selectedMode = false;
    if (fragments && fromStart) ui.ctrl.subType.setPage(0);
    ui.ctrl.showSub.setPage(fragments ? 1 : 0);
    this.resizeForTabs(fragments);
    if (fromStart) return this.refresh();
    // A boss beaten in the background may leave equipment while the player selects some to take apart.
    const selected = this.isSingle ? [] : this.getSelectedItems().map(({ guidS }) => guidS);
    this.fillPage();
    this.data_selectGroup.forEach(({ guidS }, i) => selected.includes(guidS) && this.list.addSelection(i));
  }
  private resizeForTabs(forTabs: boolean): void {
    if (forTabs === this.areTabsShown) return;
    this.areTabsShown = forTabs;
    const { list } = this;
    list.setXY(list.x, this.topWithoutTabs + (forTabs ? TABS_HEIGHT : 0));
    list.setSize(list.width, list.height + (forTabs ? -TABS_HEIGHT : TABS_HEIGHT));
  }

  /** Refreshes the page once, however many items arrive together. Of the items of other pages, only the materials for equipment matter. */
  private onItemsChange(item?: number): void {
    if (!item || getItemTypeById(item) === this.curType) updateTimer.callLater(this, this.updatePage, [false]);
    else if (this.curType === ItemClassify.EQUIPMENT) updateTimer.callLater(this, this.updateDots);
  }
  /** Redraws the cells, whose red dots show whether the player can pay for an improvement. The selection stays. */
  private updateDots(): void {
    this.list.refresh();
  }

  /** Fills the page and scrolls to where the player has left it. */
  refresh(_flag?: boolean): void {
    const place = this.scrollPositions[this.scrollPositionIndex] ?? 0;
    this.fillPage();
    this.list.scroll!.fractionY = place;
  }
  private fillPage(): void {
    const { list, ui, curType } = this;
    if (curType <= ItemClassify.PET) return;
    const all = data().bagData.itemMap.get(curType) ?? [];
    const group = curType === ItemClassify.PIECES ? this.getTabFragments(all) : all;
    ui.ctrl.isEmpty.setPage(!group.length);
    this.shownType = curType;
    this.seenGuids.clear();
    // A copy, because the selected rows are looked up in it after the bag has changed.
    this.data_selectGroup = [...sortItems(group)];
    const tight = curType === ItemClassify.PIECES || curType === ItemClassify.EQUIPMENT;
    list.flow.gapY = (ItemListGaps[curType] ?? 0) + (tight ? -4 : 10);
    list.flow.align = group.length < (curType === ItemClassify.STUDY ? 2 : 5) ? 'left' : 'center';
    list.clearSelection();
    list.numItems = group.length;
  }
  private getTabFragments(all: BaseItem[]): BaseItem[] {
    const kind = FRAGMENT_TAB_KINDS[this.ui.ctrl.subType.selectedIndex];
    return kind ? all.filter(({ id }) => getProductKind(id) === kind || (kind === ItemClassify.OTHER && EXTRA_OTHER_FRAGMENTS.includes(id))) : all;
  }

  private draw(index: number, cell: BaseVT): void {
    const entry = this.data_selectGroup[index];
    if (!entry) return;
    cell.Init(entry);
    if (this.seenGuids.has(entry.guidS)) setPage(cell, 'red', 0);
    if (cell instanceof VT_背包_道具) {
      cell.showName();
      // The names of all learning machines begin with the same word, which is left out in their own list.
      if (this.shownType === ItemClassify.STUDY) cell.title = entry.name.replace(/^.*·/, '');
    }
    else if (cell instanceof VT_背包_装备) cell.setMultiSelect(!this.isSingle, entry as Equipment);
  }

  // --- scroll positions -------------------------------------------------------------------------------------------

  private get scrollPositions(): number[] {
    return this.curType === ItemClassify.PIECES ? this.subrecord_click_indexs : this.record_click_indexs;
  }
  private get scrollPositionIndex(): number {
    return this.curType === ItemClassify.PIECES ? this.ui.ctrl.subType.selectedIndex : this.ui.ctrl.propType.selectedIndex;
  }
  private saveScrollPosition(): void {
    // Resizing the list for a new page can scroll it while it still shows the previous page.
    if (this.shownType !== this.curType) return;
    this.scrollPositions[this.scrollPositionIndex] = this.list.scroll!.fractionY;
  }
  /** Forgets the scroll positions. */
  resetIndexs(): void {
    this.record_click_indexs = Array<number>(7).fill(0);
    this.subrecord_click_indexs = Array<number>(FRAGMENT_TAB_KINDS.length).fill(0);
  }
  scrollToView(itemId: number): void {
    const index = this.data_selectGroup.findIndex(({ id }) => id === itemId);
    if (index >= 0) this.list.scrollToView(index, false, true);
  }

  override dispose(): void {
    ListenerMgr.inst.offAllCaller(this);
    clearTimers(this);
    super.dispose();
  }
}

const getProductKind = (piece: number) => (piece === ItemId.mega石碎片 ? ItemClassify.PROP : getItemTypeById(getMergeId(piece) ?? 0));
