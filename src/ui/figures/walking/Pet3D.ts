import { getTrueItem } from '@/config/queries/items.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Node3D } from '@/platform/scene3d/index.ts';
import { tweenValues } from '@/platform/tween.ts';
import { getPetFrameIndexes } from './direction-rows.ts';
import { SheetFigure3D } from './SheetFigure3D.ts';

/** A pet on the map. A shiny pet has a picture of its own, but uses the frames of its species. */
export class Pet3D extends SheetFigure3D {
  /** Id of the species, where `petId` may be the id of its shiny form. */
  readonly configId: number;

  constructor(readonly petId: number) {
    super();
    this.configId = getTrueItem(petId);
  }

  protected override getSheetUrls(): [string, string] {
    return [UrlConst.getPetSpriteTextureUrl(this.petId), UrlConst.getPetSpriteMetaUrl(this.petId)];
  }
  protected override getFrameIndexes(): number[] | null {
    return getPetFrameIndexes(this.configId);
  }

  /** Lets the pet bob up and down endlessly, each pet with its own height and pace. With `clock`, the pet pauses when that clock does. */
  startAutoBumpAnimation(clock?: { readonly delta: number }): this {
    if (!this.root || !this.luomoMesh) return this;
    const lift = this.root.add(new Node3D('bump'));
    lift.add(this.luomoMesh);
    const height = Math.min(0.05, 0.1 * Math.random());
    const seconds = Math.max(0.15, 0.25 * Math.random());
    const bob = tweenValues(this, 0, height, seconds, ([y]) => (lift.localPosition.y = y!)).ease('backOut').repeat(-1, true);
    if (clock) bob.useClock(clock);
    return this;
  }
}
