import type { FriendBaseInfo, FriendSkyTowerBox, SkyTowerBox } from '@proto';
import { data } from '@/data/index.ts';

export class SkyTowerFriendBox {
  constructor(readonly friendInfo: FriendBaseInfo, readonly box: SkyTowerBox) {}

  static createBoxsFrom({ FriendId, BoxList }: FriendSkyTowerBox): SkyTowerFriendBox[] | undefined {
    const friend = data().friendData.friends.find(({ PlayerId }) => PlayerId === FriendId);
    if (!friend) return void console.warn('构造好友的天空之塔的宝箱没有找到好友的baseInfo');
    return BoxList.map((box) => new SkyTowerFriendBox(friend, box));
  }
}
