/*
 * Adds the skin's elements to the shared table `elementCompilers`, where each tag name leads to a
 * function that turns an element and its scope into a box. Many entries only choose the name of a
 * skin part, have it resolved to an address and hand it to `component`. The others either compile
 * a container with a surface behind it, or give `createBox` a natural size and an `emit` function
 * that adds nodes once the place is known. Settings that a part understands as controller pages
 * are written to `el.attrs.pages` before `component` is called.
 */
import { buttonLooks, sizeNames } from '../../../../content/ui/parts.ts';
import { component, compileContainer, elementCompilers, readText, type ElementCompiler } from '../elements.ts';
import { addNode, createBox } from '../node.ts';
import { type Follow, readFlow, type Placement } from '../place.ts';
import { Element, SourceError } from '../xml.ts';
import { arrangeFactRows } from './fact-rows.ts';
import { addSurface, addCostList, darkLooks } from './roots.ts';

/**
 * Moves all four edges inwards, so the width shrinks by twice `x`: an inset of 18 and 10 turns 300
 * × 72 into 264 × 52. `follow`, `ox` and `oy` stay those of the outer place.
 */
const inset = (p: Placement, x: number, y: number): Placement => ({ ...p, x: p.x + x, y: p.y + y, w: p.w - 2 * x, h: p.h - 2 * y });

/** Returns a compiler for an element that shows the skin part with this name. */
const createPartCompiler = (name: string, wide = false): ElementCompiler => (el, scope) => component(el, scope, scope.build.resolveAddress(name, el), { wide });

/**
 * Uses a ready-made skin button where it can. Children, a look outside `buttonLooks` or
 * controllers of its own lead to an inner component instead.
 */
const button: ElementCompiler = (el, scope) => {
  // Only the sizes s, m and l are taken here; another value stays untouched in the attributes.
  const size = /^[sml]$/.test(el.attrs.size ?? '') ? el.takeChoice('size', sizeNames) : undefined;
  const own = el.attrs.look !== undefined && !(buttonLooks as readonly string[]).includes(el.attrs.look);
  // An inner component is built from children, so the plain text of a button with its own look has
  // to become a child first. `fill` keeps this title 8 pixels from each edge.
  if (own && !el.children.length && el.text) {
    el.children.push(new Element('text', { name: 'title', fill: '8', align: 'center', bold: 'true', fit: 'shrink', text: el.text }, el.line));
  }
  if (el.children.length || own || el.has('controllers')) return component(el, scope, scope.build.compileInnerComponent(el, scope, el.take('as')));
  const look = el.takeChoice('look', buttonLooks) ?? 'gold', icon = el.take('icon'), mode = el.takeChoice('mode', ['check', 'radio']);
  // The parts of the name follow a fixed order: a check button without look, size or icon becomes
  // `btn_gold_m_check`, and a small one with an icon and no mode becomes `btnicon_gold_s`.
  return component(el, scope, scope.build.resolveAddress(`${icon ? 'btnicon' : 'btn'}_${look}_${size ?? 'm'}${mode ? `_${mode}` : ''}`, el), icon ? { icon } : {});
};

/** Returns a compiler for an element that shows the elemental type that the controller `rarityId` selects, and nothing on page 0. */
function createTypeCompiler(prefix: string): ElementCompiler {
  return (el, scope) => {
    // The first page is dropped, so the gear below never lists it and the badge stays hidden
    // there.
    const pages = scope.data.controllers?.find((c) => c.name === 'rarityId')?.pages.slice(1);
    if (!pages) throw new SourceError(el.line, 'a type badge needs the component to have controllers="rarityId:19"');
    // Maps each remaining page to its own picture: page 3 with the prefix 属性 gives the address of
    // 属性_3. A page named 1 must exist, because its picture sets the size and is the initial one.
    const src = Object.fromEntries(pages.map((p) => [p, scope.build.resolveAddress(`${prefix}_${p}`, el)]));
    return createBox(el, {
      natural: () => scope.build.pictureSize(src['1']!),
      emit: (place) => addNode(el, scope, place, 'image', { src: src['1'], gears: [{ controller: 'rarityId', show: pages, set: { src } }] }),
    });
  };
}

