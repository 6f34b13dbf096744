/*
 * Paints landscapes texel by texel: single clouds, a meadow, a stand for one creature and the
 * whole valley. The valley is built from far to near, so nearer parts cover the lower ends of
 * farther ones, and its heights count from a horizon tied to the lower edge. Details come from
 * seeded generators, so the order and number of `next()` calls matter: one more call changes
 * whatever the same generator places afterwards. Many x positions in the valley are fixed numbers
 * and don't spread with the width.
 */
import { type HourPalette, type HourName, hourPalettes } from './hours.ts';
import { createSeededRandom } from './sky.ts';
import { type Ball, Texels, type Tones } from './texels.ts';

/** Paints a cloud of the valley. `seed` decides its shape. */
export function paintCloud(w: number, h: number, hour: HourName, seed: string): Texels {
  const next = createSeededRandom(`cloud${seed}`), t = new Texels(w, h), floor = h - 1;
  const balls: Ball[] = [];
  const n = Math.max(4, Math.round(w / 9));
  for (let i = 0; i < n; i++) {
    const at = (i + 0.5) / n, tall = Math.sin(at * Math.PI);
    const r = h * (0.16 + 0.2 * tall * (0.6 + next() * 0.7));
    // The centre is kept between `r` and `w - r`, so the ball stays within the sides. Its lowest
    // 0.4 `r` would lie below `floor`, where `paintBalls` cuts it off, which gives the cloud a
    // flat base.
    balls.push({ x: r + at * (w - 2 * r), y: floor - r * 0.6, r });
    if (tall > 0.5) balls.push({ x: r + (at + (next() - 0.5) * 0.12) * (w - 2 * r), y: floor - h * (0.36 + next() * 0.2), r: r * (0.75 + next() * 0.4) });
  }
  t.paintBalls(balls, hourPalettes[hour].cloud, floor);
  return t;
}

/** Paints a near meadow for somebody to stand on. Everything above it stays empty. */
export function paintGround(w: number, h: number, hour: HourName): Texels {
  const t = new Texels(w, h);
  // The meadow starts around row 26, and `paintMeadow` divides by the rows below that, so `h` has
  // to be greater than 26.
  paintMeadow(t, hourPalettes[hour], 26, createSeededRandom('ground'));
  return t;
}

/**
 * Paints a clearing in which one creature is shown, `w` x `h` texels: a sky with beams in the colours of
 * a rarity, trees far away and a meadow. `ground`: where the meadow begins, as a share of the height.
 */
export function paintStand(w: number, h: number, [edge, face, light]: [string, string, string], ground: number): Texels {
  const t = new Texels(w, h), next = createSeededRandom(`stand${edge}`), { meadow: grass, flowers } = hourPalettes.day, sky = [edge, face, light, '#fffaf0'], foot = Math.round(h * ground);
  // Rows count downwards, so the meadow is highest in the middle and drops towards the sides by
  // 0.03 of the height, 3 texels at `h` = 100.
  const hill = (x: number) => foot + Math.round(((x - w / 2) / w) ** 2 * h * 0.12);
  for (let y = 0; y < h; y++) for (let x = 0; x < w; x++) {
    // The angle is measured from straight up at the foot point. A full turn has 14 bright beams,
    // of which one points straight up; they fade in with the distance from the foot.
    const [dx, dy] = [x - w / 2, y - foot], far = Math.hypot(dx, dy) / foot, beam = Math.cos(Math.atan2(dx, -dy) * 14) > 0 ? 0.12 : 0;
    if (y < hill(x)) t.shade(x, y, sky, 0.96 - far * 0.6 + beam * Math.min(1, far * 1.6));
    else t.shade(x, y, grass, 1.02 - Math.hypot(dx / w, ((y - foot) / (h - foot)) * 0.36) * 1.5 + 0.07 * wave(x + y * 0.7, 63, 2));
  }
  // The bushes shrink from 0.1 to 0.06 of the height towards the middle, which leaves room for the
  // creature.
  for (const side of [0, 1]) for (let i = 0; i < 3; i++) {
    const x = (i + 0.3) * w * 0.085, r = h * (0.1 - i * 0.02), at = side ? w - x : x;
    t.paintBalls([{ x: at, y: hill(at) - r * 0.7, r }, { x: at + r * 0.8, y: hill(at) - r * 0.4, r: r * 0.7 }], [edge, face, light], hill(at) + 1);
  }
  for (let i = 0; i < w / 2; i++) {
    // `i` is a multiple of 5 for flowers, so `i % 4` runs through all four colours: 0, 5, 10 and
    // 15 give 0, 1, 2 and 3.
    const x = Math.floor(next() * w), y = hill(x) + 2 + Math.floor(next() * (h - foot)), isFlower = i % 5 === 0;
    t.set(x, y, isFlower ? flowers[i % 4]! : grass[1]!);
    t.set(x + (isFlower ? 0 : 1), y + 1, grass[isFlower ? 0 : 1]!);
  }
  return t;
}

