/*
 * Tests the friends windows, the friend menu, the player card and the invitation window against a
 * mocked server. A test opens a window, taps its buttons or changes the friends data, and then
 * checks the requests sent or what the window shows. The sample world is loaded once for all
 * tests, so friends added by one test can still be there in the next.
 */
import { beforeAll, expect, test, vi } from 'vitest';
import { FriendBaseInfo, Pet, S2C_CheckPlayerInfo } from '@proto';
import { CatchPlayerStatus, data, FriendStatusFlag } from '@/data/index.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { stage } from '@/platform/stage/stage.ts';
import { parts, uiRoot } from '@/platform/ui/index.ts';
import { UI_通用_邀请好友 } from '@/ui/common/invite-friends.ts';
import { featureHooks } from '@/ui/higher-layers.ts';
import { receive, sampleWorld } from '@/ui/fixture.ts';
import { showUI } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { UI_好友_查看他人信息 } from '../card.ts';
import { init as initCard } from '../init.ts';
import { UI_好友_选择协战精灵 } from './chooser.ts';
import { FriendMenu } from './friend-menu.ts';
import { init } from './init.ts';
import { UI_好友_主界面 } from './window.ts';

const REQUESTS_PAGE = 1, HELP_PAGE = 2;

// The windows must be registered before a test can show them, and the sample data must be there
// before that.
beforeAll(async () => {
  await sampleWorld('comm', 'item', 'friend');
  for (const start of [initWindows, initCard, init]) start();
});

test('a reward for lending a pet can be claimed only when it is ready, and only once', () => {
  const claimed: object[] = [];
  mockServer((request, answer, name) => {
    // Only claims carry a `RewardIndex`, so this picks them out from the other requests.
    if ('RewardIndex' in request) claimed.push({ ...request });
    // The first two rewards are earned, and the first is already claimed.
    answer(name === 'C2S_GetHelpPet' ? { RewardProgress: 0b11, CanGetReward: 0b10 } : { CanGetReward: 0 });
  });
  const help = parts(showUI(UI_好友_主界面, HELP_PAGE).ui.help, '好友/好友_协战');
  // Place 0 is already claimed and place 2 not yet earned. Place 1 is ready (bit 1 of 0b10), but
  // its first claim is answered with `CanGetReward: 0`, so the second tap must send nothing.
  for (const place of [0, 1, 1, 2]) receive(() => parts(help.list_reward.children[place]!).item.click());
  expect(claimed).toMatchObject([{ RewardIndex: 1 }]);
  // The open page shows a newly chosen pet at once.
  data().bagData.insertPet(Pet.create({ Guid: '1', ConfigId: 101005, Rarity: 3, Level: 5 }));
  // The friends window stays open beneath the chooser, because `help` is checked again after
  // saving.
  const { list_pets, save } = showUI(UI_好友_选择协战精灵).ui;
  list_pets.list_pets.children[0]!.click();
  receive(() => save.click());
  expect(help.ctrl.existPet.selectedIndex).toBe(1);
});

test('each button about another player (accept, refuse, block, add, delete) sends its own request', () => {
  const asked: [name: string, flag: number][] = [], { Apply, Accept, Reject, Block, Unblock, Delete } = FriendStatusFlag, who = FriendBaseInfo.create({ PlayerId: '9' });
  mockServer(({ Flag }, answer, name) => {
    asked.push([name, Flag]);
    answer({ Code: -40 });
  });
  data().friendData.friendRequests = [who];
  const { list, btn_acceptAll, btn_refuseAll } = showUI(UI_好友_主界面, REQUESTS_PAGE).ui, row = parts(list.children[0]!, '好友/listitem_好友_申请用户');
  const card = showUI(UI_好友_查看他人信息, S2C_CheckPlayerInfo.create({ BaseInfo: who })).ui;
  // Drops whatever was sent while the windows opened, so that the taps below start at index 0.
  asked.length = 0;
  // The order of the buttons has to match the order of the flags expected below.
  for (const button of [row.btn_yes, row.btn_no, row.btn_block, card.btn_add, card.btn_black, card.btn_unblack, card.btn_del]) button.click();
  expect(asked.map(([, flag]) => flag)).toEqual([Accept, Reject, Block, Apply, Block, Unblock, Delete]);
  for (const button of [btn_acceptAll, btn_refuseAll]) button.click();
  // The seven taps above fill indexes 0 to 6. Accepting all then sends flag 0, and refusing all
  // sends flag 1.
  expect(asked.slice(7)).toEqual([0, 1].map((flag) => ['C2S_ChangeAllApplyFriendStatus', flag]));
});

