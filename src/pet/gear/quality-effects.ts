/*
 * Lists the effect text of a piece for each quality, marks the quality it has now and scrolls to
 * it.
 */
import { EQUIPMENT_LIMITS, getEquipEffectText, getEquipmentInfo, getEquipQualityName } from '@/config/queries/pets/equipment.ts';
import type { Equipment } from '@/data/index.ts';
import { parts } from '@/platform/ui/index.ts';
import { Win } from '@/ui/index.ts';

/**
 * Qualities count from 1: a limit of 3 gives [1, 2, 3].
 */
const QUALITIES = Array.from({ length: EQUIPMENT_LIMITS.quality }, (_, i) => i + 1);

/** Lists the special effect of a piece for each quality. */
export class UI_背包_装备技能说明 extends Win('背包/背包_装备技能说明') {
  override onAwake(): void {
    super.onAwake();
    this.ui.list.setVirtual();
  }
  override onShow({ id, quality: own }: Equipment): void {
    const { list } = this.ui;
    list.fill(QUALITIES, (row, quality) => {
      const { txt_name, desc, ctrl } = parts(row);
      ctrl.button.setPage(quality === own ? 1 : 0);
      txt_name.text = getEquipQualityName(id, quality);
      desc.text = getEquipEffectText(id, quality) ?? getEquipmentInfo(id)?.Des ?? '';
    });
    // Rows count from 0, so quality 3 is in row 2. The list must be filled first.
    list.scrollToView(own - 1);
  }
}
