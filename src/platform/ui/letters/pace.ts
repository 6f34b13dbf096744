import type { Container } from 'pixi.js';
import { painting } from '../../stage/texture.ts';
import { sendSheets } from './sheet.ts';

/** Time of a frame for painting new texts. Quick devices never need it all. */
const FRAME_MS = 24;
/** The browser draws letters when they are sent: only then does the clock tell what they cost. */
const TEXTS_SENT_TOGETHER = 8;
/** The picture stands still no longer than this. */
const MOST_FRAMES = 10;

interface NewText extends Container {
  paintAhead(): void;
}
const fresh = new Set<NewText>();
let waited = 0;

/** A window full of new texts would hold up everything in the frame that first draws it. */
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
    // What is hidden now is painted when it is drawn.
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
