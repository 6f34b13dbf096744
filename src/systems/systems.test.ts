/*
 * Runs the real client against a real server in one process: a test logs in a player, disturbs the
 * connection or the server's messages, and checks what the client then knows, shows or asks again.
 * The server, its temporary folder and the client's singletons are shared by all tests, so each
 * player has a name of his own and `afterEach` takes the client back to the login. Messages cross
 * a socket and arrive later, hence the many `vi.waitFor`; a plain `expect` after one relies on the
 * order in which messages arrive.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import {
  BattleInitTeam, BattleRoundRecord, C2S_BackActCommGetAward, C2S_ExchangeItem, C2S_GetLegion, C2S_Lottery, C2S_ReconnectCatchRoom, C2S_SendFlower, S2C_BackActCommGetAward, S2C_EnterCatchRoom, S2C_ExchangeItem, S2C_GetLegion, S2C_Lottery, S2C_PetList, S2C_ReconnectCatchRoom, S2C_ReconnectCatchRoomInfo, S2C_SettleMainBoxReward, S2C_SyncChatInfo, typeOf,
} from '@proto';
import { ActBackType, catchRoom, ChatChannel, data, loginNote } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { PayMgr } from '@/data/shop/pay.ts';
import { playerState } from '@/config/higher-layers.ts';
import { AdType } from '@/config/enums.ts';
import * as configTables from '@/config/tables/index.ts';
import { type EventName, GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { startup, tables, windows } from '@/framework/higher-layers.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { ask } from '@/net/ask.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';
import { runFrame } from '@/platform/stage/frame.ts';
import { stage } from '@/platform/stage/stage.ts';
import { uiRoot } from '@/platform/ui/index.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { claimSpeciesReward, markSpeciesSeen } from '@/side/dex/requests.ts';
import { backToLoginScene } from '@/startup/back-to-login.ts';
import { saveFight } from '../../server/battle/replays.ts';
import type { Character } from '../../server/character/character.ts';
import { getDexState } from '../../server/character/dex.ts';
import { handlers as friendHandlers, getSocialState } from '../../server/modules/social/friends.ts';
import { startServer, type RunningServer } from '../../server/start.ts';
import { Visitor } from '../../server/visitor.ts';
import { ADMgr } from './ad-mgr.ts';
import { S2C_ReconnectCatchRoom as rejoin } from './rejoin.ts';
import { RootSystems } from './root-systems.ts';

/**
 * The tip for a request whose outcome is unknown because the connection broke before its answer.
 * Compared as exact text, so that other tips don't count.
 */
const UNSURE = '网络中断，刚才的操作可能没有完成';
const folder = mkdtempSync(join(tmpdir(), 'pellorin-state-'));
let server: RunningServer;
let frames: NodeJS.Timeout;

beforeAll(async () => {
  server = await startServer({ folder });
  // Fills the existing object instead of replacing it, so modules that have already imported
  // `tables` see the entries too.
  Object.assign(tables, configTables);
  initData();
  RootSystems.Init();
  // Each call advances the client by 16 ms but comes every 4 ms, so whatever counts in frames runs
  // up to four times as fast as the clock.
  frames = setInterval(() => runFrame(16), 4);
});
beforeEach(() => {
  for (const way of ['log', 'warn', 'error'] as const) vi.spyOn(console, way).mockImplementation(() => {});
  // A new mock around the real function for each test: it counts the calls that the client makes,
  // and the logout still happens. The direct calls in this file go past it and aren't counted.
  startup.backToLoginScene = vi.fn(backToLoginScene);
});
afterEach(() => {
  backToLoginScene();
  // The flag sits on a singleton that outlives the test; resetting it here keeps a value set by
  // one test out of the next.
  NetMgr.getInstance().kickass = false;
  vi.restoreAllMocks();
});
afterAll(async () => {
  clearInterval(frames);
  // Stopped before its folder is deleted, because the server was started on that folder.
  await server.stop();
  rmSync(folder, { recursive: true });
});

