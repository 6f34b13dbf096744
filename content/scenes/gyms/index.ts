import { type Bitmap, rasterise } from '../../../tools/content/art/bitmap.ts';
import { PIXELS_PER_TEXEL, pixelise } from '../../../tools/content/art/pixelise.ts';
import { SceneDocument } from '../../../tools/content/scenes/document.ts';
import { randomAt } from '../../../tools/content/scenes/ground.ts';
import { drawMarkup, ellipse } from '../../../tools/content/scenes/masonry.ts';
import { Scenery } from '../../../tools/content/scenes/scenery.ts';
import { CAMERA_PITCH, type Point, Shape } from '../../../tools/content/scenes/shape.ts';
import { gymLands, gymPlaces, LAND_SIZE } from '../../tables/modes/gym-places.ts';
import { gymHouse } from './buildings.ts';
import { gymLooks } from './lands.ts';

const DENSITY = 16;
/** Height of the designed screen in world units, at three pixels per texel. */
const VIEW_HEIGHT = 1136 / 3 / DENSITY;
const HALF_VIEW = VIEW_HEIGHT / 2;
/** How far the camera stands behind the point that it looks at, in units of `HALF_VIEW`. */
const CAMERA_OFFSET = 1.25;
/** Half of the depth of ground that the screen shows, in units of `HALF_VIEW`. */
const VISIBLE_DEPTH = 1 / Math.sin(CAMERA_PITCH);
/** Markers that limit how far the player can scroll within a land, as x and z. The game adds its own margins to them. */
const SCROLL_LIMITS = {
  left: [0.1 * HALF_VIEW * 0.6, (VISIBLE_DEPTH + CAMERA_OFFSET - 1.75) * HALF_VIEW],
  right: [LAND_SIZE.width - HALF_VIEW * 0.62, LAND_SIZE.depth - (VISIBLE_DEPTH - CAMERA_OFFSET + 1) * HALF_VIEW],
} as const;

/** For each tier of gyms: `groups` names the node that holds the gyms, `floorSizes` is the size of the coloured floor below a gym. */
const groups = { 1: 'putong', 2: 'jingying', 3: 'tianwang' } as Record<number, string>;
const floorSizes = [[4.2, 4.6], [4.8, 5.4], [5.6, 6.8], [9.4, 9.6]] as const;
const floorNames = ['', 'jingying_di', 'tianwang_di', 'guanjun_di'];
/** A floor is moved forward by this fraction of its depth, so that the leader in front of the house stands on it. */
const FLOOR_SHIFT = 0.24;

/** Space that must stay free around a gym of each tier: beside it, behind it, in front of it, and in front of its leader. */
const FREE_SPACE = [[2.1, 1.6, 4.6, 6.6], [2.5, 2, 5.2, 7.4], [3, 2.6, 6, 8.4], [5, 4.6, 7, 9.6]] as const;
const LEADER_SPACE = 1.5;
const isFree = (x: number, z: number, more = 0) => !gymPlaces.some((gym) => {
  const [side, back, front, seen] = FREE_SPACE[gym.type - 1]!, beside = Math.abs(gym.x - x);
  return z > gym.z - back - more && ((beside < side + more && z < gym.z + front + more) || (beside < LEADER_SPACE + more && z < gym.z + seen + more));
});

/** Paths: one in front of each row of gyms, and one down the middle. */
const PATHS = [
  ...[...new Set(gymPlaces.map(({ z }) => Math.round((z - 12) / 6.6)))].map((row) => ({ along: gymPlaces.filter(({ z }) => Math.round((z - 12) / 6.6) === row).map(({ x, z }) => [x, z + 1] as [number, number]), width: 1.5 })),
  { along: [1, 2, 3, 4, 5, 6, 7].map((i) => [LAND_SIZE.width / 2 + (i % 2 ? 2.4 : -2.6), 10 + i * 6.6] as [number, number]), width: 1.7 },
];
/** Number of trees in a row. */
const TREES_PER_ROW = 19;
/** Ponds, at places without gyms. Only some lands have them. */
const PONDS = [{ at: [1.6, 30], size: [1.9, 3] }, { at: [32.6, 46], size: [1.8, 3.6] }, { at: [18, 67], size: [8.5, 2.7] }, { at: [7, 3.2], size: [4, 1.9] }, { at: [29, 2.8], size: [3, 1.6] }] as const;

