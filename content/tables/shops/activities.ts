import { handful } from '../curve.ts';
import { items } from '../ids.ts';
import { grid, range, stack, type Row, type Sheets } from '../source.ts';

/**
 * Reads a list of items and counts, such as `crystal 3, 101032`. An item is a name of `ids.ts` or an id.
 * The count is multiplied by the item's portion in `handful`, if it has one.
 */
function readGoods(text: string): number[] {
  return text.split(', ').flatMap((good) => {
    const [name, times = 1] = good.split(' ') as [keyof typeof items, number?];
    return [items[name] ?? Number(name), (name in handful ? handful[name as keyof typeof handful] : 1) * Number(times)];
  });
}

/** Numbers of the activities (`Typeid`). */
const Type = { fund: 2, single: 3, recharge: 4, week: 9, carnival: 16, online: 12, yuan: 13, opening: 15, level: 19, wheel: 24, spending: 28, daily: 30, month: 36, road: 53, throws: 54, draws: 55 } as const;

/**
 * Gifts of each activity. `condition` is the day, level or amount that a gift needs. From the second hour on, idling brings more gold,
 * candies and star stones than any gift could, so only gifts for the time before contain them.
 */
const giftsByActivity: Record<keyof typeof Type, [condition: number, goods: string, more?: Row][]> = {
  daily: ['greatBall 3', 'individualStone 3', 'crystal 3', 'ultraBall 5', 'natureMint 3', 'radarBattery', 'crystal 5, gachaCoin'].map((won, i) => [i + 1, won, { Param1: i + 1 }]),
  week: [[1, 'crystal 10, ball 3'], [2, 'gachaCoin 3, greatBall 3'], [3, 'crystal 10, individualStone 10'], [4, 'ultraBall 10, natureMint 5'], [5, 'crystal 15, radarBattery 2'], [6, 'gachaCoin 5, taskBook 5'], [7, '101062, masterBall, crystal 20']],
  month: [
    ...range(1, 30).map((day): [number, string] => [day, ['crystal 4', 'individualStone 5', 'ultraBall 3', 'natureMint 3', 'crystal 5', 'radarBattery', 'gachaCoin 2'][(day - 1) % 7]!]),
    [3, 'crystal 3, greatBall 3'], [7, 'gachaCoin 2, ultraBall 5'], [14, 'crystal 8, individualStone 15'], [21, 'gachaCoin 4, natureMint 10'], [28, 'masterBall, crystal 15'],
  ],
  level: [[5, 'ball 3, crystal 3'], [10, 'candy 4, gachaCoin'], [15, 'greatBall 4, crystal 5'], [20, 'starStone 4, gold 8'], [25, 'gachaCoin 3, greatBall 5'], [30, 'crystal 12, ultraBall 5'], [35, 'individualStone 10, gold 20'], [40, 'masterBall, gachaCoin 5'], [50, 'crystal 30, ultraBall 10'], [70, 'gachaCoin 5, individualStone 20'], [100, 'masterBall, crystal 30'], [140, 'natureMint 20, ultraBall 20'], [180, 'masterBall 2, gachaCoin 10']],
  throws: [[5, 'ball 2'], [15, 'greatBall 2'], [30, 'individualStone 5'], [60, 'crystal 5, greatBall 5'], [100, 'ultraBall 5, gachaCoin'], [200, 'masterBall, crystal 8']],
  draws: [[1, 'greatBall 2'], [3, 'crystal 8'], [5, 'gachaCoin 2'], [10, 'crystal 20, natureMint 5'], [20, 'masterBall, gachaCoin 5'], [40, '101028, crystal 40']],
  spending: [[100, 'greatBall 2'], [300, 'gachaCoin'], [800, 'crystal 5, individualStone 5'], [2000, 'gachaCoin 4, natureMint 5'], [5000, 'masterBall 2, gachaCoin 6'], [10_000, 'masterBall 3, gachaCoin 15']],
  single: [[6, 'gachaCoin, ultraBall 5'], [30, 'gachaCoin 4, individualStone 10'], [98, 'masterBall, gachaCoin 10'], [198, 'masterBall 2, gachaCoin 20'], [328, 'masterBall 3, gachaCoin 35']],
  recharge: [[6, 'ultraBall 10'], [30, 'gachaCoin 3, natureMint 10'], [98, 'masterBall, gachaCoin 5'], [198, 'masterBall 2, gachaCoin 10'], [328, 'masterBall 3, gachaCoin 20'], [648, '101026, masterBall 5, gachaCoin 40']],
  carnival: [[5, 'crystal 5'], [10, 'gachaCoin 2'], [15, 'ultraBall 6'], [20, 'crystal 15'], [25, 'masterBall'], [30, 'gachaCoin 10'], [35, '101075']],
  opening: [[0, '101048, crystal 10, ball 5, gachaCoin 2']],
  // The first row is the fund itself. Its `Wares_id` is the VIP level that players need to buy it. The fund pays back its price by the third day
  // and goes on for two weeks.
  fund: [[0, 'crystal', { Wares_id: '1' }], ...[20, 50, 80, 100, 120, 140, 160, 180, 200].map((level, i): [number, string] => [level, `crystal ${20 + i * 10}`])],
  yuan: [[1, 'gachaCoin 3, ultraBall 5, ball 5', { Param1: 1, Wares_id: 'com.pellorin.zhi_1' }]],
  // `Param1`: chance in percent. Amounts of 6 or 9 would be misread, because the lowest prize on the wheel is upside down.
  wheel: (['greatBall 2', 'crystal 2', 'individualStone 2', 'gachaCoin', 'ball 4', 'natureMint', 'crystal 15', '301040 5'] as const).map((won, i) => [0, won, { Param1: [20, 17, 18, 10, 18, 12, 3, 2][i]! }]),
  // Minutes online, counted anew each day. The first gifts come soon, because they help newcomers.
  online: [[2, 'greatBall, candy 2'], [5, 'crystal 2, candy 4'], [10, 'gachaCoin, ball 2'], [20, 'crystal 4, greatBall 2'], [40, 'gachaCoin, ultraBall 3'], [60, 'crystal 6, greatBall 3']],
  // Levels whose boss the player has beaten. The last level can't be used, because its boss opens no further level.
  road: [
    [900102, 'gachaCoin'], [900104, 'ball 3'], [900106, 'crystal 6'], [900108, 'candy 20'], [900110, 'gachaCoin 3'], [900203, 'greatBall 3'], [900206, 'crystal 10'], [900210, 'gachaCoin 5'],
    [900305, 'greatBall 5'], [900310, 'masterBall'], [900405, 'crystal 20'], [900410, 'gachaCoin 8'], [900505, 'masterBall 2'], [900509, 'gachaCoin 15'],
  ],
};

