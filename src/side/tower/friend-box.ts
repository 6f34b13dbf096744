import type { FriendBaseInfo, SkyTowerBox } from '@proto';
import { data } from '@/data/index.ts';

export interface FriendBox {
  friend: FriendBaseInfo;
  box: SkyTowerBox;
}
/** The treasure boxes that the player can open for their friends. */
export function getFriendBoxes(): FriendBox[] {
  const { skyTowerData, friendData } = data();
  return (skyTowerData.skyTowerFriendInfo?.BoxList ?? []).flatMap(({ FriendId, BoxList }) => {
    const friend = friendData.getFriendInfoById(FriendId);
    return friend ? BoxList.map((box) => ({ friend, box })) : [];
  });
}
