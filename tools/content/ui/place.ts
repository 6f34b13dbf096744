import type { GearData, PinData } from '@/platform/ui/files/format.ts';
import { SourceError, type Element } from './xml.ts';

/** How a rectangle follows the component when that changes its size. */
export interface Follow {
  x: 'left' | 'center' | 'right' | 'width';
  y: 'top' | 'middle' | 'bottom' | 'height';
}
/** Where an element is placed in its component. `ox` and `oy`: the corner from which its own x and y are counted. */
export interface Placement {
  x: number;
  y: number;
  w: number;
  h: number;
  follow: Follow;
  ox: number;
  oy: number;
}

type Align = 'left' | 'center' | 'right';
type Valign = 'top' | 'middle' | 'bottom';

export interface Flow {
  kind: 'row' | 'column';
  gap: number;
  /** left, top, right, bottom */
  pad: [number, number, number, number];
  align: Align;
  valign: Valign;
}

/** An element that knows how much room it wants and can be put somewhere. */
export interface Box {
  el: Element;
  /** Fills the width of a column. */
  wide: boolean;
  /** Takes the room that is left along the flow. */
  grow: boolean;
  /** Returns the wanted size. Undefined: the element takes the size that it is given. */
  measure(width?: number): { w?: number; h?: number };
  emit(place: Placement): void;
  /** Conditions under which the element is visible: pages of controllers. */
  shows?: GearData[];
}

/** Lets adjacent elements that are never visible on the same page share one place in the flow. */
export function groupAlternatives(boxes: Box[], flow: Flow): Box[] {
  const result: Box[] = [];
  let slot: Box[] = [];
  const close = () => {
    if (slot.length) result.push(slot.length > 1 ? createSharedBox(slot, flow) : slot[0]!);
    slot = [];
  };
  for (const box of boxes) {
    if (hasPosition(box.el) || !slot.every((other) => areNeverTogether(other, box))) close();
    slot.push(box);
    if (hasPosition(box.el)) close();
  }
  close();
  return result;
}

const areNeverTogether = (a: Box, b: Box) =>
  (a.shows ?? []).some((x) => (b.shows ?? []).some((y) => x.controller === y.controller && !x.show!.some((p) => y.show!.includes(p))));

function createSharedBox(members: Box[], flow: Flow): Box {
  const most = (values: (number | undefined)[]) => (values.includes(undefined) ? undefined : Math.max(...(values as number[])));
  return {
    el: members[0]!.el, wide: members.some((m) => m.wide), grow: members.some((m) => m.grow),
    measure(width) {
      const sizes = members.map((m) => m.measure(width));
      return { w: most(sizes.map((s) => s.w)), h: most(sizes.map((s) => s.h)) };
    },
    emit(place) {
      for (const m of members) {
        const size = m.measure(place.w);
        const w = Math.min(place.w, size.w ?? place.w), h = m.grow ? place.h : Math.min(place.h, size.h ?? place.h);
        m.emit({ ...place, w, h, x: place.x + getOffset(flow.align, place.w - w), y: place.y + getOffset('middle', place.h - h) });
      }
    },
  };
}

const positionAttributes = ['x', 'y', 'left', 'right', 'top', 'bottom', 'center', 'middle', 'fill'];
const hasPosition = (el: Element) => positionAttributes.some((k) => el.has(k));

/** Reads a length, which is given in pixels or in percent of `room`. */
export function length(el: Element, name: string, room: number | undefined): number | undefined {
  const text = el.take(name);
  if (text === undefined) return undefined;
  const found = /^(-?[\d.]+)(%?)$/.exec(text);
  if (!found) throw new SourceError(el.line, `${name}="${text}" is not a length; write pixels or a percentage, such as 80 or 50%`);
  if (!found[2]) return Number(found[1]);
  return room === undefined ? undefined : Math.round((room * Number(found[1])) / 100);
}

