import type { ItemSourceName } from '@/framework/ids.ts';
import type { TaskConditionType } from '@/config/task-conditions.ts';

/**
 * `tasks`: functions that lead to where a task is done (key: task type). `sources`: functions that lead to where an item is won (key: name of
 * the source). Each feature adds its own functions; a later one replaces an earlier one with the same key.
 */
const tasks = new Map<number, Way>();
const sources = new Map<string, Source>();

/** Leads the player somewhere. Returns false if that place is still locked; a tip has then told the player why. */
export type Way = () => unknown;

export interface SourceRow {
  itemId: number;
  /** Id of a map or level, for sources that need one. */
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
