/*
 * Combines many small bitmaps into one picture and returns it with metadata that says where each
 * one lies. Frames of one size go into a plain grid, while named frames and animations pass
 * through `packFrames`, which crops them, stores equal ones once and records the offset that
 * cropping removed. Its places come back in the order of its input, and both callers match them to
 * their names or durations by index.
 */
import { MaxRectsPacker } from 'maxrects-packer/dist/maxrects-packer.mjs';
import type { GifPetMeta } from '../../../src/ui/figures/pet-animation.ts';
import type { CharacterSheetMeta, SpriteListMeta } from '../../../src/ui/figures/walking/frames.ts';
import { Bitmap } from './bitmap.ts';

export interface Sheet<Meta> {
  picture: Bitmap;
  meta: Meta;
}

/** Arranges frames of one size in a square, from left to right and top to bottom. `pixelsPerUnit`: texels per world unit. */
export function createListSheet(frames: readonly Bitmap[], pixelsPerUnit: number): Sheet<SpriteListMeta> {
  const { width: w, height: h } = frames[0]!;
  const columns = Math.ceil(Math.sqrt(frames.length));
  const rows = Math.ceil(frames.length / columns);
  const picture = new Bitmap(columns * w, rows * h);
  const sprites = frames.map((frame, i) => {
    const [x, top] = [(i % columns) * w, Math.floor(i / columns) * h];
    picture.draw(frame, x, top);
    // `y` counts from the bottom edge of the picture, unlike `top`. With five frames of 10 by 20,
    // the grid is 3 by 2 and 40 high: frame 0 gets y 20, frame 4 gets x 10 and y 0.
    return { x, y: picture.height - top - h, w, h, pixelsPerUnit, pivotX: w / 2, pivotY: 0 };
  });
  return { picture, meta: { height: picture.height, sprites } };
}

interface PackedRect {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Packs frames into one picture, cropped to their content. Equal frames are stored once. */
export function packFrames(frames: readonly Bitmap[]): { picture: Bitmap; places: { x: number; y: number; w: number; h: number; left: number; top: number }[] } {
  const packer = new MaxRectsPacker(2048, 2048, 1, { smart: true, pot: false, square: false, allowRotation: false });
  const parts = new Map<string, { rect: PackedRect; cut: Bitmap }>();
  const used = frames.map((frame) => {
    const b = frame.bounds();
    const cut = frame.crop(b);
    // The width is part of the key because a 2 by 3 and a 3 by 2 cut can hold the same bytes.
    const key = `${cut.width} ${Buffer.from(cut.data).toString('base64')}`;
    if (!parts.has(key)) parts.set(key, { cut, rect: { x: 0, y: 0, width: cut.width, height: cut.height } });
    // The offset belongs to the frame, not to the shared part, so equal content at different
    // positions still shares one rectangle.
    return { part: parts.get(key)!, left: b.x, top: b.y };
  });
  // The packer writes `x` and `y` into these same objects, so the rectangles can be read only
  // after this call.
  packer.addArray([...parts.values()].map((p) => p.rect) as Parameters<typeof packer.addArray>[0]);
  if (packer.bins.length > 1) throw new Error('the frames do not fit into one picture');
  const picture = new Bitmap(packer.bins[0]!.width, packer.bins[0]!.height);
  for (const { rect, cut } of parts.values()) picture.draw(cut, rect.x, rect.y);
  return { picture, places: used.map(({ part: { rect }, left, top }) => ({ x: rect.x, y: rect.y, w: rect.width, h: rect.height, left, top })) };
}

export function createNamedSheet(frames: ReadonlyMap<string, Bitmap>): Sheet<CharacterSheetMeta> {
  const list = [...frames];
  const { picture, places } = packFrames(list.map(([, f]) => f));
  const entries = list.map(([name, whole], i) => {
    const { x, y, w, h, left, top } = places[i]!;
    return [name, { frame: { x, y, w, h }, sourceSize: { w: whole.width, h: whole.height }, spriteSourceSize: { x: left, y: top, w, h } }] as const;
  });
  return { picture, meta: { frames: Object.fromEntries(entries) } };
}

/** Makes the sheet of an animation. `frames`: number of frames for which a picture is shown. `times`: factor by which the pictures are enlarged. */
export function createAnimationSheet(name: string, file: string, pictures: readonly { picture: Bitmap; frames: number }[], times: number): Sheet<GifPetMeta> {
  // One box around all pictures, not one for each, keeps them aligned, so movement between them
  // survives the crop.
  const boxes = pictures.map((p) => p.picture.bounds());
  const [left, top] = [Math.min(...boxes.map((b) => b.x)), Math.min(...boxes.map((b) => b.y))];
  const [right, bottom] = [Math.max(...boxes.map((b) => b.x + b.w)), Math.max(...boxes.map((b) => b.y + b.h))];
  const large = pictures.map((p) => p.picture.crop({ x: left, y: top, w: right - left, h: bottom - top }).enlarge(times));
  const { picture, places } = packFrames(large);
  // A picture shown for 3 frames yields three equal entries. The offsets are already in enlarged
  // texels, because packing follows enlarging.
  const sprites = places.flatMap(({ left: offsetx, top: offsety, ...at }, i) => Array.from({ length: pictures[i]!.frames }, () => ({ ...at, offsetx, offsety })));
  return { picture, meta: { name, file, width: (right - left) * times, height: (bottom - top) * times, sprites } };
}
