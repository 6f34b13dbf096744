import { Item } from '@proto';
import { GetKivaronPoolTable } from '@/config/index.ts';
import { getContestSetting } from '@/config/queries/modes/contest.ts';
import { ItemId } from '@/framework/ids.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { finishContest } from '../finish-contest.ts';
import type { RoomKind } from '../kind.ts';
import { startRandomEvents } from '../random-events.ts';

/** Balls that each player gets for the contest. No others can be used. */
const CONTEST_BALLS = [[ItemId.精灵球, 100], [201002, 50], [201003, 30]] as const;

/** A contest: players come from a waiting room and collect points with their catches until the time is up. */
export const contestKind: RoomKind = {
  getWildPets: () => GetKivaronPoolTable().all().map((row) => ({ id: row.Monsterid, weight: row.DayProbability, chance: row.CatchProbability, shiny: 0, life: row.AliveTime, interval: row.MoveInterval })),
  keepsSeats: true,
  activities: [startRandomEvents],
  onTimeUp: finishContest,
  getDuration: () => getContestSetting('timesPerGame')[0] ?? 300,
  onEnter: (_, seat) => void (seat.balls = CONTEST_BALLS.map(([Id, Count]) => Item.create({ Id, Count }))),
  takeBall({ balls }, ball) {
    const stack = balls.find(({ Id }) => Id === ball);
    if (!stack?.Count) return ErrorCode.Err_Param;
    stack.Count--;
    return ErrorCode.Sucess;
  },
  getPoints: ({ info }) => GetKivaronPoolTable().Get_monsterid(info.PetId)?.[0]?.CatchScore ?? 1,
};
