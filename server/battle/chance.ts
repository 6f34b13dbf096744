/** Random numbers that are the same for the same seed, so that a fight can be repeated. */
export class SeededRandom {
  constructor(private seed: number) {}

  /** Returns a number from 0 to 1, without 1 itself. */
  next(): number {
    this.seed = (this.seed + 0x6d2b79f5) | 0;
    let mixed = Math.imul(this.seed ^ (this.seed >>> 15), 1 | this.seed);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  }
  /** Returns true with a chance of `chance` percent. */
  percent(chance: number): boolean {
    return this.next() * 100 < chance;
  }
  pick<T>(list: readonly T[]): T | undefined {
    return list[Math.floor(this.next() * list.length)];
  }
  /** Picks `count` random entries and keeps their order. */
  pickSome<T>(list: readonly T[], count: number): T[] {
    const left = [...list];
    while (left.length > count) left.splice(Math.floor(this.next() * left.length), 1);
    return left;
  }
}
