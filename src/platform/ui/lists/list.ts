import { updateTimer } from '../../timer.ts';
import { UIButton } from '../elements/button.ts';
import { UILabel } from '../elements/label.ts';
import { UIComponent } from '../component.ts';
import type { Controller, PageFollower } from '../controller.ts';
import { UIEvent } from '../event.ts';
import type { ListData } from '../files/format.ts';
import type { UIObject } from '../object.ts';
import { UIPackage } from '../files/package.ts';
import { arrangeRows, type Size, type Flow, Grid } from './rows.ts';
import { ScrollPane } from '../scroll.ts';
import { Selection, type SelectMode } from './selection.ts';
import { VirtualRows } from './virtual.ts';

/** Fraction of the free height that lies above the message of an empty list. */
const EMPTY_SIGN_POSITION = 0.35;
/** Time per frame for building rows ahead, in milliseconds. */
const BUILD_AHEAD_MS = 4;
const MAX_ROWS_AHEAD = 16;
type ItemRenderer = (index: number, item: any) => void;

/**
 * Rows of one or several components. Removed rows go to a pool and are used again with their old contents, so a renderer must set
 * everything that may differ. A virtual list keeps only the rows in view.
 */
export class UIList<Row extends UIObject = any> extends UIComponent implements PageFollower {
  declare readonly children: Row[];
  /** Address of the component for rows that don't name one. */
  defaultItem = '';
  itemRenderer: ItemRenderer | null = null;
  /** Returns the address of the component for the row at an item index. */
  itemProvider: ((index: number) => string) | null = null;
  readonly flow: Flow = { layout: 'column', gapX: 0, gapY: 0, line: 0, align: 'left', valign: 'top', stretch: false, margin: [0, 0, 0, 0] };
  private canScroll = true;
  private selection = new Selection();
  private pool = new Map<string, UIObject[]>();
  private virtualRows: VirtualRows | null = null;
  private boundController: Controller | null = null;
  private needsLayout = false;
  /** Called with the height of all rows together whenever it may have changed. */
  onRowsMeasured: ((height: number) => void) | null = null;
  /** Name of the sibling that shows a message while the list is empty. */
  private emptySignName = '';

  setup(data: ListData, address: (src: string) => string): void {
    const { flow } = this;
    this.emptySignName = data.empty ?? '';
    this.defaultItem = data.item ? address(data.item) : '';
    flow.layout = data.layout;
    flow.gapX = data.gapX ?? 0;
    flow.gapY = data.gapY ?? 0;
    flow.line = data.line ?? 0;
    flow.align = data.align ?? 'left';
    flow.valign = data.valign ?? 'top';
    flow.stretch = !!data.stretch;
    flow.margin = data.margin ?? [0, 0, 0, 0];
    this.canScroll = data.scroll !== false;
    this.selection.mode = data.select ?? 'single';
  }

  // --- layout -----------------------------------------------------------------------------------------------------

  get layout(): Flow['layout'] {
    return this.flow.layout;
  }
  get align(): Flow['align'] {
    return this.flow.align;
  }
  get valign(): Flow['valign'] {
    return this.flow.valign;
  }
  set valign(align: Flow['valign']) {
    this.flow.valign = align;
    this.requestLayout();
  }
  get lineGap(): number {
    return this.flow.gapY;
  }
  set lineGap(gap: number) {
    this.flow.gapY = gap;
    this.requestLayout();
  }
  get columnGap(): number {
    return this.flow.gapX;
  }
  set columnGap(gap: number) {
    this.flow.gapX = gap;
    this.requestLayout();
  }

  /** The list creates its scroll pane when the rows don't fit, or when this is first read. */
  override get scroll(): ScrollPane | null {
    if (!this.canScroll || this.isDisposed) return null;
    if (!this.scrollPane) {
      const sideways = this.layout === 'row' || this.layout === 'flowY' || this.layout === 'pages';
      this.scrollPane = new ScrollPane(this, sideways, !sideways);
      this.scrollPane.snapsToPages = this.layout === 'pages';
      this.isClipped = true;
    }
    this.flushLayout();
    return this.scrollPane;
  }

