import { BackActCommItem } from '@proto';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { creatRewardItem } from '@/config/queries/items.ts';
import { ActBackType, RankType } from '@/data/enums.ts';
import type { Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { progress } from '../../character/progress.ts';
import { details, type Gift, giveAway } from '../activity/activities.ts';
import { sendMail } from '../../character/mail.ts';
import { placeOf, scores } from '../arena/ranks.ts';

const MINUTE = 60;

/** Weekly rewards of the main-line ranking. `at`: the last place that gets this reward. */
const weekly = ([[1, 500, 20], [2, 400, 15], [3, 300, 12], [10, 200, 8], [50, 100, 5], [100, 60, 3]] as const)
  .map(([at, crystals, coins]) => ({ at, items: [[2, crystals], [14, coins]] as Stack[] }));

/** `week`: number of the week in which the player was last here, plus 1, because 0 means never. */
const mine = (me: Character) => me.part('roadGifts', () => ({ seconds: 0, since: 0, week: 0 }));

/** Starts counting the online time at the login, because offline time doesn't count. */
export function load(me: Character): void {
  mine(me).since = me.world.second;
}
export function newDay(me: Character): void {
  const own = mine(me), week = me.world.week + 1;
  if (own.week && own.week < week) payWeek(me);
  Object.assign(own, { seconds: 0, since: me.world.second, week });
}
function payWeek(me: Character): void {
  const place = placeOf(me, scores[RankType.主线通关]), gift = place > 0 && weekly.find(({ at }) => place <= at);
  if (gift) sendMail(me, '通关奖励', `恭喜你走到了${getMainLevel(progress(me).CurBattleMaxLevelId)?.MapName}，排名第${place}！`, gift.items);
}
function secondsHere(me: Character): number {
  const own = mine(me), { second } = me.world;
  own.seconds += Math.max(0, second - own.since);
  own.since = second;
  return own.seconds;
}

/** Seconds that the player still has to spend online for the gift. The client expects them as its progress. */
const secondsLeft = (me: Character, { Condition }: Gift) => Math.max(0, Condition * MINUTE - secondsHere(me));
giveAway(ActBackType.Act_Back_Type_OnlineAward, { progress: secondsLeft, isReady: (me, gift) => !secondsLeft(me, gift) });
const isPassed = (me: Character, { Condition }: Gift) => Condition < progress(me).CurBattleMaxLevelId;
giveAway(ActBackType.Act_Back_Type_通关奖励, { progress: (me, gift) => Number(isPassed(me, gift)), isReady: isPassed });

details.set(ActBackType.Act_Back_Type_通关奖励排行榜, () => ({
  Items: weekly.map(({ at, items }, i) => BackActCommItem.create({ Idx: i, Condition: at, Items: items.map(([item, count]) => creatRewardItem(item, count)) })),
}));
