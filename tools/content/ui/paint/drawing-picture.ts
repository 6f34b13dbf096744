import { SourceError, type Element } from '../xml.ts';
import { findDrawing, loadDrawing } from './drawing.ts';
import type { Picture } from './picture.ts';
import { drawPixelIcon } from './pixel.ts';

const sizes = [24, 32, 48, 64, 96, 128, 192, 256];

/** Turns a drawing of the icon sets into a picture of the package. Drawings of one colour are white here and tinted where they are shown. */
export function createDrawingPicture(name: string, size: number, el: Element): Picture {
  // Drawings with colours of their own become pixel art, to match the item icons.
  if (!name.startsWith('gi:')) return createPixelPicture(name.replace(/^px:/, 'noto:'), el);
  if (!findDrawing(name)) throw new SourceError(el.line, `the icon sets have no drawing ${name}`);
  const side = sizes.find((s) => s >= size) ?? 256;
  return {
    name: `${name.replace(':', '_')}_${side}`, w: side, h: side, scale: side > 128 ? 1 : 2, smooth: true, key: `${name} ${side}`,
    async paint(pen) {
      pen.drawImage((await loadDrawing(name, side * 2))!, 0, 0, side, side);
    },
  };
}

function createPixelPicture(name: string, el: Element): Picture {
  if (!findDrawing(name)) throw new SourceError(el.line, `the icon sets have no drawing ${name}`);
  return {
    name: `px_${name.slice(name.indexOf(':') + 1)}`, w: 80, h: 80, scale: 0.5, smooth: false, key: name,
    async paint(pen) {
      pen.imageSmoothingEnabled = false;
      pen.drawImage(await drawPixelIcon(40, name), 0, 0, 80, 80);
    },
  };
}