export const activityGifts: Row[] = Object.entries(giftsByActivity).flatMap(([name, gifts]) =>
  gifts.map(([Condition, won, more], Idx) => ({ Type: Type[name as keyof typeof Type], Idx, Condition, ...stack('Item Num', ...readGoods(won)), ...more })),
);

export const sheets: Sheets = {
  // `Round`: how often an activity starts over (day, week, month), or how many days a newcomer has it. Activities without it are always open.
  activity_name: grid(
    'Typeid Activity_name Sort Display Limit_lv Round',
    `
1 | 首充礼包 | 1
2 | 成长基金 | 7
3 | 单笔充值 | 15 | | | week
4 | 累计充值 | 14 | | | week
9 | 七日签到 | 2 | 3 | 1 | 14
11 | 嘉年华 | 3 | 4 | 5 | 10
12 | 在线奖励 | 6 | | | day
13 | 一元购 | 8 | 6 | 8
15 | 开服礼包 | 2
16 | 嘉年华礼包 | 8 | | | 10
18 | 会员礼包 | 9
19 | 等级礼包 | 6
23 | 活动扭蛋 | 11
24 | 命运之轮 | 9 | 7 | 10
28 | 累计消耗 | 13 | | | week
30 | 每日登录 | 4
36 | 每月签到 | 5 | | | month
45 | 每日活动 | 15 | | | 10
46 | 直购礼包 | 16 | 8 | 10
50 | PvP联赛 | 30
52 | 道馆 | 31
53 | 通关奖励 | 18
54 | 投掷有礼 | 10 | | | week
55 | 十连福利 | 11 | | | week
56 | 自选礼包 | 24 | 9 | 10
57 | 金币集市 | 25
59 | 通关排行榜 | 26
60 | 绑定手机 | 27
61 | 超越来袭 | 32
62 | 训练师证 | 33
`,
  ).map((row) => ({ ...row, Id: row.Typeid! })),
};
