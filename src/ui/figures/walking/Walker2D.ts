import type { Sprite } from 'pixi.js';
import { getTrueItem } from '@/config/queries/items.ts';
import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import { CharacterBase } from './CharacterBase.ts';
import { npcFrames, petFrames } from './direction-rows.ts';
import type { SpriteFrameInfo } from './frames.ts';

/** A pet (by its id) or a person of the map (by the sheet's name) in a window, with the frames that it has on the map. */
export class Walker2D extends CharacterBase {
  private group: LoadGruopInfo | null = null;

  constructor(readonly who: number | string) {
    super();
  }

  /** `then` runs once, and never after `disponse` or when something is missing. */
  load(then: () => void): void {
    const { who } = this, pet = typeof who === 'number';
    const picture = pet ? UrlConst.getPetSpriteTextureUrl(who) : UrlConst.getNPCSpriteTextureUrl(who);
    const meta = pet ? UrlConst.getPetSpriteMetaUrl(who) : UrlConst.getNPCSpriteMetaUrl(who);
    const group = (this.group = new LoadGruopInfo().add(picture, LoadType.IMAGE).add(meta, LoadType.JSON));
    group.onCompletion(Handler.create(this, (ok: boolean) => {
      if (!ok || this.group !== group) return;
      this.useSheet(picture, meta);
      const places = this.sourceImg && this.meta && (pet ? petFrames(getTrueItem(who)) : npcFrames(who));
      if (!places) return;
      this.cutList(this.walkAnimationTexture, places);
      this.createSprites(['luomo']);
      this.isInit = true;
      then();
    })).start();
  }

  override disponse(): void {
    this.group?.stop();
    this.group = null;
    super.disponse();
  }
  protected override drawSpriteImage(sprite: Sprite, frame: SpriteFrameInfo): void {
    this.drawSpriteUnityImage(sprite, frame);
  }
}
