import type { Vector3 } from 'three';
import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import { loader } from '@/platform/load/loader.ts';
import { createQuad, Node3D } from '@/platform/scene3d/index.ts';
import type { Picture } from '@/platform/stage/texture.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import { placeFacingCamera } from './gif-pet-3d.ts';

/** Description of an effect's sheet. `y` is measured from the lower edge of the picture. */
export interface SpriteListMeta {
  height: number;
  sprites: { x: number; y: number; w: number; h: number; pixelsPerUnit: number; pivotX: number; pivotY: number }[];
}

/** Sheets that this battle has loaded. */
export class SkillSheets {
  /** Key of both maps: name of the effect. */
  readonly pictures = new Map<string, Picture>();
  readonly metas = new Map<string, SpriteListMeta>();

  release(): void {
    for (const name of this.pictures.keys()) {
      ResMgr.getInstance().delResCount(UrlConst.getGifSkillEffectSpriteTextureUrl(name), true);
      ResMgr.getInstance().delResCount(UrlConst.getGifSkillEffectSpriteMetaUrl(name), true);
    }
    this.pictures.clear();
    this.metas.clear();
  }
}

const GROUND_OFFSET_Y = 0.002;
const RENDER_QUEUE = 3500;
/** Speed factor of effects. Index: game speed. At double and triple speed, effects would otherwise be over too soon to be seen. */
const SPEED_FACTORS = [0, 1, 0.3, 0.4];

/** Plays an effect's sheet once, on a quad over a pet. Can be used again for the next effect. */
export class SkillEffect {
  /** Whether an effect has loaded and hasn't ended yet. */
  isInit = false;
  secondPerFrame = 1 / 45;
  /** Time since the last change of the frame, not a number of frames. */
  secondPerFrameCount = 0;
  currentFrame = 0;
  /** The effect is centred at half this height above the pet's feet, in world units. */
  avatarY = 0;
  sceneInit = false;
  root: Node3D | null = null;
  /** The quad that shows the effect. */
  luomoMesh: Node3D | null = null;
  meta: SpriteListMeta | null = null;
  sourceImg: Picture | null = null;
  initCallback: Handler | null = null;
  private _scale = 1;
  private _isPause = false;
  private loadGroup: LoadGruopInfo | null = null;

  constructor(private readonly sheets: SkillSheets) {}

  get frameCount(): number {
    return this.meta?.sprites.length ?? 0;
  }
  setSecondPerFrame(seconds: number): this {
    this.secondPerFrame = seconds;
    return this;
  }
  setScale(factor: number): this {
    this._scale = factor;
    return this;
  }
  setPause(on: boolean): void {
    this._isPause = on;
  }

  addToScene(scene: Node3D, camera: Node3D, worldPosition: Vector3): this {
    if (this.sceneInit) return this;
    this.sceneInit = true;
    this.root = new Node3D('skill effect');
    this.luomoMesh = this.root.add(createQuad('luomo', { blend: 'blend' }));
    this.luomoMesh.currentMaterial!.queue = RENDER_QUEUE;
    this.root.active = false;
    placeFacingCamera(scene.add(this.root), camera, worldPosition);
    this.root.localPosition.y += GROUND_OFFSET_Y;
    return this;
  }

  /** Stops the current effect and loads another one. When its sheet is loaded, the handler is called with this object. */
  startInitAsync(effectName: string, handler: Handler): void {
    this.stopPlay();
    this.loadGroup?.stop();
    this.loadGroup = null;
    this.initCallback = handler;
    this.currentFrame = this.secondPerFrameCount = 0;
    const { pictures, metas } = this.sheets;
    if (pictures.has(effectName) && metas.has(effectName)) return this.onSheetReady(effectName);
    const picture = UrlConst.getGifSkillEffectSpriteTextureUrl(effectName), meta = UrlConst.getGifSkillEffectSpriteMetaUrl(effectName);
    const group = (this.loadGroup = new LoadGruopInfo().add(picture, LoadType.IMAGE).add(meta, LoadType.JSON, true));
    group.onCompletion(Handler.create(this, (ok: boolean) => {
      const [sheet, about] = [loader.get<Picture>(picture), loader.get<SpriteListMeta>(meta)];
      if (!ok || !sheet || !about) return group.stop();
      if (!pictures.has(effectName)) pictures.set(effectName, sheet);
      if (!metas.has(effectName)) metas.set(effectName, about);
      this.onSheetReady(effectName);
    })).start();
  }

  private onSheetReady(effectName: string): void {
    const handler = this.initCallback;
    if (!handler) return;
    this.sourceImg = this.sheets.pictures.get(effectName)!;
    this.sourceImg.pixelated = true;
    this.meta = this.sheets.metas.get(effectName)!;
    if (this.luomoMesh) this.luomoMesh.currentMaterial!.picture = this.sourceImg;
    this.isInit = true;
    this.initCallback = null;
    handler.runWith(this);
  }

  setSpriteIndex(index: number): this {
    const quad = this.luomoMesh, sheet = this.sourceImg, frame = this.meta?.sprites[index];
    if (!quad || !sheet || !frame) return this;
    const { x, y, w, h, pixelsPerUnit, pivotX, pivotY } = frame;
    const size = this._scale / pixelsPerUnit;
    quad.currentMaterial!.setCrop(w / sheet.width, h / sheet.height, x / sheet.width, y / sheet.height);
    quad.localScale.set(w * size, h * size, 1);
    quad.localPosition.set(0.5 - pivotX / w, 0.5 - pivotY / h + this.avatarY / 2, 0);
    this.root!.active = quad.active = true;
    return this;
  }

  /** Plays up to the last frame. `interval`: number of screen frames between two updates. */
  startAutoAnimationPlay(interval = 2): this {
    gameTimer.frameLoop(interval, this, this.updateAnimation);
    return this;
  }
  private updateAnimation(): void {
    if (!this.isInit || this._isPause) return;
    this.secondPerFrameCount += 0.0007 * gameTimer.delta * (SPEED_FACTORS[gameTimer.scale] ?? 1);
    while (45 * this.secondPerFrameCount >= 1) {
      this.secondPerFrameCount -= this.secondPerFrame;
      if (++this.currentFrame >= this.frameCount) {
        this.currentFrame = 0;
        return this.stopPlay();
      }
      this.setSpriteIndex(this.currentFrame);
    }
  }

  stopPlay(): void {
    this.isInit = false;
    if (this.root) this.root.active = false;
  }

  disponse(): void {
    this.initCallback = null;
    this.isInit = this.sceneInit = false;
    clearTimers(this);
    this.loadGroup?.stop();
    this.loadGroup = null;
    this.root?.destroy();
    this.root = this.luomoMesh = this.sourceImg = this.meta = null;
  }
}
