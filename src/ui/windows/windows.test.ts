/*
 * Runs the window functions against a headless stage with a real component package, so that
 * queues, loading, closing animations and taps are checked through their visible results. The
 * small window classes at the top log what happens to them in `calls`, while `uiList` tells which
 * windows are open. Both outlive a single test, so each test starts by force-closing all windows
 * and then emptying the log. Time stands still unless a test moves it with `passTime`; loading
 * runs on its own and is awaited with `vi.waitFor`. Tests that replace the clock, the host or the
 * screen size put them back at their end.
 */
import { join } from 'node:path';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { AudioMgr } from '@/framework/audio.ts';
import { GameEventType, ListenerMgr, ListenerType } from '@/framework/events.ts';
import { windows } from '@/framework/higher-layers.ts';
import { addPackage } from '@/framework/resources/packages.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { host } from '@/platform/host.ts';
import { loader } from '@/platform/load/loader.ts';
import { stage } from '@/platform/stage/stage.ts';
import { clearTimers } from '@/platform/timer.ts';
import { UIButton, uiConfig, uiRoot } from '@/platform/ui/index.ts';
import { BaseUI } from './base-ui.ts';
import { checkIsActive, clearUIQueue, closeAllUI, closeUI, closeUIInstance, getUI, showUI, showUIAsync, showUIWithNewInstance, showUIWithQueue } from '../functions.ts';
import { FullWin } from './full-win.ts';
import { UI_切换场景加载 } from '../loading/scene-loading.ts';
import { UI_系统弹框 } from '../loading/system-dialog.ts';
import { UI_等待菊花 } from '../loading/spinner.ts';
import { registerWindows } from './registry.ts';
import { Win } from './win.ts';
import { uiList } from './window-files.ts';

const calls: string[] = [];

/**
 * Based on `BaseUI`, so the tests see it go at once when it is closed. `Framed` below is for those
 * that need an animation.
 */
class Plain extends Win('过场/等待菊花', BaseUI) {
  override onShow(...args: unknown[]): void {
    // Without arguments `join` gives an empty text, so the entry ends with a space, as in 'B '.
    calls.push(`${this.tag!.key} ${args.join()}`);
  }
}
/**
 * The same component under two classes: windows are looked up by class, so a queue needs two of
 * them to show one replacing the other.
 */
class A extends Plain {}
class B extends Plain {}
class Main extends Plain {
  override dontDestroyWhenClose = true;
  override onAwake(): void {
    // `onAwake` runs once per instance, so after hiding, only `listenAgain` can bring this
    // listener back.
    this.listen(GameEventType.VariableChange, () => calls.push('mail'));
  }
}
class Follower extends Plain {
  override onShow(): void {
    this.follow(this.draw);
  }
  /**
   * Raises an event while drawing, which would make the window redraw without end if each such
   * event led to another drawing.
   */
  private draw(): void {
    calls.push('drawn');
    ListenerMgr.inst.event(GameEventType.Task_update);
  }
}
class Loads extends Plain {
  override configRes = ['someTable'];
}
/**
 * Needs a table of its own, because `someTable` stays available once the test of failed loading
 * has supplied it, and this window has to be still loading when it is opened again.
 */
class LoadsLong extends Plain {
  override configRes = ['longTable'];
}
class Ball extends Win('捕捉/捕捉_大师球精灵', BaseUI) {}
/**
 * Shows the same component as `Ball` and so needs the same picture, but it can't open until the
 * test supplies its table.
 */
class SlowBall extends Ball {
  override configRes = ['slowTable'];
}
/** A window with a closing animation. */
class Framed extends Win('过场/等待菊花') {}
class Full extends Win('过场/等待菊花', FullWin) {}
/**
 * Includes hidden main windows, which stay in `uiList`, but not windows that are still fading out,
 * which have already left it.
 */
const getOpenKeys = () => uiList.map((w) => w.tag!.key);

beforeAll(async () => {
  stage.initHeadless();
  loader.basePath = `${join(import.meta.dirname, '../../../build/world')}/`;
  await loader.load([{ url: 'res/uipk/loading.txt', type: 'buffer' }, { url: 'res/uipk/loading_atlas0.png', type: 'image' }]);
  await addPackage('loading');
  // Gives the classes their names as keys. Without this they would all have the address of their
  // component as key, and most of these share one address.
  registerWindows({ A, B, Main, Follower, Loads, LoadsLong, UI_等待菊花, UI_系统弹框 });
});
beforeEach(() => {
  // Forced, because a main window such as `Main` would otherwise stay in the list for the next
  // test.
  closeAllUI(true);
  calls.length = 0;
});

