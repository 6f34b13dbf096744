import { CALENDAR_DAYS } from '@/config/queries/activities.ts';
import { ActBackType } from '@/data/enums.ts';
import type { Character } from '../../character/character.ts';
import { type Ledger, ledger, sameDay } from '../../rounds.ts';
import { type Gift, giftsOf, giveAway } from './activities.ts';

const { Act_Back_Type_DailySign: DAILY, Act_Back_Type_每月签到: MONTH, Act_Back_Type_7天签到: NEWCOMER } = ActBackType;

/** One gift a day, the next one whenever the player comes: nobody loses a gift by a day off. */
const signed = (book: Ledger) => book.taken.filter((idx) => idx < CALENDAR_DAYS).length;
const isOpen = (me: Character, book: Ledger) => !book.taken.length || !sameDay(book.at, me.world.second);
const isNext = (me: Character, { Idx }: Gift, book: Ledger) => Idx === signed(book) && isOpen(me, book);
const today = (me: Character, book: Ledger) => String(signed(book) - (isOpen(me, book) ? 0 : 1));

giveAway(DAILY, { progress: (me, _, book) => signed(book) + (isOpen(me, book) ? 1 : 0), isReady: isNext, param: today });
giveAway(MONTH, {
  progress: (_me, _gift, book) => signed(book),
  isReady: (me, gift, book) => (gift.Idx < CALENDAR_DAYS ? isNext(me, gift, book) : signed(book) >= gift.Condition),
  param: today,
  isQuiet: ({ Idx }) => Idx < CALENDAR_DAYS,
});
// A gift tells when the last one was taken: on that day no other opens.
giveAway(NEWCOMER, { progress: (_me, _gift, book) => book.at, isReady: isNext, isQuiet: () => true, ends: true });

/** After the last day the first one comes again. */
export function newDay(me: Character): void {
  const book = ledger(me, DAILY);
  if (book.taken.length >= giftsOf(DAILY).length) book.taken = [];
}
