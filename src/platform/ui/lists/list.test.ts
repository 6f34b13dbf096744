/*
 * Exercises a real `UIList` on a headless stage, first as a virtual list with up to 10,000 rows,
 * then as a short list that keeps all its rows as children. `open` builds a small package, puts a
 * 200 by 200 box on the shared `uiRoot` and returns the list inside it; `long` then makes that
 * list virtual and fills it. Rows can carry their item index as title, so the checks tell from
 * titles and positions which items are in view. Scrolling is set directly on the pane or caused by
 * pointer and wheel input, and `passTime` lets animations run.
 */
import { beforeAll, describe, expect, it, vi } from 'vitest';
import { passTime } from '../../stage/frame.ts';
import { stage } from '../../stage/stage.ts';
import type { ListData } from '../files/format.ts';
import { child, addTestPackage, createTextData } from '../fixture.ts';
import { getObjectCount, UIButton, UIComponent, UIList, UIPackage, type UIObject, uiRoot } from '../index.ts';

beforeAll(() => stage.initHeadless());

/**
 * The nested `more` covers x 150 to 190, so pointer input at x 100 misses it. A click sent
 * straight to it must still count as a click on the row.
 */
const row = (height: number) => ({
  size: [200, height] as [number, number], kind: 'button' as const, button: { mode: 'radio' as const },
  controllers: [{ name: 'button', pages: ['up', 'down'] }],
  children: [child('text', 'title', { text: createTextData('row') }), child('component', 'more', { src: 'inner', xy: [150, 0], size: [40, 20] })],
});

/**
 * Fields in `list` win over the default item and layout because they are spread last. The box
 * stays on `uiRoot`, so the tests that send pointer input dispose it at their end.
 */
function open(list: Partial<ListData> = {}): UIList {
  const pkg = addTestPackage({
    inner: { size: [40, 20], kind: 'button', children: [] }, row: row(50), tall: row(80),
    box: {
      size: [200, 200], controllers: [{ name: 'tab', pages: ['a', 'b', 'c'] }],
      children: [child('list', 'list', { size: [200, 200], list: { item: 'row', layout: 'column', ...list } })],
    },
  });
  const box = uiRoot.addChild(UIPackage.createObject(pkg, 'box') as UIComponent);
  return box.getChild('list') as UIList;
}
const titles = (list: UIList) => list.children.map((r) => r.text);
/**
 * Writes the item index, not the child index, so a reused row that was not filled again gives
 * itself away by an old number.
 */
const fill = (i: number, r: UIButton) => (r.title = `${i}`);

