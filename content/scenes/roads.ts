import type { Bitmap } from '../../tools/content/art/bitmap.ts';
import type { Tint } from '../../tools/content/art/color.ts';
import { SceneDocument } from '../../tools/content/scenes/document.ts';
import type { EffectWriter, EffectParts } from '../../tools/content/scenes/effect-writer.ts';
import { randomAt, type GroundPlan } from '../../tools/content/scenes/ground.ts';
import { drawMarkup } from '../../tools/content/scenes/masonry.ts';
import { Scenery } from '../../tools/content/scenes/scenery.ts';
import { roadside } from './roadside.ts';
import { soils } from './soils.ts';

/*
 * The roads of the main line. The team stays in place, and the land moves towards it in pieces that repeat. A world unit has 20 texels.
 * The road runs along z = 0. Up to 1.5 units beside it must stay free for people who step aside.
 */

const DENSITY = 20;
const PIECES = 4;
const [LEFT, FAR, LENGTH, DEPTH] = [-10, -23, 60, 44];
/** Height of the designed screen in world units, at three pixels per texel. */
const VIEW_HEIGHT = 1136 / 3 / DENSITY;
/** The point that the camera looks at. The team appears a little below the middle of the screen. */
const LOOK = [0.5, 0, -1.2] as const;

/** Positions of other players on either side of the road, as x and z. Each piece of the road has at least one. */
const LAY_BYS = [[-4, -1.7], [10, 2.6], [18.4, -1.7], [27.6, 2.6], [40, -1.7]] as const;

type Sight = readonly [thing: string, x: number, z: number, size?: number];
interface Land extends Pick<GroundPlan, 'grass' | 'path' | 'flowers' | 'ponds'> {
  /** The wood behind the meadow: its trees, and z where it begins. */
  wood: { things: string[]; size: number; tint?: Tint; edge?: number; rows?: number; /** Number of trees in front of the road. */ near?: number };
  small: string[];
  /** Things beside the road: houses of `roadside.ts`, or icons with their size. */
  sights: Sight[];
  air?: EffectParts;
  tint?: Tint;
}

const box = (w: number, h: number, d: number) => ({ kind: 'box', size: [w, h, d] as [number, number, number] } as const);
const drift = (picture: string, size: number, push: [number, number, number], more: Partial<EffectParts[string]> = {}) =>
  ({ picture, count: 22, duration: 9, loop: true, life: [7, 9], size, shape: box(16, 1, 26), at: [0, 5, 2], push, spread: 0.4, fadeIn: 0.15, blend: 'blend', ...more }) as EffectParts[string];

const road = (sights: Land['sights'], leaves: Tint): Land => ({
  wood: { things: ['deciduous-tree', 'deciduous-tree', 'evergreen-tree'], size: 2.2, tint: leaves },
  small: ['tulip', 'sunflower', 'hibiscus', 'cherry-blossom', 'rock', 'four-leaf-clover'],
  ponds: [{ at: [9, 4.6], size: [2.6, 1.7] }, { at: [35, -7.2], size: [3.4, 1.9] }],
  sights,
  air: { petals: drift('dot', 0.2, [-0.5, -0.5, 0.3], { color: ['#ffd3e2', '#fff4f7'] }) },
});
const village: Sight[] = [
  ['redHouse', -6.4, -3.4], ['signpost', -2.8, -2.2], ['windmill', 1.6, -6.2], ['sheaf-of-rice', 4.6, -5.2, 1], ['sheaf-of-rice', 5.7, -4.6, 1], ['fence', 5, -2.7], ['fence', 7, -2.7], ['fence', 9, -2.7], ['blueHouse', 12.4, -4.2], ['lamp', 15, -2.2],
  ['stall', 20, -2.8], ['fence', 23.4, -2.7], ['fence', 25.4, -2.7], ['duck', 34, -7, 0.8], ['duck', 36, -6.6, 0.7], ['camp', 29.6, -4], ['redHouse', 42, -3.6], ['lamp', 38.6, -2.2], ['signpost', 45.6, -2.2], ['duck', 9.4, 4.8, 0.8],
];

