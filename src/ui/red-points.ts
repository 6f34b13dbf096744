import type { UIObject } from '@/platform/ui/index.ts';
import { child, turn } from './presenters/host.ts';

/** Above 0 or true: something waits for the player. Nothing: not known yet, the button stays as it is. */
// oxlint-disable-next-line no-invalid-void-type
export type RedPointCheck = (argument?: any) => number | boolean | null | undefined | void;

/** What decides each dot, by its dotted key. The features that know add their checks. */
const checks = new Map<string, RedPointCheck>();

export function registerRedPoints(more: Record<string, RedPointCheck>): void {
  for (const [key, check] of Object.entries(more)) checks.set(key, check);
}

/** Asks the key's check whether the button deserves its dot. */
export function setRedPoint(button: UIObject | null, key: string, argument?: unknown): void {
  const answer = checks.get(key)?.(argument);
  if (answer !== undefined && answer !== null) showRedPoint(button, Number(answer) > 0);
}
export const hasRedPoint = (key: string, argument?: unknown): boolean => Number(checks.get(key)?.(argument) ?? 0) > 0;

/** Buttons carry a dot as their child, or a page of their own that shows one. */
export function showRedPoint(button: UIObject | null, on: boolean): void {
  const dot = child(button, 'redPoint');
  turn(dot ?? button, dot ? 'show' : 'showNote', on ? 1 : 0);
  turn(dot, 'type', 0);
}
