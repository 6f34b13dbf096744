import type { ItemCollectInfo, S2C_ItemCollectInfo } from '@proto';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';

/** The pet index: what the player has collected, by category and sub-type. */
export class KivaDexData {
  CollectList: ItemCollectInfo[] | null = null;

  updateCollectList({ IsUpdate, CollectList }: S2C_ItemCollectInfo): void {
    if (IsUpdate) for (const record of CollectList) this.merge(record);
    else this.CollectList = CollectList;
    ListenerMgr.inst.event(GameEventType.Category_update);
  }

  private merge(record: ItemCollectInfo): void {
    if (!this.CollectList) console.error('没有获取到图鉴的信息');
    const list = (this.CollectList ??= []);
    const held = list.find((r) => r.CategoryType === record.CategoryType && r.SubType === record.SubType);
    if (!held) return void list.push(record);
    for (const item of record.CollectItemList) {
      const at = held.CollectItemList.findIndex((i) => i.ItemId === item.ItemId);
      if (at >= 0) held.CollectItemList[at] = item;
      else held.CollectItemList.push(item);
    }
    held.CollectRewardGet = record.CollectRewardGet;
  }
}
