/*
 * Sells balls and bundles for gold, and exchanges balls and other items, within daily limits. The
 * three handlers take the same course: check the request, compare it with today's count, let
 * `trade` take the cost and give the items, and raise the count only when that has worked.
 * `getBallGoods` puts today's purchases into the goods it builds, so the display and the purchase
 * check use the same numbers.
 */
import { BackActCommItem, type Init, type RewardItem } from '@proto';
import { GetActivity_giftTable, GetBallMartTable } from '@/config/index.ts';
import { getItemExchangeInfo } from '@/config/queries/items.ts';
import { GetBallExchangeInfo, getExchangeCost, getExchangeLimit, MAX_PURCHASE_COUNT } from '@/config/queries/shop.ts';
import { ActBackType, MarketExchangeType } from '@/data/enums.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, pay, type Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { details } from '../activity/activities.ts';
import { clearPairs, setPair } from '../../character/variables.ts';
import { recordDeal } from './market.ts';

const EXCHANGED_VARIABLE = PlayerVariableId.兑换道具数量;

/** Today's counts. `swaps`: ball exchanges by table row; `balls`: purchases on the ball market, by `Idx` of the goods. */
const getDailyCounts = (me: Character) => me.getSaved('exchange', () => ({ swaps: {} as Record<number, number>, balls: {} as Record<number, number> }));

export function newDay(me: Character): void {
  // Ball counts are in the saved data, but item exchanges are counted in the player's variables,
  // so those need clearing separately.
  Object.assign(getDailyCounts(me), { swaps: {}, balls: {} });
  clearPairs(me, EXCHANGED_VARIABLE);
}

/** The ball market's goods, all for gold: a batch of each ball, and bundles. */
function getBallGoods(me: Character): BackActCommItem[] {
  // `Condition` is the daily limit, with 0 for none, and `Param1` the price of one whole batch or
  // bundle.
  const sell = (Idx: number, Items: Init<RewardItem>[], Condition: number, Param1: number) =>
    BackActCommItem.create({ Idx, Items, Condition, Progress: getDailyCounts(me).balls[Idx] ?? 0, Param1, Param2: `${ItemId.金币}|${Param1}` });
  // The table's price is for one ball: a batch of 10 at 300 each costs 3000. An empty list of
  // counts makes a batch of 1.
  const balls = GetBallMartTable().all().map(({ Id, BallId, BallRandomCount: [ItemNum = 1], SuggestPrice, MaxSKU }) => sell(Id, [{ ItemId: BallId, ItemNum }], MaxSKU, SuggestPrice * ItemNum));
  const bundles = GetActivity_giftTable().Get_type(ActBackType.Act_Back_Type_金币集市) ?? [];
  // Both kinds are found and counted by `Idx`, so the ids of the two tables must not overlap.
  return [...balls, ...bundles.map(({ Idx, Item, Num, Condition, Param1 }) => sell(Idx, Item.map((id, i) => ({ ItemId: id, ItemNum: Num[i]! })), Condition, Param1))];
}

details.set(ActBackType.Act_Back_Type_金币集市, (me) => {
  // Goods without a limit stay out of both sums: limits of 5 and 3 with one purchase give "8|1".
  const Items = getBallGoods(me), limited = Items.filter(({ Condition }) => Condition);
  const sum = (field: 'Condition' | 'Progress') => limited.reduce((total, goods) => total + goods[field], 0);
  return { Items, Param: `${sum('Condition')}|${sum('Progress')}` };
});

/** Takes the cost and gives the items. Returns the given items, or an error code. */
function trade(me: Character, cost: Stack, ...gain: Stack[]) {
  const paid = pay(me, [cost]);
  // An error code is a number and the given items are a list, which is how the callers tell them
  // apart.
  return paid === ErrorCode.Sucess ? give(me, gain) : paid;
}

export const handlers: Handlers = {
  C2S_ActBallShop_Buy(me, { BuyIdx, BuyNum }) {
    const goods = getBallGoods(me).find(({ Idx }) => Idx === BuyIdx);
    if (!goods || !(BuyNum > 0) || BuyNum > MAX_PURCHASE_COUNT) return ErrorCode.Err_Param;
    // With a limit of 5 and 3 bought today, 2 more pass and 3 are refused.
    if (goods.Condition && BuyNum > goods.Condition - goods.Progress) return ErrorCode.Err_Max_Time;
    const RewardList = trade(me, [ItemId.金币, goods.Param1 * BuyNum], ...goods.Items.map((item): Stack => [item.ItemId, item.ItemNum * BuyNum]));
    if (typeof RewardList === 'number') return RewardList;
    getDailyCounts(me).balls[BuyIdx] = goods.Progress + BuyNum;
    const [ball, ...others] = goods.Items;
    // Goods of several items have no price per ball, so they stay out of the history. A batch of
    // 10 for 3000 is recorded at 300.
    if (ball && !others.length) recordDeal(me, MarketExchangeType.Buy, ball.ItemId, ball.ItemNum * BuyNum, goods.Param1 / ball.ItemNum);
    return { RewardList };
  },
  C2S_BallSwitch(me, { ConsumeItemId, ConsumeItemNum, ExchangeItemId }) {
    const row = GetBallExchangeInfo(ConsumeItemId)?.find(({ ExchangeID }) => ExchangeID === ExchangeItemId);
    // The limit counts exchanges, not balls: at 5 balls each, 15 make 3 exchanges, while 12 make
    // 2.4 and are refused. Without a row the divisor is 1, and the next line returns the error.
    const times = ConsumeItemNum / (row?.ConsumedNum || 1);
    if (!row || !(times > 0) || !Number.isInteger(times)) return ErrorCode.Err_Param;
    const { swaps } = getDailyCounts(me);
    const today = (swaps[row.Id] ?? 0) + times;
    if (today > row.DailyLimited) return ErrorCode.Err_Max_Time;
    const given = trade(me, [ConsumeItemId, ConsumeItemNum], [ExchangeItemId, times * row.ExchangeNum]);
    if (typeof given === 'number') return given;
    swaps[row.Id] = today;
    return { Reward: given[0] };
  },
  C2S_ExchangeItem(me, { ItemId: item, ItemCount }) {
    const step = getItemExchangeInfo(item)?.[0]?.StepSize || 1;
    const cost = getExchangeCost(item, ItemCount);
    // Only whole steps are exchanged: with a step of 10, a count of 25 leaves 5 and is refused.
    if (!cost || !(ItemCount > 0) || ItemCount % step) return ErrorCode.Err_Param;
    const today = (me.state.pairs[EXCHANGED_VARIABLE]?.[item] ?? 0) + ItemCount;
    if (today > getExchangeLimit(item, me.player.VipLevel)) return ErrorCode.Err_Max_Time;
    const given = trade(me, [cost.id, cost.num], [item, ItemCount]);
    if (typeof given === 'number') return given;
    setPair(me, EXCHANGED_VARIABLE, item, today);
    return { Reward: given[0] };
  },
};
