import { ColorMatrixFilter, Container, Rectangle, Sprite, Texture } from 'pixi.js';
import { GetJsonInfo } from '@/config/GetJsonInfo.ts';
import { GetPetdirectionTable } from '@/config/index.ts';
import { LoadGruopInfo } from '@/framework/load-group.ts';
import { LoadType } from '@/framework/res-info.ts';
import { ResMgr } from '@/framework/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import { loader } from '@/platform/loader.ts';
import type { Picture } from '@/platform/texture.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import type { Host } from './CharacterBase.ts';

/** The description beside a pet animation's picture; y counts from the picture's top. */
export interface GifPetMeta {
  name: string;
  file: string;
  /** The box in which every frame is drawn. */
  width: number;
  height: number;
  sprites: { x: number; y: number; w: number; h: number; offsetx: number; offsety: number }[];
}

const FRAMES_PER_SECOND = 45;
const BACK = '_b';

/** The looping animation of a pet in a window, named by its id, with "_b" for the view from behind. */
export class GifPet {
  isInit = false;
  privot_x = 0.5;
  privot_y = 1;
  currentFrame = 0;
  readonly secondPerFrame = 1 / FRAMES_PER_SECOND;
  secondPerFrameCount = 0;
  frameCount = 0;
  root2D: Container | null = null;
  face2D: Sprite | null = null;
  meta: GifPetMeta | null = null;
  sourceImg: Picture | null = null;
  metaLoadGroup: LoadGruopInfo | null = null;
  textureLoadGroup: LoadGruopInfo | null = null;
  initCallback: Handler | null = null;
  private luomo: Texture[] = [];
  private releases: (() => void)[] = [];

  constructor(readonly name: string, pivotX?: number, pivotY?: number) {
    const row = GetPetdirectionTable().Get_petid(GetJsonInfo.getTrueItem(Number.parseInt(name.replace(BACK, ''), 10)))?.[0];
    const pivot = name.endsWith(BACK) ? row?.BackPivot : row?.FrontPivot;
    if (pivot?.length === 2) [this.privot_x, this.privot_y] = pivot as [number, number];
    this.privot_x = pivotX ?? this.privot_x;
    this.privot_y = pivotY ?? this.privot_y;
  }

  /** Runs the handler once, without arguments, when the animation can be shown; never after `disponse` or a failed load. */
  startInitAsync(handler: Handler): void {
    this.initCallback = handler;
    const url = UrlConst.getGifPetSpriteMetaUrl(this.name);
    this.metaLoadGroup = this.load(url, LoadType.JSON, true, () => {
      this.meta = loader.get<GifPetMeta>(url) ?? null;
      if (this.meta) this.loadPicture(this.meta);
    });
  }

  private loadPicture(meta: GifPetMeta): void {
    const url = UrlConst.getGifPetSpriteTextureUrl(meta.name.replaceAll(BACK, ''), meta.file);
    this.textureLoadGroup = this.load(url, LoadType.IMAGE, false, () => {
      const picture = loader.get<Picture>(url);
      if (picture) this.build(picture, meta);
    });
  }

  /** Counts one user of the file until disposal. `then` runs only while somebody still waits for the animation. */
  private load(url: string, type: LoadType, keep: boolean, then: () => void): LoadGruopInfo {
    this.releases.push(ResMgr.getInstance().addResCount(url));
    const group = new LoadGruopInfo().add(url, type, keep);
    const done = (ok: boolean) => {
      if (!ok) group.stop();
      else if (this.initCallback) then();
    };
    group.onCompletion(Handler.create(this, done)).start();
    return group;
  }

  private build(picture: Picture, meta: GifPetMeta): void {
    picture.pixelated = true;
    this.sourceImg = picture;
    this.luomo = meta.sprites.map(({ x, y, w, h }) => new Texture({ source: picture.ui(), frame: new Rectangle(x, y, w, h) }));
    this.frameCount = this.luomo.length;
    this.root2D = new Container({ label: `pet ${this.name}` });
    this.face2D = this.root2D.addChild(new Sprite(Texture.EMPTY));
    this.isInit = true;
    const handler = this.initCallback!;
    this.initCallback = null;
    handler.run();
  }

  addToUI(component: Host, point: { x: number; y: number }): this {
    if (!this.root2D) console.warn(`添加到界面的宠物root2D没有生成.${this.name}`);
    else {
      this.root2D.position.set(point.x, point.y);
      component.display.addChild(this.root2D);
      const leave = component.onDispose?.(() => this.disponse());
      if (leave) this.releases.push(leave);
    }
    return this;
  }
  setScale(s: number): this {
    this.root2D?.scale.set(s);
    return this;
  }

  setSpriteIndex(i: number): this {
    const frame = this.isInit && this.luomo[i];
    if (!frame || !this.face2D || this.face2D.destroyed) return this;
    const { width, height, sprites } = this.meta!;
    this.face2D.texture = frame;
    this.face2D.position.set(sprites[i]!.offsetx - width * this.privot_x, sprites[i]!.offsety - height * this.privot_y);
    return this;
  }

  startAutoAnimationPlay(): this {
    if (this.isInit) gameTimer.frameLoop(1, this, this.updateAnimation);
    return this;
  }
  updateAnimation(_time?: number): void {
    if (!this.isInit) return;
    this.secondPerFrameCount += gameTimer.delta * 0.001;
    while (this.secondPerFrameCount * FRAMES_PER_SECOND >= 1) {
      this.secondPerFrameCount -= this.secondPerFrame;
      this.currentFrame = (this.currentFrame + 1) % this.frameCount;
      this.setSpriteIndex(this.currentFrame);
    }
  }

  /** Leaves the outline and paints it black, for a pet not yet known. */
  turnBlack(): void {
    if (!this.face2D) return;
    const black = new ColorMatrixFilter();
    black.matrix = [0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 1, 0];
    this.face2D.filters = [black];
  }

  /** Also when the component that it stands in goes. */
  disponse(_flag?: boolean): void {
    this.initCallback = null;
    this.isInit = false;
    clearTimers(this);
    for (const frame of this.luomo) frame.destroy(false);
    this.luomo = [];
    if (this.root2D && !this.root2D.destroyed) this.root2D.destroy({ children: true });
    this.root2D = this.face2D = null;
    this.metaLoadGroup?.stop();
    this.textureLoadGroup?.stop();
    this.metaLoadGroup = this.textureLoadGroup = null;
    for (const release of this.releases) release();
    this.releases = [];
    this.sourceImg = this.meta = null;
  }
}
