import { Container, Rectangle, Sprite, Texture } from 'pixi.js';
import { Definition } from '@/framework/constants.ts';
import { loader } from '@/platform/load/loader.ts';
import type { Picture } from '@/platform/stage/texture.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import {
  CharacterAnimationTextureGroupInfo, CharacterAnimationType, CharacterDirection, type CharacterSheetMeta, type Layer, layerNames, type ListFrame, type PlayerFrame,
  type SpriteFrameInfo, type SpriteListMeta,
} from './frames.ts';
import { frameNumbers, getDefaultLook, getPlayerFrameName, type PlayerLook } from './player-look.ts';
import { addMarker2D } from '../marker.ts';

/** The members of a UI component that a figure in it uses. */
export interface FigureHost {
  readonly display: Container;
  onDispose?(end: () => void): () => void;
}

const { Up, Right, Down, Left } = CharacterDirection;
const DIRECTION_VECTORS = { [Up]: [0, 0, 1], [Down]: [0, 0, -1], [Left]: [-1, 0, 0], [Right]: [1, 0, 0] } as const;
const OPPOSITE_DIRECTION = { [Up]: Down, [Down]: Up, [Left]: Right, [Right]: Left } as const;

/** Base of all walking figures, with four frames for each of the four directions. Times the animation and draws the figure in windows. */
export abstract class CharacterBase {
  isInit = false;
  isPause = false;
  /** Number of frames for each direction. */
  readonly frames = 4;
  currentFrame = 0;
  secondPerFrame = 1 / Definition.Player_FPS_Walk;
  /** Seconds since the last change of frame. */
  secondPerFrameCount = 0;
  direction = CharacterDirection.Down;
  animationType = CharacterAnimationType.walk;
  walkAnimationTexture = new CharacterAnimationTextureGroupInfo();
  runAnimationTexture = new CharacterAnimationTextureGroupInfo();
  sourceImg: Picture | null = null;
  meta: CharacterSheetMeta | SpriteListMeta | null = null;
  root2D: Container | null = null;
  /** `luomoSprite` to `headSprite`: one sprite for each `Layer`. In 3D they are null, because quads show the layers there. */
  luomoSprite: Sprite | null = null;
  feetSprite: Sprite | null = null;
  bodySprite: Sprite | null = null;
  headSprite: Sprite | null = null;
  private unsubscribe: (() => void) | null = null;

  /**
   * One step in the current direction, as the server defines it.
   * In our scenes z runs the other way: a figure that faces Down walks towards larger z.
   */
  get directionVector3(): readonly [number, number, number] {
    return DIRECTION_VECTORS[this.direction];
  }
  get directionReverse(): CharacterDirection {
    return OPPOSITE_DIRECTION[this.direction];
  }
  get directionReverseVector3(): readonly [number, number, number] {
    return DIRECTION_VECTORS[this.directionReverse];
  }

  get isAlive(): boolean {
    return this.isInit;
  }

  setAnimationType(type: CharacterAnimationType): this {
    this.animationType = type;
    this.secondPerFrame = 1 / this.framesPerSecond;
    return this;
  }
  setDirection(direction: CharacterDirection): this {
    this.direction = direction;
    return this.setSpriteIndex(4 * direction + this.currentFrame);
  }
  setStop(): this {
    this.isPause = true;
    return this.isInit ? this.setSpriteIndex(4 * this.direction) : this;
  }
  setPlay(): this {
    this.isPause = false;
    return this.setSpriteIndex(4 * this.direction);
  }
  setScale(s: number): this {
    this.root2D?.scale.set(s);
    return this;
  }
  addToUI(component: FigureHost, point: { x: number; y: number }): this {
    if (this.root2D) {
      this.root2D.position.set(point.x, point.y);
      component.display.addChild(this.root2D);
      this.unsubscribe?.();
      this.unsubscribe = component.onDispose?.(() => this.disponse()) ?? null;
    }
    return this;
  }

  startAutoAnimationPlay(): this {
    gameTimer.frameLoop(1, this, this.updateAnimation);
    return this;
  }

  updateAnimation(_time?: number): void {
    if (!this.isInit || this.isPause) return;
    this.secondPerFrameCount += gameTimer.delta * 0.001;
    while (this.secondPerFrameCount * this.framesPerSecond >= 1) {
      this.secondPerFrameCount -= this.secondPerFrame;
      this.currentFrame = (this.currentFrame + 1) % this.frames;
      this.setSpriteIndex(4 * this.direction + this.currentFrame);
    }
  }

  /** Draws one of the 16 frames (0 to 15) of the current animation type. Figures without running frames use the walking ones. */
  setSpriteIndex(index: number): this {
    if (!(index >= 0 && index <= 15)) {
      console.log('播放动作序号只能转化为0 - 15,请来这里看提示。');
      return this;
    }
    if (!this.isInit) return this;
    const set = this.animationType === CharacterAnimationType.run && this.runAnimationTexture.luomo.length ? this.runAnimationTexture : this.walkAnimationTexture;
    for (const layer of layerNames) {
      const frame = set[layer][index];
      if (frame) this.drawLayer(layer, frame);
    }
    return this;
  }

