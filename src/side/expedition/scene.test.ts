/*
 * Checks the expedition scene by moving the clock forward by hand and counting the scene's two
 * callbacks. `enter` switches scenes and attaches the mocks, and `pass` plays one floor from the
 * run to the passed guard. The first two tests share one visit to the scene, so the second relies
 * on the first having entered it and starts with a reset.
 */
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { Player, PlayerMapImage } from '@proto';
import { data } from '@/data/index.ts';
import { ListenerMgr } from '@/framework/events.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loader } from '@/platform/load/loader.ts';
import { getNodeCount } from '@/platform/scene3d/index.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { getTimerCount } from '@/platform/timer.ts';
import { fillFacade } from '@/ui/facade.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { YuanZhengScene } from './scene.ts';

/**
 * An empty scene to go to, so that the expedition scene is left.
 */
class Elsewhere extends BaseScene {
  static override readonly key = 'Elsewhere';
}
/**
 * Looked up at each use, because leaving the scene clears the instance.
 */
const scene = () => YuanZhengScene.getInstance()!;
const seconds = (count: number) => passTime(count * 1000, 20);
const callbacks = { onArrived: vi.fn(), onGuardPassed: vi.fn() };

async function enter(to: typeof YuanZhengScene | typeof Elsewhere): Promise<void> {
  SceneMgr.getInstance().GoTo(to);
  await vi.waitFor(() => {
    // Time has to move inside the wait, or steps of the scene change that hang on the clock
    // wouldn't run.
    passTime(20, 20);
    expect(SceneMgr.getInstance().enteredSceneKey).toBe(to.key);
  }, { timeout: 20_000, interval: 5 });
  await vi.waitFor(() => expect(loader.isBusy).toBeFalsy());
  // Attached after each entry, since the scene drops its callbacks when it is left.
  if (to === YuanZhengScene) Object.assign(scene(), callbacks);
}
/** Lets the figure run to the next guard, and past him. */
function pass(floor: number): void {
  scene().startMoving();
  // The figure covers 0.1 every 25 ms, so 6 seconds allow for about 24 units; it stops by itself
  // in front of the guard.
  seconds(6);
  scene().curFloor = floor;
  expect(scene().levelPass()).toBe(true);
  // The second call for the same floor is refused, so a guard can't be passed twice.
  expect(scene().levelPass()).toBe(false);
  seconds(3);
}

beforeAll(async () => {
  for (const method of ['log', 'warn', 'error'] as const) vi.spyOn(console, method).mockImplementation(() => {});
  await sampleWorld('comm', 'item', 'yuanzheng');
  await loader.load([{ url: UrlConst.Character_Texture, type: 'image' }, { url: UrlConst.Character_Meta, type: 'json' }]);
  fillFacade();
  // The scene builds its figure from this player record on entry, so it must exist before the
  // first test.
  data().playerData.info.Player = Player.create({ Id: 'me', MapImage: PlayerMapImage.create({ HeadImage: 11001, BodyImage: 12001, FootImage: 13001 }) });
});
afterAll(() => enter(Elsewhere));

test('the expedition continues floor after floor, each with a guard who is passed once', async () => {
  await enter(YuanZhengScene);
  // Seven floors need more than the three pieces of ground. Moving pieces starts with the second
  // guard passed, which makes six moves, two for each piece.
  for (let floor = 1; floor <= 7; floor++) pass(floor);
  expect([callbacks.onArrived.mock.calls.length, callbacks.onGuardPassed.mock.calls.length]).toEqual([7, 7]);
});

test("restarting the expedition while a guard steps aside doesn't make the player run on", async () => {
  callbacks.onArrived.mockClear();
  callbacks.onGuardPassed.mockClear();
  scene().onReset();
  scene().startMoving();
  seconds(6);
  scene().curFloor = 1;
  scene().levelPass();
  // Long enough for the guard to set off, but too short for the figure to have run past him.
  seconds(0.2);
  scene().onReset();
  seconds(5);
  // The arrival before the reset is counted once. The reset halts the guard, so his callback must
  // not set the figure running in the 5 seconds after it.
  expect([callbacks.onArrived.mock.calls.length, callbacks.onGuardPassed.mock.calls.length]).toEqual([1, 0]);
  // Floor 1 can be passed again because the reset puts the last passed floor back to 0.
  pass(1);
  expect(callbacks.onGuardPassed).toHaveBeenCalledOnce();
});

test('leaving the expedition scene while a guard steps aside frees its nodes, timers and listeners', async () => {
  const counts = () => [getNodeCount(), getTimerCount(), ListenerMgr.inst.count];
  await enter(Elsewhere);
  // Measured after the scene was left, so that both counts are taken in the same empty scene.
  const before = counts();
  // Repeated so that even a small leak shows: one node kept per visit would add 20.
  for (let i = 0; i < 20; i++) {
    await enter(YuanZhengScene);
    scene().startMoving();
    seconds(6);
    scene().curFloor = 1;
    scene().levelPass();
    await enter(Elsewhere);
  }
  expect(counts()).toEqual(before);
});
