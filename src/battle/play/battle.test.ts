/*
 * Plays battles against a real server that runs in this process on a temporary folder, with one
 * visitor logged in. An interval drives the frames, and commands on the server start fights, send
 * a duel or drop the connection. `begin` returns when a battle is shown and started, and
 * `waitForEnd` when it has been left. Server, character and battle data are shared by all tests,
 * so a battle that is still running would disturb the next test.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { BattleRoundRecord, C2S_ResCompareFight, S2C_MarkBattle, type S2C_NoticePlayerCompareFight, S2C_ResCompareFight } from '@proto';
import * as configTables from '@/config/tables/index.ts';
import { battleStage, BattleType, data, DuelStatus } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { tables, windows } from '@/framework/higher-layers.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { ask, isAwaited } from '@/net/ask.ts';
import { runFrame } from '@/platform/stage/frame.ts';
import { gameTimer } from '@/platform/timer.ts';
import { backToLoginScene } from '@/startup/back-to-login.ts';
import { RootSystems } from '@/systems/root-systems.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import type { Character } from '../../../server/character/character.ts';
import { updatePet } from '../../../server/character/pets.ts';
import { type RunningServer, startServer } from '../../../server/start.ts';
import { Visitor } from '../../../server/visitor.ts';
import { init } from './init.ts';

const folder = mkdtempSync(join(tmpdir(), 'pellorin-fights-'));
let server: RunningServer;
let frames: NodeJS.Timeout;
let me: Character;
const battle = () => data().battleData;
/**
 * Runs the command for `me`, which is set at the end of `beforeAll`.
 */
const runCommand = (name: string, ...args: (string | number)[]) => server.world.command(me, name, ...args);