  private requestLayout(): void {
    if (this.virtualRows) return this.virtualRows.refresh();
    if (this.needsLayout || this.isDisposed) return;
    this.needsLayout = true;
    updateTimer.callLater(this, this.flushLayout);
  }
  override flushLayout(): void {
    super.flushLayout();
    if (!this.needsLayout) return;
    this.needsLayout = false;
    const size = this.arrangeRows();
    this.reportHeight(size.height);
    const tooLong = size.width > this.width + 1 || size.height > this.height + 1;
    if (this.scrollPane || (this.canScroll && tooLong)) this.scroll!.setContentSize(size.width, size.height);
  }
  private isArranging = false;
  private arrangeRows(rows: readonly UIObject[] = this.children.filter((c) => c.isShown)): Size {
    this.isArranging = true;
    const size = arrangeRows(rows, this.flow, this);
    this.isArranging = false;
    return size;
  }
  override onChildChanged(child: UIObject): void {
    if (this.isArranging) return;
    if (this.virtualRows) this.virtualRows.onRowResized(child);
    else this.requestLayout();
  }
  protected override onSizeChanged(): void {
    super.onSizeChanged();
    this.requestLayout();
  }
  /** Makes the list as long as its first `count` rows (all when absent), at least `minLength`. */
  resizeToFit(count = Infinity, minLength = 0): void {
    const sideways = this.layout === 'row' || this.layout === 'flowY';
    const n = Math.min(count, this.numItems);
    let size: Size;
    if (this.virtualRows) {
      const box = n ? this.virtualRows.getRowBox(n - 1) : { x: 0, y: 0, width: 0, height: 0 };
      size = { width: box.x + box.width + this.flow.margin[2], height: box.y + box.height + this.flow.margin[3] };
    } else size = n ? this.arrangeRows(this.children.filter((c) => c.isShown).slice(0, n)) : { width: 0, height: 0 };
    if (sideways) this.setSize(Math.max(minLength, size.width), this.height);
    else this.setSize(this.width, Math.max(minLength, size.height));
    this.requestLayout();
  }

  // --- rows -------------------------------------------------------------------------------------------------------

  setItemRenderer(owner: unknown, fn: (index: number, row: Row) => void): void {
    this.itemRenderer = (index, item) => fn.call(owner, index, item);
  }
  setItemProvider(owner: unknown, fn: (index: number) => string): void {
    this.itemProvider = (index) => fn.call(owner, index);
  }
  /** Keeps only the rows in view from now on. Call this before setting `numItems`. */
  setVirtual(): void {
    if (this.virtualRows || this.isDisposed) return;
    this.removeChildrenToPool();
    this.canScroll = true;
    this.virtualRows = new VirtualRows(this);
    this.scroll!.onMoved = () => this.virtualRows!.show();
  }
  get numItems(): number {
    return this.virtualRows ? this.virtualRows.count : this.children.length;
  }
  set numItems(count: number) {
    if (this.isDisposed) return;
    for (const i of this.selection.indices) if (i >= count) this.selection.indices.delete(i);
    this.showEmptySign(count === 0);
    if (this.virtualRows) this.virtualRows.setCount(count);
    else this.setRowCount(count);
  }
  private get emptySign(): UIObject | null {
    return (this.emptySignName && this.parent?.getChild(this.emptySignName)) || null;
  }
  /** The message that is shown while the list is empty. */
  set emptyText(text: string) {
    const { emptySign } = this;
    if (emptySign instanceof UILabel) emptySign.title = text;
  }
  private showEmptySign(on: boolean): void {
    const { emptySign } = this;
    if (!emptySign) return;
    emptySign.visible = on;
    if (on && !this.onRowsMeasured) emptySign.y = this.top + Math.max(0, (this.height - emptySign.height) * EMPTY_SIGN_POSITION);
    if (on) this.reportHeight(0);
  }
  /** Reports the height of the rows, or of the message shown in their place. */
  reportHeight(ofRows: number): void {
    const { emptySign } = this;
    this.onRowsMeasured?.(emptySign?.visible ? emptySign.height : ofRows);
  }
  private setRowCount(count: number): void {
    while (this.children.length > count) this.removeChildToPool(this.children.at(-1)!);
    for (let i = 0; i < count; i++) {
      const url = this.getItemUrl(i);
      const present = this.children[i];
      if (!present || (this.itemProvider && present.address !== url)) {
        if (present) this.removeChildToPool(present);
        this.addRow(url, i);
      }
      this.fillRow(i, this.children[i]!);
    }
  }
  /** Shows one row for each record. A virtual list fills only the rows in view. */
  fill<T>(records: readonly T[], fn: (row: Row, record: T, index: number) => void): void {
    this.itemRenderer = (index, row) => fn(row, records[index]!, index);
    this.numItems = records.length;
  }
  /** Removes all rows while new records are loading. The message that is shown while the list is empty stays hidden until they have arrived. */
  awaitRecords(): void {
    this.numItems = 0;
    this.showEmptySign(false);
  }
  /** Calls the item renderer again for all rows, or in a virtual list for those in view. */
  refresh(): void {
    if (this.virtualRows) this.virtualRows.refresh();
    else this.children.forEach((row, i) => this.fillRow(i, row));
  }

