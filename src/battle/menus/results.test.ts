import { GymInfo, S2C_GetLegion, S2C_GetPVPLeague } from '@proto';
import { beforeAll, expect, test } from 'vitest';
import { GetGymCoordinatesTable, GetGymUpdateTable } from '@/config/tables/index.ts';
import { BattleType, data } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { getGymResult } from './gym-result.ts';
import { getSeasonResult } from './season-result.ts';

beforeAll(async () => {
  await sampleWorld();
  initData();
});

test('a season result shows gained points and ranks only if the values before the fight are known', () => {
  const { pvpData } = data();
  expect(getSeasonResult(BattleType.竞技场)).toBeNull();
  pvpData.pvpLeagueInfo = S2C_GetPVPLeague.create({ PVPScore: 1240, CurRank: 37 });
  expect(getSeasonResult(BattleType.竞技场)).toEqual({ score: 1240, rank: 37, scoreWon: '', placesWon: '' });
  Object.assign(pvpData, { pvpLeagueStartFightScore: 1215, pvpLeagueStartFightRank: 41 });
  expect(getSeasonResult(BattleType.竞技场)).toMatchObject({ scoreWon: '(+25)', placesWon: '(+4)' });
  pvpData.pvpLeagueStartFightRank = 30;
  expect(getSeasonResult(BattleType.竞技场)).toMatchObject({ placesWon: '' });
  pvpData.pvpLegionTeamInfo = S2C_GetLegion.create({ Score: 5, Rank: 0 });
  expect(getSeasonResult(BattleType.军团)).toMatchObject({ rank: '未上榜', placesWon: '' });
});

test("a gym's prestige change is counted across level limits, both up and down", () => {
  const { gymData } = data(), GymGuid = GetGymCoordinatesTable().all()[0]!.GymID, step = GetGymUpdateTable().Get(2)!.TotalPrestige;
  const gym = (Level: number, CurPrestige: number) => GymInfo.create({ GymGuid, Level, CurPrestige });
  const [low, high] = [gym(2, step - 10), gym(3, 10)];
  for (const [before, after] of [[low, high], [high, low]] as const) {
    gymData.preFightGymInfoClone = before;
    gymData.info = { GymList: [after] } as never;
    expect(getGymResult()?.prestige).toBe(20);
  }
});
