/** Returns the number whose bits at these positions are set. */
export const toBitmask = (positions: readonly number[]): number => positions.reduce((sum, i) => sum + 2 ** i, 0);
