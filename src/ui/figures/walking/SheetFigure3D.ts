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
  protected abstract paths(): [picture: string, meta: string];
  /** Indexes of the 16 frames in the sheet's list. */
  protected abstract places(): number[] | null;

  private failed: (() => void) | null = null;

  /** Calls the handler once, with the figure, when it can be shown, or `failed` if its files or frames are missing. After `disponse`, neither is called. */
  startInitAsync(handler: Handler, failed: (() => void) | null = null): void {
    this.initCallback = handler;
    this.failed = failed;
    const [picture, meta] = this.paths();
    this.loadGroup?.stop();
    this.loadGroup = new LoadGruopInfo().add(picture, LoadType.IMAGE).add(meta, LoadType.JSON);
    this.loadGroup.onCompletion(Handler.create(this, this.loaded)).start();
  }

  private loaded(ok: boolean): void {
    if (!ok) {
      this.loadGroup?.stop();
      return this.failed?.();
    }
    if (!this.initCallback) return;
    this.useSheet(...this.paths());
    const places = this.sourceImg && this.meta && this.places();
    if (!places) return this.failed?.();
    this.cutList(this.walkAnimationTexture, places);
    this.createQuads(['luomo']);
    this.isInit = true;
    const handler = this.initCallback;
    this.initCallback = null;
    handler.runWith(this);
  }

  override disponse(): void {
    this.initCallback = this.failed = null;
    this.loadGroup?.stop();
    this.loadGroup = null;
    super.disponse();
  }

  protected override drawSprite3DImage(quad: Node3D, frame: SpriteFrameInfo): void {
    this.drawSprite3DUnityImage(quad, frame);
  }
}