/** Roads of the main line's lands. Key: scene name. */
const lands: Record<string, Land> = {
  /** 青芽草原 */
  Hangup_900001: road(village, {}),
  /** 晨雾林道 */
  Hangup_900002: {
    ...soils.forest,
    wood: { things: ['evergreen-tree', 'evergreen-tree', 'deciduous-tree'], size: 2.6, tint: { light: 0.93, sat: 0.85 }, edge: -4.6 },
    small: ['mushroom', 'brown-mushroom', 'herb', 'rock', 'mushroom'],
    ponds: [{ at: [20, 5], size: [3, 1.6] }],
    sights: [['logCabin', -5, -3.4], ['mushroom', -1.6, -2.7, 1.3], ['lamp', 1.6, -2.2], ['gate', 6, -3.2], ['lamp', 10.4, -2.2], ['wood', 14, -2.5, 1.1], ['mushroom', 16.4, -3, 1.7], ['mushroom', 18, -2.5, 1], ['camp', 23, -3.6], ['signpost', 27, -2.2], ['moai', 31, -3, 1.6], ['moai', 33, -3, 1.6], ['lamp', 36.4, -2.2], ['wood', 40, -2.6, 1.2], ['brown-mushroom', 43, -2.8, 1.5], ['lamp', 46, -2.2]],
    air: {
      mist: drift('mist', 5, [0.35, 0, 0], { count: 9, duration: 14, life: [12, 14], alpha: 0.4, fadeIn: 0.4, at: [0, 3, 0] }),
      glow: drift('dot', 0.22, [0.1, 0.25, 0], { count: 26, color: ['#f6ff9a', '#d8ff8a'], spread: 0.5, blend: 'add' }),
    },
  },
  /** 砂鸣海岸 */
  Hangup_900003: {
    ...soils.coast,
    wood: { things: ['palm-tree'], size: 2.8, edge: -4.2, rows: 1, near: 34 },
    small: ['spiral-shell', 'coral', 'rock', 'coconut', 'spiral-shell'],
    ponds: [-10, 5, 20, 35, 50].map((x) => ({ at: [x, -21] as const, size: [13, 14.2] as const })),
    sights: [['hut', -5, -3], ['beach-with-umbrella', -0.6, -3.4, 2], ['sailboat', 3, -9, 2.4], ['lighthouse', 8, -4.4], ['signpost', 11.4, -2.2], ['crab', 13.4, -2.7, 0.8], ['canoe', 17, -4, 1.8], ['desert-island', 21, -11, 2.6], ['stall', 24, -2.8], ['beach-with-umbrella', 29, -3.6, 2], ['sailboat', 33, -11, 2], ['hut', 36, -3.2], ['ring-buoy', 39.4, -2.6, 0.8], ['spouting-whale', 43, -12, 2], ['umbrella-on-ground', 45, -3, 1.7], ['crab', 30, 3.4, 0.8]],
    air: { spray: drift('dot', 0.14, [-0.9, -0.1, 0.2], { color: ['#ffffff', '#dff6ff'] }) },
  },
  /** 雷鸣峡谷 */
  Hangup_900004: {
    ...soils.canyon,
    wood: { things: ['rock', 'rock', 'rock', 'cactus'], size: 2, tint: { gild: 0.05, light: 0.95 }, edge: -8.4 },
    small: ['rock', 'cactus', 'rock', 'bone'],
    sights: [['mesa', -6, -5.2], ['cactus', -2, -2.8, 1.5], ['pillar', 1.4, -4.2], ['crystal', 4, -2.6], ['camp', 8, -3.6], ['signpost', 11.2, -2.2], ['mesa', 15, -5], ['skull', 18.6, -2.6, 0.8], ['pillar', 21, -3.8], ['pillar', 23, -5.4], ['cactus', 26, -2.8, 1.6], ['crystal', 29, -2.8], ['crystal', 30.6, -3.6], ['mesa', 34.6, -5.4], ['cactus', 39, -2.7, 1.3], ['pillar', 42, -4.4], ['bone', 45, -2.5, 0.8]],
    air: { dust: drift('dot', 0.16, [-1.4, 0.05, 0.1], { color: ['#f3cf9a', '#e2ab72'], alpha: 0.8 }) },
  },
  /** 霜落高原 */
  Hangup_900005: {
    ...soils.heights,
    wood: { things: ['evergreen-tree'], size: 2.4, tint: { hue: 50, sat: 0.28, light: 1.5 }, edge: -6 },
    small: ['rock', 'snowflake', 'ice', 'rock'],
    ponds: [{ at: [14, 4.8], size: [3, 1.7] }],
    sights: [['snowCabin', -5.6, -3.4], ['snowman', -1.6, -2.6, 1.4], ['lamp', 1.4, -2.2], ['glacier', 6, -4.6], ['sled', 10, -2.7, 1.2], ['penguin', 13, 4.4, 0.8], ['snowCabin', 16, -3.8], ['christmas-tree', 20, -3, 2], ['signpost', 23, -2.2], ['glacier', 28, -4.8], ['penguin', 32, -2.7, 0.8], ['penguin', 33.2, -3.2, 0.8], ['lamp', 36, -2.2], ['hot-springs', 39.6, -3, 0.1], ['snowman', 43, -2.8, 1.5], ['crystal', 46, -2.8]],
    air: { snow: drift('dot', 0.2, [-0.5, -0.9, 0.5], { count: 70, color: ['#ffffff', '#f2faff'] }) },
  },
  /** The meadow in autumn, for the review edition, which app stores' reviewers see. */
  Hangup_900001_tishen: { ...road(village, { hue: -55 }), ...soils.autumn, air: { leaves: drift('dot', 0.2, [-0.5, -0.5, 0.3], { color: ['#f2a65a', '#ffd08a'] }) } },
};