/** Logs in like the page does. Returns the player's character on the server. */
async function play(name: string): Promise<Character> {
  const visitor = await Visitor.enter(server, name);
  Object.assign(data().accountData, { token: visitor.token, connectTCPAddr: `ws://${server.address}` });
  // The client tries to reconnect only from within a scene: the test further down that sets the
  // scene to `null` expects no try at all.
  SceneMgr.getInstance().setCurrentScene(SceneId.battle);
  // Looks the character up by name, so two players online must not share one. If nobody by that
  // name is online, the result is undefined in spite of the `!`.
  return [...server.world.online.values()].find((c) => c.player.Name === name)!;
}
/**
 * Calls the server directly, not through the client's connection. That is why a command can still
 * give items right after 'drop'.
 */
const runCommand = (me: Character, name: string, ...args: (string | number)[]) => server.world.command(me, name, ...args);

/**
 * Lets requests sent by `action` count as caused by a tap. This holds only while `action` runs:
 * what it starts for later needs `uiRoot.continueTap`.
 */
function press(action: () => void): void {
  uiRoot.tappedObject = uiRoot;
  action();
  uiRoot.tappedObject = null;
}
/**
 * Counts only events raised after this call, so it has to come before the action that is meant to
 * raise them.
 */
function spyOnEvent(event: EventName) {
  const listener = vi.fn();
  ListenerMgr.inst.on(event, {}, listener);
  return listener;
}

test("after login the client has the player's data, and changes from the server raise their events", async () => {
  const me = await play('阿明');
  const { playerData, helpPetData, friendData, bagData, pushGiftData, taskData, activity } = data();
  expect(playerData).toMatchObject({ id: me.id, name: '阿明', Lv: 1 });
  expect(bagData.getItemAmount(1)).toBe(20_000);
  expect(bagData.getBagSpaceInfo(1)).toBe('1/200');
  expect(playerData.GetBattlePets().map((pet) => pet.id)).toEqual([101005]);
  expect(playerData.power).toBeGreaterThan(0);
  expect(playerState.itemAmount(201001)).toBe(50);
  expect([friendData.friends, taskData.allTasks!, activity.states].every((list) => list.length > 0)).toBe(true);
  // The first answer of the server's clock makes the client fetch the pets that friends lend.
  await vi.waitFor(() => expect(helpPetData.friendHelpInfo?.HelpPetList.length).toBeGreaterThan(0));

  const [bag, pets] = [GameEventType.Bag_item, GameEventType.Bag_petInfoChange].map(spyOnEvent);
  runCommand(me, 'give', 1, 500);
  runCommand(me, 'give', 101001, 1);
  runCommand(me, 'offer');
  // Waiting for the last of the three commands is enough: its message comes after those of the two
  // `give` commands, so the checks below needn't wait.
  await vi.waitFor(() => expect(pushGiftData.hasNewData).toBe(true));
  expect(bag).toHaveBeenCalledWith(1);
  expect(pets).toHaveBeenCalledWith(101001);
  expect(bagData.getItemAmount(1)).toBe(20_500);
  expect(bagData.getItemAmount(101001)).toBe(1);
  expect(pushGiftData).toMatchObject({ hasNewData: true, data: [{ PushId: 1 }] });

  const [first, second] = bagData.petsData.map((pet) => pet.info);
  // The list leaves out the first pet, repeats the second and brings a new one. All three are
  // expected afterwards, each once: the client merges by `Guid` and doesn't replace its list.
  me.push(S2C_PetList.create({ PetList: [second!, { ...second!, Guid: 'third' }] }));
  await vi.waitFor(() => expect(bagData.petsData.map((pet) => pet.guidS)).toEqual([first!.Guid, second!.Guid, 'third']));
});

