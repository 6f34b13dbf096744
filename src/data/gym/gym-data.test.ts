/*
 * Tests the gym data with the game's real tables, a fake clock and a fake server. Most requests
 * are answered at once, but the pages of the camp's gyms are sent by each test through `sendPage`,
 * so that a fetch can be interrupted or left incomplete. The player is '7' in camp 11, and gyms
 * made by `createHeldGym` belong to this player unless a test names another holder.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { GymInfo, S2C_GetSelfCampGym, S2C_Player } from '@proto';
import { readTablesFrom } from '@/config/read-tables.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { mockServer } from '@/net/fixture.ts';
import { data } from '../index.ts';

// The path is relative to the working directory, and the tables must have been built there before.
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

/**
 * Hands a page to the model and then answers the open request with the same fields. The page has
 * to be stored first, as the answer may complete the fetch.
 */
const sendPage = (fields: Parameters<typeof S2C_GetSelfCampGym.create>[0]) => {
  gyms().addCampPage(S2C_GetSelfCampGym.create({ Code: 1, ...fields }));
  page(fields);
};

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
  // At 60 seconds the list is still good. Further down, 61 seconds after the second request, it is
  // too old.
  second += 60;
  gyms().getCurrentLandGymData();
  expect(count('C2S_GetGymData')).toBe(1);
  // A second merged land makes the list outdated at once, although no time passes.
  merged = [1, 2];
  gyms().getMyGymData();
  gyms().getCurrentLandGymData();
  expect(count('C2S_GetGymData')).toBe(2);
  second += 61;
  gyms().getCurrentLandGymData();
  expect(count('C2S_GetGymData')).toBe(3);
});

test.each(['arrive', 'arrive again after a reconnect'])("the camp's gyms are complete when all their pages %s", (when) => {
  const done = vi.fn(), sendFirstPage = () => sendPage({ GymList: [createHeldGym(1101)] });
  gyms().getMyCampData(done);
  sendFirstPage();
  if (when !== 'arrive') {
    ListenerMgr.inst.event(ListenerType.Net_DisConnect, ['', 0]);
    ListenerMgr.inst.event(ListenerType.Net_Reconnect_Succ);
    // The first page comes a second time after the reconnect. The final count of 2 instead of 3
    // shows that the pages from before the break were dropped.
    sendFirstPage();
  }
  expect(done).not.toHaveBeenCalled();
  sendPage({ GymList: [createHeldGym(1102, 'else')], IsEnd: 1 });
  expect(done).toHaveBeenCalledOnce();
  // Gym 1102 has another holder of the same camp, so it is in the camp's list but not in the
  // player's.
  expect([gyms().myCampGyms!.GymList.length, gyms().myGymList!.map((gym) => gym.GymGuid)]).toEqual([2, [1101]]);
  // The next fetch begins anew. Servers without gyms send only a `Code`.
  gyms().getMyCampData(done);
  sendPage({});
  expect([gyms().myCampGyms!.GymList, done.mock.calls.length]).toEqual([[], 2]);
});

test("a gym that the player lost leaves every list, one taken by another camp leaves the camp's list", () => {
  gyms().getFullData(() => {});
  sendPage({ GymList: [createHeldGym(1101), createHeldGym(1102)], IsEnd: 1 });
  gyms().removeMyGym(1101);
  // The new holder belongs to camp 21, not to the player's camp 11, so the gym must leave the
  // camp's list as well as the player's.
  gyms().updateGymInfo(createHeldGym(1102, 'else', 21));
  expect([gyms().myInfo!.PlayerGymList, gyms().myCampGyms!.GymList, gyms().myGymList]).toEqual([[], [], []]);
});

test('a champion is locked until the gyms before are beaten, and the first unbeaten one is open', () => {
  gyms().getFullData(() => {});
  sendPage({ IsEnd: 1 });
  // No gym is beaten yet, so the search goes back past the gyms directly before the champion to
  // the first open one, whose id is 12xx.
  const champion = 1401, elite = gyms().getPreFightGymByGymId(champion);
  expect([gyms().checkGymTaskIsCanFightByGymId(champion), gyms().checkGymTaskIsPassByGymId(champion)]).toEqual([false, false]);
  expect([Math.floor(elite / 100), gyms().checkGymTaskIsCanFightByGymId(elite)]).toEqual([12, true]);
  // 0 means that no gym has to be beaten before this one.
  expect(gyms().getPreFightGymByGymId(1201)).toBe(0);
});

test("a defender's drive above the maximum doesn't raise the gym's average drive", () => {
  // 125 counts as 100, so the average is 139 / 3 = 46.3, rounded up to 47. Uncapped it would be
  // 55. The defender with a drive of 0 still counts in the divisor.
  expect(gyms().getGymDriveValue(GymInfo.create({ GymPetList: [{ DriveValue: 125 }, { DriveValue: 39 }, { DriveValue: 0 }] }))).toBe(47);
});
