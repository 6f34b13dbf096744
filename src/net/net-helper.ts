import { type FriendBaseInfo, type Player, RewardItem, SimplePlayerInfo } from '@proto';

/** Conversions between records of the schema. */
export class NetHelper {
  /** Adds up the amounts of each item. Returns a new list, in the order in which the items first appear. */
  static mergeRewardItems(items: readonly RewardItem[]): RewardItem[] {
    const merged: RewardItem[] = [];
    for (const item of items) {
      const same = merged.find((m) => m.ItemId === item.ItemId);
      if (same) same.ItemNum += item.ItemNum;
      else merged.push(RewardItem.create({ ItemId: item.ItemId, ItemNum: item.ItemNum }));
    }
    return merged;
  }

  static IPlayerToSimplePlayerInfo(p: Player): SimplePlayerInfo {
    const { Sex, Icon, HeadBorderId, NameBorderId, Address, Level, VipLevel, Camp, DefaultLand } = p;
    return SimplePlayerInfo.create({ PlayerId: p.Id, PlayerName: p.Name, Sex, Icon, HeadBorderId, NameBorderId, Address, Level, VipLevel, Camp, DefaultLand });
  }

  static IFriendBaseInfoToSimplePlayerInfo(f: FriendBaseInfo): SimplePlayerInfo {
    const { PlayerId, PlayerName, PlayerSex: Sex, PlayerIcon: Icon, HeadBorderId, NameBorderId, PlayerAddress: Address, PlayerLevel: Level, VipLevel, Camp } = f;
    return SimplePlayerInfo.create({ PlayerId, PlayerName, Sex, Icon, HeadBorderId, NameBorderId, Address, Level, VipLevel, Camp });
  }
}
