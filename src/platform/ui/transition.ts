/*
 * Plays timed property changes, sounds, page changes, shaking and other transitions on a component
 * and its children. `play` prepares a round and a frame loop, `step` hands the time of each frame
 * to `advance`, and that passes the steps that are due to `updateStep`. Property values go out
 * through `writeValue`, which notes in the shared `origins` what the property reads afterwards.
 * The next round compares with that note to put the properties back first. `beginRound` has to run
 * before a step starts, because it creates the origins that the step looks up.
 */
import { type Callback, runCallback } from '../handler.ts';
import { sound } from '../sound.ts';
import { updateTimer } from '../timer.ts';
import { type EasingName, easings } from '../tween.ts';
import { parseColor, formatColor } from './art.ts';
import { UIComponent } from './component.ts';
import type { TransitionData, TransitionStep } from './files/format.ts';
import { getProperty, setProperty } from './gears.ts';
import type { UIObject } from './object.ts';

type Value = number | string | boolean;

interface RunningStep {
  data: TransitionStep;
  target: UIObject;
  ease: (t: number) => number;
  /** Start and end value of each property; null until the step begins. */
  values: { origin: Origin; from: Value; to: Value }[] | null;
  done: boolean;
}

/** `value`: value of the property before the transition first changed it. `lastWritten`: the value that the transition wrote last; null before that. */
interface Origin {
  target: UIObject;
  property: string;
  value: Value;
  lastWritten: Value | null;
}

/** Keys of a step's `set` that start an action. All others are properties of the target. */
const ACTION_KEYS = ['page', 'play', 'sound', 'shake'];

/** An animation of a component and its children, described in the package. `stop` and `pause` leave everything where it is. */
export class Transition {
  isPaused = false;
  readonly auto: boolean;
  private steps: RunningStep[] = [];
  private time = 0;
  /**
   * Counts the current round too; a negative number means without end.
   */
  private roundsLeft = 0;
  private endCallback: Callback = null;
  private isRunning = false;
  private origins: Origin[] = [];

  constructor(readonly owner: UIComponent, readonly name: string, private readonly data: TransitionData) {
    this.auto = !!data.auto;
  }

  get playing(): boolean {
    return this.isRunning;
  }
  /** `times`: -1 repeats forever; the default comes from the package. `delay`: seconds. */
  play(onEnd: Callback = null, times = this.data.times ?? 1, delay = 0): void {
    // A run in progress ends here, and its callback is dropped without being called.
    this.stop();
    if (this.owner.isDisposed) return;
    this.endCallback = onEnd;
    this.roundsLeft = times;
    this.isRunning = true;
    this.isPaused = false;
    this.beginRound();
    // Must come after `beginRound`, which sets the time to 0. With a delay of 0.5, a step at 0
    // starts after half a second. Later rounds start without the delay.
    this.time = -delay;
    updateTimer.frameLoop(1, this, this.step);
    // Steps at time 0 take effect within this call instead of on the next frame.
    if (!delay) this.advance(0);
  }
  stop(): void {
    if (!this.isRunning) return;
    this.isRunning = false;
    this.endCallback = null;
    updateTimer.clear(this, this.step);
  }
  pause(on = true): void {
    this.isPaused = on;
  }

  private beginRound(): void {
    this.time = 0;
    this.steps = [];
    for (const data of this.data.steps) {
      const target = data.target ? this.owner.getChild(data.target) : this.owner;
      if (target) this.steps.push({ data, target, ease: easings[data.ease as EasingName] ?? easings.quadOut, values: null, done: false });
    }
    // All properties are put back before a step starts, because a step without `from` reads its
    // start value from the object.
    for (const { data, target } of this.steps) {
      for (const property in data.set) if (!ACTION_KEYS.includes(property)) this.resetProperty(target, property);
      if (!data.set.shake) continue;
      this.resetProperty(target, 'x');
      this.resetProperty(target, 'y');
    }
  }
  /** Called for each property before a round. Restores its value from before the first round, unless code or a page has changed it meanwhile. */
  private resetProperty(target: UIObject, property: string): void {
    // Example: x was 10 and the transition last wrote 90. If x still reads 90, it goes back to 10.
    // If it reads 40, then 40 becomes the value to return to.
    const now = getProperty(target, property), known = this.findOrigin(target, property);
    if (!known) this.origins.push({ target, property, value: now, lastWritten: null });
    else if (known.lastWritten === now) writeValue(known, known.value);
    else known.value = now;
  }
  private findOrigin(target: UIObject, property: string): Origin | undefined {
    return this.origins.find((o) => o.target === target && o.property === property);
  }

