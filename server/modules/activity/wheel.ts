/*
 * Offers a prize wheel whose spins are computed rather than stored: passed main-line levels plus
 * ads watched, minus spins used. The activity registries get its details, the claim for an ad and
 * the count of open spins, while a separate request draws a prize. All of them work on one saved
 * record per player.
 */
import { BackActCommItem } from '@proto';
import { GetMainLevelTable } from '@/config/index.ts';
import { ActBackType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { hasPassed } from '../../character/progress.ts';
import { claimHandlers, details, giftsOf, goodsOf, toGiftEntry, claimableCounters } from './activities.ts';

const WHEEL = ActBackType.Act_Back_Type_命运之轮;
/** Ads per day, each worth one more spin. */
const ADS_PER_DAY = 3;

const getWheel = (me: Character) => me.getSaved('wheel', () => ({ used: 0, ads: 0, today: 0 }));
export function newDay(me: Character): void {
  // `ads` and `used` stay, because they are running totals: spins that were earned but not used
  // survive the day.
  getWheel(me).today = 0;
}

/** Every level passed on the main line brings a spin. */
function getSpinsLeft(me: Character): number {
  const passed = GetMainLevelTable().all().filter(({ LevelId }) => hasPassed(me, LevelId)).length;
  return passed + getWheel(me).ads - getWheel(me).used;
}

details.set(WHEEL, (me) => ({
  Param: String(getSpinsLeft(me)),
  // The first entry contains the number of ads watched today, the others are the prizes.
  Items: [BackActCommItem.create({ Progress: getWheel(me).today, Condition: ADS_PER_DAY }), ...giftsOf(WHEEL).map((prize) => toGiftEntry(prize, { Idx: prize.Idx + 1 }))],
}));
claimHandlers.set(WHEEL, (me, _, ad) => {
  const own = getWheel(me);
  if (!ad) return ErrorCode.Err_Param;
  if (own.today >= ADS_PER_DAY) return ErrorCode.Err_Max_Time;
  // `today` enforces the daily limit and `ads` pays the spin. With 10 levels passed, 4 ads and 12
  // spins used, 2 are left.
  own.today++;
  own.ads++;
  return [];
});
claimableCounters.set(WHEEL, getSpinsLeft);

export const handlers: Handlers = {
  C2S_LuckyLottery(me) {
    if (getSpinsLeft(me) < 1) return ErrorCode.Err_Max_Time;
    const prizes = giftsOf(WHEEL), won = me.world.draw(prizes, ({ Param1 }) => Param1)!;
    getWheel(me).used++;
    // Counted from 1, because entry 0 of the wheel's items is the ad counter.
    return { RewardIdx: prizes.indexOf(won) + 1, RewardList: give(me, goodsOf(won)) };
  },
};
