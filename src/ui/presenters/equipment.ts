import { getEquipEffect, getEquipGains, getEquipLines } from '@/config/queries/pets/equipment.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { UiConst } from '@/config/UiConst.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import type { UIComponent, UIList } from '@/platform/ui/index.ts';
import { fillRows, listIn, turn, write } from './host.ts';

export function initEquipmentVT(cell: UIComponent, rarity: number, stars: number, level: number, itemId: number): void {
  turnEquipmentStars(cell, stars);
  turn(cell, 'rarity', rarity);
  // Set on the cell and not on its child: buttons remember their picture and would restore the old one.
  cell.icon = getIconUrlById(itemId);
  write(cell, 'text_level', `Lv.${level}`);
}

/** Gold stars for the first tier, purple ones for the second. */
export function turnEquipmentStars(cell: UIComponent, stars: number): void {
  const isSecondTier = stars > UiConst.PET_START_MAX;
  turn(cell, 'starType', isSecondTier ? 1 : 0);
  turn(cell, 'star', isSecondTier ? stars - UiConst.PET_START_MAX : stars);
}

/** Lists what a piece of equipment adds to each stat, and beside it the total with its quality. With `inAll` only the total is shown. */
export function showEquipLines(list: UIList | null, equipment: number, level: number, quality: number, inAll = false): void {
  const gains = getEquipGains(equipment, level, quality);
  fillRows(list, getEquipLines(equipment, level, inAll ? quality : undefined), (line, text, i) => {
    write(line, 'title', text);
    write(line, 'gain', inAll ? '' : `共+${gains[i] ?? 0}`);
  });
}

/** What a piece of equipment does at a level and a quality. */
export function initEquipmentInfo(com: UIComponent, equipment: number, level: number, quality: number): void {
  showEquipLines(listIn(com, 'list'), equipment, level, quality);
  write(com, 'text_desc', getEquipEffect(equipment, quality) ?? ConfigHelper.getClientTip('无特殊效果'));
}