  /** Also called when the component that holds the figure is disposed of. */
  disponse(): void {
    this.isInit = false;
    this.unsubscribe?.();
    this.unsubscribe = null;
    clearTimers(this);
    for (const set of [this.walkAnimationTexture, this.runAnimationTexture]) for (const layer of layerNames) this.clearTexture(set[layer]);
    if (this.root2D && !this.root2D.destroyed) this.root2D.destroy({ children: true });
    this.root2D = this.luomoSprite = this.feetSprite = this.bodySprite = this.headSprite = null;
    this.sourceImg = this.meta = null;
  }

  protected drawLayer(layer: Layer, frame: SpriteFrameInfo): void {
    const sprite = this[`${layer}Sprite`];
    // The sprite may have been destroyed with its window, before the figure is disposed of.
    if (sprite && !sprite.destroyed) this.drawSpriteImage(sprite, frame);
  }
  protected drawSpriteImage(_sprite: Sprite, _frame: SpriteFrameInfo): void {
    console.log('需要实体类具体去实现,可能有些不同.');
  }
  /** Places the frame so that its bottom middle is at the root. The empty margin that was trimmed off counts as part of the frame. */
  protected drawSpriteTexturePackerImage(sprite: Sprite, { texture, info }: SpriteFrameInfo): void {
    const { sourceSize, spriteSourceSize } = info as PlayerFrame;
    sprite.texture = texture!;
    sprite.position.set(spriteSourceSize.x - sourceSize.w / 2, spriteSourceSize.y - sourceSize.h);
  }
  /** Places a frame without a trimmed margin so that its bottom middle is at the root. */
  protected drawSpriteUnityImage(sprite: Sprite, { texture, info }: SpriteFrameInfo): void {
    const { w, h } = info as ListFrame;
    sprite.texture = texture!;
    sprite.position.set(-w / 2, -h);
  }

  /** Uses a sheet that is already loaded: its picture and its description. */
  protected useSheet(picture: string, meta: string): void {
    this.sourceImg = loader.get<Picture>(picture) ?? null;
    this.meta = loader.get<CharacterSheetMeta | SpriteListMeta>(meta) ?? null;
    if (this.sourceImg) this.sourceImg.pixelated = true;
  }
  /** Returns a frame of the player sheet by its name. */
  protected createSpriteTexturePackerInfo(frameName: string): SpriteFrameInfo {
    const info = (this.meta as CharacterSheetMeta).frames[frameName];
    if (!info) throw new Error(`the player sheet has no frame ${frameName}`);
    const { x, y, w, h } = info.frame;
    return this.createFrameInfo(info, x, y, w, h, 1 / 16);
  }
  /** Returns a frame of a pet's or NPC's sheet by its index in the sheet's list. */
  protected createSpriteTextureUnityInfo(spriteIndex: number): SpriteFrameInfo {
    const { height, sprites } = this.meta as SpriteListMeta;
    const info = sprites[spriteIndex]!;
    return this.createFrameInfo(info, info.x, height - info.y - info.h, info.w, info.h, 1 / info.pixelsPerUnit);
  }
  /** Creates the record of a frame. In windows, each frame has a texture of its own, cut from the sheet. */
  protected createFrameInfo(info: PlayerFrame | ListFrame, x: number, y: number, width: number, height: number, _unitsPerPixel: number): SpriteFrameInfo {
    return { info, unitSize: null, texture: new Texture({ source: this.sourceImg!.ui(), frame: new Rectangle(x, y, width, height) }) };
  }

  /** Cuts the walking and running frames of a player's parts out of the player sheet. */
  protected cutPlayerFrames(look: PlayerLook): void {
    const { frames } = this.meta as CharacterSheetMeta;
    for (const layer of layerNames) {
      // Other players may wear clothes that only a newer version of the game has. They are drawn in a newcomer's clothes then.
      const worn = frames[getPlayerFrameName(layer, look, 'walk', frameNumbers[0]!)] ? look : getDefaultLook();
      for (const number of frameNumbers) {
        this.walkAnimationTexture[layer].push(this.createSpriteTexturePackerInfo(getPlayerFrameName(layer, worn, 'walk', number)));
        this.runAnimationTexture[layer].push(this.createSpriteTexturePackerInfo(getPlayerFrameName(layer, worn, 'run', number)));
      }
    }
  }
  protected cutFrames(set: CharacterAnimationTextureGroupInfo, indexes: readonly number[]): void {
    for (const index of indexes) set.luomo.push(this.createSpriteTextureUnityInfo(index));
  }

  /** Destroys the frames, but not the sheet that they share. */
  protected clearTexture(list: SpriteFrameInfo[]): void {
    for (const { texture } of list) texture?.destroy(false);
    list.length = 0;
  }

  /** Creates the root with one sprite per layer. The first layer is drawn below the others. */
  protected createSprites(layers: readonly Layer[]): void {
    this.root2D = new Container({ label: 'figure' });
    for (const layer of layers) this[`${layer}Sprite`] = this.root2D.addChild(new Sprite(Texture.EMPTY));
    if (Definition.DEBUG_SHOW_3D_CHARACTER_CENTER_POS) addMarker2D(this.root2D);
  }

  protected get framesPerSecond(): number {
    return this.animationType === CharacterAnimationType.run ? Definition.Player_FPS_Run : Definition.Player_FPS_Walk;
  }
}
