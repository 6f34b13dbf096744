/*
 * Checks idle play through the shared `data().hangupData`: progress past trainers and bosses,
 * jumps between levels, estimated rewards and timed events. `begin` loads a state as the server
 * would send it, the methods then change it, and `where` reads it back. The clock stands still
 * unless a test moves `second`. The data is disposed of after each test, so each one has to load
 * what it needs.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { EventData, S2C_MainBattleData, S2C_MainBattleEventData, S2C_SendNewEventData } from '@proto';
import { GetGlobalTable } from '@/config/tables/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { tables } from '@/framework/higher-layers.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { useTables } from '../../../tools/tables/sample.ts';
import { data, interruptions, screens } from '../index.ts';

const rates = { HookGolden: 6, HookExp: 0, HookSpiritExp: 0 };
// The trainer counts differ on purpose: index 2 is the boss on 900101, which has two trainers, but
// still a trainer on 900102, which has three.
useTables({
  mainLevel: [
    { Id: 1, LevelId: 900101, NpcId: [1, 2], ...rates },
    { Id: 2, LevelId: 900102, NpcId: [1, 2, 3], ...rates },
    { Id: 3, LevelId: 900201, NpcId: [1], ...rates },
  ],
  item: [{ Id: 1, Name: '金币' }],
  global: [{ Key: 'maxMainLevel', Param: [900201] }],
  mainBattleEvent: [{ Id: 1, EventType: 1 }, { Id: 2, EventType: 2 }],
  mainBattleAllTypeEvent: [{ Id: 1 }, { Id: 2 }],
});
tables.GetGlobalTable = GetGlobalTable;

const START = 1000;
let second = START;
const idle = () => data().hangupData;
/**
 * The idle position defaults to the furthest one. A level of 0 makes `initData` fill in the
 * furthest level.
 */
const begin = (max: number, npc: number, at = max, atNpc = npc) =>
  idle().initData(S2C_MainBattleData.create({ CurBattleMaxLevelId: max, CurBattleMaxNpcIndex: npc, CurHangupLevelId: at, CurHangupNpcIndex: atNpc }));
/**
 * The last value is random on a beaten level or while a boss waits unchallenged, so some checks
 * cut it off.
 */
const where = () => [idle().getMaxHangupLevelId(), idle().info!.CurBattleMaxNpcIndex, idle().currentHangupLevelId, idle().currentWannaNpcIndex];

beforeEach(() => {
  second = START;
  vi.spyOn(GameTimeMgr.prototype, 'secondTime', 'get').mockImplementation(() => second);
  for (const way of ['log', 'warn'] as const) vi.spyOn(console, way).mockImplementation(() => {});
});
afterEach(() => {
  data().disponse();
  vi.restoreAllMocks();
});

test('after the trainers the player can challenge the boss, and beating the boss unlocks the next level', () => {
  begin(900101, 0, 0, 0);
  expect(where()).toEqual([900101, 0, 900101, 0]);
  idle().addNextMaxLevel();
  expect(where()).toEqual([900101, 1, 900101, 1]);
  // The second win raises the index to 2, the number of trainers, so the boss waits. The next
  // fight is still with a random trainer until the boss is asked for.
  idle().addNextMaxLevel();
  expect([idle().isCurrentMaxNpcIndexIsBoss(), idle().isCurrentWannaBeatNpcIsBoss()]).toEqual([true, false]);
  idle().setWannaBeatNpc(true);
  expect([idle().isCurrentWannaBeatNpcIsBoss(), idle().currentBeatBossLevelId]).toEqual([true, 900101]);
  idle().addNextMaxLevel();
  // The player stays on the old level and meets one of its two trainers again. Index 2, a trainer on the new level, would be the boss here.
  expect(where().slice(0, 3)).toEqual([900102, 0, 900101]);
  expect(idle().isCurrentWannaBeatNpcIsBoss()).toBe(false);
  idle().jumpToMaxLevelId();
  expect(where()).toEqual([900102, 0, 900102, 0]);
});

