import type { Emitter } from '../../../src/platform/scene3d/particles.ts';
import type { Output } from '../step.ts';
import { type NodePlacement, SceneDocument } from './document.ts';
import { drawParticle } from './particle-art.ts';
import type { Point } from './shape.ts';

/** An emitter and where it stands in its effect. */
export type PlacedEmitter = Emitter & { at?: Point };
/** Emitters of an effect by the name of their node. Pictures are named as in `particle-art.ts`. */
export type EffectParts = Record<string, PlacedEmitter>;

/** Writes effects as prefabs. When all are written, `writePictures` writes the pictures that they use. */
export class EffectWriter {
  private readonly usedPictureNames: Set<string>;

  constructor(private readonly out: Output, pictures: readonly string[] = []) {
    this.usedPictureNames = new Set(pictures);
  }

  writePrefab(folder: string, name: string, parts: EffectParts, { child, ...place }: NodePlacement & { child?: string } = {}): void {
    const document = new SceneDocument();
    const top = document.addNode(name, place);
    this.addEmitters(document, child ? document.addNode(child, {}, top) : top, parts);
    this.save(folder, name, document);
  }

  addEmitters(document: SceneDocument, parent: number, parts: EffectParts): void {
    for (const [part, { at, picture, ...emitter }] of Object.entries(parts)) {
      if (picture) this.usedPictureNames.add(picture);
      document.addNode(part, { at, extras: { particles: { ...emitter, ...(picture && { picture: `../../particles/${picture}.png` }) } } }, parent);
    }
  }
  save(folder: string, name: string, document: SceneDocument): void {
    document.save(this.out, `scene/MeshScene_${folder}/Conventional/${name}.lh`);
  }

  async writePictures(): Promise<void> {
    for (const name of this.usedPictureNames) this.out.write(`scene/particles/${name}.png`, (await drawParticle(name)).png());
  }
}