/**
 * Paints the valley behind the login page, `w` x `h` texels. Its parts keep
 * their distance from the lower edge, so a higher picture only shows more sky.
 */
export function paintValley(w: number, h: number, name: HourName): Texels {
  const hour = hourPalettes[name], t = new Texels(w, h), next = createSeededRandom('valley');
  // With `h` = 405 the horizon is at row 200. The meadow's base is 74 rows below it, so the meadow
  // has 131 rows at any height.
  const horizon = h - 205;
  paintValleySky(t, hour, name, horizon);
  paintMountains(t, hour, horizon);
  paintRidge(t, hour.ridge, (x) => horizon + 8 - 13 * wave(x, 61, 1.2) - 5 * wave(x, 17, 4), 60);
  paintWoods(t, hour, horizon + 17);
  paintLake(t, hour, horizon + 24, horizon + 47);
  paintHills(t, hour, horizon + 40);
  if (name === 'dusk') paintCastle(t, hour, horizon + 40);
  else paintVillage(t, hour, horizon + 40);
  paintMeadow(t, hour, horizon + 74, next);
  return t;
}

/** A soft line of hills between -1 and 1. */
const wave = (x: number, length: number, start: number) => Math.sin((x / length) * Math.PI * 2 + start) * 0.6 + Math.sin((x / length) * Math.PI * 4.3 + start * 2.1) * 0.4;

function paintValleySky(t: Texels, hour: HourPalette, name: HourName, horizon: number): void {
  const next = createSeededRandom('air');
  // The lightest end of the sky is reached 12 rows below the horizon. Painting goes on to 30,
  // because the ridge in front may begin as low as 26 below it.
  for (let y = 0; y < horizon + 30; y++) for (let x = 0; x < t.w; x++) t.shade(x, y, hour.sky, (y / (horizon + 12)) ** 1.15);
  if (hour.night) {
    for (let i = 0; i < 190; i++) {
      // The power crowds the stars towards the top: 0.5 becomes about 0.38.
      const x = next() * t.w, y = next() ** 1.4 * horizon * 0.9, bright = next();
      t.set(x, y, bright > 0.75 ? '#ffffff' : bright > 0.4 ? '#b9c4ee' : '#7986bd');
      if (bright > 0.955) for (const [dx, dy] of [[1, 0], [-1, 0], [0, 1], [0, -1]] as const) t.set(x + dx, y + dy, '#8d9ad2');
    }
    // `paintLake` puts the moon's reflection at the same 0.79 of the width, so both have to move
    // together. The moon needs the finished sky, since `glow` adds to colours that are already
    // there, and the clouds then pass in front of it.
    paintMoon(t, t.w * 0.79, horizon - 128);
  }
  for (const [x, y, wide, tall, seed] of [[20, 78, 78, 22, 'a'], [172, 52, 92, 27, 'b'], [118, 30, 50, 12, 'c']] as const) {
    const c = paintCloud(wide, tall, name, seed);
    t.picture.draw(c.picture, Math.round(x - wide / 2), Math.round(horizon - y - tall / 2));
  }
}

