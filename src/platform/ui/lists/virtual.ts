import type { UIList } from './list.ts';
import type { UIObject } from '../object.ts';
import { Grid, moveTo, getAlignFactor, stretchRow } from './rows.ts';

/** Keeps only the rows of a long list that are in view, and calculates the positions of all others. */
export class VirtualRows {
  count = 0;
  /** Item index of the first row in view. */
  first = 0;
  private grid: Grid | null = null;
  /** For `column` and `row` layouts. `rowLengths`: length of each row. `rowStarts`: its position along the list, calculated up to index `lastValidStartIndex`. */
  private rowLengths = new Float64Array(0);
  private rowStarts = new Float64Array(1);
  private lastValidStartIndex = 0;
  private isUpdating = false;

  constructor(private readonly list: UIList) {}

  /** Changes the number of rows, keeps the scroll position and fills all rows in view again. */
  setCount(count: number): void {
    const old = this.rowLengths;
    this.count = count;
    this.rowLengths = new Float64Array(count);
    this.rowLengths.set(old.subarray(0, count));
    this.rowStarts = new Float64Array(count + 1);
    this.lastValidStartIndex = 0;
    this.refresh();
  }

  refresh(): void {
    const { list } = this;
    this.grid = list.layout === 'column' || list.layout === 'row' ? null : new Grid(list.flow, list, list.getDesignSize(this.count ? list.getItemUrl(0) : ''));
    if (!this.grid) for (let i = 0; i < this.count; i++) this.rowLengths[i] ||= this.getDesignLength(i);
    this.lastValidStartIndex = 0;
    this.reportSize();
    this.show(true);
  }

  private get isVertical(): boolean {
    return this.list.layout === 'column';
  }
  private getDesignLength(i: number): number {
    const size = this.list.getDesignSize(this.list.getItemUrl(i));
    return Math.max(1, this.isVertical ? size.height : size.width);
  }
  private get gap(): number {
    return this.isVertical ? this.list.flow.gapY : this.list.flow.gapX;
  }
  /** Position of a row along the list. `getRowStart(count)` is where one more row would begin. */
  private getRowStart(i: number): number {
    const { rowStarts, rowLengths, gap } = this;
    if (this.lastValidStartIndex === 0) rowStarts[0] = this.list.flow.margin[this.isVertical ? 1 : 0] + this.getLeadingSpace();
    for (let k = this.lastValidStartIndex; k < i; k++) rowStarts[k + 1] = rowStarts[k]! + rowLengths[k]! + gap;
    this.lastValidStartIndex = Math.max(this.lastValidStartIndex, i);
    return rowStarts[i]!;
  }
  /** Free space before the first row, if the rows don't fill the list and are aligned to its middle or end. */
  private getLeadingSpace(): number {
    const { list, isVertical, gap } = this;
    const part = getAlignFactor(isVertical ? list.valign : list.align);
    if (!part) return 0;
    const [left, top, right, bottom] = list.flow.margin;
    const room = isVertical ? list.height - top - bottom : list.width - left - right;
    let length = -gap;
    for (let i = 0; i < this.count && length < room; i++) length += this.rowLengths[i]! + gap;
    return Math.max(0, room - length) * part;
  }

  reportSize(): void {
    const { list, grid, isVertical } = this;
    if (grid) {
      const size = grid.getTotalSize(this.count);
      list.reportHeight(size.height);
      return list.scroll?.setContentSize(size.width, size.height);
    }
    const [, , right, bottom] = list.flow.margin;
    const end = this.count ? this.getRowStart(this.count) - this.gap + (isVertical ? bottom : right) : 0;
    if (isVertical) list.reportHeight(end);
    list.scroll?.setContentSize(isVertical ? list.width : end, isVertical ? end : list.height);
  }

  getRowBox(i: number): { x: number; y: number; width: number; height: number } {
    const { grid, list, isVertical } = this;
    if (grid) return { x: grid.x(i), y: grid.y(i), ...list.getDesignSize(list.getItemUrl(i)) };
    const at = this.getRowStart(i);
    return isVertical ? { x: 0, y: at, width: list.width, height: this.rowLengths[i]! } : { x: at, y: 0, width: this.rowLengths[i]!, height: list.height };
  }

