/*
 * Draws the special pictures of the interface with shapes and text: a ball machine, type badges,
 * light, a wheel and two tables. Each painter works straight on the pen it is given, from back to
 * front, so later shapes hide the edges of earlier ones. Types are counted from 1 in arguments,
 * while their lists start at 0. Painters leave their fill, line and font settings on the pen.
 */
import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas';
import { petTypes } from '../../../../content/art/species.ts';
import { typeEffect, typeLooks } from '../../../../content/pictures/types.ts';
import { palette } from '../../../../content/ui/skin.ts';
import { FONT } from '../text.ts';
import { loadDrawing } from './drawing.ts';
import { mixColors } from './sky.ts';
import { fillRounded } from './surface.ts';

type Pen = SKRSContext2D;

/** A gacha machine: a dome full of balls on a coloured stand. */
export function paintMachine(pen: Pen, w: number, h: number, tone: string): void {
  const dark = mixColors(tone, '#3a2a28', 0.35), r = w * 0.4, cx = w / 2, cy = r + 24;
  fillRounded(pen, w * 0.16, h * 0.5, w * 0.68, h * 0.46, 30, dark);
  // Shorter than the dark shape under it by 3% of the height, which leaves a shaded lip at the
  // foot.
  fillRounded(pen, w * 0.16, h * 0.5, w * 0.68, h * 0.43, 30, tone);
  pen.fillStyle = '#dff1f7';
  pen.beginPath();
  pen.arc(cx, cy, r, 0, Math.PI * 2);
  pen.fill();
  const colors = ['#7cc27a', '#63b1e4', '#b58be6', '#f8b64a', '#e8735a'];
  for (let i = 0; i < 19; i++) {
    // Spreads the 19 balls over rows of 3, 4, 5 and 7; `first` is the index at which a row starts.
    const row = i < 3 ? 0 : i < 7 ? 1 : i < 12 ? 2 : 3, first = [0, 3, 7, 12][row]!, count = [3, 4, 5, 7][row]!;
    // Centres each row: the three balls of row 0 stand at -44, 0 and 44. The last term shifts
    // balls down by 0, 3 or 6 so that rows look less regular.
    const x = cx + (i - first - (count - 1) / 2) * 44, y = cy - 10 + row * 34 + ((i * 7) % 3) * 3;
    // A ball of radius 21 can thus reach 1 pixel past the dome, which the ring drawn afterwards
    // covers.
    if (Math.hypot(x - cx, y - cy) > r - 20) continue;
    pen.fillStyle = colors[i % 5]!;
    pen.beginPath();
    pen.arc(x, y, 21, 0, Math.PI * 2);
    pen.fill();
    pen.fillStyle = 'rgba(255,255,255,0.7)';
    pen.fillRect(x - 11, y - 12, 9, 7);
  }
  pen.strokeStyle = dark;
  pen.lineWidth = 10;
  pen.beginPath();
  pen.arc(cx, cy, r, 0, Math.PI * 2);
  pen.stroke();
  fillRounded(pen, w * 0.12, h * 0.52, w * 0.76, 34, 17, mixColors(tone, '#ffffff', 0.35));
  fillRounded(pen, cx - 46, h * 0.66, 92, 92, 46, palette.cream);
  fillRounded(pen, cx - 34, h * 0.66 + 36, 68, 20, 10, dark);
  fillRounded(pen, cx - 70, h * 0.86, 140, 32, 12, mixColors(dark, '#000000', 0.3));
}

/** Colour, sign and name of a type. */
export async function paintTypeBadge(pen: Pen, w: number, h: number, type: number): Promise<void> {
  // The name appears only on badges wider than one and a half times their height; 60 by 40 still
  // shows the sign alone.
  const look = typeLooks[type - 1]!, wide = w > h * 1.5;
  fillRounded(pen, 0, 0, w, h, h / 3, mixColors(look.color, '#3a2a28', 0.35));
  fillRounded(pen, 0, 0, w, h - 3, h / 3, look.color);
  const side = h * 0.66, sign = await loadDrawing(look.icon, side * 3, '#ffffff');
  // A missing sign is left out without an error.
  if (sign) pen.drawImage(sign, wide ? h * 0.2 : (w - side) / 2, (h - 3 - side) / 2, side, side);
  if (wide) drawText(pen, petTypes[type - 1]!, (w + side) / 2, (h - 2) / 2, h * 0.56, palette.white);
}

export function paintLight(pen: Pen, size: number, beams: number): void {
  // The light gets its own canvas because putImageData replaces pixels instead of blending them.
  // Drawing that canvas afterwards keeps what the pen already painted.
  const canvas = createCanvas(size, size), own = canvas.getContext('2d'), image = own.createImageData(size, size), c = size / 2;
  for (let i = 0; i < size * size; i++) {
    const dx = (i % size) + 0.5 - c, dy = Math.floor(i / size) + 0.5 - c, far = Math.hypot(dx, dy) / c;
    // The cosine peaks once per beam around the circle. Scaling and clamping it gives beams a
    // broad full core and dark gaps; 0 beams means even light.
    const beam = beams ? Math.min(1, Math.max(0, Math.cos(Math.atan2(dy, dx) * beams) * 2.2 + 0.4)) : 1;
    // Brightness reaches 0 at the circle's edge, so the corners stay clear. Near the centre it
    // rises to about 1.5 and is capped at 255 below.
    const light = Math.max(0, 1 - far) ** 1.3 * (beam + Math.max(0, 0.5 - far));
    image.data.set([255, 255, 255, Math.min(255, light * 255)], i * 4);
  }
  own.putImageData(image, 0, 0);
  pen.drawImage(canvas, 0, 0);
}

