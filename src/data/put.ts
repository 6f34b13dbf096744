/**
 * Returns the list with something that the server has just announced. If the list already holds it, the old entry is replaced: the announcement may cross
 * an answer that contains the entry too, and some servers send it twice.
 */
export function put<T>(list: readonly T[] | null, entry: T, getId: (entry: T) => unknown): T[] {
  const held = list ?? [], at = held.findIndex((other) => getId(other) === getId(entry));
  return at < 0 ? [...held, entry] : held.with(at, entry);
}
