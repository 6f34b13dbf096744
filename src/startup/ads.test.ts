/*
 * Opens each listed window with the day's ads used up, then resets the counts to 0 without closing
 * it, and expects the ad button to come back. `watched` changes the player's variables, fires the
 * change event and lets a frame pass, so that `canWatch` reads the redrawn view.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { init as initRoom } from '@/catch/screens/init.ts';
import { AdType } from '@/config/enums.ts';
import { data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { Helper } from '@/framework/helper.ts';
import { ItemId, PlayerVariableId } from '@/framework/ids.ts';
import { init as initQuickFight } from '@/mainline/extras/init.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { init as initOffer } from '@/sdk/game.ts';
import { init as initGacha } from '@/shop/gacha/init.ts';
import { init as initTickets } from '@/shop/recharge/init.ts';
import { init as initGarden } from '@/side/plantation/init.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, findWindow, showUI } from '@/ui/index.ts';
import { init as initUi } from '@/ui/init.ts';

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'petsprites', 'battle', 'catch', 'gacha', 'farm');
  for (const init of [initUi, initQuickFight, initRoom, initOffer, initGacha, initTickets, initGarden]) init();
  vi.spyOn(Helper, 'isAdOpen').mockReturnValue(true);
  // Gives no answers, so the counts change through `watched` alone.
  mockServer(() => {});
});

/** Sets how many ads of each kind the player has watched today. */
function watched(Value: number): void {
  // Each kind gets the same number, so one call serves whichever kind of ad a window offers.
  data().playerData.mergeVariableMap({ Key: PlayerVariableId.观看广告次数, Value: Object.values(AdType).map((Key) => ({ Key, Value })) });
  ListenerMgr.inst.event(GameEventType.VariableChange);
  // Open windows are drawn again at the end of the frame.
  passTime(16);
}

test.each([
  ['UI_战斗_快速战斗'], ['UI_战斗_离线挂机奖励'], ['UI_捕捉_房间界面'], ['UI_通用_广告弹窗', AdType.精灵球捕捉], ['UI_通用_广告购买弹窗', AdType.远征券, ItemId.远征入场券], ['UI_扭蛋机_主界面'], ['UI_种植园_主界面'],
])('%s offers its ad again when a new day begins while it is open', (name, ...args) => {
  closeAllUI(true);
  watched(99);
  // The view is taken once and read twice, so a window that has to be reopened to notice the new
  // day fails. A button that is shown but takes no taps counts as no offer.
  const { view } = showUI(findWindow(name)!, ...args), canWatch = () => {
    const button = view!.getChild('btn_ad')!;
    return button.isShown && button.touchable;
  };
  expect(canWatch()).toBe(false);
  watched(0);
  expect(canWatch()).toBe(true);
});