function paintMoon(t: Texels, cx: number, cy: number): void {
  for (let y = -34; y <= 34; y++) for (let x = -34; x <= 34; x++) {
    const far = Math.hypot(x, y);
    // The disc darkens towards the lower right, and three round spots lose another 0.45 of light.
    if (far < 13) t.shade(cx + x, cy + y, ['#c9c2b4', '#e8e2cd', '#fffbe6'], 0.75 - (x + y) * 0.022 - (Math.hypot(x - 4, y - 3) < 3.4 || Math.hypot(x + 5, y + 4) < 2.4 || Math.hypot(x + 1, y - 7) < 2 ? 0.45 : 0));
    else if (far < 34) t.glow(cx + x, cy + y, [150, 160, 215], Math.max(0, 1 - far / 34) * 0.5);
  }
}

function paintMountains(t: Texels, hour: HourPalette, horizon: number): void {
  // Position of the summit, its height above the foot and the steepness of its sides.
  const peaks = [[22, 62, 0.92], [66, 44, 0.8], [118, 76, 0.98], [160, 50, 0.85], [204, 68, 0.95]] as const;
  const next = createSeededRandom('rock');
  const rough = Array.from({ length: t.w + 2 }, () => next() * 3);
  const rise = (x: number, [at, tall, slope]: (typeof peaks)[number]) => horizon + 6 - tall + Math.abs(x - at) * slope;
  for (let x = 0; x < t.w; x++) {
    // The smallest row is the highest flank, so the mountains merge into one skyline, roughened by
    // up to 2.1 texels.
    const top = Math.min(...peaks.map((p) => rise(x, p))) + rough[x]! * 0.7;
    for (let y = Math.floor(top); y < horizon + 24; y++) {
      // The nearest summit is looked up at a shifted x that drifts by 0.35 per row, so the border
      // between two mountains runs at a slant instead of straight down.
      const slant = x + (y - top) * 0.35 + Math.sin(y * 0.4) * 2;
      const peak = peaks.reduce((a, b) => (rise(slant, b) < rise(slant, a) ? b : a));
      const side = x - peak[0] + Math.sin(y * 0.5) * 2.5 + Math.sin(y * 0.23) * 3, deep = y - (horizon + 6 - peak[1]);
      // Haze hides where one mountain ends and the next begins.
      const haze = Math.min(1, Math.max(0, (y - horizon + 34) / 30)), light = (side < 0 ? 0.85 : 0.15) * (1 - haze) + 0.75 * haze;
      // Snow covers about the top 36% of a mountain, with a ragged edge of up to 6 texels: 27 rows
      // or so for the one that is 76 high.
      const cap = peak[1] * 0.36 + Math.sin(x * 1.1) * 3 + Math.sin(x * 0.43) * 3;
      t.shade(x, y, deep < cap ? hour.snow : hour.far, light);
    }
  }
}

function paintRidge(t: Texels, tones: Tones, top: (x: number) => number, deep: number): void {
  for (let x = 0; x < t.w; x++) {
    const y0 = Math.floor(top(x));
    // The tone falls from light to dark within 26 rows and stays at the darkest below that.
    for (let y = y0; y < y0 + deep; y++) t.shade(x, y, tones, 1 - (y - y0) / 26);
  }
}

function paintWoods(t: Texels, hour: HourPalette, base: number): void {
  const next = createSeededRandom('woods');
  for (let x = -3; x < t.w + 4; x += 3.2) {
    const tall = 9 + next() * 8, y = base - 6 * wave(x, 90, 0.4);
    // Firs: narrow steps that grow downwards.
    for (let j = 0; j < tall; j++) {
      // The width drops back after five rows, but a little less far down the tree: `half` is 2.7
      // in row 4, 1.0 in row 5 and 3.4 in row 9.
      const half = ((j % 5) + j * 0.32) * 0.45 + 0.3;
      for (let i = -half; i <= half; i++) t.shade(x + i, y - tall + j, hour.wood, 0.85 - (i + half) / (2 * half + 1) * 0.8);
    }
  }
  // This starts 2 rows above the feet of the firs and hides them in a closed forest.
  paintRidge(t, hour.wood, (x) => base - 2 - 6 * wave(x, 90, 0.4), 30);
}

