import { type Bitmap, rasterise } from '../../../tools/content/art/bitmap.ts';
import { FINE, pixelise } from '../../../tools/content/art/pixelise.ts';
import { SceneDocument } from '../../../tools/content/scenes/document.ts';
import { chance } from '../../../tools/content/scenes/ground.ts';
import { build, disc } from '../../../tools/content/scenes/masonry.ts';
import { Scenery } from '../../../tools/content/scenes/scenery.ts';
import { LEAN, type Point, Shape } from '../../../tools/content/scenes/shape.ts';
import { gymLands, gymPlaces, LAND } from '../../tables/modes/gym-places.ts';
import { gymHouse } from './buildings.ts';
import { gymLooks } from './lands.ts';

const DENSITY = 16;
/** Height of the designed screen in world units, at three pixels per texel. */
const VIEW = 1136 / 3 / DENSITY;
const HALF = VIEW / 2;
/** How far the camera stands behind the point that it looks at, in units of `HALF`. */
const BEHIND = 1.25;
/** Half of the depth of ground that the screen shows, in units of `HALF`. */
const SEEN = 1 / Math.sin(LEAN);
/** Markers that limit how far the player can scroll within a land, as x and z. The game adds its own margins to them. */
const EDGES = {
  left: [0.1 * HALF * 0.6, (SEEN + BEHIND - 1.75) * HALF],
  right: [LAND.width - HALF * 0.62, LAND.depth - (SEEN - BEHIND + 1) * HALF],
} as const;

/** For each tier of gyms: `groups` names the node that holds the gyms, `floors` is the size of the coloured floor below a gym. */
const groups = { 1: 'putong', 2: 'jingying', 3: 'tianwang' } as Record<number, string>;
const floors = [[4.2, 4.6], [4.8, 5.4], [5.6, 6.8], [9.4, 9.6]] as const;
const floorNames = ['', 'jingying_di', 'tianwang_di', 'guanjun_di'];
/** A floor is moved forward by this fraction of its depth, so that the leader in front of the house stands on it. */
const AHEAD = 0.24;

/** Space that must stay free around a gym of each tier: beside it, behind it, in front of it, and in front of its leader. */
const ROOM = [[2.1, 1.6, 4.6, 6.6], [2.5, 2, 5.2, 7.4], [3, 2.6, 6, 8.4], [5, 4.6, 7, 9.6]] as const;
const LEADER = 1.5;
const isFree = (x: number, z: number, more = 0) => !gymPlaces.some((gym) => {
  const [side, back, front, seen] = ROOM[gym.type - 1]!, beside = Math.abs(gym.x - x);
  return z > gym.z - back - more && ((beside < side + more && z < gym.z + front + more) || (beside < LEADER + more && z < gym.z + seen + more));
});

/** Paths: one in front of each row of gyms, and one down the middle. */
const WAYS = [
  ...[...new Set(gymPlaces.map(({ z }) => Math.round((z - 12) / 6.6)))].map((row) => ({ along: gymPlaces.filter(({ z }) => Math.round((z - 12) / 6.6) === row).map(({ x, z }) => [x, z + 1] as [number, number]), width: 1.5 })),
  { along: [1, 2, 3, 4, 5, 6, 7].map((i) => [LAND.width / 2 + (i % 2 ? 2.4 : -2.6), 10 + i * 6.6] as [number, number]), width: 1.7 },
];
/** Number of trees in a row. */
const ACROSS = 19;
/** Ponds, at places without gyms. Only some lands have them. */
const PONDS = [{ at: [1.6, 30], size: [1.9, 3] }, { at: [32.6, 46], size: [1.8, 3.6] }, { at: [18, 67], size: [8.5, 2.7] }, { at: [7, 3.2], size: [4, 1.9] }, { at: [29, 2.8], size: [3, 1.6] }] as const;

