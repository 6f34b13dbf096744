import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { UrlConst } from '@/framework/url-const.ts';
import type { Node3D } from '@/platform/scene3d/index.ts';
import { CharacterBase3D } from './CharacterBase3D.ts';
import { getNpcFrameIndexes } from './direction-rows.ts';
import type { SpriteFrameInfo } from './frames.ts';
import { playerSheet, getReviewSheetName } from './player-look.ts';

/** A player on the map, composed of the head, body and feet with these ids. Ready at once, because the player sheet stays loaded. */
export class Character3D extends CharacterBase3D {
  headId = 0;
  bodyId = 0;
  feetId = 0;
  isCopyright = false;

  init(headId: number, bodyId: number, feetId: number): this {
    Object.assign(this, { headId, bodyId, feetId });
    if (CopyrightMgr.getInstance().isCopyright) this.initCopyright(getReviewSheetName(headId));
    else {
      this.useSheet(playerSheet.picture, playerSheet.meta);
      this.cutPlayerFrames(this);
      this.createQuads(['luomo', 'body', 'feet', 'head']);
    }
    this.isInit = true;
    return this;
  }

  /** In the review edition, which the app stores' reviewers see, a figure has a single layer, drawn from an NPC's sheet. */
  initCopyright(sheet: string): void {
    this.isCopyright = true;
    this.useSheet(UrlConst.getNPCSpriteTextureUrl(sheet), UrlConst.getNPCSpriteMetaUrl(sheet));
    const indexes = getNpcFrameIndexes(sheet) ?? [];
    this.cutFrames(this.walkAnimationTexture, indexes);
    this.cutFrames(this.runAnimationTexture, indexes);
    this.createQuads(['luomo']);
  }

  protected override drawSprite3DImage(quad: Node3D, frame: SpriteFrameInfo): void {
    if (this.isCopyright) this.drawSprite3DUnityImage(quad, frame);
    else this.drawSprite3DTexturePackerImage(quad, frame);
  }
}
