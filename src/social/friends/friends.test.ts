import { beforeAll, expect, test } from 'vitest';
import { FriendBaseInfo } from '@proto';
import { data } from '@/data/index.ts';
import { playServer } from '@/net/fixture.ts';
import { parts } from '@/platform/ui/index.ts';
import { sampleWorld } from '@/ui/fixture.ts';
import { showUI } from '@/ui/index.ts';
import { init as initWindows } from '@/ui/init.ts';
import { init } from './init.ts';
import { UI_好友_主界面 } from './window.ts';

const HELP_PAGE = 2;

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'friend');
  initWindows();
  init();
});

test('of the rewards for a lent pet the one that waits is claimed, once', () => {
  const claimed: object[] = [];
  playServer((request, answer, name) => {
    if ('RewardIndex' in request) claimed.push({ ...request });
    // The first two are earned, and the first is taken.
    answer(name === 'C2S_GetHelpPet' ? { RewardProgress: 0b11, CanGetReward: 0b10 } : { CanGetReward: 0 });
  });
  const { list_reward } = parts(showUI(UI_好友_主界面, HELP_PAGE).ui.help, '好友/好友_协战');
  for (const place of [0, 1, 1, 2]) parts(list_reward.children[place]!).item.click();
  expect(claimed).toMatchObject([{ RewardIndex: 1 }]);
});

test('a friend who comes is there in the open window too', () => {
  const friend = FriendBaseInfo.create({ PlayerId: '7' });
  data().friendData.addFriendList([friend]);
  const { txt_count } = showUI(UI_好友_主界面).ui, before = txt_count.shownText;
  data().friendData.onFriendOnlineChange([{ ...friend, IsOnline: 1 }]);
  expect([before, txt_count.shownText]).toEqual([expect.stringContaining('在线 0'), expect.stringContaining('在线 1')]);
});