describe('a long list', () => {
  function long(count: number): UIList {
    const list = open();
    list.setVirtual();
    // The renderer is set before the count, so that the first rows to appear are already filled.
    list.setItemRenderer(null, fill);
    list.numItems = count;
    return list;
  }

  it('stays empty when it is filled after its window has closed', () => {
    const list = open();
    list.parent!.dispose();
    // On a disposed list both `setVirtual` and the `numItems` setter return early, so no row is
    // created that nobody would dispose.
    list.setVirtual();
    list.numItems = 5;
    expect(list.children).toEqual([]);
  });

  it('creates only the visible rows, reuses them, and keeps its scroll position when the count changes', () => {
    const list = long(10_000);
    expect(titles(list)).toEqual(['0', '1', '2', '3']);
    const objects = getObjectCount();
    // Rows are 50 high, so this position lies halfway through row 5000. The view of 200 then
    // touches five rows instead of the four at position 0.
    list.scroll!.posY = 250_025;
    expect(titles(list)).toEqual(['5000', '5001', '5002', '5003', '5004']);
    // About 200 rows pass by here. Each one consists of several objects, so a count that grows by
    // less than ten shows that rows are reused.
    for (let y = 250_000; y < 260_000; y += 130) list.scroll!.posY = y;
    expect(getObjectCount()).toBeLessThan(objects + 10);
    // Half of the scroll range is (500,000 - 200) / 2 = 249,900. With 9000 rows the content is
    // still 450,000 high, so the position stays valid and must not move.
    list.scroll!.fractionY = 0.5;
    const { posY } = list.scroll!;
    list.numItems = 9000;
    expect(list.scroll!.posY).toBe(posY);
    list.selectedIndex = 8000;
    // Three rows are 150 high and fit the view, so the position falls back to 0. Index 8000 is no
    // longer below the count, so the setter drops it from the selection.
    list.numItems = 3;
    expect([titles(list), list.scroll!.posY, list.selectedIndex]).toEqual([['0', '1', '2'], 0, -1]);
    expect(list.itemIndexToChildIndex(7)).toBe(-1);
  });

  it('places rows of several kinds without gaps, even if filling them changes their height', () => {
    const list = open();
    const kind = (i: number) => (i % 2 ? list.defaultItem.replace('row', 'tall') : list.defaultItem);
    list.setItemProvider(null, kind);
    list.setVirtual();
    list.setItemRenderer(null, (i, r: UIButton) => {
      fill(i, r);
      // Row 1 asks for 110 although its component is designed 80 high, so row 2 must start at 50 +
      // 110 = 160 and not at 130. Every row gets a height here, because a reused one may still
      // have that of another item.
      r.setSize(200, i === 1 ? 110 : i % 2 ? 80 : 50);
    });
    list.numItems = 100;
    expect(list.children.map((r) => [r.text, r.y])).toEqual([['0', 0], ['1', 50], ['2', 160]]);
    list.scrollToView(60, false, true);
    // Indices outside 0 to 99 are ignored, so row 60 must still be at the top edge afterwards.
    for (const missing of [-1, 100]) list.scrollToView(missing, false, true);
    const at = list.children.find((r) => r.text === '60')!;
    expect(at.localToLocal(list).y).toBe(0);
    // Moves up by 1200 in small steps, from row 60 into rows that the jump skipped, so that rows
    // are added above those in view.
    for (let i = 0; i < 40; i++) list.scroll!.posY -= 30;
    const seen = list.children;
    for (let i = 1; i < seen.length; i++) expect(seen[i]!.y).toBe(seen[i - 1]!.y + seen[i - 1]!.height);
  });

  it('scrolls smoothly to its last row and stops exactly there, even if rows become shorter when filled', () => {
    const list = open();
    list.setVirtual();
    // Twelve rows are 600 high by design but only 240 once filled, so the end of the list can
    // shift while the animation is heading for it.
    list.setItemRenderer(null, (_, r: UIButton) => r.setSize(200, 20));
    for (const count of [12, 15, 40]) {
      list.numItems = count;
      list.scrollToView(count - 1, true);
      passTime(500);
      expect(list.scroll!.posY).toBe(list.scroll!.maxY);
    }
    const last = list.children.at(-1)!;
    // The bottom edge of the last row must meet the bottom of the 200 high view, with no empty
    // space below it.
    expect(last.y + last.height - list.scroll!.posY).toBe(200);
  });

  it('scrolls with the finger, glides on and raises an event when it stops; neither the swipe nor a tap that stops it clicks a row', () => {
    const list = long(1000);
    const taps = vi.fn();
    const stops = vi.fn();
    list.onClickItem(null, taps);
    list.scroll!.onScrollEnd(null, stops);
    const { input } = stage;
    // With the real clock, a busy machine would move the finger too slowly to make the list glide on.
    let now = 0;
    const clock = vi.spyOn(performance, 'now').mockImplementation(() => (now += 5));
    input.handlePointer('down', 100, 150);
    for (let y = 150; y > 50; y -= 20) input.handlePointer('move', 100, y);
    input.handlePointer('up', 100, 50);
    clock.mockRestore();
    const { posY } = list.scroll!;
    expect(posY).toBeGreaterThan(50);
    // The list is still gliding after the finger has left, so the end event is not due yet.
    expect(stops).not.toHaveBeenCalled();
    passTime(4000);
    expect(list.scroll!.posY).toBeGreaterThan(posY);
    expect(stops).toHaveBeenCalledOnce();
    list.scrollToView(900, true);
    passTime(20);
    // This tap lands during the animated scroll to row 900 and may only stop it. `taps` was never
    // reset, so the check after it covers the earlier swipe too.
    input.tap(100, 100);
    expect(taps).not.toHaveBeenCalled();
    const stopped = list.scroll!.posY;
    input.handleWheel(100, 100, 100);
    expect(list.scroll!.posY).toBeGreaterThan(stopped);
    input.tap(100, 100);
    // The event's data is the tapped row. Its text is the item index written by `fill`, which must
    // agree with the index worked out from its place among the children.
    const tapped = taps.mock.calls[0]![0].data as UIObject;
    expect(list.childIndexToItemIndex(list.getChildIndex(tapped))).toBe(Number(tapped.text));
    list.parent!.dispose();
  });

  it('glides equally far whether pointer events reach the page evenly or unevenly', () => {
    // With `late` at 9 the clock reads 1000, 1019, 1020, 1039, 1040, 1059, while the events' own
    // time stamps stay 10 apart in both runs. Equal distances therefore mean that the glide
    // depends on `timeStamp`.
    const [even, uneven] = [0, 9].map((late) => {
      const list = long(1000), clock = vi.spyOn(performance, 'now');
      ['down', 'move', 'move', 'move', 'move', 'up'].forEach((kind, i) => {
        const timeStamp = 1000 + i * 10;
        clock.mockReturnValue(timeStamp + (i % 2) * late);
        stage.input.handlePointer(kind as 'move', 100, 190 - Math.min(i, 4) * 20, { native: { isPrimary: true, timeStamp } as PointerEvent });
      });
      clock.mockRestore();
      passTime(4000);
      const { posY } = list.scroll!;
      list.parent!.dispose();
      return posY;
    });
    expect(uneven).toBe(even);
  });

  it('returns to its end after being pulled beyond it, even if a tap interrupts the return', () => {
    const list = long(10), { input } = stage;
    // Ten rows are 500 high, so the end lies at 300, and dragging upwards from there pulls the
    // list beyond it.
    list.scroll!.scrollToBottom();
    input.handlePointer('down', 100, 190);
    for (let y = 190; y > 10; y -= 20) input.handlePointer('move', 100, y);
    input.handlePointer('up', 100, 10);
    passTime(20);
    expect(list.scroll!.posY).toBeGreaterThan(list.scroll!.maxY);
    input.tap(100, 100);
    passTime(1000);
    expect(list.scroll!.posY).toBe(list.scroll!.maxY);
    list.parent!.dispose();
  });
});

