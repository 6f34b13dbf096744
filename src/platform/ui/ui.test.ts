/*
 * Checks the UI from outside: the tests describe small packages as data, create objects from them,
 * and drive these with simulated pointer input, simulated time and direct calls. All tests share
 * one stage and one `uiRoot`, so an object left on the root can still be there in later tests, and
 * several tests dispose of theirs for that reason. Tests that depend on the moment of a tap
 * replace `performance.now` and restore it at the end. Settings such as `multiTouch` are put back
 * as well.
 */
import { beforeAll, describe, expect, it, vi } from 'vitest';
import { passTime } from '../stage/frame.ts';
import { stage } from '../stage/stage.ts';
import { getTimerCount } from '../timer.ts';
import { getTweenCount } from '../tween.ts';
import { child, addTestPackage, createTextData } from './fixture.ts';
import { bindComponent, getObjectCount, UIButton, UIComponent, type UIComboBox, uiConfig, UIImage, UIList, UIPackage, UIProgressBar, uiRoot, UIText } from './index.ts';

// Vitest runs the bodies of the `describe` blocks while it collects the tests, before this hook.
// Packages added directly in those bodies are therefore registered before the stage is
// initialised, and objects are created only inside the tests.
beforeAll(() => stage.initHeadless());

/**
 * Creates an object from a package and puts it on the root. `T` is only a cast, so a wrong type
 * shows up when a member is used. The object stays on the root until the test disposes of it.
 */
function make<T extends UIComponent = UIComponent>(pkg: string, name: string): T {
  return uiRoot.addChild(UIPackage.createObject(pkg, name) as T);
}

/**
 * A button definition that the packages below reuse, partly with additions. Its title "ok" is
 * expected by the test of component classes.
 */
const BUTTON = {
  size: [100, 60] as [number, number], kind: 'button' as const,
  controllers: [{ name: 'button', pages: ['up', 'down', 'disabled'] }],
  children: [
    child('image', 'bg', { src: 'panel', size: [100, 60], pins: [{ side: 'width' }, { side: 'height' }] }),
    child('text', 'title', { text: createTextData('ok') }),
  ],
};

