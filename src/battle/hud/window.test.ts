/*
 * Opens and closes the battle HUD against sample data and checks its effects on game speed, floor
 * label, music and log. `StartBattle` is stubbed in each test, so no fight runs and the tests add
 * report lines themselves. The window instance is kept between tests, which is why they close it
 * again: closing resets `isActive` and the timer's scale for the next one.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { BattleInitTeam } from '@proto';
import { BattleType, data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { gameTimer } from '@/platform/timer.ts';
import { parts, uiRoot } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { closeUI, getUI, showUI } from '@/ui/index.ts';
import { init as initUi } from '@/ui/init.ts';
import { init as initPlay } from '../play/init.ts';
import { init } from './init.ts';
import { UI_战斗_玩法 } from './window.ts';

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'battle', 'effect');
  for (const begin of [initUi, initPlay, init]) begin();
});

test('a battle runs at the speed that the player has chosen, and the game returns to normal speed afterwards', () => {
  const { battleData, runtimeConfig } = data();
  battleData.type = BattleType.竞技场;
  vi.spyOn(battleData, 'StartBattle').mockReturnValue();
  vi.spyOn(runtimeConfig, 'battleSpeed', 'get').mockReturnValue(2);
  showUI(UI_战斗_玩法);
  // The speed is applied in a `callLater` after opening, so time has to pass before the scale
  // changes.
  passTime(20);
  expect(gameTimer.scale).toBe(2);
  closeUI(UI_战斗_玩法);
  expect(gameTimer.scale).toBe(1);
});

test('the window of a tower battle shows the floor that is fought for', () => {
  const { battleData, skyTowerData } = data();
  battleData.type = BattleType.爬塔;
  vi.spyOn(battleData, 'StartBattle').mockReturnValue();
  // The getter names the floor below the fought one, so 41 must appear as 42.
  vi.spyOn(skyTowerData, 'floorBelow', 'get').mockReturnValue(41);
  expect(parts(showUI(UI_战斗_玩法).ui.level).title.shownText).toContain('42');
  closeUI(UI_战斗_玩法);
});

test("the scene's music doesn't start again when a battle in the background ends", () => {
  const { battleData } = data(), startMusic = vi.spyOn(AudioMgr.inst, 'exitAndPlayMainBGM');
  battleData.type = BattleType.竞技场;
  vi.spyOn(battleData, 'StartBattle').mockReturnValue();
  showUI(UI_战斗_玩法);
  closeUI(UI_战斗_玩法);
  expect(startMusic).toHaveBeenCalledTimes(1);
  // `isActive` is already false here, so `onDestroy` returns before it reaches the music.
  closeUI(UI_战斗_玩法);
  expect(startMusic).toHaveBeenCalledTimes(1);
});

test('new lines leave the battle log where the player has flung it', () => {
  const { battleData } = data();
  battleData.type = BattleType.竞技场;
  vi.spyOn(battleData, 'StartBattle').mockReturnValue();
  const { logs: { scroll }, ctrl } = showUI(UI_战斗_玩法).ui, report = (lines: number) => {
    for (let i = 0; i < lines; i++) battleData.report('撞击');
    battleData.sendReportEvent();
  };
  report(60);
  passTime(1000);
  expect(scroll!.fractionY).toBe(1);
  // Scrolling by hand makes `refresh` stop following, so the next line must leave the position
  // below the 0.9 threshold and show the button to the end.
  scroll!.grab();
  scroll!.drag(0, 400, 400);
  scroll!.release();
  report(1);
  passTime(1000);
  expect([scroll!.fractionY < 0.9, ctrl.showEndBtn.selectedPage]).toEqual([true, 'true']);
  closeUI(UI_战斗_玩法);
});

test('the size of the screen can change after the next battle has begun a new log', () => {
  const { battleData } = data();
  battleData.type = BattleType.竞技场;
  vi.spyOn(battleData, 'StartBattle').mockReturnValue();
  const { view } = showUI(UI_战斗_玩法);
  for (let i = 0; i < 60; i++) battleData.report('撞击');
  passTime(1000);
  closeUI(UI_战斗_玩法);
  // The new log has no lines while the closed window's list still has 60 rows. Resizing draws
  // those rows again, and the renderer must cope with missing lines.
  battleData.Init(BattleType.主线BOSS战斗, [BattleInitTeam.create(), BattleInitTeam.create()]);
  uiRoot.setSize(uiRoot.width, uiRoot.height + 200);
  expect(() => getUI(UI_战斗_玩法)!.fitScreen()).not.toThrow();
  expect(view!.height).toBe(uiRoot.height);
});
