/*
 * Tests the data models behind `data()` without a network or a real clock. The hooks put a fake
 * server and a fake second in front of every test: the server records each request by name and
 * answers it at once, and the time moves only when a test adds to `second`. The tests then feed
 * the models with server messages made by hand and check what they keep, which requests they send
 * and which screens or events they trigger. After each test the root is discarded, so that the
 * next call of `data()` builds new models.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  BattleInitPet, FriendBaseInfo, FriendHelpPet, Item, Pet, S2C_MailInfo, S2C_MailList, S2C_MainBattleEventData, S2C_NoticePlayerCompareFight, S2C_PushGiftInfo, S2C_SendNewEventData,
  S2C_SyncChangeBall, S2C_SyncChangeFriendStatus, ShelvesBallItem,
} from '@proto';
import { enableDecompose, requestEnableDecomposeInfo } from '@/config/queries/busy-pets.ts';
import { GetGlobalTable } from '@/config/tables/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { tables } from '@/framework/higher-layers.ts';
import { mockServer } from '@/net/fixture.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { storage } from '@/platform/storage.ts';
import { useTables } from '../../tools/tables/sample.ts';
import { FriendChange } from './enums.ts';
import { BagPet, BattleType, data, GameDataMgr, guide, RankType, screens } from './index.ts';
import { init } from './init.ts';

const START = 1_000_000;
/**
 * The current time that the models see. Tests add to it to let cached replies grow old.
 */
let second = START;
/** Requests that have gone out, by name; each is answered at once with a success. */
let sent: [name: string, request: object][] = [];

useTables({
  item: [{ Id: 1, Name: '金币', Classify: ItemClassify.NOTINBAG }, { Id: 201001, Name: '精灵球', Classify: ItemClassify.PROP }, { Id: 101001, Name: '蛙', Classify: ItemClassify.PET }],
  global: [{ Key: 'ballMartSingleMax', Param: [10] }, { Key: 'ballMartShelvesMax', Param: [12] }],
  ballMart: [{ Id: 1, BallId: 201001, SuggestPrice: 120 }, { Id: 2, BallId: 307004, SuggestPrice: 50 }],
});
tables.GetGlobalTable = GetGlobalTable;

beforeEach(() => {
  second = START;
  sent = [];
  for (const way of ['log', 'warn', 'error'] as const) vi.spyOn(console, way).mockImplementation(() => {});
  // Mocked on the prototype, so that it also holds for a clock object that is created later. The
  // function reads `second` at each call; a fixed return value would miss the steps that a test
  // makes.
  vi.spyOn(GameTimeMgr.prototype, 'secondTime', 'get').mockImplementation(() => second);
  mockServer((request, answer, name) => {
    sent.push([name, request]);
    answer();
  });
});
afterEach(() => {
  // Must come before the mocks are restored, because `disponse` writes to the console, which is
  // silenced only until then.
  data().disponse();
  vi.restoreAllMocks();
});

// `seconds` is the first age at which a reply is too old, not the last at which it is still good.
// With 61, a reply that is 60 seconds old is still used.
test.each<[what: string, seconds: number, read: (root: GameDataMgr) => void]>([
  ['card of another player', 600, (root) => root.getOtherPlayerInfo('7')],
  ['who is catching', 60, (root) => root.friendData.getFriendIsCatchData()],
  ['lent pets', 61, (root) => root.helpPetData.getFriendHelpData()],
  ["friends' boxes", 601, (root) => root.skyTowerData.getSkyTowerFriendBoxData()],
  ['battle records', 11, (root) => root.pvpData.getPvpHistoryByTypeId(BattleType.竞技场)],
  ['power board', 30, (root) => root.rankData.getFightRankData()],
  ['board of the main line', 180, (root) => root.rankData.getMainPassRankData()],
  ['board by kind', 30, (root) => root.rankData.getSingleRankData(RankType.等级)],
  ['tower board of all servers', 600, (root) => root.rankData.getSkyTowerGlobalRankData()],
])('%s: the cached reply is used for less than %i seconds, then requested again', (_, seconds, read) => {
  read(data());
  // One second before the limit: for 600 this is an age of 599, and the reading below must not
  // send anything. The next step makes the age exactly 600, which must send the second request.
  second += seconds - 1;
  read(data());
  expect(sent).toHaveLength(1);
  second += 1;
  read(data());
  expect(sent).toHaveLength(2);
});