describe('the pages of a controller', () => {
  // "both" has two conditions, one for each controller. "word" and "glide" have values for page b
  // only, so on the other pages their original values apply.
  const pkg = addTestPackage({
    box: {
      size: [200, 100],
      controllers: [{ name: 'state', pages: ['a', 'b', 'c'] }, { name: 'vip', pages: ['0', '1'] }],
      children: [
        child('image', 'both', { src: 'red', gears: [{ controller: 'state', show: ['b', 'c'] }, { controller: 'vip', show: ['1'] }] }),
        child('text', 'word', { text: createTextData('plain'), gears: [{ controller: 'state', set: { x: { b: 50 }, text: { b: 'B' }, color: { b: '#ff0000' } } }] }),
        child('image', 'glide', { src: 'red', gears: [{ controller: 'state', set: { x: { b: 100 } }, tween: 0.2 }] }),
      ],
    },
  });

  it('raise the change event when assigned, but not when set by a method, unchanged or missing', () => {
    const c = make(pkg, 'box').getController('state')!;
    const listener = vi.fn();
    c.onChange(null, listener);
    // The two methods turn the page to b and then to c, silently.
    c.setSelectedPage('b');
    c.setSelectedIndex(2);
    expect(listener).not.toHaveBeenCalled();
    // Page c has index 2 already, so this assignment changes nothing. The next two name a page
    // that doesn't exist and leave c selected, which is why `previousPage` is "c" at the end.
    c.selectedIndex = 2;
    c.selectedIndex = 9;
    c.selectedPage = 'nowhere';
    expect(listener).not.toHaveBeenCalled();
    c.selectedPage = 'a';
    expect(listener).toHaveBeenCalledOnce();
    expect([c.selectedIndex, c.previousPage]).toEqual([0, 'c']);
  });

  it('move, recolour and hide children, and keep a text set by code for the page it was set on', () => {
    const box = make(pkg, 'box');
    const state = box.getController('state')!;
    const word = box.getChild('word') as UIText;
    const both = box.getChild('both')!;
    // On page a neither condition of "both" is met.
    expect([both.display.visible, (both as UIImage).src]).toEqual([false, `ui://${pkg}/red`]);
    state.setSelectedPage('b');
    // Page b meets the first condition, but "vip" is still on page 0, so the image stays hidden
    // until the next step.
    expect([word.x, word.text, word.color, both.display.visible]).toEqual([50, 'B', '#ff0000', false]);
    box.getController('vip')!.setSelectedPage('1');
    expect(both.display.visible).toBe(true);
    // This text is assigned while page b is shown, so it replaces "B" for that page only. Page a
    // still brings back "plain", and the return to b shows "mine".
    word.text = 'mine';
    state.setSelectedPage('a');
    expect([word.x, word.text, word.color]).toEqual([0, 'plain', '#000000']);
    state.setSelectedPage('b');
    expect(word.text).toBe('mine');
    const glide = box.getChild('glide')!;
    // The tween takes 0.2 seconds. After 100 ms the image must be on its way, and after 200 ms
    // more it must have arrived.
    passTime(100);
    expect(glide.x).toBeGreaterThan(0);
    expect(glide.x).toBeLessThan(100);
    passTime(200);
    expect(glide.x).toBe(100);
    // Leaves the page and returns to it at once, as a window does that shows its page again.
    for (const page of ['a', 'b']) state.setSelectedPage(page);
    // Waits longer than the tween lasts. A tween back to 0, begun on leaving the page, mustn't win
    // over the one that leads to 100.
    passTime(300);
    expect(glide.x).toBe(100);
  });

  // The objects without a name are told apart by their `data`, which appears as `customData`. The
  // inner `pkg` hides the one of the block.
  it("create unnamed children when first shown: once, in their order, with the parent's current size", () => {
    const gears = [{ controller: 'state', show: ['b', 'c'] }];
    const pkg = addTestPackage({
      turner: { size: [9, 9], children: [] },
      box: {
        size: [100, 100], controllers: [{ name: 'state', pages: ['a', 'b', 'c'] }],
        children: [
          child('image', '', { data: 'ground', gears, pins: [{ side: 'width' }] }),
          child('text', 'word', { data: 'word' }),
          child('component', '', { data: 'turner', src: 'turner', gears }),
          child('image', '', { data: 'top', gears }),
        ],
      },
    });
    // Must be bound before the box is made. When the turner is added, it turns its parent to page
    // c while the parent is still busy turning to b. The other objects also belong to c, so each
    // must appear exactly once in spite of the nested change.
    bindComponent(`ui://${pkg}/turner`, class extends UIComponent {
      override setup_afterAdd() {
        this.parent!.getController('state')!.setPage('c');
      }
    });
    const box = make(pkg, 'box'), seen = () => box.children.map(({ customData }) => customData);
    // Widened while only "word" exists. The ground is created later and must still come out 150
    // wide, because its width is pinned to the parent.
    box.width = 150;
    expect(seen()).toEqual(['word']);
    box.getController('state')!.setPage('b');
    // "ground" has to be placed before "word", which has existed all along, so appending new
    // children at the end wouldn't be enough.
    expect([seen(), box.children[0]!.width]).toEqual([['ground', 'word', 'turner', 'top'], 150]);
  });
});

