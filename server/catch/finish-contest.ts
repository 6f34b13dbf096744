/*
 * Settles a contest when its time is up, as the onTimeUp step of contestKind. Points are added to
 * the season for bots too, but only players go on to rewards. The season data is sent after the
 * points and the first win are recorded, so that it can include both.
 */
import { RewardItem, S2C_ContestCatchEnd } from '@proto';
import { getContestSetting, getSettlementRewards, getSettlementRows } from '@/config/queries/modes/contest.ts';
import { TaskConditionType } from '@/config/task-conditions.ts';
import { give, toStacks } from '../character/bag.ts';
import { sendMail } from '../character/mail.ts';
import { count } from '../character/tasks.ts';
import type { Room } from './room.ts';
import { addScore, FirstWin, getFirstWin, setFirstWin, sendSeason } from './season.ts';
import type { Seat } from './seat.ts';

/** Ends a contest: ranks the players and gives them rewards and titles. Players who aren't in the room get their reward by mail. */
export function finishContest(room: Room): void {
  // Equal scores keep their seat order but get different places: 300, 500, 300 become places 2, 1,
  // 3.
  const ranked = room.catchers.toSorted((a, b) => b.score - a.score);
  ranked.forEach((seat, i) => rewardPlayer(seat, i + 1, ranked.length));
}

function rewardPlayer(seat: Seat, place: number, players: number): void {
  const { who, score, isPlayer, isPresent } = seat, UnlockTitle = addScore(who, score);
  if (!isPlayer) return;
  // Takes the last row that starts at or before this place, so rows must ascend: if they start at
  // 1, 2 and 4, place 3 gets the second.
  const row = getSettlementRows().findLast(({ Ranking }) => Ranking[0]! <= place), won = row ? toStacks(getSettlementRewards(row, players)) : [];
  if (place === 1) {
    count(who, TaskConditionType.捕捉大会获得冠军x次);
    if (score >= (getContestSetting('firstWinScore')[0] ?? 0) && getFirstWin(who).Status === FirstWin.none) setFirstWin(who, FirstWin.won);
  }
  sendSeason(who);
  if (!isPresent) return sendMail(who, '捕虫大会奖励', `恭喜你在捕虫大会中获得第${place}名！`, won);
  const Reward = give(who, won).map((item) => RewardItem.create(item));
  who.push(S2C_ContestCatchEnd.create({ Rank: place, Reward, UnlockTitle, CatchScore: score }));
}
