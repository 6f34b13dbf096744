import type { ItemSourceName } from '@/framework/ids.ts';
import type { TaskConditionType } from '@/config/task-conditions.ts';

/** Where a feature's tasks are done and its items are won. Each feature adds its own; a later one replaces an earlier one. */
const tasks = new Map<number, Way>();
const sources = new Map<string, Source>();

/** Answers false where it is still closed; the player has read why. */
export type Way = () => unknown;

export interface SourceRow {
  itemId: number;
  /** A map or a level, where the way names one. */
  param: number;
}
export type Source = (row: SourceRow) => void;

export function tasksLead(go: Way, ...kinds: TaskConditionType[]): void {
  for (const kind of kinds) tasks.set(kind, go);
}
export const taskRoute = (kind: number): Way | undefined => tasks.get(kind);

export function sourcesLead(routes: Partial<Record<ItemSourceName, Source>>): void {
  for (const [name, go] of Object.entries(routes)) sources.set(name, go);
}
export const sourceRoute = (name: string): Source | undefined => sources.get(name);
