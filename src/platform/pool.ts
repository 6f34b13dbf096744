const pools = new Map<string, object[]>();

/** Returns a spare object from the pool named `sign`, or makes a new one. */
export function takeFromPool<T extends object>(sign: string, make: () => T): T {
  return (pools.get(sign)?.pop() as T | undefined) ?? make();
}

export function returnToPool(sign: string, object: object): void {
  let pool = pools.get(sign);
  if (!pool) pools.set(sign, (pool = []));
  if (!pool.includes(object)) pool.push(object);
}

/** Empties the pool named `sign`, and returns what it held. */
export function emptyPool(sign: string): object[] {
  return pools.get(sign)?.splice(0) ?? [];
}
