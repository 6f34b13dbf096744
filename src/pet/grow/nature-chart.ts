/*
 * Fills a chart with the names of the natures and marks the one passed to `onShow`. A name is
 * placed in the child whose own name is the nature's id, and natures without such a child are
 * skipped.
 */
import { GetPetcharacterTable } from '@/config/tables/index.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { BaseUI, closeUIInstance, Win } from '@/ui/index.ts';

/** Table of all natures, arranged by the stat that they raise and the stat that they lower. */
export class UI_背包_性格说明 extends Win('背包/背包_性格说明', BaseUI) {
  override onAwake(): void {
    const { loader_img, btn_close, block } = this.ui;
    loader_img.url = UrlConst.BigPic_char;
    for (const part of [btn_close, block]) part.onClick(this, () => closeUIInstance(this));
    for (const { Id, Name } of GetPetcharacterTable().all()) {
      const place = this.getChild(String(Id));
      if (place) place.text = Name;
    }
  }
  override onShow(nature: number): void {
    this.ui.ctrl.char.setPage(nature);
  }
  /**
   * Releases the large picture that `onAwake` put in the loader.
   */
  override onDestroy(): void {
    ResMgr.getInstance().clearBigTexture(UrlConst.BigPic_char);
  }
}
