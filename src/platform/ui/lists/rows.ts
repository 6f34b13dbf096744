/*
 * Turns the sizes of rows and the settings in a `Flow` into positions inside a list. `arrangeRows`
 * works on existing objects: it splits them into lines, measures each line and moves the rows,
 * which may differ in size. `Grid` works on indices alone and assumes one cell size, so it can
 * also place and count cells that have no object. The `pages` layout joins the two, as
 * `arrangeRows` hands it to a `Grid`. Margins are taken off before anything is fitted and added
 * again to positions and total sizes.
 */
import type { ListData } from '../files/format.ts';
import type { UIObject } from '../object.ts';

export interface Flow {
  layout: ListData['layout'];
  gapX: number;
  gapY: number;
  /** Cells per line; 0: as many as fit. */
  line: number;
  align: NonNullable<ListData['align']>;
  valign: NonNullable<ListData['valign']>;
  /**
   * Has an effect only in `column` and `row`, where each line holds a single row.
   */
  stretch: boolean;
  margin: readonly [left: number, top: number, right: number, bottom: number];
}
export interface Size {
  width: number;
  height: number;
}

/**
 * Returns the share of the free space that goes before the content: with 80 free, `center` gives
 * 40, `right` gives 80 and `left` gives 0.
 */
export function getAlignFactor(align: Flow['align'] | Flow['valign']): number {
  return align === 'center' || align === 'middle' ? 0.5 : align === 'right' || align === 'bottom' ? 1 : 0;
}

/** Places the rows in a box and returns the size of all rows together, margins included. */
export function arrangeRows(rows: readonly UIObject[], flow: Flow, box: Size): Size {
  const [left, top, right, bottom] = flow.margin;
  const room = { width: box.width - left - right, height: box.height - top - bottom };
  if (flow.layout === 'pages') return arrangePages(rows, flow, room);
  const lines = splitIntoLines(rows, flow, room);
  // Lines follow one another downwards, except in `row` and `flowY`, where they go sideways.
  const down = flow.layout !== 'row' && flow.layout !== 'flowY';
  // `main` runs along a line and `cross` from one line to the next, so the code below serves both
  // directions. In `column` each row is a line of its own, so `cross` is the height.
  const [main, cross] = down ? (['width', 'height'] as const) : (['height', 'width'] as const);
  const [mainGap, crossGap] = down ? [flow.gapX, flow.gapY] : [flow.gapY, flow.gapX];
  const length = (line: UIObject[]) => line.reduce((sum, r) => sum + r[main], mainGap * (line.length - 1));
  // `splitIntoLines` never returns an empty line, so `Math.max` always has a value to work with.
  const depth = (line: UIObject[]) => Math.max(...line.map((r) => r[cross]));
  // Without the lower limit of 0, an empty list would come out one gap smaller than nothing.
  const total = lines.reduce((sum, l) => sum + depth(l), crossGap * Math.max(0, lines.length - 1));
  const longest = Math.max(0, ...lines.map(length));
  const [mainAlign, crossAlign] = down ? [getAlignFactor(flow.align), getAlignFactor(flow.valign)] : [getAlignFactor(flow.valign), getAlignFactor(flow.align)];
  // Content larger than the room starts at the margin instead of at a negative position, where
  // scrolling could not reach it.
  let at = Math.max(0, (room[cross] - total) * crossAlign);
  for (const line of lines) {
    // In a grid the last, shorter line begins where the others do.
    let along = Math.max(0, (room[main] - (line.length > 1 || lines.length > 1 ? longest : length(line))) * mainAlign);
    for (const row of line) {
      moveTo(row, left + (down ? along : at), top + (down ? at : along));
      along += row[main] + mainGap;
    }
    at += depth(line) + crossGap;
  }
  // The cast is needed because TypeScript loses the names of computed keys. `main` and `cross`
  // always differ, so both fields are present.
  const size = { [main]: longest, [cross]: total } as unknown as Size;
  return { width: size.width + left + right, height: size.height + top + bottom };
}

/** Stretches a row to the list's width if the rows lie below each other (`down`), otherwise to the list's height. */
export function stretchRow(row: UIObject, down: boolean, room: Size): void {
  if (down) row.setSize(room.width, row.height);
  else row.setSize(row.width, room.height);
}

/**
 * Puts the left and top edges at the given point, even where `x` and `y` don't denote those edges.
 * A row with `x` 30 and `left` 10 that moves to 0 gets `x` 20.
 */
export function moveTo(row: UIObject, x: number, y: number): void {
  row.setXY(x + row.x - row.left, y + row.y - row.top);
}

function splitIntoLines(rows: readonly UIObject[], flow: Flow, room: Size): UIObject[][] {
  const { layout } = flow;
  if (layout === 'column' || layout === 'row') {
    // Has to happen before the lines are measured, since it changes the sizes that `arrangeRows`
    // adds up.
    if (flow.stretch) for (const r of rows) stretchRow(r, layout === 'column', room);
    return rows.map((r) => [r]);
  }
  const [main, gap] = layout === 'flowX' ? (['width', flow.gapX] as const) : (['height', flow.gapY] as const);
  const lines: UIObject[][] = [];
  let length = 0;
  for (const r of rows) {
    const line = lines.at(-1);
    // A fixed `line` counts cells and ignores their size. Otherwise the row must fit, with half a
    // unit of tolerance for rounding: in a room of 420 with gap 5, two rows of 200 need 405 and
    // share a line, while a third would need 610. A row too long for the room still gets a line of
    // its own.
    const full = !line || (flow.line ? line.length >= flow.line : length + gap + r[main] > room[main] + 0.5);
    if (full) lines.push([r]);
    else line.push(r);
    length = full ? r[main] : length + gap + r[main];
  }
  return lines;
}

