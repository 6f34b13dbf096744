/** Longest list that a request may contain: more entries than players can select in any window. */
const MAX_LIST_LENGTH = 1000;

/**
 * Whether all lists and numbers in a request are small enough. Endless lists would block the server for all players, and numbers too large to be exact
 * can't be sent back in a response.
 */
export function isSane(value: unknown): boolean {
  if (typeof value === 'number') return Math.abs(value) <= Number.MAX_SAFE_INTEGER;
  if (Array.isArray(value)) return value.length <= MAX_LIST_LENGTH && value.every(isSane);
  return typeof value !== 'object' || !value || Object.values(value).every(isSane);
}
