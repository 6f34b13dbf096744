import type { Tovani_rechargeConfig } from '@/config/index.ts';
import { ActBackType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import { spending } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import type { RequestName } from '../../module.ts';
import { ledger } from '../../rounds.ts';
import { giftsOf, giveAway } from './activities.ts';

const {
  Act_Back_Type_等级礼包: LEVEL, Act_Back_Type_投球有礼: THROWS, Act_Back_Type_十连福利: DRAWS, Act_Back_Type_累计消耗: SPENT,
  Act_Back_Type_TotalRecharge: PAID, Act_Back_Type_OneRechage: PAID_AT_ONCE,
} = ActBackType;

giveAway(LEVEL, { progress: (me) => me.player.Level });
for (const type of [THROWS, DRAWS, SPENT, PAID]) giveAway(type, { progress: (_me, _gift, book) => book.count });
giveAway(PAID_AT_ONCE, {
  progress: (_me, { Condition }, { reached }) => (reached.includes(Condition) ? 1 : 0),
  isReady: (_me, { Condition }, { reached }) => reached.includes(Condition),
});

spending.push((me, item, count) => {
  if (item === ItemId.水晶) ledger(me, SPENT).count += count;
});

const isThrow = (request: RequestName) => request === 'C2S_StartCatchPet' || request === 'C2S_CatchPet_Master';
const MANY = 10;
export function after(me: Character, request: RequestName, asked: { Count?: number }): void {
  if (isThrow(request)) ledger(me, THROWS).count++;
  if (request === 'C2S_Lottery' && asked.Count === MANY) ledger(me, DRAWS).count++;
}

/** A purchase counts only for the highest gift whose required amount it reaches. */
export function paid(me: Character, { Rmb }: Tovani_rechargeConfig): void {
  ledger(me, PAID).count += Rmb;
  const step = giftsOf(PAID_AT_ONCE).findLast(({ Condition }) => Condition <= Rmb);
  if (step) ledger(me, PAID_AT_ONCE).reached.push(step.Condition);
}