function paintLake(t: Texels, hour: HourPalette, top: number, bottom: number): void {
  const next = createSeededRandom('lake');
  for (let y = top; y < bottom; y++) {
    const far = (y - top) / (bottom - top);
    for (let x = 0; x < t.w; x++) t.shade(x, y, hour.water, 0.62 - far * 0.55 + Math.sin(x * 0.31 + y * 1.7) * 0.06);
  }
  for (let i = 0; i < 60; i++) {
    const y = top + 1 + next() * (bottom - top - 2), wide = 2 + next() * 7, x = next() * t.w;
    // At night only streaks that start within 20 texels of the moon's x shine. `next()` isn't
    // called for this then, so the streaks lie elsewhere than by day.
    const shine = hour.night ? Math.abs(x - t.w * 0.79) < 20 : next() > 0.35;
    for (let j = 0; j < wide; j++) t.set(x + j, y, hour.water[shine ? 3 : 2]!);
  }
}

/**
 * Negative values raise the shore. It is raised most near x = 75 and sinks below the base from
 * about x = 155, apart from the small waves. Trees, houses and the castle use the same offset to
 * stand on the slope.
 */
const getShoreOffset = (x: number) => -9 * Math.sin((x / 216) * Math.PI * 1.35 + 0.1) - 3 * wave(x, 70, 2);

function paintHills(t: Texels, hour: HourPalette, base: number): void {
  const next = createSeededRandom('hills');
  for (let x = 0; x < t.w; x++) {
    const top = Math.floor(base + getShoreOffset(x));
    // The hills reach 110 rows below the horizon, well past the lowest start of the meadow at 81,
    // so no gap opens between them.
    for (let y = top; y < base + 70; y++) t.shade(x, y, hour.hill, 0.95 - (y - top) * 0.022 + 0.12 * wave(x + y, 46, 1));
    t.set(x, top, hour.hill.at(-1)!);
  }
  for (let i = 0; i < 26; i++) {
    const x = next() * t.w, y = base + getShoreOffset(x) + 3 + next() * 22;
    // Keeps the place clear where the windmill or the castle is painted afterwards.
    if (Math.abs(x - 148) < 30) continue;
    paintTree(t, hour, x, y, 4 + next() * 3.5, next() > 0.8 ? hour.blossom : hour.tree, next);
  }
}

function paintTree(t: Texels, hour: HourPalette, x: number, y: number, r: number, tones: Tones, next: () => number): void {
  const tall = r * 0.9;
  for (let j = -tall; j < 1; j++) for (let i = -r * 0.14; i <= r * 0.14; i++) t.shade(x + i, y + j, hour.trunk, i < 0 ? 1 : 0.3);
  const balls: Ball[] = [{ x, y: y - tall - r * 0.7, r: r * 0.8 }];
  // A tree takes two random numbers for each of these balls, so crossing the limit of 8 also
  // changes the trees painted after it with the same generator. The trees on the hills stay below
  // it, those in the meadow lie above.
  const n = r > 8 ? 11 : 5;
  for (let i = 0; i < n; i++) {
    const a = (i / n) * Math.PI * 2 + next() * 0.4, far = i % 2 ? 0.82 : 0.5;
    balls.push({ x: x + Math.cos(a) * r * far, y: y - tall - r * 0.7 + Math.sin(a) * r * far * 0.78, r: r * (0.34 + next() * 0.16) });
  }
  t.paintBalls(balls, tones, Infinity, 0.16);
}

/**
 * `x` is the left edge and `y` the row just below the wall. The roof stands out by 1.5 texels on
 * both sides; a house 11 wide gets 6 rows of roof and two windows.
 */