test('opening a window class again shows the same window with the new arguments', () => {
  const seen: string[] = [];
  ListenerMgr.inst.on(ListenerType.ShowUICompelect, seen, (name: string) => seen.push(name));
  expect(showUI(A, 1)).toBe(showUI(A, 2));
  // The event carries the name of the component, not the key of the class, and is raised for the
  // first showing as well as the repeated one.
  expect([calls, seen]).toEqual([['A 1', 'A 2'], ['等待菊花', '等待菊花']]);
  const second = showUIWithNewInstance(A, 3);
  closeUIInstance(second);
  // The window has no view any more, so this call returns early and leaves the first `A` alone.
  closeUIInstance(second);
  expect(getOpenKeys()).toEqual(['A']);
  closeUI(A);
  expect(getOpenKeys()).toEqual([]);
});

test('opening a window again brings it to the front, but a main window stays behind the others', () => {
  const [main, below, above] = [showUI(Main), showUI(A), showUI(B)], inOrder = () => below.view!.parent!.children.filter((view) => [main, below, above].some((window) => window.view === view));
  showUI(Main);
  showUI(A);
  expect(inOrder()).toEqual([main.view, above.view, below.view]);
});

test('in a queue the next window closes the one before, which returns with its first arguments', () => {
  showUIWithQueue(A, 'q', 'first');
  // Reaches the live window through `showAgain`, which leaves `uiInstanceArgs` at 'first'. That is
  // why the last entry below is 'A first' and not 'A again'.
  showUI(A, 'again');
  showUIWithQueue(B, 'q');
  expect(getOpenKeys()).toEqual(['B']);
  closeUI(B);
  expect(calls).toEqual(['A first', 'A again', 'B ', 'A first']);
  closeUI(A);
  expect(getOpenKeys()).toEqual([]);
});

test('a window that returns in its queue stays behind windows that were opened over the queue', () => {
  const main = showUI(Main);
  showUIWithQueue(A, 'q');
  showUIWithQueue(B, 'q');
  const above = showUI(Loads);
  // Brings `B` in front of `Loads`. The view of `A` has left the layer by now, so `moveToTop`
  // keeps the `viewBelow` noted when `B` first opened, which is the view of `Main`. `A` therefore
  // returns right above `Main` and behind `Loads`.
  showUIWithQueue(B, 'q');
  closeUI(B);
  expect(main.view!.parent!.children.slice(-3)).toEqual([main.view, getUI(A)!.view, above.view]);
});

test('a window makes one sound when it opens or closes, also if another window of its queue comes or goes', () => {
  const played = vi.spyOn(AudioMgr.inst, 'playSound').mockImplementation(() => {});
  vi.spyOn(performance, 'now').mockReturnValue(0);
  class Earlier extends Framed {}
  const getSounds = (act: () => void) => {
    // With the clock fixed at 0, this gives each action the same starting point, whatever sounded
    // before it.
    uiConfig.soundedAt = -1000;
    played.mockClear();
    act();
    return played.mock.calls.flat();
  };
  showUIWithQueue(Earlier, 'q');
  expect(getSounds(() => showUIWithQueue(Framed, 'q'))).toEqual([UrlConst.Audio_打开界面]);
  expect(getSounds(() => getUI(Framed)!.closeWin())).toEqual([UrlConst.Audio_关闭界面]);
  vi.restoreAllMocks();
});

test('a window further back in its queue can be opened again from the current one', () => {
  showUIWithQueue(A, 'q');
  showUIWithQueue(B, 'q');
  // The history is [A, B] here. The old entry of `A` is dropped and `B` closes, which leaves [B,
  // new A], so closing `A` brings back `B`.
  showUIWithQueue(A, 'q', 'anew');
  expect(getOpenKeys()).toEqual(['A']);
  closeUI(A);
  expect(getOpenKeys()).toEqual(['B']);
});

test('after a queue is cleared, closing its current window brings back none of the earlier ones', () => {
  showUIWithQueue(A, 'q');
  showUIWithQueue(B, 'q');
  // With false only the history is dropped, and `B` itself stays open.
  clearUIQueue('q', false);
  closeUI(B);
  expect(getOpenKeys()).toEqual([]);
});

test('closed main windows are only hidden and get no events; a forced close destroys all windows', () => {
  const main = showUI(Main);
  UI_系统弹框.Show('t', 'x', false);
  closeAllUI();
  expect([getOpenKeys(), checkIsActive(Main), main.isInitListener]).toEqual([['Main', 'UI_系统弹框'], false, false]);
  // `Main` is hidden now and must not log this event. The single 'mail' expected below also shows
  // that opening it twice afterwards didn't register its listener twice.
  ListenerMgr.inst.event(GameEventType.VariableChange);
  expect(showUI(Main)).toBe(main);
  showUI(Main);
  ListenerMgr.inst.event(GameEventType.VariableChange);
  expect(calls.filter((what) => what === 'mail')).toHaveLength(1);
  closeAllUI(true);
  expect([getOpenKeys(), main.view]).toEqual([[], null]);
});