function arrangePages(rows: readonly UIObject[], flow: Flow, room: Size): Size {
  const [left, top, right, bottom] = flow.margin;
  // `Grid` takes the margins off itself, so they are added back first. The first row sets the cell
  // size for all; without rows, a cell of 1 by 1 stands in and the total width is 0.
  const grid = new Grid(flow, { width: room.width + left + right, height: room.height + top + bottom }, rows[0] ?? { width: 1, height: 1 });
  rows.forEach((r, i) => moveTo(r, grid.x(i), grid.y(i)));
  return grid.getTotalSize(rows.length);
}

/** Calculates the positions of cells of equal size, whether they exist or not: for virtual grids and for pages. */
export class Grid {
  readonly columns: number;
  readonly lines: number;
  /**
   * Distance from the start of one cell to the start of the next, gap included. It is fixed in the
   * constructor like the counts, so a change to the flow, the box or the cell size needs a new
   * `Grid`.
   */
  private readonly pitchX: number;
  private readonly pitchY: number;

  constructor(private readonly flow: Flow, private readonly box: Size, cell: Size) {
    const [left, top, right, bottom] = flow.margin;
    // At least 1, because the pitch is used as a divisor.
    this.pitchX = Math.max(1, cell.width + flow.gapX);
    this.pitchY = Math.max(1, cell.height + flow.gapY);
    // The last cell needs no gap after it, so one gap is added to the room: 420 with gap 5 and
    // pitch 205 gives 425.5 / 205, so 2 cells. At least one cell always fits, which keeps later
    // divisions by these counts valid.
    const fit = (room: number, gap: number, pitch: number) => Math.max(1, Math.floor((room + gap + 0.5) / pitch));
    const columns = fit(box.width - left - right, flow.gapX, this.pitchX);
    const lines = fit(box.height - top - bottom, flow.gapY, this.pitchY);
    this.columns = flow.layout !== 'flowY' && flow.line ? flow.line : columns;
    this.lines = flow.layout === 'flowY' && flow.line ? flow.line : lines;
    // Aligns the full set of columns, even if there are fewer cells. Two columns of pitch 205 with
    // gap 5 use 405 of 420, so `center` shifts them by 7.5.
    const across = flow.layout === 'flowY' ? 0 : Math.max(0, box.width - left - right - (this.columns * this.pitchX - flow.gapX)) * getAlignFactor(flow.align);
    this.left = left + across;
  }
  private readonly left: number;

  x(i: number): number {
    const { layout } = this.flow;
    if (layout === 'flowY') return this.left + Math.floor(i / this.lines) * this.pitchX;
    const page = layout === 'pages' ? Math.floor(i / (this.columns * this.lines)) : 0;
    return page * this.box.width + this.left + (i % this.columns) * this.pitchX;
  }
  y(i: number): number {
    const { layout, margin } = this.flow;
    if (layout === 'flowY') return margin[1] + (i % this.lines) * this.pitchY;
    const line = Math.floor(i / this.columns);
    return margin[1] + (layout === 'pages' ? line % this.lines : line) * this.pitchY;
  }
  getTotalSize(count: number): Size {
    const { layout, margin, gapX, gapY } = this.flow;
    if (layout === 'pages') return { width: Math.ceil(count / (this.columns * this.lines)) * this.box.width, height: this.box.height };
    if (layout === 'flowY') return { width: margin[0] + margin[2] + Math.ceil(count / this.lines) * this.pitchX - gapX, height: this.box.height };
    // A partly filled line counts in full, and the gap after the last one is dropped: 5 cells in 2
    // columns with pitch 55 and gap 5 need 3 * 55 - 5 = 160.
    return { width: this.box.width, height: margin[1] + margin[3] + Math.ceil(count / this.columns) * this.pitchY - gapY };
  }
  /** Returns the first and last index in view at a scroll position. */
  getVisibleRange(posX: number, posY: number, count: number): [number, number] {
    const { layout, margin } = this.flow;
    let first: number;
    let last: number;
    if (layout === 'pages') {
      const page = this.columns * this.lines;
      first = Math.floor(posX / this.box.width) * page;
      // The 1 is subtracted so that a page that only touches the right edge is left out. With a
      // width of 200, position 0 shows page 0 alone, while 250 shows pages 1 and 2.
      last = (Math.floor((posX + this.box.width - 1) / this.box.width) + 1) * page - 1;
    } else if (layout === 'flowY') {
      first = Math.floor((posX - margin[0]) / this.pitchX) * this.lines;
      last = (Math.floor((posX + this.box.width - margin[0]) / this.pitchX) + 1) * this.lines - 1;
    } else {
      first = Math.floor((posY - margin[1]) / this.pitchY) * this.columns;
      // Whole lines are returned, including one that starts exactly at the lower edge. With 2
      // columns, pitch 55 and a height of 120, position 0 gives cells 0 to 5.
      last = (Math.floor((posY + this.box.height - margin[1]) / this.pitchY) + 1) * this.columns - 1;
    }
    // Both ends are inclusive. Without items the result is [0, -1], and far beyond the end `first`
    // also exceeds `last`, so callers must accept an empty range.
    return [Math.max(0, first), Math.min(count - 1, last)];
  }
}
