import { painting } from '../../stage/texture.ts';
import { sendSheets } from './sheet.ts';

/** Time that a frame has for painting texts that show for the first time. A quick device is never late. */
const FRAME_MS = 8;
/** The browser draws letters when they are sent: only then does the clock tell what they cost. */
const TEXTS_SENT_TOGETHER = 8;

interface Waiting {
  invalidate(): void;
}
const late = new Set<Waiting>();
let until = Infinity;
/** In this frame. */
let painted = 0;

painting.begin = () => {
  for (const text of late) text.invalidate();
  late.clear();
  until = performance.now() + FRAME_MS;
  painted = 0;
};
painting.end = () => {
  sendSheets();
  until = Infinity;
};

/** Whether a text that nobody has seen yet has to wait for the next frame. */
export function mustWait(text: Waiting): boolean {
  if (painted < TEXTS_SENT_TOGETHER || performance.now() < until) return false;
  late.add(text);
  return true;
}
export function notePainted(): void {
  if (++painted % TEXTS_SENT_TOGETHER === 0) sendSheets();
}