test('data that red dots and lists need is requested without a spinner, which would swallow the taps of the player', () => {
  const { pvpData, searchData } = data();
  pvpData.getPvpLeagueData(null, false);
  searchData.getSearchData(null, false);
  // The fourth argument of `Send` is the spinner. Both calls above must pass their `false` on to
  // it.
  expect(vi.mocked(NetMgr.prototype.Send).mock.calls.map(([, , , spinner]) => spinner)).toEqual([false, false]);
});

test('pets can be released although the server refuses the data of a play mode, as it may between two seasons', () => {
  init();
  const refusals: (() => void)[] = [], redraw = vi.fn(), pet = new BagPet().init(Pet.create({ Guid: '1', ConfigId: 101001 }));
  // Replaces the server that answers at once. Refusals are collected and sent later, so that the
  // test can look at the state while the requests are still open.
  mockServer((_, answer) => void refusals.push(() => answer({ Code: -52 })));
  // The handler passes on what `enableDecompose` returns at the moment of the event. This also
  // checks the order: if the event came before the refusal was recorded, the last call would carry
  // `false`.
  ListenerMgr.inst.on(GameEventType.PetsInModes_update, redraw, () => redraw(enableDecompose(pet)));
  requestEnableDecomposeInfo();
  expect(enableDecompose(pet)).toBe(false);
  for (const refuse of refusals) refuse();
  expect(redraw).toHaveBeenLastCalledWith(true);
});

test('after a card was requested from the wrong server, it can be requested from the right one', () => {
  const servers: number[] = [];
  // Only server 2 knows the player. The refusal from server 1 leaves no card behind, so the second
  // call may send a new request.
  mockServer(({ RealSvrId }, answer) => {
    servers.push(RealSvrId);
    answer({ Code: RealSvrId === 2 ? 1 : -52 });
  });
  // The third call names server 1 again but sends nothing, since cards are kept by player id alone
  // and the one from server 2 is already there.
  for (const server of [1, 2, 1]) data().getOtherPlayerInfo('7', server);
  expect(servers).toEqual([1, 2]);
});

const duel = (PlayerId: string, Status = 0) => S2C_NoticePlayerCompareFight.create({ PlayerId, Status });
/**
 * The replies to duel requests that went out, in the order of sending. Status 1 accepts and 2
 * refuses.
 */
const answers = () => sent.filter(([name]) => name === 'C2S_ResCompareFight').map(([, request]) => request);

test("duel requests wait for the player's decision, and accepting one refuses the others", () => {
  const open = vi.spyOn(screens, 'open');
  data().requestData.addPvpNotice(duel('a'));
  data().requestData.addPvpNotice(duel('b'));
  // The second request of the same player must not add another entry: the list below still holds
  // only 'a' and 'b'.
  data().requestData.addPvpNotice(duel('a'));
  expect(open).toHaveBeenLastCalledWith('UI_好友_交互提示', data().requestData.commonRequests);
  expect(data().requestData.commonRequests).toMatchObject([{ PlayerId: 'a', LeftTime: 10 }, { PlayerId: 'b' }]);
  // The argument is the request that is spared. Only 'b' gets a refusal; this call sends no answer
  // to 'a', yet it empties the whole list.
  data().requestData.delAllRequest(data().requestData.commonRequests[0]);
  expect(answers()).toEqual([{ PlayerId: 'b', Status: 2 }]);
  expect(data().requestData.commonRequests).toEqual([]);
});

