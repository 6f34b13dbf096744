/*
 * Describes what the outermost element of a component adds, as a table from its tag to default
 * sizes, flow settings and hooks. `begin` changes the flow and the scope, so it has to run before
 * the children are laid out; `behind` and `front` add nodes below and above them. The hooks pass
 * information on through the scope: whether the background is dark, which controllers exist and
 * which element the content lies below. Surfaces and currency lists are also offered to the
 * element compilers.
 */
import type { ComponentKind } from '@/platform/ui/files/format.ts';
import { color, space, surfaces, type as typeScale } from '../../../../content/ui/skin.ts';
import { addNode, type Scope } from '../node.ts';
import type { Flow, Placement } from '../place.ts';
import { measureText, TITLE_FONT } from '../text.ts';
import { Element, SourceError } from '../xml.ts';
import { addButtonStates } from './button-states.ts';

/** What the first element of a component adds to it. */
interface RootOptions {
  kind?: ComponentKind;
  flow?: 'row' | 'column';
  /**
   * Defaults for the flow, which attributes of the element can override.
   */
  base?: Partial<Flow>;
  /**
   * Width and height, in this order.
   */
  size?: [number, number];
  /** Whether a component without a height is as high as its content. */
  fits?: boolean;
  textAlign?: 'left' | 'center';
  /**
   * May change `flow` and `scope` in place; both are then used for the children.
   */
  begin?(el: Element, scope: Scope, flow: Flow): void;
  behind?(el: Element, scope: Scope, whole: Placement): void;
  front?(el: Element, scope: Scope, whole: Placement): void;
}

/**
 * Looks on which content counts as lying on a dark background. The names are those of the `look`
 * attribute, without `panel_`.
 */
export const darkLooks = new Set(['dark', 'tip', 'title', 'chip']);

/** Adds a surface behind everything. `look="card"` is the picture `panel_card` or `btn_card`. */
export function addSurface(el: Element, scope: Scope, whole: Placement, look: string | undefined): void {
  if (!look || look === 'none') return;
  // A panel wins over a button surface of the same name. A look that is neither is taken as a full
  // name.
  const name = surfaces[`panel_${look}`] ? `panel_${look}` : surfaces[`btn_${look}`] ? `btn_${look}` : look;
  // The tag `look` matters: `addButtonStates` gives the chosen panel only to elements with this
  // tag. It writes the pictures of the states into the attributes of this element, so it must run
  // before the node is added.
  const image = new Element('look', {}, el.line);
  addButtonStates(image, scope, name);
  addNode(image, scope, whole, 'image', { src: scope.build.resolveAddress(name, el) });
}

const defaultHooks: Pick<RootOptions, 'begin' | 'behind'> = {
  begin(el, scope) {
    const look = el.take('look');
    scope.dark = look ? darkLooks.has(look) : scope.dark;
    // `addButtonStates` does nothing without a controller named `button`, so it has to exist
    // before the surface is added. A controller of this name from the source is kept with its own
    // pages.
    if (scope.data.kind === 'button' && !scope.data.controllers?.some((c) => c.name === 'button')) {
      (scope.data.controllers ??= []).push({ name: 'button', pages: ['up', 'down', 'disabled'] });
    }
  },
  behind: (el, scope, whole) => addSurface(el, scope, whole, el.take('look')),
};

/**
 * `help` gives `frame_help`, `block="false"` gives `frame_open`, and both give `frame_help_open`.
 * Leaving out `block` is not the same as setting it to false.
 */
const getFrameName = (el: Element) => ['frame', el.takeFlag('help') && 'help', el.takeFlag('block') === false && 'open'].filter(Boolean).join('_');

/**
 * The node and `scope.below` must use the same name, or the pins would point to nothing.
 */
const NOTCH_NAME = 'notch';