test('a jump to the furthest level meets a trainer, not the boss; the last boss unlocks no further level', () => {
  // Level 900201 has one trainer, so index 1 means that its boss waits. The later jump there must
  // give 1 - 1 = 0, the trainer.
  begin(900201, 1, 900101, 0);
  idle().jumpToSelectLevelId(900102);
  expect(where()).toEqual([900201, 1, 900102, 0]);
  idle().jumpToMaxLevelId();
  expect(where()).toEqual([900201, 1, 900201, 0]);
  idle().setWannaBeatNpc(true);
  idle().addNextMaxLevel();
  expect(where().slice(0, 3)).toEqual([900201, 1, 900201]);
});

test("idle rewards grow with time, at the old level's rate until a fight is won on the new level", () => {
  begin(900102, 0);
  const drops = vi.fn();
  ListenerMgr.inst.on(GameEventType.HangupGetRandReward, drops, drops);
  // Until the server's time has arrived, nothing is estimated.
  passTime(5000, 100);
  Object.assign(GameTimeMgr.getInstance(), { isStart: true, time_gold: START });
  for (let i = 0; i < 3; i++) {
    // `passTime` doesn't move the mocked clock, so both have to advance together.
    second += 5;
    passTime(5000, 100);
  }
  // 10 seconds earn 0.996 coins, so only the third estimate brings one.
  expect(drops).toHaveBeenCalledTimes(3);
  // 15 seconds earn about 1.49 coins, of which one whole coin is listed.
  expect(idle().getRandRewardItems()).toMatchObject([{ ItemId: 1, ItemNum: 1 }]);
  ListenerMgr.inst.offAllCaller(drops);

  expect(idle().getCurrentRewardLevelId()).toBe(900102);
  // Only the furthest level changes here. Without a win, rewards still count for 900102.
  begin(900201, 0);
  expect(idle().getCurrentRewardLevelId()).toBe(900102);
  idle().addNextMaxLevel();
  expect(idle().getCurrentRewardLevelId()).toBe(900201);
});

test('a meeting with another player opens its window; other events stay listed until they expire', () => {
  const open = vi.spyOn(screens, 'open').mockImplementation(() => {});
  // `left` counts from the frozen clock, so 0 means that the event has already expired.
  const event = (InstanceEventId: number, EventId: number, left: number, Param = '') => EventData.create({ InstanceEventId, EventId, EventEndTime: START + left, Param });
  const chest = event(1, 1, 60), friend = event(2, 2, 60, '{}');
  // Until the player is free, the meeting waits.
  const mustWait = vi.spyOn(interruptions, 'mustWait').mockReturnValueOnce(true);
  idle().addNewEvent(S2C_SendNewEventData.create({ NewEventData: [chest, event(3, 1, 0), event(4, 2, 0, '{}'), friend, event(5, 2, 60, '{}'), event(6, 99, 60)] }));
  passTime(20, 10);
  expect(open).not.toHaveBeenCalled();
  // Runs the retry callback that was handed to `mustWait`; the mock's single `true` is used up by
  // then.
  mustWait.mock.lastCall![1]();
  expect(open.mock.calls).toEqual([['UI_随机玩家连线', friend]]);
  expect(idle().getActiveEvents()).toEqual([chest]);
  const changed = vi.fn();
  ListenerMgr.inst.on(GameEventType.ChatEventChange, changed, changed);
  // A server may send the list again while the player is answering an event.
  idle().initEventList(S2C_MainBattleEventData.create({ SendEventList: idle().events.map((event) => EventData.create(event)) }));
  idle().removeEvent(chest);
  idle().removeEvent(chest);
  // Removing the event a second time must not notify the listeners again.
  expect(changed.mock.calls).toEqual([[1, 0, true]]);
  ListenerMgr.inst.offAllCaller(changed);
});
