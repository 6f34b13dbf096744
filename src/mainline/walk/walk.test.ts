/*
 * Runs the idle walk along the road with real game data and map files, a fake server and sped-up
 * game time, and checks encounters, fights, changes of land and clean-up. Before each test the
 * hooks set up a player with two pets and enter `BattleScene`; afterwards they leave it for an
 * empty scene and restore the spies. The fake server answers other requests at once but holds back
 * each fight in `answer`, so a test decides when and how a fight is granted. Tests wait with
 * `until` for whatever needs loading, and with `seconds` for a fixed stretch of game time.
 */
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { BattleInitTeam, Pet, Player, PlayerMapImage, S2C_MainBattleData, S2C_Player } from '@proto';
import { GetMainNpcTable, GetNpcTable } from '@/config/index.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { battleStage, BattleType, data, guide, idlePlay } from '@/data/index.ts';
import { init as initData } from '@/data/init.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { loader } from '@/platform/load/loader.ts';
import { getNodeCount } from '@/platform/scene3d/index.ts';
import { getTimerCount } from '@/platform/timer.ts';
import { backToLoginScene } from '@/startup/back-to-login.ts';
import { fillFacade } from '@/ui/facade.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { CharacterDirection } from '@/ui/figures/index.ts';
import { UIMgr } from '@/ui/index.ts';
import { showFight } from '@/ui/navigation/fight.ts';
import { hub, walk } from '../hub-and-walk.ts';
import { BattleScene } from './battle-scene.ts';
import { init } from './init.ts';

const LEVEL = 900102;
const ME = 'me';
class Elsewhere extends BaseScene {
  static override readonly key = 'Elsewhere';
}
const scene = () => BattleScene.inst!;
/**
 * Looked up anew at each call, because tests leave the scene and enter it again. Valid only while
 * `BattleScene` is entered.
 */
const me = () => scene().hangupScene!.player!;
const npc = () => scene().events.getHangupNpcInstance();
/** Names of the requests that were sent. Requests for a fight wait until a test calls `answer`. */
let requestNames: string[] = [];
/**
 * Null until a request for a fight arrives. It stays set after it has been called, so a test that
 * waits for a second fight must first set it back to null.
 */
let answer: ((code?: number) => void) | null = null;
/** Players whom the server places beside the road. */
let passersBy: Player[] = [];
/** Other test files of this process may have left nodes. */
const initialNodeCount = getNodeCount();