  private getVisibleRange(): [number, number] {
    const { list, grid, count, isVertical } = this;
    const pane = list.scroll!;
    if (grid) return grid.getVisibleRange(pane.posX, pane.posY, count);
    const pos = isVertical ? pane.posY : pane.posX;
    const end = pos + (isVertical ? list.height : list.width);
    this.getRowStart(count);
    let low = 0;
    let high = count - 1;
    while (low < high) {
      const middle = (low + high + 1) >> 1;
      if (this.rowStarts[middle]! <= pos) low = middle;
      else high = middle - 1;
    }
    let last = low;
    while (last + 1 < count && this.rowStarts[last + 1]! < end) last++;
    return [low, Math.min(last, count - 1)];
  }

  /** Adds the rows that have come into view, reusing those that left it. With `fill`, all rows in view are filled again. */
  show(fill = false): void {
    if (this.isUpdating) return;
    this.isUpdating = true;
    try {
      // Rows may turn out shorter than expected, which leaves room for more of them.
      for (let round = 0; round < 4 && this.updateVisibleRows(fill && round === 0); round++);
    } finally {
      this.isUpdating = false;
    }
  }

  private updateVisibleRows(fill: boolean): boolean {
    const { list } = this;
    const [first, last] = this.getVisibleRange();
    const oldFirst = this.first;
    if (!fill && first === oldFirst && last - first + 1 === list.children.length) return false;
    const living: UIObject[] = [];
    const spare: UIObject[] = [];
    list.children.forEach((row, k) => {
      const i = oldFirst + k;
      if (i >= first && i <= last && row.address === list.getItemUrl(i)) living[i - first] = row;
      else spare.push(row);
    });
    const fresh: number[] = [];
    for (let i = first; i <= last; i++) {
      if (!living[i - first]) living[i - first] = list.takeOrCreateRow(spare, list.getItemUrl(i));
      else if (!fill) continue;
      fresh.push(i);
    }
    this.first = first;
    list.setRowsInView(living, spare);
    let resized = false;
    for (const i of fresh) resized = this.fillRow(living[i - first]!, i, i < oldFirst) || resized;
    if (resized) this.reportSize();
    for (let i = resized ? first : (fresh[0] ?? last + 1); i <= last; i++) this.placeRow(living[i - first]!, i);
    return resized;
  }

  /** Fills one row and returns whether its length has changed. If it comes into view from above, a new length must not move the other rows on the screen. */
  private fillRow(row: UIObject, i: number, fromAbove: boolean): boolean {
    const { list, isVertical } = this;
    const [left, top, right, bottom] = list.flow.margin;
    if (list.flow.stretch && !this.grid) stretchRow(row, isVertical, { width: list.width - left - right, height: list.height - top - bottom });
    list.fillRow(i, row);
    if (this.grid) return false;
    const length = isVertical ? row.height : row.width;
    const before = this.rowLengths[i]!;
    if (length === before) return false;
    const pane = list.scroll!;
    const push = fromAbove && this.getRowStart(i) < (isVertical ? pane.posY : pane.posX);
    this.rowLengths[i] = length;
    this.lastValidStartIndex = Math.min(this.lastValidStartIndex, i);
    if (push) pane.shift(isVertical ? 0 : length - before, isVertical ? length - before : 0);
    return true;
  }

  private placeRow(row: UIObject, i: number): void {
    const box = this.getRowBox(i);
    const { list, isVertical } = this;
    let { x, y } = box;
    if (!this.grid) {
      const [left, top, right, bottom] = list.flow.margin;
      if (isVertical) x = left + Math.max(0, list.width - left - right - row.width) * getAlignFactor(list.align);
      else y = top + Math.max(0, list.height - top - bottom - row.height) * getAlignFactor(list.valign);
    }
    moveTo(row, x, y);
  }
  /** Called when a row in view has changed its size by itself. */
  onRowResized(row: UIObject): void {
    const at = this.list.children.indexOf(row);
    if (this.isUpdating || this.grid || at < 0) return;
    const i = this.first + at;
    const length = this.isVertical ? row.height : row.width;
    if (length === this.rowLengths[i]) return;
    this.rowLengths[i] = length;
    this.lastValidStartIndex = Math.min(this.lastValidStartIndex, i);
    this.reportSize();
    this.show();
  }
}
