import { S2C_ItemCollectInfo } from '@proto';
import { GetKivadex_rewardTable, GetKivaron_RewardTable, type KivadexConfig } from '@/config/index.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { collected, entries, known, PETS, record, tellDex } from '../../character/dex.ts';
import type { Handlers } from '../../module.ts';

const rewardOf = ({ Category, Sub_type }: KivadexConfig): Stack[] => {
  const row = GetKivaron_RewardTable().Get_category_sub_type(Category, Sub_type)?.[0];
  return row?.Rewarditemid.map((item, i): Stack => [item, row.Rewarditemcount[i] ?? 0]) ?? [];
};
/** Combines stacks of the same item. */
function sum(stacks: readonly Stack[]): Stack[] {
  const counts = new Map<number, number>();
  for (const [item, count] of stacks) counts.set(item, (counts.get(item) ?? 0) + count);
  return [...counts];
}

/** Sends the pet index, with one record for each generation. */
export function load(me: Character): void {
  const { species } = known(me);
  for (const { ConfigId } of me.state.pets) if (!species.includes(ConfigId)) species.push(ConfigId);
  const generations = [...new Set(entries().map((row) => row.Sub_type))];
  me.push(S2C_ItemCollectInfo.create({ CollectList: generations.map((generation) => record(me, generation, collected(me, generation))) }));
}

export const handlers: Handlers = {
  C2S_ItemCollect_NewClear(me, { ItemId, SubType, CategoryType, OnlyClearNew }) {
    if (CategoryType !== PETS) return ErrorCode.Err_Param;
    const { seen, paid } = known(me), rows = collected(me, SubType).filter((row) => !ItemId || row.Item_id === ItemId);
    const owed = OnlyClearNew ? [] : rows.filter((row) => !paid.includes(row.Item_id));
    if (!rows.length || !OnlyClearNew && !owed.length) return ErrorCode.Err_NoComplete;
    const looked = OnlyClearNew ? rows : owed;
    for (const { Item_id } of looked) if (!seen.includes(Item_id)) seen.push(Item_id);
    paid.push(...owed.map((row) => row.Item_id));
    tellDex(me, SubType, looked);
    return { AwardList: give(me, sum(owed.flatMap(rewardOf))) };
  },

  C2S_ItemCollect_Reward(me, { CategoryType, SubType, Num }) {
    const row = GetKivadex_rewardTable().Get_category_sub_type_goal(CategoryType, SubType, Num)?.[0], { boxes } = known(me);
    if (!row || collected(me, SubType).length < row.Goal) return ErrorCode.Err_NoComplete;
    if (boxes[SubType]?.includes(Num)) return ErrorCode.Err_Max_Time;
    (boxes[SubType] ??= []).push(Num);
    tellDex(me, SubType, []);
    return { AwardList: give(me, row.Rewarditemid.map((item, i): Stack => [item, row.Rewarditemcount[i] ?? 0])) };
  },
};
