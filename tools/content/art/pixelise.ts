import { Bitmap, type Rgba } from './bitmap.ts';
import { darken, createNearestFinder, findMainColors, recolor, type Tint } from './color.ts';

/** Width and height of a texel, in pixels of the large drawing from which it is made. */
export const PIXELS_PER_TEXEL = 6;

/** Weight of pixels in the darkest colour. With it, a texel becomes dark if only a third of it is. Otherwise eyes and claws would disappear. */
const DARK_WEIGHT = 2.4;

/** Turns a drawing that is `PIXELS_PER_TEXEL` times too large into texels of a few colours. */
export function pixelise(fine: Bitmap, colors: number): Bitmap {
  const texels = new Bitmap(Math.floor(fine.width / PIXELS_PER_TEXEL), Math.floor(fine.height / PIXELS_PER_TEXEL));
  const { data, width } = fine;
  const samples: Rgba[] = [];
  // Fewer pixels of large pictures are sampled, because they have no more colours than small ones.
  const step = 4 * Math.max(11, Math.floor(data.length / 4 / 30_000));
  for (let i = 0; i < data.length; i += step) if (data[i + 3]! > 200) samples.push([data[i]!, data[i + 1]!, data[i + 2]!, 255]);
  const found = findMainColors(samples, colors);
  const nearest = createNearestFinder(found);
  const cachedIndexes = new Map<number, number>();
  const indexAt = (i: number) => {
    const key = (data[i]! << 16) | (data[i + 1]! << 8) | data[i + 2]!;
    let index = cachedIndexes.get(key);
    if (index === undefined) cachedIndexes.set(key, (index = nearest([data[i]!, data[i + 1]!, data[i + 2]!, 255])));
    return index;
  };
  const votes = new Float32Array(found.length);
  for (let y = 0; y < texels.height; y++) {
    for (let x = 0; x < texels.width; x++) {
      votes.fill(0);
      let filled = 0;
      for (let p = 0; p < PIXELS_PER_TEXEL * PIXELS_PER_TEXEL; p++) {
        const i = ((y * PIXELS_PER_TEXEL + Math.floor(p / PIXELS_PER_TEXEL)) * width + x * PIXELS_PER_TEXEL + (p % PIXELS_PER_TEXEL)) * 4;
        if (data[i + 3]! < 128) continue;
        filled++;
        const index = indexAt(i);
        votes[index]! += index === 0 ? DARK_WEIGHT : 1;
      }
      if (filled >= (PIXELS_PER_TEXEL * PIXELS_PER_TEXEL) / 2) texels.set(x, y, found[votes.indexOf(Math.max(...votes))]!);
    }
  }
  return texels;
}

/** The same picture in other colours. */
export function applyTint(picture: Bitmap, tint: Tint): Bitmap {
  const cachedColors = new Map<string, Rgba>();
  const made = new Bitmap(picture.width, picture.height);
  for (let y = 0; y < picture.height; y++) {
    for (let x = 0; x < picture.width; x++) {
      if (!picture.has(x, y)) continue;
      const color = picture.get(x, y);
      let other = cachedColors.get(color.join());
      if (!other) cachedColors.set(color.join(), (other = recolor(color, tint)));
      made.set(x, y, other);
    }
  }
  return made;
}

const NEIGHBOR_OFFSETS = [[0, -1], [-1, 0], [1, 0], [0, 1]] as const;

/** Lights a picture from the top left: the edge is brighter there, and darker at the right and at the bottom. */
export function shadeEdges(picture: Bitmap): Bitmap {
  const made = new Bitmap(picture.width, picture.height);
  for (let y = 0; y < picture.height; y++) {
    for (let x = 0; x < picture.width; x++) {
      if (!picture.has(x, y)) continue;
      const shaded = !picture.has(x + 1, y + 1) || !picture.has(x, y + 2);
      const bright = !picture.has(x - 1, y - 1) && !picture.has(x, y - 1);
      made.set(x, y, shaded ? darken(picture.get(x, y), 0.88) : bright ? darken(picture.get(x, y), 1.07) : picture.get(x, y));
    }
  }
  return made;
}

