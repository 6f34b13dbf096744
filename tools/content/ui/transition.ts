/*
 * Turns a transition element into plain step data and stores it under its name in the component's
 * data. Each step comes either from a ready-made movement or from the element's own attributes,
 * and is then copied once per target with its own start time. Reading also touches the targets: a
 * child that is scaled or rotated may get a pivot. Mistakes in the source end in a `SourceError`
 * with the element's line.
 */
import type { TransitionStep } from '@/platform/ui/files/format.ts';
import { color } from '../../../content/ui/skin.ts';
import type { Scope } from './node.ts';
import { SourceError, type Element } from './xml.ts';

type UntargetedStep = Omit<TransitionStep, 'target'>;

/** Ready-made movements. x and y are counted from the designed place. */
const presets: Record<string, UntargetedStep[]> = {
  'fade-in': [{ at: 0, for: 0.25, set: { alpha: 1 }, from: { alpha: 0 } }],
  'fade-out': [{ at: 0, for: 0.25, set: { alpha: 0 }, from: { alpha: 1 } }],
  pop: [{ at: 0, for: 0.3, ease: 'backOut', set: { scaleX: 1, scaleY: 1 }, from: { scaleX: 0.6, scaleY: 0.6 } }, { at: 0, for: 0.15, set: { alpha: 1 }, from: { alpha: 0 } }],
  rise: [{ at: 0, for: 0.3, ease: 'quadOut', relative: true, set: { y: 0 }, from: { y: 40 } }, { at: 0, for: 0.2, set: { alpha: 1 }, from: { alpha: 0 } }],
  drop: [{ at: 0, for: 0.35, ease: 'backOut', relative: true, set: { y: 0 }, from: { y: -60 } }, { at: 0, for: 0.2, set: { alpha: 1 }, from: { alpha: 0 } }],
  shake: [{ at: 0, for: 0.4, set: { shake: 8 } }],
  pulse: [{ at: 0, for: 0.5, ease: 'sineInOut', set: { scaleX: 1.08, scaleY: 1.08 }, from: { scaleX: 1, scaleY: 1 }, repeat: 2, yoyo: true }],
  spin: [{ at: 0, for: 1.2, ease: 'linear', set: { rotation: 360 }, from: { rotation: 0 } }],
  blink: [{ at: 0, for: 0.4, set: { alpha: 0.25 }, from: { alpha: 1 }, repeat: 2, yoyo: true }],
  float: [{ at: 0, for: 0.9, ease: 'sineInOut', relative: true, set: { y: -10 }, from: { y: 0 }, repeat: 2, yoyo: true }],
};

/**
 * One attribute can set several properties: `scale="2"` sets both `scaleX` and `scaleY` to 2.
 */
const numberAttributes: Record<string, string[]> = { x: ['x'], y: ['y'], w: ['width'], h: ['height'], scale: ['scaleX', 'scaleY'], alpha: ['alpha'], rotation: ['rotation'], shake: ['shake'], frame: ['frame'], size: ['fontSize'] };
const textAttributes = ['color', 'text', 'icon', 'src', 'visible', 'page', 'play', 'sound', 'gray'];

export function readTransition(el: Element, scope: Scope): void {
  const name = el.take('name');
  if (!name) throw new SourceError(el.line, 'a transition needs a name');
  const auto = el.takeFlag('auto'), times = el.take('times');
  // Without children, the element is its own single step. With children, step attributes such as
  // `target` on the parent aren't read here.
  const steps = el.children.length ? el.children.flatMap((c) => readStep(c, scope)) : readStep(el, scope);
  scope.data.transitions ??= {};
  // `loop` is stored as -1. A second transition of the same name replaces the first.
  scope.data.transitions[name] = { steps, ...(auto && { auto }), ...(times && { times: times === 'loop' ? -1 : Number(times) }) };
}

function readStep(el: Element, scope: Scope): TransitionStep[] {
  // Without a `target` this gives one empty name, so the step is still produced once, with an
  // empty target.
  const targets = (el.take('target') ?? '').split(',').map((s) => s.trim());
  const at = el.takeNumber('at') ?? 0, duration = el.takeNumber('for'), stagger = el.takeNumber('stagger') ?? 0;
  const preset = el.take('preset');
  if (preset && !presets[preset]) throw new SourceError(el.line, `no preset ${preset}; there are ${Object.keys(presets).join(', ')}`);
  // With a preset, the element's own values such as `alpha` are never taken, so they stay among
  // the unread attributes.
  const steps = preset ? presets[preset]! : [readOwnStep(el, duration)];
  return targets.flatMap((target, i) => {
    const node = scope.data.children.find((c) => c.name === target);
    if (target && !node) throw new SourceError(el.line, `transition: no child ${target}`);
    return steps.map((s) => {
      // Scaling and turning happen around the middle, unless the child already has a pivot.
      if (node && ('scaleX' in s.set || 'rotation' in s.set)) node.pivot ??= [0.5, 0.5];
      // `at` and `for` must follow the spread to override it. With `at` 0.5 and `stagger` 0.1,
      // three targets of a preset starting at 0 start at 0.5, 0.6 and 0.7. A given duration
      // replaces that of every step in the preset. The copies are shallow and share `set` and
      // `from` with the preset, so these must not be changed later.
      return { target, ...s, at: s.at + at + i * stagger, ...(preset && duration !== undefined && { for: duration }) };
    });
  });
}

function readOwnStep(el: Element, duration?: number): UntargetedStep {
  const set: Record<string, string | number | boolean> = {}, from: Record<string, string | number> = {};
  for (const { property, controller, value } of el.takePageValues()) {
    // Start values are written like `from.alpha="0"`. Dotted attributes count as read once taken,
    // so unknown ones have to be rejected here.
    if (property !== 'from' || !numberAttributes[controller]) throw new SourceError(el.line, `unknown ${property}.${controller}`);
    for (const n of numberAttributes[controller]) from[n] = Number(value);
  }
  for (const [key, names] of Object.entries(numberAttributes)) {
    const value = el.takeNumber(key);
    if (value !== undefined) for (const n of names) set[n] = value;
  }
  for (const key of textAttributes) {
    const value = el.take(key);
    if (value !== undefined) set[key] = key === 'color' ? color(value) : value === 'true' || value === 'false' ? value === 'true' : value;
  }
  // Start values alone aren't enough: at least one end value is needed.
  if (!Object.keys(set).length) throw new SourceError(el.line, 'this step changes nothing');
  const step: UntargetedStep = { at: 0, set };
  if (duration) step.for = duration;
  const ease = el.take('ease'), repeat = el.takeNumber('repeat'), yoyo = el.takeFlag('yoyo');
  if (ease) step.ease = ease;
  if (repeat) step.repeat = repeat;
  if (yoyo) step.yoyo = true;
  if (Object.keys(from).length) step.from = from;
  // Movements count from the designed place unless `relative="false"`. The flag is taken first, so
  // that it counts as read even in a step without `x` or `y`.
  if (el.takeFlag('relative') !== false && ('x' in set || 'y' in set)) step.relative = true;
  return step;
}