  /** Builds rows for the pool, a few in each frame, while the list is still empty and waits for its records. */
  prebuildRows(): void {
    const { defaultItem, flow } = this;
    if (this.isDisposed || !defaultItem || this.itemProvider || this.numItems) return;
    const grid = new Grid(flow, this, this.getDesignSize(defaultItem));
    const wanted = Math.min(MAX_ROWS_AHEAD, (flow.layout === 'column' ? 1 : grid.columns) * (flow.layout === 'row' ? 1 : grid.lines));
    for (const began = performance.now(); performance.now() - began < BUILD_AHEAD_MS; this.returnToPool(createRow(defaultItem))) {
      if ((this.pool.get(defaultItem)?.length ?? 0) >= wanted) return;
    }
    updateTimer.frameOnce(1, this, this.prebuildRows);
  }

  addItemFromPool(url = this.defaultItem): Row {
    return this.addRow(url, this.children.length) as Row;
  }
  override getChildAt(index: number): Row | null {
    return this.children[index] ?? null;
  }
  removeChildToPool(child: UIObject): void {
    this.removeChild(child);
    this.returnToPool(child);
  }
  removeChildrenToPool(): void {
    this.selection.indices.clear();
    for (let i = this.children.length - 1; i >= 0; i--) this.removeChildToPool(this.children[i]!);
  }
  private addRow(url: string, index: number): UIObject {
    const row = this.addChildAt(this.pool.get(url)?.pop() ?? createRow(url), index);
    if (this.isDisposed) row.dispose();
    return row;
  }
  returnToPool(row: UIObject): void {
    const spare = this.pool.get(row.address);
    if (spare) spare.push(row);
    else this.pool.set(row.address, [row]);
  }

  override addChildAt<T extends UIObject>(child: T, index: number): T {
    if (!this.virtualRows && index < this.children.length) this.selection.shift(index, 1);
    super.addChildAt(child, index);
    this.prepareRow(child);
    this.requestLayout();
    if (this.emptySignName) this.showEmptySign(false);
    return child;
  }
  override removeChild(child: UIObject, dispose = false): void {
    const at = this.getChildIndex(child);
    super.removeChild(child, dispose);
    if (at < 0 || this.virtualRows) return;
    this.selection.shift(at, -1);
    this.requestLayout();
  }
  /** The list decides which rows are selected, not the rows. */
  private prepareRow(row: UIObject): void {
    if (!(row instanceof UIButton) || this.selection.mode === 'none') return;
    row.selected = false;
    row.changeStateOnClick = false;
  }

  // --- what virtual rows need ---------------------------------------------------------------------------------------

  getItemUrl(index: number): string {
    return this.itemProvider?.(index) || this.defaultItem;
  }
  getDesignSize(url: string): Size {
    const size = UIPackage.getItemSize(url);
    return { width: size?.[0] ?? 100, height: size?.[1] ?? 100 };
  }
  fillRow(index: number, row: UIObject): void {
    if (row instanceof UIButton && this.selection.mode !== 'none') row.selected = this.selection.indices.has(index);
    this.itemRenderer?.(index, row);
  }
  /** Returns a row of this component: one of `spare` if possible, because its node is in the list already, otherwise a pooled or new one. */
  takeOrCreateRow(spare: UIObject[], url: string): UIObject {
    const at = spare.findIndex((r) => r.address === url);
    if (at >= 0) return spare.splice(at, 1)[0]!;
    return this.pool.get(url)?.pop() ?? createRow(url);
  }
  /** Makes `rows` (in item order) the children and moves `spare` to the pool. The nodes may have another order, since rows don't overlap. */
  setRowsInView(rows: readonly UIObject[], spare: readonly UIObject[]): void {
    for (const row of spare) {
      super.removeChild(row);
      this.returnToPool(row);
    }
    for (const row of rows) {
      if (row.parent === this) continue;
      super.addChildAt(row, this.children.length);
      this.prepareRow(row);
    }
    this.children.splice(0, this.children.length, ...(rows as Row[]));
  }

