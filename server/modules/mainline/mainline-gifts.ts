import { BackActCommItem } from '@proto';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { creatRewardItem } from '@/config/queries/items.ts';
import { ActBackType, RankType } from '@/data/enums.ts';
import type { Stack } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { hasPassed, progress } from '../../character/progress.ts';
import { details, type Gift, registerGifts } from '../activity/activities.ts';
import { sendMail } from '../../character/mail.ts';
import { getRank, scoreGetters } from '../arena/ranks.ts';

const MINUTE_SECONDS = 60;

/** Weekly rewards of the main-line ranking. `at`: the last place that gets this reward. */
const weeklyRewards = ([[1, 500, 20], [2, 400, 15], [3, 300, 12], [10, 200, 8], [50, 100, 5], [100, 60, 3]] as const)
  .map(([at, crystals, coins]) => ({ at, items: [[2, crystals], [14, coins]] as Stack[] }));

/** `week`: number of the week in which the player was last here, plus 1, because 0 means never. */
const getOnlineState = (me: Character) => me.getSaved('roadGifts', () => ({ seconds: 0, since: 0, week: 0 }));

/** Leaves out the offline time before a login. The time of a disconnect that ends with a reconnect counts as online. */
export function load(me: Character): void {
  getOnlineState(me).since = me.world.second;
}
export function newDay(me: Character): void {
  const own = getOnlineState(me), week = me.world.week + 1;
  if (own.week && own.week < week) sendWeeklyReward(me);
  Object.assign(own, { seconds: 0, since: me.world.second, week });
}
function sendWeeklyReward(me: Character): void {
  const place = getRank(me, scoreGetters[RankType.主线通关]), gift = place > 0 && weeklyRewards.find(({ at }) => place <= at);
  if (gift) sendMail(me, '通关奖励', `恭喜你走到了${getMainLevel(progress(me).CurBattleMaxLevelId)?.MapName}，排名第${place}！`, gift.items);
}
/** Adds the time since the last call, and returns the total. */
function updateOnlineSeconds(me: Character): number {
  const own = getOnlineState(me), { second } = me.world;
  own.seconds += Math.max(0, second - own.since);
  own.since = second;
  return own.seconds;
}

/** Seconds that the player still has to spend online for the gift. The client expects them as its progress. */
const getSecondsLeft = (me: Character, { Condition }: Gift) => Math.max(0, Condition * MINUTE_SECONDS - updateOnlineSeconds(me));
registerGifts(ActBackType.Act_Back_Type_OnlineAward, { progress: getSecondsLeft, isReady: (me, gift) => !getSecondsLeft(me, gift) });
const isPassed = (me: Character, { Condition }: Gift) => hasPassed(me, Condition);
registerGifts(ActBackType.Act_Back_Type_通关奖励, { progress: (me, gift) => Number(isPassed(me, gift)), isReady: isPassed });

details.set(ActBackType.Act_Back_Type_通关奖励排行榜, () => ({
  Items: weeklyRewards.map(({ at, items }, i) => BackActCommItem.create({ Idx: i, Condition: at, Items: items.map(([item, count]) => creatRewardItem(item, count)) })),
}));
