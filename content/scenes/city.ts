import type { Emitter } from '../../src/platform/scene3d/particles.ts';
import type { Bitmap } from '../../tools/content/art/bitmap.ts';
import { SceneDocument } from '../../tools/content/scenes/document.ts';
import { randomAt } from '../../tools/content/scenes/ground.ts';
import { drawMarkup } from '../../tools/content/scenes/masonry.ts';
import { Scenery } from '../../tools/content/scenes/scenery.ts';
import { CAMERA_PITCH } from '../../tools/content/scenes/shape.ts';
import { addButterfly, addMovingIcon } from './animals.ts';
import { buildings } from './buildings.ts';
import { soils } from './soils.ts';

/** Scale of the city, whose people are this much larger than those of other scenes. All positions below are given before scaling. */
const CITY_SCALE = 12;
const DENSITY = 16;
/** Height of the view in world units. It makes a texel three pixels wide on the designed screen. */
const VIEW_HEIGHT = 284;
const LOOK_Z = 6;

/** z of the houses: `BACK` behind the upper street, `FRONT` between the two streets. */
const BACK = -2.5;
const FRONT = 7;
const FOUNTAIN = [6.05, 4] as const;
type House = keyof typeof buildings;
const housePositions: Record<House, [x: number, z: number]> = {
  zc_jinzita: [-10.9, BACK], zc_tujian: [-6.2, BACK], zc_tiankongzhita: [-1.9, BACK], zc_chengjiutang: [2.4, BACK], zc_PVP: [7.1, BACK], zc_niudanzhongxin: [11.7, BACK], zc_zhongzhiyuan: [16.3, BACK],
  zc_yuanzhengzhilu: [-10.4, FRONT], zc_shangdian: [-5, FRONT], zc_jishi: [3.6, FRONT], zc_zhuochongdahui: [8.5, FRONT], zc_xunbaodui: [13.1, FRONT], zc_jiqi: [17.3, FRONT],
};
/** Left and right end of the land. The right end depends on the last house. */
const WEST = -14;
const EAST = Math.max(...Object.values(housePositions).map(([x]) => x)) + 2.7;
const WIDTH = EAST - WEST;

/** Pictures of the particles below. */
export const cityParticles = ['mist', 'dot'];
const particles = (picture: string, emitter: Omit<Emitter, 'picture'>) => ({ particles: { picture: `../../particles/${picture}.png`, ...emitter } });
const smoke = particles('mist', { count: 9, duration: 4, loop: true, life: [3, 4], size: [7, 11], push: [3, 11, -6], spread: 1.5, grow: [0.4, 1.4], color: ['#ffffff', '#dfe6ea'], alpha: 0.8, fadeIn: 0.2, blend: 'blend' });
const spray = particles('dot', { count: 22, duration: 0.9, loop: true, life: [0.7, 0.9], size: [1.6, 2.6], speed: [4, 9], push: [0, 26, 0], gravity: 60, color: ['#ffffff', '#bfeaff'], blend: 'blend' });
const petals = particles('dot', { count: 70, duration: 12, loop: true, life: [9, 12], size: [1.8, 3], shape: { kind: 'box', size: [400, 10, 260] }, push: [-7, -5, 5], spread: 3, color: ['#ffd3e2', '#fff4f7'], fadeIn: 0.1, blend: 'blend' });

const houseCache = new Map<string, Promise<Bitmap>>();
function drawHouse(name: House): Promise<Bitmap> {
  const { size, markup } = buildings[name];
  if (!houseCache.has(name)) houseCache.set(name, drawMarkup(...size, markup));
  return houseCache.get(name)!;
}

interface Season {
  grass?: [string, string, string];
  /** Rotation of the leaves' hue in degrees. */
  leaves: number;
  /** Trees stand in the place of these houses. */
  without?: House[];
}
const SPRING: Season = { leaves: 0 };
/** For the review edition, which app stores' reviewers see. It lacks four of the houses. */
const AUTUMN: Season = { ...soils.autumn, leaves: -55, without: ['zc_tujian', 'zc_niudanzhongxin', 'zc_jishi', 'zc_zhuochongdahui'] };

/** Adds moving animals and a sailboat, in places where no people walk. */
async function addLife(scene: SceneDocument, parent: number): Promise<void> {
  for (const [i, x] of [-6.5, 2.6, 12].entries()) await addButterfly(scene, i, x, i % 2 ? 12.5 : 2, parent);
  const walk = (name: string, icon: string, size: number, points: [second: number, x: number, z: number][]) => addMovingIcon(scene, name, icon, size, points.map(([second, x, z]) => [second, [x, 0, z]]), { parent });
  await walk('dog', 'dog', 1, [[0, -12, 1], [6, -3.4, 1.2], [9, -3, 1.2], [15, -12, 1]]);
  await walk('hen', 'rooster', 0.8, [[0, 1.8, 1.3], [3, 3, 1.1], [5, 2.6, 1.6], [7, 4.6, 1.4], [12, 1.8, 1.3]]);
  await walk('duck', 'duck', 0.8, [[0, -6.6, 15], [8, -4, 15.3], [16, -6.6, 15]]);
  await walk('sailboat', 'sailboat', 2.2, [[0, -12, -12.6], [50, 1, -12.8], [100, -12, -12.6]]);
}