const houseCache = new Map<string, Promise<Bitmap>>();
function drawHouse(name: keyof typeof roadside): Promise<Bitmap> {
  if (!roadside[name]) throw new Error(`roadside.ts has no house "${name}"; if this is a drawing of the icon set, add its size`);
  const { size, markup } = roadside[name];
  if (!houseCache.has(name)) houseCache.set(name, drawMarkup(...(size as [number, number]), markup));
  return houseCache.get(name)!;
}

/** Builds the ground with the wood and everything else that stands there. */
async function buildLand({ wood, small, sights, air: _, tint = {}, ...plan }: Land): Promise<Scenery> {
  const wave = Array.from({ length: 13 }, (_, i) => [LEFT - 5 + i * 5.833, i % 2 ? 0.12 : -0.05] as [number, number]);
  const land = new Scenery({ ...plan, endless: true, area: [LEFT, FAR, LENGTH, DEPTH], density: DENSITY, paths: [{ along: wave, width: 4.1 }] });
  const plant = (x: number, z: number, salt: number) => land.put(wood.things[Math.floor(randomAt(salt, 1) * wood.things.length)]!, x, z, wood.size + Math.round(randomAt(salt, 2) * 2) * 0.25, { ...wood.tint, ...(randomAt(salt, 3) < 0.3 && { light: (wood.tint?.light ?? 1) * 0.94 }) });
  const inWater = (x: number, z: number) => plan.ponds?.some(({ at, size }) => Math.hypot((x - at[0]) / (size[0] + 0.8), (z - at[1]) / (size[1] + 0.8)) < 1);
  const { edge = -7.6, rows = 12, near = 90 } = wood;
  for (let row = 0; row < rows; row++) for (let i = 0; i < 48; i++) {
    const x = LEFT + (i + (row % 2) * 0.5) * (LENGTH / 48) + (randomAt(i, row, 4) - 0.5) * 0.4, z = edge - row * 1.3 - randomAt(i, row, 5) * 0.9;
    if (z > FAR && !inWater(x, z) && !(row < 3 && sights.some(([, sx, sz]) => Math.abs(sx - x) < 2.4 && sz < z + 1.6))) await plant(x, z, i * 13 + row);
  }
  // In front of the road, the trees get denser towards the viewer.
  for (let i = 0; i < near; i++) {
    const x = LEFT + randomAt(i, 20) * LENGTH, z = 5.8 + Math.sqrt(randomAt(i, 21)) * 14;
    if (!inWater(x, z)) await plant(x, z, i * 7);
  }
  for (let i = 0; i < 110; i++) {
    const x = LEFT + 0.5 + (i % 55) * (LENGTH / 55), z = i < 55 ? -2.6 - randomAt(i, 22) * 3.4 : 2.5 + randomAt(i, 22) * 3.4;
    if (!inWater(x, z) && !LAY_BYS.some(([lx, lz]) => Math.abs(lx - x) < 1 && Math.abs(lz - z) < 1) && !sights.some(([, sx, sz]) => Math.abs(sx - x) < 1.6 && Math.abs(sz - z) < 1.2)) await land.put(small[Math.floor(randomAt(i, 23) * small.length)]!, x, z, 0.55, { shadow: 0.25, ...tint });
  }
  for (const [thing, x, z, size] of sights) {
    if (size) await land.put(thing, x, z, size, { shadow: inWater(x, z) ? 0 : 0.42 });
    else land.putPicture(await drawHouse(thing as keyof typeof roadside), x, z, 0.4);
  }
  return land;
}