function paintHouse(t: Texels, hour: HourPalette, x: number, y: number, w: number, tall: number): void {
  const roof = Math.round(w * 0.55);
  for (let j = 0; j < tall; j++) for (let i = 0; i < w; i++) t.set(x + i, y - tall + j, hour.wall[i < w * 0.6 ? 1 : 0]!);
  for (let j = 0; j < roof; j++) {
    const half = ((j + 1) / roof) * (w / 2 + 1.5);
    for (let i = -half; i < half; i++) t.set(x + w / 2 + i, y - tall - roof + j, hour.roof[j % 3 === 2 ? 0 : i < half * 0.2 ? 2 : 1]!);
  }
  for (let i = 2; i < w - 2; i += 4) t.rect(x + i, y - tall + 2, 2, 2, hour.window);
  t.rect(x + Math.floor(w / 2) - 1, y - 4, 2, 4, hour.trunk[0]!);
}

/** A few houses and a windmill by the lake. */
function paintVillage(t: Texels, hour: HourPalette, base: number): void {
  const at = (x: number, down: number) => Math.round(base + getShoreOffset(x) + down);
  paintHouse(t, hour, 128, at(128, 9), 11, 8);
  paintHouse(t, hour, 160, at(160, 10), 10, 7);
  const x = 148, y = at(148, 8);
  for (let j = 0; j < 21; j++) {
    const half = 3 + j * 0.1;
    for (let i = -half; i < half; i++) t.set(x + i, y - 21 + j, hour.wall[i < half * 0.25 ? 1 : 0]!);
  }
  for (let j = 0; j < 6; j++) for (let i = -j * 0.75; i <= j * 0.75; i++) t.set(x + i, y - 27 + j, hour.roof[i < 0 ? 2 : 1]!);
  t.rect(x - 1, y - 14, 2, 3, hour.window);
  t.rect(x - 1, y - 5, 2, 5, hour.trunk[0]!);
  // Four sails a quarter turn apart, slightly tilted, around the top of the tower.
  for (const a of [0.5, 2.07, 3.64, 5.21]) {
    for (let s = 1; s < 13; s++) {
      t.set(x + Math.cos(a) * s, y - 21 + Math.sin(a) * s, hour.trunk[1]!);
      // The cloth lies beside the arm, at a right angle to it, and leaves the first 3 texels bare.
      if (s > 3) for (let k = 1; k < 3; k++) t.set(x + Math.cos(a) * s - Math.sin(a) * k, y - 21 + Math.sin(a) * s + Math.cos(a) * k, hour.wall[s % 3 ? 1 : 0]!);
    }
  }
  paintHouse(t, hour, 176, at(176, 15), 13, 9);
}

/** Where the road leads: an old castle on its rock, with light in the windows. */
function paintCastle(t: Texels, hour: HourPalette, base: number): void {
  const x = 150, y = Math.round(base + getShoreOffset(x)) + 6;
  for (let j = 0; j < 26; j++) {
    const half = 20 + j * 0.9 + Math.sin(j * 0.9) * 2;
    for (let i = -half; i < half; i++) t.shade(x + i, y - 14 + j, hour.hill, 0.8 - ((i + half) / (2 * half)) * 0.8 - j * 0.01);
  }
  // Builds upwards from row `y - 12`, which is already inside the rock. Roof rows widen by one
  // texel each, so a roof about as high as the tower is wide fits it. Windows come every 9 rows:
  // two for a height of 27, four for 40.
  const tower = (left: number, w: number, tall: number, roof: number) => {
    for (let j = 0; j < tall; j++) for (let i = 0; i < w; i++) t.set(left + i, y - 12 - j, hour.wall[i < w * 0.55 ? 1 : 0]!);
    for (let i = 0; i < w; i += 3) t.rect(left + i, y - 13 - tall, 2, 2, hour.wall[1]!);
    for (let j = 0; j < roof; j++) for (let i = -j * 0.5; i <= j * 0.5; i++) t.set(left + w / 2 + i, y - 13 - tall - roof + j, hour.roof[i < 0 ? 2 : 1]!);
    for (let j = 6; j < tall - 3; j += 9) t.rect(left + Math.floor(w / 2) - 1, y - 12 - j, 2, 3, hour.window);
  };
  tower(x - 16, 32, 16, 0);
  tower(x - 20, 9, 27, 9);
  tower(x + 11, 9, 24, 9);
  tower(x - 6, 12, 40, 13);
  t.rect(x - 3, y - 19, 6, 8, hour.trunk[0]!);
  // The pole ends at `y - 67`, one row above the tip of the middle tower at `y - 13 - 40 - 13`, so
  // it depends on that tower's height and roof.
  t.rect(x, y - 72, 1, 6, hour.trunk[0]!);
  t.rect(x + 1, y - 72, 5, 3, hour.roof[1]!);
}

