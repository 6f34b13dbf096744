import { ColorMatrixFilter, Container, Rectangle, Sprite, Texture } from 'pixi.js';
import { Definition } from '@/framework/constants.ts';
import type { Picture } from '@/platform/stage/texture.ts';
import type { FigureHost } from './walking/CharacterBase.ts';
import { addMarker2D } from './marker.ts';
import { type GifPetMeta, PetAnimation } from './pet-animation.ts';

/** A pet's animation in a window. */
export class GifPet extends PetAnimation {
  root2D: Container | null = null;
  face2D: Sprite | null = null;
  /** Textures of the frames. */
  private luomo: Texture[] = [];
  private paintFilter: ColorMatrixFilter | null = null;

  constructor(name: string, pivotX?: number, pivotY?: number) {
    super(name);
    this.privot_x = pivotX ?? this.privot_x;
    this.privot_y = pivotY ?? this.privot_y;
  }

  protected override build(picture: Picture | null, meta: GifPetMeta): void {
    this.root2D = new Container({ label: `pet ${this.name}` });
    this.face2D = this.root2D.addChild(new Sprite(Texture.EMPTY));
    if (Definition.DEBUG_SHOW_3D_CHARACTER_CENTER_POS) addMarker2D(this.root2D);
    if (!picture) return;
    const source = picture.ui();
    this.luomo = meta.sprites.map(({ x, y, w, h }) => new Texture({ source, frame: new Rectangle(x, y, w, h) }));
    source.once('destroy', this.onSheetDestroyed, this);
    this.cleanupCallbacks.push(() => source.off('destroy', this.onSheetDestroyed, this));
  }
  /** Called when the sheet is destroyed. The next scene may free it while windows of the previous scene still fade out. */
  private onSheetDestroyed(): void {
    this.isInit = false;
    this.luomo = [];
    if (this.face2D) this.face2D.texture = Texture.EMPTY;
  }

  addToUI(component: FigureHost, point: { x: number; y: number }): this {
    if (!this.root2D) console.warn(`添加到界面的宠物root2D没有生成.${this.name}`);
    else {
      this.root2D.position.set(point.x, point.y);
      component.display.addChild(this.root2D);
      const unsubscribe = component.onDispose?.(() => this.disponse());
      if (unsubscribe) this.cleanupCallbacks.push(unsubscribe);
    }
    return this;
  }
  setScale(s: number): this {
    this.root2D?.scale.set(s);
    return this;
  }

  override setSpriteIndex(i: number): this {
    const frame = this.isInit && this.luomo[i];
    if (!frame || !this.face2D || this.face2D.destroyed) return this;
    const { width, height, sprites } = this.meta!;
    this.face2D.texture = frame;
    this.face2D.position.set(sprites[i]!.offsetx - width * this.privot_x, sprites[i]!.offsety - height * this.privot_y);
    return this;
  }

  /** Turns the pet into a black silhouette, for pets that the player hasn't found yet. */
  turnBlack(): void {
    this.blendColor(0, 1);
  }
  /** Fades the pet to white. An amount of 1 leaves only a white silhouette. */
  turnWhite(amount: number): void {
    this.blendColor(1, amount);
  }
  private blendColor(light: 0 | 1, amount: number): void {
    if (!this.face2D) return;
    const keep = 1 - amount, add = light * amount, filter = (this.paintFilter ??= new ColorMatrixFilter());
    filter.matrix = [keep, 0, 0, 0, add, 0, keep, 0, 0, add, 0, 0, keep, 0, add, 0, 0, 0, 1, 0];
    this.face2D.filters = amount > 0 ? [filter] : [];
  }

  /** Also called when the component that holds the pet is disposed of. */
  override disponse(): void {
    for (const frame of this.luomo) frame.destroy(false);
    this.luomo = [];
    if (this.root2D && !this.root2D.destroyed) this.root2D.destroy({ children: true });
    this.root2D = this.face2D = null;
    super.disponse();
  }
}