describe('buttons', () => {
  // Page z has no tab in the package; the test of the tabs adds one by code.
  const pkg = addTestPackage({
    plain: BUTTON, check: { ...BUTTON, button: { mode: 'check' } }, radio: { ...BUTTON, button: { mode: 'radio' } },
    tabs: {
      size: [300, 60], controllers: [{ name: 'tab', pages: ['x', 'y', 'z'] }],
      children: ['x', 'y'].map((page, i) => child('component', page, { src: 'radio', xy: [i * 100, 0], size: [100, 60], selects: { controller: 'tab', page } })),
    },
  });

  it('a tap and click() do the same, even on a gray button; an untouchable button ignores taps', () => {
    const b = make<UIButton>(pkg, 'check');
    // The button covers 50 to 150 across and 300 to 360 down, so the taps at (100, 330) hit its
    // middle.
    b.setXY(50, 300);
    const listener = vi.fn();
    // The extra argument comes first in the listener's arguments, as the check for 7 shows.
    b.onClick(null, listener, [7]);
    b.grayed = true;
    stage.input.tap(100, 330);
    expect(listener).toHaveBeenCalledTimes(1);
    expect(listener.mock.calls[0]![0]).toBe(7);
    expect(b.selected).toBe(true);
    // The button is in check mode: the tap has selected it, and this call deselects it again.
    b.click();
    expect(b.selected).toBe(false);
    // From here on a click still reaches the listener but leaves `selected` as it is. This is the
    // third call counted.
    b.changeStateOnClick = false;
    b.click();
    expect([b.selected, listener.mock.calls.length]).toEqual([false, 3]);
    // The stage reports the root's display object for a touchable point, not the button itself.
    // Once the button is untouchable, the same point hits nothing.
    expect(stage.input.hit(100, 330)).toBe(uiRoot.display);
    b.touchable = false;
    expect(stage.input.hit(100, 330)).toBeNull();
    stage.input.tap(100, 330);
    expect(listener).toHaveBeenCalledTimes(3);
    b.dispose();
  });

  // Base of the simulated clock for the tests in this block. Each use moves it on by 10 seconds,
  // so taps from earlier tests are long past and can't influence the current one.
  let time = 0;
  // All times are milliseconds after the first tap: the question opens at `comesAfter`, the second
  // finger falls at `tapAfter`, and the page gets to handle it at `handledAfter`. `aside` shifts
  // the second tap to the right. An empty expectation means that the second tap hits nothing.
  it.each([
    ['misses a question that the first has opened', { tapAfter: 150 }, ''],
    ['misses it too if a busy page handles the tap late', { tapAfter: 150, handledAfter: 600 }, ''],
    ['hits the question if there was time to see it', { tapAfter: 350 }, 'question'],
    ['hits the question if it falls elsewhere', { tapAfter: 150, aside: 60 }, 'question'],
    ['misses a question that has only just opened, long after the first', { comesAfter: 900, tapAfter: 1000 }, ''],
    ['hits the same button again if nothing has opened', { comesAfter: Infinity, tapAfter: 100 }, 'button'],
  ])("of two taps, the second %s", (_, { comesAfter = 0, tapAfter, handledAfter = tapAfter, aside = 0 }: { comesAfter?: number; tapAfter: number; handledAfter?: number; aside?: number }, expected) => {
    const clock = vi.spyOn(performance, 'now').mockReturnValue(time), events: string[] = [];
    // Adds an area of 300 by 300 that records its name when tapped. The question lies over the
    // button, so a second tap that counts goes to the question.
    const cover = (name: string) => {
      const part = uiRoot.addChild(new UIComponent());
      part.setSize(300, 300);
      part.onClick(null, () => events.push(name));
      return part;
    };
    const button = cover('button'), start = (time += 10_000);
    clock.mockReturnValue(start);
    stage.input.tap(100, 100);
    // The clock has to show the moment of opening while the question is created. With `comesAfter`
    // at Infinity it stops at the second tap, and no question is created.
    clock.mockReturnValue(start + Math.min(comesAfter, tapAfter));
    const question = comesAfter < tapAfter ? cover('question') : null;
    clock.mockReturnValue(start + handledAfter);
    // The event carries the time at which the finger fell, while the clock already shows when it
    // is handled. In the second case these are 150 and 600: judged by the clock there was time to
    // see the question, judged by the finger there wasn't.
    for (const kind of ['down', 'up'] as const) stage.input.handlePointer(kind, 100 + aside, 100, { native: { isPrimary: true, timeStamp: start + tapAfter } as PointerEvent });
    // The filter removes an empty expectation, which leaves just the first tap.
    expect(events).toEqual(['button', expected].filter(Boolean));
    for (const part of [button, question]) part?.dispose();
    clock.mockRestore();
  });
  it("a finger that slides just past a button's edge still taps it, one that slides further does not", () => {
    const button = uiRoot.addChild(new UIButton()), listener = vi.fn();
    button.setSize(300, 300);
    button.onClick(null, listener);
    // The button ends at 300 and each press is at 298. Lifting at 302 is a move of 4, so the
    // position of the press counts and the tap is valid. Lifting at 320 is a move of 22, so the
    // real position counts, and that is outside. The numbers below are running totals.
    const taps = [302, 302, 320].map((x) => {
      stage.input.handlePointer('down', 298, 100);
      for (const kind of ['move', 'up'] as const) stage.input.handlePointer(kind, x, 100);
      return listener.mock.calls.length;
    });
    expect(taps).toEqual([1, 2, 2]);
    button.dispose();
  });
  it('a touch cancelled by the system never becomes a click, not even at the next tap elsewhere', () => {
    const button = uiRoot.addChild(new UIButton()), events: string[] = [];
    button.setSize(300, 300);
    for (const type of ['down', 'out', 'up', 'click'] as const) button.on(type, events, () => events.push(type));
    // Cancelling first takes the hover away, which gives "out", and then tells the pressed button
    // "up". No tap target is kept.
    for (const kind of ['down', 'cancel'] as const) stage.input.handlePointer(kind, 200, 200);
    // This tap lies outside the button. It makes the stage raise another click, which would reach
    // the button if the cancelled press had left a target behind.
    stage.input.tap(-9, -9);
    expect(events).toEqual(['down', 'out', 'up']);
    button.dispose();
  });
  it("a long press shows the tooltip and doesn't click; a short one clicks, even if the page is slow", () => {
    const pkg = addTestPackage({ tip: { size: [80, 40], kind: 'label', children: [child('text', 'title', { text: createTextData('') })] } });
    // The tooltip component is a global setting. It is kept here and put back at the end.
    const button = uiRoot.addChild(new UIButton()), events: string[] = [], before = uiConfig.tooltipsComponent;
    uiConfig.tooltipsComponent = `ui://${pkg}/tip`;
    button.setSize(300, 300);
    button.tooltipText = 'a pet';
    button.onClick(null, () => events.push('tap'));
    const clock = vi.spyOn(performance, 'now');
    // `ms` is how long the finger is down by the clock, `passed` is how much time the timers get.
    // In the second round the timers run for 600 ms and the tooltip appears, but the press took
    // only 300 ms and must still count as a tap.
    for (const [ms, passed] of [[300, 300], [300, 600], [600, 600]] as const) {
      clock.mockReturnValue((time += 10_000));
      stage.input.handlePointer('down', 200, 200);
      passTime(passed);
      // The tooltip is the last child of the root while it is shown. Otherwise that is the button,
      // whose text is empty, hence the first entry.
      events.push(uiRoot.children.at(-1)!.text);
      clock.mockReturnValue(time + ms);
      for (const kind of ['up', 'out'] as const) stage.input.handlePointer(kind, 200, 200);
    }
    // Rounds one and two each give a text and a tap. Round three gives only the text, because the
    // finger was held to read it.
    expect(events).toEqual(['', 'tap', 'a pet', 'tap', 'a pet']);
    // The button is last again, so the tooltip has left the root after the release.
    expect(uiRoot.children.at(-1)).toBe(button);
    clock.mockRestore();
    button.dispose();
    uiConfig.tooltipsComponent = before;
  });
  it('while one finger is down, the pointer position ignores a second finger', () => {
    stage.multiTouch = true;
    const panel = uiRoot.addChild(new UIComponent());
    panel.setSize(640, 900);
    panel.on('down', null, () => {});
    stage.input.handlePointer('down', 100, 100);
    // `Touch` follows the finger that pressed first and returns early for another id, before it
    // stores the position.
    for (const kind of ['down', 'move'] as const) stage.input.handlePointer(kind, 500, 500, { id: 2 });
    expect(uiRoot.pointer).toEqual({ x: 100, y: 100 });
    // Both fingers are lifted before `multiTouch` is switched off, so that no press is left over.
    for (const id of [1, 2]) stage.input.handlePointer('up', 100, 100, { id });
    stage.multiTouch = false;
    panel.dispose();
  });
  it('a briefly blocked button ignores taps made in that time, even if a slow page gets them later', () => {
    const button = uiRoot.addChild(new UIButton()), start = (time += 10_000), clock = vi.spyOn(performance, 'now').mockReturnValue(start), listener = vi.fn();
    button.setSize(300, 300);
    button.onClick(null, listener);
    // Blocks the button from the current clock time on. The clock then jumps to 600 ms later, when
    // the block is over, and only the time stamps tell which tap was made during it.
    uiRoot.ignoreTapsOn(button);
    clock.mockReturnValue(start + 600);
    const taps = [200, 400].map((after) => {
      // The finger lifts at 302, just beside the button, so the tap counts where it was pressed.
      // The block has to recognise the button from that position as well.
      for (const [kind, x] of [['down', 298], ['up', 302]] as const) stage.input.handlePointer(kind, x, 100, { native: { isPrimary: true, timeStamp: start + after } as PointerEvent });
      return listener.mock.calls.length;
    });
    // The tap made after 200 ms is ignored and the one after 400 ms counts, although both are
    // handled at 600 ms.
    expect(taps).toEqual([0, 1]);
    button.dispose();
    clock.mockRestore();
  });

  it('a drop-down list shows the selected value, and raises a change event only when the player selects', () => {
    const pkg = addTestPackage({
      row: BUTTON,
      drop: { size: [100, 120], children: [child('list', 'list', { size: [100, 120], list: { item: 'row', layout: 'column' } })] },
      by: { ...BUTTON, kind: 'combo', combo: { dropdown: 'drop', items: ['stars', 'level'], values: ['s', 'l'] } },
    });
    const by = make<UIComboBox>(pkg, 'by'), listener = vi.fn();
    by.on('change', null, listener);
    // Setting the value by code must show the matching item, "level" for "l", without an event.
    // The state is stored in `seen` before the list is opened.
    by.value = 'l';
    const seen = [by.title, listener.mock.calls.length];
    // The click opens the list, and the next line picks its first row, "stars". Afterwards the
    // list must be off the stage, and the single event must carry the value "s", not the label.
    by.click();
    (by.dropdown!.getChild('list') as UIList).children[0].click();
    expect([seen, by.title, by.dropdown!.isOnStage, listener.mock.calls.map(([{ data }]) => data)]).toEqual([['level', 0], 'stars', false, ['s']]);
  });

  it("tabs follow their controller's page; tapping one turns the page and raises the change event once", () => {
    const tabs = make(pkg, 'tabs');
    const [x, y] = tabs.children as UIButton[];
    const tab = tabs.getController('tab')!;
    const listener = vi.fn();
    tab.onChange(null, listener);
    expect([x!.selected, y!.selected]).toEqual([true, false]);
    // The tabs follow a page set by code, and as with every use of this method the listener stays
    // silent.
    tab.setSelectedPage('y');
    expect([x!.selected, y!.selected, listener.mock.calls.length]).toEqual([false, true, 0]);
    // The second click hits the tab that is already selected. It must neither deselect it nor
    // raise another event.
    x!.click();
    x!.click();
    expect([tab.selectedPage, y!.selected, listener.mock.calls.length]).toEqual(['x', false, 1]);
    // A tab made by code gets its page and controller through properties instead of the package.
    // Clicking it must also deselect x.
    const z = UIPackage.createObject(pkg, 'radio') as UIButton;
    z.relatedPage = 'z';
    z.relatedController = tab;
    tabs.addChild(z).click();
    expect([tab.selectedPage, x!.selected]).toEqual(['z', false]);
  });
});

