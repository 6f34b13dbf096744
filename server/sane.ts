/** More entries than any window can choose. */
const LONGEST_LIST = 1000;

/** Whether a request holds only what clients send: no endless lists, which take the time of all players, and no numbers too large to be exact, which no answer could carry. */
export function isSane(value: unknown): boolean {
  if (typeof value === 'number') return Math.abs(value) <= Number.MAX_SAFE_INTEGER;
  if (Array.isArray(value)) return value.length <= LONGEST_LIST && value.every(isSane);
  return typeof value !== 'object' || !value || Object.values(value).every(isSane);
}
