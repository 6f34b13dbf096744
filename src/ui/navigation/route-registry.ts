import type { ItemSourceName } from '@/framework/ids.ts';
import type { TaskConditionType } from '@/config/task-conditions.ts';

// Each feature registers its own routes. A later route replaces an earlier one with the same key.

/** Functions that lead to where a task is done. Key: task type. */
const taskRoutes = new Map<number, TaskRoute>();
/** Functions that lead to where an item is won. Key: name of the source. */
const sourceRoutes = new Map<string, SourceRoute>();

/** Leads the player somewhere. Returns false if that place is still locked; a tip has then told the player why. */
export type TaskRoute = () => unknown;

export interface SourceRow {
  itemId: number;
  /** Id of a map or level, for sources that need one. */
  param: number;
}
/** Returns false if that place is still locked, like a `TaskRoute`. */
export type SourceRoute = (row: SourceRow) => unknown;

export function registerTaskRoute(go: TaskRoute, ...kinds: TaskConditionType[]): void {
  for (const kind of kinds) taskRoutes.set(kind, go);
}
export const getTaskRoute = (kind: number): TaskRoute | undefined => taskRoutes.get(kind);

export function registerSourceRoutes(routes: Partial<Record<ItemSourceName, SourceRoute>>): void {
  for (const [name, go] of Object.entries(routes)) sourceRoutes.set(name, go);
}
export const getSourceRoute = (name: string): SourceRoute | undefined => sourceRoutes.get(name);
