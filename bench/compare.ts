import { stage } from '@/platform/stage/stage.ts';

/** One side of a comparison. Only `run` is timed. It runs several times after each `prepare`. */
export interface Side {
  prepare?(): void;
  run(): void;
}

/** `factor` multiplies the number of rounds: a row that missed its goal is measured again, for longer. */
export const roundSettings = { factor: 1 };

/**
 * Returns how many times longer `ours` takes than `bare`. The sides take turns, and the median of all pairs counts, so other programs
 * slow down both sides alike or spoil only a few pairs. Half as many rounds are too few, because the code is still being optimized then.
 */
export async function measureRatio(ours: Side, bare: Side, { rounds = 120, times = 10 } = {}): Promise<number> {
  const ratios: number[] = [], roundCount = rounds * roundSettings.factor;
  for (let round = -3; round < roundCount; round++) {
    const took = new Map<Side, number>();
    for (const side of round & 1 ? [ours, bare] : [bare, ours]) took.set(side, measureTime(side, times));
    // The first rounds only warm up.
    if (round >= 0) ratios.push(took.get(ours)! / took.get(bare)!);
    await new Promise((next) => setTimeout(next));
  }
  return ratios.sort((a, b) => a - b)[roundCount >> 1]!;
}

function measureTime(side: Side, times: number): number {
  side.prepare?.();
  waitForGpu();
  const began = performance.now();
  for (let i = 0; i < times; i++) side.run();
  return performance.now() - began;
}

/** Waits until the video card has finished earlier drawing, so that it isn't counted for the next side. */
function waitForGpu(): void {
  const { gl } = stage.renderer2d!;
  gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(4));
}