describe('component classes', () => {
  it('are looked up when an object is created; its children exist before its name and parent are set', () => {
    const pkg = addTestPackage({ inner: BUTTON, outer: { size: [100, 100], children: [child('component', 'btn_a', { src: 'inner' })] } });
    const steps: string[] = [];
    class Old extends UIButton {}
    class Inner extends UIButton {
      override constructFromXML() {
        super.constructFromXML();
        // The title is readable only after the call of `super`, which builds the children from the
        // package.
        steps.push(`built with ${this.title}`);
      }
      override setup_afterAdd() {
        steps.push(`${this.name} in ${this.parent?.constructor.name}`);
      }
    }
    class Outer extends UIComponent {
      override constructFromXML() {
        // Rebinds the inner component just before the children are built. If classes were fixed
        // any earlier, for example when the outer object was requested, the child would still be
        // an `Old`.
        bindComponent(`ui://${pkg}/inner`, Inner);
        super.constructFromXML();
      }
    }
    bindComponent(`ui://${pkg}/inner`, Old);
    bindComponent(`ui://${pkg}/outer`, Outer);
    expect(make(pkg, 'outer').getChild('btn_a')).toBeInstanceOf(Inner);
    // The order matters: the first entry is made when the inner object has its own children, the
    // second when it has its name and its parent.
    expect(steps).toEqual(['built with ok', 'btn_a in Outer']);
  });
});