test('players who challenge each other fight at once, and a busy player refuses duels automatically', () => {
  // The player has challenged 'a' and waits for the fight. A request from 'b' is therefore
  // refused, while one from 'a' is accepted without asking.
  data().requestData.pvpCurrentPlayerId = 'a';
  data().requestData.addPvpNotice(duel('b'));
  data().requestData.addPvpNotice(duel('a'));
  // If the connection breaks before the fight arrives, others can challenge the player again.
  expect(data().requestData.pvpCurrentPlayerId).toBeNull();
  // A running guide is what makes the player busy here. The id was cleared just before, so the
  // refusal of 'c' can't come from an open challenge.
  vi.spyOn(guide, 'isGuiding').mockReturnValue(true);
  data().requestData.addPvpNotice(duel('c'));
  expect(answers()).toEqual([{ PlayerId: 'b', Status: 2 }, { PlayerId: 'a', Status: 1 }, { PlayerId: 'c', Status: 2 }]);
  expect(data().requestData.commonRequests).toEqual([]);
});

test('ending a friendship takes back the pet that this friend had lent', () => {
  const { friendData, helpPetData } = data(), friends = ['7', '8'].map((PlayerId) => FriendBaseInfo.create({ PlayerId }));
  friendData.addFriendList(friends);
  // The two lent pets come from different friends, so the test notices if the end of one
  // friendship clears both.
  Object.assign(helpPetData, { skyHelpPet: FriendHelpPet.create({ PlayerId: '7' }), helpPet: FriendHelpPet.create({ PlayerId: '8' }) });
  friendData.onFriendStatusChange(S2C_SyncChangeFriendStatus.create({ Flag: FriendChange.removed, FriendBaseInfo: friends[0] }));
  expect([helpPetData.skyHelpPet, helpPetData.helpPet?.PlayerId]).toEqual([null, '8']);
});

test('a friend who was praised today can be praised again the next day', () => {
  const { friendData } = data();
  friendData.setFriendPraiseIdList(['7']);
  friendData.resetFriendData();
  expect(friendData.friendPraisedPlayerIdList).toEqual([]);
});

test('the bag adds up all stacks of an item, and a new amount of a currency replaces the old one', () => {
  const { bagData } = data();
  // Feeds a single stack, as the server does when an amount changes. `Guid` tells stacks of the
  // same item apart.
  const put = (Id: number, Guid: string, Count: number) => bagData.InitItems({ BagItemList: [Item.create({ Id, Guid, Count })] });
  put(1, '1', 5);
  put(1, '1', 9);
  put(201001, 'x', 3);
  put(201001, 'y', 4);
  put(999, 'unknown', 1);
  // The currency went from 5 to 9 and isn't added up to 14. The two stacks give 3 + 4 = 7. Item
  // 999 has no row in the item table and counts as 0.
  expect([1, 201001, 999].map((id) => bagData.getItemAmount(id))).toEqual([9, 7, 0]);
  // An amount of 0 removes this stack only, which leaves the 4 of stack 'y'.
  put(201001, 'x', 0);
  expect(bagData.getItemAmount(201001)).toBe(4);
  expect(bagData.getItemInfo(101001)).toBeNull();
  // The number of free slots isn't cut off at 0. One stack is still held and this test sets no bag
  // size.
  expect(bagData.getEmptyGridNum(ItemClassify.PROP)).toBe(-1);
});

test("a team pet's combat power with stats carried over from a battle is separate from its normal one", () => {
  const stats = { Atk: 10, Def: 10, MAtk: 10, MDef: 10, Speed: 10 };
  const pet = new BagPet().initByTeamPet(BattleInitPet.create({ PetData: { ConfigId: 101001, Propertys: [{ Hp: 100.9, ...stats }] }, BattleTempProperty: { ...stats, Hp: 1, Atk: 5 } }));
  // 100.9 HP and five stats of 10 make 150.9, of which the fraction is dropped. With the Atk of 5
  // from the battle it is 145; the HP of 1 carried over doesn't count, or the result would be far
  // lower. The base HP keeps its fraction.
  expect([pet.getBattle, pet.getTempBattleFight, pet.getBaseHP()]).toEqual([150, 145, 100.9]);
});

