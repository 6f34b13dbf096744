/*
 * Sells two privilege cards and hands out their daily rewards. All state lives in the player's
 * number variables: a purchase writes an end time or a flag, and a claim writes the current time.
 * `getPrivilegeCards` tells which cards the player holds, and a held card can be claimed as long
 * as its last claim doesn't fall on the current day.
 */
import { GetVip_extra_rewardTable } from '@/config/index.ts';
import { RechargeType } from '@/config/enums.ts';
import { getRechargeInfo } from '@/config/queries/wares.ts';
import { ActBackType } from '@/data/enums.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { isSameDay } from '../../activity-rounds.ts';
import { give, type Stack } from '../../character/bag.ts';
import { getPrivilegeCards } from '../../character/cards.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { claimableCounters } from '../activity/activities.ts';
import { sellers } from './orders.ts';
import { setNumber } from '../../character/variables.ts';

const DAY_SECONDS = 86_400;
const getNumber = (me: Character, id: number) => me.state.numbers[id] ?? 0;
const { 月卡周卡时间戳: TIMED_CARD_END, 永久卡标识: HAS_LASTING_CARD, 月卡周卡上次领取时间: TIMED_CARD_CLAIM, 永久卡上次领取时间: LASTING_CARD_CLAIM } = PlayerVariableId;
const claimTimeVariables: Record<number, number> = { [RechargeType.普通月卡]: TIMED_CARD_CLAIM, [RechargeType.VP月卡]: LASTING_CARD_CLAIM };
/**
 * A variable that was never set reads as 0 and means that nothing has been claimed, so 0 mustn't
 * be compared as if it were a time.
 */
const isClaimedToday = (me: Character, variable: number) => getNumber(me, variable) > 0 && isSameDay(getNumber(me, variable), me.world.second);

/** Sells two cards: one lasts for some days, which each purchase extends; the other is permanent and can be bought once. */
sellers.cards = {
  getGoods(me, { WaresId }) {
    const card = getRechargeInfo(WaresId)?.Recharge_type;
    if (card === RechargeType.VP月卡 && getNumber(me, HAS_LASTING_CARD)) return ErrorCode.Err_Max_Time;
    // An empty list accepts the order, since a card has no goods of its own; `undefined` leaves
    // the ware to the other sellers.
    return card === RechargeType.普通月卡 || card === RechargeType.VP月卡 ? [] : undefined;
  },
  onSold(me, { WaresId }) {
    const { Recharge_type, Month_card_days } = getRechargeInfo(WaresId)!;
    if (Recharge_type === RechargeType.VP月卡) return setNumber(me, HAS_LASTING_CARD, 1);
    // Counts from the later of now and the old end. A card with 5 days left that is extended by 30
    // ends in 35 days, while an expired one gets the full 30 from now.
    setNumber(me, TIMED_CARD_END, Math.max(me.world.second, getNumber(me, TIMED_CARD_END)) + Month_card_days * DAY_SECONDS);
  },
};

claimableCounters.set(ActBackType.Act_Back_Type_特权卡, (me) => getPrivilegeCards(me).filter(({ Card_type }) => !isClaimedToday(me, claimTimeVariables[Card_type]!)).length);

export const handlers: Handlers = {
  C2S_CardRewardGet(me, { CardType }) {
    // `isFirst` has to be worked out before the claim time is written below; afterwards it would
    // be false for every claim.
    const card = getPrivilegeCards(me).find((row) => row.Card_type === CardType), isFirst = !isClaimedToday(me, TIMED_CARD_CLAIM) && !isClaimedToday(me, LASTING_CARD_CLAIM);
    if (!card) return ErrorCode.Err_NoComplete;
    if (isClaimedToday(me, claimTimeVariables[CardType]!)) return ErrorCode.Err_AlreadySigned;
    setNumber(me, claimTimeVariables[CardType]!, me.world.second);
    // The first card claimed on a day also brings the extra reward of the VIP level.
    const extra = isFirst && GetVip_extra_rewardTable().Get(me.player.VipLevel);
    const goods = [...card.Daily_item.map((item, i): Stack => [item, card.Daily_num[i]!]), ...(extra ? extra.Gift_item.map((item, i): Stack => [item, extra.Gift_num[i]!]) : [])];
    return { ItemList: give(me, goods) };
  },
};