describe('geometry', () => {
  it('pinned edges follow a resize, rows close gaps, and points convert under pivot, scale and scrolling', () => {
    const pkg = addTestPackage({
      box: {
        size: [200, 100], overflow: 'scrollY',
        children: [
          child('image', 'bg', { src: 'panel', size: [200, 100], pins: [{ side: 'width' }] }),
          child('image', 'corner', { src: 'red', xy: [180, 0], size: [20, 20], pins: [{ side: 'right' }] }),
          child('group', 'row', { layout: { kind: 'row', gap: 10 }, xy: [0, 50] }),
          child('image', 'a', { src: 'red', size: [20, 20], xy: [0, 50], group: 'row' }),
          child('image', 'b', { src: 'red', size: [20, 20], xy: [30, 50], group: 'row' }),
          child('image', 'c', { src: 'red', size: [20, 20], xy: [60, 50], group: 'row' }),
          child('graph', 'low', { xy: [0, 290], size: [10, 10] }),
        ],
      },
    });
    const box = make(pkg, 'box');
    box.setSize(260, 100);
    // The box grows by 60, so the background goes from 200 to 260 and the corner from 180 to 240.
    expect([box.getChild('bg')!.width, box.getChild('corner')!.x]).toEqual([260, 240]);
    box.getChild('b')!.visible = false;
    // The row is 20 wide per image with a gap of 10. Without b, c moves from 60 to 30.
    expect(box.getChild('c')!.x).toBe(30);
    box.setXY(100, 100);
    box.setPivot(0.5, 0.5, true);
    box.setScale(2, 2);
    // With the pivot as anchor, (100, 100) is the centre of the box. At scale 2 its left edge is
    // at 100 - 130 * 2 = -160 and its top at 100 - 50 * 2 = 0.
    expect(box.localToStage(0, 0)).toEqual({ x: -160, y: 0 });
    // The lowest child ends at 300 and the view is 100 high, so there are 200 to scroll, and 50 is
    // a quarter of that. Image a lies at y 50 and thus moves exactly to the top of the box.
    box.scroll!.posY = 50;
    expect(box.getChild('a')!.localToStage(0, 0)).toEqual({ x: -160, y: 0 });
    expect(box.scroll!.fractionY).toBeCloseTo(0.25);
    // The box's own coordinates aren't shifted by its scrolling; only its children are.
    expect(box.stageToLocal(-160, 0)).toEqual({ x: 0, y: 0 });
  });
});

