import { GetJsonInfo } from '@/config/GetJsonInfo.ts';
import { UiConst } from '@/config/UiConst.ts';
import type { UIButton, UIText } from '@/platform/ui/index.ts';

/** The slot of a pet's equipment; item 0 is an empty one. */
export function refreshMegaEquipBtn(button: UIButton, itemId: number, level = 0, star = 0): void {
  const turn = (controller: string, page: number) => button.getController(controller)?.setSelectedIndex(page);
  const isSecondTier = star > UiConst.PET_START_MAX;
  turn('starType', isSecondTier ? 1 : 0);
  if (!itemId) {
    for (const name of ['arm', 'star', 'lv', 'rarity']) turn(name, 0);
    return;
  }
  turn('arm', 1);
  turn('star', isSecondTier ? star - UiConst.PET_START_MAX : star);
  turn('lv', level > 0 ? 1 : 0);
  turn('rarity', GetJsonInfo.getRarityId(itemId) ?? 0);
  (button.getChild('text_level') as UIText | null)?.setVar('level', level).flushVars();
  button.icon = GetJsonInfo.getIconUrlById(itemId);
}
