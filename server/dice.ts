/** Returns a random number generator that gives the same numbers in each run. */
export function createSeededRandom(): () => number {
  let seed = 20;
  return () => (seed = (seed * 48_271) % 2_147_483_647) / 2_147_483_647;
}
