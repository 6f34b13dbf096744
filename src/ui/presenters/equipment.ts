import { getEquipmentInfo } from '@/config/queries/equipment.ts';
import { fillSlots } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { UiConst } from '@/config/UiConst.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import type { UIComponent } from '@/platform/ui/index.ts';
import { child, fillRows, listIn, turn, write } from './host.ts';

export function initEquipmentVT(cell: UIComponent, rarity: number, stars: number, level: number, itemId: number): void {
  turnEquipmentStars(cell, stars);
  turn(cell, 'rarity', rarity);
  const icon = child(cell, 'icon');
  if (icon) icon.icon = getIconUrlById(itemId);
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
  const row = getEquipmentInfo(equipment);
  const values = row?.[`N_lv${level || 1}`] ?? [];
  const lines = (row?.N_des ?? []).map((text, i) => fillSlots(text, (values[i] ?? 0) / 1000));
  fillRows(listIn(com, 'list'), lines, (line, text) => write(line, 'title', text));
  const special = row?.[`S_lv${quality}`]?.[0];
  write(com, 'text_desc', special === undefined ? ConfigHelper.getClientTip('无特殊效果') : fillSlots(row?.S_des[0] ?? '', `${special / 10}%`));
}