test('the next player to log in sees no data of the previous one, and each message is handled once', async () => {
  const first = await play('先来');
  runCommand(first, 'give', 1, 777);
  runCommand(first, 'duel');
  // Makes sure that the first player's data really holds a duel request; otherwise its absence for
  // the second player would prove nothing.
  await vi.waitFor(() => expect(data().requestData.commonRequests.some((r) => 'LeftTime' in r)).toBe(true));
  const before = data();
  backToLoginScene();
  // A logout puts a new object in place of the old data. Anything taken from `data()` before it
  // belongs to the previous player and has to be read again.
  expect(data()).not.toBe(before);
  expect(data().playerData.id).toBe('');

  const second = await play('后到');
  expect(data().playerData.name).toBe('后到');
  expect(data().bagData.getItemAmount(1)).toBe(20_000);
  expect(data().requestData.commonRequests.some((r) => 'LeftTime' in r)).toBe(false);
  // A handler left over from the first login would store this line a second time, and the length
  // would not be 1.
  second.push(S2C_SyncChatInfo.create({ Channel: ChatChannel.currentService, PlayerId: first.id, Text: '你好' }));
  await vi.waitFor(() => expect(data().chatData.currentService).toHaveLength(1));
});

test('a lost connection is restored by a single reconnect, and play goes on', async () => {
  const me = await play('断线');
  const [started, back] = [ListenerType.Net_Reconnect_Start, ListenerType.Net_Reconnect_Succ].map(spyOnEvent);
  runCommand(me, 'drop');
  // Given while the client is cut off. The amount is checked without waiting once `back` was
  // called, so missed changes must be in place before that event: 20,000 + 7.
  runCommand(me, 'give', 1, 7);
  await vi.waitFor(() => expect(back).toHaveBeenCalled());
  expect(data().bagData.getItemAmount(1)).toBe(20_007);
  expect(started).toHaveBeenCalledTimes(1);
  expect(startup.backToLoginScene).not.toHaveBeenCalled();
  // Shows that the new connection carries fresh messages as well: 20,007 + 5 = 20,012.
  runCommand(me, 'give', 1, 5);
  await vi.waitFor(() => expect(data().bagData.getItemAmount(1)).toBe(20_012));
});

test('a reply lost with the connection arrives after the reconnect, and the purchase is paid only once', async () => {
  const me = await play('读者'), { bagData, pvpData } = data(), read = vi.fn(), bought = vi.fn(), lost = vi.fn(), TICKET = 16, has = () => bagData.getItemAmount(TICKET), before = has();
  const buy = (done = bought) => ask({}, C2S_ExchangeItem.create({ ItemId: TICKET, ItemCount: 1 }), S2C_ExchangeItem, done, { lost });
  // Holds back both kinds of answer on the server's side, so the requests are carried out while
  // the client goes on waiting for them.
  me.link!.hold('S2C_GetLegion');
  me.link!.hold('S2C_ExchangeItem');
  pvpData.getPvpLegionTeamData(read);
  buy();
  // The change to the bag comes in a message of its own, which isn't held. It proves that the
  // server has made the purchase although its answer is still missing.
  await vi.waitFor(() => expect(has()).toBe(before + 1));
  // Buys again before the server has taken the player back: the answer to the first purchase must not be taken for that of the second.
  const again = vi.fn();
  ListenerMgr.inst.once(ListenerType.Net_OnConnectSuccess, again, () => buy(again));
  runCommand(me, 'drop');
  await vi.waitFor(() => expect(read).toHaveBeenCalledTimes(1));
  // Compares the whole list of calls, so a second answer would fail here as much as a wrong one.
  expect(bought.mock.calls).toMatchObject([[{ Code: 1, Reward: { ItemId: TICKET } }]]);
  // The second purchase is reported as lost exactly once and never answered, and the bag has grown
  // by one ticket, not two.
  expect([again.mock.calls.length, lost.mock.calls.length, has()]).toEqual([0, 1, before + 1]);
});

