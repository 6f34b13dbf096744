import type { Container } from 'pixi.js';
import { painting } from '../../stage/texture.ts';
import { sendSheets } from './sheet.ts';

/** Time per frame for painting new texts. Fast devices never need all of it. */
const FRAME_MS = 24;
/** Texts are uploaded in groups of this size. Time is checked after each upload, because the browser only draws the letters then. */
const TEXTS_SENT_TOGETHER = 8;
/** While new texts are being painted, the screen isn't redrawn. Once this many frames have passed, all remaining texts are painted at once. */
const MOST_FRAMES = 10;

interface NewText extends Container {
  paintAhead(): void;
}
const fresh = new Set<NewText>();
let waited = 0;

/** Queues a new text. Painting all texts of a new window in one frame would make that frame too long. */
export function paintSoon(text: NewText): void {
  fresh.add(text);
}
export function paintNever(text: NewText): void {
  fresh.delete(text);
}

painting.isDone = () => {
  const until = performance.now() + FRAME_MS;
  let painted = 0;
  for (const text of fresh) {
    if (painted && painted % TEXTS_SENT_TOGETHER === 0) {
      sendSheets();
      if (performance.now() > until && ++waited < MOST_FRAMES) return false;
    }
    fresh.delete(text);
    // Texts that are hidden now are painted when they are first drawn.
    if (!isSeen(text)) continue;
    text.paintAhead();
    painted++;
  }
  waited = 0;
  return true;
};
painting.send = sendSheets;

function isSeen(node: Container): boolean {
  for (let o: Container | null = node; o; o = o.parent) {
    if (o.destroyed || !o.visible) return false;
    if (o.label === 'stage') return true;
  }
  return false;
}
