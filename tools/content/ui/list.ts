import type { ListData } from '@/platform/ui/format.ts';
import { addNode, leaf, readPages, type Scope } from './node.ts';
import type { Box, Follow } from './place.ts';
import { Element, SourceError } from './xml.ts';

/** Smaller lists stay without the creature that says that they are empty. */
const ROOM_FOR_SIGN = 240;
const flows = { column: 'column', row: 'row', pages: 'pages' } as const;

/** A list with its row written inside it, named, or both absent (rows by code). */
export function listElement(el: Element, scope: Scope): Box {
  const row = el.children.find((c) => c.tag !== 'li');
  const named = el.take('item');
  if (!row && !named) throw new SourceError(el.line, 'a list needs its row: <item>, <row-item> or item="…"');
  const item = row ? scope.build.inner(row, scope, row.take('as'), `${el.take('name') ?? ''}.`) : scope.build.address(named!, el);
  const columns = el.takeNumber('columns') ?? 1;
  const flow = el.takeChoice('flow', Object.keys(flows) as (keyof typeof flows)[]) ?? 'column';
  const size = scope.build.componentSize(item);
  const data: ListData = { item, layout: columns > 1 ? 'flowX' : flows[flow] };
  const gap = el.take('gap')?.split(/\s+/).map(Number);
  if (gap?.[0]) data.gapY = gap[0];
  if (gap?.[1] ?? gap?.[0]) data.gapX = gap![1] ?? gap![0];
  if (columns > 1) data.line = columns;
  const select = el.takeChoice('select', ['single', 'multi', 'multiTap', 'none']);
  if (select) data.select = select;
  const align = el.takeChoice('align', ['left', 'center', 'right']), valign = el.takeChoice('valign', ['top', 'middle', 'bottom']);
  if (align ?? (columns > 1 ? 'center' : undefined)) data.align = align ?? 'center';
  if (valign) data.valign = valign;
  const stretch = el.takeFlag('stretch') ?? (columns === 1 && flow === 'column');
  if (stretch) data.stretch = true;
  const scroll = el.takeFlag('scroll');
  if (scroll === false) data.scroll = false;
  const pad = el.take('pad')?.split(/\s+/).map(Number);
  if (pad) data.margin = [pad[1] ?? pad[0]!, pad[0]!, pad[1] ?? pad[0]!, pad[2] ?? pad[0]!];
  const controller = el.take('controller');
  if (controller) data.controller = controller;
  const rows = el.takeNumber('rows') ?? 0;
  data.rows = [
    ...Array.from({ length: rows }, () => ({})),
    ...el.children.filter((c) => c.tag === 'li').map((c) => {
      const icon = c.take('icon'), own = c.take('is');
      return {
        name: c.take('name'), title: c.take('title') ?? (c.text || undefined), selected: c.takeFlag('selected'),
        item: own && scope.build.address(own, c), icon: icon && scope.build.address(icon, c),
        pages: readPages(c),
      };
    }),
  ];
  if (!data.rows.length) delete data.rows;
  const gapX = data.gapX ?? 0, gapY = data.gapY ?? 0, count = data.rows?.length ?? 0, margin = data.margin ?? [0, 0, 0, 0];
  return leaf(el, {
    wide: flow !== 'row' || !count,
    natural: (width) => {
      if (flow === 'row') return { w: scroll === false && count ? count * (size.w + gapX) - gapX + margin[0] + margin[2] : undefined, h: size.h + margin[1] + margin[3] };
      const lines = Math.ceil(count / columns);
      return { w: columns > 1 && width === undefined ? columns * (size.w + gapX) - gapX + margin[0] + margin[2] : undefined, h: scroll === false && lines ? lines * (size.h + gapY) - gapY + margin[1] + margin[3] : undefined };
    },
    emit(place) {
      const sentence = el.take('empty') ?? (flow === 'column' && scroll !== false && !count && place.h >= ROOM_FOR_SIGN ? '这里还空空的' : '');
      if (sentence) data.empty = scope.build.freshName();
      const list = addNode(el, scope, place, 'list', { list: data });
      if (!sentence) return;
      const sign = new Element('sign', { name: data.empty!, visible: 'false', touch: 'false' }, el.line), src = scope.build.address('emptylist', el);
      const { w, h } = scope.build.componentSize(src);
      const follow: Follow = { x: place.follow.x === 'width' ? 'center' : place.follow.x, y: place.follow.y === 'height' ? 'top' : place.follow.y };
      const node = addNode(sign, scope, { ...place, x: place.x + (place.w - w) / 2, w, h, follow }, 'component', { src, title: sentence });
      if (list.gears) node.gears = list.gears.filter((g) => g.show).map(({ controller, show }) => ({ controller, show }));
    },
  });
}
