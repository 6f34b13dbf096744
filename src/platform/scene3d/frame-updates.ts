import { callSafely } from '../error-reporting.ts';
import { gameTimer } from '../timer.ts';

/** A part of a 3D node that is updated in every frame while the node is visible. */
export interface Updatable {
  update(seconds: number): void;
}

const updatedParts = new Set<Updatable>();

/** Calls the part's `update` in every frame of the game clock, until `stopUpdating`. */
export function startUpdating(part: Updatable): void {
  updatedParts.add(part);
  if (updatedParts.size === 1) gameTimer.frameLoop(1, updatedParts, updateParts);
}

export function stopUpdating(part: Updatable): void {
  if (updatedParts.delete(part) && updatedParts.size === 0) gameTimer.clear(updatedParts, updateParts);
}

export function getUpdatedPartCount(): number {
  return updatedParts.size;
}

function updateParts(): void {
  const seconds = gameTimer.delta / 1000;
  for (const part of updatedParts) callSafely('3D update', part.update, part, [seconds]);
}
