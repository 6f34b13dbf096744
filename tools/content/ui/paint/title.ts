/*
 * Paints a title picture in layers on the pen it is given: arched letters first, then a ribbon
 * with the small line, then two sparks. Sizes are shares of `w`, `h` and the letter size, so the
 * picture scales as a whole. The pen keeps its changed font, alignment and colours afterwards, and
 * the ribbon's text relies on the centring that was set for the letters.
 */
import type { SKRSContext2D } from '@napi-rs/canvas';
import { palette } from '../../../../content/ui/skin.ts';
import { FONT, TITLE_FONT } from '../text.ts';

type Pen = SKRSContext2D;

const OUTLINE_COLOR = '#3b2a5c';

/** The game's name as on a toy box: thick bouncing letters, a ribbon with the small line below. */
export function paintTitle(pen: Pen, w: number, h: number, title: string, line: string): void {
  // Height or width limits the letters, whichever is tighter: ten letters on 600 x 200 give
  // min(124, 58.8) = 58.8. `Math.max(1, ...)` avoids a division by zero for a single letter.
  const letters = [...title], size = Math.min(h * 0.62, (w / letters.length) * 0.98), step = Math.min(size * 1.02, (w - size * 1.1) / Math.max(1, letters.length - 1));
  const places = letters.map((letter, i) => {
    // Counted from the middle, so five letters run from -2 to 2: the outermost sink by 0.2 of the
    // size and lean outwards by 0.14 radians.
    const at = i - (letters.length - 1) / 2;
    return { letter, x: w / 2 + at * step, y: h * 0.4 + at * at * size * 0.05 + (i % 2 ? -size * 0.04 : size * 0.02), turn: at * 0.07 };
  });
  pen.font = `${size}px ${TITLE_FONT}, ${FONT}`;
  pen.textAlign = 'center';
  pen.textBaseline = 'middle';
  pen.lineJoin = 'round';
  const each = (down: number, draw: (letter: string) => void) => {
    for (const p of places) {
      pen.save();
      pen.translate(p.x, p.y + down);
      pen.rotate(p.turn);
      draw(p.letter);
      pen.restore();
    }
  };
  const outline = (tone: string, wide: number) => (letter: string) => {
    pen.strokeStyle = tone;
    pen.lineWidth = size * wide;
    pen.strokeText(letter, 0, 0);
  };
  // A layer covers the whole word before the next one begins, so a neighbour's outline can't cut
  // into a finished letter. The narrower strokes leave a band of the wider ones visible.
  each(size * 0.09, outline(OUTLINE_COLOR, 0.3));
  each(0, outline(OUTLINE_COLOR, 0.3));
  each(0, outline('#ffffff', 0.2));
  each(size * 0.035, outline('#c9552f', 0.07));
  each(0, outline('#c9552f', 0.07));
  // These are coordinates of a single letter, because `each` moves the origin to its middle before
  // it is filled.
  const gold = pen.createLinearGradient(0, -size * 0.5, 0, size * 0.5);
  for (const [at, tone] of [[0, '#fff6bf'], [0.42, '#ffd84f'], [0.5, '#ffb62e'], [1, '#ff8a3c']] as const) gold.addColorStop(at, tone);
  each(0, (letter) => {
    pen.fillStyle = gold;
    pen.fillText(letter, 0, 0);
  });
  paintRibbon(pen, w / 2, h * 0.85, Math.min(w * 0.62, line.length * h * 0.135 + h * 0.3), h * 0.2, line);
  for (const [x, y, r] of [[0.06, 0.22, 0.06], [0.95, 0.12, 0.045]] as const) paintSpark(pen, x * w, y * h, r * h * 1.4);
}

function paintRibbon(pen: Pen, x: number, y: number, w: number, h: number, line: string): void {
  const tail = (side: number) => {
    pen.beginPath();
    pen.moveTo(x + side * (w / 2 - h * 0.5), y - h * 0.24);
    pen.lineTo(x + side * (w / 2 + h * 0.7), y - h * 0.24);
    pen.lineTo(x + side * (w / 2 + h * 0.38), y + h * 0.24);
    pen.lineTo(x + side * (w / 2 + h * 0.7), y + h * 0.72);
    pen.lineTo(x + side * (w / 2 - h * 0.5), y + h * 0.72);
    pen.closePath();
  };
  const body = () => {
    pen.beginPath();
    pen.roundRect(x - w / 2, y - h / 2, w, h, h * 0.24);
  };
  pen.strokeStyle = OUTLINE_COLOR;
  pen.lineWidth = h * 0.26;
  // The tails come first, so that the body hides their inner ends.
  for (const side of [-1, 1]) {
    tail(side);
    pen.stroke();
    pen.fillStyle = palette.tealDark;
    pen.fill();
  }
  body();
  pen.stroke();
  pen.fillStyle = '#3f9aa0';
  pen.fill();
  pen.save();
  pen.clip();
  pen.fillStyle = 'rgba(255,255,255,0.22)';
  pen.fillRect(x - w / 2, y - h / 2, w, h * 0.42);
  pen.restore();
  pen.font = `bold ${h * 0.62}px ${FONT}`;
  pen.letterSpacing = `${h * 0.16}px`;
  pen.fillStyle = palette.cream;
  // The shift is half of the letter spacing and balances the gap after the last letter.
  pen.fillText(line, x + h * 0.08, y + h * 0.02);
  pen.letterSpacing = '0px';
}

function paintSpark(pen: Pen, x: number, y: number, r: number): void {
  pen.beginPath();
  for (let i = 0; i < 8; i++) {
    const far = i % 2 ? r * 0.32 : r;
    pen.lineTo(x + Math.cos((i * Math.PI) / 4) * far, y + Math.sin((i * Math.PI) / 4) * far);
  }
  pen.closePath();
  pen.strokeStyle = OUTLINE_COLOR;
  pen.lineWidth = r * 0.5;
  pen.stroke();
  pen.fillStyle = '#fff3ad';
  pen.fill();
}
