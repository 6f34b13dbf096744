/*
 * Builds the 3D scenes one after another and saves each document under a path made from its name,
 * then writes the effect prefabs. The scenes come from content modules, and this code decides only
 * where they go. The effects share one writer, which also gets the particles of the cities and
 * meadows, and whose pictures are written at the end.
 */
import { meadowTiles } from '../../../content/scenes/catch/cells.ts';
import { meadowParticles } from '../../../content/scenes/catch/life.ts';
import { catchLands } from '../../../content/scenes/catch/lands.ts';
import { buildCatchScene } from '../../../content/scenes/catch/meadow.ts';
import { cities, cityParticles } from '../../../content/scenes/city.ts';
import { effects, nestedEffects } from '../../../content/scenes/effects.ts';
import { gymWorld } from '../../../content/scenes/gyms/index.ts';
import { prefabs } from '../../../content/scenes/prefabs.ts';
import { viewer } from '../../../content/scenes/viewer.ts';
import { EffectWriter } from '../scenes/effect-writer.ts';
import type { Output } from '../step.ts';

/** 3D scenes and prefabs, as documents with their pictures beside them. */
export async function run(out: Output): Promise<void> {
  (await viewer()).save(out, 'scene/MeshScene_viewer/Conventional/viewer.ls');
  for (const id of Object.keys(catchLands)) {
    (await buildCatchScene(Number(id))).save(out, `scene/MeshScene_Catch_${id}/Conventional/Catch_${id}.ls`);
    // Each land gets a file of its own, but the tiles in it are the same for all.
    out.write(`res/catch_scene_data/SceneData_Catch_${id}.json`, JSON.stringify(meadowTiles));
  }
  for (const [name, draw] of Object.entries(cities)) (await draw()).save(out, `scene/MeshScene_${name}/Conventional/${name}.ls`);
  (await gymWorld()).save(out, 'scene/MeshScene_Daoguan/Conventional/Daoguan.ls');
  for (const [path, document] of await prefabs()) document.save(out, `scene/${path}`);
  const writer = new EffectWriter(out, [...cityParticles, ...meadowParticles]);
  // The outer key is the prefab's folder and the inner key its name. Nested effects all go to
  // `UIEffect`.
  for (const [folder, list] of Object.entries(effects)) for (const [name, parts] of Object.entries(list)) writer.writePrefab(folder, name, parts);
  for (const [name, { child, parts }] of Object.entries(nestedEffects)) writer.writePrefab('UIEffect', name, parts, { child });
  await writer.writePictures();
}
