/*
 * Holds the compilers of the basic elements, found by tag in `elementCompilers`. Each works in two
 * phases: it returns a box that can tell its natural size, and layout later calls the box's `emit`
 * with the final place, which adds the nodes. Containers nest this scheme, measuring and laying
 * out their own boxes inside their `emit`. What children inherit, such as alignment, show
 * conditions and the group, travels down in a copied `Scope`.
 */
import type { LayoutData, TextData } from '@/platform/ui/files/format.ts';
import { color, type as typeScale } from '../../../content/ui/skin.ts';
import { compileList } from './list.ts';
import { addNode, createBox, readPages, readSelects, readShowConditions, type Scope } from './node.ts';
import { groupAlternatives, layOut, measureFlow, readFlow, type Box, type Flow, type Placement } from './place.ts';
import { addButtonStates } from './skin/button-states.ts';
import { lineHeight, measureText } from './text.ts';
import { SourceError, type Element } from './xml.ts';

export type ElementCompiler = (el: Element, scope: Scope) => Box;

function compileElement(el: Element, scope: Scope): Box {
  const maker = elementCompilers[el.tag];
  if (!maker) throw new SourceError(el.line, `no element <${el.tag}>`);
  return maker(el, scope);
}

/**
 * Transitions take no space; `compileComponent` reads them after layout.
 */
const tagsWithoutBox = new Set(['transition']);
export function compileChildren(el: Element, scope: Scope, flow: Flow): Box[] {
  const boxes = el.children.filter((c) => !tagsWithoutBox.has(c.tag)).map((c) => {
    const box = compileElement(c, scope);
    // Must be set before `groupAlternatives`, which puts children that are never visible together
    // in one place. Two such children of height 40 take up 40 pixels, not 80.
    box.shows = readShowConditions(c, scope);
    return box;
  });
  return groupAlternatives(boxes, flow);
}

/**
 * Keeps a node at its distance from the left and top edges. It is used where something else
 * already does the moving.
 */
const fixedCorner: Placement['follow'] = { x: 'left', y: 'top' };

/**
 * Lays out children in a row or column. A container is an object at run time only if it has a name or is live: a live
 * container closes the gaps of hidden members.
 */
export function compileContainer(el: Element, scope: Scope, flow: Flow, options: { wide?: boolean; behind?(place: Parameters<Box['emit']>[0], inner: Scope): void } = {}): Box {
  const live = el.takeFlag('live') ?? false;
  // A live container needs a node, so it gets a generated name if it has none. A container with
  // neither leaves no node, and its members go straight into the component.
  const name = el.take('name') ?? (live ? scope.build.createUniqueName() : undefined);
  const below = el.take('below') ?? scope.below;
  // A live group moves its members along, so they need no `below`.
  const inner: Scope = { ...scope, shows: [...scope.shows, ...readShowConditions(el, scope)], align: flow.align, below: live ? undefined : below };
  // Without a name, members stay in the group of the container further out, which the copied scope
  // still holds.
  if (name) inner.group = name;
  // Also reaches nested containers through the copied scope. There, touch="true" doesn't undo it.
  if (el.takeFlag('touch') === false) inner.untouchable = true;
  const boxes = compileChildren(el, inner, flow);
  return createBox(el, {
    wide: options.wide ?? true,
    natural: (width) => measureFlow(boxes, flow, width),
    emit(place) {
      if (name) {
        const layout: LayoutData = { kind: live ? flow.kind : 'none', gap: flow.gap };
        // Only the alignment along the flow matters here: horizontal for a row, vertical for a
        // column. Left and top are left out of the data, center and middle become "center", right
        // and bottom become "end".
        const side = flow.kind === 'row' ? flow.align : flow.valign;
        if (live && side !== 'left' && side !== 'top') layout.align = side === 'center' || side === 'middle' ? 'center' : 'end';
        // Either the group or its members follow the component's edges, never both. A live group does,
        // because it moves its members along. The members of any other group do so themselves.
        addNode(el, { ...scope, below: live ? below : undefined }, live ? place : { ...place, follow: fixedCorner }, 'group', { name, layout });
      }
      // Comes after the group's node and before the members, so that what it adds lies between
      // them in the order of children.
      options.behind?.(place, inner);
      layOut(boxes, flow, live ? { ...place, follow: fixedCorner } : place, scope.build.createOverflowReporter(el, scope, flow.kind));
    },
  });
}

const textStyles = Object.keys(typeScale) as (keyof typeof typeScale)[];

