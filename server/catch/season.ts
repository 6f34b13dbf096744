import { S2C_CatchContestInfo, S2C_FirstWin } from '@proto';
import { GetCatchEventRankingTable, GetCatchEventTitleTable } from '@/config/index.ts';
import { FirstWinType } from '@/data/enums.ts';
import type { Stack } from '../character/bag.ts';
import type { Character } from '../character/character.ts';
import { sendMail } from '../character/mail.ts';
import type { World } from '../world.ts';

const SEASON_DAYS = 7, DAY_SECONDS = 86_400;
/** Seasons begin on Mondays. Day 0 was a Thursday (1 January 1970), so day 4 was the first Monday. */
const FIRST_MONDAY = 4;
/** Points in a season that each title requires. */
const TITLE_SCORES = [1, 150, 500, 1200, 2500];
export const FirstWin = { none: 0, won: 1, claimed: 2 } as const;

interface SeasonScores {
  season: number;
  day: number;
  DailyScore: number;
  WeekScore: number;
  HadTitle: number[];
  /** State of the reward for the day's first win: a value of `FirstWin`. */
  won: number;
  /** The player's score in the previous season. Kept after the reward was paid, because the places of all other players depend on it too. */
  last?: { season: number; score: number; isPaid: boolean };
}
const getSavedSeason = (me: Character) => me.getSaved('contest', (): SeasonScores => ({ season: 0, day: 0, DailyScore: 0, WeekScore: 0, HadTitle: [], won: FirstWin.none }));
/** Days of the season that have passed, including the part of today. */
const getElapsedDays = (world: World) => world.day - FIRST_MONDAY - world.week * SEASON_DAYS + getDayFraction(world);
const getDayFraction = (world: World) => 1 - (world.getMidnight() - world.second) / DAY_SECONDS;

/** Points that a bot gains per day. Players get points only for catches. */
const getBotDailyScore = ({ id, isPlayer }: Character) => (isPlayer ? 0 : 60 + ((Number(id) * 7919) % 241));

/** Returns the player's scores, after resetting those of earlier days and seasons. */
function getUpdatedScores(me: Character): SeasonScores {
  const own = getSavedSeason(me), { day, week: season } = me.world;
  if (own.season !== season) Object.assign(own, { season, WeekScore: 0, last: { season: own.season, score: own.WeekScore, isPaid: !own.WeekScore } });
  if (own.day !== day) Object.assign(own, { day, DailyScore: 0, won: FirstWin.none });
  return own;
}
export const getWeekScore = (who: Character): number => getUpdatedScores(who).WeekScore + Math.floor(getBotDailyScore(who) * getElapsedDays(who.world));
export const getDailyScore = (who: Character): number => getUpdatedScores(who).DailyScore + Math.floor(getBotDailyScore(who) * getDayFraction(who.world));

export function sendSeason(me: Character): void {
  const { season, DailyScore, WeekScore, HadTitle } = getUpdatedScores(me), { world } = me, first = world.getMidnight(FIRST_MONDAY + season * SEASON_DAYS - world.day);
  me.push(S2C_CatchContestInfo.create({ ContestNum: season % 100, ContestStartTime: first, ContestEndTime: first + SEASON_DAYS * DAY_SECONDS - 1, DailyScore, WeekScore, HadTitle }));
}

/** Adds points and returns the titles that the player has won with them. */
export function addScore(me: Character, score: number): number[] {
  const own = getUpdatedScores(me);
  own.DailyScore += score;
  own.WeekScore += score;
  const titles = GetCatchEventTitleTable().all().map((row) => row.Id).filter((id, i) => own.WeekScore >= (TITLE_SCORES[i] ?? Infinity) && !own.HadTitle.includes(id));
  own.HadTitle.push(...titles);
  return titles;
}

export const getFirstWin = (me: Character) => ({ Type: FirstWinType.捕虫大会, Status: getUpdatedScores(me).won, RefreshTime: me.world.getMidnight() });
export function setFirstWin(me: Character, status: number): void {
  getUpdatedScores(me).won = status;
  me.push(S2C_FirstWin.create(getFirstWin(me)));
}

/** Mails all players their rewards for the previous season. Offline players get theirs too: a season later, the scores that decide the places are gone. */
export function sendSeasonRewards(world: World): void {
  world.players.forEach(mailSeasonReward);
}
/** Mails the player the reward for their place in the previous season, unless they already have it. */
function mailSeasonReward(me: Character): void {
  const { last } = getUpdatedScores(me), { world } = me;
  if (!last || last.isPaid) return;
  last.isPaid = true;
  const scoreThen = (who: Character) => {
    const other = getUpdatedScores(who).last;
    return (other?.season === last.season ? other.score : 0) + getBotDailyScore(who) * SEASON_DAYS;
  };
  const ahead = world.allCharacters.filter((who) => who !== me && scoreThen(who) > last.score);
  const place = ahead.length + 1, row = GetCatchEventRankingTable().all().findLast(({ Ranking }) => Ranking[0]! <= place);
  if (!row || place > row.Ranking.at(-1)!) return;
  sendMail(me, '捕虫大会奖励', `恭喜你在上个赛季的捕虫大会中获得第${place}名！`, row.RewardItemID.map((id, i): Stack => [id, row.RewardItemCount[i]!]));
}
