/*
 * Decides whether the red dot for treasure boxes is shown, and requests the data for that
 * decision. `hasReadyBox` reads just what is already loaded, so it stays false until an answer to
 * `fetchBoxes` has arrived.
 */
import type { SkyTowerBox } from '@proto';
import { getTowerSetting } from '@/config/queries/modes/modes.ts';
import { data } from '@/data/index.ts';
import { isFeatureUnlocked } from '@/data/arena/pvp-data.ts';
import { ItemId } from '@/framework/ids.ts';
import { silentOptions } from '@/net/ask.ts';
import { getFriendBoxes } from './friend-box.ts';

/**
 * `limit` names a tower setting. A box counts if it is still closed and has no update time set.
 */
const canOpen = (limit: string, opened: number, boxes: readonly SkyTowerBox[]) => getTowerSetting(limit) > opened && boxes.some((box) => !box.IsOpen && !box.BoxNextUpdateTime);

/** Whether the player can open a treasure box now: one of their own or of a friend. */
export function hasReadyBox(): boolean {
  const { skyTowerData: { skyTowerBoxInfo: own }, bagData } = data();
  // Without a key there is no dot, even if a box could be opened for crystals.
  if (!own || bagData.getItemAmount(ItemId.爬塔秘宝钥匙) <= 0) return false;
  return canOpen('openSelfieBoxTimes', own.OpenSelfBoxTimes, own.BoxList) || canOpen('openFriendBoxTimes', own.OpenFriendBoxTimes, getFriendBoxes().map(({ box }) => box));
}
export function fetchBoxes(): void {
  if (!isFeatureUnlocked('btn_tower')) return;
  data().skyTowerData.getSkyTowerBoxData(undefined, silentOptions);
  data().skyTowerData.getSkyTowerFriendBoxData(undefined, silentOptions);
}
