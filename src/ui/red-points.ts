import { GameTimeMgr } from '@/framework/clock.ts';
import type { UIObject } from '@/platform/ui/index.ts';
import { child, turn } from './presenters/host.ts';
import type { RedPointKey } from './red-point-keys.ts';

/** Above 0 or true: something waits for the player. Nothing: not known yet, the button stays as it is. */
// oxlint-disable-next-line no-invalid-void-type
type RedPointCheck = (argument?: any) => number | boolean | null | undefined | void;

/** How long an answer holds: a minute, or for the one who asked. */
export const RedPointRefreshType = { 时间: 1, 次数: 2 } as const;
const ANSWER_HOLDS_MS = 60_000;

class RedPointNode {
  lastTime = 0;
  result: ReturnType<RedPointCheck>;
  /** The next one to ask gets a new answer. */
  dirtyFlag = false;

  constructor(readonly check: RedPointCheck, readonly refreshType?: number) {}

  ask(argument: unknown): ReturnType<RedPointCheck> {
    const now = GameTimeMgr.getInstance().ServerTime;
    if (this.refreshType === RedPointRefreshType.时间 && now - this.lastTime < ANSWER_HOLDS_MS && !this.dirtyFlag) return this.result;
    this.result = this.check(argument);
    this.lastTime = now;
    this.dirtyFlag = false;
    return this.result;
  }
}

/** What decides each dot. Features bring their checks, windows ask for their buttons; nothing is pushed to a button. */
export const RedPointSystem = {
  redMap: new Map<RedPointKey, RedPointNode>(),

  getRedPointNode(key: RedPointKey): RedPointNode | undefined {
    return this.redMap.get(key);
  },
  /** Asks whether the button deserves its dot. */
  setRedPoint(button: UIObject | null, key: RedPointKey, argument?: unknown): void {
    const answer = this.getRedPointNode(key)?.ask(argument);
    if (answer !== undefined && answer !== null) showRedPoint(button, Number(answer) > 0);
  },
  resetRedPoint(button: UIObject | null): void {
    turn(child(button, 'redPoint'), 'show', 0);
  },
  /** An answer that holds a minute is asked anew by the next one who wants it. */
  markDirty(key: RedPointKey): void {
    const node = this.getRedPointNode(key);
    if (node) node.dirtyFlag = true;
  },
  /** What the check says now, for those who show it in their own way. */
  isRed(key: RedPointKey, argument?: unknown): boolean {
    return Number(this.getRedPointNode(key)?.check(argument) ?? 0) > 0;
  },
};

/** A feature's checks, by their keys. */
export function registerRedPoints(checks: { [K in RedPointKey]?: RedPointCheck }, refreshType?: number): void {
  for (const [key, check] of Object.entries(checks)) RedPointSystem.redMap.set(key as RedPointKey, new RedPointNode(check, refreshType));
}

/** Buttons that speak for several features: what one of them has lit none of the others puts out. */
const shared = new WeakSet<UIObject>();
export function shareRedPoint(button: UIObject): void {
  shared.add(button);
  RedPointSystem.resetRedPoint(button);
}

/** For dots that their window decides by itself. Buttons carry one as their child, or a page of their own that shows one. */
export function showRedPoint(button: UIObject | null, on: boolean): void {
  if (!on && button && shared.has(button)) return;
  const dot = child(button, 'redPoint');
  turn(dot ?? button, dot ? 'show' : 'showNote', on ? 1 : 0);
  turn(dot, 'type', 0);
}
