import { GameTimeMgr } from '@/framework/clock.ts';
import { logoutCallbacks } from '@/framework/higher-layers.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { child, setPage } from './presenters/children.ts';
import type { RedPointKey } from './red-point-keys.ts';

/** Returns true or a number above 0 if something waits for the player. Returns nothing while that isn't known: the dot stays as it is. */
// oxlint-disable-next-line no-invalid-void-type
type RedPointCheck = (argument?: any) => number | boolean | null | undefined | void;

/** How long the result of a check is cached: for a minute (`时间`) or not at all (`次数`). */
export const RedPointRefreshType = { 时间: 1, 次数: 2 } as const;
const RESULT_CACHE_MS = 60_000;

class RedPointNode {
  lastTime = 0;
  result: ReturnType<RedPointCheck>;
  /** Whether the cached result is stale, so that the next request runs the check again. */
  dirtyFlag = false;

  constructor(readonly check: RedPointCheck, readonly refreshType?: number) {}

  getResult(argument: unknown): ReturnType<RedPointCheck> {
    const now = GameTimeMgr.getInstance().ServerTime;
    if (this.refreshType === RedPointRefreshType.时间 && now - this.lastTime < RESULT_CACHE_MS && !this.dirtyFlag) return this.result;
    this.result = this.check(argument);
    this.lastTime = now;
    this.dirtyFlag = false;
    return this.result;
  }
}

/** The checks behind all red dots. Features register the checks; windows call `setRedPoint`, because dots don't update by themselves. */
export const RedPointSystem = {
  redMap: new Map<RedPointKey, RedPointNode>(),

  getRedPointNode(key: RedPointKey): RedPointNode | undefined {
    return this.redMap.get(key);
  },
  /** Runs the check and shows or hides the button's dot. */
  setRedPoint(button: UIObject | null, key: RedPointKey, argument?: unknown): void {
    const answer = this.getRedPointNode(key)?.getResult(argument);
    if (answer !== undefined && answer !== null) showRedPoint(button, Number(answer) > 0);
  },
  /** Hides the button's dot, even if several features share it. */
  resetRedPoint(button: UIObject | null): void {
    setPage(child(button, 'redPoint'), 'show', 0);
  },
  /** Marks a cached result as stale, so that the next request runs the check again. */
  markDirty(key: RedPointKey): void {
    const node = this.getRedPointNode(key);
    if (node) node.dirtyFlag = true;
  },
  /** Runs the check, whatever is cached, for callers that show the result in their own way. */
  isRed(key: RedPointKey, argument?: unknown): boolean {
    return Number(this.getRedPointNode(key)?.check(argument) ?? 0) > 0;
  },
};

// The cached results are those of the player who logs out.
logoutCallbacks.push(() => RedPointSystem.redMap.forEach((node) => (node.dirtyFlag = true)));

/** Registers the checks of a feature by their keys. */
export function registerRedPoints(checks: { [K in RedPointKey]?: RedPointCheck }, refreshType?: number): void {
  for (const [key, check] of Object.entries(checks)) RedPointSystem.redMap.set(key as RedPointKey, new RedPointNode(check, refreshType));
}

/** Buttons whose dot stands for several features: if one check shows the dot, the other checks can't hide it. */
const sharedButtons = new WeakSet<UIObject>();
export function shareRedPoint(button: UIObject): void {
  sharedButtons.add(button);
  RedPointSystem.resetRedPoint(button);
}

/** Shows or hides a button's dot, for windows that decide it themselves. The dot is a child of the button or one of the button's own pages. */
export function showRedPoint(button: UIObject | null, on: boolean): void {
  if (!on && button && sharedButtons.has(button)) return;
  const dot = child(button, 'redPoint');
  setPage(dot ?? button, dot ? 'show' : 'showNote', on ? 1 : 0);
  setPage(dot, 'type', 0);
}
