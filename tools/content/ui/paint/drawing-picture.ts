import { SourceError, type Element } from '../xml.ts';
import { findDrawing, loadDrawing } from './drawing.ts';
import type { Picture } from './picture.ts';
import { pixelDrawing } from './pixel.ts';

const sizes = [24, 32, 48, 64, 96, 128, 192, 256];

/** A free drawing as a picture of the package; one-colour ones are white and tinted where they are shown. */
export function drawingPicture(name: string, size: number, el: Element): Picture {
  // One family: whatever has colours of its own becomes pixel art, as the items are.
  if (!name.startsWith('gi:')) return pixelPicture(name.replace(/^px:/, 'noto:'), el);
  if (!findDrawing(name)) throw new SourceError(el.line, `no drawing ${name}`);
  const side = sizes.find((s) => s >= size) ?? 256;
  return {
    name: `${name.replace(':', '_')}_${side}`, w: side, h: side, scale: side > 128 ? 1 : 2, smooth: true, key: `${name} ${side}`,
    async paint(pen) {
      pen.drawImage((await loadDrawing(name, side * 2))!, 0, 0, side, side);
    },
  };
}

function pixelPicture(name: string, el: Element): Picture {
  if (!findDrawing(name)) throw new SourceError(el.line, `no drawing ${name}`);
  return {
    name: `px_${name.slice(name.indexOf(':') + 1)}`, w: 80, h: 80, scale: 0.5, smooth: false, key: name,
    async paint(pen) {
      pen.imageSmoothingEnabled = false;
      pen.drawImage(await pixelDrawing(40, name), 0, 0, 80, 80);
    },
  };
}