async function addLand(document: SceneDocument, { id, word }: (typeof gymLands)[number], top: number): Promise<void> {
  const { style, wood, small, ponds, ...plan } = gymLooks[word]!, name = `Dg_${word}`;
  const land = new Scenery({ ...plan, area: [0, 0, LAND_SIZE.width, LAND_SIZE.depth], density: DENSITY, paths: PATHS, ponds: ponds ? PONDS.map((p) => ({ ...p })) : [] });
  const inWater = (x: number, z: number) => ponds && PONDS.some(({ at, size }) => Math.hypot((x - at[0]) / (size[0] + 0.6), (z - at[1]) / (size[1] + 0.6)) < 1);
  for (const type of [1, 2, 3, 4]) {
    const { size, markup } = gymHouse(style, type), house = await drawMarkup(...size, markup);
    for (const gym of gymPlaces) if (gym.type === type) land.putPicture(house, gym.x, gym.z, 0.46);
  }
  for (let i = 0; i < TREES_PER_ROW * 42; i++) {
    const [x, z] = [0.6 + (i % TREES_PER_ROW) * 1.78 + randomAt(i, id) * 0.8, 0.8 + Math.floor(i / TREES_PER_ROW) * 1.7 + randomAt(i, id + 9) * 0.8];
    if (x > LAND_SIZE.width - 0.3 || inWater(x, z)) continue;
    const border = x < 1.6 || x > LAND_SIZE.width - 1.6 || z < 2 || z > LAND_SIZE.depth - 1.6;
    if (isFree(x, z) && (border || randomAt(i, id + 20) < 0.62)) await land.put(wood.things[Math.floor(randomAt(i, 3) * wood.things.length)]!, x, z, wood.size + Math.round(randomAt(i, 4) * 2) * 0.25, { ...wood.tint });
    else if (isFree(x, z, -1.3) && randomAt(i, id + 30) < 0.4) await land.put(small[Math.floor(randomAt(i, 5) * small.length)]!, x, z, 0.6, { shadow: 0.25 });
  }
  const root = document.addNode(name, { at: [((id - 1) % 2) * LAND_SIZE.width, 0, Math.floor((id - 1) / 2) * LAND_SIZE.depth] }, top);
  land.addTo(document, root, name);
  for (const [side, [x, z]] of Object.entries(SCROLL_LIMITS)) document.addNode(side, { at: [x, 0, z] }, root);
  for (const [type, group] of Object.entries(groups)) {
    const parent = document.addNode(group, {}, root);
    for (const gym of gymPlaces) if (gym.type === Number(type)) {
      const house = document.addNode(`${group}_${gym.n}`, { at: [gym.x, 0, gym.z] }, parent);
      if (gym.type === 1) await layFloor(document, 'di', 1, house);
    }
  }
  const champion = gymPlaces.find((gym) => gym.type === 4)!;
  document.addNode('Dg_guanjun', { at: [champion.x, 0, champion.z] }, root);
  await addCloudCover(document, `yan_${word}`, root, id);
}

let courtPicture: Promise<Bitmap> | undefined;
/** A court in light grey; the game gives it the colour of the camp that holds the gym. */
function drawCourt(): Promise<Bitmap> {
  const lines = ellipse(40, 26, 39, '#ffffff', 25) + ellipse(40, 26, 36, '#c4c4c4', 23) + ellipse(40, 26, 34, '#f4f4f4', 21.5) + ellipse(40, 26, 20, '#d2d2d2', 12.6) + ellipse(40, 26, 18, '#f4f4f4', 11.2);
  return (courtPicture ??= rasterise(lines, '0 0 80 52', 80 * PIXELS_PER_TEXEL, 52 * PIXELS_PER_TEXEL).then((fine) => pixelise(fine, 5)));
}
async function layFloor(document: SceneDocument, name: string, type: number, parent: number): Promise<void> {
  const [w, d] = floorSizes[type - 1]!, floor = document.addNode(name, { extras: { off: true } }, parent);
  document.addMesh('court', new Shape().plane([0, 0.06, d * FLOOR_SHIFT], w, d), { picture: await drawCourt(), blend: 'cutout' }, {}, floor);
}

let cloudPicture: Promise<Bitmap> | undefined;
const drawCloud = () => (cloudPicture ??= drawMarkup(64, 34, ellipse(32, 20, 30, '#ffffff', 12) + ellipse(20, 13, 14, '#ffffff', 11) + ellipse(40, 11, 16, '#ffffff', 10) + ellipse(32, 25, 30, '#d9e8f6', 7) + ellipse(30, 20, 27, '#f4faff', 8) + ellipse(40, 10, 11, '#ffffff', 6)));
const CLOUD_HEIGHT = 3;
/** Adds the clouds that cover a land while the player can't go there. */
async function addCloudCover(document: SceneDocument, name: string, root: number, id: number): Promise<void> {
  const shape = new Shape(), picture = await drawCloud(), high = (x: number, z: number): Point => [x, CLOUD_HEIGHT, z + CLOUD_HEIGHT / Math.tan(CAMERA_PITCH)];
  const step = [2.9, 2.1] as const;
  for (let z = 0, row = 0; z < LAND_SIZE.depth + 1.4; z += step[1], row++) for (let x = -0.6; x < LAND_SIZE.width + 1.2; x += step[0]) {
    const size = 4.4 + randomAt(x * 9, row, id) * 1.6;
    shape.sprite(high(x + (row % 2) * 1.4 + randomAt(row, x * 7, id) * 0.6, z), size, size * 0.55);
  }
  document.addMesh(name, shape, { picture, blend: 'cutout', sway: 0.05 }, {}, root);
}

/** The scene with all gyms: eight lands, two in a row. Lands that merge first are next to each other. */
export async function gymWorld(): Promise<SceneDocument> {
  const scene = new SceneDocument('Daoguan');
  const distance = (CAMERA_OFFSET * HALF_VIEW) / Math.cos(CAMERA_PITCH);
  scene.camera('Main Camera', [LAND_SIZE.width / 2, 0, LAND_SIZE.depth / 2], { height: VIEW_HEIGHT, distance, near: -VIEW_HEIGHT });
  const lands = scene.addNode('Dg_dixing');
  for (const land of gymLands) await addLand(scene, land, lands);
  const templates = scene.addNode('di', { extras: { off: true } });
  for (const type of [2, 3, 4]) await layFloor(scene, floorNames[type - 1]!, type, templates);
  return scene;
}
