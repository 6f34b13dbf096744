import type { ItemSourceName } from '@/framework/ids.ts';
import type { TaskConditionType } from '@/config/task-conditions.ts';

/**
 * `tasks`: functions that lead to where a task is done (key: task type). `sources`: functions that lead to where an item is won (key: name of
 * the source). Each feature adds its own functions; a later one replaces an earlier one with the same key.
 */
const tasks = new Map<number, TaskRoute>();
const sources = new Map<string, SourceRoute>();

/** Leads the player somewhere. Returns false if that place is still locked; a tip has then told the player why. */
export type TaskRoute = () => unknown;

export interface SourceRow {
  itemId: number;
  /** Id of a map or level, for sources that need one. */
  param: number;
}
export type SourceRoute = (row: SourceRow) => void;

export function registerTaskRoute(go: TaskRoute, ...kinds: TaskConditionType[]): void {
  for (const kind of kinds) tasks.set(kind, go);
}
export const getTaskRoute = (kind: number): TaskRoute | undefined => tasks.get(kind);

export function registerSourceRoutes(routes: Partial<Record<ItemSourceName, SourceRoute>>): void {
  for (const [name, go] of Object.entries(routes)) sources.set(name, go);
}
export const getSourceRoute = (name: string): SourceRoute | undefined => sources.get(name);
