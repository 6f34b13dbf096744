import type { Emitter } from '../../../src/platform/scene3d/particles.ts';
import type { Output } from '../step.ts';
import { type Place, SceneDocument } from './document.ts';
import { particleArt } from './particle-art.ts';
import type { Point } from './shape.ts';

/** An emitter and where it stands in its effect. */
export type Placed = Emitter & { at?: Point };
/** Emitters of an effect by the name of their node. Pictures are named as in `particle-art.ts`. */
export type Parts = Record<string, Placed>;

/** Writes effects as prefabs. When all are written, `pictures` writes the pictures that they use. */
export class EffectWriter {
  private readonly used: Set<string>;

  constructor(private readonly out: Output, pictures: readonly string[] = []) {
    this.used = new Set(pictures);
  }

  prefab(folder: string, name: string, parts: Parts, { child, ...place }: Place & { child?: string } = {}): void {
    const document = new SceneDocument();
    const top = document.node(name, place);
    this.fill(document, child ? document.node(child, {}, top) : top, parts);
    this.save(folder, name, document);
  }

  fill(document: SceneDocument, parent: number, parts: Parts): void {
    for (const [part, { at, picture, ...emitter }] of Object.entries(parts)) {
      if (picture) this.used.add(picture);
      document.node(part, { at, extras: { particles: { ...emitter, ...(picture && { picture: `../../particles/${picture}.png` }) } } }, parent);
    }
  }
  save(folder: string, name: string, document: SceneDocument): void {
    document.save(this.out, `scene/MeshScene_${folder}/Conventional/${name}.lh`);
  }

  async pictures(): Promise<void> {
    for (const name of this.used) this.out.write(`scene/particles/${name}.png`, (await particleArt(name)).png());
  }
}
