import type { Sprite } from 'pixi.js';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { CharacterBase } from './CharacterBase.ts';
import { getNpcFrameIndexes } from './direction-rows.ts';
import type { SpriteFrameInfo } from './frames.ts';
import { playerSheet, getReviewSheetName } from './player-look.ts';

/** A player's figure in a window. After `disponse`, `init` can give the same object another look. */
export class Character2D extends CharacterBase {
  headId = 0;
  bodyId = 0;
  feetId = 0;
  isCopyright = false;

  init(headId: number, bodyId: number, feetId: number): this {
    Object.assign(this, { headId, bodyId, feetId, isCopyright: false });
    if (CopyrightMgr.getInstance().isCopyright) this.initCopyright(getReviewSheetName(headId));
    else {
      this.useSheet(playerSheet.picture, playerSheet.meta);
      this.cutPlayerFrames(this);
      this.createSprites(['luomo', 'feet', 'body', 'head']);
    }
    this.isInit = true;
    return this;
  }

  /** In the review edition, which the app stores' reviewers see, a figure has a single layer, drawn from an NPC's sheet. */
  initCopyright(sheet: string): void {
    this.isCopyright = true;
    this.useSheet(UrlConst.getNPCSpriteTextureUrl(sheet), UrlConst.getNPCSpriteMetaUrl(sheet));
    this.cutFrames(this.walkAnimationTexture, getNpcFrameIndexes(sheet) ?? []);
    this.createSprites(['luomo']);
  }

  protected override drawSpriteImage(sprite: Sprite, frame: SpriteFrameInfo): void {
    if (this.isCopyright) this.drawSpriteUnityImage(sprite, frame);
    else this.drawSpriteTexturePackerImage(sprite, frame);
  }
}
