import type { Container } from 'pixi.js';
import { textPainter } from '../../stage/texture.ts';
import { uploadSheets } from './sheet.ts';

/** Time per frame for painting new texts. Fast devices never need all of it. */
const MAX_PAINT_MS = 24;
/** Texts are uploaded in groups of this size. Time is checked after each upload, because the browser only draws the letters then. */
const TEXTS_PER_UPLOAD = 8;
/** While new texts are being painted, the screen isn't redrawn. Once this many frames have passed, all remaining texts are painted at once. */
const MAX_WAIT_FRAMES = 10;

interface NewText extends Container {
  paintAhead(): void;
}
const newTexts = new Set<NewText>();
let waitedFrames = 0;

/** Queues a new text. Painting all texts of a new window in one frame would make that frame too long. */
export function queuePainting(text: NewText): void {
  newTexts.add(text);
}
export function cancelPainting(text: NewText): void {
  newTexts.delete(text);
}

textPainter.isDone = () => {
  const until = performance.now() + MAX_PAINT_MS;
  let painted = 0;
  for (const text of newTexts) {
    if (painted && painted % TEXTS_PER_UPLOAD === 0) {
      uploadSheets();
      if (performance.now() > until && ++waitedFrames < MAX_WAIT_FRAMES) return false;
    }
    newTexts.delete(text);
    // Texts that are hidden now are painted when they are first drawn.
    if (!isVisibleOnStage(text)) continue;
    text.paintAhead();
    painted++;
  }
  waitedFrames = 0;
  return true;
};
textPainter.send = uploadSheets;

function isVisibleOnStage(node: Container): boolean {
  for (let o: Container | null = node; o; o = o.parent) {
    if (o.destroyed || !o.visible) return false;
    if (o.label === 'stage') return true;
  }
  return false;
}