beforeAll(async () => {
  for (const method of ['log', 'warn'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  await sampleWorld('comm', 'item', 'petsprites', 'battle', 'effect');
  await loader.load([{ url: UrlConst.Character_Texture, type: 'image' }, { url: UrlConst.Character_Meta, type: 'json' }]);
  for (const begin of [initData, fillFacade, init]) begin();
  Object.assign(hub, { show: () => {}, showFightTv: () => {}, hideFightTv: () => {} });
});

beforeEach(async () => {
  requestNames = [];
  answer = null;
  // Battles are never really staged here, so a test ends one itself by calling `ExitBattleFromUI`.
  vi.spyOn(battleStage, 'Enter').mockImplementation(() => {});
  mockServer((request, reply, name) => {
    const isFight = name === 'C2S_ChallengeMainBattle';
    requestNames.push(isFight ? `fight ${request.NpcIndex}` : name);
    // The code is chosen when the test calls `answer`: 1 grants the fight, while one test passes
    // -40 to have it refused.
    if (isFight) answer = (Code = 1) => reply({ Code, TeamList: [ME, 'boss'].map((PlayerId) => ({ PlayerId, PetList: [] })) });
    else reply(name === 'C2S_GetRandFriend' ? { PlayerList: passersBy } : {});
  });
  // The ids are '1' and '2', one more than the index in `team`. The lookup below turns them back:
  // '2' gives `team[1]`, the pet 101014.
  const team = [101021, 101014].map((ConfigId, i) => Pet.create({ Guid: String(i + 1), ConfigId }));
  data().playerData.info.Player = Player.create({ Id: ME, Name: '小满', MapImage: PlayerMapImage.create({ HeadImage: 11001, BodyImage: 12001, FootImage: 13001 }), BattlePetList: team });
  vi.spyOn(data().bagData, 'GetPetByGuid').mockImplementation((guid) => ({ id: team[Number(guid) - 1]!.ConfigId, info: team[Number(guid) - 1] }) as never);
  setProgress(0);
  await enter(BattleScene);
});
afterEach(async () => {
  await enter(Elsewhere);
  // Answer a request that is still pending: otherwise the next request for a fight would have to wait.
  answer?.();
  data().disponse();
  vi.restoreAllMocks();
});

/**
 * Trainers count from 0, so `npcIndex` is also the number of those already beaten. With
 * `NpcId.length` no trainer is left and the boss can be challenged.
 */
const setProgress = (npcIndex: number) => data().hangupData.initData(S2C_MainBattleData.create({ CurBattleMaxLevelId: LEVEL, CurBattleMaxNpcIndex: npcIndex, CurHangupLevelId: LEVEL, CurHangupNpcIndex: npcIndex }));
/**
 * The key is compared first, since `scene()` may only be used once the scene has been entered. For
 * the road it also waits until the map and figures are there.
 */
async function enter(to: typeof BattleScene | typeof Elsewhere): Promise<void> {
  SceneMgr.getInstance().GoTo(to);
  await until(() => SceneMgr.getInstance().enteredSceneKey === to.key && (to !== BattleScene || scene().hangupScene!.CheckIsInstanced()));
}
/** Lets game time pass quickly until the condition holds. Files still load in real time. */
const until = (holds: () => unknown, ms = 20) => vi.waitFor(() => {
  // Each try moves game time on by `ms` before it checks, with about a millisecond of real time
  // between tries. A failed check throws, which makes `waitFor` try again, for up to 15 real
  // seconds.
  passTime(ms, 20);
  expect(holds()).toBeTruthy();
}, { interval: 1, timeout: 15_000 });
/**
 * Runs in one go without yielding, so no file finishes loading and no awaited promise resumes
 * meanwhile. Use `until` for anything that depends on those.
 */
const seconds = (count: number) => passTime(count * 1000, 20);

test('the team walks, then runs; a trainer comes up, is fought and makes way, and the next one follows', async () => {
  const land = scene().hangupScene!.land!;
  // Negative because the land moves towards the team, which stays in place: 1.2 units a second at
  // a walk, 2.5 at a run.
  expect(land.velocity.x).toBeCloseTo(-1.2);
  seconds(2.2);
  expect(land.velocity.x).toBeCloseTo(-2.5);
  await until(() => answer);
  const trainer = npc()!;
  // The trainer stops about 1.1 units ahead of the player; one decimal place tolerates a
  // difference below 0.05.
  expect(trainer.position.x - me().position.x).toBeCloseTo(1.1, 1);
  expect([scene().isMapMoving, me().avatar!.isPause, requestNames.at(-1)]).toEqual([false, true, 'fight 0']);
  answer!();
  expect([data().battleData.type, data().battleData.isBattleFighting]).toEqual([BattleType.主线战斗, true]);
  data().battleData.OnFinishMainTVFight();
  scene().ExitBattleFromUI(BattleType.主线战斗, null, true);
  seconds(0.6);
  // The beaten trainer has stepped off the road to z = 1 and no longer counts as the current one,
  // although his figure is still to be removed.
  expect([trainer.position.z, scene().isMapMoving, npc()]).toEqual([1, true, null]);
  // Without this the next wait would end at once on the function left from the first fight.
  answer = null;
  await until(() => answer);
  expect([trainer.avatar, requestNames.at(-1)]).toEqual([null, 'fight 1']);
});

test("a cancelled encounter sends the trainer away, and a late response doesn't start the fight", async () => {
  // Catches the trainer just before he stops at 1.1 units, so the cancellation comes before any
  // request for a fight.
  await until(() => npc()?.state === 1 && npc()!.position.x < me().position.x + 1.2);
  seconds(0.5);
  ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
  seconds(1.5);
  expect([answer, npc()]).toEqual([null, null]);

  setProgress(getMainLevel(LEVEL)!.NpcId.length);
  data().hangupData.setWannaBeatNpc(true);
  await until(() => answer);
  expect(npc()!.isBossNpc).toBe(true);
  ListenerMgr.inst.event(GameEventType.HangupCancelEnterBattle);
  // Here the request is already on its way, so cancelling must also tell the server. The granted
  // answer that follows must change nothing.
  expect(requestNames.at(-1)).toBe('C2S_ExitMainBattle');
  answer!();
  expect(data().battleData.isBattleFighting).toBe(false);
});

test('if the server refuses the boss fight, the team walks on to the trainers', async () => {
  setProgress(getMainLevel(LEVEL)!.NpcId.length);
  data().hangupData.setWannaBeatNpc(true);
  await until(() => answer);
  answer!(-40);
  // Checked without any time passing: the refusal itself drops the wish for the boss, removes him
  // and sets the land moving.
  expect([data().hangupData.isCurrentWannaBeatNpcIsBoss(), npc(), scene().isMapMoving]).toEqual([false, null, true]);
});

test.each([
  ['is hidden during a duel', BattleType.PVP, false],
  ['is hidden during a boss fight that the player has started', BattleType.主线BOSS战斗, false],
  ['stays visible while auto-fight fights a boss', BattleType.主线BOSS战斗, true],
])('an open message %s, and is visible after the fight', (_what, type, isAuto) => {
  data().battleData.isAutoPassRunning = isAuto;
  const { view } = UIMgr.getInstance().showPopupTipWindow1Btn('', '');
  showFight(type, [ME, 'other'].map((PlayerId) => BattleInitTeam.create({ PlayerId })));
  expect(view!.visible).toBe(isAuto);
  scene().ExitBattleFromUI(type, null, false);
  expect(view!.visible).toBe(true);
  data().battleData.isAutoPassRunning = false;
});

test('a duel that begins while the result of another battle is open is shown after it, with its own music, and before a change of land', () => {
  // `enter` is the spy on `battleStage.Enter` here and hides the helper of the same name.
  const enter = vi.mocked(battleStage.Enter), playTheme = vi.spyOn(AudioMgr.inst, 'playBGM'), teams = [ME, 'other'].map((PlayerId) => BattleInitTeam.create({ PlayerId }));
  showFight(BattleType.主线随机事件, teams);
  data().hangupData.jumpToSelectLevelId(900201);
  // The rounds of the first battle are over, but it still holds the stage until
  // `ExitBattleFromUI`, so the duel has to wait.
  data().battleData.onEndRoundInRecord();
  showFight(BattleType.PVP, teams);
  expect(enter).toHaveBeenCalledOnce();
  scene().ExitBattleFromUI(BattleType.主线随机事件, null, true);
  expect(enter).toHaveBeenCalledTimes(2);
  // Vitest numbers calls across all spies, so the two orders can be compared. The last music
  // started before the duel entered, so no theme of the land has replaced it.
  expect(playTheme.mock.invocationCallOrder.at(-1)).toBeLessThan(enter.mock.invocationCallOrder[1]!);
});

test('the picture of a fight that began before the player came shows a pet of each side', async () => {
  await enter(Elsewhere);
  data().battleData.Init(BattleType.主线战斗, []);
  let rivals: readonly number[] = [];
  // Reads the pets at the moment the picture is shown, as that is when they must be known.
  vi.spyOn(hub, 'showFightTv').mockImplementation(() => void (rivals = walk.rivals()));
  await enter(BattleScene);
  expect(rivals).toEqual([101021, expect.toSatisfy((pet) => pet > 0)]);
});

test('a change of land waits until the running battle is over', async () => {
  const [before, after] = ['Hangup_900001', 'Hangup_900002'], land = () => scene().currentHangupMapName;
  showFight(BattleType.PVP, [ME, 'other'].map((PlayerId) => BattleInitTeam.create({ PlayerId })));
  data().hangupData.jumpToSelectLevelId(900201);
  expect(land()).toBe(before);
  data().battleData.ExitCurrentBattleForce(false);
  scene().ExitBattleFromUI(BattleType.PVP, null, true);
  // Needs `until`, because the files of the new land load in real time.
  await until(() => land() === after);
});

test('after losing to a boss the player steps aside and comes back, and only then do new pets follow', async () => {
  setProgress(getMainLevel(LEVEL)!.NpcId.length);
  data().hangupData.setWannaBeatNpc(true);
  await until(() => answer);
  answer!();
  // The winner isn't `ME`, so this counts as a defeat.
  scene().ExitBattleFromUI(BattleType.主线BOSS战斗, { WinnerPlayerId: 'boss' } as never, true);
  const [first] = me().followerPets;
  data().hangupData.setWannaBeatNpc(false);
  seconds(0.6);
  expect(me().position.z).toBe(1);
  scene().events.startLevelNPCInstance();
  // The next trainer already stands on the road at z = 0 while the player is still beside it.
  expect(npc()!.position.z).toBe(0);
  me().avatar!.setDirection(CharacterDirection.Right);
  const { playerData } = data(), [, second] = playerData.info.Player!.BattlePetList;
  playerData.initPlayerData(S2C_Player.create({ Player: { ...playerData.info.Player!, BattlePetList: [second!] } }));
  // The team has changed, but the same pet object must keep following until the player is back on
  // the road.
  expect(me().followerPets[0]).toBe(first);
  seconds(4);
  expect([me().position.z, me().followerPets.map(({ petId }) => petId)]).toEqual([0, [second!.ConfigId]]);
});

test("pets of players beside the road stand behind them, even if they load late or one of them can't be loaded", async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const me = data().playerData.info.Player!;
  // A copy of the player with a third pet whose id has no figure. It must not upset the places of
  // the other two.
  passersBy = [Player.create({ ...me, Id: 'other', BattlePetList: [...me.BattlePetList, Pet.create({ ConfigId: 999999 })] })];
  // The scene was entered before `passersBy` was filled, so it has to be entered again.
  await enter(Elsewhere);
  await enter(BattleScene);
  passersBy = [];
  const [owner] = scene().hangupScene!.scenePlayerList;
  seconds(4);
  // Leaves out the third pet, which never finishes loading.
  const pets = owner!.followerPets.slice(0, 2);
  await until(() => pets.every(({ isInit }) => isInit));
  seconds(0.2);
  const [x, ...behind] = [owner!, ...pets].map(({ avatar }) => avatar!.root!.position.x);
  // Pets stand 1 and 2 units from their owner; either side is accepted.
  expect(behind.map((at) => Math.abs(at - x!))).toEqual([expect.closeTo(1), expect.closeTo(2)]);
});

test("a trainer whose figure can't be loaded is skipped", async () => {
  // Every trainer now gets a figure that doesn't exist, whatever the level.
  const rows = [vi.spyOn(GetMainNpcTable(), 'Get_npcId').mockReturnValue([{ NpcResId: 1 } as never]), vi.spyOn(GetNpcTable(), 'Get').mockReturnValue({ Npcmapres: 'nobody_m' } as never)];
  vi.spyOn(console, 'error').mockImplementation(() => {});
  await until(npc);
  await until(() => !npc());
  // Restored before the next trainer is due, so that he can load and ask for his fight.
  for (const row of rows) row.mockRestore();
  await until(() => answer);
});

test('the doctor walks up for a guide, waits during it and leaves when it ends', async () => {
  const arrived = vi.fn();
  scene().events.initStartDoctorEvent(arrived);
  await until(() => arrived.mock.calls.length);
  // The doctor stops the land as a trainer does, but isn't reported as one.
  expect([scene().isMapMoving, npc()]).toEqual([false, null]);
  scene().events.endStartDoctorEvent();
  await until(() => scene().currentHangupEvent === null);
});

test('a guide can hold back a trainer and the fight until the guide is ready', async () => {
  const held = vi.fn(), stop = vi.spyOn(guide, 'isNeedStopHangup').mockReturnValue(true);
  seconds(8);
  expect(npc()).toBeNull();
  stop.mockReturnValue(false);
  scene().events.setBlockLevelNpcFightCallback(held);
  await until(() => held.mock.calls.length);
  seconds(2);
  // The callback has taken the place of the fight: no request goes out until the guide releases
  // it.
  expect(answer).toBeNull();
  scene().events.enterBlockLevelNpcFightNow();
  await until(() => answer);
});

test('leaving the main-line scene frees its nodes, timers and listeners, and its land repeats without gaps', async () => {
  // Outside the idle scene, the trainers would be fought in the background.
  const isHere = vi.spyOn(idlePlay, 'isHere').mockReturnValue(true), counts = () => [getNodeCount(), getTimerCount(), ListenerMgr.inst.count];
  await enter(Elsewhere);
  // Counted after a visit, so a map that is kept in memory for the next one is part of the
  // baseline.
  const before = counts();
  // Leaves once soon after arriving and once when the team has been on its way for a while, as
  // different work is pending then.
  for (const wait of [0.3, 4.5]) {
    await enter(BattleScene);
    seconds(wait);
    data().hangupData.jumpToSelectLevelId(900101);
    await enter(Elsewhere);
    // Gives delayed work time to run out, so that anything still counted has really been left
    // behind.
    seconds(4);
  }
  expect(counts()).toEqual(before);
  isHere.mockRestore();

  await enter(BattleScene);
  const { segments, root } = scene().hangupScene!.land!;
  expect(segments).toHaveLength(4);
  seconds(40);
  const edges = segments.map((piece) => piece.position.x);
  // `Land` reorders this same array, so it is still sorted from left to right. Pieces are 15 units
  // long and overlap by 0.02, which gives 14.98 from one to the next.
  for (const [i, edge] of edges.entries()) if (i) expect(edge - edges[i - 1]!).toBeCloseTo(14.98);
  // Makes sure the land has moved far: the pieces are evenly spaced from the start, so the
  // distances alone would show little.
  expect(root.position.x).toBeLessThan(-40);
});

test('if the team has moved to another land while the player was elsewhere, the old land is freed', async () => {
  // Read while the scene is still on the old land; after the return the name is that of the new
  // one.
  const oldLand = UrlConst.getSceneUrl(scene().currentHangupMapName);
  await enter(Elsewhere);
  data().hangupData.initData(S2C_MainBattleData.create({ CurBattleMaxLevelId: 900201, CurHangupLevelId: 900201 }));
  await enter(BattleScene);
  expect(loader.has(oldLand)).toBe(false);
});

test('a logout on the road frees its map, which a mere change of scene keeps in memory', () => {
  backToLoginScene();
  seconds(1);
  // Compared with the count from before the first test, so neither the map on show nor a kept one
  // may remain.
  expect(getNodeCount()).toBe(initialNodeCount);
});