/** The main city: two streets of houses, the shore behind them, a green before them. */
async function city(title: string, { grass, leaves, without = [] }: Season): Promise<SceneDocument> {
  const houses = (Object.entries(housePositions) as [House, [number, number]][]).filter(([name]) => !without.includes(name));
  const land = new Scenery({
    area: [WEST, -20.5, WIDTH, 41],
    density: DENSITY,
    ...(grass && { grass }),
    paths: [
      { along: [[WEST, -1.6], [-4, -1.7], [6, -1.5], [EAST, -1.6]], width: 1.9 },
      { along: [[-0.4, -1.6], [-0.4, 9]], width: 2.1 },
      { along: [[WEST, 9], [3, 9.1], [EAST, 8.9]], width: 2.7 },
      { along: [[7.9, 9], [8, 21]], width: 3.3 },
      ...houses.map(([, [x, z]]) => ({ along: [[x, z - 0.4], [x, z + 1.6]] as [number, number][], width: 0.9 })),
    ],
    ponds: [{ at: [WEST + WIDTH / 2, -20], size: [WIDTH + 10, 8.6] }, { at: [-5, 15], size: [3.4, 1.9] }],
  });
  for (const [name, [x, z]] of houses) land.putPicture(await drawHouse(name), x, z, 0.5, name);
  const tree = (x: number, z: number, salt: number, size = 2.6) => land.put(randomAt(salt, 1) < 0.4 ? 'evergreen-tree' : 'deciduous-tree', x, z, size + Math.round(randomAt(salt, 2) * 2) * 0.3, { hue: leaves + (randomAt(salt, 3) < 0.3 ? -14 : 0) });
  // A belt of wood between the houses and the shore.
  const row = Math.ceil(WIDTH / 1.16);
  for (let i = 0; i < 2 * row; i++) await tree(WEST + (i % row) * 1.16 + randomAt(i, 4) * 0.7, (i < row ? -8.6 : -6.8) + randomAt(i, 5) * 0.9, i);
  for (const x of [-13.3, -8.5, -4, 0.3, 4.7, 9.4, 13.9, 18.9]) await tree(x, -3.2 - randomAt(x * 10, 6) * 0.5, x * 10, 2);
  for (const [x, z] of [[-13.4, 6.4], [-7.7, 6.2], [-2.3, 5], [1.3, 5], [10.9, 5.2], [15.2, 5.4], [-13.2, 12], [-9.6, 13], [-1, 12.8], [2.4, 12.6], [5.2, 14], [11, 12.6], [14, 13.4], [17.6, 12.4], [-2, 18], [12, 18], [17, 17]] as const) await tree(x, z, x * 7 + z, 2.1);
  for (const [x, z] of without.map((name) => housePositions[name])) for (const [i, beside] of [-1.3, 0.1, 1.4].entries()) await tree(x + beside, z - (i % 2) * 0.7, x + i, 2.4);
  await land.put('fountain', ...FOUNTAIN, 2.2, { shadow: 0.5 });
  const small = ['tulip', 'sunflower', 'hibiscus', 'cherry-blossom', 'rock'];
  for (let i = 0; i < 46; i++) {
    const [x, z] = [WEST + 1 + randomAt(i, 8) * (WIDTH - 2), i % 2 ? 3.2 + randomAt(i, 9) * 2 : 11.2 + randomAt(i, 9) * 6];
    if (Math.abs(x + 0.4) > 1.4 && Math.abs(x - 8) > 2.2) await land.put(small[Math.floor(randomAt(i, 10) * small.length)]!, x, z, 0.7, { shadow: 0.25 });
  }
  for (const [thing, x, z, size] of [['sailboat', 9.5, -13.8, 1.8], ['desert-island', 2.6, -13.4, 2.6], ['spouting-whale', 15, -12.8, 1.8]] as const) await land.put(thing, x, z, size, { shadow: 0 });

  const scene = new SceneDocument(title);
  scene.camera('Main Camera', [0, 0, LOOK_Z], { height: VIEW_HEIGHT, distance: 420 });
  const ground = scene.addNode('land', { scale: CITY_SCALE });
  land.addTo(scene, ground);
  await addLife(scene, ground);
  const ends = scene.addNode('Camera position');
  scene.addNode('left', { at: [(WEST + 0.5) * CITY_SCALE, 0, 0] }, ends);
  scene.addNode('right', { at: [(EAST - 0.2) * CITY_SCALE, 0, 0] }, ends);
  const fixed = scene.addNode('Static');
  for (const [name, [x, z]] of Object.entries(housePositions)) {
    const node = scene.addNode(name, { at: [x * CITY_SCALE, 0, z * CITY_SCALE] }, fixed);
    scene.addNode('title', {}, node);
  }
  /** Returns a point on the picture of a thing that stands at (x, z). `beside`, `above`: distance from the middle of the thing's foot. */
  const on = ([x, z]: readonly [number, number], beside: number, above: number) => [(x + beside) * CITY_SCALE, Math.cos(CAMERA_PITCH) * above * CITY_SCALE, (z - Math.sin(CAMERA_PITCH) * above + 0.1) * CITY_SCALE] as const;
  scene.addNode('smoke', { at: on(housePositions.zc_jiqi, 1.2, 3.8), extras: smoke });
  scene.addNode('spray', { at: on(FOUNTAIN, 0, 1.2), extras: spray });
  scene.addNode('petals', { at: [30, 60, 20], extras: petals });
  return scene;
}

export const cities = { zhucheng: () => city('zhucheng', SPRING), zhucheng_tishen: () => city('zhucheng_tishen', AUTUMN) };
