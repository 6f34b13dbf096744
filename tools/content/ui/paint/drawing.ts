import { loadImage, type Image } from '@napi-rs/canvas';
import { findIcon } from '../../art/icons.ts';
import { SourceError, type Element } from '../xml.ts';
import type { Picture } from './picture.ts';
import { pixelDrawing } from './pixel.ts';

const files: Record<string, string> = { gi: 'game-icons', noto: 'noto', fluent: 'fluent-emoji-flat' };
const sizes = [24, 32, 48, 64, 96, 128, 192, 256];

export const isDrawing = (name: string) => /^(gi|noto|fluent|px):/.test(name);

function find(name: string): ReturnType<typeof findIcon> {
  const [set, icon] = name.split(':') as [string, string];
  return findIcon(icon, files[set]!);
}

/** The drawing as an image; what is not coloured by itself takes `color`. Null when the sets lack it. */
export async function loadDrawing(name: string, pixels: number, color = '#fff'): Promise<Image | null> {
  const icon = find(name);
  if (!icon) return null;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${pixels}" height="${pixels}" viewBox="0 0 ${icon.width} ${icon.height}">${icon.body.replaceAll('currentColor', color)}</svg>`;
  return loadImage(Buffer.from(svg));
}

/** A free drawing as a picture of the package; one-colour ones are white and tinted where they are shown. */
export function drawingPicture(name: string, size: number, el: Element): Picture {
  // One family: whatever has colours of its own becomes pixel art, as the items are.
  if (!name.startsWith('gi:')) return pixelPicture(name.replace(/^px:/, 'noto:'), el);
  if (!find(name)) throw new SourceError(el.line, `no drawing ${name}`);
  const side = sizes.find((s) => s >= size) ?? 256;
  return {
    name: `${name.replace(':', '_')}_${side}`, w: side, h: side, scale: side > 128 ? 1 : 2, smooth: true, key: `${name} ${side}`,
    async paint(pen) {
      pen.drawImage((await loadDrawing(name, side * 2))!, 0, 0, side, side);
    },
  };
}

function pixelPicture(name: string, el: Element): Picture {
  if (!find(name)) throw new SourceError(el.line, `no drawing ${name}`);
  return {
    name: `px_${name.slice(name.indexOf(':') + 1)}`, w: 80, h: 80, scale: 0.5, smooth: false, key: name,
    async paint(pen) {
      pen.imageSmoothingEnabled = false;
      pen.drawImage(await pixelDrawing(40, name), 0, 0, 80, 80);
    },
  };
}