test('a window that follows the state is drawn once after each frame with events, also if its drawing raises some, until it closes', () => {
  const change = () => [1, 2].forEach(() => ListenerMgr.inst.event(GameEventType.Bag_item, 1)), counts: number[] = [];
  for (const step of [() => showUI(Follower), change, change, () => closeUI(Follower), change]) {
    // Emptied before each step, so each count belongs to one step. Opening takes two drawings, the
    // two events of one `change` share a single one, and after closing there are none.
    calls.length = 0;
    step();
    passTime(64);
    counts.push(calls.length);
  }
  expect(counts).toEqual([2, 1, 1, 0, 0]);
});

test('what a drawing itself changes is drawn once more, and never for ever', () => {
  const window = showUI(Plain);
  let draws = 0;
  window.follow(() => {
    draws++;
    ListenerMgr.inst.event(ListenerType.StateChange);
  });
  passTime(64);
  expect(draws).toBe(3);
  // More frames without a new event from outside: the count has to stay at 3, or the window would
  // be redrawing itself for ever.
  passTime(64);
  expect(draws).toBe(3);
});

test('no earlier window of a queue comes back while all windows close', () => {
  // Opened first, so `closeAllUI` reaches it first, while `B` is still open. Its `onDestroy` then
  // closes `B`, which would bring back `A` and log it if the queues hadn't been cleared before.
  showUI(class extends Plain { override onDestroy = () => closeUI(B); });
  showUIWithQueue(A, 'q');
  showUIWithQueue(B, 'q');
  calls.length = 0;
  closeAllUI();
  expect(calls).toEqual([]);
});

test('a window still playing its closing animation is disposed of at once when all windows close', () => {
  const window = showUI(Framed), { view } = window;
  window.closeWin();
  expect(view!.isDisposed).toBe(false);
  // The window is no longer in `uiList`, so the loop over open windows misses it; `finishClosing`
  // is what completes its closing.
  closeAllUI();
  expect(view!.isDisposed).toBe(true);
});

test('a window that clears its own timers while it closes still disappears', () => {
  const window = showUI(Framed);
  window.closeWin();
  clearTimers(window);
  passTime(500);
  expect(window.view).toBeNull();
});

test('the city scene is paused while full-screen windows cover it, until the last one has closed', () => {
  const scenes = SceneMgr.getInstance(), states: boolean[] = [];
  vi.spyOn(scenes, 'setActive').mockImplementation((on) => void states.push(on));
  scenes.setCurrentScene(SceneId.home);
  const [first, second] = [showUI(Full), showUIWithNewInstance(Full)];
  for (let i = 0; i < 10; i++) passTime(100);
  closeUIInstance(first);
  // Closing the first window adds no entry, because the second one still covers the scene.
  expect(states).toEqual([false, false]);
  closeUIInstance(second);
  passTime(100);
  expect(states).toEqual([false, false, true]);
  scenes.setCurrentScene(null);
  vi.restoreAllMocks();
});

test('a window whose files fail to load shows a tip; closing all windows cancels one that is loading', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  const tip = vi.spyOn(windows, 'showTip').mockImplementation(() => {});
  expect(showUIAsync(Loads)).toBeNull();
  expect(getOpenKeys()).toEqual(['UI_等待菊花']);
  await vi.waitFor(() => expect(tip).toHaveBeenCalled());
  expect(getOpenKeys()).toEqual([]);

  loader.preloadedFiles.set('res/config_data/someTable.json', {});
  showUIAsync(Loads);
  closeAllUI();
  // Waits until the table has arrived after all, so that the empty list below is due to the
  // cancelled opening and not to a file still on its way.
  await vi.waitFor(() => expect(loader.has('res/config_data/someTable.json')).toBe(true));
  expect(getOpenKeys()).toEqual([]);
  // Its files are there now, so it opens within the call.
  expect(showUIAsync(Loads)).not.toBeNull();
});

test('a window that is opened several times while it loads shows the arguments of each call, but equal ones only once', async () => {
  // Starts three openings. The first to finish makes the window with 1, the second finds it open
  // with an equal argument and shows nothing, and the third shows it again with 2.
  for (const arg of [1, 1, 2]) expect(showUIAsync(LoadsLong, arg)).toBeNull();
  loader.preloadedFiles.set('res/config_data/longTable.json', {});
  await vi.waitFor(() => expect(calls.filter((call) => call.startsWith('Loads'))).toEqual(['LoadsLong 1', 'LoadsLong 2']));
  expect(getOpenKeys()).toEqual(['LoadsLong']);
});

