/*
 * Tests what the player is told after a battle: season gains, the prestige change of a gym, and a
 * result window that updates while it is open. The tests work on the one shared `data()` object,
 * so values set by one test are still there in the next. Each test therefore sets or clears the
 * fields it depends on.
 */
import { GymInfo, S2C_GetLegion, S2C_GetPVPLeague, S2C_Send3V3NextBattle } from '@proto';
import { beforeAll, expect, test } from 'vitest';
import { GetGymCoordinatesTable, GetGymUpdateTable } from '@/config/tables/index.ts';
import { BattleType, data } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { ListenerMgr } from '@/framework/events.ts';
import { NetId } from '@/net/net-regist.ts';
import { runFrame } from '@/platform/stage/frame.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { init as initUi } from '@/ui/init.ts';
import { showUI } from '@/ui/index.ts';
import { getGymResult } from './gym-result.ts';
import { init } from './init.ts';
import { getSeasonResult } from './season-result.ts';
import { UI_战斗_结算 } from './settlement.ts';

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'battle');
  for (const begin of [initData, initUi, init]) begin();
});

test('a season result shows gained points and ranks only if the values before the fight are known', () => {
  const { pvpData } = data();
  expect(getSeasonResult(BattleType.竞技场)).toBeNull();
  pvpData.pvpLeagueInfo = S2C_GetPVPLeague.create({ PVPScore: 1240, CurRank: 37 });
  // Start values that aren't set must not count as 0, or the score gain would read "(+1240)".
  expect(getSeasonResult(BattleType.竞技场)).toEqual({ score: 1240, rank: 37, scoreWon: '', placesWon: '' });
  // 1240 - 1215 gives 25 points. A smaller rank is better, so places are counted the other way
  // round: 41 - 37 gives 4.
  Object.assign(pvpData, { pvpLeagueStartFightScore: 1215, pvpLeagueStartFightRank: 41 });
  expect(getSeasonResult(BattleType.竞技场)).toMatchObject({ scoreWon: '(+25)', placesWon: '(+4)' });
  // Falling from 30 to 37 gives 30 - 37 = -7, and a loss is shown as empty text.
  pvpData.pvpLeagueStartFightRank = 30;
  expect(getSeasonResult(BattleType.竞技场)).toMatchObject({ placesWon: '' });
  // Rank 0 means unranked: a legion then shows a text instead of a number, and no places are
  // counted.
  pvpData.pvpLegionTeamInfo = S2C_GetLegion.create({ Score: 5, Rank: 0 });
  expect(getSeasonResult(BattleType.军团)).toMatchObject({ rank: '未上榜', placesWon: '' });
});

test("a gym's prestige change is counted across level limits, both up and down", () => {
  const { gymData } = data(), GymGuid = GetGymCoordinatesTable().all()[0]!.GymID, step = GetGymUpdateTable().Get(2)!.TotalPrestige;
  const gym = (Level: number, CurPrestige: number) => GymInfo.create({ GymGuid, Level, CurPrestige });
  const [low, high] = [gym(2, step - 10), gym(3, step + 10)];
  // Both directions expect the size of the change without a sign: (step + 10) - (step - 10) = 20.
  for (const [before, after] of [[low, high], [high, low]] as const) {
    gymData.preFightGymInfoClone = before;
    gymData.info = { GymList: [after] } as never;
    expect(getGymResult()?.prestige).toBe(20);
  }
});

test('the result of a battle also shows a new score and the next fight if they arrive after it has opened', () => {
  const { pvpData } = data(), { inst: events } = ListenerMgr;
  Object.assign(pvpData, { pvpLegionTeamInfo: null, pvpLegionStartFightScore: 10 });
  const { ui, btn_confirm } = showUI(UI_战斗_结算, BattleType.军团, true, [], null, () => {});
  expect(ui.season.visible).toBe(false);
  // The data has to be in place before the event, because the redraw that follows reads it. The
  // gain is 25 - 10 = 15.
  pvpData.pvpLegionTeamInfo = S2C_GetLegion.create({ Score: 25 });
  events.event(`NetIn:${NetId.S2C_NotifyUpdateLegionData}`);
  runFrame(16);
  expect([ui.season.visible, ui.score.shownText, ui.following.visible]).toEqual([true, expect.stringContaining('(+15)'), false]);
  pvpData.pvpLegionNextBattleInfo = S2C_Send3V3NextBattle.create();
  events.event(`NetIn:${NetId.S2C_Send3V3NextBattle}`);
  runFrame(16);
  // A following fight replaces the season block, even though the score is still known.
  expect([ui.season.visible, ui.following.visible]).toEqual([false, true]);
  // Cleared so that the shared data holds no pending fight. The click then confirms, which stops
  // the timers and closes the window.
  pvpData.pvpLegionNextBattleInfo = null;
  btn_confirm.click();
});