function paintMeadow(t: Texels, hour: HourPalette, base: number, next: () => number): void {
  const top = (x: number) => base - 7 * wave(x, 150, 0.9);
  const deep = t.h - base;
  // Middle of the path at depth `k`, which is 0 at the far edge and about 1 at the lower one. The
  // curve swings less the nearer it comes.
  const bend = (k: number) => 118 + Math.sin(k * 4.4 + 0.5) * 34 * (1 - k * 0.55);
  for (let x = 0; x < t.w; x++) for (let y = Math.floor(top(x)); y < t.h; y++) {
    const k = (y - top(x)) / deep;
    // Negative on the path, whose half width grows from 3 to about 37 texels. `onPath` repeats
    // this width without the wobble, so the two have to be changed together.
    const side = Math.abs(x - bend(k)) - (3 + k * k * 34) - Math.sin(y * 0.9) * (0.5 + k);
    if (side < 0) t.shade(x, y, hour.path, 0.65 + side * 0.02 + 0.3 * wave(x * 2 + y, 31, 0) * k + (side > -1.6 ? -0.5 : 0));
    else t.shade(x, y, hour.meadow, 0.98 - k * 0.75 + 0.14 * wave(x + y * 0.7, 63, 2) + 0.08 * wave(x - y * 1.9, 29, 1));
  }
  const onPath = (x: number, y: number, room: number) => {
    const k = (y - top(x)) / deep;
    return Math.abs(x - bend(k)) < 3 + k * k * 34 + room;
  };
  for (let i = 0; i < 900; i++) {
    const x = next() * t.w, y = base + 4 + next() * deep, k = (y - base) / deep;
    if (onPath(x, y, 2)) continue;
    const blades = 1 + Math.floor(k * 3), tone = hour.meadow[next() > 0.5 ? 0 : 4]!;
    // The limit is drawn anew for each texel, so the length of a blade varies, and so does the
    // count of random numbers used.
    for (let b = 0; b < blades; b++) for (let j = 0; j < 2 + k * 3 * next(); j++) t.set(x + b * 2 + (j > 2 ? 1 : 0), y - j, tone);
  }
  for (let i = 0; i < 46; i++) {
    const cx = next() * t.w, cy = base + 8 + next() * (deep - 10), tone = hour.flowers[Math.floor(next() * 4)]!;
    for (let f = 0; f < 5; f++) {
      const x = Math.round(cx + (next() - 0.5) * 16), y = Math.round(cy + (next() - 0.5) * 7), k = (y - base) / deep;
      if (onPath(x, y, 2)) continue;
      t.set(x, y, tone);
      // Far flowers stay single texels; near ones get four petals, a middle in another colour and
      // a bit of green below.
      if (k < 0.35) continue;
      for (const [dx, dy] of [[1, 0], [-1, 0], [0, 1], [0, -1]] as const) t.set(x + dx, y + dy, tone);
      t.set(x, y, hour.flowers[tone === hour.flowers[1] ? 0 : 1]!);
      t.set(x, y + 2, hour.meadow[0]!);
    }
  }
  // These trees go on with the generator of the grass and flowers, so changes to the loops above
  // reshape them too.
  paintTree(t, hour, 14, base + 26, 17, hour.blossom, next);
  paintTree(t, hour, 204, base + 18, 13, hour.tree, next);
  paintTree(t, hour, 36, base + 12, 9, hour.tree, next);
}
