import { getPetMiniUrl } from '@/config/queries/icons.ts';
import { getItemNameById, getRarityId } from '@/config/queries/items.ts';
import { parts } from '@/platform/ui/index.ts';
import { Win } from '@/ui/index.ts';

/** Explains that more pets appear in a room with more players. */
export class UI_捕捉_提示活跃度 extends Win('捕捉/捕捉_提示活跃度') {
  override needShowAnimation = false;
}

/** Explains that the chosen ball catches better for a while. */
export class UI_捕捉_提示捕捉概率 extends Win('捕捉/捕捉_提示捕捉概率') {
  override needShowAnimation = false;
}

/** Explains that the shiny form of a species appears more often. */
export class UI_捕捉_提示闪光概率 extends Win('捕捉/捕捉_提示闪光概率') {
  override needShowAnimation = false;

  override onShow(pet: number, level: number): void {
    const { btn_item, txt_item } = this.ui, { ctrl } = parts(btn_item);
    btn_item.icon = getPetMiniUrl(pet);
    ctrl.shiny.setPage(1);
    ctrl.rarity.setPage(getRarityId(pet) ?? 0);
    ctrl.rate.setPage(level);
    txt_item.setVars({ name: getItemNameById(pet) ?? '' });
  }
}