async function layOut(document: SceneDocument, { id, word }: (typeof gymLands)[number], top: number): Promise<void> {
  const { style, wood, small, ponds, ...plan } = gymLooks[word]!, name = `Dg_${word}`;
  const land = new Scenery({ ...plan, area: [0, 0, LAND.width, LAND.depth], density: DENSITY, paths: WAYS, ponds: ponds ? PONDS.map((p) => ({ ...p })) : [] });
  const inWater = (x: number, z: number) => ponds && PONDS.some(({ at, size }) => Math.hypot((x - at[0]) / (size[0] + 0.6), (z - at[1]) / (size[1] + 0.6)) < 1);
  for (const type of [1, 2, 3, 4]) {
    const { size, markup } = gymHouse(style, type), house = await build(...size, markup);
    for (const gym of gymPlaces) if (gym.type === type) land.stand(house, gym.x, gym.z, 0.46);
  }
  for (let i = 0; i < ACROSS * 42; i++) {
    const [x, z] = [0.6 + (i % ACROSS) * 1.78 + chance(i, id) * 0.8, 0.8 + Math.floor(i / ACROSS) * 1.7 + chance(i, id + 9) * 0.8];
    if (x > LAND.width - 0.3 || inWater(x, z)) continue;
    const border = x < 1.6 || x > LAND.width - 1.6 || z < 2 || z > LAND.depth - 1.6;
    if (isFree(x, z) && (border || chance(i, id + 20) < 0.62)) await land.put(wood.things[Math.floor(chance(i, 3) * wood.things.length)]!, x, z, wood.size + Math.round(chance(i, 4) * 2) * 0.25, { ...wood.tint });
    else if (isFree(x, z, -1.3) && chance(i, id + 30) < 0.4) await land.put(small[Math.floor(chance(i, 5) * small.length)]!, x, z, 0.6, { shadow: 0.25 });
  }
  const root = document.node(name, { at: [((id - 1) % 2) * LAND.width, 0, Math.floor((id - 1) / 2) * LAND.depth] }, top);
  land.addTo(document, root, name);
  for (const [side, [x, z]] of Object.entries(EDGES)) document.node(side, { at: [x, 0, z] }, root);
  for (const [type, group] of Object.entries(groups)) {
    const parent = document.node(group, {}, root);
    for (const gym of gymPlaces) if (gym.type === Number(type)) {
      const house = document.node(`${group}_${gym.n}`, { at: [gym.x, 0, gym.z] }, parent);
      if (gym.type === 1) await layFloor(document, 'di', 1, house);
    }
  }
  const champion = gymPlaces.find((gym) => gym.type === 4)!;
  document.node('Dg_guanjun', { at: [champion.x, 0, champion.z] }, root);
  await cover(document, `yan_${word}`, root, id);
}

let ring: Promise<Bitmap> | undefined;
/** A court in light grey; the game gives it the colour of the camp that holds the gym. */
function court(): Promise<Bitmap> {
  const lines = disc(40, 26, 39, '#ffffff', 25) + disc(40, 26, 36, '#c4c4c4', 23) + disc(40, 26, 34, '#f4f4f4', 21.5) + disc(40, 26, 20, '#d2d2d2', 12.6) + disc(40, 26, 18, '#f4f4f4', 11.2);
  return (ring ??= rasterise(lines, '0 0 80 52', 80 * FINE, 52 * FINE).then((fine) => pixelise(fine, 5)));
}
async function layFloor(document: SceneDocument, name: string, type: number, parent: number): Promise<void> {
  const [w, d] = floors[type - 1]!, floor = document.node(name, { extras: { off: true } }, parent);
  document.mesh('court', new Shape().plane([0, 0.06, d * AHEAD], w, d), { picture: await court(), blend: 'cutout' }, {}, floor);
}

let puff: Promise<Bitmap> | undefined;
const cloud = () => (puff ??= build(64, 34, disc(32, 20, 30, '#ffffff', 12) + disc(20, 13, 14, '#ffffff', 11) + disc(40, 11, 16, '#ffffff', 10) + disc(32, 25, 30, '#d9e8f6', 7) + disc(30, 20, 27, '#f4faff', 8) + disc(40, 10, 11, '#ffffff', 6)));
const CLOUD_HEIGHT = 3;
/** Adds the clouds that cover a land while the player can't go there. */
async function cover(document: SceneDocument, name: string, root: number, id: number): Promise<void> {
  const shape = new Shape(), picture = await cloud(), high = (x: number, z: number): Point => [x, CLOUD_HEIGHT, z + CLOUD_HEIGHT / Math.tan(LEAN)];
  const step = [2.9, 2.1] as const;
  for (let z = 0, row = 0; z < LAND.depth + 1.4; z += step[1], row++) for (let x = -0.6; x < LAND.width + 1.2; x += step[0]) {
    const size = 4.4 + chance(x * 9, row, id) * 1.6;
    shape.sprite(high(x + (row % 2) * 1.4 + chance(row, x * 7, id) * 0.6, z), size, size * 0.55);
  }
  document.mesh(name, shape, { picture, blend: 'cutout', sway: 0.05 }, {}, root);
}

/** The scene with all gyms: eight lands, two in a row. Lands that merge first are next to each other. */
export async function gymWorld(): Promise<SceneDocument> {
  const scene = new SceneDocument('Daoguan');
  const distance = (BEHIND * HALF) / Math.cos(LEAN);
  scene.camera('Main Camera', [LAND.width / 2, 0, LAND.depth / 2], { height: VIEW, distance, near: -VIEW });
  const lands = scene.node('Dg_dixing');
  for (const land of gymLands) await layOut(scene, land, lands);
  const templates = scene.node('di', { extras: { off: true } });
  for (const type of [2, 3, 4]) await layFloor(scene, floorNames[type - 1]!, type, templates);
  return scene;
}
