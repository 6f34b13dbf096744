import { S2C_PushGiftInfo, S2C_PushGiftList, S2C_PushGiftSend } from '@proto';
import { GetGift_pushTable, type Gift_pushConfig } from '@/config/index.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Commands } from '../../module.ts';
import { sellers } from './orders.ts';

const getOfferState = (me: Character) => me.getSaved('pushedOffers', () => ({ gifts: [] as S2C_PushGiftInfo[], made: [] as number[] }));

/** Removes the offers that have ended, notifies the player if there were any, and returns those still valid. */
function updateOffers(me: Character): S2C_PushGiftInfo[] {
  const my = getOfferState(me), valid = my.gifts.filter((gift) => gift.PushEffectTime > me.world.second);
  if (valid.length < my.gifts.length) me.push(S2C_PushGiftList.create({ GiftList: valid }));
  return (my.gifts = valid);
}
function scheduleEnd(me: Character, { PushEffectTime }: S2C_PushGiftInfo): void {
  me.world.after((PushEffectTime - me.world.second) * 1000, () => updateOffers(me));
}

export function load(me: Character): void {
  const gifts = updateOffers(me);
  me.push(S2C_PushGiftList.create({ GiftList: gifts }));
  for (const gift of gifts) scheduleEnd(me, gift);
}

function makeOffer(me: Character, config: Gift_pushConfig): void {
  const { gifts, made } = getOfferState(me);
  const gift = S2C_PushGiftInfo.create({
    PushId: config.Id,
    WaresId: config.Wares_id,
    PushParam: String(config.Push_param[0] ?? ''),
    ItemList: config.Gift_item.map((ItemId, i) => ({ ItemId, ItemNum: config.Gift_num[i] ?? 0 })),
    PushEffectTime: me.world.second + config.Effect_time,
  });
  made.push(config.Id);
  gifts.push(gift);
  me.push(gift);
  scheduleEnd(me, gift);
}
/** Each new day brings the next offer for the player's level. Each offer is made once. The review edition, which the app stores' reviewers see, has none. */
export function newDay(me: Character): void {
  if (me.world.state.review) return;
  const next = GetGift_pushTable().all().find((row) => !getOfferState(me).made.includes(row.Id) && me.player.Level >= (row.Push_param[0] ?? 0));
  if (next) makeOffer(me, next);
}

sellers.offers = {
  getGoods(me, { WaresId, PushGiftId, PushParam }) {
    if (!PushGiftId && !GetGift_pushTable().all().some((row) => row.Wares_id === WaresId)) return undefined;
    const offer = updateOffers(me).find((gift) => gift.PushId === PushGiftId && gift.WaresId === WaresId && gift.PushParam === PushParam);
    return offer ? offer.ItemList.map((i): Stack => [i.ItemId, i.ItemNum]) : ErrorCode.Err_Item_Not_For_Sell;
  },
  onSold(me, { PushGiftId }, RewardList) {
    const my = getOfferState(me);
    my.gifts = my.gifts.filter((gift) => gift.PushId !== PushGiftId);
    me.push(S2C_PushGiftSend.create({ PushId: PushGiftId, RewardList }));
  },
};

export const commands: Commands = {
  /** Makes the player a special offer: that of the given table row, or the first one that the player doesn't have at the moment. */
  offer(me, row = 0) {
    const { gifts } = getOfferState(me);
    const config = GetGift_pushTable().all().find((g) => (Number(row) ? g.Id === Number(row) : !gifts.some((held) => held.PushId === g.Id)));
    if (!config || gifts.some((held) => held.PushId === config.Id)) return;
    makeOffer(me, config);
  },
};
