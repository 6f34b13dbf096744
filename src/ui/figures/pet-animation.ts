import { GetPetdirectionTable } from '@/config/index.ts';
import { getTrueItem } from '@/config/queries/items.ts';
import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import { loader, RETRY_MS } from '@/platform/load/loader.ts';
import type { Picture } from '@/platform/stage/texture.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';

/** The JSON file that describes the frames in a pet animation's picture. `y` counts from the picture's top. */
export interface GifPetMeta {
  name: string;
  file: string;
  /** `width` and `height`: size of the box in which every frame is drawn. */
  width: number;
  height: number;
  sprites: { x: number; y: number; w: number; h: number; offsetx: number; offsety: number }[];
}

const FRAMES_PER_SECOND = 45;
const BACK_SUFFIX = '_b';

/** Loads and times the looping animation of a pet. Its name is the pet's id, with "_b" for the view from behind. */
export abstract class PetAnimation {
  isInit = false;
  /** `privot_x`, `privot_y`: the point of a frame that is placed at the pet's position, as fractions of the frame's size from its top left corner. */
  privot_x = 0.5;
  privot_y = 1;
  currentFrame = 0;
  frameCount = 0;
  readonly secondPerFrame = 1 / FRAMES_PER_SECOND;
  /** Seconds since the last change of frame. */
  secondPerFrameCount = 0;
  meta: GifPetMeta | null = null;
  sourceImg: Picture | null = null;
  metaLoadGroup: LoadGruopInfo | null = null;
  textureLoadGroup: LoadGruopInfo | null = null;
  initCallback: Handler | null = null;
  /** Until then a missing file isn't asked for again, as in `gameTimer.now`. */
  private retryAt = 0;
  /** Cleanup functions that `disponse` calls. */
  protected cleanupCallbacks: (() => void)[] = [];

  constructor(readonly name: string) {
    const row = GetPetdirectionTable().Get_petid(getTrueItem(Number.parseInt(name.replace(BACK_SUFFIX, ''), 10)))?.[0];
    const pivot = name.endsWith(BACK_SUFFIX) ? row?.BackPivot : row?.FrontPivot;
    if (pivot?.length === 2) [this.privot_x, this.privot_y] = pivot as [number, number];
  }

  /** Whether the animation is shown or still loading. After a failure it counts as loading until it may be tried again. */
  get isAlive(): boolean {
    return this.isInit || !!this.initCallback || gameTimer.now < this.retryAt;
  }

  abstract setSpriteIndex(i: number): this;
  /** Creates the objects that draw the frames. */
  protected abstract build(picture: Picture | null, meta: GifPetMeta): void;

  /** Runs the handler once, without arguments, when the animation can be shown; never after `disponse` or a failed load. */
  startInitAsync(handler: Handler): void {
    this.initCallback = handler;
    const url = UrlConst.getGifPetSpriteMetaUrl(this.name);
    this.metaLoadGroup = this.load(url, LoadType.JSON, true, () => {
      this.meta = loader.get<GifPetMeta>(url) ?? null;
      if (this.meta) this.loadPicture(this.meta);
      else console.error('加载gif的meta是空的?', this.name);
    });
  }

  private loadPicture(meta: GifPetMeta): void {
    const url = UrlConst.getGifPetSpriteTextureUrl(meta.name.replaceAll(BACK_SUFFIX, ''), meta.file);
    this.textureLoadGroup = this.load(url, LoadType.IMAGE, false, () => {
      const picture = loader.get<Picture>(url) ?? null;
      if (picture) picture.pixelated = true;
      else console.error('加载gif的texture是空的?', this.name, '-', url);
      this.sourceImg = picture;
      this.frameCount = meta.sprites.length;
      // Files may leave out offsets of 0.
      for (const sprite of meta.sprites) Object.assign(sprite, { offsetx: sprite.offsetx ?? 0, offsety: sprite.offsety ?? 0 });
      this.build(picture, meta);
      this.isInit = true;
      const handler = this.initCallback!;
      this.initCallback = null;
      handler.run();
    });
  }

  /** Loads a file and counts as one of its users until disposal. `then` runs only if the animation hasn't been disposed of meanwhile. */
  private load(url: string, type: LoadType, keep: boolean, then: () => void): LoadGruopInfo {
    this.cleanupCallbacks.push(ResMgr.getInstance().addResCount(url));
    const group = new LoadGruopInfo().add(url, type, keep);
    const done = (ok: boolean) => {
      if (!ok) {
        group.stop();
        if (this.initCallback) this.retryAt = gameTimer.now + RETRY_MS;
        this.initCallback = null;
      } else if (this.initCallback) then();
      // The animation was disposed of while the file loaded. Counting one more use and ending it frees the file, unless it has other users.
      else ResMgr.getInstance().addResCount(url)();
    };
    group.onCompletion(Handler.create(this, done)).start();
    return group;
  }

  startAutoAnimationPlay(): this {
    if (this.isInit) gameTimer.frameLoop(1, this, this.updateAnimation);
    return this;
  }
  updateAnimation(_time?: number): void {
    if (!this.isInit) return;
    this.secondPerFrameCount += gameTimer.delta * 0.001;
    const before = this.currentFrame;
    while (this.secondPerFrameCount * FRAMES_PER_SECOND >= 1) {
      this.secondPerFrameCount -= this.secondPerFrame;
      this.currentFrame = (this.currentFrame + 1) % this.frameCount;
    }
    if (this.currentFrame !== before) this.setSpriteIndex(this.currentFrame);
  }

  disponse(_flag?: boolean): void {
    this.initCallback = null;
    this.retryAt = 0;
    this.isInit = false;
    clearTimers(this);
    this.metaLoadGroup = this.textureLoadGroup = null;
    for (const release of this.cleanupCallbacks) release();
    this.cleanupCallbacks = [];
    this.sourceImg = this.meta = null;
  }
}
