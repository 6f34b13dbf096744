import type { Bitmap } from './bitmap.ts';

/** Lowers a creature by some rows, which are left out above its waist. Head and feet keep their shape. */
function squash(picture: Bitmap, rows: number): Bitmap {
  const { y, h } = picture.bounds();
  const waist = y + Math.round(h * 0.62);
  return picture.map(picture.width, picture.height, (x, ty) => {
    if (ty >= waist) return [x, ty];
    // Above the waist every third row is left out, until enough are gone.
    const above = waist - 1 - ty;
    return [x, ty - Math.min(rows, Math.floor(above / 3) + 1)];
  });
}

function shift(picture: Bitmap, dy: number): Bitmap {
  return picture.map(picture.width, picture.height, (x, y) => [x, y - dy]);
}

/** One step: the body rises by a texel, while the feet on one side stay on the ground. */
function step(picture: Bitmap, leftStays: boolean): Bitmap {
  const { x: left, y, w, h } = picture.bounds();
  const feet = y + h - Math.max(2, Math.round(h * 0.14));
  const middle = left + w / 2;
  return picture.map(picture.width, picture.height, (x, ty) => [x, ty >= feet && x < middle === leftStays ? ty : ty + 1]);
}

/** Returns the four frames of walking, or of hovering if the creature flies. */
export function walk(picture: Bitmap, flies: boolean): Bitmap[] {
  if (flies) return [picture, shift(picture, -1), shift(picture, -2), shift(picture, -1)];
  return [picture, step(picture, true), squash(picture, 1), step(picture, false)];
}

/** Returns the pictures of a creature that stands and breathes. `frames`: how long each picture is shown. */
export function breathe(picture: Bitmap, flies: boolean): { picture: Bitmap; frames: number }[] {
  const deep = Math.max(1, Math.round(picture.bounds().h / 20));
  const phases = Array.from({ length: 12 }, (_, i) => Math.round((deep * (1 - Math.cos((i / 12) * 2 * Math.PI))) / 2));
  const seen = new Map<number, Bitmap>();
  return phases.map((depth) => {
    if (!seen.has(depth)) seen.set(depth, flies ? shift(picture, -depth * 2) : squash(picture, depth));
    return { picture: seen.get(depth)!, frames: 5 };
  });
}
