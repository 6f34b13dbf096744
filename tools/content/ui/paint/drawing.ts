import { loadImage, type Image } from '@napi-rs/canvas';
import { findIcon } from '../../art/icons.ts';

const iconSetByPrefix: Record<string, string> = { gi: 'game-icons', noto: 'noto', fluent: 'fluent-emoji-flat' };

export const isDrawing = (name: string) => /^(gi|noto|fluent|px):/.test(name);

export function findDrawing(name: string): ReturnType<typeof findIcon> {
  const [set, icon] = name.split(':') as [string, string];
  return findIcon(icon, iconSetByPrefix[set]!);
}

/** Returns the drawing as an image, or null if the icon sets lack it. Parts without a colour of their own get `color`. */
export async function loadDrawing(name: string, pixels: number, color = '#fff'): Promise<Image | null> {
  const icon = findDrawing(name);
  if (!icon) return null;
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${pixels}" height="${pixels}" viewBox="0 0 ${icon.width} ${icon.height}">${icon.body.replaceAll('currentColor', color)}</svg>`;
  return loadImage(Buffer.from(svg));
}
