import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GymInfo, S2C_GetSelfCampGym, S2C_Player } from '@proto';
import { readTablesFrom } from '@/config/read-tables.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { mockServer } from '@/net/fixture.ts';
import { data } from '../index.ts';

readTablesFrom('build/world/res/config_data');

const ME = '7';
let second = 0;
let merged: number[] = [];
/** Names of the requests. All are answered at once, except `C2S_GetSelfCampGym`, which the tests answer through `page`. */
let sent: string[] = [];
let page: (fields?: object) => void = () => {};
const gyms = () => data().gymData;
const createHeldGym = (GymGuid: number, holder = ME, Camp = 11) => GymInfo.create({ GymGuid, Camp, OccupiedStatus: 2, OccupiedPlayerList: [{ PlayerId: holder, Camp }] });
const count = (name: string) => sent.filter((s) => s === name).length;

beforeEach(() => {
  second = 1_000_000;
  merged = [1];
  sent = [];
  for (const way of ['log', 'warn', 'error'] as const) vi.spyOn(console, way).mockImplementation(() => {});
  vi.spyOn(GameTimeMgr.prototype, 'secondTime', 'get').mockImplementation(() => second);
  data().playerData.info = S2C_Player.create({ Player: { Id: ME, Camp: 11, DefaultLand: 1 } });
  mockServer((_, answer, name) => {
    sent.push(name);
    if (name === 'C2S_GetSelfCampGym') page = answer;
    else answer(name === 'C2S_GetMyGymData' ? { CurMergeStatus: merged, PlayerGymList: [{ GymGuid: 1101 }] } : {});
  });
});
afterEach(() => {
  // Drops the requests that are still unanswered.
  ListenerMgr.inst.event(ListenerType.Net_DisConnect, ['', 0]);
  data().disponse();
  vi.restoreAllMocks();
});

test('the gym list is requested again after a minute, or at once when more lands have merged', () => {
  gyms().getMyGymData();
  gyms().getCurrentLandGymData();
  second += 60;
  gyms().getCurrentLandGymData();
  expect(count('C2S_GetGymData')).toBe(1);
  merged = [1, 2];
  gyms().getMyGymData();
  gyms().getCurrentLandGymData();
  expect(count('C2S_GetGymData')).toBe(2);
  second += 61;
  gyms().getCurrentLandGymData();
  expect(count('C2S_GetGymData')).toBe(3);
});

test("two requests for the camp's gyms at the same time share one fetch, and both callbacks run", () => {
  const done = vi.fn();
  gyms().getMyCampData(done);
  gyms().getMyCampData(done);
  expect(count('C2S_GetSelfCampGym')).toBe(1);
  gyms().addCampPage(S2C_GetSelfCampGym.create({ GymList: [createHeldGym(1101)] }));
  expect(done).not.toHaveBeenCalled();
  gyms().addCampPage(S2C_GetSelfCampGym.create({ GymList: [createHeldGym(1102, 'else'), createHeldGym(1101)], IsEnd: 1 }));
  expect(done).toHaveBeenCalledTimes(2);
  expect([gyms().myCampGyms!.GymList.length, gyms().myGymList!.map((gym) => gym.GymGuid)]).toEqual([2, [1101]]);
});

test.each([
  ['the server has refused the first request', () => page({ Code: -7 })],
  ['the connection was lost', () => ListenerMgr.inst.event(ListenerType.Net_DisConnect, ['', 0])],
])("the camp's gyms can be fetched again after %s", (_, ends) => {
  const lost = vi.fn(), done = vi.fn();
  gyms().getMyCampData(lost);
  ends();
  // After a reconnect, the request is sent again and its answer still counts.
  gyms().addCampPage(S2C_GetSelfCampGym.create({ GymList: [createHeldGym(1101)], IsEnd: 1 }));
  expect(gyms().myGymList).toHaveLength(1);
  gyms().getMyCampData(done);
  expect(count('C2S_GetSelfCampGym')).toBe(2);
  gyms().addCampPage(S2C_GetSelfCampGym.create({ IsEnd: 1 }));
  expect([lost.mock.calls.length, done.mock.calls.length]).toEqual([0, 1]);
});

test("a gym that the player lost leaves every list, one taken by another camp leaves the camp's list", () => {
  gyms().getFullData(() => {});
  gyms().addCampPage(S2C_GetSelfCampGym.create({ GymList: [createHeldGym(1101), createHeldGym(1102)], IsEnd: 1 }));
  gyms().removeMyGym(1101);
  gyms().updateGymInfo(createHeldGym(1102, 'else', 21));
  expect([gyms().myInfo!.PlayerGymList, gyms().myCampGyms!.GymList, gyms().myGymList]).toEqual([[], [], []]);
});

test('a champion is locked until the gyms before are beaten, and the first unbeaten one is open', () => {
  gyms().getFullData(() => {});
  gyms().addCampPage(S2C_GetSelfCampGym.create({ IsEnd: 1 }));
  const champion = 1401, elite = gyms().getPreFightGymByGymId(champion);
  expect([gyms().checkGymTaskIsCanFightByGymId(champion), gyms().checkGymTaskIsPassByGymId(champion)]).toEqual([false, false]);
  expect([Math.floor(elite / 100), gyms().checkGymTaskIsCanFightByGymId(elite)]).toEqual([12, true]);
  expect(gyms().getPreFightGymByGymId(1201)).toBe(0);
});

test("a defender's drive above the maximum doesn't raise the gym's average drive", () => {
  expect(gyms().getGymDriveValue(GymInfo.create({ GymPetList: [{ DriveValue: 125 }, { DriveValue: 39 }, { DriveValue: 0 }] }))).toBe(47);
});