test.each(['once', 'again during the reconnect'])("an early reply isn't taken for that of a later request lost with the connection: disconnected %s", async (times) => {
  // The length of `times` (4 or 26) only serves to give each run a player of its own.
  const me = await play(`回声${times.length}`), back = spyOnEvent(ListenerType.Net_Reconnect_Succ), bought = vi.fn(), lost = vi.fn();
  const buy = (done: () => void) => ask({}, C2S_ExchangeItem.create({ ItemId: 16, ItemCount: 1 }), S2C_ExchangeItem, done, { lost });
  // The second request goes out from the callback of the first and is identical to it, so a
  // repeated first answer would fit it by type.
  buy(() => {
    // The next request doesn't reach the server.
    Object.assign(me.link!, { receive() {} });
    buy(bought);
    // The delay lets the second request leave on the old connection, where it is swallowed,
    // instead of being sent on the new one.
    setTimeout(() => runCommand(me, 'drop'), 50);
  });
  const sleep = () => {
    // The next `Send` reports success but sends nothing, as if the page had fallen asleep. Run on
    // `Net_OnConnectSuccess`, it hits the reconnect's own request.
    vi.spyOn(NetMgr.getInstance(), 'Send').mockReturnValueOnce(true);
    // Wakes the page only after the current handlers are done, when the request has already been
    // swallowed. The reconnect then has to start over.
    setTimeout(() => stage.emit('focus'));
  };
  if (times !== 'once') ListenerMgr.inst.once(ListenerType.Net_OnConnectSuccess, sleep, sleep);
  await vi.waitFor(() => expect(back).toHaveBeenCalled());
  // Even when the reconnect had to run twice, the request is reported as lost only once.
  expect([bought.mock.calls.length, lost.mock.calls.length]).toEqual([0, 1]);
});

test('after a purchase on a dying connection the player reads that it may not have gone through', async () => {
  const me = await play('白按'), tip = vi.spyOn(windows, 'showTip'), lost = vi.fn();
  // Comes before the purchases, so both are made on a connection that is already ending.
  runCommand(me, 'drop');
  const buy = () => ask({}, C2S_ExchangeItem.create({ ItemId: 16, ItemCount: 1 }), S2C_ExchangeItem, undefined, { lost });
  // A request that was sent without a tap brings no tip, but one that a tap sends later does.
  buy();
  // `continueTap(buy)` is evaluated while the tap is still set, but the microtask runs after
  // `press` has cleared it. The wrapped function has to carry the tap along.
  press(() => queueMicrotask(uiRoot.continueTap(buy)));
  await vi.waitFor(() => expect(lost).toHaveBeenCalledTimes(2));
  // Both purchases were lost, yet there is one tip: the untapped one brings none.
  expect(tip.mock.calls.filter(([text]) => text === UNSURE)).toHaveLength(1);
});

test.each(['answer', 'request'])('an ad watched to its end is rewarded once, even if a broken connection swallows the %s', async (lost) => {
  const me = await play(`看${lost}`), { bagData, playerData } = data(), back = spyOnEvent(ListenerType.Net_Reconnect_Succ), paid = vi.fn(), tip = vi.spyOn(windows, 'showTip');
  const watch = () => press(() => ADMgr.getInstance().SendWatchAD(AdType.精灵球捕捉, 0, paid));
  // Two ways to lose the exchange: after 'drop' the request itself goes astray; with `hold` the
  // server has counted the ad and only its answer is missing.
  if (lost === 'request') runCommand(me, 'drop');
  else me.link!.hold('S2C_WatchAD');
  watch();
  // Waits until the server has counted the ad, which the client learns from another message than
  // the held answer. Closing earlier could lose the request instead.
  if (lost === 'answer') await vi.waitFor(() => expect(playerData.getADCount(AdType.精灵球捕捉)).toBe(2));
  me.link?.close(true);
  await vi.waitFor(() => expect(back).toHaveBeenCalled());
  // One ad brings 5 of item 201001: 50 at the start, 55 now. 60 would mean that repeating the
  // request had paid twice.
  await vi.waitFor(() => expect([paid.mock.calls.length, playerData.getADCount(AdType.精灵球捕捉), bagData.getItemAmount(201001)]).toEqual([1, 2, 55]));
  expect(tip).not.toHaveBeenCalledWith(UNSURE);
  // A second ad must still work, so the first can't have left anything pending: 55 + 5 = 60.
  watch();
  await vi.waitFor(() => expect(bagData.getItemAmount(201001)).toBe(60));
});

