import { getEquipEffect, getEquipLines } from '@/config/queries/pets/equipment.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { UiConst } from '@/config/UiConst.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import type { UIComponent } from '@/platform/ui/index.ts';
import { fillRows, listIn, turn, write } from './host.ts';

export function initEquipmentVT(cell: UIComponent, rarity: number, stars: number, level: number, itemId: number): void {
  turnEquipmentStars(cell, stars);
  turn(cell, 'rarity', rarity);
  // Buttons remember their picture and would take back one that is set on the child alone.
  cell.icon = getIconUrlById(itemId);
  write(cell, 'text_level', `Lv.${level}`);
}

/** Gold stars for the first tier, purple ones for the second. */
export function turnEquipmentStars(cell: UIComponent, stars: number): void {
  const isSecondTier = stars > UiConst.PET_START_MAX;
  turn(cell, 'starType', isSecondTier ? 1 : 0);
  turn(cell, 'star', isSecondTier ? stars - UiConst.PET_START_MAX : stars);
}

/** What a piece of equipment does at a level and a quality. */
export function initEquipmentInfo(com: UIComponent, equipment: number, level: number, quality: number): void {
  fillRows(listIn(com, 'list'), getEquipLines(equipment, level), (line, text) => write(line, 'title', text));
  write(com, 'text_desc', getEquipEffect(equipment, quality) ?? ConfigHelper.getClientTip('无特殊效果'));
}
