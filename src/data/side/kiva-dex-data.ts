import type { ItemCollect, ItemCollectInfo, S2C_ItemCollectInfo } from '@proto';
import { GetKivadex_rewardTable, GetKivadexTable, type KivadexConfig } from '@/config/tables/index.ts';

/** The category of pets, the only one that is shown. */
export const PET_CATEGORY = 1;
export const DexBoxState = { locked: 0, claimable: 1, claimed: 2 } as const;

/** The pet index: what the player has collected, by category and sub-type. */
export class KivaDexData {
  CollectList: ItemCollectInfo[] | null = null;
  /** The generation that the window shows. */
  subType = 1;

  updateCollectList({ IsUpdate, CollectList }: S2C_ItemCollectInfo): void {
    if (IsUpdate) for (const record of CollectList) this.merge(record);
    else this.CollectList = CollectList;
  }

  /** Rows of all species of a generation. */
  getCategoryBaseInfo(subType: number): readonly KivadexConfig[] {
    return GetKivadexTable().Get_category_sub_type(PET_CATEGORY, subType) ?? [];
  }
  getMyCategoryInfo(subType: number): ItemCollectInfo | undefined {
    return this.CollectList?.find((record) => record.CategoryType === PET_CATEGORY && record.SubType === subType);
  }
  getCollectedPets(subType: number): readonly ItemCollect[] {
    return this.getMyCategoryInfo(subType)?.CollectItemList ?? [];
  }
  getCollectPetInfo(species: number): ItemCollect | undefined {
    for (const { CategoryType, CollectItemList } of this.CollectList ?? []) {
      const found = CategoryType === PET_CATEGORY && CollectItemList.find(({ ItemId }) => ItemId === species);
      if (found) return found;
    }
    return undefined;
  }
  /** Share of all species that the player has collected, from 0 to 1; undefined until the server has sent the index. */
  get collectedRatio(): number | undefined {
    const all = GetKivadexTable().all().filter(({ Category }) => Category === PET_CATEGORY);
    return this.CollectList && all.length ? all.filter(({ Item_id }) => this.getCollectPetInfo(Item_id)).length / all.length : undefined;
  }
  getNewKivadexNum(): number {
    return (this.CollectList ?? []).reduce((sum, record) => sum + record.CollectItemList.filter(({ IsNew }) => IsNew).length, 0);
  }

  getCollectRewardData(subType: number) {
    return GetKivadex_rewardTable().Get_category_sub_type(PET_CATEGORY, subType) ?? [];
  }
  /** States (`DexBoxState`) of the rewards for collecting a number of species. */
  getBoxStates(subType: number): number[] {
    const count = this.getCollectedPets(subType).length, claimed = this.getMyCategoryInfo(subType)?.CollectRewardGet ?? [];
    return this.getCollectRewardData(subType).map(({ Goal }) => (claimed.some(({ Num }) => Num === Goal) ? DexBoxState.claimed : count >= Goal ? DexBoxState.claimable : DexBoxState.locked));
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