describe('a virtual list', () => {
  it('shows the next records even if a row of the last ones has thrown', () => {
    const pkg = addTestPackage({ row: BUTTON, box: { size: [100, 300], children: [child('list', 'list', { size: [100, 300], list: { item: 'row', layout: 'column' } })] } });
    const list = make(pkg, 'box').getChild('list') as UIList<UIButton>;
    list.setVirtual();
    // The second record is null, so calling `trim` on it throws in the middle of filling, after
    // the first row is done. The exclamation mark only satisfies the type check.
    expect(() => list.fill(['a', null], (row, record) => (row.title = record!.trim()))).toThrow();
    // The failed call mustn't leave the list in a state in which it skips the new records or keeps
    // the old rows.
    list.fill(['b', 'c'], (row, record) => (row.title = record));
    expect(list.children.map((row) => row.title)).toEqual(['b', 'c']);
  });
});

describe('a progress bar', () => {
  it('draws -1 empty and more than the maximum full', () => {
    const pkg = addTestPackage({ bar: { size: [100, 10], kind: 'progress', progress: { title: 'value/max', max: 50 }, children: [child('image', 'bar', { src: 'panel', size: [100, 10] }), child('text', 'title', { text: createTextData('') })] } });
    const bar = make<UIProgressBar>(pkg, 'bar');
    // Gives the width of the bar, or false if it is hidden.
    const look = () => [bar.getChild('bar')!.display.visible && bar.getChild('bar')!.width, bar.title];
    bar.value = 25;
    // 25 of 50 fills half of the 100 pixels.
    expect(look()).toEqual([50, '25/50']);
    bar.value = -1;
    // An empty bar is hidden instead of drawn with width 0, and the title shows 0 instead of -1.
    expect(look()).toEqual([false, '0/50']);
    bar.value = 80;
    // The drawn width stops at the full 100, but the title keeps the real value.
    expect(look()).toEqual([100, '80/50']);
  });
  it('shows each whole percentage exactly', () => {
    const pkg = addTestPackage({ bar: { size: [100, 10], kind: 'progress', children: [child('text', 'title', { text: createTextData('') })] } });
    const bar = make<UIProgressBar>(pkg, 'bar'), values = Array.from({ length: 101 }, (_, i) => i);
    // Covers 0 to 100, because fractions can fall just short: 29 / 100 * 100 gives
    // 28.999999999999996, and rounding down would show 28%. `Object.assign` runs the setter and
    // returns the bar, so the title is read after each change.
    expect(values.map((value) => Object.assign(bar, { value }).title)).toEqual(values.map((value) => `${value}%`));
  });
});

