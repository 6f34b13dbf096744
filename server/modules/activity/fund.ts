/*
 * Sells the growth fund for crystals and registers its gifts, which open by level, along with the
 * opening gifts. The purchase is remembered in the same `taken` list as the claimed gifts, so both
 * follow the fund's activity record.
 */
import { GROWTH_FUND_PRICE } from '@/config/queries/activities.ts';
import { ActBackType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { getActivityRecord } from '../../activity-rounds.ts';
import { pay } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { giftsOf, registerGifts } from './activities.ts';

const { Act_Back_Type_成长基金: FUND, Act_Back_Type_开服礼包: OPENING_GIFTS } = ActBackType;

/** Index of the entry that stands for the fund itself. It is in `taken` once the player has bought the fund; its own reward is never given. */
const FUND_INDEX = 0;
/**
 * The fund's own row holds the required VIP level in `Wares_id`. Without that row the comparison
 * is with NaN, so nobody qualifies.
 */
const hasVip = (me: Character) => me.player.VipLevel >= Number(giftsOf(FUND)[FUND_INDEX]?.Wares_id);
registerGifts(FUND, {
  progress: (me) => me.player.Level,
  isReady: (me, { Idx, Condition }, { taken }) => Idx !== FUND_INDEX && taken.includes(FUND_INDEX) && hasVip(me) && me.player.Level >= Condition,
});
registerGifts(OPENING_GIFTS, { progress: () => 0, endsWhenClaimed: true });

export const handlers: Handlers = {
  C2S_BuyKivaInvestment(me) {
    const { taken } = getActivityRecord(me, FUND);
    if (taken.includes(FUND_INDEX)) return ErrorCode.Err_AlreadySigned;
    if (!hasVip(me)) return ErrorCode.Err_Vip_Level;
    const paid = pay(me, [[ItemId.水晶, GROWTH_FUND_PRICE]]);
    // The fund counts as bought only once the payment has succeeded; otherwise the player can try
    // again.
    if (paid === ErrorCode.Sucess) taken.push(FUND_INDEX);
    return paid;
  },
};
