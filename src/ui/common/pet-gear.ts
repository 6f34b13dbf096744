/*
 * Draws a pet's equipment button from an item id, level and star count, treating level 0 as no
 * level to show.
 */
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getRarityId } from '@/config/queries/items.ts';
import type { UIButton } from '@/platform/ui/index.ts';
import { setEquipmentStars } from '../presenters/equipment.ts';
import { child, setVars, setPage } from '../presenters/children.ts';

/** Shows an item in a pet's equipment slot. Item id 0 shows an empty slot. */
export function refreshMegaEquipBtn(button: UIButton, itemId: number, level = 0, star = 0): void {
  setPage(button, 'arm', itemId ? 1 : 0);
  setPage(button, 'lv', itemId && level > 0 ? 1 : 0);
  setPage(button, 'rarity', itemId ? (getRarityId(itemId) ?? 0) : 0);
  setEquipmentStars(button, itemId ? star : 0);
  // An empty slot keeps its earlier icon and level text; the pages set above mark it as empty.
  if (!itemId) return;
  setVars(child(button, 'text_level'), { level });
  button.icon = getIconUrlById(itemId);
}
