/*
 * Checks the rules behind two catch windows without opening them: which room a player is sent to,
 * and how the scene data reckons the event's time and the radar's legend. The event's hours come
 * from small tables set before each test, and `at` fixes the server's clock, so the expected
 * seconds are exact.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { S2C_LegendPet, S2C_NotifyExcellenceComeData, S2C_UpdateLegendPet } from '@proto';
import { CatchRoomType, data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { useTables } from '../../../tools/tables/sample.ts';
import { chooseRoomType } from './room-choice.ts';

const sceneData = () => data().catchSceneData;
const at = (hour: number, minute: number) => vi.spyOn(GameTimeMgr.getInstance(), 'ServerTime', 'get').mockReturnValue(new Date(2026, 5, 3, hour, minute).getTime());
beforeEach(() => {
  // Each entry becomes a row with `Id`, `Key` and `Value`. The values are hour, minute and second
  // in turn, so the event opens from 12:00 to 13:00 and from 18:00 to 19:00.
  useTables({ excellenceComeConfig: Object.entries({ openTime: [12, 0, 0, 18, 0, 0], closeTime: [13, 0, 0, 19, 0, 0], preopenTime: [11, 55, 0, 17, 55, 0] }).map(([Key, Value], i) => ({ Id: i + 1, Key, Value })) });
});

test.each([
  ['no event', null, CatchRoomType.普通捕捉],
  ['free places, and pets left', [4, 10, 3], CatchRoomType.超越来袭],
  ['full, with pets left', [10, 10, 3], null],
  ['more players than places', [11, 10, 3], CatchRoomType.普通捕捉],
  ['full, and all caught', [10, 10, 0], CatchRoomType.普通捕捉],
])('"go catch" chooses the right kind of room for this state of the event: %s', (_, event, kind) => {
  // The counts are read as players, places and pets left. Only exactly 0 free places gives null:
  // 10 - 11 = -1 leads to the ordinary room.
  const [CurPlayerCount = 0, PlayerMaxCount = 0, RemainCount = 0] = event ?? [];
  expect(chooseRoomType(event && { CurPlayerCount, PlayerMaxCount, RemainCount })).toBe(kind);
});

// At 12:30 there are 30 minutes until 13:00, so 1800. With no pets left the wait is until 18:00,
// 5.5 hours or 19,800 seconds. At 19:30 it runs to 12:00 the next day, 16.5 hours or 59,400.
test.each([[12, 30, 2, 1800], [12, 30, 0, -19_800], [19, 30, 2, -59_400], [11, 0, 2, -3600]])('at %i:%i with %i rare pets left, the event has %i seconds left (negative: until the next one)', (hour, minute, RemainCount, seconds) => {
  at(hour, minute);
  sceneData().updateNotifyExcellenceComeData(S2C_NotifyExcellenceComeData.create({ List: [{ MapId: 9001, RemainCount }] }));
  expect(sceneData().getOpenChaoyueTime()).toBe(seconds);
});

test('a radar search that finds nothing keeps the last legend, and only an unseen legend counts as new', () => {
  at(9, 0);
  // The legend appeared 600 seconds ago and stays for 3600, which leaves the 3000 expected below.
  const PetStartTime = GameTimeMgr.getInstance().secondTime - 600;
  expect(sceneData().setRadarPet(S2C_LegendPet.create({ PetId: 7, PetStartTime, List: [{ PetId: 7, IsNew: 1 }] }))).toBe(true);
  expect(sceneData().setRadarPet(S2C_UpdateLegendPet.create({ Code: 1009 }))).toBe(false);
  expect([sceneData().radarPet.PetId, sceneData().getRadarSecondsLeft()]).toEqual([7, 3000]);
  expect(sceneData().setRadarPet(S2C_UpdateLegendPet.create({ PetId: 7, PetStartTime, List: [{ PetId: 7, IsNew: 0 }] }))).toBe(false);
});