test("the market removes sold and expired offers, and its price is the average of the players' offers", () => {
  const { marketData, playerData } = data();
  playerData.info.Player!.Id = 'me';
  // `left` is the number of seconds until the offer ends, so 0 means that it has expired already.
  const offer = (ShopId: string, BallUnitPrice: number, left: number, PlayerId = '') => ShelvesBallItem.create({ ShopId, BallId: 201001, BallNum: 8, BallUnitPrice, BallTakeOffTime: second + left, PlayerId });
  marketData.initItem({ Code: 1, ItemList: [offer('P1', 20, 9, 'me'), offer('P2', 10, 9), offer('7', 99, 9), offer('P3', 1, 0)] });
  expect(marketData.getType(1).map((ball) => ball.BallUnitPrice)).toEqual([10, 20, 99]);
  // The average takes only the offers whose `ShopId` begins with P: (20 + 10) / 2 = 15, without
  // the 99. Of the 12 balls that a player may have on offer, 8 are taken by the player's own
  // offer, which leaves 4, less than the 10 allowed at once. The 50 is the price in the row of
  // ball 307004; 201004 has no row of its own.
  expect([marketData.getMarketPrice(201001), marketData.getDefaultPrice(201004), marketData.maxSellNum]).toEqual([15, 50 * 999, 4]);
  // The same sale is reported twice. The second report finds no offer and must not remove another
  // one instead, so P1 with its price of 20 remains.
  marketData.updateItem(S2C_SyncChangeBall.create({ List: [{ ExchangeType: 2, ShopId: 'P2' }, { ExchangeType: 2, ShopId: 'P2' }] }));
  expect(marketData.getMarketPrice(201001)).toBe(20);
});

test("the battle speed is read from the player's own setting, and an invalid speed becomes 1", () => {
  const { runtimeConfig } = data();
  // The key ends with the player's id, so players on one device don't share the setting. A kept 3
  // is taken over, while 9 is out of range and gives 1.
  for (const [kept, speed] of [['', 2], ['3', 3], ['9', 1]] as const) {
    storage.set('bs:7', kept);
    runtimeConfig.InitAfterPlayerLoadDone({ Id: '7' });
    expect(runtimeConfig.battleSpeed).toBe(speed);
  }
  // Assigning a speed is checked in the same way as reading a kept one.
  runtimeConfig.battleSpeed = 4;
  expect(runtimeConfig.battleSpeed).toBe(1);
});

test('what the server announces twice, or after a list that contains it, is listed once and up to date', () => {
  const { emailData, pushGiftData, hangupData } = data();
  hangupData.initEventList(S2C_MainBattleEventData.create({ SendEventList: [{ InstanceEventId: 1 }, { InstanceEventId: 2 }] }));
  emailData.updateData(S2C_MailList.create({ MailList: [{ MailId: 'a' }] }));
  // The second round repeats the same ids with a later time. An entry that is known already must
  // be replaced, not skipped, or the times below would stay at 1.
  for (const time of [1, 2]) {
    hangupData.addNewEvent(S2C_SendNewEventData.create({ NewEventData: [{ InstanceEventId: 1, EventEndTime: time }, { InstanceEventId: 3 }] }));
    emailData.addNewEmail(S2C_MailInfo.create({ MailId: 'a', CreateTime: time }));
    pushGiftData.addData(S2C_PushGiftInfo.create({ PushId: 5, PushEffectTime: time }));
  }
  // Event 1 is updated in its old place, before event 2, and the new event 3 goes to the end once.
  expect(hangupData.events.map(({ InstanceEventId, EventEndTime }) => [InstanceEventId, EventEndTime])).toEqual([[1, 2], [2, 0], [3, 0]]);
  expect(emailData.mails?.map(({ CreateTime }) => CreateTime)).toEqual([2]);
  expect(pushGiftData.data?.map(({ PushEffectTime }) => PushEffectTime)).toEqual([2]);
});
