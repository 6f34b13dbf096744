import type { UIObject } from '@/platform/ui/index.ts';
import { child, setPage } from './presenters/children.ts';
import type { RedPointKey } from './red-point-keys.ts';

/** Returns true or a number above 0 if something waits for the player. Called after each message and event, so it only reads the player's state. */
type RedPointCheck = (argument?: any) => number | boolean;

/** The checks behind all red dots. Features register the checks; windows call `setRedPoint` in their drawing, because dots don't update by themselves. */
export const RedPointSystem = {
  redMap: new Map<RedPointKey, RedPointCheck>(),
  /** Functions that fetch the data of features which the server only sends on request. */
  fetchFunctions: new Set<() => void>(),

  isRed(key: RedPointKey, argument?: unknown): boolean {
    return Number(this.redMap.get(key)?.(argument) ?? 0) > 0;
  },
  /** Runs the check and shows or hides the button's dot. */
  setRedPoint(button: UIObject | null, key: RedPointKey, argument?: unknown): void {
    showRedPoint(button, this.isRed(key, argument));
  },
  /** Fetches what the checks need. Called when a main window is shown. */
  fetchData(): void {
    for (const fetch of this.fetchFunctions) fetch();
  },
};

/** Registers the checks of a feature by their keys. `fetch` is needed if the server sends the feature's data only on request. */
export function registerRedPoints(checks: { [K in RedPointKey]?: RedPointCheck }, fetch?: () => void): void {
  for (const [key, check] of Object.entries(checks)) RedPointSystem.redMap.set(key as RedPointKey, check);
  if (fetch) RedPointSystem.fetchFunctions.add(fetch);
}

/** Shows or hides a button's dot, for windows that decide it themselves. The dot is a child of the button or one of the button's own pages. */
export function showRedPoint(button: UIObject | null, on: boolean): void {
  const dot = child(button, 'redPoint');
  setPage(dot ?? button, dot ? 'show' : 'showNote', on ? 1 : 0);
  setPage(dot, 'type', 0);
}
