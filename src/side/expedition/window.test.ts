/*
 * Checks box claims in the expedition window against a mock server, with the scene replaced by a
 * stub. One tap sets off a chain of requests and the test awaits nothing after it, so the mock has
 * to answer within the click.
 */
import { expect, test, vi } from 'vitest';
import { S2C_GetExpedition } from '@proto';
import { data } from '@/data/index.ts';
import { mockServer } from '@/net/fixture.ts';
import { parts } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { getUI, showUI, UIMgr } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { UI_弹框 } from '@/ui/notices/dialog.ts';
import { init } from './init.ts';
import { YuanZhengScene } from './scene.ts';
import { UI_远征_主界面 } from './window.ts';

test('tapping an expedition box opens all waiting boxes, and each reward is listed once', async () => {
  await sampleWorld('comm', 'item', 'yuanzheng');
  initShared();
  init();
  // With isMoving true and no curFloor, onShow leaves the page alone and calls no method that the
  // stub lacks.
  vi.spyOn(YuanZhengScene, 'getInstance').mockReturnValue({ isMoving: true } as YuanZhengScene);
  const listed: number[][] = [], info = S2C_GetExpedition.create({ BoxProgress: 7, PassRewardCanGetBox: 3 });
  UIMgr.add({
    showRewardItemsPopup(items) {
      listed.push(items!.map(({ ItemId }) => ItemId));
      return null;
    },
  });
  // The answer clears the bit of the claimed box: from 3, box 0 leaves 2 and box 1 leaves 0, so
  // one popup lists items 1 and 2.
  mockServer(({ BoxIndex }, answer) => answer({ RewardList: [{ ItemId: 1 + BoxIndex, ItemNum: 1 }], PassRewardCanGetBox: info.PassRewardCanGetBox & ~(1 << BoxIndex) }));
  data().expeditionData.expeditionInfo = info;
  const window = showUI(UI_远征_主界面), open = (box: number) => parts(window.ui.rewards.children[box]!).box.click();
  open(0);
  info.PassRewardCanGetBox = 4;
  window.onShow();
  open(2);
  // A new journey would delete the boxes, so the waiting ones are claimed before.
  info.PassRewardCanGetBox = 1;
  window.ui.reset.click();
  getUI(UI_弹框)!.btn_confirm.click();
  expect(listed).toEqual([[1, 2], [3], [1]]);
});
