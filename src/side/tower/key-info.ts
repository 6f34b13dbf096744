import type { SkyTowerConfig } from '@/config/index.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { ItemId } from '@/framework/ids.ts';
import { parts } from '@/platform/ui/index.ts';
import { showUI, Win } from '@/ui/index.ts';

/** Lowest chance in ten-thousandths for each page of `gailv`, which describes the chance in words. */
const MIN_CHANCES = [8000, 6000, 4000, 2000];

/** Keys that can be found on a floor, and how likely that is. */
export class UI_爬塔_秘钥信息 extends Win('爬塔/爬塔_秘钥信息') {
  static Show(floor: SkyTowerConfig): void {
    showUI(UI_爬塔_秘钥信息, floor);
  }
  override onShow({ HangupKeyId, HangupKeyRate }: SkyTowerConfig): void {
    this.ui.list.fill(HangupKeyId, (row, key, i) => {
      const ui = parts(row), grade = MIN_CHANCES.findIndex((least) => (HangupKeyRate[i] ?? 0) >= least);
      ui.ctrl.key.setPage(key - ItemId.爬塔秘宝钥匙);
      ui.ctrl.gailv.setPage(grade < 0 ? MIN_CHANCES.length : grade);
      ui.item.initByIdNum(key, 1);
      ui.title.text = getItemNameById(key) ?? '';
    });
  }
}
