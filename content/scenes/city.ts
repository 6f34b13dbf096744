import { SceneDocument } from '../../tools/content/scenes/document.ts';
import { chance } from '../../tools/content/scenes/ground.ts';
import { build } from '../../tools/content/scenes/masonry.ts';
import { Scenery } from '../../tools/content/scenes/scenery.ts';
import { LEAN } from '../../tools/content/scenes/shape.ts';
import { buildings } from './buildings.ts';

/** The people of the city are this much larger than those of other scenes. Everything below counts in their paces. */
const PACE = 12;
const DENSITY = 16;
/** Where the view ends at the left and at the right. */
const EDGES = [-13.4, 19.2] as const;
/** World units from the lower to the upper edge of the picture: three pixels for a texel on the designed screen. */
const VIEW = 284;
const LOOK_Z = -7;

/** Feet of the houses behind the upper street, and of those between the streets. */
const BACK = -2.5;
const FRONT = 7;
const places: Record<string, [x: number, z: number]> = {
  zc_jinzita: [-10.9, BACK], zc_tujian: [-6.2, BACK], zc_tiankongzhita: [-1.9, BACK], zc_chengjiutang: [2.4, BACK], zc_PVP: [7.1, BACK], zc_niudanzhongxin: [11.7, BACK], zc_zhongzhiyuan: [16.3, BACK],
  zc_yuanzhengzhilu: [-10.4, FRONT], zc_shangdian: [-5, FRONT], zc_jishi: [3.6, FRONT], zc_zhuochongdahui: [8.5, FRONT], zc_xunbaodui: [13.1, FRONT], zc_jiqi: [17.3, FRONT],
};

interface Season {
  grass?: [string, string, string];
  /** Turns the leaves' colour. */
  leaves: number;
}
const SPRING: Season = { leaves: 0 };
const AUTUMN: Season = { grass: ['#cfd36f', '#bcc362', '#a6b057'], leaves: -55 };

/** The main city: two streets with thirteen houses, the shore behind them, a green before them. */
async function city(name: string, { grass, leaves }: Season): Promise<SceneDocument> {
  const land = new Scenery({
    area: [-14, -20.5, 34, 41],
    density: DENSITY,
    ...(grass && { grass }),
    paths: [
      { along: [[-14, -1.6], [-4, -1.7], [6, -1.5], [20, -1.6]], width: 1.9 },
      { along: [[-0.4, -1.6], [-0.4, 9]], width: 2.1 },
      { along: [[-14, 9], [3, 9.1], [20, 8.9]], width: 2.7 },
      { along: [[7.9, 9], [8, 21]], width: 3.3 },
      ...Object.values(places).map(([x, z]) => ({ along: [[x, z - 0.4], [x, z + 1.6]] as [number, number][], width: 0.9 })),
    ],
    ponds: [{ at: [3, -20], size: [44, 8.6] }, { at: [-5, 15], size: [3.4, 1.9] }],
  });
  const drawn = buildings();
  for (const [house, [x, z]] of Object.entries(places)) land.stand(await build(...drawn[house]!.size, drawn[house]!.markup), x, z, 0.5);
  const tree = (x: number, z: number, salt: number, size = 2.6) => land.put(chance(salt, 1) < 0.4 ? 'evergreen-tree' : 'deciduous-tree', x, z, size + Math.round(chance(salt, 2) * 2) * 0.3, { hue: leaves + (chance(salt, 3) < 0.3 ? -14 : 0) });
  // A belt of wood between the houses and the shore.
  for (let i = 0; i < 60; i++) await tree(-14 + (i % 30) * 1.16 + chance(i, 4) * 0.7, (i < 30 ? -8.6 : -6.8) + chance(i, 5) * 0.9, i);
  for (const x of [-13.3, -8.5, -4, 0.3, 4.7, 9.4, 13.9, 18.9]) await tree(x, -3.2 - chance(x * 10, 6) * 0.5, x * 10, 2);
  for (const [x, z] of [[-13.4, 6.4], [-7.7, 6.2], [-2.3, 5], [1.3, 5], [6, 5.2], [10.9, 5.2], [15.2, 5.4], [-13.2, 12], [-9.6, 13], [-1, 12.8], [2.4, 12.6], [5.2, 14], [11, 12.6], [14, 13.4], [17.6, 12.4], [-2, 18], [12, 18], [17, 17]] as const) await tree(x, z, x * 7 + z, 2.1);
  await land.put('fountain', 8, 9.5, 2.1, { shadow: 0.5 });
  const small = ['tulip', 'sunflower', 'hibiscus', 'cherry-blossom', 'rock'];
  for (let i = 0; i < 46; i++) {
    const [x, z] = [-13 + chance(i, 8) * 32, i % 2 ? 3.2 + chance(i, 9) * 2 : 11.2 + chance(i, 9) * 6];
    if (Math.abs(x + 0.4) > 1.4 && Math.abs(x - 8) > 2.2) await land.put(small[Math.floor(chance(i, 10) * small.length)]!, x, z, 0.7, { shadow: 0.25 });
  }
  for (const [thing, x, z, size] of [['sailboat', -6, -12.6, 2.2], ['sailboat', 9.5, -13.8, 1.8], ['desert-island', 2.6, -13.4, 2.6], ['spouting-whale', 15, -12.8, 1.8], ['duck', -5.4, 15, 0.8], ['duck', -4.2, 15.5, 0.8]] as const) await land.put(thing, x, z, size, { shadow: 0 });

  const scene = new SceneDocument(name);
  scene.camera('Main Camera', [0, 0, LOOK_Z], { height: VIEW, distance: 420 });
  land.addTo(scene, scene.node('land', { scale: PACE }));
  const ends = scene.node('Camera position');
  scene.node('left', { at: [EDGES[0] * PACE, 0, 0] }, ends);
  scene.node('right', { at: [EDGES[1] * PACE, 0, 0] }, ends);
  const fixed = scene.node('Static');
  for (const [house, [x, z]] of Object.entries(places)) {
    const node = scene.node(house, { at: [x * PACE, 0, z * PACE] }, fixed);
    scene.node('title', { at: [0, Math.cos(LEAN) * 2, -Math.sin(LEAN) * 2] }, node);
  }
  return scene;
}

export const cities = { zhucheng: () => city('zhucheng', SPRING), zhucheng_tishen: () => city('zhucheng_tishen', AUTUMN) };