export function readText(el: Element, scope: Scope): TextData {
  const style = el.takeChoice('style', textStyles) ?? 'body';
  const data: TextData = {
    value: el.take('text') ?? el.text,
    size: el.takeNumber('size') ?? typeScale[style],
    color: color(el.take('color') ?? (scope.dark ? 'white' : style === 'note' ? 'soft' : 'ink')),
  };
  if (data.size < typeScale.note) scope.build.reportFault(el, scope, `letters of ${data.size} can't be read on a phone, ${typeScale.note} is the smallest size`);
  if (style === 'title') data.font = 'lettering';
  // Heads are bold by default, and bold="false" turns that off. Other styles are bold only on
  // request.
  if (el.takeFlag('bold') ?? style === 'head') data.bold = true;
  const stroke = el.take('stroke');
  if (stroke) {
    // "ink 6" gives a stroke of 6 pixels in the colour ink, "ink" alone one of 4.
    const [name, width = '4'] = stroke.split(' ');
    data.stroke = [color(name!), Number(width)];
  }
  // Texts take over the alignment of their container, so those in a centred column are centred
  // without saying so.
  const align = el.takeChoice('align', ['left', 'center', 'right']) ?? scope.align;
  if (align && align !== 'left') data.align = align;
  const valign = el.takeChoice('valign', ['top', 'middle', 'bottom']);
  if (valign && valign !== 'top') data.valign = valign;
  const leading = el.takeNumber('leading');
  if (leading) data.leading = leading;
  return data;
}

function compileText(el: Element, scope: Scope, type: 'text' | 'rich'): Box {
  const data = readText(el, scope);
  const fit = el.takeChoice('fit', ['both', 'height', 'shrink', 'cut', 'none']);
  // True when attributes set the width, so that it says nothing about the length of the text.
  const boxed = (el.has('w') || el.has('left') && el.has('right') || el.has('fill'));
  return createBox(el, {
    wide: true,
    natural: (width) => {
      // An empty text is measured as a space, which keeps the height of one line. Its width stays
      // open. Once a width is given, only the height after wrapping is of interest.
      const m = measureText(data.value || ' ', data.size, width);
      return width === undefined ? (data.value ? m : { h: m.h }) : { h: m.h };
    },
    emit(place) {
      // Less than 1.9 line heights can't hold two lines. With a line height of 30, a box below 57
      // pixels counts as one line.
      const oneLine = place.h < lineHeight(data.size) * 1.9;
      const follows = !boxed && place.w <= measureText(data.value, data.size).w + 1;
      // The first match decides. A written `fit` wins. A given height, a vertical alignment other
      // than top, or a fixed width on one line means that letters shrink. A box as wide as its
      // text, without alignment, grows both ways. Other plain texts on one line shrink, and the
      // rest grow in height. So w="60" gives "shrink" on one line and "height" on three.
      data.fit = fit ?? (el.has('h') || (data.valign && data.valign !== 'top') || boxed && oneLine ? 'shrink' : follows && !data.align ? 'both' : type === 'text' && oneLine ? 'shrink' : 'height');
      if (data.fit === 'shrink' && oneLine) data.oneLine = true;
      // Letters that shrink leave some height over; this splits it evenly above and below them.
      if (data.fit === 'shrink' && data.valign === undefined) data.valign = 'middle';
      // The data format has no entry for "both": a missing `fit` stands for it.
      if (data.fit === 'both') delete data.fit;
      scope.build.checkText(el, scope, data, place);
      addNode(el, scope, place, type, { text: data });
    },
  });
}

const createGraphCompiler = (shape: 'rect' | 'ellipse' | 'empty'): ElementCompiler => (el, scope) => createBox(el, {
  emit(place) {
    const radius = el.takeNumber('radius'), line = el.take('line')?.split(' ');
    const data = { shape: radius && shape === 'rect' ? 'round' as const : shape, color: color(el.take('color') ?? 'ink'), radius, line: line && [color(line[0]!), Number(line[1] ?? 2)] as [string, number] };
    addNode(el, scope, place, 'graph', { graph: shape === 'empty' ? { shape } : data });
  },
});

const fillMethods = { x: 'x', y: 'y', radial: 'radial' } as const;

