/*
 * Turns the attributes that elements share into node data, and page-dependent attributes into
 * gears. addNode takes a finished placement, reads the element and appends the node to the
 * component of the scope, so the order of calls is the order of the children. Page names are
 * checked against the controllers of that component, which must therefore be there before an
 * element refers to them. createBox instead wraps an element in callbacks, so that it can be
 * measured before a placement exists and emitted once there is one.
 */
import type { ComponentData, GearData, GearProperty, NodeData, NodeType } from '@/platform/ui/files/format.ts';
import { color } from '../../../content/ui/skin.ts';
import type { PackageBuild } from './package.ts';
import { length, pinsOf, type Box, type Placement } from './place.ts';
import { SourceError, type Element } from './xml.ts';

/** Context in which the elements of a component are compiled. */
export interface Scope {
  build: PackageBuild;
  /** Name of the component. The names of components that are written inside it begin with it. */
  name: string;
  data: ComponentData;
  /** Conditions of the surrounding rows and panels: the elements inside are only visible together with them. */
  shows: GearData[];
  group?: string;
  /** Name of an element above all elements of this scope. When it grows, they move down. */
  below?: string | undefined;
  /** Everything inside lets taps through. */
  untouchable?: boolean;
  /** Whether the surface is dark. Texts on it are light. */
  dark?: boolean;
  align?: 'left' | 'center' | 'right';
}

/**
 * Maps the part of an attribute before the dot to the node properties it changes. `scale.tab` sets
 * both scaleX and scaleY. `tween` isn't listed because readGears handles it before looking here.
 */
const gearProperties: Record<string, GearProperty[]> = {
  x: ['x'], y: ['y'], w: ['width'], h: ['height'], scale: ['scaleX', 'scaleY'], alpha: ['alpha'], rotation: ['rotation'],
  color: ['color'], text: ['text'], title: ['text'], icon: ['icon'], src: ['src'], gray: ['gray'], touch: ['touchable'], size: ['fontSize'], frame: ['frame'],
};

/** Adds a node to the component and reads the attributes that all elements share. */
export function addNode(el: Element, scope: Scope, place: Placement, type: NodeType, own: Partial<NodeData> = {}): NodeData {
  const node: NodeData = { type, name: el.take('name') ?? '', xy: [place.x, place.y], size: [place.w, place.h] };
  const pins = pinsOf(place, scope.below);
  if (pins) node.pins = pins;
  if (scope.group) node.group = scope.group;
  const scale = el.takeNumber('scale');
  if (scale !== undefined) node.scale = [scale, scale];
  const rotation = el.takeNumber('rotation'), alpha = el.takeNumber('alpha');
  // A rotation of 0 is left out, but an alpha of 0 must be kept because it makes the element
  // invisible; hence the two different tests.
  if (rotation) node.rotation = rotation;
  if (alpha !== undefined) node.alpha = alpha;
  const pivot = el.take('pivot');
  if (pivot) node.pivot = pivot.split(',').map(Number) as [number, number];
  else if (scale !== undefined || rotation) node.pivot = [0.5, 0.5];
  if (el.takeFlag('anchor')) {
    node.anchor = true;
    // The `??=` also stores the default pivot in the node, because xy now means the pivot point
    // and not the top left corner. With x 100, width 40 and pivot 0.5, the node gets x 120.
    const [px, py] = (node.pivot ??= [0.5, 0.5]);
    node.xy = [place.x + place.w * px, place.y + place.h * py];
  }
  if (el.takeFlag('visible') === false) node.visible = false;
  if (el.takeFlag('touch') === false || scope.untouchable) node.touchable = false;
  if (el.takeFlag('gray')) node.gray = true;
  const tooltips = el.take('tooltips'), data = el.take('data');
  if (tooltips) node.tooltips = tooltips;
  if (data) node.data = data;
  // Conditions of the scope stay gears of their own, even if the element names the same
  // controller. Their objects are shared between the elements of the scope, so they must not be
  // changed here.
  const gears = [...scope.shows, ...readGears(el, scope, place)];
  if (gears.length) node.gears = gears;
  // Values in `own` win over those read above. Object.assign returns the same object, so the
  // returned node is the one in the component.
  scope.data.children.push(Object.assign(node, own));
  return node;
}

