/*
 * Runs the city as a whole, with its scene, window and camera script, and steers it by simulated
 * pointer input. One city is entered before the tests and shared by them, so their order matters:
 * the first test expects the starting view, and the last two leave the city and come back. Frames
 * advance through `passTime`, and the tests that depend on the finger's speed also replace
 * `performance.now`.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { S2C_BackActCommStatus } from '@proto';
import { GetActivity_nameTable } from '@/config/tables/index.ts';
import { data, guide } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { getNodeCount, getVerticalSize, worldToStage } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';
import { parts, type UIButton } from '@/platform/ui/index.ts';
import { fillFacade } from '@/ui/facade.ts';
import { receive, sampleWorld } from '@/ui/fixture.ts';
import { RedPointConst, registerRedPoints } from '@/ui/index.ts';
import { bindSharedComponents } from '@/ui/windows/bindings.ts';
import { wireLayers } from '../startup/wiring.ts';
import { HomeScene } from './home-scene.ts';

/**
 * An empty scene, so that there is somewhere to go when the player leaves the city.
 */
class Elsewhere extends BaseScene {
  static override readonly key = 'Elsewhere';
}
const mgr = SceneMgr.getInstance();
/**
 * Each attempt passes 50 ms of frame time, so the change of scene advances while the test waits.
 * The 2000 ms afterwards let delayed calls run.
 */
const enter = async (scene: typeof HomeScene | typeof Elsewhere) => {
  mgr.GoTo(scene);
  await vi.waitFor(() => {
    passTime(50);
    expect(mgr.enteredSceneKey).toBe(scene.key);
  }, 20_000);
  passTime(2000);
};
const city = () => HomeScene.getInstance()!;
/**
 * While `playerCtrl` is still null the callback throws, and `waitFor` tries again.
 */
const waitForWalkers = () => vi.waitFor(() => expect(city().playerCtrl!.players.every((walker) => walker.avatar?.isInit)).toBe(true), 5000);
const camera = () => city().mainUI!.cameraScirpt!;
/**
 * Looked up anew at each call, because a city that was freed gets another camera node when it is
 * loaded again.
 */
const x = () => city().zcCamera!.localPosition.x;

beforeAll(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  wireLayers({ StartGame: () => {}, gameReady: async () => {} });
  await sampleWorld('comm', 'item', 'petsprites', 'activity', 'home');
  fillFacade();
  bindSharedComponents();
  await enter(HomeScene);
}, 30_000);

test("the city's camera starts at the sky tower and ignores drags that would go beyond the edge", () => {
  expect(x()).toBeCloseTo(city().mainUI!.getHouse('btn_tower')!.position.x);
  // An unknown name must leave the camera where it is.
  city().mainUI!.moveCameraTo('btn_nowhere');
  expect(x()).toBeCloseTo(city().mainUI!.getHouse('btn_tower')!.position.x);
  camera().moveTo(1e6);
  expect(x()).toBe(camera().maxX);
  // From `maxX`, the step of 0.5 is refused and the step of -3 is taken. The step of 4 would end
  // at `maxX + 1`, so it is refused as a whole, not shortened.
  camera().cameraTranslate(0.5);
  camera().cameraTranslate(-3);
  camera().cameraTranslate(4);
  expect(x()).toBe(camera().maxX - 3);
});

test("the red dot of a house follows the player's state, unless the house is locked", () => {
  let waits = false;
  registerRedPoints({ [RedPointConst.MAIN_CITY_TITLE_LUBO]: () => waits });
  const isOpen = vi.spyOn(guide, 'checkIsMeetLimit').mockReturnValue(true);
  // Pairs of "something waits" and "the house is open". In the last pair something still waits, so
  // only the lock can hide the dot.
  const seen = [[false, true], [true, true], [true, false]].map(([now, open]) => {
    isOpen.mockReturnValue(open!);
    receive(() => (waits = now!));
    return parts(parts(city().mainUI!.ui.btn_lubo).redPoint).ctrl.show.selectedPage;
  });
  expect(seen).toEqual(['false', 'true', 'false']);
  isOpen.mockRestore();
});

test('an activity gets its button as soon as the player reaches the level that it needs', () => {
  const { activity, playerData } = data(), getTitles = () => city().mainUI!.ui.list_1.children.map((button) => (button as UIButton).title);
  // The level must be above 1, so that there is a lower level to start from.
  const [needed] = GetActivity_nameTable().all().filter(({ Display, Limit_lv }) => Display > 0 && Limit_lv > 1);
  activity.setAllStates([S2C_BackActCommStatus.create({ ActType: needed!.Typeid })]);
  receive(() => (playerData.tempLv = needed!.Limit_lv - 1));
  const before = getTitles();
  receive(() => (playerData.tempLv = needed!.Limit_lv));
  // The new button comes first and the others keep their order. This also proves that it was
  // missing one level earlier.
  expect(getTitles()).toEqual([needed!.Activity_name, ...before]);
});

