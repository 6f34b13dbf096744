import { getEquipQualityName } from '@/config/queries/pets/equipment.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import type { Equipment } from '@/data/bag/items.ts';
import { parts } from '@/platform/ui/index.ts';
import { setEquipmentStars } from '../presenters/equipment.ts';
import { RedPointConst } from '../red-point-keys.ts';
import { RedPointSystem } from '../red-points.ts';
import { BaseVT } from './item-cell.ts';

/** Cell for one piece of equipment. */
export class VT_背包_装备 extends BaseVT {
  private readonly ui = parts(this, '通用/通用_icon_装备');

  override Init(equip: Equipment): void {
    this.tooltipText = String(equip.id);
    this.ui.text_level.text = `Lv.${equip.level}`;
    for (const mark of [this.ui.ctrl.isShowArm, this.ui.ctrl.arm]) mark.setPage(equip.isArm);
    setEquipmentStars(this, equip.star);
    this.icon = getIconUrlById(equip.id);
    this.title = getEquipQualityName(equip.id, equip.quality);
    this.ui.ctrl.rarity.setPage(equip.rarity);
    this.ui.ctrl.red.setPage(equip.isNew || RedPointSystem.isRed(RedPointConst.BAG_ITEM_LVLUP, equip.guidS) ? 1 : 0);
    this.setMultiSelect(false, equip);
  }
  /** With `several`, the player can choose several pieces, except those that a pet wears. */
  setMultiSelect(several: boolean, { isArm }: Equipment): void {
    this.ui.ctrl.select02.setPage(several);
    this.ui.ctrl.touch.setPage(several && isArm ? 1 : 0);
    this.touchable = !(several && isArm);
  }
  showSelected(): void {
    this.ui.ctrl.style.setPage('showSelected');
  }
  /** Does nothing: the name of this cell is always visible. */
  showName(): void {}
}
