import { Item, RewardItem, S2C_CommItem, S2C_ItemList, S2C_PlayerLevelUp, S2C_PlayerVipLevelUp } from '@proto';
import { GetItemTable, GetPetBagExtendTable, GetPlayerExpTable } from '@/config/index.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getLvInfoByExp } from '@/config/queries/player-level.ts';
import { getVipLevel } from '@/config/queries/vip.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Character } from './character.ts';
import { addPet, newPet } from './pets.ts';

/** Value of `Type` for currencies. They are sent separately from the items in the bag. */
const CURRENCY_TYPE = 7;
/** Largest amount of one item. */
const MAX_ITEM_COUNT = 2 ** 31 - 1;
export type Stack = readonly [item: number, count: number];
/** Converts rewards and costs from the table queries. */
export const toStacks = (entries: readonly CostEntry[]): Stack[] => entries.map(({ id, num }) => [id, num]);

const isCurrency = (id: number) => GetItemTable().Get(id)?.Type === CURRENCY_TYPE;

/** Whether a pet wears this item. Older saves contain "0" for items that no pet wears. */
export const isWorn = ({ UsePetId }: Item): boolean => !!UsePetId && UsePetId !== '0';

export const getCurrencies = (me: Character): Item[] => me.state.items.filter((i) => isCurrency(i.Id));
export const getBagItems = (me: Character): Item[] => me.state.items.filter((i) => !isCurrency(i.Id));

/** How many of an item the character has; of a species, how many pets. */
export function amount(me: Character, id: number): number {
  if (GetItemTable().Get(id)?.Classify === ItemClassify.PET) return me.state.pets.filter((p) => p.ConfigId === id).length;
  return me.state.items.reduce((sum, i) => (i.Id === id ? sum + i.Count : sum), 0);
}

/**
 * Sets the size of the bag for each kind of item. Players can buy room only for pets, in the steps of the table: if the table no longer contains
 * a saved size, they get the next larger one. All other kinds have the largest size.
 */
export function updateBagSizes({ state: { numbers } }: Character): void {
  const sizes = GetPetBagExtendTable().all().map((row) => row.Limited), most = sizes.at(-1)!;
  const forPets = PlayerVariableId.背包格数 + ItemClassify.PET, had = numbers[forPets] ?? 0;
  for (const kind of Object.values(ItemClassify)) numbers[PlayerVariableId.背包格数 + kind] = most;
  numbers[forPets] = sizes.find((size) => size >= had) ?? most;
}

/** Adds items, currencies, experience and pets, notifies the client, and returns the list for the response. */
export function give(me: Character, stacks: readonly Stack[]): RewardItem[] {
  const changed: Item[] = [];
  const known = stacks.filter(([id, count]) => GetItemTable().Get(id) && count > 0);
  for (const [id, count] of known) {
    const kind = GetItemTable().Get(id)!.Classify;
    if (kind === ItemClassify.PET) for (let i = 0; i < count; i++) addPet(me, newPet(me.world, id));
    else if (kind === ItemClassify.EQUIPMENT) for (let i = 0; i < count; i++) changed.push(Object.assign(add(me, id, 1, true), { Level: 1, Quality: 1 }));
    else changed.push(add(me, id, count, false));
  }
  pushItems(me, changed);
  if (known.some(([id]) => id === ItemId.角色经验)) updateLevel(me);
  if (known.some(([id]) => id === ItemId.VIP经验)) updateVipLevel(me);
  return known.map(([ItemId, ItemNum]) => RewardItem.create({ ItemId, ItemNum }));
}

/** Callbacks that count what players spend. */
export const spendingListeners: ((me: Character, item: number, count: number) => void)[] = [];

/** Takes the whole cost or nothing. Returns success, or the error code of the item that is missing. Pets and worn equipment are never taken. */
export function pay(me: Character, cost: readonly Stack[]): number {
  for (const [id] of cost) {
    const needed = cost.reduce((sum, [other, count]) => (other === id ? sum + count : sum), 0);
    if (getUnwornItems(me, id).reduce((sum, item) => sum + item.Count, 0) < needed) return getShortageCode(id);
  }
  const changed: Item[] = [];
  for (const [id, count] of cost) changed.push(...take(me, id, count));
  pushItems(me, changed);
  for (const count of spendingListeners) for (const [item, spent] of cost) count(me, item, spent);
  return ErrorCode.Sucess;
}

const getUnwornItems = (me: Character, id: number): Item[] => me.state.items.filter((i) => i.Id === id && !isWorn(i));

/** Returns the error code for a missing item. Only items with ids below 100 have a code of their own. */
export const getShortageCode = (id: number): number => (id < 100 ? -100 - id : -201);

export function itemOf(me: Character, guid: string): Item | undefined {
  return me.state.items.find((i) => i.Guid === guid);
}

/** Sends changed items to the client and removes those with a count of 0 from the bag. */
export function pushItems(me: Character, changed: readonly Item[]): void {
  const items = changed.filter((i) => !isCurrency(i.Id));
  if (items.length) me.push(S2C_ItemList.create({ BagItemList: items }));
  for (const i of changed) if (isCurrency(i.Id)) me.push(S2C_CommItem.create({ Id: i.Id, Num: i.Count }));
  me.state.items = me.state.items.filter((i) => i.Count > 0 || isCurrency(i.Id));
}

function add(me: Character, id: number, count: number, alone: boolean): Item {
  const stack = alone ? undefined : getUnwornItems(me, id)[0];
  if (stack) {
    stack.Count = Math.min(stack.Count + count, MAX_ITEM_COUNT);
    return stack;
  }
  const item = Item.create({ Id: id, Guid: isCurrency(id) ? String(id) : me.world.newId(), Count: count, IsNew: 1 });
  me.state.items.push(item);
  return item;
}

function take(me: Character, id: number, count: number): Item[] {
  const touched: Item[] = [];
  for (const item of getUnwornItems(me, id)) {
    if (count <= 0) break;
    const taken = Math.min(item.Count, count);
    item.Count -= taken;
    count -= taken;
    touched.push(item);
  }
  return touched;
}

/** Raises the player's level to match their experience and gives the reward of each new level. */
function updateLevel(me: Character): void {
  const { player } = me;
  player.PlayerExp = amount(me, ItemId.角色经验);
  const reached = getLvInfoByExp(player.PlayerExp)?.Lv ?? player.Level;
  if (reached <= player.Level) return;
  const rewards = GetPlayerExpTable().all().filter((r) => r.Lv > player.Level && r.Lv <= reached).flatMap((r) => r.LevelupRewardID.map((id, i): Stack => [id, r.ItemCount[i] ?? 0]));
  player.Level = reached;
  give(me, rewards);
  me.push(S2C_PlayerLevelUp.create({ NewLevel: reached }));
}

function updateVipLevel(me: Character): void {
  const { player } = me;
  player.VipExp = amount(me, ItemId.VIP经验);
  const reached = getVipLevel(player.VipExp);
  if (reached <= player.VipLevel) return;
  player.VipLevel = reached;
  me.push(S2C_PlayerVipLevelUp.create({ NewVipLevel: reached }));
}
