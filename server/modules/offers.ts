/*
 * Keeps the draws at each gacha machine and the open special offers in the player's 'offers' part.
 * `load` sends both to the client, after dropping offers that have run out. An offer enters the
 * list through the `offer` command, and leaves it by running out or through `deliver`, which gives
 * its items.
 */
import { S2C_LotteryInfo, S2C_PushGiftInfo, S2C_PushGiftList, S2C_PushGiftSend } from '@proto';
import { GetGetgashaponTable, GetGift_pushTable } from '@/config/index.ts';
import { give, type Stack } from '../bag.ts';
import type { Character } from '../character.ts';
import type { Commands } from '../module.ts';

const DAY = 86_400;

interface Mine {
  gifts: S2C_PushGiftInfo[];
  /** Draws of the day and the last free draw, by gacha machine. */
  draws: Record<number, { count: number; free: number }>;
}
const mine = (me: Character) => me.part('offers', (): Mine => ({ gifts: [], draws: {} }));

const drawsOf = (me: Character, machine: number) => (mine(me).draws[machine] ??= { count: 0, free: 0 });

export function load(me: Character): void {
  const machines = new Set(GetGetgashaponTable().all().map((row) => row.Type));
  // FreeTime lies one day after the last free draw: a draw at second 1,000,000 is sent as
  // 1,086,400.
  me.push(S2C_LotteryInfo.create({ Infos: [...machines].map((Type) => ({ Type, Count: drawsOf(me, Type).count, FreeTime: drawsOf(me, Type).free + DAY })) }));
  const my = mine(me);
  my.gifts = my.gifts.filter((gift) => gift.PushEffectTime > me.world.second);
  me.push(S2C_PushGiftList.create({ GiftList: my.gifts }));
}

export function newDay(me: Character): void {
  // `free` stays, because the wait for the next free draw runs on across the change of day.
  for (const draws of Object.values(mine(me).draws)) draws.count = 0;
}

/** The offer was paid for. */
export function deliver(me: Character, pushId: number): void {
  const my = mine(me);
  const gift = my.gifts.find((g) => g.PushId === pushId);
  if (!gift) return;
  // The offer leaves the list before its items are given, so a second call with the same id finds
  // nothing and gives nothing.
  my.gifts = my.gifts.filter((g) => g !== gift);
  me.push(S2C_PushGiftSend.create({ PushId: pushId, RewardList: give(me, gift.ItemList.map((i): Stack => [i.ItemId, i.ItemNum])) }));
}

export const commands: Commands = {
  /** Makes the player a special offer: the first one that he hasn't got, or that of the given row. */
  offer(me, row = 0) {
    const { gifts } = mine(me);
    // Row 0, or text that isn't a number, picks the first offer not yet held.
    const config = GetGift_pushTable().all().find((g) => (Number(row) ? g.Id === Number(row) : !gifts.some((held) => held.PushId === g.Id)));
    if (!config || gifts.some((held) => held.PushId === config.Id)) return;
    const gift = S2C_PushGiftInfo.create({
      PushId: config.Id,
      WaresId: config.Wares_id,
      PushParam: String(config.Push_param[0] ?? ''),
      ItemList: config.Gift_item.map((ItemId, i) => ({ ItemId, ItemNum: config.Gift_num[i] ?? 0 })),
      PushEffectTime: me.world.second + config.Effect_time,
    });
    gifts.push(gift);
    me.push(gift);
  },
  deliverOffer: (me, pushId) => deliver(me, Number(pushId)),
};
