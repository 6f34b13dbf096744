import { BackActCommItem } from '@proto';
import { GetMainLevelTable } from '@/config/index.ts';
import { ActBackType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { progress } from '../../character/progress.ts';
import { awards, details, giftsOf, goodsOf, showGift, waiting } from './activities.ts';

const WHEEL = ActBackType.Act_Back_Type_命运之轮;
/** Ads per day, each worth one more spin. */
const ADS = 3;

const mine = (me: Character) => me.part('wheel', () => ({ used: 0, ads: 0, today: 0 }));
export function newDay(me: Character): void {
  mine(me).today = 0;
}

/** Every level passed on the main line brings a spin. */
function spinsLeft(me: Character): number {
  const passed = GetMainLevelTable().all().filter(({ LevelId }) => LevelId < progress(me).CurBattleMaxLevelId).length;
  return passed + mine(me).ads - mine(me).used;
}

details.set(WHEEL, (me) => ({
  Param: String(spinsLeft(me)),
  // The first entry contains the number of ads watched today, the others are the prizes.
  Items: [BackActCommItem.create({ Progress: mine(me).today, Condition: ADS }), ...giftsOf(WHEEL).map((prize) => showGift(prize, { Idx: prize.Idx + 1 }))],
}));
awards.set(WHEEL, (me, _, ad) => {
  const own = mine(me);
  if (!ad) return ErrorCode.Err_Param;
  if (own.today >= ADS) return ErrorCode.Err_Max_Time;
  own.today++;
  own.ads++;
  return [];
});
waiting.set(WHEEL, spinsLeft);

export const handlers: Handlers = {
  C2S_LuckyLottery(me) {
    if (spinsLeft(me) < 1) return ErrorCode.Err_Max_Time;
    const prizes = giftsOf(WHEEL), won = me.world.draw(prizes, ({ Param1 }) => Param1)!;
    mine(me).used++;
    return { RewardIdx: prizes.indexOf(won) + 1, RewardList: give(me, goodsOf(won)) };
  },
};
