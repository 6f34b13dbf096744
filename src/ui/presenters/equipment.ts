import { getEquipEffectText, getEquipBonuses, getEquipStatTexts } from '@/config/queries/pets/equipment.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { UiConst } from '@/config/UiConst.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import type { UIComponent, UIList } from '@/platform/ui/index.ts';
import { getChildList, setPage, setChildText } from './children.ts';

export function initEquipmentVT(cell: UIComponent, rarity: number, stars: number, level: number, itemId: number): void {
  setEquipmentStars(cell, stars);
  setPage(cell, 'rarity', rarity);
  // Set on the cell and not on its child: buttons remember their picture and would restore the old one.
  cell.icon = getIconUrlById(itemId);
  setChildText(cell, 'text_level', `Lv.${level}`);
}

/** Gold stars for the first tier, purple ones for the second. */
export function setEquipmentStars(cell: UIComponent, stars: number): void {
  const isSecondTier = stars > UiConst.PET_START_MAX;
  setPage(cell, 'starType', isSecondTier ? 1 : 0);
  setPage(cell, 'star', isSecondTier ? stars - UiConst.PET_START_MAX : stars);
}

/** Lists what a piece of equipment adds to each stat, and beside it the total with its quality. If `totalOnly` is set, only the total is shown. */
export function showEquipLines(list: UIList | null, equipment: number, level: number, quality: number, totalOnly = false): void {
  const gains = getEquipBonuses(equipment, level, quality);
  list?.fill(getEquipStatTexts(equipment, level, totalOnly ? quality : undefined), (line, text, i) => {
    setChildText(line, 'title', text);
    setChildText(line, 'gain', totalOnly ? '' : `共+${gains[i] ?? 0}`);
  });
}

/** Shows what a piece of equipment does at a level and a quality. */
export function initEquipmentInfo(com: UIComponent, equipment: number, level: number, quality: number): void {
  showEquipLines(getChildList(com, 'list'), equipment, level, quality);
  setChildText(com, 'text_desc', getEquipEffectText(equipment, quality) ?? ConfigHelper.getClientTip('无特殊效果'));
}