/** Reads `show` and the attributes of the form `property.controller`. */
function readGears(el: Element, scope: Scope, place?: Placement): GearData[] {
  const gears = readShowConditions(el, scope);
  for (const { property, controller, value } of el.takePageValues()) {
    const pages = pagesOf(el, scope, controller);
    // An attribute joins the gear that `show` or an earlier attribute has made for this
    // controller.
    let gear = gears.find((g) => g.controller === controller);
    if (!gear) gears.push((gear = { controller }));
    if (property === 'tween') {
      gear.tween = Number(value);
      continue;
    }
    const names = gearProperties[property];
    if (!names) throw new SourceError(el.line, `${property}.${controller}: pages can't change ${property}, only ${Object.keys(gearProperties).join(', ')}`);
    for (const part of splitPages(value)) {
      const colon = part.indexOf(':');
      // Only the first colon separates page and value: `icon.tab="a:gi:sword"` gives page a and
      // value gi:sword.
      const page = part.slice(0, colon).trim(), text = part.slice(colon + 1).trim();
      if (colon < 0 || !pages.includes(page)) throw new SourceError(el.line, `${property}.${controller}: no page ${part}; there are ${pages.join(', ')}`);
      for (const name of names) ((gear.set ??= {})[name] ??= {})[page] = parseGearValue(el, scope, name, text, place);
    }
  }
  return gears;
}

const splitPages = (text: string) => text.split(';').map((s) => s.trim()).filter(Boolean);

export function readShowConditions(el: Element, scope: Scope): GearData[] {
  return splitPages(el.take('show') ?? '').map((part) => {
    const colon = part.indexOf(':');
    const controller = part.slice(0, colon).trim();
    const pages = pagesOf(el, scope, controller);
    const not = part[colon + 1] === '!';
    const named = part.slice(colon + (not ? 2 : 1)).split(',').map((s) => s.trim());
    const wrong = named.find((n) => !pages.includes(n));
    if (colon < 0 || wrong !== undefined) throw new SourceError(el.line, `show="${part}": no page ${wrong ?? ''}; there are ${pages.join(', ')}`);
    // A negated condition becomes the list of the remaining pages. The `!` covers all names after
    // it: with pages a, b and c, `show="tab:!a,b"` gives [c].
    return { controller, show: not ? pages.filter((p) => !named.includes(p)) : named };
  });
}

/** Reads `selects="controller:page"`: the page that a tap opens. */
export function readSelects(el: Element, scope: Scope): { controller: string; page: string } | undefined {
  const text = el.take('selects');
  if (!text) return undefined;
  const [controller, page] = text.split(':') as [string, string], pages = pagesOf(el, scope, controller);
  if (!pages.includes(page)) throw new SourceError(el.line, `selects="${text}": no page ${page}; there are ${pages.join(', ')}`);
  return { controller, page };
}

/** Reads `pages="controller:page; …"`: the pages that an instance of a component shows. */
export function readPages(el: Element): Record<string, string> | undefined {
  const pages = el.take('pages');
  return pages ? Object.fromEntries(pages.split(';').map((p) => p.split(':').map((s) => s.trim()))) : undefined;
}

function pagesOf(el: Element, scope: Scope, controller: string): string[] {
  const found = scope.data.controllers?.find((c) => c.name === controller);
  if (!found) throw new SourceError(el.line, `no controller ${controller} in ${scope.name}`);
  return found.pages;
}

function parseGearValue(el: Element, scope: Scope, property: GearProperty, text: string, place?: Placement): string | number | boolean {
  if (property === 'color') return color(text);
  if (property === 'text') return text;
  // Resolving has side effects: it can create a picture or skin part and note a needed file, so an
  // icon named for a single page is made as well.
  if (property === 'icon' || property === 'src') return text && scope.build.resolveAddress(text, el);
  if (property === 'gray' || property === 'touchable') return text === 'true';
  const value = Number(text);
  if (!Number.isFinite(value)) throw new SourceError(el.line, `${text} is not a number`);
  // Only x and y get the offset of the placement: with ox 20, `x.tab="a:5"` gives 25.
  return property === 'x' ? value + (place?.ox ?? 0) : property === 'y' ? value + (place?.oy ?? 0) : value;
}

interface BoxOptions {
  wide?: boolean;
  /** Size of the element if the source gives none. */
  natural?(width?: number): { w?: number; h?: number };
  emit(place: Placement): void;
}

/** An element with optional `w`, `h` and `grow`. */
export function createBox(el: Element, { wide = false, natural, emit }: BoxOptions): Box {
  const grow = el.takeFlag('grow') ?? false;
  return {
    el, emit, grow,
    wide: wide && !el.has('w'),
    measure(width) {
      const w = length(el, 'w', width), h = length(el, 'h', undefined);
      // The natural size is only asked for when w or h is missing. It gets the explicit w if there
      // is one, otherwise the available width, since a height can depend on it. A given w of 200
      // and a natural size of 180x40 end up as 200x40.
      const own = w !== undefined && h !== undefined ? {} : (natural?.(w ?? width) ?? {});
      return { w: w ?? own.w, h: h ?? own.h };
    },
  };
}
