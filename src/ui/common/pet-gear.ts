import { getIconUrlById } from '@/config/queries/icons.ts';
import { getRarityId } from '@/config/queries/items.ts';
import type { UIButton } from '@/platform/ui/index.ts';
import { turnEquipmentStars } from '../presenters/equipment.ts';
import { child, setVars, turn } from '../presenters/host.ts';

/** Shows an item in a pet's equipment slot. Item id 0 shows an empty slot. */
export function refreshMegaEquipBtn(button: UIButton, itemId: number, level = 0, star = 0): void {
  turn(button, 'arm', itemId ? 1 : 0);
  turn(button, 'lv', itemId && level > 0 ? 1 : 0);
  turn(button, 'rarity', itemId ? (getRarityId(itemId) ?? 0) : 0);
  turnEquipmentStars(button, itemId ? star : 0);
  if (!itemId) return;
  setVars(child(button, 'text_level'), { level });
  button.icon = getIconUrlById(itemId);
}
