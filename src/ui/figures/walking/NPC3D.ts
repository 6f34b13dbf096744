/*
 * Tells the loading in `SheetFigure3D` which files and frames to use, all found by one sheet name.
 */
import { UrlConst } from '@/framework/url-const.ts';
import { getNpcFrameIndexes } from './direction-rows.ts';
import { SheetFigure3D } from './SheetFigure3D.ts';

/** An NPC on the map, drawn from the sheet `resName`. */
export class NPC3D extends SheetFigure3D {
  constructor(readonly resName: string) {
    super();
  }

  /**
   * Asked again after loading, so it must give the same URLs.
   */
  protected override getSheetUrls(): [string, string] {
    return [UrlConst.getNPCSpriteTextureUrl(this.resName), UrlConst.getNPCSpriteMetaUrl(this.resName)];
  }
  /**
   * Null, for a sheet not in the direction table, ends the load in `onFailed`.
   */
  protected override getFrameIndexes(): number[] | null {
    return getNpcFrameIndexes(this.resName);
  }
}
