import { logOnce } from '../fault.ts';

export const uiConfig = {
  defaultFont: 'sans-serif',
  /** Sound of buttons that name none. */
  buttonSound: '',
  /** When a button was last heard. */
  soundedAt: 0,
  /** Component shown for objects with a tooltip text; it gets the text as its title. */
  tooltipsComponent: '',
  tooltipDelay: 100,
  /** So long a finger is held until the tooltip comes; no tap lasts that long. */
  holdDelay: 500,
  /** Pixels a turn of the mouse wheel scrolls. */
  wheelStep: 15,
  /** A finger that wanders so far taps nothing: pixels of the page, for a thumb is no smaller where the game is. */
  tapSlop: 7,
  /** Canvas pixels per logical pixel in texts; 0 follows the screen. */
  textResolution: 0,
};

/** Names a mistake in the content once and goes on: a missing picture never stops a window. */
export function contentFault(text: string): void {
  logOnce(`[ui] ${text}`);
}