/** Enlarges a small figure two or three times and smooths the steps of its slanting edges. */
export function enlargeSmoothly(small: Bitmap, times: 2 | 3): Bitmap {
  const made = new Bitmap(small.width * times, small.height * times), corners = times === 3 ? [0, 1, 2, 3, 4, 5, 6, 7, 8] : [0, 2, 6, 8];
  const key = (x: number, y: number) => (small.has(x, y) ? small.get(x, y).join() : '');
  for (let y = 0; y < small.height; y++) for (let x = 0; x < small.width; x++) {
    const around = [-1, 0, 1].flatMap((dy) => [-1, 0, 1].map((dx): [number, number] => [x + dx, y + dy]));
    const [a, b, c, d, e, f, g, i, j] = around.map(([px, py]) => key(px, py));
    // For each of nine cells: index in `around` of the texel that it copies. 4 is
    // the texel itself. At slanting edges it is the one above, left, right or below.
    const from = b === i || d === f ? Array<number>(9).fill(4) : [
      d === b ? 3 : 4, (d === b && e !== c) || (b === f && e !== a) ? 1 : 4, b === f ? 5 : 4,
      (d === b && e !== g) || (d === i && e !== a) ? 3 : 4, 4, (b === f && e !== j) || (i === f && e !== c) ? 5 : 4,
      d === i ? 3 : 4, (d === i && e !== j) || (i === f && e !== g) ? 7 : 4, i === f ? 5 : 4,
    ];
    corners.forEach((corner, k) => {
      const [sx, sy] = around[from[corner]!]!;
      if (small.has(sx, sy)) made.set(x * times + (k % times), y * times + Math.floor(k / times), small.get(sx, sy));
    });
  }
  return made;
}

/** Draws a line in the colour `ink` around the whole shape. The picture needs an empty margin. */
export function addOutline(picture: Bitmap, ink: Rgba): Bitmap {
  const made = new Bitmap(picture.width, picture.height).draw(picture);
  for (let y = 0; y < picture.height; y++) {
    for (let x = 0; x < picture.width; x++) {
      if (!picture.has(x, y) && NEIGHBOR_OFFSETS.some(([dx, dy]) => picture.has(x + dx, y + dy))) made.set(x, y, ink);
    }
  }
  return made;
}

/** Returns the colour of a picture's outline: its average colour, much darker. */
export function getOutlineColor(picture: Bitmap): Rgba {
  const sum = [0, 0, 0];
  let n = 0;
  for (let i = 0; i < picture.data.length; i += 4) {
    if (!picture.data[i + 3]) continue;
    for (let c = 0; c < 3; c++) sum[c]! += picture.data[i + c]!;
    n++;
  }
  const [r, g, b] = sum.map((s) => s / Math.max(1, n));
  return darken([r!, g!, b!, 255], 0.36);
}

/**
 * Removes small spots inside the shape (eyes, mouth), for the view from behind.
 * `largest`: size up to which spots are removed, as a share of the whole area.
 */
export function removeFace(picture: Bitmap, largest: number): Bitmap {
  const { width, height } = picture;
  const made = new Bitmap(width, height).draw(picture);
  const area = picture.data.reduce((n, v, i) => (i % 4 === 3 && v ? n + 1 : n), 0);
  const seen = new Uint8Array(width * height);
  for (let start = 0; start < width * height; start++) {
    if (seen[start] || !picture.has(start % width, Math.floor(start / width))) continue;
    const { spots, edge } = findRegion(picture, start, seen);
    const touchesAir = spots.some((s) => NEIGHBOR_OFFSETS.some(([dx, dy]) => !picture.has((s % width) + dx, Math.floor(s / width) + dy)));
    if (touchesAir || spots.length > area * largest || !edge.size) continue;
    const [around] = [...edge.values()].sort((p, q) => q.count - p.count);
    for (const s of spots) made.set(s % width, Math.floor(s / width), around!.color);
  }
  return made;
}

/** Finds all connected texels of one colour, and counts the colours around them. */
function findRegion(picture: Bitmap, start: number, seen: Uint8Array): { spots: number[]; edge: Map<string, { color: Rgba; count: number }> } {
  const { width } = picture;
  const key = (c: Rgba) => c.join();
  const own = key(picture.get(start % width, Math.floor(start / width)));
  const spots = [start];
  const edge = new Map<string, { color: Rgba; count: number }>();
  seen[start] = 1;
  for (const s of spots) {
    for (const [dx, dy] of NEIGHBOR_OFFSETS) {
      const [x, y] = [(s % width) + dx, Math.floor(s / width) + dy];
      if (!picture.has(x, y)) continue;
      const color = picture.get(x, y);
      if (key(color) !== own) {
        const e = edge.get(key(color)) ?? { color, count: 0 };
        e.count++;
        edge.set(key(color), e);
      } else if (!seen[y * width + x]) {
        seen[y * width + x] = 1;
        spots.push(y * width + x);
      }
    }
  }
  return { spots, edge };
}
