/*
 * Keeps the counts behind several gift lists: throws, tenfold draws, spent crystals and payments.
 * They are written to activity records by the hooks below and read back as progress; only the
 * level gifts look at the player directly. These hooks run before those of `activities.ts`, whose
 * higher `callOrder` lets its red points see the new counts.
 */
import type { Tovani_rechargeConfig } from '@/config/index.ts';
import { ActBackType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { getActivityRecord } from '../../activity-rounds.ts';
import { spendingListeners } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { RequestName } from '../../module.ts';
import { giftsOf, registerGifts } from './activities.ts';

const {
  Act_Back_Type_等级礼包: LEVEL_GIFTS, Act_Back_Type_投球有礼: THROW_GIFTS, Act_Back_Type_十连福利: DRAW_GIFTS, Act_Back_Type_累计消耗: SPENDING_GIFTS,
  Act_Back_Type_TotalRecharge: PAYMENT_GIFTS, Act_Back_Type_OneRechage: SINGLE_PAYMENT_GIFTS,
} = ActBackType;

registerGifts(LEVEL_GIFTS, { progress: (me) => me.player.Level });
for (const type of [THROW_GIFTS, DRAW_GIFTS, SPENDING_GIFTS, PAYMENT_GIFTS]) registerGifts(type, { progress: (_me, _gift, book) => book.count });
// `reached` holds the conditions met by single purchases. Progress is just 0 or 1, so the default
// comparison with `Condition` wouldn't work here.
registerGifts(SINGLE_PAYMENT_GIFTS, {
  progress: (_me, { Condition }, { reached }) => (reached.includes(Condition) ? 1 : 0),
  isReady: (_me, { Condition }, { reached }) => reached.includes(Condition),
});

spendingListeners.push((me, item, count) => {
  if (item === ItemId.水晶) getActivityRecord(me, SPENDING_GIFTS).count += count;
});

const isThrow = (name: RequestName) => name === 'C2S_StartCatchPet' || name === 'C2S_CatchPet_Master';
const MULTI_DRAW_COUNT = 10;
export function afterRequest(me: Character, name: RequestName, request: { Count?: number }): void {
  if (isThrow(name)) getActivityRecord(me, THROW_GIFTS).count++;
  // A draw of ten counts once; single draws don't count.
  if (name === 'C2S_Lottery' && request.Count === MULTI_DRAW_COUNT) getActivityRecord(me, DRAW_GIFTS).count++;
}

/** A purchase counts only for the highest gift whose required amount it reaches. */
export function paid(me: Character, { Rmb }: Tovani_rechargeConfig): void {
  getActivityRecord(me, PAYMENT_GIFTS).count += Rmb;
  // This relies on rows in ascending order: with conditions 6, 30 and 98, a purchase of 50 reaches
  // only 30.
  const step = giftsOf(SINGLE_PAYMENT_GIFTS).findLast(({ Condition }) => Condition <= Rmb);
  if (step) getActivityRecord(me, SINGLE_PAYMENT_GIFTS).reached.push(step.Condition);
}
