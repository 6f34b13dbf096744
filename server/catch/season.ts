import { S2C_CatchContestInfo, S2C_FirstWin } from '@proto';
import { GetCatchEventRankingTable, GetCatchEventTitleTable } from '@/config/index.ts';
import { FirstWinType } from '@/data/enums.ts';
import type { Stack } from '../character/bag.ts';
import type { Character } from '../character/character.ts';
import { sendMail } from '../character/mail.ts';
import type { World } from '../world.ts';

const DAYS = 7, DAY = 86_400;
/** Seasons begin on Mondays. Day 0 was a Thursday (1 January 1970), so day 4 was the first Monday. */
const MONDAY = 4;
/** Points in a season that each title requires. */
const TITLES = [1, 150, 500, 1200, 2500];
export const FirstWin = { none: 0, won: 1, claimed: 2 } as const;

interface Season {
  season: number;
  day: number;
  DailyScore: number;
  WeekScore: number;
  HadTitle: number[];
  /** State of the reward for the day's first win: a value of `FirstWin`. */
  won: number;
  /** The player's previous season, which decides the rewards of all players. */
  last?: { season: number; score: number; isPaid: boolean };
}
const kept = (me: Character) => me.part('contest', (): Season => ({ season: 0, day: 0, DailyScore: 0, WeekScore: 0, HadTitle: [], won: FirstWin.none }));
const seasonOf = (world: World) => Math.floor((world.day - MONDAY) / DAYS);
/** Days of the season that have passed, including the part of today. */
const elapsed = (world: World) => world.day - MONDAY - seasonOf(world) * DAYS + today(world);
const today = (world: World) => 1 - (world.midnight() - world.second) / DAY;

/** Points that a bot gains per day. Players get points only for catches. */
const paceOf = ({ id, isPlayer }: Character) => (isPlayer ? 0 : 60 + ((Number(id) * 7919) % 241));

/** Returns the player's scores, after resetting those of earlier days and seasons. */
function mine(me: Character): Season {
  const own = kept(me), { day } = me.world, season = seasonOf(me.world);
  if (own.season !== season) Object.assign(own, { season, WeekScore: 0, last: { season: own.season, score: own.WeekScore, isPaid: !own.WeekScore } });
  if (own.day !== day) Object.assign(own, { day, DailyScore: 0, won: FirstWin.none });
  return own;
}
export const weekScore = (who: Character): number => mine(who).WeekScore + Math.floor(paceOf(who) * elapsed(who.world));
export const dailyScore = (who: Character): number => mine(who).DailyScore + Math.floor(paceOf(who) * today(who.world));

export function tellSeason(me: Character): void {
  const { season, DailyScore, WeekScore, HadTitle } = mine(me), { world } = me, first = world.midnight(MONDAY + season * DAYS - world.day);
  me.push(S2C_CatchContestInfo.create({ ContestNum: season % 100, ContestStartTime: first, ContestEndTime: first + DAYS * DAY - 1, DailyScore, WeekScore, HadTitle }));
}

/** Adds points and returns the titles that the player has won with them. */
export function addScore(me: Character, score: number): number[] {
  const own = mine(me);
  own.DailyScore += score;
  own.WeekScore += score;
  const titles = GetCatchEventTitleTable().all().map((row) => row.Id).filter((id, i) => own.WeekScore >= (TITLES[i] ?? Infinity) && !own.HadTitle.includes(id));
  own.HadTitle.push(...titles);
  return titles;
}

export const firstWin = (me: Character) => ({ Type: FirstWinType.捕虫大会, Status: mine(me).won, RefreshTime: me.world.midnight() });
export function setFirstWin(me: Character, status: number): void {
  mine(me).won = status;
  me.push(S2C_FirstWin.create(firstWin(me)));
}

/** Mails all players their rewards for the previous season. Offline players get theirs too: a season later, the scores that decide the places are gone. */
export function paySeason(world: World): void {
  world.players.forEach(payPlayer);
}
/** Mails the player the reward for their place in the previous season, unless they already have it. */
function payPlayer(me: Character): void {
  const { last } = mine(me), { world } = me;
  if (!last || last.isPaid) return;
  last.isPaid = true;
  const scoreThen = (who: Character) => {
    const other = mine(who).last;
    return (other?.season === last.season ? other.score : 0) + paceOf(who) * DAYS;
  };
  const ahead = world.everybody.filter((who) => who !== me && scoreThen(who) > last.score);
  const place = ahead.length + 1, row = GetCatchEventRankingTable().all().findLast(({ Ranking }) => Ranking[0]! <= place);
  if (!row || place > row.Ranking.at(-1)!) return;
  sendMail(me, '捕虫大会奖励', `恭喜你在上个赛季的捕虫大会中获得第${place}名！`, row.RewardItemID.map((id, i): Stack => [id, row.RewardItemCount[i]!]));
}
