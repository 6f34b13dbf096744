import { FUND_PRICE } from '@/config/queries/activities.ts';
import { ActBackType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { pay } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { ledger } from '../../rounds.ts';
import { giftsOf, giveAway } from './activities.ts';

const { Act_Back_Type_成长基金: FUND, Act_Back_Type_开服礼包: OPENING } = ActBackType;

/** Index of the entry that stands for the fund itself. It is in `taken` once the player has bought the fund; its own reward is never given. */
const ITSELF = 0;
const hasVip = (me: Character) => me.player.VipLevel >= (giftsOf(FUND)[ITSELF]?.Param1 ?? 0);
giveAway(FUND, {
  progress: (me) => me.player.Level,
  isReady: (me, { Idx, Condition }, { taken }) => Idx !== ITSELF && taken.includes(ITSELF) && hasVip(me) && me.player.Level >= Condition,
});
giveAway(OPENING, { progress: () => 0, ends: true });

export const handlers: Handlers = {
  C2S_BuyKivaInvestment(me) {
    const { taken } = ledger(me, FUND);
    if (taken.includes(ITSELF)) return ErrorCode.Err_AlreadySigned;
    if (!hasVip(me)) return ErrorCode.Err_Vip_Level;
    const paid = pay(me, [[ItemId.水晶, FUND_PRICE]]);
    if (paid === ErrorCode.Sucess) taken.push(ITSELF);
    return paid;
  },
};
