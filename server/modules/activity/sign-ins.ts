import { SIGN_IN_CALENDAR_DAYS } from '@/config/queries/activities.ts';
import { ActBackType } from '@/data/enums.ts';
import { type ActivityRecord, getActivityRecord, isSameDay } from '../../activity-rounds.ts';
import type { Character } from '../../character/character.ts';
import { type Gift, giftsOf, registerGifts } from './activities.ts';

const { Act_Back_Type_DailySign: DAILY_SIGN_IN, Act_Back_Type_每月签到: MONTHLY_SIGN_IN, Act_Back_Type_7天签到: NEWCOMER_SIGN_IN } = ActBackType;

/** Number of days signed in. The next gift is always the one after the last claimed, even if days were missed. */
const countSignedDays = (book: ActivityRecord) => book.taken.filter((idx) => idx < SIGN_IN_CALENDAR_DAYS).length;
const canSignInToday = (me: Character, book: ActivityRecord) => !book.taken.length || !isSameDay(book.at, me.world.second);
const isTodaysGift = (me: Character, { Idx }: Gift, book: ActivityRecord) => Idx === countSignedDays(book) && canSignInToday(me, book);
const getDayParam = (me: Character, book: ActivityRecord) => String(countSignedDays(book) - (canSignInToday(me, book) ? 0 : 1));

registerGifts(DAILY_SIGN_IN, { progress: (me, _, book) => countSignedDays(book) + (canSignInToday(me, book) ? 1 : 0), isReady: isTodaysGift, param: getDayParam });
registerGifts(MONTHLY_SIGN_IN, {
  progress: (_me, _gift, book) => countSignedDays(book),
  isReady: (me, gift, book) => (gift.Idx < SIGN_IN_CALENDAR_DAYS ? isTodaysGift(me, gift, book) : countSignedDays(book) >= gift.Condition),
  param: getDayParam,
  isQuiet: ({ Idx }) => Idx < SIGN_IN_CALENDAR_DAYS,
});
// The client expects the time of the last claim as progress: it offers no other gift on that day.
registerGifts(NEWCOMER_SIGN_IN, { progress: (_me, _gift, book) => book.at, isReady: isTodaysGift, isQuiet: () => true, endsWhenClaimed: true });

/** Starts the daily sign-in over after its last gift. */
export function newDay(me: Character): void {
  const book = getActivityRecord(me, DAILY_SIGN_IN);
  if (book.taken.length >= giftsOf(DAILY_SIGN_IN).length) book.taken = [];
}
