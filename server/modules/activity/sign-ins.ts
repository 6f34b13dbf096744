import { CALENDAR_DAYS } from '@/config/queries/activities.ts';
import { ActBackType } from '@/data/enums.ts';
import type { Character } from '../../character/character.ts';
import { type Ledger, ledger, sameDay } from '../../rounds.ts';
import { type Gift, giftsOf, giveAway } from './activities.ts';

const { Act_Back_Type_DailySign: DAILY, Act_Back_Type_每月签到: MONTH, Act_Back_Type_7天签到: NEWCOMER } = ActBackType;

/** Number of days signed in. The next gift is always the one after the last claimed, even if days were missed. */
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
// The client expects the time of the last claim as progress: it offers no other gift on that day.
giveAway(NEWCOMER, { progress: (_me, _gift, book) => book.at, isReady: isNext, isQuiet: () => true, ends: true });

/** Starts the daily sign-in over after its last gift. */
export function newDay(me: Character): void {
  const book = ledger(me, DAILY);
  if (book.taken.length >= giftsOf(DAILY).length) book.taken = [];
}
