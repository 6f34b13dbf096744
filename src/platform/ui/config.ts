import { logOnce } from '../error-reporting.ts';

export const uiConfig = {
  defaultFont: 'sans-serif',
  /** Path of the click sound for buttons without one of their own. */
  buttonSound: '',
  /** Time at which a button or a window last played its sound, as in `performance.now()`. */
  soundedAt: 0,
  /** Address of the component that shows tooltips. Its title is set to the text. */
  tooltipsComponent: '',
  tooltipDelay: 100,
  /** Milliseconds a finger must be held until the tooltip appears. Lifting the finger after that is no tap. */
  holdDelay: 500,
  /** Pixels scrolled by one step of the mouse wheel. */
  wheelStep: 15,
  /** A press that moves this far is no tap any more. In CSS pixels, because the size of a thumb doesn't depend on the scale of the game. */
  tapSlop: 7,
  /** Canvas pixels per logical pixel in texts; 0 follows the screen. */
  textResolution: 0,
};

/** Logs a mistake in the content once instead of throwing: a missing picture must not stop a window. */
export function logContentError(text: string): void {
  logOnce(`[ui] ${text}`);
}
