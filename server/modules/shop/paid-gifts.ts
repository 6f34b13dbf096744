/*
 * Puts the packs of the activity gift table on sale as wares and counts how many of each a player
 * has bought. An order first goes through `getGoods`, which checks the limit and fixes the
 * contents; the count grows later, in `onSold`, when the order has been paid and delivered. The
 * same counts feed the progress that the activity pages show. The two types passed to
 * `registerGifts` aren't counted here: their progress is the money spent and the VIP level.
 */
import { S2C_BackActCommGetAward } from '@proto';
import { type Activity_giftConfig, GetActivity_giftTable } from '@/config/index.ts';
import { DAILY_PACK_CONDITION } from '@/config/queries/activities.ts';
import { ActBackType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Character } from '../../character/character.ts';
import { details, registerGifts, goodsOf, toGiftEntry } from '../activity/activities.ts';
import { getTotalSpent, sellers } from './orders.ts';

type Gift = Activity_giftConfig;
const { Act_Back_Type_首充, Act_Back_Type_会员礼包, Act_Back_Type_自选礼包, Act_Back_Type_直购礼包, Act_Back_Type_一元购 } = ActBackType;

/** Key: table row. Packs bought: `today` for those with a daily limit, `counts` for all others. */
const getPurchaseCounts = (me: Character) => me.getSaved('paidGifts', () => ({ counts: {} as Record<number, number>, today: {} as Record<number, number> }));
export function newDay(me: Character): void {
  getPurchaseCounts(me).today = {};
}

const isDaily = ({ Type, Condition }: Gift) => Type === Act_Back_Type_一元购 || (Type === Act_Back_Type_直购礼包 && Condition === DAILY_PACK_CONDITION);
/**
 * Reading and writing both go through this choice, so a pack's count can't end up in one record
 * and be looked up in the other. `newDay` replaces only `today`.
 */
const getCountRecord = (me: Character, gift: Gift) => getPurchaseCounts(me)[isDaily(gift) ? 'today' : 'counts'];
const getBoughtCount = (me: Character, gift: Gift) => getCountRecord(me, gift)[gift.Id] ?? 0;
const countPurchase = (me: Character, gift: Gift) => (getCountRecord(me, gift)[gift.Id] = getBoughtCount(me, gift) + 1);

registerGifts(Act_Back_Type_首充, { progress: getTotalSpent });
registerGifts(Act_Back_Type_会员礼包, { progress: (me) => me.player.VipLevel });

/** How often a pack can be bought; 0: any number of times. Packs whose contents the player picks have the limit in another column. */
const limitOf = ({ Type, Param1, Condition }: Gift) => (Type === Act_Back_Type_自选礼包 ? Condition : Param1);
const packOf = (ware: string) => GetActivity_giftTable().Get_wares_id(ware)?.[0];
for (const type of [Act_Back_Type_自选礼包, Act_Back_Type_直购礼包, Act_Back_Type_一元购]) {
  details.set(type, (me) => ({
    Items: (GetActivity_giftTable().Get_type(type) ?? []).map((gift) => {
      const Progress = getBoughtCount(me, gift);
      return toGiftEntry(gift, { Progress, Isget: type === Act_Back_Type_一元购 && Progress >= limitOf(gift) ? 1 : 0 });
    }),
  }));
}

sellers.packs = {
  getGoods(me, { WaresId, SelectPkgIdx }) {
    const pack = packOf(WaresId);
    if (!pack) return undefined;
    // A limit of 0 skips the check. With a limit of 2, an order is refused once two purchases are
    // counted.
    if (limitOf(pack) && getBoughtCount(me, pack) >= limitOf(pack)) return ErrorCode.Err_Max_Time;
    const all = goodsOf(pack);
    if (pack.Type !== Act_Back_Type_自选礼包) return all;
    const picked = [...new Set(SelectPkgIdx)].flatMap((at) => (all[at] ? [all[at]] : []));
    // Compares both lengths because the line above drops repeated and unknown positions. If
    // `Param1` is 2, [0, 3] passes when both positions exist, [0, 0] leaves one pick, and [0, 3,
    // 3] leaves two picks but has three entries, so the last two are refused.
    return picked.length === pack.Param1 && SelectPkgIdx.length === pack.Param1 ? picked : ErrorCode.Err_Param;
  },
  onSold(me, { WaresId }, Items) {
    const pack = packOf(WaresId);
    if (pack) countPurchase(me, pack);
    me.push(S2C_BackActCommGetAward.create({ Code: ErrorCode.Sucess, ActType: pack?.Type, Items }));
  },
};
