/*
 * Checks what portraits show and what a tap on them opens, using real components of the sample
 * world. Each test places a portrait, refreshes it with one or more records, and reads back
 * controller pages and texts. The method that opens a player's card is replaced by one that notes
 * its arguments in `opened`, which is emptied before each test.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { BattleInitTeam, FriendBaseInfo, Player } from '@proto';
import { data } from '@/data/index.ts';
import type { UIComponent, UILabel, UIText } from '@/platform/ui/index.ts';
import { place, sampleWorld } from '../fixture.ts';
import { init } from '../init.ts';
import { child } from '../presenters/children.ts';
import { UIMgr } from '../UIMgr.ts';
import type { Extension_玩家头像信息在线, Extension_玩家头像信息战力 } from './full.ts';
import type { Extension_玩家头像信息方形头像 } from './square.ts';

const opened: unknown[] = [];
beforeAll(async () => {
  await sampleWorld('comm', 'item');
  init();
  vi.spyOn(UIMgr.getInstance(), 'OpenOtherPlayerInfoWindow').mockImplementation((id, server) => void opened.push([id, server]));
});
// Empties the array in place, because the spy keeps pushing to this same one.
beforeEach(() => void opened.splice(0));
const page = (host: UIComponent, part: string, controller: string) => (child(host, part) as UIComponent).getController(controller)!.selectedIndex;

// A camp of 31 means camp 3 with land 1, and 12 means camp 1 with land 2. Land pages count from 0,
// so land 1 is page 0, while flag pages equal the camp.
test.each([
  [{ Camp: 2, DefaultLand: 3 }, 2, 2],
  [{ Camp: 31 }, 3, 0],
  [{ Camp: 12 }, 1, 1],
])('a player of camp %j is shown with flag %i and land %i', (camp, flag, land) => {
  const head = place<Extension_玩家头像信息在线>('通用/通用_人物头像_方形在线');
  head.RefreshByNetPlayer(Player.create({ Id: '1', ...camp }));
  expect([page(head, 'qizi', 'color'), page(head, 'mapName', 'mapid')]).toEqual([flag, land]);
  // Refreshing the same portrait without a camp must undo the earlier flag.
  head.RefreshByNetPlayer(Player.create({ Id: '1' }));
  expect([page(head, 'qizi', 'color'), head.getController('hideCamp')!.selectedPage]).toEqual([0, 'true']);
});

test('a tap on a portrait opens the profile of the player shown now, and none if nobody is shown', () => {
  const head = place<Extension_玩家头像信息方形头像>('通用/通用_人物头像_方形头像');
  head.RefreshByNetPlayer(Player.create({ Id: '5', RealSvrId: 2 }));
  // An `Id` of '0' counts as missing, so `PlayerId` is used, and `ServerId` steps in for the
  // absent `RealSvrId`. A single entry in `opened` also shows that the click handler for player 5
  // was removed.
  head.RefreshByNetPlayer({ Id: '0', PlayerId: '77', ServerId: 3 });
  head.click();
  expect(opened).toEqual([['77', 3]]);
  head.getController('clickType')!.setSelectedIndex(0);
  head.click();
  // Allows taps again, so that only the missing player can keep the next one from opening a card.
  head.getController('clickType')!.setSelectedIndex(1);
  head.RefreshByNetPlayer(null);
  head.click();
  expect([head.visible, opened.length]).toEqual([false, 1]);
});

test("a portrait filled from a team shows the team's power, and a tap on it opens no profile", () => {
  const head = place<Extension_玩家头像信息战力>('通用/通用_人物头像_方形战力');
  const power = () => (child(head, 'txt_power') as UIText).text;
  head.RefreshByNetPlayerWithFight(Player.create({ Id: '5', VipLevel: 3 }), 12_345);
  expect([power(), (child(head, 'vip') as UILabel).title]).toEqual(['力12.3K', '3']);
  // The first refresh registered a click handler, so an empty `opened` proves that this one took
  // it away. The power is 9000 + 999 = 9999, below the size at which 12,345 was shortened to
  // 12.3K.
  head.RefreshByBattleInitTeam(BattleInitTeam.create({ PlayerId: '6', PetList: [{ Fight: 9000 }, { Fight: 999 }] }));
  head.emit('click');
  expect([power(), child(head, 'vip')!.visible, opened]).toEqual(['力9999', false, []]);
});

test("a friend's portrait shows whether they are online, and the points of the friendship", () => {
  const head = place<Extension_玩家头像信息在线>('通用/通用_人物头像_方形在线');
  head.RefreshByFriendInfo(FriendBaseInfo.create({ PlayerId: '5', IsOnline: 1, Friendly: 8 }));
  expect([page(head, 'label_online', 'online'), (child(head, 'label_lovecount') as UILabel).titleText!.shownText]).toEqual([1, '8']);
});

test("the player's own portrait shows the present level, even in a ranking or team that was fetched before the last level-up", () => {
  // This stays set after the test. From here on, records with id 5 take level, name and VIP from
  // this player, which would change the results of the tests above if they ran later.
  data().playerData.info.Player = Player.create({ Id: '5', Level: 9 });
  const head = place<Extension_玩家头像信息方形头像>('通用/通用_人物头像_方形头像');
  const levels = ['5', '6'].map((PlayerId) => {
    head.RefreshByGlobalRankPlayerInfo({ PlayerId, Level: 8 });
    return (child(head, 'lv') as UILabel).title;
  });
  // Both records say level 8, but id 5 is the player's own, so its level comes from the present
  // data.
  expect(levels).toEqual(['9', '8']);
});