  private step(): void {
    if (!this.isPaused) this.advance(updateTimer.delta / 1000);
  }
  private advance(seconds: number): void {
    this.time += seconds;
    let isUnfinished = false;
    for (const s of this.steps) {
      if (s.done) continue;
      if (this.time >= s.data.at && !s.target.isDisposed) this.updateStep(s, this.time - s.data.at);
      // A step can turn a page or play a transition, and this may lead to a call of `stop`. The
      // remaining steps must then not write any more.
      if (!this.isRunning) return;
      isUnfinished ||= !s.done;
    }
    if (isUnfinished) return;
    // With 3 rounds the counter goes 3, 2, 1, and the end of the round at 1 ends the run.
    if (this.roundsLeft < 0 || this.roundsLeft > 1) {
      if (this.roundsLeft > 0) this.roundsLeft--;
      return this.beginRound();
    }
    // `stop` clears the callback, so it is fetched before. It runs last, which lets it call `play`
    // again.
    const { endCallback } = this;
    this.stop();
    runCallback(endCallback);
  }

  private updateStep(s: RunningStep, passed: number): void {
    const { for: seconds = 0, repeat = 1, yoyo } = s.data;
    s.values ??= this.startStep(s);
    // A step without a duration counts as over at once and jumps to its end value.
    const round = seconds > 0 ? passed / seconds : Infinity;
    const rounds = repeat < 0 ? Infinity : repeat;
    const over = round >= rounds;
    // Example with `for` 0.5, `repeat` 3 and `yoyo`: after 0.7 seconds `round` is 1.4, so `whole`
    // is 1 and the part 0.4 is turned into 0.6. At the end `whole` is 2, which is even, so the
    // step stops at `to`. With `repeat` 2 it stops at `from`.
    const whole = over ? rounds - 1 : Math.floor(round);
    let part = over ? 1 : round - whole;
    if (yoyo && whole % 2 === 1) part = 1 - part;
    const f = s.ease(part);
    for (const { origin, from, to } of s.values) writeValue(origin, interpolate(origin.property, from, to, f, over && f === 1));
    const shake = Number(s.data.set.shake ?? 0);
    // The last update shakes by 0, which puts the target back on its original position.
    if (shake) this.shake(s.target, over ? 0 : shake);
    s.done = over;
  }

  /**
   * Runs once per step and round, because the result is kept in `values`. So a sound or page
   * change isn't repeated on each frame.
   */
  private startStep(s: RunningStep): NonNullable<RunningStep['values']> {
    const { set, from = {}, relative } = s.data;
    const values: NonNullable<RunningStep['values']> = [];
    for (const property in set) {
      const to = set[property as keyof typeof set]!;
      if (property === 'page') setControllerPage(s.target, String(to));
      else if (property === 'play') playTransition(s.target, String(to));
      else if (property === 'sound') sound.play(String(to));
      else if (property !== 'shake') {
        // `relative` affects only x and y: with an original x of 40, a `to` of 10 means 50. A
        // start value read from the object is absolute already and isn't shifted.
        const origin = this.findOrigin(s.target, property)!, add = relative && (property === 'x' || property === 'y') ? Number(origin.value) : 0;
        const shift = (v: Value) => (typeof v === 'number' ? v + add : v);
        const first = from[property as keyof typeof from];
        values.push({ origin, from: first === undefined ? getProperty(s.target, property) : shift(first), to: shift(to) });
      }
    }
    return values;
  }

  private shake(target: UIObject, amplitude: number): void {
    for (const axis of ['x', 'y']) {
      const origin = this.findOrigin(target, axis)!;
      writeValue(origin, Number(origin.value) + (Math.random() * 2 - 1) * amplitude);
    }
  }
}

/** Writes a value without storing it as the object's own. Otherwise a transition that is stopped halfway would overwrite the page's value. */
function writeValue(origin: Origin, value: Value): void {
  const { target, property } = origin;
  if (target.gears) target.gears.setQuietly(property, value);
  else setProperty(target, property, value);
  // Reads the property back, because `resetProperty` later compares with what the property
  // reports, which may differ from the value passed in.
  origin.lastWritten = getProperty(target, property);
}

function playTransition(target: UIObject, name: string): void {
  if (target instanceof UIComponent) target.getTransition(name)?.play();
}
function setControllerPage(target: UIObject, text: string): void {
  // "state=b" turns the controller "state" to page "b".
  const [controller, page] = text.split('=');
  if (target instanceof UIComponent) target.getController(controller!)?.setSelectedPage(page ?? '');
}

function interpolate(property: string, from: Value, to: Value, f: number, end: boolean): Value {
  if (end) return to;
  if (typeof from === 'number' && typeof to === 'number') return from + (to - from) * f;
  // Texts and switches have nothing in between, so they take the end value as soon as the step
  // starts.
  if (property !== 'color') return to;
  const a = parseColor(String(from));
  const b = parseColor(String(to));
  // Mixes one channel of 8 bits and shifts it back into place. Halfway from 0 to 255 gives 127.5,
  // rounded to 128.
  const mix = (shift: number) => Math.round(((a >> shift) & 255) * (1 - f) + ((b >> shift) & 255) * f) << shift;
  return formatColor(mix(16) | mix(8) | mix(0));
}
