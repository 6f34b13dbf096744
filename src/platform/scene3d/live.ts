import { guarded } from '../fault.ts';
import { gameTimer } from '../timer.ts';

/** Something of a 3D node that moves by itself while the node shows. */
export interface Live {
  update(seconds: number): void;
}

const running = new Set<Live>();

/** Runs an object's `update` each frame of the game clock; the clock is left alone while nothing runs. */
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