test.each([
  ['by the connection', 'release', [10, 15]],
  // The second claim hadn't been sent yet.
  ['by a lost connection', 'drop', [10]],
] as const)("a reward's claim isn't answered by the late response to an earlier request, which brings none: delayed %s", async (_, end, rewards) => {
  // Takes the first species in the table for each of the generations 1 and 2; their rewards differ
  // (10 and 15), which tells the two claims apart below.
  const me = await play(`图鉴${end}`), showRewards = vi.fn(), species = [1, 2].map((generation) => configTables.GetKivadexTable().all().find(({ Sub_type }) => Sub_type === generation)!.Item_id);
  UIMgr.add({ showRewardItemsPopup: showRewards });
  for (const id of species) runCommand(me, 'give', id, 1);
  await vi.waitFor(() => expect(data().kivaDexData.getCollectPetInfo(species[1]!)).toBeTruthy());
  runCommand(me, 'hold', 'S2C_ItemCollect_NewClear');
  // Its response has the same type as those of the claims and comes first, but brings no reward.
  // Taken for the first claim's, it would shift the answers by one.
  markSpeciesSeen(species[0]!, 1);
  species.forEach((id, i) => claimSpeciesReward(id, i + 1));
  // The server has now paid the first claim while the client still lacks the response. Only then
  // does the delay end, by release or by drop.
  await vi.waitFor(() => expect(getDexState(me).paid).toContain(species[0]));
  runCommand(me, end);
  await vi.waitFor(() => expect(showRewards.mock.calls.map(([[item]]) => item.ItemNum)).toEqual(rewards));
});

test('paid packs, and gifts and gacha draws whose window has closed, show their rewards; an open window shows its own', async () => {
  const me = await play('买家');
  // `flat(2)` unwraps calls and their arguments down to single items, giving everything shown so
  // far in order. Both ways of showing rewards lead to this one spy.
  const showRewardsNext = vi.fn(), onClaimed = vi.fn(), getShownItems = () => showRewardsNext.mock.calls.flat(2).map(({ ItemId }) => ItemId), pack = [14, 201003, 201002];
  UIMgr.add({ showRewardItemsPopup: showRewardsNext });
  vi.spyOn(windows, 'showRewards').mockImplementation(showRewardsNext);
  PayMgr.getInstance().purchase('com.pellorin.zhi_6');
  await vi.waitFor(() => expect(getShownItems()).toEqual(pack));
  // `onClaimed` is both the callback and the caller that owns the request. It stands for a window,
  // and `offAllCaller(onClaimed)` for closing it.
  const claim = (ActType: number) => ask(onClaimed, C2S_BackActCommGetAward.create({ ActType }), S2C_BackActCommGetAward, onClaimed);
  claim(ActBackType.Act_Back_Type_7天签到);
  await vi.waitFor(() => expect(onClaimed).toHaveBeenCalled());
  // The window was open and got the answer through its callback, so the general popup must stay
  // out of it: still only the pack's items.
  expect(getShownItems()).toEqual(pack);
  claim(ActBackType.Act_Back_Type_开服礼包);
  // Removes the caller before the answer arrives. The gift then has nobody to show it, and the
  // general popup has to step in.
  ListenerMgr.inst.offAllCaller(onClaimed);
  await vi.waitFor(() => expect(getShownItems().slice(pack.length)).toEqual([101048, 2, 201001, 14]));
  // Pushed without any request, like a draw whose window has gone.
  me.push(S2C_Lottery.create({ Code: 1, ItemList: [{ ItemId: 101001, ItemNum: 1 }] }));
  await vi.waitFor(() => expect(getShownItems().at(-1)).toBe(101001));
  showRewardsNext.mockClear();
  // Has an owner but no callback, so the reward still has to be shown, and just once: one draw
  // gives one item.
  ask(data().lotteryData, C2S_Lottery.create({ Type: 1, Count: 1 }), S2C_Lottery);
  await vi.waitFor(() => expect(showRewardsNext).toHaveBeenCalled());
  expect(getShownItems()).toHaveLength(1);
});