export function paintWheel(pen: Pen, size: number, parts: number): void {
  const r = size / 2 - 8, c = size / 2;
  for (let i = 0; i < parts; i++) {
    pen.fillStyle = i % 2 ? '#ffe9b8' : '#fff8ea';
    pen.beginPath();
    pen.moveTo(c, c);
    // Subtracting a quarter turn centres part 0 at the top: with 8 parts it runs from -112.5 to
    // -67.5 degrees. Colours alternate all the way round only with an even number of parts.
    pen.arc(c, c, r, ((i - 0.5) / parts - 0.25) * Math.PI * 2, ((i + 0.5) / parts - 0.25) * Math.PI * 2);
    pen.fill();
  }
  pen.strokeStyle = palette.goldDark;
  pen.lineWidth = 14;
  pen.beginPath();
  pen.arc(c, c, r, 0, Math.PI * 2);
  pen.stroke();
  for (let i = 0; i < parts * 2; i++) {
    // Two studs per part, half a part's angle from one to the next.
    const a = (i / parts) * Math.PI;
    pen.fillStyle = i % 2 ? '#fff8ea' : palette.red;
    pen.beginPath();
    pen.arc(c + Math.cos(a) * r, c + Math.sin(a) * r, 6, 0, Math.PI * 2);
    pen.fill();
  }
}

function drawText(pen: Pen, text: string, x: number, y: number, size: number, tone: string, align: CanvasTextAlign = 'center'): void {
  pen.font = `${size}px ${FONT}`;
  pen.textAlign = align;
  pen.textBaseline = 'middle';
  pen.fillStyle = tone;
  pen.fillText(text, x, y);
}

/** Draws a table of which types the attacks of some types are strong and weak against. */
export function paintTypeChart(pen: Pen, w: number, h: number, part: string): void {
  // `part` is a range such as 1-9, counted from 1 with both ends included: nine rows, each 40 high
  // when h is 400.
  const [from, to] = part.split('-').map(Number) as [number, number], left = 92, top = 40;
  const cw = (w - left - 8) / petTypes.length, rh = (h - top) / (to - from + 1);
  fillRounded(pen, 0, 0, w, h, 18, palette.cream);
  petTypes.forEach((name, i) => {
    fillRounded(pen, left + i * cw + 1, 4, cw - 2, top - 8, 6, typeLooks[i]!.color);
    drawText(pen, name[0]!, left + (i + 0.5) * cw, top / 2, 17, palette.white);
  });
  for (let row = from; row <= to; row++) {
    const y = top + (row - from) * rh;
    if ((row - from) % 2 === 0) fillRounded(pen, 0, y, w, rh, 0, palette.paper);
    fillRounded(pen, 8, y + 6, left - 18, rh - 12, 10, typeLooks[row - 1]!.color);
    drawText(pen, petTypes[row - 1]!, 8 + (left - 18) / 2, y + rh / 2, 20, palette.white);
    petTypes.forEach((_, i) => {
      // The row attacks and the column defends. A power of exactly 1 leaves the cell blank.
      const power = typeEffect(row, i + 1);
      if (power > 1) drawText(pen, '●', left + (i + 0.5) * cw, y + rh / 2, 20, palette.good);
      else if (power < 1) drawText(pen, '▲', left + (i + 0.5) * cw, y + rh / 2, 15, palette.bad);
    });
  }
}

/** Draws a table of the natures: the column tells which value rises, the row which one falls. */
export function paintNatures(pen: Pen, w: number, h: number): void {
  // Physical attack, physical defence, special attack, special defence and speed. One header and
  // five values make six columns and six rows.
  const names = ['物攻', '物防', '特攻', '特防', '速度'], cw = w / 6, rh = h / 6;
  fillRounded(pen, 0, 0, w, h, 20, palette.cream);
  fillRounded(pen, 0, 0, w, rh, 0, palette.teal);
  for (let i = 0; i < 5; i++) {
    drawText(pen, `${names[i]}+`, (i + 1.5) * cw, rh / 2, 22, palette.white);
    drawText(pen, `${names[i]}-`, cw / 2, (i + 1.5) * rh, 22, palette.bad);
    // On the diagonal the same value would rise and fall, so those cells get their own colour.
    for (let j = 0; j < 5; j++) fillRounded(pen, (j + 1) * cw + 4, (i + 1) * rh + 4, cw - 8, rh - 8, 10, i === j ? palette.sand : palette.paper);
  }
}
