import { stage } from '@/platform/stage/stage.ts';

/** What is measured: `prepare` isn't timed, `run` is, as often as `times` says. */
export interface Side {
  prepare?(): void;
  run(): void;
}

/**
 * How many times longer `ours` takes than `bare`. Both run in turns, and of each the quick rounds count: what other
 * programs on the machine take away only ever makes a round longer.
 */
export async function ratio(ours: Side, bare: Side, { rounds = 60, times = 10 } = {}): Promise<number> {
  const took = new Map<Side, number[]>([[ours, []], [bare, []]]);
  for (let round = -3; round < rounds; round++) {
    for (const side of round & 1 ? [ours, bare] : [bare, ours]) {
      const ms = timed(side, times);
      // The first rounds only warm up.
      if (round >= 0) took.get(side)!.push(ms);
    }
    await new Promise((next) => setTimeout(next));
  }
  const quick = (side: Side) => took.get(side)!.sort((a, b) => a - b)[Math.floor(rounds / 6)]!;
  return quick(ours) / quick(bare);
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