test('after a reconnect each message has arrived once, and idle rewards and events match the server', async () => {
  const me = await play('两次'), net = NetMgr.getInstance(), { hangupData } = data(), back = spyOnEvent(ListenerType.Net_Reconnect_Succ), receivedTexts: string[] = [];
  // Counts only lines from player '7', so other chat can't disturb the result.
  net.Listen(NetId.S2C_SyncChatInfo, receivedTexts, ({ PlayerId, Text }: S2C_SyncChatInfo) => PlayerId === '7' && receivedTexts.push(Text));
  const say = (Text: string) => {
    const line = S2C_SyncChatInfo.create({ Channel: ChatChannel.currentService, PlayerId: '7', Text });
    me.push(line);
    // For a reconnect the server keeps the encoded bytes, not this object: changing it now must have no effect.
    line.Text = 'changed since';
  };
  runCommand(me, 'event', 1);
  // Tells only the client about these 100 items. After the reconnect they must be gone, because
  // the client then takes over the server's state.
  me.push(S2C_SettleMainBoxReward.create({ HangupBoxReward: [{ ItemId: 1, ItemNum: 100 }] }));
  // A line that was held and then released must not come again after the reconnect, nor swap
  // places with the one that follows it.
  runCommand(me, 'hold', 'S2C_SyncChatInfo');
  say('held back');
  runCommand(me, 'release');
  say('read');
  await vi.waitFor(() => expect(receivedTexts).toHaveLength(2));
  // Simulates a sleeping page: its browser still takes messages and answers pings, but the client doesn't see them.
  const lastMessage = new Promise((done) => Object.assign((net.socket as unknown as { ws: WebSocket }).ws, { onmessage: done }));
  say('unread');
  // The browser has received the line but the client hasn't handled it. Arrival at the socket must
  // therefore not count as read, and the line has to come again.
  await lastMessage;
  setTimeout(() => runCommand(me, 'drop'), 50);
  await vi.waitFor(() => expect(back).toHaveBeenCalled());
  expect([receivedTexts, hangupData.events.length]).toEqual([['held back', 'read', 'unread'], 1]);
  expect(hangupData.getRandRewardItems().filter((item) => item.ItemId === 1 && item.ItemNum >= 100)).toEqual([]);
});

test.each(['pages', 'request'])('a replay loads completely, even if a broken connection swallows the %s', async (lost) => {
  const me = await play(`重看${lost}`), { pvpData } = data(), teams = [BattleInitTeam.create({ PlayerId: me.id })], rounds = Array.from({ length: 20 }, (_, CurRound) => BattleRoundRecord.create({ CurRound }));
  const id = saveFight(server.world, teams, { won: true, rounds, remaining: new Map() }), seen = vi.fn(), pushSpy = vi.spyOn(me.link!, 'push');
  if (lost === 'request') runCommand(me, 'drop');
  else me.link!.hold('S2C_GetBattleRecordData');
  pvpData.getPvpBattleRecordPlay(id, seen);
  // Held messages still pass through `push`, so the page with `IsEnd` shows that the server has
  // sent the whole replay and that all of its pages are stuck.
  if (lost === 'pages') await vi.waitFor(() => expect(pushSpy).toHaveBeenCalledWith(expect.objectContaining({ IsEnd: true })));
  // In the 'request' case nothing was awaited since the first drop, so the connection is cut twice
  // before the client can react.
  runCommand(me, 'drop');
  await vi.waitFor(() => expect(seen).toHaveBeenCalledTimes(1));
  // Arrays must match in length and order, so a missing, doubled or misplaced round among the 20
  // would fail.
  expect(pvpData.pvpBattleCurrentPlayRecord).toMatchObject({ TeamList: teams, RecordList: rounds });
});

