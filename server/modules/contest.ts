/*
 * Works out the current contest week from the world's clock and sends its start and end together
 * with the player's saved scores, followed by the player's first-win status.
 */
import { S2C_CatchContestInfo, S2C_FirstWinList } from '@proto';
import { FirstWinType } from '@/data/enums.ts';
import type { Character } from '../character.ts';

const WEEK = 7 * 86_400;
/** The first week of 1970 began on a Thursday; seasons begin on Mondays. */
const MONDAY = 4 * 86_400;

export function load(me: Character): void {
  const { second } = me.world;
  // Second 950,400 is 4 + 7 days, so season 1 starts there; 950,399 is still season 0.
  const season = Math.floor((second - MONDAY) / WEEK);
  const ContestStartTime = MONDAY + season * WEEK;
  const score = me.part('contest', () => ({ DailyScore: 0, WeekScore: 0, HadTitle: [] as number[], won: 0, reset: 0 }));
  me.push(S2C_CatchContestInfo.create({ ...score, ContestNum: season % 1000, ContestStartTime, ContestEndTime: ContestStartTime + WEEK - 1 }));
  me.push(S2C_FirstWinList.create({ List: [{ Type: FirstWinType.捕虫大会, Status: score.won, RefreshTime: score.reset }] }));
}
