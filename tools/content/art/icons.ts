import { createRequire } from 'node:module';

interface IconSet {
  width?: number;
  height?: number;
  icons: Record<string, { body: string; width?: number; height?: number }>;
  aliases?: Record<string, { parent: string }>;
}

const read = createRequire(import.meta.url);
const loadedIconSets = new Map<string, IconSet>();

/** Markup and size of a picture from a free icon set, if the set has it. */
export function findIcon(name: string, set: string): { body: string; width: number; height: number } | undefined {
  let icons = loadedIconSets.get(set);
  if (!icons) loadedIconSets.set(set, (icons = read(`@iconify-json/${set}/icons.json`) as IconSet));
  const found = icons.icons[name] ?? icons.icons[icons.aliases?.[name]?.parent ?? ''];
  return found && { body: found.body, width: found.width ?? icons.width ?? 16, height: found.height ?? icons.height ?? 16 };
}

let placedCount = 0;

/** A picture placed in a drawing. Ids inside it are made unique, so that several fit into one drawing. */
export function createIconMarkup(name: string, x: number, y: number, size: number, { flip = false, turn = 0 } = {}): string {
  const icon = findIcon(name, 'noto');
  if (!icon) throw new Error(`the icon set "noto" has no ${name}`);
  const { body, width: own } = icon;
  const mark = `i${placedCount++}-`;
  const unique = body.replace(/\bid="/g, `id="${mark}`).replace(/url\(#/g, `url(#${mark}`).replace(/href="#/g, `href="#${mark}`);
  const scale = size / own;
  return `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${flip ? -scale : scale} ${scale}) translate(${-own / 2} ${-own / 2})">
    <clipPath id="${mark}"><rect width="${own}" height="${own}"/></clipPath><g clip-path="url(#${mark})">${unique}</g></g>`;
}