export function readFlow(el: Element, kind: 'row' | 'column', base: Partial<Flow> = {}): Flow {
  const pad = el.take('pad');
  const [v, h] = pad === undefined ? [] : pad.split(/\s+/).map(Number);
  if (pad !== undefined && (Number.isNaN(v) || Number.isNaN(h ?? 0))) throw new SourceError(el.line, `pad="${pad}" is not a margin; write one or two numbers, such as 12 or 12 20`);
  return {
    kind,
    gap: el.takeNumber('gap') ?? base.gap ?? 0,
    pad: v === undefined ? [...(base.pad ?? [0, 0, 0, 0])] : [h ?? v, v, h ?? v, v],
    align: el.takeChoice('align', ['left', 'center', 'right']) ?? base.align ?? 'center',
    valign: el.takeChoice('valign', ['top', 'middle', 'bottom']) ?? base.valign ?? (kind === 'row' ? 'middle' : 'top'),
  };
}

interface WantedSize { w?: number; h?: number }

/** Sizes that the flowing children get in a container of this inner width. */
function measureBoxes(boxes: Box[], flow: Flow, width?: number): WantedSize[] {
  if (flow.kind === 'column') {
    return boxes.map((b) => {
      const m = b.measure(width);
      return { w: b.wide && width !== undefined ? width : m.w, h: m.h };
    });
  }
  const first = boxes.map((b) => (b.grow ? { w: undefined, h: undefined } : b.measure(undefined)));
  if (width === undefined) return boxes.map((b, i) => (b.grow ? b.measure(undefined) : first[i]!));
  const loose = first.filter((m) => m.w === undefined).length;
  const used = first.reduce((sum, m) => sum + (m.w ?? 0), 0) + flow.gap * (boxes.length - 1);
  const share = loose ? Math.max(0, Math.floor((width - used) / loose)) : 0;
  return first.map((m, i) => (m.w === undefined ? { w: share, h: boxes[i]!.measure(share).h } : m));
}

export function measureFlow(boxes: Box[], flow: Flow, width?: number): WantedSize {
  const [l, t, r, b] = flow.pad;
  const inner = width === undefined ? undefined : width - l - r;
  const sizes = measureBoxes(boxes.filter((x) => !hasPosition(x.el)), flow, inner);
  if (!sizes.length) return {};
  const gaps = flow.gap * (sizes.length - 1);
  const sum = (pick: (s: WantedSize) => number | undefined) => sizes.every((s) => pick(s) !== undefined) ? sizes.reduce((n, s) => n + pick(s)!, 0) + gaps : undefined;
  const most = (pick: (s: WantedSize) => number | undefined) => {
    const known = sizes.map(pick).filter((n) => n !== undefined);
    return known.length ? Math.max(...known) : undefined;
  };
  const w = flow.kind === 'row' ? sum((s) => s.w) : most((s) => s.w);
  const h = flow.kind === 'row' ? most((s) => s.h) : sum((s) => s.h);
  return { w: w === undefined ? undefined : w + l + r, h: h === undefined ? undefined : h + t + b };
}

/** Places the children: flowing ones one after the other, free ones where their attributes say. They are added in the order of the source. */
export function layOut(boxes: Box[], flow: Flow, room: Placement, tooMuch?: (needed: number, has: number) => void): void {
  const [l, t, r, b] = flow.pad;
  const inner = { x: room.x + l, y: room.y + t, w: room.w - l - r, h: room.h - t - b };
  const flowing = boxes.filter((x) => !hasPosition(x.el));
  const sizes = measureBoxes(flowing, flow, inner.w);
  const along = flow.kind === 'row';
  const gaps = flow.gap * Math.max(0, flowing.length - 1);
  const fixed = sizes.reduce((sum, s, i) => sum + (along ? s.w! : flowing[i]!.grow ? 0 : (s.h ?? 0)), 0) + gaps;
  const growers = flowing.filter((x, i) => (along ? x.grow || x.measure(undefined).w === undefined : x.grow || sizes[i]!.h === undefined));
  const length = along ? inner.w : inner.h, left = Math.max(0, length - fixed);
  if (fixed > length + 2) tooMuch?.(fixed, length);
  const side = along ? flow.align : flow.valign;
  const lead = growers.length ? 0 : getOffset(side, left);
  let at = (along ? inner.x : inner.y) + lead;
  // An element that stretches grows by as much as its parent, so only one element of a row or column may do so.
  const stretching = growers.at(-1);
  let passed = false;
  const places = new Map<Box, Placement>();
  flowing.forEach((box, i) => {
    const grows = growers.includes(box);
    const size = sizes[i]!;
    const w = size.w ?? inner.w;
    const h = along ? (size.h ?? inner.h) : grows ? Math.floor(left / growers.length) : size.h!;
    const before = (growers.length ? (passed ? 'end' : 'start') : side) as string;
    const x = along ? at : inner.x + getOffset(flow.align, inner.w - w);
    const y = along ? inner.y + getOffset(flow.valign, inner.h - h) : at;
    const follow: Follow = {
      x: room.follow.x !== 'width' ? room.follow.x : along ? (box === stretching ? 'width' : getFollowX(before)) : w >= inner.w ? 'width' : flow.align,
      y: room.follow.y !== 'height' ? room.follow.y : along ? (size.h === undefined ? 'height' : flow.valign) : box === stretching ? 'height' : getFollowY(before),
    };
    places.set(box, { x, y, w, h, follow, ox: room.x + l, oy: room.y + t });
    at += (along ? w : h) + flow.gap;
    passed ||= box === stretching;
  });
  for (const box of boxes) box.emit(places.get(box) ?? getFreePlacement(box, room, inner));
}

