import { callSafely } from './error-reporting.ts';
import type { Timer } from './timer.ts';

const BACK_OVERSHOOT = 1.70158;

export const easings = {
  linear: (t: number) => t,
  quadIn: (t: number) => t * t,
  quadOut: (t: number) => t * (2 - t),
  quadInOut: (t: number) => (t < 0.5 ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t)),
  cubicOut: (t: number) => 1 - (1 - t) ** 3,
  quintIn: (t: number) => t ** 5,
  sineIn: (t: number) => 1 - Math.cos((t * Math.PI) / 2),
  sineOut: (t: number) => Math.sin((t * Math.PI) / 2),
  sineInOut: (t: number) => (1 - Math.cos(t * Math.PI)) / 2,
  backIn: (t: number) => t * t * ((BACK_OVERSHOOT + 1) * t - BACK_OVERSHOOT),
  backOut: (t: number) => (t - 1) * (t - 1) * ((BACK_OVERSHOOT + 1) * (t - 1) + BACK_OVERSHOOT) + 1,
  bounceOut: (t: number) => {
    const n = 7.5625;
    if (t < 1 / 2.75) return n * t * t;
    if (t < 2 / 2.75) return n * (t -= 1.5 / 2.75) * t + 0.75;
    if (t < 2.5 / 2.75) return n * (t -= 2.25 / 2.75) * t + 0.9375;
    return n * (t -= 2.625 / 2.75) * t + 0.984375;
  },
} satisfies Record<string, (t: number) => number>;

export type EasingName = keyof typeof easings;

type ApplyValues = (values: readonly number[], progress: number) => void;

const runningTweens: Tween[] = [];

/** An animation of one or more numbers. Made by `tween`, `tweenValues` and `shake`. */
export class Tween {
  private elapsed = 0;
  private delaySeconds = 0;
  private rounds = 1;
  private yoyo = false;
  private easing = easings.quadOut;
  private clock: Pick<Timer, 'delta'> | null = null;
  private updateCallback: ApplyValues | null = null;
  private endCallback: (() => void) | null = null;
  private from: readonly number[] | null;
  private currentValues: number[];
  dead = false;

  constructor(
    readonly target: object | null,
    readonly fields: readonly string[] | null,
    from: readonly number[] | (() => readonly number[]),
    private readonly to: readonly number[],
    private readonly seconds: number,
    private readonly apply: ApplyValues,
  ) {
    this.from = typeof from === 'function' ? null : from;
    this.getStartValues = typeof from === 'function' ? from : null;
    this.currentValues = to.slice();
    runningTweens.push(this);
  }
  private getStartValues: (() => readonly number[]) | null;

  ease(name: EasingName): this {
    this.easing = easings[name];
    return this;
  }
  delay(seconds: number): this {
    this.delaySeconds = seconds;
    return this;
  }
  /** `rounds`: -1 repeats the tween forever. `yoyo`: whether every second round runs backwards. */
  repeat(rounds: number, yoyo = false): this {
    this.rounds = rounds < 0 ? Infinity : rounds;
    this.yoyo = yoyo;
    return this;
  }
  /** Lets the tween follow a game clock, with its speed and its pauses, instead of real time. */
  useClock(clock: Pick<Timer, 'delta'>): this {
    this.clock = clock;
    return this;
  }
  onUpdate(fn: ApplyValues): this {
    this.updateCallback = fn;
    return this;
  }
  onEnd(fn: () => void): this {
    this.endCallback = fn;
    return this;
  }
  kill(): void {
    this.dead = true;
  }

  step(realSeconds: number): void {
    this.elapsed += this.clock ? this.clock.delta / 1000 : realSeconds;
    const t = this.elapsed - this.delaySeconds;
    if (t < 0) return;
    this.from ??= this.getStartValues!();
    const round = this.seconds > 0 ? t / this.seconds : Infinity;
    const over = round >= this.rounds;
    const whole = over ? this.rounds - 1 : Math.floor(round);
    const part = over ? 1 : round - whole;
    const value = this.easing(this.yoyo && whole % 2 === 1 ? 1 - part : part);
    for (let i = 0; i < this.to.length; i++) {
      const a = this.from[i]!;
      this.currentValues[i] = a + (this.to[i]! - a) * value;
    }
    callSafely('tween', this.apply, null, [this.currentValues, value]);
    if (!this.dead && this.updateCallback) callSafely('tween', this.updateCallback, null, [this.currentValues, value]);
    if (over && !this.dead) {
      this.dead = true;
      if (this.endCallback) callSafely('tween end', this.endCallback, null, []);
    }
  }
}

/** Animates number fields of an object to the given values: `tween(view, { x: 40, alpha: 0 }, 0.3)`. */
export function tween<T extends object>(target: T, to: { [K in keyof T]?: number }, seconds: number): Tween {
  const fields = Object.keys(to);
  const object = target as Record<string, number>;
  const set: ApplyValues = (v) => {
    for (let i = 0; i < fields.length; i++) object[fields[i]!] = v[i]!;
  };
  return new Tween(target, fields, () => fields.map((f) => object[f]!), fields.map((f) => (to as Record<string, number>)[f]!), seconds, set);
}

/** Animates numbers from one list to another and passes them to `apply` in every frame. `target` and `fields` are only needed for `killTweens`. */
export function tweenValues(target: object | null, from: number | readonly number[], to: number | readonly number[], seconds: number, apply: ApplyValues = () => {}, fields: readonly string[] | null = null): Tween {
  const list = (v: number | readonly number[]) => (typeof v === 'number' ? [v] : v);
  return new Tween(target, fields, list(from), list(to), seconds, apply);
}

/** Shakes x and y about where they are and puts them back at the end. */
export function shake(target: { x: number; y: number }, amplitude: number, seconds: number): Tween {
  const { x, y } = target;
  const set: ApplyValues = (_, progress) => {
    const a = progress < 1 ? amplitude : 0;
    target.x = x + (Math.random() * 2 - 1) * a;
    target.y = y + (Math.random() * 2 - 1) * a;
  };
  return new Tween(target, ['x', 'y'], [0], [1], seconds, set).ease('linear');
}

/** Stops the tweens of a target where they are; their end callbacks don't run. With `fields`, only the tweens that change one of these. */
export function killTweens(target: object, ...fields: string[]): void {
  for (const t of runningTweens) if (t.target === target && (!fields.length || t.fields?.some((f) => fields.includes(f)))) t.dead = true;
}

export function getTweenCount(): number {
  return runningTweens.reduce((n, t) => n + (t.dead ? 0 : 1), 0);
}

export function stepTweens(realMs: number): void {
  const end = runningTweens.length;
  for (let i = 0; i < end; i++) if (!runningTweens[i]!.dead) runningTweens[i]!.step(realMs / 1000);
  let kept = 0;
  for (const t of runningTweens) if (!t.dead) runningTweens[kept++] = t;
  runningTweens.length = kept;
}
