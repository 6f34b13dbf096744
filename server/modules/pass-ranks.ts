/*
 * Shows the prizes of the weekly ranking and mails them. The table of prizes serves both the list
 * for the client and the search for a player's prize. The mail goes out at the player's first
 * `newDay` in a later week.
 */
import { BackActCommItem } from '@proto';
import { creatRewardItem } from '@/config/queries/items.ts';
import { ActBackType, RankType } from '@/data/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import type { Stack } from '../bag.ts';
import type { Character } from '../character.ts';
import { details } from './activities.ts';
import { sendMail } from './mail.ts';
import { placeOf, scores } from './ranks.ts';

/** For the places down to each number, at the end of a week. */
const prizes: [last: number, gift: Stack[]][] = [
  [1, [[ItemId.水晶, 300], [14, 10]]], [2, [[ItemId.水晶, 200], [14, 8]]], [3, [[ItemId.水晶, 150], [14, 6]]], [10, [[ItemId.水晶, 100], [14, 4]]], [50, [[ItemId.水晶, 50], [14, 2]]],
];

details.set(ActBackType.Act_Back_Type_通关奖励排行榜, () => ({
  Items: prizes.map(([Condition, gift], i) => BackActCommItem.create({ Idx: i, Condition, Items: gift.map(([item, count]) => creatRewardItem(item, count)) })),
}));

/** The first day of all was a Thursday. */
const weekOf = (day: number) => Math.floor((day + 3) / 7);

export function newDay(me: Character): void {
  // A new player starts with the current week, so the first call gives nothing. Day 3 is still in
  // week 0, day 4 begins week 1.
  const paid = me.part('passRank', () => ({ week: weekOf(me.world.day) })), week = weekOf(me.world.day);
  if (week <= paid.week) return;
  paid.week = week;
  const place = placeOf(me, scores[RankType.主线通关]);
  // Needs prizes sorted by place: place 7 gets the row for 10, place 51 none.
  const prize = place > 0 && prizes.find(([last]) => place <= last);
  if (prize) sendMail(me, '通关排行周奖励', `你上周的通关排行是第${place}名，这是你的奖励。`, prize[1]);
}
