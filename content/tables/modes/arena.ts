import { items } from '../ids.ts';
import { closingTime, everyDay, openingTime } from '../settings.ts';
import { grid, range, settings, stack, type Row, type Sheets } from '../source.ts';

/** Prices of new opponent lists: five are free, then they get dearer. */
const refreshes = (): Row[] =>
  [
    [1, 5, 0],
    [6, 10, 10],
    [11, 20, 25],
    [21, 100, 50],
  ].map(([from, to, price]) => ({ TimesStart: from!, TimesEnd: to!, ItemID: items.crystal, ItemCount: price! }));

const badges = ['青铜', '白银', '黄金', '铂金', '钻石', '大师', '传奇'];
const DIVISIONS = 3;
const POINTS_PER_DIVISION = 100;

const sections = badges.flatMap((badge, b) =>
  range(1, badge === '传奇' ? 1 : DIVISIONS).map((division): Row => {
    const place = b * DIVISIONS + division - 1;
    const last = badge === '传奇';
    return {
      Section_icon: String(b + 1),
      Section: last ? badge : `${badge}${'ⅢⅡⅠ'[division - 1]}`,
      Score: [place * POINTS_PER_DIVISION, last ? 999999 : (place + 1) * POINTS_PER_DIVISION - 1],
      NpcPetMinLevel: 10 + place * 4,
      NpcPetMaxLevel: 14 + place * 4,
      ...stack('Rewardid Rewardnum', items.crystal, 50 * (place + 1), items.leagueCoin, 100 * (place + 1)),
      Mail_id: 10,
    };
  }),
);

/** Rewards for the ranks at the end of a season. `parts`: number of payments into which they are split. */
const ranks = (coin: number, mail: number, parts = 1): Row[] =>
  [
    [1, 1],
    [2, 2],
    [3, 3],
    [4, 10],
    [11, 50],
    [51, 100],
    [101, 500],
  ].map(([up, down], i) => ({
    Rank_up: up!,
    Rank_down: down!,
    ...stack('Rewardid Rewardnum', coin, [2000, 1500, 1200, 800, 500, 300, 100][i]! / parts, items.crystal, [1000, 800, 600, 400, 200, 100, 50][i]! / parts),
    Mail_id: mail,
  }));

export const sheets: Sheets = {
  pvpConfig: settings({ ticketLimited: 5, ticketRefresh: 3600, enemyCount: 5, enemyRefresh: 3600, winScore: 20, loseScore: 10, seasonDays: 14 }),
  pvpScoresection: sections,
  pvpRankReward: ranks(items.leagueCoin, 11),
  pvpRefreshCost: refreshes(),

  legionConfig: settings({
    flagAddScore: [1],
    flagAddScoreInterval: [60],
    openDay: everyDay,
    openTime: openingTime,
    closeTime: closingTime,
    initPlayerFlag: [1],
    playerMaxFlag: [3],
    enemyCount: [5],
    autoRefreshTimes: [3600],
    winScore: [60],
    seasonDays: [7],
    // Crystals in the treasure: at first, and for each player who joins.
    treasure: [1000, 100],
  }),
  // The shares add up to the whole treasure.
  legionTreasureSharePercent: grid(
    'RankingStart RankingEnd SharePercent',
    `
1 | 1 | 330
2 | 2 | 280
3 | 3 | 230
4 | 4 | 190
5 | 5 | 140
6 | 10 | 470
11 | 30 | 1180
31 | 50 | 800
51 | 100 | 1200
101 | 300 | 1700
301 | 600 | 1980
601 | 1000 | 1500
`,
  ).map((row) => ({ ...row, Mailid: 6 })),
  legionRefreshCost: refreshes(),

  teamUpConfig: settings({
    openDay: everyDay,
    openTime: openingTime,
    closeTime: closingTime,
    broadcastTimesPerDay: [10],
    broadcastInterval: [1200],
    coinRewardLimitedDaily: [10],
    makeTeamCD: [60],
  }),
  // Paid every day. Each payment is a tenth of the reward for a season.
  teamUpRankReward: ranks(items.teamCoin, 7, 10),
  teamUpRefreshCost: refreshes(),
  teamTreasure: [1, 3, 6, 10, 15].map((TotalBattleCount, i) => ({
    TotalBattleCount,
    ...stack('RewardItemID RewadItemCount', items.crystal, 10 * (i + 1), items.teamCoin, 50 * (i + 1)),
  })),
};