describe('a short list', () => {
  it('arranges its rows without scrolling, and reuses removed rows', () => {
    const list = open({ layout: 'flowX', gapX: 5, gapY: 5 });
    list.setSize(420, 120);
    list.setItemRenderer(null, fill);
    list.numItems = 4;
    // A list that is not virtual puts its layout off, so it is brought up to date before the
    // positions are read.
    list.flushLayout();
    // Two rows and a gap take 405 of the 420, and a third would need 610, so row 2 starts a new
    // line at 50 + 5 = 55.
    expect(list.children.map((r) => [r.x, r.y])).toEqual([[0, 0], [205, 0], [0, 55], [205, 55]]);
    // Reads `scrollPane` because the `scroll` getter would create the pane.
    expect(list.scrollPane).toBeNull();
    const first = list.getChildAt(0);
    list.removeChildrenToPool();
    expect([1, 2, 3, 4].map(() => list.addItemFromPool()).includes(first)).toBe(true);
    list.resizeToFit(2);
    expect(list.height).toBe(50);
  });

  // In `multiTap` the second tap on row 0 takes it out of the selection again, which leaves only
  // row 2.
  it.each([
    ['single', [2], [2]],
    ['multiTap', [0, 2, 0], [2]],
    ['none', [1], []],
  ] as const)('selects the tapped rows as its selection mode allows: %s', (select, taps, chosen) => {
    const list = open({ select });
    list.numItems = 3;
    for (const i of taps) list.getChildAt(i)!.click();
    expect(list.getSelection()).toEqual(chosen);
    // In mode `none` the list leaves the rows' own click behaviour on, so their state is not
    // compared. The cast is needed because the literal types of `chosen` would not accept any
    // number in `includes`.
    if (select !== 'none') expect(list.children.map((r) => (r as UIButton).selected)).toEqual([0, 1, 2].map((i) => (chosen as readonly number[]).includes(i)));
  });

  it('raises no click event for a selection made by code, and keeps a controller in sync with it', () => {
    const list = open({ controller: 'tab' });
    list.numItems = 3;
    const taps = vi.fn();
    list.onClickItem(null, taps);
    const tab = list.parent!.getController('tab')!;
    tab.setSelectedPage('c');
    expect(list.selectedIndex).toBe(2);
    list.selectedIndex = 1;
    expect([tab.selectedPage, taps.mock.calls.length]).toEqual(['b', 0]);
    // The click starts at a component inside row 0, so the list has to climb from the target to
    // its own child to find the row.
    (list.getChildAt(0) as UIComponent).getChild('more')!.click();
    expect([tab.selectedPage, taps.mock.calls.length]).toEqual(['a', 1]);
  });
});
