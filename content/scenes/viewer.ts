/*
 * Builds one scene from fixed coordinates: ground with paths, a square and a pond first, then
 * props put on it one by one, then a border of trees. The finished land goes into a new document
 * with one camera, which is returned.
 */
import { SceneDocument } from '../../tools/content/scenes/document.ts';
import { randomAt } from '../../tools/content/scenes/ground.ts';
import { Scenery } from '../../tools/content/scenes/scenery.ts';

/** The village green of the viewer page. */
export async function viewer(): Promise<SceneDocument> {
  const land = new Scenery({
    area: [-16, -16, 32, 36],
    density: 16,
    paths: [{ along: [[-16, 1.5], [-5, 0.6], [0, 0], [6, 0.8], [16, 0]], width: 2.4 }, { along: [[0, 0], [0.4, -6], [-1, -8.2]], width: 1.8 }, { along: [[0, 0], [1, 6], [3, 20]], width: 2 }],
    squares: [{ at: [0, 0], size: [3, 2.6] }],
    ponds: [{ at: [5.6, 5.2], size: [3, 2.1] }],
  });
  await land.put('house', -1, -8.4, 5.4, { shadow: 0.5 });
  await land.put('hut', 5.2, -7.4, 4);
  await land.put('tent', -6, 4.6, 2.8);
  // Stands on the square around the origin, where the three paths meet.
  await land.put('fountain', 0, -0.4, 2.6);
  await land.put('wood', -4.6, 5.6, 0.9);
  for (const [x, z] of [[-5.6, -3.4], [6.4, -3], [-7, 8.2], [7.4, 8.6]] as const) await land.put('deciduous-tree', x, z, 3.6);
  for (const [x, z] of [[3, 3.3], [8.4, 4.6], [-3.4, -4.2]] as const) await land.put('rock', x, z, 1);
  for (const [x, z] of [[-4.2, -7.4], [2, -7.6], [-2.9, 3.6], [3.6, -3.6]] as const) await land.put('tulip', x, z, 1, { shadow: 0.25 });
  for (const [x, z] of [[2.6, -6.9], [-4.7, -6.8]] as const) await land.put('sunflower', x, z, 1.3, { shadow: 0.25 });
  // A wood around the green.
  for (let i = 0; i < 46; i++) {
    // Two rows of 23 trees: `i % 23` restarts x at -15 when i reaches 23, and the base z moves
    // from -13.2 to -11.
    const [x, z] = [-15 + (i % 23) * 1.36, (i < 23 ? -13.2 : -11) + randomAt(i, 1) * 1.6];
    // Rounding keeps the size on steps of 0.5 above 3.4.
    await land.put(randomAt(i, 2) < 0.45 ? 'evergreen-tree' : 'deciduous-tree', x, z, 3.4 + Math.round(randomAt(i, 3) * 2) * 0.5, { hue: randomAt(i, 4) < 0.3 ? -12 : 0 });
  }
  // Mirrored left and right by `side`, with z running from -9 to 13.1.
  for (let i = 0; i < 14; i++) for (const side of [-1, 1]) await land.put(randomAt(i, side) < 0.5 ? 'evergreen-tree' : 'deciduous-tree', side * (10.4 + randomAt(i, 7 + side) * 3.6), -9 + i * 1.7, 3.8);
  const scene = new SceneDocument('viewer');
  scene.camera('Main Camera', [0, 0, 1.2], { height: 23 });
  land.addTo(scene);
  return scene;
}
