/*
 * Checks the menu bar and the player bar with real components of the sample world. Scene changes
 * and the two gym hooks are replaced by functions that add a name to `visited`, so no scene is
 * entered. Before each test the list is emptied and a new menu bar is placed in the home scene.
 * Delayed steps and tweens move on when a test calls `passTime`.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { Item, S2C_Player } from '@proto';
import { data, guide } from '@/data/index.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import { ItemId } from '@/framework/ids.ts';
import { passTime } from '@/platform/stage/frame.ts';
import type { UIComponent, UIProgressBar } from '@/platform/ui/index.ts';
import { place, sampleWorld } from '../fixture.ts';
import { init } from '../init.ts';
import { featureHooks } from '../higher-layers.ts';
import type { Extension_公用底部菜单栏 } from './menu-bar.ts';
import type { Extension_玩家信息栏 } from './player-bar.ts';

/**
 * Its key is what the replaced `GoTo` records when the bag button leads here.
 */
class BagScene extends BaseScene {
  static override readonly key = 'BagScene';
}
let bar: Extension_公用底部菜单栏;
const visited: string[] = [];
const tap = (name: string) => (bar.getChild(name) as UIComponent).click();

beforeAll(async () => {
  await sampleWorld('comm', 'item');
  init();
  registerScene(BagScene);
  vi.spyOn(SceneMgr.getInstance(), 'GoTo').mockImplementation((scene) => void visited.push(scene.key));
  Object.assign(featureHooks, { enterGyms: () => visited.push('gyms'), showGymSeason: () => visited.push('season') });
});
// The scene is set before the bar is refreshed, because the refresh takes the highlighted tab from
// it. Disposing of the old bar drops its timers and listeners, so a tap left over from one test
// can't count in the next.
beforeEach(() => {
  visited.length = 0;
  SceneMgr.getInstance().setCurrentScene(SceneId.home);
  bar?.dispose();
  bar = place('通用/通用_底部菜单栏');
  bar.OnShowRefresh();
});

test('the menu bar changes the scene only when tapped, and highlights the current scene', () => {
  tap('btn_tobag');
  // A tap waits two frames before it calls `goTo`, so `visited` would still be empty without this.
  passTime(50);
  expect(visited).toEqual(['BagScene']);
  SceneMgr.getInstance().setCurrentScene(SceneId.bag);
  bar.OnShowRefresh();
  expect([visited.length, bar.ctrl_tab.selectedIndex]).toEqual([1, SceneId.bag]);
});

// Goes through locked, closed and open in turn. In the first two, the bar moves its highlight back
// to the current scene; when open, it stays on the gym tab. No time has to pass, because the gym
// page skips the delay of the other tabs.
test('the gym button leads to the gyms only during their season, and does nothing while locked', () => {
  const active = vi.spyOn(data().activity, 'checkActIsActiveState'), unlocked = vi.spyOn(guide, 'checkIsMeetLimit').mockReturnValue(false);
  tap('btn_togym');
  expect([visited, bar.ctrl_tab.selectedIndex]).toEqual([[], SceneId.home]);
  unlocked.mockReturnValue(true);
  active.mockReturnValue(false);
  tap('btn_togym');
  expect([visited, bar.ctrl_tab.selectedIndex]).toEqual([['season'], SceneId.home]);
  active.mockReturnValue(true);
  tap('btn_togym');
  expect([visited, bar.ctrl_tab.selectedIndex]).toEqual([['season', 'gyms'], SceneId.gym]);
});

test("the menu bar marks a running fight and the day's catch event", () => {
  const page = (tab: string, controller: string) => (bar.getChild(tab) as UIComponent).getController(controller)!.selectedIndex;
  const fight = vi.spyOn(data().battleData, 'isBattleFighting', 'get'), event = vi.spyOn(data().catchSceneData, 'isPreopenChaoyueTime');
  // On comes before off on the same bar, so the second row proves that marks are cleared again. It
  // also needs `getOpenChaoyueTime`, which isn't replaced, to give nothing above 0.
  const seen = [true, false].map((isOn) => {
    fight.mockReturnValue(isOn);
    event.mockReturnValue(isOn);
    bar.showMarks();
    return [page('btn_tofight', 'fighting'), page('btn_tocatch', 'start')];
  });
  expect(seen).toEqual([[1, 1], [0, 0]]);
});

test('the experience bar fills gradually, even if gold arrives right after the experience', () => {
  const { playerData, bagData } = data();
  // Without a player id, `refresh` returns before it draws anything.
  playerData.initPlayerData(S2C_Player.create({ Player: { Id: '1', Level: 1 } }));
  const playerBar = place<Extension_玩家信息栏>('通用/通用_人物信息');
  playerBar.refresh();
  // The experience starts the tween. The refresh for the gold finds the same percentage and must
  // leave that tween running.
  for (const Id of [ItemId.角色经验, ItemId.金币]) {
    bagData.insertItem(Item.create({ Id, Guid: String(Id), Count: 5 }));
    playerBar.refresh();
  }
  // Stops well within the half second of the tween, so the bar must stand strictly between 0 and
  // its goal.
  passTime(100);
  const { value } = playerBar.getChild('bar') as UIProgressBar;
  expect(value > 0 && value < playerData.expPercent).toBe(true);
});
