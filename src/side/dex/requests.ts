import { C2S_ItemCollect_NewClear, C2S_ItemCollect_Reward, S2C_ItemCollect_NewClear, S2C_ItemCollect_Reward } from '@proto';
import { data } from '@/data/index.ts';
import { PET_CATEGORY } from '@/data/side/kiva-dex-data.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { UIMgr } from '@/ui/index.ts';

const clear = (ItemId: number, SubType: number, OnlyClearNew: number, CategoryType = PET_CATEGORY) =>
  C2S_ItemCollect_NewClear.create({ ItemId, SubType, CategoryType, OnlyClearNew });

/** Marks a species as seen. Doesn't wait for a response, because not all servers send one. */
export function markSpeciesSeen(species: number, generation: number): void {
  const held = data().kivaDexData.getCollectPetInfo(species);
  if (held) held.IsNew = 0;
  ListenerMgr.inst.event(ListenerType.StateChange);
  NetMgr.getInstance().Send(clear(species, generation, 1));
}

/** Claims the reward of one species, or all rewards of the generation if `species` is 0. */
export function claimSpeciesReward(species: number, generation: number, category?: number): void {
  const getUnclaimed = () => data().kivaDexData.getCollectedPets(generation).filter(({ ItemId, IsGet }) => !IsGet && (!species || ItemId === species)), isOwed = getUnclaimed().length > 0;
  ask(data(), clear(species, generation, 0, category), S2C_ItemCollect_NewClear, ({ AwardList }) => {
    for (const held of getUnclaimed()) Object.assign(held, { IsGet: 1, IsNew: 0 });
    UIMgr.getInstance().showRewardItemsPopup(AwardList);
  }, {
    // Late responses to `markSpeciesSeen` bring no rewards.
    isAnswer: ({ AwardList }) => AwardList.length > 0 || !isOwed,
  });
}

export function claimCountReward(Num: number, SubType: number): void {
  ask(data(), C2S_ItemCollect_Reward.create({ CategoryType: PET_CATEGORY, SubType, Num }), S2C_ItemCollect_Reward, ({ AwardList }) => UIMgr.getInstance().showRewardItemsPopup(AwardList));
}