beforeAll(async () => {
  // Mutes the console for the whole file. Remove this for a while to see the logs when a test
  // fails.
  for (const method of ['log', 'warn', 'error'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  server = await startServer({ folder });
  Object.assign(tables, configTables);
  initData();
  RootSystems.Init();
  init();
  UIMgr.add({ open升级界面: () => true });
  // Frames run only while a test awaits something. Synchronous code has to call `runFrame` itself.
  frames = setInterval(() => runFrame(16), 4);
  const visitor = await Visitor.enter(server, '斗士');
  Object.assign(data().accountData, { token: visitor.token, connectTCPAddr: `ws://${server.address}` });
  SceneMgr.getInstance().setCurrentScene(SceneId.home);
  // The visitor is the only character online, so the first one is theirs.
  [me] = server.world.online.values() as Iterable<Character> as unknown as [Character];
});
// Set again before each test, because leaving a battle puts the scale back to 1.
beforeEach(() => {
  // 60 times normal speed: a fight that takes a minute is over in a second.
  gameTimer.scale = 60;
});
// The folder is deleted last, after the server that was started on it has stopped.
afterAll(async () => {
  clearInterval(frames);
  backToLoginScene();
  gameTimer.scale = 1;
  await server.stop();
  rmSync(folder, { recursive: true });
});

async function begin(type: number): Promise<void> {
  runCommand('fight', type);
  // Looks after every frame, because the first round begins only a few frames later. At the end of a frame the battle is shown, which also starts it.
  await vi.waitFor(() => expect(battle().isBattleFighting).toBe(true), { interval: 1 });
  runFrame(1);
  battle().StartBattle();
}
/**
 * The type is the sign that a battle has been left, not just that its last round is over.
 */
const waitForEnd = () => vi.waitFor(() => expect(battle().type).toBeNull(), 15_000);

test('a battle continues where it was after a reconnect, and runs to its end', async () => {
  await begin(BattleType.竞技场);
  // Past round 0, a battle that continues can be told from one that starts again.
  await vi.waitFor(() => expect(battle().GetCurrentRound()).toBeGreaterThan(0), 10_000);
  const reached = battle().GetCurrentRound();
  const back = vi.fn();
  // Registered before the connection drops, so that the event can't be missed.
  ListenerMgr.inst.once(ListenerType.Net_Reconnect_Succ, {}, back);
  runCommand('drop');
  await vi.waitFor(() => expect(back).toHaveBeenCalled());
  expect(battle().isBattleFighting).toBe(true);
  // Not an exact match, because rounds may go on before the connection drops and after it is back.
  expect(battle().GetCurrentRound()).toBeGreaterThanOrEqual(reached);
  // Taken while the battle still exists. The same objects are read after its end.
  const pets = battle().getAllPet();
  await waitForEnd();
  // One entry for each side, true if a pet of it still stands. If side 1 wins, this is [true,
  // false], so the two checks together demand exactly one winner.
  const standing = [1, 2].map((side) => pets.some((pet) => pet.side === side && !pet.isDead));
  expect(standing).toContain(false);
  expect(standing).toContain(true);
});

test('a battle in the background waits until it is shown again, even after a reconnect and at its end', async () => {
  await begin(BattleType.战斗记录播放);
  battle().isOffScreen = true;
  const back = vi.fn(), rounds = battle().roundRecords!.length;
  ListenerMgr.inst.once(ListenerType.Net_Reconnect_Succ, {}, back);
  runCommand('drop');
  await vi.waitFor(() => expect(back).toHaveBeenCalled());
  // Far more time than a fight needs. The loop doesn't await, so no message from the server and no
  // frame of the interval can come in between.
  const runLongTime = () => {
    for (let i = 0; i < 100; i++) runFrame(1000);
    return [battle().GetCurrentRound(), battle().isBattleFighting];
  };
  // In the background the battle stops before its last round and still counts as fighting: with 12
  // rounds, it would wait at 11.
  expect(runLongTime()).toEqual([rounds - 1, true]);
  battle().StartBattle();
  // Small frames, so that the loop can stop just when the last round is reached, before the battle
  // ends. The limit keeps a stuck battle from hanging the test.
  for (let i = 0; i < 10_000 && battle().GetCurrentRound() < rounds; i++) runFrame(16);
  battle().isOffScreen = true;
  expect(runLongTime()).toEqual([rounds, true]);
  battle().StartBattle();
  await waitForEnd();
  // A battle that is skipped at once, and put aside before its last round arrives.
  await begin(BattleType.爬塔);
  battle().OnBreakBattle();
  battle().isOffScreen = true;
  battle().onDelayStartBattle();
  // Goes on when no request waits for this response any more, so the wait below isn't just due to
  // a missing answer.
  await vi.waitFor(() => expect(isAwaited(S2C_MarkBattle)).toBe(false));
  expect(runLongTime()[1]).toBe(true);
  battle().StartBattle();
  await waitForEnd();
});

test.each([['is shown at once', 'HomeScene', 1], ['waits while the login page is still there', 'LoginScene', 0]] as const)('a battle that the server brings back %s', async (_, scene, times) => {
  const scenes = SceneMgr.getInstance(), enter = vi.spyOn(battleStage, 'Enter'), entered = vi.spyOn(scenes, 'enteredSceneKey', 'get').mockReturnValue(scene);
  // Also runs if an expectation fails. In the login case the battle isn't shown, so it wouldn't
  // end by itself and has to be forced out.
  onTestFinished(() => {
    battle().ExitCurrentBattleForce(false);
    for (const spy of [enter, entered]) spy.mockRestore();
  });
  runCommand('fight', BattleType.竞技场);
  await vi.waitFor(() => expect(battle().isBattleFighting).toBe(true));
  // Showing a restored battle is put off with `callLater`, so a frame has to pass before the calls
  // are counted.
  runFrame(16);
  expect(enter).toHaveBeenCalledTimes(times);
});

test('a duel begins when the invited player accepts it', async () => {
  const { requestData } = data();
  runCommand('duel');
  // `commonRequests` holds several kinds of requests; the field `LeftTime` picks out the
  // invitation to a duel.
  const { PlayerId } = await vi.waitUntil(() => requestData.commonRequests.find((r): r is S2C_NoticePlayerCompareFight => 'LeftTime' in r));
  ask({}, C2S_ResCompareFight.create({ PlayerId, Status: DuelStatus.accepts }), S2C_ResCompareFight);
  await vi.waitFor(() => expect([battle().type, battle().team2Info?.PlayerId]).toEqual([BattleType.PVP, PlayerId]));
  await waitForEnd();
});

test('skipping a battle ends it and hides the spinner', async () => {
  const wait = vi.spyOn(windows, 'showWait');
  await begin(BattleType.爬塔);
  // Skips only after the server has marked the start. The next test covers an earlier skip.
  await vi.waitFor(() => expect(battle().isMarkServerStart).toBe(true));
  battle().OnBreakBattle();
  expect(wait).toHaveBeenLastCalledWith(true);
  await waitForEnd();
  expect(wait).toHaveBeenLastCalledWith(false);
});

test('a battle can be skipped while its first round is already on its way', async () => {
  runCommand('fight', BattleType.爬塔);
  await vi.waitFor(() => expect(battle().isBattleFighting).toBe(true));
  // There is no await between these two calls, so no answer from the server can arrive before the
  // skip.
  battle().onDelayStartBattle();
  battle().OnBreakBattle();
  await waitForEnd();
  // The skip wins over the round that was on its way: no round has been played.
  expect(battle().GetCurrentRound()).toBe(0);
});

test('idle fights go on in the background up to the boss, and auto-fight beats the boss too', async () => {
  const { hangupData } = data();
  const frontier = hangupData.getMaxHangupLevelId();
  // A defeat by the boss would end auto-fight, so the team has to be strong.
  for (const pet of me.state.pets) updatePet(me, Object.assign(pet, { Level: 60 }));
  battle().initOnce();
  // Adds long frames to those of the shared interval, so that many idle fights fit into the time
  // limit.
  const skip = setInterval(() => runFrame(1000), 4);
  onTestFinished(() => clearInterval(skip));
  // Kept because the spy replaces the method. The mock still calls it, so that levels advance as
  // usual.
  const addNextMaxLevel = hangupData.addNextMaxLevel;
  let isBossChallenged = false, level = 0;
  vi.spyOn(hangupData, 'addNextMaxLevel').mockImplementation(() => {
    addNextMaxLevel.call(hangupData);
    // Runs at the first advance after the challenge, and `||=` keeps that first value. It has to
    // equal `frontier`, because idle fights alone must not get past the boss.
    if (isBossChallenged) level ||= hangupData.getMaxHangupLevelId();
    // Simulates a player who challenges the boss between two fights, but leaves before the boss fight begins.
    else if ((isBossChallenged = hangupData.isCurrentMaxNpcIndexIsBoss())) hangupData.setWannaBeatNpc(true);
  });
  await vi.waitFor(() => expect(level).toBe(frontier), 15_000);
  // Cleared because calls recorded by an earlier spy on this method would make the last check
  // fail.
  const wait = vi.spyOn(windows, 'showWait').mockClear();
  battle().StartAutoFight();
  await vi.waitFor(() => expect(hangupData.getMaxHangupLevelId()).toBeGreaterThan(frontier), 15_000);
  expect(battle().isAutoPassRunning).toBe(true);
  // A spinner would take the taps of the player, who is busy elsewhere.
  expect(wait).not.toHaveBeenCalledWith(true);
  ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
});

test('auto-fight stops after the last boss of the main line', () => {
  const { hangupData, playerData } = data();
  // Puts the player on the last level of the table, so that no further one follows.
  vi.spyOn(hangupData, 'getMaxHangupLevelId').mockReturnValue(configTables.GetMainLevelTable().all().at(-1)!.LevelId);
  battle().StartAutoFight();
  battle().type = BattleType.主线BOSS战斗;
  // The player is the winner here, so auto-fight stops for lack of a next level and not because of
  // a defeat.
  battle().onEndRoundInRecord(BattleRoundRecord.create({ WinnerPlayerId: playerData.id }));
  expect(battle().isAutoPassRunning).toBe(false);
});