test('events whose houses are out of view get markers at the left edge, and a tap moves the camera there', () => {
  const { ui } = city().mainUI!;
  // Fixes the hour, so that the result doesn't depend on when the test runs.
  vi.spyOn(GameTimeMgr.prototype, 'hour', 'get').mockReturnValue(12);
  ui.btn_catch.grayed = false;
  stage.initHeadless(640, 1400);
  const markers = (at: number) => {
    camera().moveTo(at);
    city().mainUI!.refreshTime();
    return ui.list_act.numChildren;
  };
  // At 0 neither house lies beyond the left edge. 1e6 is cut to `maxX`, where both do.
  expect([markers(0), markers(1e6)]).toEqual([0, 2]);
  // The arena's marker is added first, so index 1 is the catch contest.
  ui.list_act.getChildAt(1)!.click();
  expect(x()).toBeCloseTo(city().mainUI!.getHouse('btn_catch')!.position.x);
  // The tests share the stage, so the narrow screen must not stay.
  stage.initHeadless();
  vi.restoreAllMocks();
});

test('after a flick the city keeps scrolling and ignores taps until the next press stops it', () => {
  camera().moveTo(0);
  const { input } = stage;
  let now = 1e6;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  // The camera script measures speed with `performance.now`, but glides by frames. Both clocks
  // have to advance together.
  const pass = (ms: number) => {
    now += ms;
    passTime(ms);
  };
  input.handlePointer('down', 500, 560);
  pass(16);
  input.handlePointer('move', 440, 560);
  pass(16);
  // The finger went 60 pixels to the left, so the camera went right by the same distance in world
  // units.
  expect(x()).toBeCloseTo((60 * getVerticalSize(city().zcCamera!)) / stage.height);
  input.handlePointer('move', 380, 560);
  // Only the clock advances. A rest of 16 ms is shorter than `MAX_REST_MS`, so lifting the finger
  // still starts a fling.
  now += 16;
  input.handlePointer('up', 380, 560);
  const released = x();
  pass(100);
  expect(x()).toBeGreaterThan(released + 10);
  // The buttons stay at their houses meanwhile.
  const { ui, zcCamera } = city().mainUI!;
  expect(ui.btn_tower.x).toBeCloseTo(worldToStage(zcCamera!, city().mainUI!.getHouse('btn_tower')!.position).x);
  expect(camera().isCanClick).toBe(false);
  input.handlePointer('down', 380, 560);
  const stopped = x();
  pass(100);
  expect(x()).toBe(stopped);
  // A press that moves by a few pixels still counts as a tap.
  for (const at of [386, 380, 386]) {
    input.handlePointer('move', at, 560);
    pass(16);
  }
  input.handlePointer('up', 386, 560);
  expect(camera().isCanClick).toBe(true);
  vi.restoreAllMocks();
});

test("a tap on an event's marker while the city still scrolls leads to its house and stops there", () => {
  const { input } = stage;
  camera().moveTo(0);
  input.handlePointer('down', 500, 560);
  for (const at of [440, 380]) {
    input.handlePointer('move', at, 560);
    passTime(16);
  }
  input.handlePointer('up', 380, 560);
  // This has to end the fling before it sets the position. Otherwise the next 500 ms would carry
  // the view past the house.
  city().mainUI!.moveCameraTo('btn_pvp');
  passTime(500);
  expect(x()).toBeCloseTo(city().mainUI!.getHouse('btn_pvp')!.position.x);
});

test('a flick scrolls equally far at 30 and at 60 frames per second', () => {
  const flick = (rate: number) => {
    const frame = 1000 / rate, clock = vi.spyOn(performance, 'now');
    camera().moveTo(0);
    stage.input.handlePointer('down', 500, 560);
    // The finger moves one pixel per millisecond at both rates. The bound is 101, so that rounding
    // in the sum of the frames can't skip the last step at 100.
    for (let ms = 0; ms <= 101; ms += frame) {
      clock.mockReturnValue(1e6 + ms);
      stage.input.handlePointer('move', 500 - ms, 560);
      passTime(frame, frame);
    }
    stage.input.handlePointer('up', 400, 560);
    // Long enough for the fling to fade: 0.94 ** (2000 / 16) leaves about 0.04% of the speed.
    passTime(2000, frame);
    clock.mockRestore();
    return x();
  };
  const slow = flick(30), fast = flick(60);
  // The results can't be equal, because each frame glides its full length at the speed it began
  // with. A tenth is tolerated.
  expect(slow / fast).toBeGreaterThan(0.9);
  expect(slow / fast).toBeLessThan(1.1);
});

test("a window that closes after the player has left the city doesn't show the city again", async () => {
  // The order under test: a window hides the city, the player leaves, and only then does the
  // window close.
  city().SetActive(false);
  await enter(Elsewhere);
  city().SetActive(true);
  expect([city().isSceneActived, city().zcScene!.active, city().mainUI!.view!.visible]).toEqual([false, false, false]);
});

test('on devices short of memory, leaving the city frees it, and returning restores it completely', async () => {
  // The test before this one ended in the other scene.
  await enter(HomeScene);
  await waitForWalkers();
  // Counted only when the walkers are complete, since their nodes belong to the total.
  const nodes = getNodeCount();
  data().runtimeConfig.cachedHomeScene = false;
  await enter(Elsewhere);
  expect([city().zcScene, city().mainUI!.isInitObj]).toEqual([null, false]);
  expect(getNodeCount()).toBeLessThan(5);
  await enter(HomeScene);
  await waitForWalkers();
  // A higher number would mean that nodes were left over, a lower one that something wasn't
  // rebuilt.
  expect(getNodeCount()).toBe(nodes);
});
