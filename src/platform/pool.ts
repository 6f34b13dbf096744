const pools = new Map<string, object[]>();

/** Spare objects under a name: takes one, or makes one. */
export function take<T extends object>(sign: string, make: () => T): T {
  return (pools.get(sign)?.pop() as T | undefined) ?? make();
}

export function giveBack(sign: string, object: object): void {
  let pool = pools.get(sign);
  if (!pool) pools.set(sign, (pool = []));
  if (!pool.includes(object)) pool.push(object);
}