test('a flower sent after midnight, while the player is disconnected, can be collected after the reconnect', async () => {
  const me = await play('夜花'), { friendData } = data(), [friend] = friendData.friends, sender = server.world.character(friend!.PlayerId)!;
  // Makes the friendship mutual on the server: the friend is in the player's list, but here the
  // player is added to the friend's.
  getSocialState(sender).friends.push(me.id);
  // At this event the connection is open but the reconnect isn't finished. The server's clock
  // jumps by a day (86,400 seconds) and the flower is sent within that gap.
  ListenerMgr.inst.once(ListenerType.Net_OnConnectSuccess, me, () => {
    server.world.jump(86_400);
    friendHandlers.C2S_SendFlower!(sender, C2S_SendFlower.create({ PlayerId: me.id }));
  });
  // Reads the status inside the event's handler, so the friend data must already be up to date
  // when the event is raised, not some time later.
  const flowerStatus = new Promise((done) => ListenerMgr.inst.once(ListenerType.Net_Reconnect_Succ, me, () => done(friendData.getFriendInfoById(sender.id)!.PendGetFlowerStatus)));
  runCommand(me, 'drop');
  expect(await flowerStatus).toBe(1);
});

test.each([
  ['in a scene, after one try', SceneId.home, 1],
  ['on the way into the game, without a try', null, 0],
])("a connection that can't be restored shows a dialog leading back to the login: %s", async (_, scene, tries) => {
  const me = await play(`丢${tries}`);
  const dialog = vi.fn((..._args: unknown[]) => ({ view: {} }));
  UIMgr.add({ showPopupTipWindow1Btn: dialog as never });
  SceneMgr.getInstance().setCurrentScene(scene);
  // The login is over, so this address matters only to the reconnect, which is meant to fail
  // there.
  data().accountData.connectTCPAddr = 'ws://127.0.0.1:5259';
  const connect = vi.spyOn(NetMgr.getInstance(), 'Connect');
  runCommand(me, 'drop');
  await vi.waitFor(() => expect(dialog).toHaveBeenCalledTimes(1));
  expect(connect).toHaveBeenCalledTimes(tries);
  expect(dialog.mock.lastCall).toMatchObject(['网络断开', '网络断开连接，请重新登录', expect.anything(), 'SceneLoading', false]);
  // Without this flag, entering a scene would close the dialog.
  expect(dialog.mock.results[0]!.value).toMatchObject({ mDontDestroyAtCloseAll: true });
  // Takes the dialog's view away before its button's callback, the third argument, runs. The way
  // back to the login must not depend on the view.
  dialog.mock.results[0]!.value.view = null;
  (dialog.mock.lastCall![2] as () => void)();
  expect(startup.backToLoginScene).toHaveBeenCalled();
});

test.each(['Connect', 'Send'] as const)("a reconnect interrupted by the phone's sleep is started again on waking up: asleep after %s", async (step) => {
  const me = await play(`瞌睡${step}`), back = spyOnEvent(ListenerType.Net_Reconnect_Succ), dialog = vi.fn(() => ({ view: {} }));
  UIMgr.add({ showPopupTipWindow1Btn: dialog as never });
  // The chosen step claims success once without doing anything, so the reconnect hangs there as if
  // the phone had gone to sleep.
  const lost = vi.spyOn(NetMgr.getInstance(), step).mockReturnValueOnce(true);
  runCommand(me, 'drop');
  await vi.waitFor(() => expect(lost).toHaveBeenCalledTimes(1));
  stage.emit('focus');
  // Lets a minute pass in a single frame. A time limit left over from the interrupted attempt
  // would run out now and open the dialog.
  runFrame(60_000);
  await vi.waitFor(() => expect(back).toHaveBeenCalledTimes(1));
  expect(dialog).not.toHaveBeenCalled();
});

