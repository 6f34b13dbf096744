import { cities, cityParticles } from '../../../content/scenes/city.ts';
import { effects, nested, type Parts } from '../../../content/scenes/effects.ts';
import { prefabs } from '../../../content/scenes/prefabs.ts';
import { viewer } from '../../../content/scenes/viewer.ts';
import { SceneDocument } from '../scenes/document.ts';
import { particleArt } from '../scenes/particle-art.ts';
import type { Output } from '../step.ts';

/** 3D scenes and prefabs, as documents with their pictures beside them. */
export async function run(out: Output): Promise<void> {
  (await viewer()).save(out, 'scene/MeshScene_viewer/Conventional/viewer.ls');
  for (const [name, draw] of Object.entries(cities)) (await draw()).save(out, `scene/MeshScene_${name}/Conventional/${name}.ls`);
  for (const [path, document] of await prefabs()) document.save(out, `scene/${path}`);
  const pictures = new Set<string>(cityParticles);
  for (const [folder, list] of Object.entries(effects)) {
    for (const [name, parts] of Object.entries(list)) saveEffect(out, folder, name, parts, pictures);
  }
  for (const [name, { child, parts }] of Object.entries(nested)) saveEffect(out, 'UIEffect', name, parts, pictures, child);
  for (const name of pictures) out.write(`scene/particles/${name}.png`, (await particleArt(name)).png());
}

function saveEffect(out: Output, folder: string, name: string, parts: Parts, pictures: Set<string>, child?: string): void {
  const document = new SceneDocument();
  const top = document.node(name);
  const holder = child ? document.node(child, {}, top) : top;
  for (const [part, emitter] of Object.entries(parts)) {
    if (emitter.picture) pictures.add(emitter.picture);
    document.node(part, { extras: { particles: { ...emitter, ...(emitter.picture && { picture: `../../particles/${emitter.picture}.png` }) } } }, holder);
  }
  document.save(out, `scene/MeshScene_${folder}/Conventional/${name}.lh`);
}