  childIndexToItemIndex(index: number): number {
    return this.virtualRows ? this.virtualRows.first + index : index;
  }
  /** Returns -1 for an item that is not in view. */
  itemIndexToChildIndex(index: number): number {
    const at = this.virtualRows ? index - this.virtualRows.first : index;
    return at >= 0 && at < this.children.length ? at : -1;
  }

  // --- selection ----------------------------------------------------------------------------------------------------

  get selectionMode(): SelectMode {
    return this.selection.mode;
  }
  set selectionMode(mode: SelectMode) {
    this.selection.mode = mode;
  }
  get selectedIndex(): number {
    return this.selection.first;
  }
  set selectedIndex(index: number) {
    this.selection.indices.clear();
    if (index >= 0 && index < this.numItems) this.selection.indices.add(index);
    this.showSelection();
  }
  getSelection(): number[] {
    return this.selection.sortedIndices;
  }
  addSelection(index: number, scrollToIt = false): void {
    this.selection.add(index);
    this.showSelection();
    if (scrollToIt) this.scrollToView(index);
  }
  removeSelection(index: number): void {
    this.selection.indices.delete(index);
    this.showSelection();
  }
  clearSelection(): void {
    this.selection.indices.clear();
    this.showSelection();
  }
  private showSelection(): void {
    this.children.forEach((row, k) => {
      if (row instanceof UIButton) row.selected = this.selection.indices.has(this.childIndexToItemIndex(k));
    });
    const first = this.selection.first;
    if (this.boundController && first >= 0) this.boundController.setSelectedIndex(first);
  }

  /** Controller whose page index is always the index of the selected row. */
  get relatedController(): Controller | null {
    return this.boundController;
  }
  set relatedController(controller: Controller | null) {
    this.boundController?.unfollow(this);
    this.boundController = controller;
    controller?.follow(this);
    if (controller) this.onPageChanged(controller);
  }
  onPageChanged(controller: Controller): void {
    if (this.selection.first !== controller.selectedIndex) this.selectedIndex = controller.selectedIndex;
  }

  /** Raised after a tap on a row, with the row as the event's data. */
  onClickItem(owner: unknown, fn: (event: UIEvent) => void): void {
    this.on('clickItem', owner, fn);
  }
  protected override handleClick(event: UIEvent): void {
    let row: UIObject | null = event.target;
    while (row && row.parent !== this) row = row.parent;
    if (row) {
      const index = this.childIndexToItemIndex(this.getChildIndex(row));
      this.selection.tap(index);
      // Not with the silent setter: after a tap, the controller raises its change event.
      if (this.boundController) this.boundController.selectedIndex = index;
      this.showSelection();
      this.dispatch(new UIEvent('clickItem', this, event.x, event.y, row));
    }
    if (!this.isDisposed) super.handleClick(event);
  }
  /** Scrolls until the item is in view. With `first`, it is put at the start of the view. Does nothing if there is no such item. */
  scrollToView(index: number, animated = false, first = false): void {
    const pane = this.scroll;
    if (!pane || !(index >= 0 && index < this.numItems)) return;
    if (this.virtualRows) {
      const box = this.virtualRows.getRowBox(index);
      return pane.scrollToBox(box.x, box.y, box.width, box.height, animated, first);
    }
    const child = this.children[index];
    if (child) pane.scrollToBox(child.left, child.top, child.width, child.height, animated, first);
  }

  override dispose(): void {
    if (this.isDisposed) return;
    this.boundController?.unfollow(this);
    for (const rows of this.pool.values()) for (const row of rows) row.dispose();
    this.pool.clear();
    this.itemRenderer = this.itemProvider = null;
    super.dispose();
  }
}

function createRow(url: string): UIObject {
  const row = UIPackage.createByUrl(url) ?? new UIComponent();
  row.address = url;
  return row;
}