test("a reconnect that is still waiting for its connection ends with the logout, and doesn't disturb the login page", async () => {
  // `Connect` does nothing this once, so the reconnect is still waiting when the logout comes.
  const me = await play('先走'), dialog = vi.fn(() => ({ view: {} })), connect = vi.spyOn(NetMgr.getInstance(), 'Connect').mockReturnValueOnce();
  UIMgr.add({ showPopupTipWindow1Btn: dialog as never });
  runCommand(me, 'drop');
  await vi.waitFor(() => expect(connect).toHaveBeenCalledTimes(1));
  backToLoginScene();
  // A minute in one frame: a time limit that had survived the logout would show its dialog over
  // the login page.
  runFrame(60_000);
  expect(dialog).not.toHaveBeenCalled();
});

test("a kicked player reads why and isn't reconnected; a request pending then doesn't block the next player", async () => {
  const me = await play('被踢');
  const started = spyOnEvent(ListenerType.Net_Reconnect_Start);
  runCommand(me, 'kick');
  await vi.waitFor(() => expect(startup.backToLoginScene).toHaveBeenCalled());
  expect(loginNote.showShowPreError).toBe('服务器主动踢出');
  expect(started).not.toHaveBeenCalled();
  const answered = vi.fn(), read = () => ask({}, C2S_GetLegion.create(), S2C_GetLegion, answered);
  // Sent while nobody is logged in, so it gets no answer. If it still counted as pending after the
  // next login, it would hold back the same request below.
  read();
  await play('下一个');
  read();
  await vi.waitFor(() => expect(answered).toHaveBeenCalledTimes(1));
});

test('returning to a catch room is offered once per notice, tried three times, and never to another player', async () => {
  const me = await play('回房');
  const offer = vi.fn();
  UIMgr.add({ showPopupTipWindow2Btn: offer as never });
  const tip = vi.spyOn(windows, 'showTip');
  // Entering the home scene is the moment at which a pending offer is shown; the notice alone
  // shows none.
  const enterCity = () => ListenerMgr.inst.event(GameEventType.ToHomeScene);
  const noticed = vi.spyOn(catchRoom, 'onRejoinOffered');
  me.push(S2C_ReconnectCatchRoom.create({ RoomType: 0 }));
  await vi.waitFor(() => expect(noticed).toHaveBeenCalledTimes(1));
  enterCity();
  enterCity();
  expect(offer).toHaveBeenCalledTimes(1);
  const send = vi.spyOn(NetMgr.getInstance(), 'Send');
  // The fourth argument is the callback that accepts the offer.
  offer.mock.lastCall![3]();
  await vi.waitFor(() => expect(tip).toHaveBeenCalled());
  // The tip comes after the last try, so the count is final. Other requests go through `Send` too,
  // hence the filter by type.
  expect(send.mock.calls.filter(([request]) => typeOf(request) === C2S_ReconnectCatchRoom)).toHaveLength(3);

  // Seats that aren't offered: one whose time is over, one that the player gave up for another room, and one to which an open room has returned.
  me.push(S2C_ReconnectCatchRoom.create({ RoomType: 0, EndTime: me.world.second - 1 }));
  await vi.waitFor(() => expect(noticed).toHaveBeenCalledTimes(2));
  enterCity();
  for (const type of [S2C_EnterCatchRoom, S2C_ReconnectCatchRoomInfo]) {
    me.push(S2C_ReconnectCatchRoom.create({ RoomType: 0 }));
    // Waits until the seat is on offer before withdrawing it; otherwise the `false` below could be
    // the state from before the notice.
    await vi.waitFor(() => expect(rejoin.canReconnect).toBe(true));
    me.push(type.create({ Code: 1 }));
    await vi.waitFor(() => expect(rejoin.canReconnect).toBe(false));
  }
  enterCity();
  expect(offer).toHaveBeenCalledTimes(1);

  me.push(S2C_ReconnectCatchRoom.create({ RoomType: 0 }));
  // The fifth notice: the first, the expired one, two from the loop and this one. It is valid and
  // would be offered at the next `enterCity`, had the player not logged out.
  await vi.waitFor(() => expect(noticed).toHaveBeenCalledTimes(5));
  backToLoginScene();
  await play('路人');
  enterCity();
  expect(offer).toHaveBeenCalledTimes(1);
});
