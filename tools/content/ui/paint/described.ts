import { loadImage, type SKRSContext2D } from '@napi-rs/canvas';
import { readFileSync, statSync } from 'node:fs';
import { imageSize } from './size.ts';
import { color, surfaces } from '../../../../content/ui/skin.ts';
import { FONT, TITLE_FONT } from '../text.ts';
import { SourceError, type Element } from '../xml.ts';
import { loadDrawing } from './drawing.ts';
import type { Picture } from './picture.ts';
import { paintSky, skies } from './sky.ts';
import { surfacePicture } from './surface.ts';

/** A file of the package's folder, shown pixel by pixel. */
export function filePicture(name: string, path: string): Picture {
  const [w, h] = imageSize(readFileSync(path));
  return { name, w, h, scale: 1, smooth: path.endsWith('.svg'), key: String(statSync(path).mtimeMs), paint: async (pen) => pen.drawImage(await loadImage(path), 0, 0, w, h) };
}

/** `<picture name size sky tile icon color text …/>`: from the back to the front, all of them optional. */
export function describedPicture(el: Element): Picture {
  const name = el.take('name');
  if (!name) throw new SourceError(el.line, 'a picture needs a name');
  const [w, h] = el.takeSize('size') ?? [64, 64];
  const look: Look = {
    sky: el.takeChoice('sky', Object.keys(skies)), seed: name,
    tile: el.take('tile'), icon: el.take('icon'), color: color(el.take('color') ?? 'white'), outline: el.take('outline'),
    zoom: el.takeNumber('zoom') ?? 1, dx: el.takeNumber('dx') ?? 0, dy: el.takeNumber('dy') ?? 0,
    text: el.take('text'), ink: color(el.take('ink') ?? 'white'), stroke: color(el.take('stroke') ?? 'ink'), letters: el.takeNumber('letters'), valign: el.takeChoice('valign', ['top', 'middle', 'bottom']),
  };
  const wrong = el.unread();
  if (wrong.length) throw new SourceError(el.line, `<picture> has no attribute ${wrong.join(', ')}`);
  return { name, w, h, scale: w > 256 || h > 256 ? 1 : 2, smooth: true, key: JSON.stringify(look), paint: (pen) => paintLook(pen, w, h, look) };
}

export interface Look {
  sky?: string;
  seed: string;
  tile?: string;
  icon?: string;
  color: string;
  outline?: string;
  zoom: number;
  dx: number;
  dy: number;
  text?: string;
  ink: string;
  stroke: string;
  letters?: number;
  valign?: 'top' | 'middle' | 'bottom';
}

export async function paintLook(pen: SKRSContext2D, w: number, h: number, look: Look): Promise<void> {
  if (look.sky) paintSky(pen, w, h, look.sky, look.seed);
  if (look.tile) paintTile(pen, w, h, look.tile);
  if (look.icon) {
    const room = Math.min(w, look.text && !look.valign ? h * 0.78 : h), side = room * (look.tile ? 0.74 : 1) * look.zoom;
    const image = await loadDrawing(look.icon, Math.ceil(side * 2), look.color);
    if (!image) throw new Error(`no drawing ${look.icon}`);
    const x = (w - side) / 2 + look.dx, y = (room - side) / 2 + look.dy;
    if (look.outline) {
      const dark = (await loadDrawing(look.icon, Math.ceil(side * 2), color(look.outline)))!;
      for (let i = 0; i < 12; i++) pen.drawImage(dark, x + Math.cos(i * 0.5236) * 3, y + Math.sin(i * 0.5236) * 3, side, side);
    }
    pen.drawImage(image, x, y, side, side);
  }
  if (look.text) paintLetters(pen, w, h, look);
}

export function paintTile(pen: SKRSContext2D, w: number, h: number, name: string): void {
  const surface = surfaces[`tile_${name}`] ?? surfaces[`btn_${name}`] ?? surfaces[`panel_${name}`] ?? surfaces[name] ?? { fill: color(name), radius: 16 };
  surfacePicture(name, { ...surface, size: [w, h] }).paint(pen, undefined as never);
  pen.globalAlpha = 1;
}

/** Round, outlined title letters, as large as the picture allows. */
export function paintLetters(pen: SKRSContext2D, w: number, h: number, look: Look): void {
  const lines = look.text!.split('\\n');
  let size = look.letters ?? (look.icon && !look.valign ? h * 0.3 : h / lines.length * 0.8);
  const font = () => (pen.font = `${size}px ${TITLE_FONT}, ${FONT}`);
  font();
  const widest = Math.max(...lines.map((l) => pen.measureText(l).width));
  if (widest > w * 0.94) size *= (w * 0.94) / widest;
  font();
  pen.textAlign = 'center';
  pen.textBaseline = 'middle';
  pen.lineJoin = 'round';
  const step = size * 1.15, place = look.valign ?? (look.icon ? 'bottom' : 'middle');
  const top = place === 'middle' ? h / 2 - ((lines.length - 1) * step) / 2 : place === 'top' ? step * 0.7 : h - step * (lines.length - 1) - step * 0.62;
  lines.forEach((line, i) => {
    pen.strokeStyle = look.stroke;
    pen.lineWidth = Math.max(3, size * 0.2);
    pen.strokeText(line, w / 2, top + i * step);
    pen.fillStyle = look.ink;
    pen.fillText(line, w / 2, top + i * step);
  });
}
