/** Returns a random number generator that gives the same numbers in each run. Neighbouring seeds begin with similar numbers. */
export function createSeededRandom(seed = 20): () => number {
  return () => (seed = (seed * 48_271) % 2_147_483_647) / 2_147_483_647;
}
