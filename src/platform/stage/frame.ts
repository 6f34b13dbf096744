import { flushLater, tickTimers } from '../timer.ts';
import { stepTweens } from '../tween.ts';

/** After the page was hidden, the first frame is very long. Timers get its whole length, tweens at most this many milliseconds. */
const LONGEST_TWEEN_STEP = 100;

/** Advances all timers and tweens by one frame, without drawing. Called by the stage, and by tests to let time pass. */
export function runFrame(realMs: number): void {
  tickTimers(realMs);
  stepTweens(Math.min(realMs, LONGEST_TWEEN_STEP));
  flushLater();
}

/** Lets time pass in steps of one frame (tests, tools). */
export function passTime(ms: number, frameMs = 16): void {
  for (let left = ms; left > 0; left -= frameMs) runFrame(Math.min(left, frameMs));
}