test('pictures of windows are freed once no open or loading window needs them', async () => {
  const isHeld = () => loader.has('res/uipk/catch_atlas0.png');
  showUIAsync(Ball);
  await vi.waitFor(() => expect(getUI(Ball)).not.toBeNull());
  showUIAsync(SlowBall);
  closeUI(Ball);
  // Ends the frame, so that the delayed release runs while `SlowBall` is still pending. Its group
  // takes over the picture instead of the picture being freed.
  passTime(16);
  loader.preloadedFiles.set('res/config_data/slowTable.json', {});
  await vi.waitFor(() => expect(getUI(SlowBall)).not.toBeNull());
  expect(isHeld()).toBe(true);
  showUI(Ball);
  closeUI(SlowBall);
  passTime(16);
  showUIWithNewInstance(Ball);
  // Closes both instances, because `closeUI` goes through all windows of the class.
  closeUI(Ball);
  await vi.waitFor(() => expect(isHeld()).toBe(false));
});

test('the system dialog can be opened again from its own confirm handler', () => {
  UI_系统弹框.Show('one', '', true, () => UI_系统弹框.Show('two', '', false));
  // The handler opens the second dialog during the click on the first, whose closing must not take
  // the new one with it.
  getUI(UI_系统弹框)!.getChild('btn_confirm')!.click();
  expect(getUI(UI_系统弹框)!.getChild('title')!.text).toBe('two');
  getUI(UI_系统弹框)!.getChild('btn_confirm')!.click();
  expect(getOpenKeys()).toEqual([]);
});

test('a pop-up keeps its size and stays centred when the screen size changes', () => {
  const { view } = showUI(Win('过场/弹窗'));
  stage.initHeadless(640, 1336);
  // The view keeps its height of 1136 on a screen of 1336, which leaves (1336 - 1136) / 2 = 100
  // above it.
  expect([view!.height, view!.y]).toEqual([1136, 100]);
  stage.initHeadless();
});

test("on a phone, a pop-up moves down from the host's menu button, but not off the screen", () => {
  vi.spyOn(host, 'isMobile', 'get').mockReturnValue(true);
  const { view } = showUI(Win('过场/弹窗')), tops = [1192, 1306, 1316].map((height) => {
    stage.initHeadless(640, height);
    return view!.y;
  });
  // Centred, a view 1136 high would be at 28, 85 and 90. On the lowest screen it moves down to 56,
  // where its lower edge meets that of the screen; at 1306 it moves down by 10, and at 1316 it
  // stays centred.
  expect(tops).toEqual([56, 95, 90]);
  stage.initHeadless();
  vi.restoreAllMocks();
});

test('the loading window blames the network when loading takes long and no tips are available yet', () => {
  const window = showUI(UI_切换场景加载);
  for (let i = 0; i < 60; i++) passTime(100);
  expect(window.getChild('text_loading')!.text).toContain('网络');
});

test('the loading bar never goes back, and the loading window is removed only after its closing animation', () => {
  const window = showUI(UI_切换场景加载);
  const bar = window.getChild('bar_progress') as unknown as { value: number };
  const shown = [0.001, 0.5, 0.25].map((f) => {
    window.OnUpdate(f);
    return bar.value;
  });
  // The bar counts in percent: 0.001 already shows as 1, and the later 0.25 leaves it at 50.
  expect(shown).toEqual([1, 50, 50]);
  passTime(100);
  closeUI(UI_切换场景加载);
  expect([getOpenKeys(), window.view !== null]).toEqual([[], true]);
  passTime(1300);
  expect(window.view).toBeNull();
});

test('a tap that was still meant for the loading window presses nothing below it', () => {
  // The clock is frozen and moved only by `countTaps`, so the result doesn't depend on how fast
  // the test runs.
  const start = performance.now() + 10_000, clock = vi.spyOn(performance, 'now').mockReturnValue(start), pressed = vi.fn();
  // Lies behind all windows and fills the screen, so a tap that gets through presses it.
  const button = uiRoot.addChildAt(new UIButton(), 0);
  button.setSize(640, 1136);
  button.onClick(null, pressed);
  showUI(UI_切换场景加载);
  passTime(100);
  closeUI(UI_切换场景加载);
  const countTaps = (ms: number) => {
    clock.mockReturnValue(start + ms);
    stage.input.tap(320, 878);
    return pressed.mock.calls.length;
  };
  // A slow phone needs a second to build the scene and to draw it. Until then, its player sees the loading window.
  passTime(32);
  const before = countTaps(1000);
  stage.emit('drawn');
  // The counts add up over the taps. At 1000 the scene isn't drawn yet, at 1100 the short pause
  // that starts with 'drawn' still holds, and at 1400 the tap reaches the button.
  expect([before, countTaps(1100), countTaps(1400)]).toEqual([0, 0, 1]);
  passTime(1300);
  button.dispose();
  clock.mockRestore();
});
