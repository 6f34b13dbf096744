/*
 * Compiles a list together with the component of its rows. The data is read first, because the
 * size of a row and the number of fixed rows decide how large the list wants to be. Once layout
 * has given it a place, the list node is added and, if there is something to say when it's empty,
 * a sign over the same area. List and sign are tied together by a generated name in `empty`.
 */
import type { ListData, NodeData } from '@/platform/ui/files/format.ts';
import { addNode, createBox, readPages, type Scope } from './node.ts';
import type { Box, Follow, Placement } from './place.ts';
import { Element, SourceError } from './xml.ts';

/** Height in pixels from which an empty list shows a sign by default (see `addEmptySign`). */
const MIN_SIGN_HEIGHT = 240;
const layoutByFlow = { column: 'column', row: 'row', pages: 'pages' } as const;

function readRowAddress(el: Element, scope: Scope): string {
  // The first child other than <li> is the row's source and goes before the attribute `item`. The
  // <li> elements are rows with content, read further down.
  const row = el.children.find((c) => c.tag !== 'li'), named = el.take('item');
  if (row) return scope.build.compileInnerComponent(row, scope, row.take('as'), `${el.take('name') ?? ''}.`);
  if (!named) throw new SourceError(el.line, 'a list needs its row: <item>, <row-item> or item="…"');
  return scope.build.resolveAddress(named, el);
}

function readList(el: Element, scope: Scope, flow: keyof typeof layoutByFlow, columns: number): ListData {
  const item = readRowAddress(el, scope);
  const data: ListData = { item, layout: columns > 1 ? 'flowX' : layoutByFlow[flow] };
  // The first number is the gap between lines, the second the one between columns: "8 4" gives
  // gapY 8 and gapX 4, while "8" sets both to 8.
  const gap = el.take('gap')?.split(/\s+/).map(Number);
  if (gap?.[0]) data.gapY = gap[0];
  if (gap?.[1] ?? gap?.[0]) data.gapX = gap[1] ?? gap[0];
  if (columns > 1) data.line = columns;
  const select = el.takeChoice('select', ['single', 'multi', 'multiTap', 'none']);
  if (select) data.select = select;
  const align = el.takeChoice('align', ['left', 'center', 'right']), valign = el.takeChoice('valign', ['top', 'middle', 'bottom']);
  if (align ?? (columns > 1 ? 'center' : undefined)) data.align = align ?? 'center';
  if (valign) data.valign = valign;
  const stretch = el.takeFlag('stretch') ?? (columns === 1 && flow === 'column');
  if (stretch) data.stretch = true;
  if (el.takeFlag('scroll') === false) data.scroll = false;
  const pad = el.take('pad')?.split(/\s+/).map(Number);
  // The attribute has the order top, sides, bottom, but the data wants left, top, right, bottom.
  // "10 20 30" becomes [20, 10, 20, 30], and "10" gives 10 on all sides.
  if (pad) data.margin = [pad[1] ?? pad[0]!, pad[0]!, pad[1] ?? pad[0]!, pad[2] ?? pad[0]!];
  const controller = el.take('controller');
  if (controller) data.controller = controller;
  const rows = el.takeNumber('rows') ?? 0;
  // Blank rows from `rows` come first, then the written ones, so rows="2" with one <li> makes
  // three.
  data.rows = [
    ...Array.from({ length: rows }, () => ({})),
    ...el.children.filter((c) => c.tag === 'li').map((c) => {
      const icon = c.take('icon'), own = c.take('is');
      return {
        name: c.take('name'), title: c.take('title') ?? (c.text || undefined), selected: c.takeFlag('selected'),
        item: own && scope.build.resolveAddress(own, c), icon: icon && scope.build.resolveAddress(icon, c),
        pages: readPages(c),
      };
    }),
  ];
  if (!data.rows.length) delete data.rows;
  return data;
}

/** A list. The component of its rows is written inside it, or named by the attribute `item`. */
export function compileList(el: Element, scope: Scope): Box {
  const columns = el.takeNumber('columns') ?? 1, flow = el.takeChoice('flow', Object.keys(layoutByFlow) as (keyof typeof layoutByFlow)[]) ?? 'column';
  const data = readList(el, scope, flow, columns), scrolls = data.scroll !== false, count = data.rows?.length ?? 0;
  const size = scope.build.componentSize(data.item), { gapX = 0, gapY = 0, margin: [left, top, right, bottom] = [0, 0, 0, 0] } = data;
  // The last row has no gap after it. Three rows of width 100 with a gap of 10 and margins of 5
  // need 3 * 110 - 10 + 10 = 330.
  const across = (n: number) => n * (size.w + gapX) - gapX + left + right;
  const down = (n: number) => n * (size.h + gapY) - gapY + top + bottom;
  return createBox(el, {
    wide: flow !== 'row' || !count,
    natural: (width) => {
      if (flow === 'row') return { w: !scrolls && count ? across(count) : undefined, h: down(1) };
      // A height exists only for a list that doesn't scroll and has rows: 5 rows in 2 columns need
      // 3 lines. Otherwise it stays undefined, and the place decides.
      return { w: columns > 1 && width === undefined ? across(columns) : undefined, h: !scrolls && count ? down(Math.ceil(count / columns)) : undefined };
    },
    emit(place) {
      // The default sentence depends on the final height, so this can't be decided before `emit`.
      const sentence = el.take('empty') ?? (flow === 'column' && scrolls && !count && place.h >= MIN_SIGN_HEIGHT ? '这里还空空的' : '');
      // Must be set before the sign is added, because `addEmptySign` takes its node name from the
      // list's data.
      if (sentence) data.empty = scope.build.createUniqueName();
      const list = addNode(el, scope, place, 'list', { list: data });
      if (sentence) addEmptySign(el, scope, place, sentence, list);
    },
  });
}

/** Adds what an empty list shows instead of rows: a creature with a sentence. It is visible on the same pages as the list. */
function addEmptySign(el: Element, scope: Scope, place: Placement, title: string, list: NodeData): void {
  const sign = new Element('sign', { name: list.list!.empty!, visible: 'false', touch: 'false' }, el.line), src = scope.build.resolveAddress('emptylist', el);
  const { w, h } = scope.build.componentSize(src);
  // The sign keeps its own size, so where the list stretches, the sign stays centred across and
  // keeps to the top.
  const follow: Follow = { x: place.follow.x === 'width' ? 'center' : place.follow.x, y: place.follow.y === 'height' ? 'top' : place.follow.y };
  const node = addNode(sign, scope, { ...place, x: place.x + (place.w - w) / 2, w, h, follow }, 'component', { src, title });
  // Copies just the page conditions, as other gears of the list hold values meant for the list
  // itself.
  if (list.gears) node.gears = list.gears.filter((g) => g.show).map(({ controller, show }) => ({ controller, show }));
}
