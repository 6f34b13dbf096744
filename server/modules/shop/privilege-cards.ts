import { GetVip_extra_rewardTable } from '@/config/index.ts';
import { RechargeType } from '@/config/enums.ts';
import { getRechargeInfo } from '@/config/queries/wares.ts';
import { ActBackType } from '@/data/enums.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../../character/bag.ts';
import { cards } from '../../character/cards.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { sameDay } from '../../rounds.ts';
import { waiting } from '../activity/activities.ts';
import { sellers } from './orders.ts';
import { setNumber } from '../../character/variables.ts';

const DAY = 86_400;
const number = (me: Character, id: number) => me.state.numbers[id] ?? 0;
const { 月卡周卡时间戳: ENDS, 永久卡标识: LASTS, 月卡周卡上次领取时间: TIMED_AT, 永久卡上次领取时间: LASTING_AT } = PlayerVariableId;
const lastTaken: Record<number, number> = { [RechargeType.普通月卡]: TIMED_AT, [RechargeType.VP月卡]: LASTING_AT };
const isTaken = (me: Character, at: number) => number(me, at) > 0 && sameDay(number(me, at), me.world.second);

/** Sells two cards: one lasts for some days, which each purchase extends; the other is permanent and can be bought once. */
sellers.cards = {
  sell(me, { WaresId }) {
    const card = getRechargeInfo(WaresId)?.Recharge_type;
    if (card === RechargeType.VP月卡 && number(me, LASTS)) return ErrorCode.Err_Max_Time;
    return card === RechargeType.普通月卡 || card === RechargeType.VP月卡 ? [] : undefined;
  },
  sold(me, { WaresId }) {
    const { Recharge_type, Month_card_days } = getRechargeInfo(WaresId)!;
    if (Recharge_type === RechargeType.VP月卡) return setNumber(me, LASTS, 1);
    setNumber(me, ENDS, Math.max(me.world.second, number(me, ENDS)) + Month_card_days * DAY);
  },
};

waiting.set(ActBackType.Act_Back_Type_特权卡, (me) => cards(me).filter(({ Card_type }) => !isTaken(me, lastTaken[Card_type]!)).length);

export const handlers: Handlers = {
  C2S_CardRewardGet(me, { CardType }) {
    const card = cards(me).find((row) => row.Card_type === CardType), isFirst = !isTaken(me, TIMED_AT) && !isTaken(me, LASTING_AT);
    if (!card) return ErrorCode.Err_NoComplete;
    if (isTaken(me, lastTaken[CardType]!)) return ErrorCode.Err_AlreadySigned;
    setNumber(me, lastTaken[CardType]!, me.world.second);
    // The first card claimed on a day also brings the extra reward of the VIP level.
    const extra = isFirst && GetVip_extra_rewardTable().Get(me.player.VipLevel);
    const goods = [...card.Daily_item.map((item, i): Stack => [item, card.Daily_num[i]!]), ...(extra ? extra.Gift_item.map((item, i): Stack => [item, extra.Gift_num[i]!]) : [])];
    return { ItemList: give(me, goods) };
  },
};
