import { flushLater, tickTimers } from '../timer.ts';
import { stepTweens } from '../tween.ts';

/** After the page was hidden, the first frame is very long. Timers get its whole length, tweens at most this many milliseconds. */
const MAX_TWEEN_STEP_MS = 100;

/** Advances all timers and tweens by one frame, without drawing. Called by the stage, and by tests to let time pass. */
export function runFrame(realMs: number): void {
  tickTimers(realMs);
  stepTweens(Math.min(realMs, MAX_TWEEN_STEP_MS));
  flushLater();
}

/** Lets time pass in steps of one frame (tests, tools). */
export function passTime(ms: number, frameMs = 16): void {
  for (let left = ms; left > 0; left -= frameMs) runFrame(Math.min(left, frameMs));
}
