/*
 * Checks the badge, rows with shared ranks, the preview of rewards, the praise button and the
 * player's own row, all on real components filled with sample data. The world is set up once, so
 * data changed by one test is still there in the next.
 */
import { beforeAll, expect, test } from 'vitest';
import { Player, RankPlayerInfo, S2C_QueRank } from '@proto';
import { GetTeamUpRankRewardTable } from '@/config/index.ts';
import { data, RankType } from '@/data/index.ts';
import { mockServer } from '@/net/fixture.ts';
import { parts, type UIComponent } from '@/platform/ui/index.ts';
import { place, receive, sampleWorld } from '@/ui/fixture.ts';
import { showUI } from '@/ui/index.ts';
import { init as initShared } from '@/ui/init.ts';
import { UI_主城_排行榜 } from '../city/board.ts';
import type { VT_通用_排名 } from './badge.ts';
import { init } from './init.ts';
import type { VT_排行榜_我的排名 } from './own-rows.ts';
import { UI_通用_排行榜奖励预览2 } from './rewards.ts';
import type { VT_排行榜_玩法 } from './rows.ts';

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'home');
  initShared();
  init();
  // Records with the id 'me' belong to this player, which decides how a shared row and the own row
  // are drawn.
  data().playerData.info.Player = Player.create({ Id: 'me', Name: '小满' });
});
/**
 * Skips a hidden child together with everything inside it, so a text counts only if all its
 * parents below the host are shown as well. Empty texts are dropped.
 */
const getShownTexts = (host: UIComponent): string[] => host.children.flatMap((child) => (child.isShown ? [child.text, ...('children' in child ? getShownTexts(child as UIComponent) : [])] : [])).filter(Boolean);
/**
 * `RankPlayerCount` leaves out the player: the ids a, me and b give 2, the number in the text
 * expected below.
 */
const createRecords = (rank: number, ...ids: string[]) => ids.map((PlayerId) => RankPlayerInfo.create({ PlayerId, Rank: rank, Value: 12, Level: 7, RankPlayerCount: ids.filter((id) => id !== 'me').length }));

// Covers a medal, a single number, a closed range and, with 0 as the last rank, a range without an
// end.
test.each([
  [[2, 2], null], [[4, 4], '4'], [[11, 20], '第11到20名'], [[21, 0], '第21到名'],
])('the badge for the ranks %j shows the text %s', ([first, last], text) => {
  const badge = place<VT_通用_排名>('通用/label_排名');
  badge.SetRankRange(first!, last!);
  // Text is shown on page 3, while a medal uses the page `first - 1`, so rank 2 is on page 1. No
  // title is compared for a medal, because the badge doesn't set one.
  expect([badge.getController('rank')!.selectedIndex, text && badge.title]).toEqual(text ? [3, text] : [first! - 1, null]);
});

test.each([
  [['a', 'me', 'b'], '你和2名玩家', [true, true, true, false]],
  [['me'], '只有你', [true, false, false, false]],
])('players %j with the same rank share a row with the text "%s" and one portrait each', (ids, text, heads) => {
  const row = place<VT_排行榜_玩法>('通用/listitem_通用_排行榜');
  row.refreshRankItem(4, 4, 12, createRecords(4, ...ids));
  expect(getShownTexts(row)).toContain(text);
  expect(['player', 'other1', 'other2', 'other3'].map((name) => row.getChild(name)!.isShown)).toEqual(heads);
});

// Ranks 1 and 10 are rewarded, while 501 checks that a rank without a reward leaves the list
// empty.
test.each([[1, 2], [10, 2], [501, 0]])('rank %i is rewarded with %i kinds of items', (rank, count) => {
  expect(showUI(UI_通用_排行榜奖励预览2, GetTeamUpRankRewardTable().all(), rank).ui.myItems.numItems).toBe(count);
});

test('an open ranking follows praises given elsewhere, and lets the player praise the same players again after midnight', () => {
  mockServer((_, answer) => answer({ Type: RankType.战力, PlayerList: createRecords(1, 'a') }));
  // The row is looked up again at each check, so the test doesn't depend on a redraw keeping the
  // same row. The window itself stays open throughout.
  const { list_item } = showUI(UI_主城_排行榜).ui, canPraise = () => parts(list_item.children[0]!).btn_good.enabled;
  receive(() => data().friendData.addFriendPraiseIdList(['a']));
  expect(canPraise()).toBe(false);
  // Plays the part of midnight: the reset clears the praised ids, and the button has to become
  // available again.
  receive(() => data().friendData.resetFriendData());
  expect(canPraise()).toBe(true);
});

test("a player who isn't in the ranking list is shown as unranked, whatever rank the server sends", () => {
  const row = place<VT_排行榜_我的排名>('通用/listitem_通用_排行榜我的排名');
  // The answer claims rank 3, but the list holds only 'a', so the row has to show the unranked
  // text and 0.
  row.RefreshByGlobalRankData(S2C_QueRank.create({ Rank: 3, PlayerList: createRecords(3, 'a') }));
  expect(getShownTexts(row)).toEqual(expect.arrayContaining(['未上榜', '0']));
  // Fills the same row again, now with the player in the list, to show that the unranked text goes
  // away and the value 12 from the record appears.
  row.RefreshByGlobalRankData(S2C_QueRank.create({ Rank: 3, PlayerList: createRecords(3, 'a', 'me') }));
  expect(getShownTexts(row)).toContain('12');
  expect(getShownTexts(row)).not.toContain('未上榜');
});
