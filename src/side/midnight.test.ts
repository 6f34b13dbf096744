/*
 * Checks that daily limits shown in an open window come back when a new day is announced. Each
 * case opens its window with the evening's limit in place, hands back one function that reads the
 * screen and one that plays the midnight message, and states both expected texts. The shared test
 * body flips `isNew` between the two readings, so the played server answers first for the evening
 * and then for a fresh day. The cases share one sample world, set up once before them.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { Player, S2C_GetSkyTowerBox, S2C_NoticeUpdateOpenBoxTimes } from '@proto';
import { AdType } from '@/config/enums.ts';
import { data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { Helper } from '@/framework/helper.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { playServer } from '@/net/fixture.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { showUI } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { UI_种植园_赠与好友 } from './plantation/gift.ts';
import { init as initPlantation } from './plantation/init.ts';
import { UI_种植园_主界面 } from './plantation/window.ts';
import { UI_爬塔_秘宝 } from './tower/boxes.ts';
import { init as initTower } from './tower/init.ts';

let isNew = false;
beforeAll(async () => {
  await sampleWorld('comm', 'item', 'farm', 'pata');
  for (const init of [initShared, initPlantation, initTower]) init();
  data().playerData.info.Player = Player.create({ Id: 'me' });
  vi.spyOn(Helper, 'isAdOpen').mockReturnValue(true);
  // In the evening the garden record names two friends who already got a seed, so 3 of 5 gifts are
  // left. Everything else is answered with an empty object.
  playServer((_, answer, name) => answer(name === 'C2S_GetPlantation' && !isNew ? { SendSeedToFriend: ['7', '8'] } : {}));
});
function watched(Value: number): void {
  data().playerData.s2c_variablesMaps.set(PlayerVariableId.观看广告次数, [{ Key: AdType.种植园时长, Value }]);
  ListenerMgr.inst.event(GameEventType.VariableChange);
}

/** Opens the window when the day's limit is reached; answers what it shows, and what the server tells at midnight. */
test.each<[what: string, open: () => [shown: () => string, tell: () => void], before: string, after: string]>([
  ['gifts for friends', () => {
    const { sendNum } = showUI(UI_种植园_赠与好友, 207001).ui;
    return [() => sendNum.shownText, () => data().farmData.forget()];
  }, '今天还能送 3 位', '今天还能送 5 位'],
  ["friends' treasure boxes", () => {
    data().skyTowerData.skyTowerBoxInfo = S2C_GetSkyTowerBox.create({ Code: 1, OpenFriendBoxTimes: 5 });
    const { ctrl, leftTimeFriendOpen } = showUI(UI_爬塔_秘宝).ui;
    ctrl.page.selectedIndex = 1;
    return [() => leftTimeFriendOpen.shownText, () => data().skyTowerData.updateSkyTowerBoxOpenTime(S2C_NoticeUpdateOpenBoxTimes.create())];
  }, '今天还能打开 0 个好友的秘宝', '今天还能打开 5 个好友的秘宝'],
  ['ads for the garden', () => {
    watched(99);
    const { ctrl } = showUI(UI_种植园_主界面).ui;
    return [() => ctrl.showAd.selectedPage, () => watched(0)];
  }, 'false', 'true'],
])('%s are there again at midnight, while the window is open', (_, open, before, after) => {
  isNew = false;
  // `shown` reads the live window, so the evening's text must be taken before `tell` changes it.
  const [shown, tell] = open(), evening = shown();
  isNew = true;
  tell();
  expect([evening, shown()]).toEqual([before, after]);
});
