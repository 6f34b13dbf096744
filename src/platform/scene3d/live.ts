import { guarded } from '../fault.ts';
import { gameTimer } from '../timer.ts';

/** A part of a 3D node that is updated in every frame while the node is visible. */
export interface Live {
  update(seconds: number): void;
}

const running = new Set<Live>();

/** Calls the part's `update` in every frame of the game clock, until `stopLive`. */
export function startLive(part: Live): void {
  running.add(part);
  if (running.size === 1) gameTimer.frameLoop(1, running, updateAll);
}

export function stopLive(part: Live): void {
  if (running.delete(part) && running.size === 0) gameTimer.clear(running, updateAll);
}

export function liveCount(): number {
  return running.size;
}

function updateAll(): void {
  const seconds = gameTimer.delta / 1000;
  for (const part of running) guarded('3D update', part.update, part, [seconds]);
}
