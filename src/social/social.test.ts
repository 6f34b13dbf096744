/*
 * Plays through the level-up popup, another player's card, the choice of portrait frames and the
 * player's own profile, using the registered windows over sample data. Before each test everything
 * is closed and the player is set back to level 1, from which the popups count. The tests share
 * the window manager and `data()`, and move time on with `passTime`, so the order of clicks and
 * waits is part of what they check.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { FriendBaseInfo, FriendInfo, Item, Pet, S2C_CheckPlayerInfo, S2C_ItemList, S2C_Player, S2C_PlayerLevelUp } from '@proto';
import { UI_战斗切换 } from '@/battle/stage/switch-window.ts';
import { creatRewardItem } from '@/config/queries/items.ts';
import { GetPlayerExpTable } from '@/config/tables/index.ts';
import { BattleType, data, guide } from '@/data/index.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { parts, type UIComponent, type UIText } from '@/platform/ui/index.ts';
import { featureHooks } from '@/ui/higher-layers.ts';
import { S2C_PlayerSystem } from '@/systems/player.ts';
import type { VT_背包_道具 } from '@/ui/cells/item-cell.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, getUI, getWindow, showUI, UIMgr } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { registerWindows } from '@/ui/windows/registry.ts';
import { UI_好友_查看他人信息 } from './card.ts';
import { init } from './init.ts';
import { UI_通用_升级奖励 } from './level-up.ts';
import { 玩家信息_主界面 } from './own-info.ts';
import { 玩家信息_更换头像框 } from './profile/portraits.ts';

const ui = UIMgr.getInstance();
const FRAME = 871001;

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'friend', 'myInfo');
  initWindows();
  init();
  registerWindows({ UI_战斗切换 });
  featureHooks.canGuide = () => true;
});
beforeEach(() => {
  closeAllUI(true);
  data().playerData.initPlayerData(S2C_Player.create({ Player: { Id: '1', Level: 1 } }));
  passTime(100);
});

test('rewards of several levels are added up in one popup, and a further level waits until it is closed', () => {
  const popup = () => parts(getUI(UI_通用_升级奖励)!.view, '通用/通用_升级奖励');
  ui.open升级界面(4);
  const rows = [2, 3, 4].map((level) => GetPlayerExpTable().Get(level)!);
  // The player starts at level 1, so that row is left out. Counts are summed by position under the
  // item ids of level 2: 10, 20 and 30 in the first column would have to show as one cell with 60.
  const expected = rows[0]!.LevelupRewardID.map((item, i) => [item, rows.reduce((sum, row) => sum + row.ItemCount[i]!, 0)]);
  expect(popup().list_item.children.map((cell) => [(cell as VT_背包_道具).itemId, (cell as VT_背包_道具).itemCount])).toEqual(expected);

  // Level 5 arrives while the popup for level 4 is open. A click at once still leaves Lv.4 on the
  // screen; the click 800 ms later brings the popup that leads from 4 to 5.
  ui.open升级界面(5);
  popup().confirm.click();
  expect(popup().text_lv.shownText).toContain('Lv.4');
  passTime(800);
  popup().confirm.click();
  expect(popup().text_lv.shownText).toMatch(/Lv\.4.*Lv\.5/);
  expect((popup().list_item.children[0] as VT_背包_道具).itemCount).toBe(GetPlayerExpTable().Get(5)!.ItemCount[0]);
  passTime(2800);
  popup().confirm.click();
  expect(getUI(UI_通用_升级奖励)).toBeNull();
});

test('the level-up popup appears, and its bar begins to fill, when an open reward popup is closed', () => {
  // The popup's window must exist already, or taking it apart throws. `[false, false]` thus means
  // that it is there, but takes no taps and its bar has not begun to fill.
  const [row] = GetPlayerExpTable().all(), getState = () => {
    const { view, ui: { exp } } = getUI(UI_通用_升级奖励)!;
    return [view!.touchable, exp.value > 0];
  };
  ui.showListTip('won');
  ui.open升级界面(2);
  passTime(300);
  // Opened 300 ms after the level-up was asked for. The level-up popup then stays on hold for
  // three seconds, until this one is confirmed.
  ui.showRewardItemsPopup([creatRewardItem(row!.LevelupRewardID[0]!, 1)]);
  passTime(3000);
  expect(getState()).toEqual([false, false]);
  parts(getWindow('UI_通用_滚动获得物品')!.view, '通用/通用_滚动获得物品').confirm.click();
  passTime(400);
  expect(getState()).toEqual([true, true]);
});

test('a new level whose popup was closed by a change of scene before it appeared is announced again', () => {
  ui.open升级界面(2);
  passTime(100);
  // Only 100 ms after the request the popup doesn't count as seen, so it comes back by itself.
  // After 1500 ms more it does, and asking for level 2 again returns false.
  closeAllUI();
  passTime(100);
  expect(getUI(UI_通用_升级奖励)).not.toBeNull();
  passTime(1500);
  closeAllUI();
  expect(ui.open升级界面(2)).toBe(false);
});

test('a level reached while a battle loads is announced after the battle and the guide, even where no other pop-up opens', () => {
  const { battleData } = data(), canGuide = vi.spyOn(featureHooks, 'canGuide').mockReturnValue(false), isGuiding = vi.spyOn(guide, 'isGuiding').mockReturnValue(true);
  battleData.Init(BattleType.主线战斗, []);
  showUI(UI_战斗切换);
  // Here false means postponed, not already announced: the level is kept and shown once the battle
  // is over and no guide runs.
  expect(ui.open升级界面(2)).toBe(false);
  battleData.ExitCurrentBattleForce(false);
  passTime(100);
  expect(getUI(UI_通用_升级奖励)).toBeNull();
  // Only the guide is lifted. `canGuide` still returns false when the popup appears, so the popup
  // must not depend on it.
  isGuiding.mockRestore();
  passTime(100);
  expect(getUI(UI_通用_升级奖励)).not.toBeNull();
  canGuide.mockRestore();
});

test("two level-ups in a row are shown in one popup, which comes before waiting offers, even if the player's record arrives again", () => {
  for (const NewLevel of [2, 3]) S2C_PlayerSystem.routes.S2C_PlayerLevelUp!(S2C_PlayerLevelUp.create({ NewLevel }));
  // The record already says level 3. The popup must still start from level 1, the last level the
  // player was shown.
  data().playerData.initPlayerData(S2C_Player.create({ Player: { Level: 3 } }));
  expect([ui.openPopupWindowEndOfGuide(), getUI(UI_通用_升级奖励)]).toEqual([false, null]);
  passTime(300);
  expect(parts(getUI(UI_通用_升级奖励)!.view, '通用/通用_升级奖励').text_lv.shownText).toMatch(/Lv\.1.*Lv\.3/);
});

test('a player card opened for another player shows nothing of the player before', () => {
  const show = (SeasonLeagueRank: number, pets: number) => {
    const PetList = Array.from({ length: pets }, () => Pet.create({ ConfigId: 101001, Level: 7, Shiny: 1 }));
    showUI(UI_好友_查看他人信息, S2C_CheckPlayerInfo.create({ BaseInfo: FriendBaseInfo.create({ PlayerId: '7' }), Info: FriendInfo.create({ SeasonLeagueRank, PetList }) }));
    const { pk, team } = parts(getUI(UI_好友_查看他人信息)!.view, '好友/好友_查看他人信息');
    const places = [1, 2, 3, 4, 5, 6].map((i) => team.getChild(`n${i}`) as UIComponent);
    return [(pk.getChild('txt_pk') as UIText).shownText, places.filter((place) => place.getController('empty')!.selectedIndex === 1).length];
  };
  // The card isn't closed between the calls, so going from 6 pets to 2 would leave four old ones
  // if places weren't emptied. Ranks 0 and -1 both read as no rank.
  expect([show(6, 6), show(0, 2), show(3, 4), show(-1, 4)]).toEqual([['第6名', 6], ['无', 2], ['第3名', 4], ['无', 4]]);
});

test('a frame that is locked can be looked at, but not put on', () => {
  data().bagData.InitItems(S2C_ItemList.create({ BagItemList: [Item.create({ Id: FRAME, Guid: 'frame', Count: 1 })] }));
  const { list, ctrl } = showUI(玩家信息_更换头像框).ui;
  // The frame that the player owns comes first, then the one that everybody has, then the locked ones.
  const locked = [0, 1, 2].map((place) => {
    list.children[place]!.click();
    return ctrl.gray.selectedPage;
  });
  expect(locked).toEqual(['false', 'false', 'true']);
});

test("a new frame counts even if a change of scene closes its window before the server's response", () => {
  let respond = () => {};
  // Keeps the answer back instead of giving it, so that the test can let it arrive after the
  // window is gone.
  mockServer((_, answer) => (respond = answer));
  data().bagData.InitItems(S2C_ItemList.create({ BagItemList: [Item.create({ Id: FRAME, Guid: 'frame', Count: 1 })] }));
  const { list, btn_change } = showUI(玩家信息_更换头像框).ui;
  list.children[0]!.click();
  btn_change.click();
  closeAllUI();
  respond();
  expect(data().playerData.info.Player!.HeadBorderId).toBe(FRAME);
});

test("the player's own profile shows the contest rank and the season rank in the right rows", () => {
  // Two different numbers, so that ranks in swapped rows would be noticed.
  Object.assign(data().playerData.info.Player!, { CatchPetPkRank: 3, SeasonLeagueRank: 5 });
  const { 捉宠, 赛季 } = parts(showUI(玩家信息_主界面).ui.list_myInfo);
  expect([捉宠.title, 赛季.title]).toEqual([expect.stringContaining('3'), expect.stringContaining('5')]);
});