async function buildRoad(name: string, plan: Land, writer: EffectWriter): Promise<SceneDocument> {
  const land = await buildLand(plan), scene = new SceneDocument(name);
  scene.camera('Main Camera', LOOK, { height: VIEW_HEIGHT });
  scene.addNode('Player');
  const pieces = land.addRoad(scene, PIECES, scene.addNode('root'));
  const width = LENGTH / PIECES;
  LAY_BYS.forEach(([x, z], i) => {
    const piece = Math.floor((x - LEFT) / width);
    scene.addNode(`otherPlayer${i + 1}`, { at: [x - LEFT - piece * width, 0, z] }, pieces[piece]);
  });
  if (plan.air) writer.addEmitters(scene, scene.addNode('air'), plan.air);
  return scene;
}

/** The expedition's road into the mountains. The game repeats its three pieces without end, and an opponent waits on each. */
const ascent: Land = {
  grass: ['#a9c98a', '#96b87c', '#82a56c'], path: '#d8cfc0', flowers: ['#ffffff', '#bfe0f5', '#d9d0f5', '#f7c9d8'],
  wood: { things: ['evergreen-tree'], size: 2.4, tint: { hue: 20, sat: 0.7, light: 1.1 }, edge: -5.4 },
  small: ['rock', 'tulip', 'rock', 'four-leaf-clover', 'hibiscus'],
  sights: [
    ['glacier', -6, -4.6], ['signpost', -1, -2.2], ['camp', 6, -3.6], ['fence', 14, -2.7], ['pillar', 17, -4], ['glacier', 22, -4.8], ['lamp', 26, -2.2], ['snowCabin', 33, -3.8], ['signpost', 37, -2.2], ['glacier', 43, -4.6], ['lamp', 46, -2.2],
  ],
  air: { snow: drift('dot', 0.18, [-0.5, -0.7, 0.4], { count: 40, color: ['#ffffff', '#f2faff'] }) },
};
const SEGMENT_COUNT = 3;
/** Scale of the road's root node: the game moves pieces by 100 units of this node. */
const ROOT_SCALE = LENGTH / SEGMENT_COUNT / 100;
const OPPONENT_X = 12, PLAYER_X = 6;

export async function expedition(writer: EffectWriter): Promise<SceneDocument> {
  const land = await buildLand(ascent), scene = new SceneDocument('yuanzheng');
  // Looks at a point in front of the road, because the window covers the lower half of the screen.
  scene.camera('Main Camera', [PLAYER_X, 0, 2.6], { height: VIEW_HEIGHT });
  scene.addNode('Player', { at: [PLAYER_X, 0, 0] });
  const root = scene.addNode('Yz_dixing', { scale: ROOT_SCALE });
  scene.addNode('begin', {}, root);
  const segments = Array.from({ length: SEGMENT_COUNT }, (_, i) => {
    const segment = scene.addNode(`segment${i}`, { at: [i * 100, 0, 0], scale: 1 / ROOT_SCALE }, root);
    scene.addNode(String(i), { at: [OPPONENT_X, 0, 0] }, segment);
    return segment;
  });
  land.addRoad(scene, SEGMENT_COUNT, segments);
  writer.addEmitters(scene, scene.addNode('air'), ascent.air!);
  return scene;
}

export const roads = Object.fromEntries(Object.entries(lands).map(([name, land]) => [name, (writer: EffectWriter) => buildRoad(name, land, writer)]));
