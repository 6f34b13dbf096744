/*
 * Builds the walking grounds with one shared `EffectWriter` and saves each as a scene; the
 * writer's pictures come last, when all grounds have used it.
 */
import { expedition, roads } from '../../../content/scenes/roads.ts';
import { EffectWriter } from '../scenes/effect-writer.ts';
import type { Output } from '../step.ts';

/** The grounds that the idling team walks over. */
export async function run(out: Output): Promise<void> {
  const writer = new EffectWriter(out);
  for (const [name, lay] of Object.entries(roads)) (await lay(writer)).save(out, `scene/MeshScene_${name}/Conventional/${name}.ls`);
  (await expedition(writer)).save(out, 'scene/MeshScene_yuanzheng/Conventional/yuanzheng.ls');
  await writer.writePictures();
}
