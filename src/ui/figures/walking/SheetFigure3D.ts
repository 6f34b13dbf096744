import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { Handler } from '@/platform/handler.ts';
import type { Node3D } from '@/platform/scene3d/index.ts';
import { CharacterBase3D } from './CharacterBase3D.ts';
import type { SpriteFrameInfo } from './frames.ts';

/** A figure that loads a sheet of its own before it appears. It has a single quad, and only walking frames. */
export abstract class SheetFigure3D extends CharacterBase3D {
  loadGroup: LoadGruopInfo | null = null;
  initCallback: Handler | null = null;

  /** URLs of the sheet's picture and of its description. */
  protected abstract getSheetUrls(): [picture: string, meta: string];
  /** Indexes of the 16 frames in the sheet's list. */
  protected abstract getFrameIndexes(): number[] | null;

  private onFailed: (() => void) | null = null;

  /** Calls the handler once, with the figure, when it can be shown, or `onFailed` if its files or frames are missing. After `disponse`, neither is called. */
  startInitAsync(handler: Handler, onFailed: (() => void) | null = null): void {
    this.initCallback = handler;
    this.onFailed = onFailed;
    const [picture, meta] = this.getSheetUrls();
    this.loadGroup?.stop();
    this.loadGroup = new LoadGruopInfo().add(picture, LoadType.IMAGE).add(meta, LoadType.JSON);
    this.loadGroup.onCompletion(Handler.create(this, this.onLoaded)).start();
  }

  private onLoaded(ok: boolean): void {
    if (!ok) {
      this.loadGroup?.stop();
      return this.onFailed?.();
    }
    if (!this.initCallback) return;
    this.useSheet(...this.getSheetUrls());
    const indexes = this.sourceImg && this.meta && this.getFrameIndexes();
    if (!indexes) return this.onFailed?.();
    this.cutFrames(this.walkAnimationTexture, indexes);
    this.createQuads(['luomo']);
    this.isInit = true;
    const handler = this.initCallback;
    this.initCallback = null;
    handler.runWith(this);
  }

  override disponse(): void {
    this.initCallback = this.onFailed = null;
    this.loadGroup?.stop();
    this.loadGroup = null;
    super.disponse();
  }

  protected override drawSprite3DImage(quad: Node3D, frame: SpriteFrameInfo): void {
    this.drawSprite3DUnityImage(quad, frame);
  }
}
