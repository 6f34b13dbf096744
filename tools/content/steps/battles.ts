/*
 * Turns the battle descriptions into files of the world: one scene per battle, effect prefabs, and
 * flat picture sheets of effects. One writer takes the parts of skills, field effects, pet events
 * and weather in turn, and its pictures are written once after the last prefab. The sheets are
 * then drawn from the parts directly, without that writer.
 */
import { fieldEffects, petEventEffects, sheetOnlyEffects, skills, TEXEL } from '../../../content/scenes/battle/effects.ts';
import { createScreenEffect } from '../../../content/scenes/battle/field.ts';
import { battles } from '../../../content/scenes/battle/index.ts';
import { weather } from '../../../content/scenes/battle/weather.ts';
import { drawEffectSheet } from '../scenes/effect-sheet.ts';
import { EffectWriter, type EffectParts } from '../scenes/effect-writer.ts';
import { CAMERA_PITCH } from '../scenes/shape.ts';
import type { Output } from '../step.ts';

/** Turns an effect towards the camera, like the figures. */
const FACING_CAMERA = { turn: [-CAMERA_PITCH, 0, 0] } as const;

/** The scenes of battles, with weather and skills. */
export async function run(out: Output): Promise<void> {
  for (const [name, draw] of Object.entries(battles)) (await draw()).save(out, `scene/MeshScene_${name}/Conventional/${name}.ls`);
  const writer = new EffectWriter(out);
  for (const [name, parts] of Object.entries(skills)) writer.writePrefab('Sky_effect', name, parts);
  for (const [name, parts] of Object.entries(fieldEffects)) writer.writePrefab('Sky_effect', name, parts, FACING_CAMERA);
  for (const [name, parts] of Object.entries(petEventEffects)) writer.writePrefab('effect', name, parts, FACING_CAMERA);
  // Weather doesn't go through writePrefab: its document is created with the veil first, and the
  // emitters are then added below its top node before saving.
  for (const [name, { veil, parts }] of Object.entries(weather)) {
    const { document, top } = createScreenEffect(name, veil);
    writer.addEmitters(document, top, parts);
    writer.save('Sky_effect', name, document);
  }
  await writer.writePictures();
  const sheet = async (name: string, parts: EffectParts, seconds: number, frames: number) => {
    const { picture, meta } = await drawEffectSheet(parts, TEXEL, seconds, frames);
    out.write(`res/sprites/skill/${name}.png`, picture.png());
    out.write(`res/sprites/skill/${name}.json`, JSON.stringify(meta));
  };
  // All three groups share one folder, so a name must occur in only one of them, or the later
  // sheet replaces the earlier.
  for (const [name, parts] of Object.entries(skills)) await sheet(name, parts, 0.6, 10);
  for (const [name, parts] of Object.entries(fieldEffects)) await sheet(name, narrowEffect(parts), 1.6, 20);
  for (const [name, parts] of Object.entries(sheetOnlyEffects)) await sheet(name, parts, 0.9, 30);
}

/** Makes an effect narrower: its prefab covers a whole side of the battle, its sheet is shown over a single pet. */
function narrowEffect(parts: EffectParts): EffectParts {
  // Works on copies. A size of [10, 5, 2] becomes a flat box of [3.6, 1.8, 0]; parts without a
  // list as size stay as they are.
  return Object.fromEntries(Object.entries(parts).map(([part, e]) => {
    const size = e.shape?.size;
    return [part, Array.isArray(size) ? { ...e, shape: { kind: 'box', size: [size[0] * 0.36, size[1] * 0.36, 0] } } : e];
  }));
}
