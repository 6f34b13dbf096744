import { SceneDocument } from '../../../tools/content/scenes/document.ts';
import { randomAt } from '../../../tools/content/scenes/ground.ts';
import { Scenery } from '../../../tools/content/scenes/scenery.ts';
import { CREATURE_OFFSET_Z, cellsOf } from './cells.ts';
import { catchLands, type Land } from './lands.ts';
import { addLife } from './life.ts';
import { bush, fence, tufts } from './plants.ts';

/** Texels per world unit. A texel is three pixels wide on the designed screen. */
const DENSITY = 16;
const VIEW_HEIGHT = 1136 / 3 / DENSITY;
const LOOK_Z = -8.8;
/** x at which the camera stops, at either end of the players' strip. */
const [LEFT, RIGHT] = [0.6, 22];
const AREA = [-15, -33, 54, 47] as const;

const randomBetween = (from: number, to: number, x: number, y: number, salt: number) => from + (to - from) * randomAt(Math.round(x * 2), Math.round(y * 2), salt);

/** A wide meadow with a wood behind it, two ponds, and high grass in which creatures hide. */
async function meadowLand({ trees, treeTint, bushes: leaves, blades, low, flowersStanding: flowers, onWater, ...ground }: Land): Promise<Scenery> {
  const land = new Scenery({
    ...ground,
    area: AREA,
    density: DENSITY,
    paths: [
      { along: [[-15, 1.6], [8, 1.4], [39, 1.6]], width: 1.9 },
      { along: [[8.5, 1.5], [8.5, -3], [10, -8], [9.4, -12], [6.8, -17], [6.4, -22]], width: 1.3 },
    ],
    ponds: [{ at: [19.5, -13.5 - CREATURE_OFFSET_Z], size: [4.5, 2.7] }, { at: [1, -19.4 - CREATURE_OFFSET_Z], size: [2.7, 1.7] }],
  });
  const tree = (x: number, z: number) =>
    land.put(trees[Math.floor(randomAt(x * 8, z * 8, 1) * trees.length)]!, x, z, 2.5 + Math.round(randomAt(x * 8, z * 8, 2) * 2) * 0.3, { ...treeTint, hue: (treeTint?.hue ?? 0) + (randomAt(x * 8, z * 8, 3) < 0.25 ? -14 : 0) });
  for (let row = 0; row < 4; row++) for (let x = -15 + (row % 2) * 0.8; x < 39; x += 1.6) await tree(x + randomBetween(-0.3, 0.3, x, row, 4), -26 - row * 1.7 + randomBetween(0, 0.6, x, row, 5));
  for (const { x, z } of cellsOf('T')) await tree(x, z);
  for (const side of [-1, 1]) for (let z = -24; z < 0; z += 1.5) for (let i = 0; i < 5; i++) await tree((side < 0 ? -6.8 : 30) + side * (i * 1.7 + randomBetween(0, 0.7, i, z, 6)), z + randomBetween(0, 0.8, i, z, 7));

  const bushes = await Promise.all(leaves.map((colors) => bush(...colors)));
  for (const { x, z } of cellsOf('o')) {
    const kind = Math.floor(randomAt(x * 2, z * 2, 8) * 7);
    if (kind < 3) land.putPicture(bushes[kind]!, x, z + 0.3);
    else await land.put(low[kind - 3]!, x, z + 0.3, kind === 3 ? 1.1 : 0.9, { shadow: 0.3 });
  }
  const grass = await tufts(blades);
  for (const { x, z } of cellsOf(':')) {
    for (const [i, dz] of [-0.25, 0.25].entries()) if (randomAt(x * 2, z * 2, 9 + i) < 0.75) land.putPicture(grass[Math.floor(randomAt(x * 2, z * 2, 11 + i) * grass.length)]!, x + randomBetween(-0.4, 0.4, x, z, 13 + i), z + dz, 0);
  }
  for (const { x, z } of cellsOf('.')) if (randomAt(x * 2, z * 2, 15) < 0.07) await land.put(flowers[Math.floor(randomAt(x * 2, z * 2, 16) * flowers.length)]!, x, z, 0.7, { shadow: 0.22 });

  for (const [x, z] of [[16.5, -13.9], [22.4, -13.2], [21.9, -14.3], [20.8, -11.9], [-0.6, -18.6], [2.3, -19.6]] as const) await land.put(onWater, x, z - CREATURE_OFFSET_Z, 0.7, { shadow: 0 });

  // The fence has a gap where the path begins.
  const rail = await fence();
  for (let x = -14.5; x < 39; x += 2) if (Math.abs(x - 8.5) > 1.5) land.putPicture(rail, x, -0.6, 0);
  // Plants in front of the players, at the lower edge of the screen.
  for (let x = -14; x < 39; x += 1.3) {
    const z = randomBetween(3.6, 12.5, x, 0, 17);
    if (randomAt(x * 8, 1, 18) < 0.4) land.putPicture(bushes[Math.floor(randomAt(x * 8, 2, 18) * 3)]!, x, z);
    else await land.put(flowers[Math.floor(randomAt(x * 8, 3, 18) * flowers.length)]!, x, z, 0.8, { shadow: 0.22 });
  }
  return land;
}

/** Builds the catch scene of a land. The landscape is the same for all lands, so that creatures can use one tile map. Colours and plants differ. */
export async function buildCatchScene(id: number): Promise<SceneDocument> {
  const scene = new SceneDocument(`Catch_${id}`), land = catchLands[id]!;
  scene.camera('Main Camera', [(LEFT + RIGHT) / 2, 0, LOOK_Z], { height: VIEW_HEIGHT });
  scene.addNode('Left Camera', { at: [LEFT, 0, 0] });
  scene.addNode('Right Camera', { at: [RIGHT, 0, 0] });
  (await meadowLand(land)).addTo(scene);
  await addLife(scene, land.drift);
  return scene;
}
