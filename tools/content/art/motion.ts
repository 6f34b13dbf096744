import type { Bitmap } from './bitmap.ts';

/** Presses a creature together by some rows around its middle; head and feet keep their shape. */
function pressed(picture: Bitmap, rows: number): Bitmap {
  const { y, h } = picture.bounds();
  const waist = y + Math.round(h * 0.62);
  return picture.map(picture.width, picture.height, (x, ty) => {
    if (ty >= waist) return [x, ty];
    // Rows between the middle and the waist go, one in every three.
    const above = waist - 1 - ty;
    return [x, ty - Math.min(rows, Math.floor(above / 3) + 1)];
  });
}

function moved(picture: Bitmap, dy: number): Bitmap {
  return picture.map(picture.width, picture.height, (x, y) => [x, y - dy]);
}

/** One step: the body rises by a texel, the legs of one half stay on the ground. */
function step(picture: Bitmap, leftStays: boolean): Bitmap {
  const { x: left, y, w, h } = picture.bounds();
  const feet = y + h - Math.max(2, Math.round(h * 0.14));
  const middle = left + w / 2;
  return picture.map(picture.width, picture.height, (x, ty) => [x, ty >= feet && x < middle === leftStays ? ty : ty + 1]);
}

/** Four pictures of walking, or of hovering for what flies. */
export function walk(picture: Bitmap, flies: boolean): Bitmap[] {
  if (flies) return [picture, moved(picture, -1), moved(picture, -2), moved(picture, -1)];
  return [picture, step(picture, true), pressed(picture, 1), step(picture, false)];
}

/** Pictures of standing and breathing, with how many frames each stays. */
export function breathe(picture: Bitmap, flies: boolean): { picture: Bitmap; frames: number }[] {
  const deep = Math.max(1, Math.round(picture.bounds().h / 20));
  const phases = Array.from({ length: 12 }, (_, i) => Math.round((deep * (1 - Math.cos((i / 12) * 2 * Math.PI))) / 2));
  const seen = new Map<number, Bitmap>();
  return phases.map((depth) => {
    if (!seen.has(depth)) seen.set(depth, flies ? moved(picture, -depth * 2) : pressed(picture, depth));
    return { picture: seen.get(depth)!, frames: 5 };
  });
}
