/*
 * Drives the scene manager without a display, on the built resource files, to check what stays
 * behind after scene changes, what an interrupted load does and when a failing load ends. The
 * tests share one `SceneMgr`, one loader and the listener and timer counts, so each starts from
 * the state that the one before it left. Their order therefore matters.
 */
import { join } from 'node:path';
import { beforeAll, expect, test, vi } from 'vitest';
import { ListenerMgr } from '@/framework/events.ts';
import { addPackage } from '@/framework/resources/packages.ts';
import { LoadType } from '@/framework/resources/res-info.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { loader } from '@/platform/load/loader.ts';
import { stage } from '@/platform/stage/stage.ts';
import { gameTimer, getTimerCount } from '@/platform/timer.ts';
import { getObjectCount } from '@/platform/ui/index.ts';
import { BaseUI, checkIsActive, showUI, Win } from '@/ui/index.ts';
import { UI_切换场景加载 } from '@/ui/loading/scene-loading.ts';
import { wireLayers } from './wiring.ts';

const mgr = SceneMgr.getInstance();

class Hall extends Win('通用/通用_弹框', BaseUI) {}
class Town extends BaseScene {
  static override readonly key: string = 'Town';
  override firstWind = Hall;
  override OnInit(): void {
    // A package and a plain image, so that both kinds of resource take part in the counts.
    this.needLoadRes.addPackage('comm', '通用').add('res/bigpic/bg_comm.png', LoadType.IMAGE);
  }
  override OnEnter(): void {
    // This class removes neither the listener nor the timer itself. If they piled up from visit to
    // visit, the counts of the first test would show it.
    ListenerMgr.inst.on('Ask:0', this, this.OnLeave);
    gameTimer.loop(100, this, this.OnLoaded);
  }
}
class Cave extends Town {
  static override readonly key = 'Cave';
}
class Lost extends BaseScene {
  static override readonly key = 'Lost';
  override OnInit(): void {
    this.needLoadRes.add('res/nowhere.png', LoadType.IMAGE);
  }
}

/**
 * `waitFor` repeats this while the expectation throws. Each try moves the game on by 100, and the
 * real time between tries lets files arrive.
 */
const entered = () => vi.waitFor(() => {
  passTime(100);
  expect(mgr.enteredSceneKey).not.toBe('');
});

beforeAll(async () => {
  stage.initHeadless();
  wireLayers({ StartGame: () => {}, gameReady: async () => {} });
  loader.basePath = `${join(import.meta.dirname, '../../build/world')}/`;
  // The loading window must be open directly after `GoTo`, before a scene's own files are there,
  // so its package is added up front.
  await loader.load([{ url: 'res/uipk/loading.txt', type: 'buffer' }, { url: 'res/uipk/loading_atlas0.png', type: 'image' }]);
  await addPackage('loading');
});

test('twenty scene changes leave no additional objects, listeners, timers or resources behind', async () => {
  const counts: object[] = [];
  for (let i = 0; i < 20; i++) {
    // Even rounds visit Town and odd ones Cave, so each call really changes the scene.
    mgr.GoTo(i % 2 ? Cave : Town);
    expect(checkIsActive(UI_切换场景加载)).toBe(true);
    await entered();
    passTime(1500);
    expect(checkIsActive(Hall)).toBe(true);
    counts.push({ objects: getObjectCount(), listeners: ListenerMgr.inst.count, timers: getTimerCount(), resources: [...loader.entries()].length });
  }
  // Compares round 19 with round 1. Both are visits to Cave, and by round 1 both scenes have
  // loaded once, so what a first visit loads doesn't count as a leftover.
  expect(counts.at(-1)).toEqual(counts[1]);
});

test('a scene that is left while it is loading is not entered when its files arrive', async () => {
  mgr.LeaveCurrentScene();
  mgr.GoTo(Town);
  // Nothing is awaited between the two calls, so Town is left before its files can arrive.
  mgr.GoTo(Cave);
  await entered();
  expect(mgr.enteredSceneKey).toBe('Cave');
});

test('a scene whose files fail to load is tried three times on each visit, then given up', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const givenUp = vi.fn();
  BaseScene.errorEnterCallback = givenUp;
  const read = vi.spyOn(loader, 'read');
  // The mock's calls add up over both visits, so the expected total equals the visit's number.
  for (const visit of [1, 2]) {
    mgr.GoTo(Lost);
    await vi.waitFor(() => {
      passTime(16);
      expect(givenUp).toHaveBeenCalledTimes(visit);
    });
    mgr.LeaveCurrentScene();
  }
  // Two visits with three tries each make 6 reads.
  expect(read).toHaveBeenCalledTimes(6);
  expect(showUI(Hall)).toBeTruthy();
});