/** Functions that compile the elements. Key: tag. `skin/elements.ts` adds further ones. */
export const elementCompilers: Record<string, ElementCompiler> = {
  text: (el, scope) => compileText(el, scope, 'text'),
  rich: (el, scope) => compileText(el, scope, 'rich'),
  row: (el, scope) => compileContainer(el, scope, readFlow(el, 'row', { gap: 12 })),
  column: (el, scope) => compileContainer(el, scope, readFlow(el, 'column', { gap: 8, align: scope.align })),
  rect: createGraphCompiler('rect'),
  ellipse: createGraphCompiler('ellipse'),
  empty: createGraphCompiler('empty'),
  // Leaves no node, only a gap. Without `w` and `h` it grows and so pushes its siblings apart.
  space: (el) => ({ el, wide: false, grow: !el.has('w') && !el.has('h'), measure: () => ({ w: el.takeNumber('w') ?? 0, h: el.takeNumber('h') ?? 0 }), emit: () => {} }),
  list: compileList,

  img(el, scope) {
    const src = scope.build.resolveAddress(el.take('src') ?? '', el);
    addButtonStates(el, scope, el.attrs.src ?? '');
    // "y:0.5" fills half of the picture along y. Without an amount it is filled completely, and an
    // unknown method counts as x.
    const part = el.take('part')?.split(':'), tint = el.take('color'), flip = el.takeChoice('flip', ['x', 'y', 'xy']);
    return createBox(el, {
      natural: () => scope.build.pictureSize(src),
      emit: (place) => addNode(el, scope, place, 'image', {
        src,
        image: tint || part || flip ? { color: tint && color(tint), flip, fill: part && { method: fillMethods[part[0] as 'x'] ?? 'x', amount: Number(part[1] ?? 1) } } : undefined,
      }),
    });
  },

  icon(el, scope) {
    const w = el.takeNumber('w') ?? 48;
    // Pictures with /gi_ in their address are tinted even without `color`, white on dark ground
    // and ink elsewhere. Others keep their own colours unless the source gives one.
    const src = scope.build.resolveAddress(el.take('src') ?? '', el, w), tint = el.take('color') ?? (src.includes('/gi_') ? scope.dark ? 'white' : 'ink' : undefined);
    return createBox(el, {
      natural: () => ({ w, h: w }),
      emit: (place) => addNode(el, scope, place, 'image', { src, image: tint ? { color: color(tint) } : undefined }),
    });
  },

  loader(el, scope) {
    const src = el.take('src');
    const fill = el.takeChoice('fit', ['none', 'fit', 'cover', 'stretch', 'fitWidth', 'fitHeight']) ?? 'fit';
    const align = el.takeChoice('align', ['left', 'center', 'right']) ?? 'center', valign = el.takeChoice('valign', ['top', 'middle', 'bottom']) ?? 'middle';
    const auto = el.takeFlag('auto'), tint = el.take('color'), pixelated = el.takeFlag('pixelated');
    return createBox(el, {
      natural: () => ({ w: 96, h: 96 }),
      emit: (place) => addNode(el, scope, place, 'loader', { src: src && scope.build.resolveAddress(src, el), loader: { fill, align, valign, auto, color: tint && color(tint), pixelated } }),
    });
  },

  clip(el, scope) {
    const src = scope.build.resolveAddress(el.take('src') ?? '', el);
    const playing = el.takeFlag('playing'), frame = el.takeNumber('frame');
    return createBox(el, {
      natural: () => scope.build.pictureSize(src),
      // Compares with undefined, because playing="false" and frame="0" are settings that must be
      // kept.
      emit: (place) => addNode(el, scope, place, 'clip', { src, clip: playing === undefined && frame === undefined ? undefined : { playing, frame } }),
    });
  },

  com: (el, scope) => component(el, scope, scope.build.resolveAddress(el.take('is') ?? '', el)),

  box(el, scope) {
    // The content must be compiled first, because `component` asks for the size of the component
    // at this address.
    const address = scope.build.compileInnerComponent(el, scope, el.take('as'));
    return component(el, scope, address, { wide: el.has('grow') && !el.has('w') });
  },

  group(el, scope) {
    // The flow is fixed instead of read from the element, so members without a position stack
    // without gaps.
    const flow: Flow = { kind: 'column', gap: 0, pad: [0, 0, 0, 0], align: 'center', valign: 'top' };
    return compileContainer(el, scope, flow);
  },
};

/** Compiles an instance of a component, with the properties that its kind has. */
export function component(el: Element, scope: Scope, src: string, own: { title?: string; wide?: boolean; icon?: string } = {}): Box {
  // Text counts as the title only if there are no child elements, and empty text gives no title at
  // all.
  const title = own.title ?? el.take('title') ?? (el.children.length ? undefined : el.text || undefined);
  const icon = own.icon ?? el.take('icon'), selected = el.takeFlag('selected'), pages = readPages(el);
  const selects = readSelects(el, scope), value = el.takeNumber('value'), max = el.takeNumber('max');
  return createBox(el, {
    wide: own.wide ?? false,
    // A wide instance names only its height and leaves its width to the container.
    natural: () => own.wide ? { h: scope.build.componentSize(src).h } : scope.build.componentSize(src),
    emit: (place) => addNode(el, scope, place, 'component', {
      src, title, icon: icon && scope.build.resolveAddress(icon, el), selected, value, max, pages, selects,
    }),
  });
}
