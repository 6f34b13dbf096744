/*
 * Checks when idle play and auto-fight ask the server for main-line fights, with a mocked server
 * and a clock that moves only when a test advances it. A typical test sets the player's progress
 * with `idleAt`, starts idle play or auto-fight, lets seconds pass, and compares
 * `requestedOpponents` or the state of `battleData` with what is expected. Connection losses are
 * simulated by raising the listener events directly. The tests share one data root, so `disponse`
 * runs after each of them.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { BattleInitTeam, BattleRoundRecord, S2C_MainBattleData, S2C_SendAllBattleRoundRecord } from '@proto';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { useTables } from '../../../tools/tables/sample.ts';
import { screens } from '../higher-layers.ts';
import { BattleType, data } from '../index.ts';

const LEVEL = 900101;
/**
 * Indexes 0 and 1 are the trainers in `NpcId`, so index 2 means the boss, and `idleAt(TRAINERS)`
 * puts the player in front of the boss.
 */
const TRAINERS = 2;
useTables({ mainLevel: [{ Id: 1, LevelId: LEVEL, NpcId: [1, 2], BossId: 3 }, { Id: 2, LevelId: 900102, NpcId: [1, 2], BossId: 3 }] });

const battle = () => data().battleData;
const { inst: events } = ListenerMgr;
/** Indexes of the opponents that the client has asked to fight. The server refuses bosses. */
let requestedOpponents: number[];

function idleAt(npc: number): void {
  data().hangupData.initData(S2C_MainBattleData.create({ CurBattleMaxLevelId: LEVEL, CurBattleMaxNpcIndex: npc, CurHangupLevelId: LEVEL, CurHangupNpcIndex: npc }));
}
const passSeconds = (count: number) => passTime(count * 1000, 100);

beforeEach(() => {
  requestedOpponents = [];
  for (const way of ['log', 'error'] as const) vi.spyOn(console, way).mockImplementation(() => {});
  SceneMgr.getInstance().setCurrentScene(SceneId.home);
  mockServer(({ NpcIndex }, answer, name) => {
    if (name === 'C2S_ChallengeMainBattle') requestedOpponents.push(NpcIndex);
    // Messages without an `NpcIndex` are answered with code 1, because undefined doesn't equal 2.
    answer({ Code: NpcIndex === TRAINERS ? -40 : 1 });
  });
});
afterEach(() => {
  data().disponse();
  vi.restoreAllMocks();
});

test('outside the battle scene a trainer is beaten every fifteen seconds, unless another activity begins', () => {
  idleAt(0);
  battle().initOnce();
  passSeconds(21);
  expect(requestedOpponents).toEqual([0, 1]);
  expect(battle().type).toBe(BattleType.主线战斗);
  // The fight with the second trainer is still running here. Breaking it off doesn't count as a
  // win, so the index stays at 1, which comes from the first trainer alone.
  events.event(GameEventType.HangupCancelEnterBattle);
  expect([battle().type, battle().isBattleFighting]).toEqual([null, false]);
  passSeconds(6);
  expect(data().hangupData.info!.CurBattleMaxNpcIndex).toBe(1);
});

test('no idle fights are requested during a reconnect, and they go on after it', () => {
  idleAt(0);
  battle().initOnce();
  passSeconds(21);
  events.event(ListenerType.Net_Reconnect_Start);
  battle().cancelEnterAutoFighting();
  // The same time was enough for two requests before, so an unchanged list shows that the lost
  // connection holds them back.
  passSeconds(21);
  expect(requestedOpponents).toEqual([0, 1]);
  events.event(ListenerType.Net_Reconnect_Succ);
  passSeconds(21);
  expect(requestedOpponents.length).toBeGreaterThan(2);
});

test("an idle fight that the server grants after the player has changed levels doesn't start", () => {
  idleAt(1);
  const { hangupData } = data();
  battle().initOnce();
  mockServer((_, answer) => {
    // The level changes while the request is still open, just before the answer arrives. That
    // answer must neither start a battle nor advance the progress.
    hangupData.jumpToMaxLevelId();
    answer();
  });
  passSeconds(12);
  expect([battle().type, hangupData.info!.CurBattleMaxNpcIndex]).toEqual([null, 1]);
});

test('a boss beaten in a fight that continued after a reconnect counts as beaten', () => {
  idleAt(TRAINERS);
  const { hangupData, playerData } = data();
  hangupData.setWannaBeatNpc(true);
  battle().Init(BattleType.主线BOSS战斗, [BattleInitTeam.create(), BattleInitTeam.create()]);
  // Loading the progress again imitates a reconnect in the middle of the fight.
  // `onEndRoundInRecord` marks the boss as challenged again before it counts the win, so the level
  // still rises from 900101 to 900102.
  idleAt(TRAINERS);
  battle().onEndRoundInRecord(BattleRoundRecord.create({ WinnerPlayerId: playerData.id }));
  expect(hangupData.getMaxHangupLevelId()).toBe(900102);
});

test('after the server refuses a boss fight, the client requests it again only after another fight', () => {
  idleAt(TRAINERS);
  battle().StartAutoFight();
  passSeconds(5);
  expect(requestedOpponents).toEqual([TRAINERS]);
  expect([battle().isEnterAutoFightBOSS, data().hangupData.isCurrentWannaBeatNpcIsBoss()]).toEqual([false, false]);
  // A trainer's fight needs no teams, so `Init` accepts the empty list.
  battle().Init(BattleType.主线战斗, []);
  battle().OnFinishMainTVFight();
  passSeconds(2);
  expect(requestedOpponents).toEqual([TRAINERS, TRAINERS]);
});

test('auto-fight challenges no boss while the result of another fight is open: the server would drop the next fight of a series', () => {
  idleAt(TRAINERS);
  const openWindow = vi.spyOn(screens, 'get').mockImplementation((window) => (window === 'UI_战斗_结算' ? {} : null));
  battle().StartAutoFight();
  passSeconds(3);
  expect(requestedOpponents).toEqual([]);
  openWindow.mockReturnValue(null);
  passSeconds(2);
  expect(requestedOpponents).toEqual([TRAINERS]);
});

test.each(['refused', 'lost'] as const)("a battle that begins before auto-fight's boss fight is %s can still end", (outcome) => {
  idleAt(TRAINERS);
  let refuse = () => {};
  // Holds the answer back until the test calls `refuse`, so that another battle can begin while
  // the boss request is open.
  mockServer((_, answer) => (refuse = () => answer({ Code: -40 })));
  battle().StartAutoFight();
  passSeconds(2);
  if (outcome === 'lost') for (const event of [ListenerType.Net_DisConnect, ListenerType.Net_Reconnect_Start] as const) events.event(event);
  battle().Init(BattleType.PVP, [BattleInitTeam.create(), BattleInitTeam.create()]);
  if (outcome === 'refused') refuse();
  else {
    // The record has to arrive before the reconnect event: without a record or a last round,
    // `onConnectionRestored` would break off the PVP battle itself.
    battle().AddBattleOldRecord(S2C_SendAllBattleRoundRecord.create({ BattleType: BattleType.PVP, IsEnd: true }));
    events.event(ListenerType.Net_Reconnect_Succ);
  }
  expect(battle().type).toBe(BattleType.PVP);
});