export const rootOptions: Record<string, RootOptions> = {
  component: defaultHooks, box: defaultHooks, item: defaultHooks, label: defaultHooks, progress: defaultHooks, slider: defaultHooks, combo: defaultHooks,
  button: { kind: 'button', ...defaultHooks },
  'row-item': {
    flow: 'row', size: [520, 108], textAlign: 'left', base: { gap: 14, pad: [16, 10, 16, 14], align: 'left' },
    begin: defaultHooks.begin,
    behind: (el, scope, whole) => addSurface(el, scope, whole, el.take('look') ?? 'card'),
  },
  window: {
    size: [580, 700], fits: true, base: { gap: space.group, pad: [space.edge, 78 + space.group, space.edge, space.edge] },
    begin(el, scope, flow) {
      // A pad from the source replaces the default, which already has room for the title of the
      // frame. The room is added again here: `pad="20"` gives 96 at the top. `flow.pad` is changed
      // in place, so it must be a copy of the default, as `readFlow` makes one.
      if (el.has('pad')) flow.pad[1] += 76;
      scope.dark = false;
    },
    behind(el, scope, whole) {
      const src = scope.build.resolveAddress(getFrameName(el), el);
      // Without an icon of its own, a window shows the emblem of its package, if there is one.
      const emblem = el.take('icon') ?? scope.build.emblem, icon = emblem && scope.build.resolveAddress(emblem, el);
      const pages = el.takeFlag('close') === false ? { hideClose: 'true' } : undefined;
      addNode(new Element('com', { name: 'frame' }, el.line), scope, whole, 'component', { src, title: el.take('title') ?? '', icon, pages });
    },
    // The bar lies outside the window: it is 60 high and starts 72 above the upper edge, which
    // leaves a gap of 12.
    front: (el, scope, whole) => addCostBar(el, scope, { ...whole, x: 0, y: -72, h: 60, follow: { x: 'width', y: 'top' } }),
  },
  screen: {
    size: [640, 1136], base: { gap: space.group, pad: [space.edge, space.edge, space.edge, space.edge] },
    begin(el, scope, flow) {
      // Title and cost share one band at the top, so the room is added once even if both are
      // present.
      if (el.has('title') || el.has('cost')) flow.pad[1] += 76;
      if (el.has('back')) flow.pad[3] += 88;
      if (!el.takeFlag('notch') && !el.has('title')) return;
      const band: Placement = { x: 0, y: 0, w: 640, h: 0, ox: 0, oy: 0, follow: { x: 'width', y: 'top' } };
      addNode(new Element('com', { name: NOTCH_NAME }, el.line), scope, band, 'component', { src: scope.build.resolveAddress('通用/通用_刘海屏适配', el) });
      // With this name as `below`, `pinsOf` makes elements at the upper edge grow with the notch
      // and moves or shrinks those further down. It is set only after the band itself has been
      // added.
      scope.below = NOTCH_NAME;
    },
    behind(el, scope, whole) {
      // The value decides the kind of background: `loader_` and a name gives an empty loader, a
      // leading # or letters alone give a color, and anything else is the address of a picture. A
      // picture whose name has only letters would therefore be read as a color.
      const bg = el.take('bg') ?? 'cream';
      if (bg !== 'none') {
        // The code sets the picture of this loader.
        if (/^loader_\w+$/.test(bg)) addNode(new Element('loader', { name: bg }, el.line), scope, whole, 'loader', { loader: { fill: 'cover', align: 'center', valign: 'middle' } });
        else if (/^#|^[a-z]+$/i.test(bg)) addNode(new Element('rect', {}, el.line), scope, whole, 'graph', { graph: { shape: 'rect', color: color(bg) } });
        else addNode(new Element('loader', {}, el.line), scope, whole, 'loader', { src: scope.build.resolveAddress(bg, el), loader: { fill: 'cover', align: 'center', valign: 'middle' } });
      }
    },
    // The title bar is added last, because it must be above the picture that the code may put behind everything.
    front(el, scope, whole) {
      const title = el.take('title');
      // An empty title still adds the bar; only a missing one leaves it out.
      if (title !== undefined) {
        const bar: Placement = { ...whole, h: 84, follow: { x: 'width', y: 'top' } };
        addNode(new Element('img', {}, el.line), scope, bar, 'image', { src: scope.build.resolveAddress('panel_header', el) });
        // The width is measured because the help button stands right after the text. With a width
        // of 200 the text box runs from 24 to 232 and the button begins at 236.
        const width = measureText(title, typeScale.title, Infinity, TITLE_FONT).w;
        addNode(new Element('text', { name: 'txt_title' }, el.line), scope, { ...bar, x: 24, y: 12, w: width + 8, h: 52, follow: { x: 'left', y: 'top' } }, 'text', {
          text: { value: title, size: typeScale.title, font: 'lettering', color: '#ffffff', valign: 'middle', fit: 'shrink', oneLine: true },
        });
        if (el.takeFlag('help')) {
          const beside: Placement = { ...bar, x: 36 + width, y: 2, w: 72, h: 72, follow: { x: 'left', y: 'top' } };
          addNode(new Element('com', { name: 'btn_help' }, el.line), scope, beside, 'component', { src: scope.build.resolveAddress('help', el) });
        }
      }
      const back = el.take('back');
      if (back) {
        // Ends 16 above the lower edge: in a height of 1136 it covers 1040 to 1120. The value of
        // `back` becomes the name of the button.
        const corner: Placement = { ...whole, x: 16, y: whole.h - 96, w: 96, h: 80, follow: { x: 'left', y: 'bottom' } };
        addNode(new Element('com', { name: back }, el.line), scope, corner, 'component', { src: scope.build.resolveAddress('back', el) });
      }
      // The list is aligned to the right, so the narrower area keeps its last chip 16 away from
      // the edge.
      addCostBar(el, scope, { ...whole, x: 0, y: 12, w: whole.w - 16, h: 60, follow: { x: 'right', y: 'top' } });
    },
  },
};

/** Adds the currency bar, which framed windows look for. Its buttons have the item ids as names. */
function addCostBar(el: Element, scope: Scope, area: Placement): void {
  const cost = el.take('cost');
  if (cost === undefined) return;
  const ids = cost.split(',').map((s) => s.trim());
  // An empty `cost` fails here too, since splitting it gives one empty id.
  if (ids.some((id) => !/^\d+$/.test(id))) throw new SourceError(el.line, `cost="${cost}" should list item ids`);
  addCostList(new Element('cost', { name: 'LABEL_COST' }, el.line), scope, area, ids, 'right');
}

/**
 * `el` supplies the attributes of the list node. Each id becomes both the name of a row and the
 * key to its icon.
 */
export function addCostList(el: Element, scope: Scope, place: Placement, ids: string[], align: 'left' | 'center' | 'right'): void {
  addNode(el, scope, place, 'list', {
    list: {
      item: scope.build.resolveAddress('chip', el), layout: 'row', gapX: 10, scroll: false, select: 'none', align,
      rows: ids.map((id) => ({ name: id, icon: scope.build.getItemIconAddress(id) })),
    },
  });
}
