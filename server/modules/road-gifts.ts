/*
 * Rewards players for time spent in the game today, for levels passed, and for their place in the
 * ranking at the end of a week. One saved part per player holds the time, the claims and the week.
 * The loop near the end registers the first two kinds for display and claiming with the same code;
 * the weekly gifts are only displayed there, because `newDay` has them sent by mail.
 */
import { BackActCommItem } from '@proto';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { creatRewardItem } from '@/config/queries/items.ts';
import { ActBackType, RankType } from '@/data/enums.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { give, type Stack } from '../bag.ts';
import type { Character } from '../character.ts';
import { progress } from '../progress.ts';
import { awards, details } from './activities.ts';
import { sendMail } from './mail.ts';
import { placeOf, scores } from './ranks.ts';

const MINUTE = 60;
/** The first day of all was a Thursday. */
const FIRST_DAY = 3;

interface Gift {
  /** Minutes to be spent here, or the level to be passed. */
  at: number;
  items: Stack[];
}
/** For time spent in the game, every day anew: the first ones come soon. */
const timely: Gift[] = [
  { at: 2, items: [[204007, 200], [201001, 3]] },
  { at: 5, items: [[2, 20], [204007, 400]] },
  { at: 10, items: [[14, 1], [201001, 5]] },
  { at: 20, items: [[2, 40], [201002, 3]] },
  { at: 40, items: [[14, 1], [204007, 1500]] },
  { at: 60, items: [[2, 60], [201002, 5]] },
];
/** For levels passed, once. */
const passing: Gift[] = [
  [900102, 14, 1], [900104, 201001, 10], [900106, 2, 60], [900108, 204007, 2000], [900110, 14, 3], [900203, 201002, 5], [900206, 2, 100], [900210, 14, 5],
  [900305, 201002, 10], [900310, 201004, 1], [900405, 2, 200], [900410, 14, 8], [900505, 201004, 2], [900510, 14, 15],
].map(([at, item, count]) => ({ at: at!, items: [[item!, count!]] }));

/** For who has come far, by the lowest place that a row covers. */
const weekly: Gift[] = [[1, 500, 20], [2, 400, 15], [3, 300, 12], [10, 200, 8], [50, 100, 5], [100, 60, 3]].map(([at, crystals, coins]) => ({ at: at!, items: [[2, crystals!], [14, coins!]] }));

/**
 * `seconds` is today's time counted so far, `since` the moment up to which it is counted. A `week`
 * of 0 means that none was recorded yet, so the first new day pays nothing.
 */
const mine = (me: Character) => me.part('roadGifts', () => ({ seconds: 0, since: 0, timely: [] as number[], passing: [] as number[], week: 0 }));

/** Time away doesn't count. */
export function load(me: Character): void {
  mine(me).since = me.world.second;
}
export function newDay(me: Character): void {
  // Day 0 is a Thursday, so adding 3 makes weeks change on Mondays: day 3 gives 6 / 7, week 0, and
  // day 4 gives 7 / 7, week 1.
  const own = mine(me), week = Math.floor((me.world.day + FIRST_DAY) / 7);
  // Must come before the new week is stored below. After several weeks away, this still pays only
  // once.
  if (own.week && own.week < week) payWeek(me);
  Object.assign(own, { seconds: 0, since: me.world.second, timely: [], week });
}
function payWeek(me: Character): void {
  // Takes the first row that reaches the place, so the rows must stay in ascending order: place 4
  // gets the row of 10, place 101 gets nothing.
  const place = placeOf(me, scores[RankType.主线通关]), gift = place > 0 && weekly.find(({ at }) => place <= at);
  if (gift) sendMail(me, '通关奖励', `恭喜你走到了${getMainLevel(progress(me).CurBattleMaxLevelId)?.MapName}，排名第${place}！`, gift.items);
}
function secondsHere(me: Character): number {
  const own = mine(me), { second } = me.world;
  // Moving `since` along keeps repeated calls from counting the same seconds twice.
  own.seconds += Math.max(0, second - own.since);
  own.since = second;
  return own.seconds;
}

/**
 * `left` returns what is still missing, and 0 means that the gift can be claimed: after 90
 * seconds, the gift at 2 minutes has 30 left. `taken` is a function because `newDay` replaces the
 * list.
 */
const kinds = [
  { type: ActBackType.Act_Back_Type_OnlineAward, gifts: timely, taken: (me: Character) => mine(me).timely, left: (me: Character, { at }: Gift) => Math.max(0, at * MINUTE - secondsHere(me)) },
  { type: ActBackType.Act_Back_Type_通关奖励, gifts: passing, taken: (me: Character) => mine(me).passing, left: (me: Character, { at }: Gift) => (getMainLevel(at) && at < progress(me).CurBattleMaxLevelId ? 0 : 1) },
];
for (const { type, gifts, taken, left } of kinds) {
  details.set(type, (me) => ({
    Items: gifts.map((gift, i) => BackActCommItem.create({ Idx: i, Condition: gift.at, Progress: left(me, gift), Isget: taken(me).includes(i) ? 1 : 0, Items: gift.items.map(([item, count]) => creatRewardItem(item, count)) })),
  }));
  awards.set(type, (me, idx) => {
    const gift = gifts[idx];
    if (!gift) return ErrorCode.Err_Param;
    if (taken(me).includes(idx)) return ErrorCode.Err_AlreadySigned;
    if (left(me, gift)) return ErrorCode.Err_NoComplete;
    // Claims are stored as positions in the list. Inserting or reordering gifts would shift what
    // players have already claimed.
    taken(me).push(idx);
    return give(me, gift.items);
  });
}

details.set(ActBackType.Act_Back_Type_通关奖励排行榜, () => ({
  Items: weekly.map(({ at, items }, i) => BackActCommItem.create({ Idx: i, Condition: at, Items: items.map(([item, count]) => creatRewardItem(item, count)) })),
}));
