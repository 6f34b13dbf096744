/*
 * Handles two kinds of gifts from one table: those claimed once when an amount is reached, and
 * packs sold for money. Both count what a player took by row id, and `show` turns rows into what
 * the client displays. A claim checks, counts and gives in one go. A sale takes two steps: `sell`
 * checks the order and names the goods, and `sold` counts it afterwards.
 */
import { BackActCommItem, S2C_BackActCommGetAward } from '@proto';
import { type Activity_giftConfig, GetActivity_giftTable } from '@/config/index.ts';
import { creatRewardItem } from '@/config/queries/items.ts';
import { ActBackType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../bag.ts';
import type { Character } from '../character.ts';
import { awards, details, isRed, setRedPoint } from './activities.ts';
import { paidInAll, sellers } from './orders.ts';

type Gift = Activity_giftConfig;
const { Act_Back_Type_首充, Act_Back_Type_会员礼包, Act_Back_Type_自选礼包, Act_Back_Type_直购礼包 } = ActBackType;
/** `Condition` of a pack whose limit holds for a day. */
const DAILY = 1;

/** Gifts taken and packs bought, by row; those of today by themselves. */
const mine = (me: Character) => me.part('paidGifts', () => ({ counts: {} as Record<number, number>, today: {} as Record<number, number> }));
export function newDay(me: Character): void {
  mine(me).today = {};
}

/**
 * The type matters too: in a pack that the player fills, a Condition of 1 is a limit of one
 * purchase in all, not a daily one.
 */
const isDaily = ({ Type, Condition }: Gift) => Type === Act_Back_Type_直购礼包 && Condition === DAILY;
const countsOf = (me: Character, gift: Gift) => mine(me)[isDaily(gift) ? 'today' : 'counts'];
const countOf = (me: Character, gift: Gift) => countsOf(me, gift)[gift.Id] ?? 0;
const add = (me: Character, gift: Gift) => (countsOf(me, gift)[gift.Id] = countOf(me, gift) + 1);
/**
 * Item and Num are parallel lists, so each id needs a count at the same index.
 */
const goodsOf = ({ Item, Num }: Gift) => Item.map((id, i): Stack => [id, Num[i]!]);
const giftsOf = (type: number) => GetActivity_giftTable().Get_type(type) ?? [];
/**
 * `more` comes last, so its fields win over those taken from the row.
 */
const show = (gift: Gift, Progress: number, more: Partial<BackActCommItem> = {}) =>
  BackActCommItem.create({ Idx: gift.Idx, Condition: gift.Condition, Param1: gift.Param1, Param2: gift.Wares_id, Progress, Items: goodsOf(gift).map(([id, count]) => creatRewardItem(id, count)), ...more });

/** Given once, to who has come so far. */
const reached: [type: number, how: (me: Character) => number][] = [
  [Act_Back_Type_首充, paidInAll],
  [Act_Back_Type_会员礼包, (me) => me.player.VipLevel],
];
for (const [type, how] of reached) {
  details.set(type, (me) => ({ Items: giftsOf(type).map((gift) => show(gift, how(me), { Isget: countOf(me, gift) })) }));
  awards.set(type, (me, idx) => {
    const gift = giftsOf(type).find(({ Idx }) => Idx === idx);
    if (!gift) return ErrorCode.Err_Param;
    if (countOf(me, gift)) return ErrorCode.Err_AlreadySigned;
    if (how(me) < gift.Condition) return ErrorCode.Err_NoComplete;
    // Counted before `load`, so that the dot goes out if no other gift of this type waits.
    add(me, gift);
    load(me);
    return give(me, goodsOf(gift));
  });
}

/** The dots of those that wait. */
export function load(me: Character): void {
  for (const [type, how] of reached) {
    const waits = giftsOf(type).some((gift) => !countOf(me, gift) && how(me) >= gift.Condition);
    // Touches the dot only when its state differs from what it should be.
    if (waits !== isRed(me, type)) setRedPoint(me, type, waits ? 1 : 0);
  }
}
export const paid = load;

/** Sold for money: those that come as they are, and those that the player fills. */
const limitOf = ({ Type, Param1, Condition }: Gift) => (Type === Act_Back_Type_自选礼包 ? Condition : Param1);
const packOf = (ware: string) => GetActivity_giftTable().Get_wares_id(ware)?.[0];
for (const type of [Act_Back_Type_自选礼包, Act_Back_Type_直购礼包]) details.set(type, (me) => ({ Items: giftsOf(type).map((gift) => show(gift, countOf(me, gift))) }));

sellers.packs = {
  sell(me, { WaresId, SelectPkgIdx }) {
    const pack = packOf(WaresId);
    if (!pack) return undefined;
    // A limit of 0 means that the pack can be bought without end.
    if (limitOf(pack) && countOf(me, pack) >= limitOf(pack)) return ErrorCode.Err_Max_Time;
    const all = goodsOf(pack);
    if (pack.Type !== Act_Back_Type_自选礼包) return all;
    // Drops repeated picks and indexes outside the pack.
    const picked = [...new Set(SelectPkgIdx)].flatMap((at) => (all[at] ? [all[at]] : []));
    // Both lengths must match. With Param1 = 2, picks 0,0 leave one item and fail; 0,1,99 leave
    // two in a pack of five, but fail because three were sent.
    return picked.length === pack.Param1 && SelectPkgIdx.length === pack.Param1 ? picked : ErrorCode.Err_Param;
  },
  sold(me, { WaresId }, Items) {
    const pack = packOf(WaresId);
    // Counted here and not in `sell`, so an order that goes no further uses up none of the limit.
    if (pack) add(me, pack);
    me.push(S2C_BackActCommGetAward.create({ Code: ErrorCode.Sucess, ActType: pack?.Type, Items }));
  },
};
