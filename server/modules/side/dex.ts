/*
 * Sends the player's pet index and pays its rewards, both for single entries and for reaching a
 * number of entries in a generation. Everything is remembered in the lists of `getDexState`, which
 * are changed in place. Each handler records a reward as taken, sends the changed records to the
 * client, and only then gives the items.
 */
import { S2C_ItemCollectInfo } from '@proto';
import { GetKivadex_rewardTable, GetKivaron_RewardTable, type KivadexConfig } from '@/config/index.ts';
import { combineCost, type CostEntry } from '@/config/queries/costs.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack, toStacks } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { getCollectedEntries, getDexEntries, getDexState, PET_CATEGORY, createDexRecord, sendDexEntries } from '../../character/dex.ts';
import type { Handlers } from '../../module.ts';

/**
 * Matches ids and amounts by position. Without a reward row the result is empty, so such an entry
 * can be marked as paid without giving anything.
 */
const rewardOf = ({ Category, Sub_type }: KivadexConfig): CostEntry[] => {
  const row = GetKivaron_RewardTable().Get_category_sub_type(Category, Sub_type)?.[0];
  return row?.Rewarditemid.map((id, i) => ({ id, num: row.Rewarditemcount[i] ?? 0 })) ?? [];
};

/** Sends the pet index, with one record for each generation. */
export function load(me: Character): void {
  const { species } = getDexState(me);
  // Adds the species of the pets the player owns, each once. This has to happen before the records
  // are created below, or they would lack these species.
  for (const { ConfigId } of me.state.pets) if (!species.includes(ConfigId)) species.push(ConfigId);
  const generations = [...new Set(getDexEntries().map((row) => row.Sub_type))];
  me.push(S2C_ItemCollectInfo.create({ CollectList: generations.map((generation) => createDexRecord(me, generation, getCollectedEntries(me, generation))) }));
}

export const handlers: Handlers = {
  C2S_ItemCollect_NewClear(me, { ItemId, SubType, CategoryType, OnlyClearNew }) {
    if (CategoryType !== PET_CATEGORY) return ErrorCode.Err_Param;
    const { seen, paid } = getDexState(me), rows = getCollectedEntries(me, SubType).filter((row) => !ItemId || row.Item_id === ItemId);
    // With `OnlyClearNew`, nothing is owed: the entries are only marked as seen, and their rewards
    // can still be claimed later. An `ItemId` of 0 in the filter above selects the whole
    // generation.
    const owed = OnlyClearNew ? [] : rows.filter((row) => !paid.includes(row.Item_id));
    // Refuses a request that matches no collected entry, and a claim whose entries have all been
    // paid.
    if (!rows.length || !OnlyClearNew && !owed.length) return ErrorCode.Err_NoComplete;
    const looked = OnlyClearNew ? rows : owed;
    for (const { Item_id } of looked) if (!seen.includes(Item_id)) seen.push(Item_id);
    paid.push(...owed.map((row) => row.Item_id));
    sendDexEntries(me, SubType, looked);
    return { AwardList: give(me, toStacks(combineCost(owed.flatMap(rewardOf)))) };
  },

  C2S_ItemCollect_Reward(me, { CategoryType, SubType, Num }) {
    const row = GetKivadex_rewardTable().Get_category_sub_type_goal(CategoryType, SubType, Num)?.[0], { boxes } = getDexState(me);
    if (!row || getCollectedEntries(me, SubType).length < row.Goal) return ErrorCode.Err_NoComplete;
    if (boxes[SubType]?.includes(Num)) return ErrorCode.Err_Max_Time;
    // Remembers the goal for this generation, creating its list on first use, so that the check
    // above refuses a second claim.
    (boxes[SubType] ??= []).push(Num);
    sendDexEntries(me, SubType, []);
    return { AwardList: give(me, row.Rewarditemid.map((item, i): Stack => [item, row.Rewarditemcount[i] ?? 0])) };
  },
};
