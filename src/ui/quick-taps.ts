import { uiRoot } from '@/platform/ui/index.ts';

/** A finger that taps on hits the same place only about. */
const SAME_PLACE = 40;

/** For so long it answers true while the player taps on where he has just tapped: what lies there by now he hasn't read. */
export function tapsOn(ms: number): () => boolean {
  const { x, y } = uiRoot.pointer, until = performance.now() + ms;
  return () => performance.now() < until && Math.hypot(uiRoot.pointer.x - x, uiRoot.pointer.y - y) < SAME_PLACE;
}
