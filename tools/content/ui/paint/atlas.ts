import { createCanvas } from '@napi-rs/canvas';
import { MaxRectsPacker } from 'maxrects-packer/dist/maxrects-packer.mjs';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import type { PictureData } from '@/platform/ui/files/format.ts';
import { listPainterFiles } from '../../code.ts';
import { hashInputs, ROOT } from '../../step.ts';
import { encodeCanvas } from '../../art/png.ts';
import type { Picture } from './picture.ts';

const MAX_ATLAS_SIZE = 2048;
const cacheFolder = join(ROOT, 'build/.atlas');

export interface PackedAtlas {
  at: Record<string, PictureData>;
  atlases: Buffer[];
}

/**
 * Draws pictures and packs them into atlases, or returns those of the last build if nothing has changed.
 * Smooth pictures and pixel art usually have atlases of their own, because sampling is a setting of a whole
 * texture. `onePage` packs them together: one file less to load, but one texture more on the video card.
 */
export async function packAtlas(file: string, pictures: Iterable<Picture>, problem: (name: string, error: unknown) => void, onePage = false): Promise<PackedAtlas> {
  const list = [...pictures].sort((a, b) => (a.name < b.name ? -1 : 1));
  const key = createHash('sha1').update(hashInputs(listPainterFiles())).update(list.map((p) => [p.name, p.w, p.h, p.scale, p.nine, p.smooth, p.key].join('\t')).join('\n') + onePage).digest('hex');
  const index = join(cacheFolder, `${file}.json`);
  if (existsSync(index)) {
    const old = JSON.parse(readFileSync(index, 'utf8')) as { key: string; at: PackedAtlas['at']; count: number };
    if (old.key === key) return { at: old.at, atlases: Array.from({ length: old.count }, (_, i) => readFileSync(join(cacheFolder, `${file}${i}.png`))) };
  }
  const packer = new MaxRectsPacker(MAX_ATLAS_SIZE, MAX_ATLAS_SIZE, 2, { smart: true, pot: false, square: false, allowRotation: false, tag: true, exclusiveTag: true });
  for (const p of list) {
    const w = Math.ceil(p.w * p.scale), h = Math.ceil(p.h * p.scale);
    if (w > MAX_ATLAS_SIZE || h > MAX_ATLAS_SIZE) problem(p.name, `is ${w}x${h}, but no side may be longer than ${MAX_ATLAS_SIZE}`);
    else packer.add(w, h, Object.assign(p, { tag: onePage || p.smooth ? 'smooth' : 'pixel' }));
  }
  const at: PackedAtlas['at'] = {};
  const atlases: Buffer[] = [];
  let whole = true;
  for (const [i, bin] of packer.bins.entries()) {
    const canvas = createCanvas(bin.width, bin.height), pen = canvas.getContext('2d');
    for (const r of bin.rects) {
      const p = r.data as Picture;
      pen.save();
      pen.beginPath();
      pen.rect(r.x, r.y, r.width, r.height);
      pen.clip();
      pen.translate(r.x, r.y);
      pen.scale(p.scale, p.scale);
      try {
        await p.paint(pen, canvas);
      } catch (error) {
        problem(p.name, error);
        whole = false;
      }
      pen.restore();
      at[p.name] = { at: [i, r.x, r.y, r.width, r.height], ...(p.scale !== 1 && { scale: p.scale }), ...(p.nine && { nine: p.nine }), ...(p.smooth && { smooth: true }) };
    }
    atlases.push(await encodeCanvas(canvas));
  }
  // The first atlas of a package is always loaded, so a package without pictures gets an empty one.
  if (!atlases.length) atlases.push(await encodeCanvas(createCanvas(1, 1)));
  if (whole) {
    mkdirSync(cacheFolder, { recursive: true });
    atlases.forEach((a, i) => writeFileSync(join(cacheFolder, `${file}${i}.png`), a));
    writeFileSync(index, JSON.stringify({ key, at, count: atlases.length }));
  }
  return { at, atlases };
}
