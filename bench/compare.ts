import { stage } from '@/platform/stage/stage.ts';

/** What is measured: `prepare` isn't timed, `run` is, as often as `times` says. */
export interface Side {
  prepare?(): void;
  run(): void;
}

/** How many times as many rounds are run: a row that has missed is measured for longer. */
export const patience = { times: 1 };

/**
 * How many times longer `ours` takes than `bare`. Both run in turns, and the middle one of all pairs counts: whatever else the
 * machine does holds up both alike, or spoils a few pairs. Half as many rounds are too few: code is still getting quicker then.
 */
export async function ratio(ours: Side, bare: Side, { rounds = 120, times = 10 } = {}): Promise<number> {
  const ratios: number[] = [], most = rounds * patience.times;
  for (let round = -3; round < most; round++) {
    const took = new Map<Side, number>();
    for (const side of round & 1 ? [ours, bare] : [bare, ours]) took.set(side, timed(side, times));
    // The first rounds only warm up.
    if (round >= 0) ratios.push(took.get(ours)! / took.get(bare)!);
    await new Promise((next) => setTimeout(next));
  }
  return ratios.sort((a, b) => a - b)[most >> 1]!;
}

function timed(side: Side, times: number): number {
  side.prepare?.();
  emptyQueue();
  const began = performance.now();
  for (let i = 0; i < times; i++) side.run();
  return performance.now() - began;
}

/** Waits for drawing that is still under way, so that nobody pays for the one before. */
function emptyQueue(): void {
  const { gl } = stage.renderer2d!;
  gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(4));
}
