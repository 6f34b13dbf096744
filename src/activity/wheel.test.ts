/*
 * Checks that the wheel can be spun again after the server has refused a spin with an error code.
 */
import { expect, test } from 'vitest';
import { playServer } from '@/net/fixture.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { showUI, UIMgr } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { init } from './init.ts';
import { UI_命运之轮_主界面 } from './wheel.ts';
test('a refused spin leaves the button for the next one', async () => {
  await sampleWorld('comm', 'item', 'activity');
  initShared();
  init();
  // The failure handler calls `showErrorCode` before it enables the button, so the call needs a
  // stub.
  UIMgr.add({ showErrorCode() {} });
  playServer((_, answer, name) => name === 'C2S_LuckyLottery' && answer({ Code: -20 }));
  const { btn_start } = showUI(UI_命运之轮_主界面).ui;
  btn_start.click();
  expect(btn_start.touchable).toBe(true);
});
