/*
 * Tests the network layer: error texts, the game clock, the connection, requests made through
 * `ask`, frame checksums and the log. The connection tests run a real `NetMgr` over a fake
 * WebSocket whose handlers they call by hand, while the tests of `ask` replace `isConnect` and
 * `Send` through `mockServer` and decide when each answer comes. Time is simulated: `passTime`,
 * `tickTimers` and `runFrame` drive the timers, and mocked clocks give the readings that the code
 * compares. The event bus and `uiRoot` are shared between tests, so listeners and components left
 * on them could disturb a later test.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { C2S_DecomposeEquip, C2S_GetLegion, C2S_GetSelfCampGym, C2S_HeartBeat, C2S_LoginAccountReq, C2S_Shop_Buy, C2S_Shop_Refresh, C2S_Upgrade, Key, messageTypes, Player, RewardItem, S2C_DecomposeEquip, S2C_GetLegion, S2C_GetSelfCampGym, S2C_Shop_Buy, S2C_Shop_Refresh, S2C_Upgrade } from '@proto';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { clockHooks, tables, windows } from '@/framework/higher-layers.ts';
import { Handler } from '@/platform/handler.ts';
import { Socket } from '@/platform/socket.ts';
import { passTime, runFrame } from '@/platform/stage/frame.ts';
import { stage } from '@/platform/stage/stage.ts';
import { tickTimers } from '@/platform/timer.ts';
import { UIComponent, uiRoot } from '@/platform/ui/index.ts';
import { ask } from './ask.ts';
import { ErrorCode } from './error-code.ts';
import { mockServer } from './fixture.ts';
import { getChecksum, createServerFrame } from './frame.ts';
import { NetHelper } from './net-helper.ts';
import { NetMgr, toSocketUrl } from './net-mgr.ts';
import { NetId, NetRegist } from './net-regist.ts';

// The spies sit on shared objects such as `NetMgr.prototype`. Left in place, the `isConnect` of
// `mockServer` would report a connection to later tests too.
afterEach(() => vi.restoreAllMocks());

test("an error code is shown as its fixed text, else the table's text, else the item that is lacking", () => {
  vi.spyOn(tables, 'GetNetCodeTable').mockReturnValue({ Get: (id) => ([-3, -102].includes(id) ? { Text: `table ${id}` } : undefined), Get_key: () => undefined });
  vi.spyOn(tables, 'GetItemTable').mockReturnValue({ Get: (id) => (id === 1 ? { Name: '金币', True_item: 0 } : undefined) });
  // -3 is in both sources, so the fixed text must win. -102 would mean item 2, but the table's
  // text comes first. -100 lies just outside the item codes, and -150 means item 50, which the
  // mocked table lacks, so both fall back to the bare number.
  const texts = { [-3]: '该账户已在别处登录', [-102]: 'table -102', [-101]: '金币不足', [-100]: '错误码:-100', [-150]: '错误码:-150', 99999: '错误码:99999' };
  for (const [code, text] of Object.entries(texts)) expect(ErrorCode.errMean(Number(code))).toBe(text);
  expect([-100, -101, -199, -200, -201].filter((c) => ErrorCode.isNotEnough(c))).toEqual([-101, -199, -201]);
});

test('the game clock follows the server, ignores replies without a time, and runs on between replies', () => {
  const asked = vi.spyOn(clockHooks, 'askTime'), passed = vi.spyOn(performance, 'now').mockReturnValue(0);
  const clock = new GameTimeMgr();
  expect(clock.ServerTime).toBeGreaterThan(1.7e12);
  clock.initGameTime();
  // The callback that the clock handed to `askTime`. Calling it plays the server's reply, as often
  // as the test needs.
  const answer = asked.mock.calls[0]![0];
  answer(0);
  expect(clock.isStart).toBe(false);
  // Months count from 0, so this is 1 March 2026, a Sunday, one second before midnight. It is
  // built in local time, so the expected day and hour hold in any time zone.
  const sunday = new Date(2026, 2, 1, 23, 59, 59).getTime();
  answer(sunday);
  expect([clock.day, clock.hour, clock.sec]).toEqual([7, 23, 59]);
  // 23:59:59 plus 1.5 seconds is half a second past midnight on Monday: day 7 becomes day 1, and
  // `secondTime` counts only the one whole second.
  tickTimers(1500);
  expect([clock.day, clock.hour, clock.secondTime]).toEqual([1, 0, sunday / 1000 + 1]);
  answer(sunday);
  expect(clock.ServerTime).toBe(sunday);
  // An answer that took long is less exact than the quick ones before it, so it is ignored.
  passed.mockReturnValue(900);
  answer(sunday + 5000);
  expect(clock.ServerTime).toBe(sunday);
  // If the server's clock itself was changed, its new time counts at once.
  clock.setServerTime(sunday + 86_400_000);
  expect(clock.day).toBe(1);
  clock.setServerTime(sunday);
  passed.mockRestore();
  clock.stopGameTime();
  tickTimers(60_000);
  expect(clock.ServerTime).toBe(sunday);
  expect(asked).toHaveBeenCalledTimes(1);
});

test('after a phone wakes up, a connection on which nothing arrives is dropped', () => {
  const net = new NetMgr(), dropped = vi.fn(), asked = vi.spyOn(clockHooks, 'askTime').mockReturnValue();
  const link: Partial<WebSocket> = { readyState: 1, close() {} };
  // Called with `new`, a plain function that returns an object yields that object. So the handlers
  // that `Socket` sets land on `link`, where the test can call them.
  vi.spyOn(Socket, 'WebSocket', 'get').mockReturnValue(function () { return link; } as never);
  net.Connect('ws://here');
  // Opening also adds the entry to `frameCounts` whose `Frames` each message increases. A message
  // before it would throw.
  link.onopen!.call(link as WebSocket, new Event('open'));
  // `onWake` does nothing until the clock has started.
  vi.spyOn(GameTimeMgr.getInstance(), 'isStart', 'get').mockReturnValue(true);
  // The mock is both owner and method, so that `offAllCaller(dropped)` can remove it at the end.
  ListenerMgr.inst.on(ListenerType.Net_DisConnect, dropped, dropped);
  const wake = () => {
    stage.emit('focus');
    // One frame that lasts an hour, like the first one after a sleep. If the 6-second limit were
    // set before this frame advanced the timers, it would expire at once.
    runFrame(3_600_000);
  };
  wake();
  // `init` wasn't called, so there is no `netproto` and the bytes aren't decoded. Their mere
  // arrival must cancel the pending disconnect.
  link.onmessage!.call(link as WebSocket, { data: new ArrayBuffer(6) } as MessageEvent);
  passTime(10_000);
  expect([asked.mock.calls.length, dropped.mock.calls.length]).toEqual([1, 0]);
  wake();
  passTime(10_000);
  expect(dropped).toHaveBeenCalledOnce();
  ListenerMgr.inst.offAllCaller(dropped);
});

test('an open connection sends a heartbeat every ten seconds, a closed one sends none', () => {
  const net = new NetMgr(), sent: number[] = [];
  // Records byte 1 of each client frame, the low byte of the big-endian message id. For a
  // heartbeat that is 9.
  const link: Partial<WebSocket> = { readyState: 1, close() {}, send: (frame) => void sent.push((frame as Uint8Array)[1]!) };
  vi.spyOn(Socket, 'WebSocket', 'get').mockReturnValue(function () { return link; } as never);
  vi.spyOn(clockHooks, 'askTime');
  net.init(new NetRegist());
  net.Connect('ws://here');
  link.onopen!.call(link as WebSocket, new Event('open'));
  // Until the key message, id 0, has arrived, `Send` rejects every request, heartbeats included.
  link.onmessage!.call(link as WebSocket, { data: createServerFrame(0, Key.encode(Key.create({ KeyCode: 7 }))).buffer } as MessageEvent);
  net.StartHeartBeat();
  for (let beat = 0; beat < 3; beat++) passTime(10_000);
  net.Disconnect();
  passTime(10_000);
  expect(sent).toEqual([9, 9, 9]);
});

test('an answer in several pages may take as long as it needs: each page restarts the time limit', () => {
  // `NetMgr` measures the age of a request with `Date.now`, but checks it from a timer. The test
  // must therefore move both.
  const net = new NetMgr(), answered = vi.fn(), dropped = vi.fn(), now = vi.spyOn(Date, 'now'), began = Date.now();
  const link: Partial<WebSocket> = { readyState: 1, close() {}, send() {} };
  const receive = (id: number, body: Uint8Array) => link.onmessage!.call(link as WebSocket, { data: createServerFrame(id, body).buffer } as MessageEvent);
  vi.spyOn(Socket, 'WebSocket', 'get').mockReturnValue(function () { return link; } as never);
  net.init(new NetRegist());
  net.Connect('ws://here');
  link.onopen!.call(link as WebSocket, new Event('open'));
  receive(NetId.Key, Key.encode(Key.create({ KeyCode: 7 })));
  ListenerMgr.inst.on(ListenerType.Net_DisConnect, dropped, dropped);
  // Only the page with `IsEnd` set is accepted as the answer. Earlier pages leave the request in
  // the queue and merely renew its `sendTime`.
  net.Send(C2S_GetSelfCampGym.create(), S2C_GetSelfCampGym, Handler.create(null, answered), false, ({ IsEnd }) => !!IsEnd);
  // Pages come 20 seconds apart, within the limit of 30. Without the renewal, the check at second
  // 40 would find the request 40 seconds old and drop the connection.
  for (const [second, IsEnd] of [[20, 0], [40, 0], [60, 1]] as const) {
    now.mockReturnValue(began + second * 1000);
    passTime(10_000);
    receive(NetId.S2C_GetSelfCampGym, S2C_GetSelfCampGym.encode(S2C_GetSelfCampGym.create({ Code: 1, IsEnd })));
  }
  expect([answered.mock.calls.length, dropped.mock.calls.length]).toEqual([1, 0]);
  ListenerMgr.inst.offAllCaller(dropped);
});

test('a double tap buys only once but upgrades twice, and never hits what is behind a closing dialog', () => {
  stage.initHeadless();
  const sent: string[] = [], button = uiRoot.addChild(new UIComponent()), clock = vi.spyOn(performance, 'now').mockReturnValue(1000);
  mockServer((_, answer, name) => {
    sent.push(name);
    answer();
  });
  button.setSize(100, 100);
  const tapAt = (time: number) => {
    clock.mockReturnValue(time);
    stage.input.tap(50, 50);
  };
  button.setClick(() => ask(sent, C2S_Shop_Refresh.create(), S2C_Shop_Refresh));
  // The tap 150 ms after the first is ignored, the one at 500 ms counts: two refreshes from three
  // taps.
  for (const time of [1000, 1150, 1500]) tapAt(time);
  button.setClick(() => ask(sent, C2S_Upgrade.create(), S2C_Upgrade));
  for (const time of [2000, 2150]) tapAt(time);
  expect(sent).toEqual(['C2S_Shop_Refresh', 'C2S_Shop_Refresh', 'C2S_Upgrade', 'C2S_Upgrade']);
  // When a dialog closes, the finger is over the goods behind it. A hasty second tap must not choose them.
  const shelf = uiRoot.addChildAt(new UIComponent(), uiRoot.getChildIndex(button)), chosen = vi.fn();
  shelf.setSize(100, 100);
  shelf.setClick(chosen);
  // `mockServer` answers at once, so the button is already gone when the first tap ends, and the
  // tap at 3150 falls on the shelf.
  button.setClick(() => ask(sent, C2S_Shop_Buy.create(), S2C_Shop_Buy, () => button.dispose()));
  for (const time of [3000, 3150]) tapAt(time);
  expect(chosen).not.toHaveBeenCalled();
  tapAt(3500);
  expect(chosen).toHaveBeenCalledOnce();
  // A button that is disposed of before its answer comes must not block taps in the top left corner.
  const gone = uiRoot.addChild(new UIComponent());
  gone.setSize(100, 100);
  // Moved aside, so that the tap at x = 250 hits this button and not the shelf, which ends at x =
  // 100.
  gone.setXY(200, 0);
  gone.setClick(() => {
    gone.dispose();
    ask(sent, C2S_Shop_Buy.create(), S2C_Shop_Buy);
  });
  clock.mockReturnValue(4000);
  stage.input.tap(250, 50);
  // Only 100 ms after the previous tap, yet it must count, because it is far from the button that
  // was tapped.
  tapAt(4100);
  expect(chosen).toHaveBeenCalledTimes(2);
  shelf.dispose();
});

test('rewards are shown even if their window has closed before the answer, but not those that a preview lists', () => {
  const showRewards = vi.spyOn(windows, 'showRewards'), owner = {}, request = (IsPreview: number) => {
    let answerLater = (): void => {};
    mockServer((_, answer) => (answerLater = () => answer({ RewardList: [{ ItemId: 1, ItemNum: 5 }] })));
    ask(owner, C2S_DecomposeEquip.create({ IsPreview }), S2C_DecomposeEquip);
    // Stands for closing the window: its listeners leave the bus while the request is still
    // unanswered.
    ListenerMgr.inst.offAllCaller(owner);
    answerLater();
    return showRewards.mock.calls.length;
  };
  // The calls add up over both requests, so the preview must go first: 0 after it, then 1.
  expect([request(1), request(0)]).toEqual([0, 1]);
});

test.each(['at once', 'after a reconnect'])("what a request changes is stored even if its window closes before the answer, and errors are read: answered %s", (when) => {
  const showRewards = vi.spyOn(windows, 'showRewards'), tip = vi.spyOn(windows, 'showTip'), keep = vi.fn(), draw = vi.fn(), sent: ((fields: object) => void)[] = [];
  mockServer((_, answer) => sent.push(answer));
  const request = (isOpen: boolean) => {
    const owner = {};
    // `draw` takes every callback meant for the window, so its count shows whether a closed window
    // was called at all.
    ask(owner, C2S_DecomposeEquip.create(), S2C_DecomposeEquip, draw, { keep, fail: draw, lost: draw });
    if (!isOpen) ListenerMgr.inst.offAllCaller(owner);
  };
  const answerNext = (fields: object) => {
    if (when === 'at once') return sent.shift()!(fields);
    // Here the request's own handler is never called. The answer arrives only as an event on the
    // bus, between the start and the success of the reconnect.
    ListenerMgr.inst.event(ListenerType.Net_DisConnect, ['', null]);
    ListenerMgr.inst.event(ListenerType.Net_Reconnect_Start);
    ListenerMgr.inst.event(`NetIn:${NetId.S2C_DecomposeEquip}`, S2C_DecomposeEquip.create({ Code: 1, ...fields }));
    ListenerMgr.inst.event(ListenerType.Net_Reconnect_Succ);
  };
  // Running totals in the order stored, rewards shown, tip shown, window called. Each step below
  // should raise only its own.
  const RewardList = [RewardItem.create({ ItemId: 1, ItemNum: 5 })], getCalls = () => [keep, showRewards, tip, draw].map((fn) => fn.mock.calls.length);
  request(false);
  answerNext({ RewardList });
  expect(keep).toHaveBeenCalledWith(expect.objectContaining({ RewardList }));
  expect(getCalls()).toEqual([1, 1, 0, 0]);
  request(false);
  answerNext({ Code: -101 });
  expect(getCalls()).toEqual([1, 1, 1, 0]);
  request(true);
  answerNext({ RewardList });
  // With the window open, `keep` and `draw` both run, but the total of `showRewards` stays at 1:
  // showing them is left to the window's callback.
  expect(getCalls()).toEqual([2, 1, 1, 1]);
});

test('a request that waits for another one is sent even if its window has closed meanwhile, if it stores something', () => {
  const sent: (() => void)[] = [], owner = {}, keep = vi.fn();
  mockServer((_, answer) => sent.push(answer));
  for (const options of [{}, {}, { keep }]) ask(owner, C2S_Upgrade.create(), S2C_Upgrade, undefined, options);
  ListenerMgr.inst.offAllCaller(owner);
  // The loop also reaches answers that are added while it runs: answering the first request sends
  // the third. The second stores nothing and is dropped with its window, which makes two sent.
  for (const answer of sent) answer();
  expect([sent.length, keep.mock.calls.length]).toEqual([2, 1]);
});

test('a request that the server never answers fails the second time, because each try costs the connection', () => {
  const sent: ((fields: object) => void)[] = [], fail = vi.fn();
  mockServer((_, answer) => sent.push(answer));
  ask({}, C2S_GetLegion.create(), S2C_GetLegion, undefined, { fail });
  for (let i = 0; i < 3; i++) {
    // The `?.` is for the third round, when no third request exists to be answered.
    sent[i]?.({ Code: ErrorCode.Err_NetWork_Error });
    ListenerMgr.inst.event(ListenerType.Net_DisConnect, ['', null]);
    ListenerMgr.inst.event(ListenerType.Net_Reconnect_Succ);
  }
  expect([sent.length, fail.mock.calls]).toEqual([2, [[ErrorCode.Err_NetWork_Error]]]);
});

test('message ids, checksums of frames and socket addresses are determined correctly', () => {
  const registry = new NetRegist();
  expect([registry.getIdByClass(C2S_HeartBeat.create()), registry.getIdByClass(Key.create())]).toEqual([9, 0]);
  vi.spyOn(console, 'error').mockImplementation(() => {});
  // `RewardItem` occurs only inside other messages and has no id. Ids are positions in
  // `messageTypes`, so its length is the first unused one.
  expect([registry.getIdByClass(RewardItem.create()), registry.getClassById(messageTypes.length)]).toEqual([-1, null]);
  // The CRC-32 of an empty body is 0. Minus a key of 5 it would be negative, and as an unsigned
  // 32-bit number it wraps round to 2^32 - 5.
  expect([getChecksum(new Uint8Array(), 0), getChecksum(new Uint8Array(), 5)]).toEqual([0, 2 ** 32 - 5]);
  expect(['game.example:1', 'ws://127.0.0.1:1'].map(toSocketUrl)).toEqual(['wss://game.example:1', 'ws://127.0.0.1:1']);
});

test('the log shows neither tokens nor accounts', () => {
  const text = NetMgr.stringify(C2S_LoginAccountReq.create({ Token: 'abc', SerialToken: 'def', Account: 'me', Version: 'v0.1' }));
  expect(text).toContain('v0.1');
  // The quotes around `me` matter: without them the pattern could match letters within a field's
  // name.
  expect(text).not.toMatch(/abc|def|"me"/);
});

test('rewards of one item are added up in a new list', () => {
  const items = [[1, 1], [2, 2], [1, 3]].map(([ItemId, ItemNum]) => RewardItem.create({ ItemId, ItemNum }));
  expect(NetHelper.mergeRewardItems(items)).toEqual([{ ItemId: 1, ItemNum: 4 }, { ItemId: 2, ItemNum: 2 }]);
  // The sum 1 + 3 must go into a copy. The first record passed in keeps its own amount.
  expect(items[0]!.ItemNum).toBe(1);
  expect(NetHelper.IPlayerToSimplePlayerInfo(Player.create({ Id: '7', Name: 'A', Camp: 12 }))).toMatchObject({ PlayerId: '7', PlayerName: 'A', Camp: 12 });
});