describe('disposing of a component', () => {
  it('leaves no objects, timers, tweens or listeners behind', () => {
    // The parts are chosen to keep something running: a tween of one second, a clip, a list with
    // rows, a text with a variable, and a transition that starts by itself and repeats forever.
    const pkg = addTestPackage({
      row: BUTTON,
      box: {
        size: [200, 100], controllers: [{ name: 's', pages: ['a', 'b'] }],
        children: [
          child('image', 'move', { src: 'red', gears: [{ controller: 's', set: { x: { b: 90 } }, tween: 1 }] }),
          child('clip', 'clip', { src: 'run' }), child('loader', 'icon', { src: 'blue' }),
          child('list', 'list', { list: { item: 'row', layout: 'column', rows: [{}, {}, {}] } }),
          child('text', 'word', { text: createTextData('{n=1}') }),
        ],
        transitions: { spin: { auto: true, times: -1, steps: [{ target: 'move', at: 0, for: 1, set: { rotation: 360 } }] } },
      },
    }, { clips: { run: { frames: ['red', 'blue'], interval: 50 } } });
    // Lets short timers and tweens of earlier tests run out, since their end would otherwise
    // change the counts during this test.
    passTime(300);
    const counts = () => [getObjectCount(), getTimerCount(), getTweenCount(), stage.listenerCount];
    const before = counts();
    const box = make(pkg, 'box');
    // Starts the tween of one second, which is still under way when the box is disposed of.
    box.getController('s')!.setSelectedIndex(1);
    (box.getChild('word') as UIText).setVar('n', 5);
    // Two of the three rows leave the list. They have to be gone as well after `dispose`, or the
    // object count won't match.
    (box.getChild('list') as UIList).numItems = 1;
    passTime(100);
    // Proves that something was running. Without these two checks the comparison at the end could
    // pass with a box that does nothing.
    expect(getTimerCount()).toBeGreaterThan(before[1]!);
    expect((box.getChild('move') as UIImage).rotation).toBeGreaterThan(0);
    box.dispose();
    // Gives work that was already scheduled the chance to run before the second count.
    passTime(50);
    expect(counts()).toEqual(before);
  });

  it('makes later calls to it and its parts harmless', () => {
    const kinds = addTestPackage({
      row: BUTTON, bar: { size: [100, 10], kind: 'progress', children: [child('image', 'bar', { src: 'panel' })] },
      box: {
        size: [200, 100], controllers: [{ name: 's', pages: ['a', 'b'] }], overflow: 'scroll',
        children: [
          child('image', 'image', { src: 'red', gears: [{ controller: 's', set: { x: { b: 9 } } }] }), child('image', 'fill', { src: 'red', image: { fill: { method: 'radial', amount: 1 } } }),
          child('text', 'text', { text: createTextData('a') }), child('rich', 'rich', { text: createTextData('a') }), child('input', 'input', { text: createTextData('a') }),
          child('loader', 'loader'), child('graph', 'graph', { graph: { shape: 'rect' } }), child('clip', 'clip', { src: 'run' }),
          child('list', 'list', { list: { item: 'row', layout: 'column' } }), child('component', 'button', { src: 'row' }), child('component', 'bar', { src: 'bar' }),
        ],
        transitions: { go: { steps: [{ target: 'image', at: 0, for: 1, set: { x: 5 } }] } },
      },
    }, { clips: { run: { frames: ['red', 'blue'], interval: 50 } } });
    const box = make(kinds, 'box');
    // Everything that is used later is fetched before `dispose`, because the test is about
    // references that other code still holds.
    const parts = [box, ...box.children];
    const list = box.getChild('list') as UIList;
    const controller = box.getController('s')!;
    const go = box.getTransition('go')!;
    const pane = box.scroll!;
    box.dispose();
    // Counted after `dispose`: the late calls mustn't create new objects.
    const left = getObjectCount();
    const late: Record<string, unknown> = {
      x: 3, width: 7, scaleX: 2, rotation: 5, alpha: 0.5, visible: false, grayed: true, touchable: false, text: 'b', title: 'c', icon: `ui://${kinds}/blue`, src: `ui://${kinds}/blue`,
      url: `ui://${kinds}/red`, color: '#ff0000', fontSize: 9, frame: 1, playing: true, fillAmount: 0.4, value: 5, selected: true, numItems: 3, selectedIndex: 1,
    };
    for (const o of parts) {
      // Each kind of object has only some of these properties. The `in` check also finds setters
      // inherited from the class, and it keeps the loop from adding plain fields to the others.
      for (const name in late) if (name in o) (o as unknown as Record<string, unknown>)[name] = late[name];
      o.setPivot(0.5, 0.5, true);
      o.center();
      o.makeFullScreen();
      o.localToStage(1, 1);
      o.click();
      o.removeFromParent();
      // This is the second `dispose` for each of the parts and must be harmless too.
      o.dispose();
    }
    (parts.find((o) => o.name === 'text') as UIText).setVar('a', 1).flushVars();
    // Would normally bring a new row into the list, so it is the call most likely to raise the
    // object count.
    list.addItemFromPool();
    list.scrollToView(2);
    controller.selectedPage = 'b';
    // `play` returns early when its owner is disposed of, so no frame loop starts.
    go.play();
    pane.posY = 30;
    // Runs the timers, so that anything the late calls may have scheduled gets its turn before the
    // final count.
    passTime(100);
    expect(getObjectCount()).toBe(left);
  });
});