const getOffset = (side: Align | Valign, n: number) => (side === 'left' || side === 'top' ? 0 : side === 'right' || side === 'bottom' ? n : Math.floor(n / 2));
const getFollowX = (s: string): Follow['x'] => (s === 'end' || s === 'right' ? 'right' : s === 'center' ? 'center' : 'left');
const getFollowY = (s: string): Follow['y'] => (s === 'end' || s === 'bottom' ? 'bottom' : s === 'middle' ? 'middle' : 'top');

function getFreePlacement(box: Box, room: Placement, inner: { x: number; y: number; w: number; h: number }): Placement {
  const el = box.el;
  const fill = el.takeNumber('fill');
  // `fill` covers the padding too, because it is used for surfaces behind the flowing children.
  const area = fill === undefined ? inner : room;
  const get = (name: string) => length(el, name, name === 'left' || name === 'right' || name === 'x' ? area.w : area.h);
  const left = fill ?? get('left'), right = fill ?? get('right'), top = fill ?? get('top'), bottom = fill ?? get('bottom');
  const center = el.takeNumber('center'), middle = el.takeNumber('middle');
  const bothX = left !== undefined && right !== undefined, bothY = top !== undefined && bottom !== undefined;
  const given = { w: length(el, 'w', area.w), h: length(el, 'h', area.h) };
  const wantedW = given.w ?? (bothX ? area.w - left - right : undefined);
  const m = box.measure(wantedW);
  const w = wantedW ?? m.w ?? area.w, h = given.h ?? (bothY ? area.h - top - bottom : undefined) ?? m.h ?? box.measure(w).h ?? area.h;
  const x = startOf(left, center, right, area.w - w) ?? get('x') ?? 0, y = startOf(top, middle, bottom, area.h - h) ?? get('y') ?? 0;
  const fx = bothX ? 'width' : center !== undefined ? 'center' : right !== undefined ? 'right' : 'left';
  const fy = bothY ? 'height' : middle !== undefined ? 'middle' : bottom !== undefined ? 'bottom' : 'top';
  return {
    x: Math.round(area.x + x), y: Math.round(area.y + y), w: Math.round(w), h: Math.round(h), ox: area.x, oy: area.y,
    follow: { x: room.follow.x === 'width' ? fx : room.follow.x, y: room.follow.y === 'height' ? fy : room.follow.y },
  };
}

/** Returns where an element begins along one axis. `room`: space that the element leaves free. */
function startOf(near: number | undefined, middle: number | undefined, far: number | undefined, room: number): number | undefined {
  if (middle !== undefined) return room / 2 + middle;
  return near ?? (far === undefined ? undefined : room - far);
}

/**
 * Returns how an element follows its component and the element named `below`. When the latter grows, elements that begin at the component's
 * upper edge grow too; elements further down move down or shrink.
 */
export function pinsOf({ y, follow }: Placement, below?: string): PinData[] | undefined {
  const pins: PinData[] = [];
  if (follow.x !== 'left') pins.push({ side: follow.x });
  if (follow.y !== 'top') pins.push({ side: follow.y });
  if (below && follow.y === 'top') pins.push({ to: below, side: y ? 'below' : 'height' });
  if (below && follow.y === 'height' && y) pins.push({ to: below, side: 'rest' });
  return pins.length ? pins : undefined;
}