// `Object.assign` changes the table in place, so an entry here replaces one that already has the
// same tag name.
Object.assign(elementCompilers, {
  button,
  // The icon is only looked at here, not taken; its prefix decides which of the two parts is used.
  iconbutton: (el, scope) => component(el, scope, scope.build.resolveAddress(el.attrs.icon?.startsWith('gi:') ? 'iconbtn_teal' : 'iconbtn', el)),
  close: createPartCompiler('close'),
  help: createPartCompiler('help'),
  tick: createPartCompiler('tick'),
  switch: createPartCompiler('switch'),
  slider: createPartCompiler('slider', true),
  counter: createPartCompiler('counter'),
  heading: createPartCompiler('heading', true),
  tab: createPartCompiler('tab'),
  chip: (el, scope) => {
    const item = el.take('item');
    return component(el, scope, scope.build.resolveAddress('chip', el), item ? { icon: scope.build.getItemIconAddress(item) } : {});
  },
  badge: (el, scope) => component(el, scope, scope.build.resolveAddress(el.text ? 'badge' : 'dot', el)),
  tile: (el, scope) => {
    const rarity = el.take('rarity');
    // Replaces any `pages` attribute that the source gave to this tile.
    if (rarity) el.attrs.pages = `rarity:${rarity}`;
    return component(el, scope, scope.build.resolveAddress('tile', el));
  },
  bar: (el, scope) => {
    const look = el.takeChoice('look', ['green', 'gold', 'red', 'blue']) ?? 'green', label = el.takeChoice('label', ['percent', 'value/max', 'none']);
    // `none` gives `thinbar_green`, `percent` gives `bar_green_percent`, and `value/max` or no
    // label gives `bar_green`.
    return component(el, scope, scope.build.resolveAddress(label === 'none' ? `thinbar_${look}` : `bar_${look}${label === 'percent' ? '_percent' : ''}`, el), { wide: true });
  },

  panel(el, scope) {
    const look = el.takeChoice('look', ['window', 'card', 'fact', 'inset', 'dark', 'tip', 'line', 'bubble', 'title', 'chip']) ?? 'card';
    // These are only defaults; attributes of the element win. A panel without children gets no
    // padding, whatever its look. An undefined `valign` lets `readFlow` choose: middle for a row,
    // top for a column.
    const flow = readFlow(el, el.takeChoice('flow', ['row', 'column']) ?? 'column', {
      gap: 10, align: scope.align, pad: !el.children.length ? [0, 0, 0, 0] : look === 'chip' ? [10, 2, 10, 2] : [16, 14, 16, 16],
      valign: look === 'chip' ? 'middle' : undefined,
    });
    // The scope is copied, so the darkness of this panel reaches its children but not its
    // siblings.
    return compileContainer(el, { ...scope, dark: darkLooks.has(look) }, flow, { behind: (place, inner) => addSurface(el, inner, place, look) });
  },

  facts(el, scope) {
    // Must run before the container is compiled, because it replaces the `<fact>` children with
    // rows and dividers.
    arrangeFactRows(el);
    const flow = readFlow(el, 'column', { pad: [16, 6, 16, 6], align: 'left' });
    return compileContainer(el, { ...scope, dark: false }, flow, { behind: (place, inner) => addSurface(el, inner, place, 'facts') });
  },

  divider: (el, scope) => createBox(el, {
    wide: true,
    natural: () => ({ h: 4 }),
    emit: (place) => addNode(el, scope, place, 'image', { src: scope.build.resolveAddress('divider', el) }),
  }),

  input(el, scope) {
    const plain = el.takeFlag('plain'), data = readText(el, scope), lines = el.takeNumber('lines') ?? 1;
    data.prompt = el.take('prompt');
    data.maxLength = el.takeNumber('max');
    data.password = el.takeFlag('password');
    data.restrict = el.take('restrict');
    // An explicit keyboard wins; otherwise the restriction `0-9` alone brings up the number
    // keyboard.
    data.keyboard = el.takeChoice('keyboard', ['text', 'number', 'tel', 'chat']) ?? (data.restrict === '0-9' ? 'number' : undefined);
    data.fit = 'none';
    data.valign ??= lines > 1 ? 'top' : 'middle';
    if (lines === 1) data.oneLine = true;
    return createBox(el, {
      wide: true,
      // Each further line adds 32, so three lines make 72 + 64 = 136.
      natural: () => ({ h: plain ? 40 : 72 + (lines - 1) * 32 }),
      emit(place) {
        // The frame is a node of its own, added first so that it lies behind the text. It gets the
        // same `show` as the input, or it would stay visible when the input is hidden.
        if (!plain) addNode(new Element('img', el.attrs.show ? { show: el.attrs.show } : {}, el.line), scope, place, 'image', { src: scope.build.resolveAddress('panel_input', el) });
        addNode(el, scope, plain ? place : inset(place, 18, 10), 'input', { text: data });
      },
    });
  },

  tabs(el, scope) {
    const titles = el.text.split(',').map((s) => s.trim()), names = el.take('names')?.split(',') ?? [];
    // Titles, names and controller pages belong together by position.
    const controller = el.take('controller'), pages = scope.data.controllers?.find((c) => c.name === controller)?.pages;
    if (controller && !pages) throw new SourceError(el.line, `no controller ${controller}`);
    const src = scope.build.resolveAddress('tab', el), gap = 8;
    return createBox(el, {
      wide: true,
      natural: () => ({ h: 72 }),
      emit(place) {
        // The gaps are taken off before dividing: three tabs in 400 pixels get (400 - 16) / 3 =
        // 128 each.
        const w = Math.floor((place.w - gap * (titles.length - 1)) / titles.length);
        // A stretching element grows by as much as its parent, so tabs that all did so would
        // overlap. They keep their width and stay at the left instead.
        const follow: Follow = { ...place.follow, x: place.follow.x === 'width' ? 'left' : place.follow.x };
        titles.forEach((title, i) => {
          const tab = new Element('tab', { ...(names[i] && { name: names[i].trim() }), ...(el.attrs.show && { show: el.attrs.show }) }, el.line);
          // A tab without a page at its position selects nothing.
          const selects = controller && pages?.[i] !== undefined ? { controller, page: pages[i] } : undefined;
          addNode(tab, scope, { ...place, x: place.x + i * (w + gap), w, follow }, 'component', { src, title, selects });
        });
      },
    });
  },

  combo(el, scope) {
    // Empty entries are dropped, so a trailing comma adds no item. The first item left is the
    // title shown at the start.
    const items = el.text.split(',').map((s) => s.trim()).filter(Boolean);
    return component(el, scope, scope.build.getComboAddress(items, el), { title: items[0] });
  },

  stars(el, scope) {
    // `n="3"` selects page 3 of the controller `count`; without `n` it is page 0. `of` chooses the
    // part, `stars_6` by default.
    el.attrs.pages = `count:${el.takeNumber('n') ?? 0}`;
    return component(el, scope, scope.build.resolveAddress(`stars_${el.takeNumber('of') ?? 6}`, el));
  },

  typebadge: createTypeCompiler('技能标签'),
  typedot: createTypeCompiler('属性'),

  cost: (el, scope) => createBox(el, {
    wide: true,
    natural: () => ({ h: 60 }),
    emit: (place) => {
      // The default name is the one that `addCostBar` uses too; a name in the source is kept.
      el.attrs.name ??= 'LABEL_COST';
      addCostList(el, scope, place, (el.take('items') ?? '2,1').split(','), el.takeChoice('align', ['left', 'center', 'right']) ?? 'right');
    },
  }),
} satisfies Record<string, ElementCompiler>);
