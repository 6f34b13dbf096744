import { handful } from '../curve.ts';
import { items } from '../ids.ts';
import { grid, range, stack, type Row, type Sheets } from '../source.ts';

/** `crystal 3, 101032`: so many handfuls of what `ids.ts` names, or one of an item by its id. */
function goods(text: string): number[] {
  return text.split(', ').flatMap((good) => {
    const [name, times = 1] = good.split(' ') as [keyof typeof handful, number?];
    return name in handful ? [items[name], handful[name] * Number(times)] : [Number(name), Number(times)];
  });
}

/** Activities by their numbers in the game. */
const Type = { fund: 2, single: 3, recharge: 4, week: 9, carnival: 16, online: 12, yuan: 13, opening: 15, level: 19, wheel: 24, spending: 28, daily: 30, month: 36, road: 53, throws: 54, draws: 55 } as const;

/** Of the monthly calendar. After a week a night's idling brings far more gold and candies than any gift. */
const firstWeek = ['gold 2', 'ball', 'candy 2', 'starStone 2', 'crystal 3', 'greatBall 2', 'gachaCoin'];
const laterWeeks = ['crystal 4', `${items.individualStone} 5`, 'ultraBall 3', `${items.natureMint} 3`, 'crystal 5', `${items.radarBattery}`, 'gachaCoin 2'];

/** Each gift by what it takes: a day, a level, an amount. */
const lists: Record<keyof typeof Type, [condition: number, goods: string, more?: Row][]> = {
  // Begins anew every week, for newcomers and old hands alike.
  daily: ['greatBall 3', `${items.individualStone} 3`, 'crystal 3', 'ultraBall 5', `${items.natureMint} 3`, `${items.radarBattery}`, 'crystal 5, gachaCoin'].map((won, i) => [i + 1, won, { Param1: i + 1 }]),
  week: [[1, 'crystal 10, ball 3'], [2, 'gachaCoin 3, candy 5'], [3, 'greatBall 5, gold 5'], [4, 'starStone 4, candy 8'], [5, 'crystal 15, gold 8'], [6, 'gachaCoin 5, starStone 6'], [7, '101062, masterBall, crystal 20']],
  month: [
    ...range(1, 30).map((day): [number, string] => [day, (day <= 7 ? firstWeek : laterWeeks)[(day - 1) % 7]!]),
    [3, 'crystal 3, candy 3'], [7, 'gachaCoin 2, gold 5'], [14, 'crystal 8, starStone 5'], [21, 'gachaCoin 4, candy 15'], [28, 'masterBall, crystal 15'],
  ],
  level: [[5, 'ball 3, crystal 3'], [10, 'candy 4, gachaCoin'], [15, 'greatBall 4, crystal 5'], [20, 'starStone 4, gold 8'], [25, 'gachaCoin 3, candy 10'], [30, 'crystal 12, ultraBall 5'], [35, 'starStone 8, gold 20'], [40, 'masterBall, gachaCoin 5'], [50, 'crystal 30, candy 40'], [70, 'gachaCoin 5, candy 60'], [100, 'masterBall, crystal 30'], [140, 'starStone 20, ultraBall 10'], [180, 'masterBall 2, gachaCoin 10']],
  throws: [[5, 'ball 2'], [15, 'gold 3, candy 2'], [30, 'greatBall 3'], [60, 'crystal 5, ball 5'], [100, 'ultraBall 5, gachaCoin'], [200, 'masterBall, crystal 8']],
  draws: [[1, 'candy 4'], [3, 'crystal 8'], [5, 'gachaCoin 2, starStone 2'], [10, 'crystal 20, gold 20'], [20, 'masterBall, gachaCoin 5'], [40, '101028, crystal 40']],
  spending: [[100, 'candy 2'], [300, 'gachaCoin, gold 3'], [800, 'crystal 5, starStone 3'], [2000, 'gachaCoin 4, candy 15'], [5000, 'masterBall, starStone 15'], [10_000, 'masterBall 3, gachaCoin 15']],
  single: [[6, 'gachaCoin, candy 5'], [30, 'gachaCoin 4, starStone 6'], [98, 'masterBall, gachaCoin 10'], [198, 'masterBall 2, candy 60'], [328, 'masterBall 3, gachaCoin 35']],
  recharge: [[6, 'ball 5, gold 5'], [30, 'gachaCoin 3, candy 10'], [98, 'masterBall, starStone 10'], [198, 'gachaCoin 15, gold 60'], [328, 'masterBall 3, candy 80'], [648, '101026, masterBall 5, gachaCoin 40']],
  carnival: [[5, 'crystal 5'], [10, 'gachaCoin 2'], [15, 'ultraBall 6'], [20, 'crystal 15'], [25, 'masterBall'], [30, 'gachaCoin 10'], [35, '101075']],
  opening: [[0, '101048, crystal 10, ball 5, gachaCoin 2']],
  // The first row is the fund itself, and the VIP level that it takes.
  fund: [[0, 'crystal', { Param1: 1 }], ...[10, 20, 30, 40, 60, 80, 100, 120, 150].map((level, i): [number, string] => [level, `crystal ${20 + i * 10}`])],
  yuan: [[1, 'gachaCoin 3, candy 5, ball 5', { Param1: 1, Wares_id: 'com.pellorin.zhi_1' }]],
  // Param1: of 100 spins so many stop there.
  wheel: (['gold 3', 'crystal 2', 'candy 3', 'gachaCoin', 'ball 3', 'starStone 2', 'crystal 15', '301040 5'] as const).map((won, i) => [0, won, { Param1: [20, 17, 18, 10, 18, 12, 3, 2][i]! }]),
  // Minutes in the game, every day anew: the first ones come soon.
  online: [[2, 'candy 2, ball'], [5, 'crystal 2, candy 4'], [10, 'gachaCoin, ball 2'], [20, 'crystal 4, greatBall 2'], [40, 'gachaCoin, candy 15'], [60, 'crystal 6, greatBall 3']],
  // Who has beaten the last boss of all stays where he is: the last gift comes for the one before.
  road: [
    [900102, 'gachaCoin'], [900104, 'ball 3'], [900106, 'crystal 6'], [900108, 'candy 20'], [900110, 'gachaCoin 3'], [900203, 'greatBall 3'], [900206, 'crystal 10'], [900210, 'gachaCoin 5'],
    [900305, 'greatBall 5'], [900310, 'masterBall'], [900405, 'crystal 20'], [900410, 'gachaCoin 8'], [900505, 'masterBall 2'], [900509, 'gachaCoin 15'],
  ],
};

export const activityGifts: Row[] = Object.entries(lists).flatMap(([name, gifts]) =>
  gifts.map(([Condition, won, more], Idx) => ({ Type: Type[name as keyof typeof Type], Idx, Condition, ...stack('Item Num', ...goods(won)), ...more })),
);

export const sheets: Sheets = {
  // Round: how often it begins anew (week, month), or how many days a newcomer has it. The others are always there.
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
45 | 每日活动 | 15 | | | 14
46 | 直购礼包 | 16 | 8 | 10
50 | PvP联赛 | 30
52 | 道馆 | 31
53 | 通关奖励 | 18
54 | 投球有礼 | 10 | | | week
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
