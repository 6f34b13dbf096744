/*
 * Compiles one component, either a whole source file or an element nested in another component.
 * Attributes are read first, then the children become boxes that can be measured but have no place
 * yet. Their measure helps to decide the component's size, and only then does layout turn the
 * boxes into nodes. Tags listed in `rootOptions` can step in before the children compile, behind
 * them and in front of them.
 */
import type { ComponentData, ComponentKind, ControllerData } from '@/platform/ui/files/format.ts';
import { buttonSounds } from '../../../content/ui/skin.ts';
import { compileChildren } from './elements.ts';
import type { Scope } from './node.ts';
import type { PackageBuild } from './package.ts';
import { layOut, measureFlow, readFlow, type Flow } from './place.ts';
import './skin/elements.ts';
import { rootOptions } from './skin/roots.ts';
import { readTransition } from './transition.ts';
import { SourceError, type Element } from './xml.ts';

const kindByTag: Record<string, ComponentKind> = { button: 'button', label: 'label', progress: 'progress', slider: 'slider', combo: 'combo' };

const MIN_WINDOW_HEIGHT = 300;

/** Compiles the first element of a file, or one written inside another component. */
export function compileComponent(el: Element, build: PackageBuild, name: string, outer?: Scope): ComponentData {
  const root = rootOptions[el.tag];
  // An explicit `kind` goes before the tag, and the tag before the default of the root options.
  const kind = kindByTag[el.takeChoice('kind', Object.keys(kindByTag)) ?? el.tag] ?? root?.kind;
  const data: ComponentData = { size: [0, 0], children: [] };
  if (kind) data.kind = kind;
  readOwnAttributes(el, data);
  readKindAttributes(el, data, build);

  // Show conditions start empty, but `dark` passes from the outer component, so that texts in here
  // choose their colour for the same background.
  const scope: Scope = { build, name, data, shows: [], dark: outer?.dark };
  const size = outer && el.tag !== 'item' && el.tag !== 'row-item' ? readInnerSize(el) : el.takeSize('size') ?? readInnerSize(el);
  const flow: Flow = readFlow(el, root?.flow ?? 'column', root?.base);
  scope.align = root?.textAlign ?? flow.align;
  // Runs before the children compile, so that a change to `scope` or `flow` reaches them.
  root?.begin?.(el, scope, flow);
  const boxes = compileChildren(el, scope, flow);
  const wanted = measureFlow(boxes, flow, size[0]);
  const fitted = root?.fits && wanted.h && Math.max(MIN_WINDOW_HEIGHT, wanted.h);
  // The written size wins, then the root's, then the measured one, then 100. For a root that fits
  // its content, height comes from the content before the root's default, but is at least 300:
  // content of 240 gives 300, content of 420 gives 420.
  data.size = [size[0] ?? root?.size?.[0] ?? wanted.w ?? 100, size[1] ?? (fitted || root?.size?.[1]) ?? wanted.h ?? 100];
  const scrolls = !!data.overflow && data.overflow !== 'hidden';
  const whole = { x: 0, y: 0, w: data.size[0], h: data.size[1], ox: 0, oy: 0, follow: { x: 'width', y: 'height' } as const };
  root?.behind?.(el, scope, whole);
  // Content may be larger than a component that scrolls, so overflow is reported only for the
  // others, including those with overflow="hidden".
  layOut(boxes, flow, whole, scrolls ? undefined : build.createOverflowReporter(el, scope, flow.kind));
  root?.front?.(el, scope, whole);
  for (const t of el.children) if (t.tag === 'transition') readTransition(t, scope);
  // Possible only after layout, which creates the children that the mask can name.
  if (data.mask && !data.children.some((c) => c.name === data.mask)) throw new SourceError(el.line, `mask="${data.mask}": no such child`);
  return data;
}

/** Reads the attributes of the component itself, which don't depend on its children. */
function readOwnAttributes(el: Element, data: ComponentData): void {
  const controllers = readControllers(el.take('controllers') ?? ''), overflow = el.takeChoice('overflow', ['hidden', 'scrollX', 'scrollY', 'scroll']);
  const mask = el.take('mask'), pivot = el.take('pivot');
  if (controllers.length) data.controllers = controllers;
  if (overflow) data.overflow = overflow;
  if (mask) data.mask = mask;
  if (el.takeFlag('hole')) data.hole = true;
  if (el.takeFlag('solid')) data.solid = true;
  if (pivot) data.pivot = pivot.split(',').map(Number) as [number, number];
}

/**
 * A nested element may use `size` for something else, as in size="s" on a button, so only the form
 * 40x30 counts as pixels here. Anything else is left alone, and `w` and `h` fill in.
 */
function readInnerSize(el: Element): [number | undefined, number | undefined] {
  const number = (name: string) => (/^\d+$/.test(el.take(name) ?? '') ? Number(el.attrs[name]) : undefined);
  const size = /^\d+x\d+$/.test(el.attrs.size ?? '') ? el.takeSize('size') : undefined;
  return [size?.[0] ?? number('w'), size?.[1] ?? number('h')];
}

/**
 * "state:go,*done;tab:3" gives state with the pages go and done, done selected, and tab with the
 * pages 0, 1 and 2. A name without a colon gets the pages 0 and 1.
 */
function readControllers(text: string): ControllerData[] {
  return text.split(';').map((s) => s.trim()).filter(Boolean).map((part) => {
    const colon = part.indexOf(':');
    const name = colon < 0 ? part : part.slice(0, colon).trim();
    const listed = (colon < 0 ? '2' : part.slice(colon + 1)).split(',').map((s) => s.trim());
    // A single number is a count, but "1,2" lists two pages with these names.
    const pages = listed.length === 1 && /^\d+$/.test(listed[0]!) ? Array.from({ length: Number(listed[0]) }, (_, i) => String(i)) : listed;
    const selected = pages.findIndex((p) => p.startsWith('*'));
    const data: ControllerData = { name, pages: pages.map((p) => p.replace(/^\*/, '')) };
    // A star on the first page, or none at all, leaves `selected` out.
    if (selected > 0) data.selected = selected;
    return data;
  });
}

const soundPath = (name?: string) => name && (name.includes('/') ? name : `res/audio/${name}.mp3`);

function readKindAttributes(el: Element, data: ComponentData, build: PackageBuild): void {
  if (data.kind === 'button') {
    const mode = el.takeChoice('mode', ['plain', 'check', 'radio']), own = el.take('sound'), pressScale = el.takeNumber('press');
    const selectedTitle = el.take('selectedTitle');
    // An own sound replaces both defaults: the off sound is set just for a check button without
    // the attribute `sound`.
    const sound = soundPath(own ?? buttonSounds[mode as 'radio']), soundOff = mode === 'check' && own === undefined ? soundPath(buttonSounds.off) : undefined;
    if (mode ?? sound ?? pressScale ?? selectedTitle) data.button = { mode, sound, soundOff, pressScale, selectedTitle };
  }
  if (data.kind === 'progress' || data.kind === 'slider') {
    const title = el.takeChoice('label', ['percent', 'value/max', 'value', 'max', 'none']);
    data.progress = { min: el.takeNumber('min'), max: el.takeNumber('max'), value: el.takeNumber('value'), title, reverse: el.takeFlag('reverse') };
  }
  if (data.kind === 'combo') data.combo = { dropdown: build.resolveAddress(el.take('dropdown') ?? 'droplist', el), items: el.take('items')?.split(','), visibleRows: el.takeNumber('visibleRows') };
}