test("joining a friend's catch room lets the player catch there, looking in only lets them watch", () => {
  const enter = (featureHooks.enterCatchRoomByFriendId = vi.fn()), popup = new FriendMenu(() => {});
  for (const button of ['btn_catchIn', 'btn_catchView'] as const) {
    // A tap hides the popup, so it is shown again for each button. The root serves as the
    // portrait, since only the requested status matters here.
    popup.show(FriendBaseInfo.create({ PlayerId: '7' }), uiRoot);
    popup.ui[button].click();
  }
  popup.dispose();
  expect(enter.mock.calls).toEqual([[CatchPlayerStatus.捕捉, '7'], [CatchPlayerStatus.围观, '7']]);
});

test("a friend who was already invited can't be invited again", () => {
  const friends = ['1', '2'].map((PlayerId) => FriendBaseInfo.create({ PlayerId })), invite = vi.fn();
  // The second argument returns the friends already invited, here only '1', so the add button is
  // missing in the first row and shown in the second.
  const { list } = UI_通用_邀请好友.Show(invite, () => [friends[0]!], undefined, friends).ui;
  expect(list.children.map((row) => row.add.isShown)).toEqual([false, true]);
});

test('the open list of friends to invite leaves out a friendship that has just ended', () => {
  const friend = FriendBaseInfo.create({ PlayerId: '8' });
  data().friendData.addFriendList([friend]);
  // Compared with the count before, because the sample world may bring friends of its own.
  const { list } = UI_通用_邀请好友.Show(vi.fn(), () => []).ui, before = list.numItems;
  data().friendData.deleteFriend(friend);
  // Gives the open list time to redraw before its rows are counted.
  passTime(16);
  expect(list.numItems).toBe(before - 1);
});

test('the open friends window counts a friend who comes online', () => {
  const friend = FriendBaseInfo.create({ PlayerId: '7' });
  data().friendData.addFriendList([friend]);
  const { txt_count } = showUI(UI_好友_主界面).ui, before = txt_count.shownText;
  // The update is a copy, so the object created above keeps its old state.
  receive(() => data().friendData.onFriendOnlineChange([{ ...friend, IsOnline: 1 }]));
  expect([before, txt_count.shownText]).toEqual([expect.stringContaining('在线 0'), expect.stringContaining('在线 1')]);
});

test('a tap means the friend under the finger, even if another one comes online meanwhile and moves up', () => {
  // The index doubles as `IsOnline`: '1' gets 1 - 0 = 1 and level 0, while '2' gets 1 - 1 = 0 and
  // level 9. So '1' comes first until '2' is online too.
  const [online, offline] = ['1', '2'].map((PlayerId, IsOnline) => FriendBaseInfo.create({ PlayerId, IsOnline: 1 - IsOnline, PlayerLevel: 9 * IsOnline })) as [FriendBaseInfo, FriendBaseInfo], asked: string[] = [];
  // Replaces all friends, so that row 0 is surely '1'.
  Object.assign(data().friendData, { friends: [online, offline] });
  // Records only the flower requests and answers none.
  mockServer(({ PlayerId }, _, name) => void (name === 'C2S_SendFlower' && asked.push(PlayerId)));
  const button = parts(showUI(UI_好友_主界面).ui.list.children[0]!, '好友/listitem_好友_我的好友信息').btn_send;
  passTime(500);
  // Measured before the order changes, so that press and release hit the same spot on the stage.
  const { x, y } = button.localToStage(button.width / 2, button.height / 2);
  stage.input.handlePointer('down', x, y);
  // The order changes between press and release. The flower must still go to '1', whose button was
  // pressed.
  receive(() => data().friendData.onFriendOnlineChange([{ ...offline, IsOnline: 1 }]));
  stage.input.handlePointer('up', x, y);
  expect(asked).toEqual([online.PlayerId]);
});

test('the player search stays open when the friends data is reset at midnight', () => {
  mockServer((_, answer) => answer());
  const { search } = showUI(UI_好友_主界面).ui.ctrl;
  search.setPage(true);
  // The reset arrives while the search page is open, which must not switch the window back to the
  // friends list.
  receive(() => data().friendData.resetFriendData());
  expect(search.selectedIndex).toBe(1);
});

test('the players found by a new search are shown from the first one on', () => {
  // Forty players make the list long enough to scroll, otherwise a final position of 0 would prove
  // nothing.
  mockServer((_, answer, name) => answer(name === 'C2S_FindPlayer' ? { FriendBaseInfo: Array.from({ length: 40 }, (_, i) => FriendBaseInfo.create({ PlayerId: String(i) })) } : {}));
  const { ctrl, txt_input, btn_search, list } = showUI(UI_好友_主界面).ui;
  ctrl.search.setPage(true);
  txt_input.text = '小月';
  receive(() => btn_search.click());
  // Leaves the list at its end, so that the second search has to bring it back to the top.
  list.scroll!.scrollToBottom();
  receive(() => btn_search.click());
  expect([list.numItems, list.scroll!.posY]).toEqual([40, 0]);
});
