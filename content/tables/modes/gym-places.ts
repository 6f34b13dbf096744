import { range } from '../source.ts';

/** The eight lands. `word` is the name of the land in the scene and in file names. */
export const gymLands = [
  ['维莫拉', 'velmora'], ['德拉文', 'dravenne'], ['索尔凯', 'solquay'], ['尼姆拉斯', 'nimrath'], ['奎林', 'quellin'], ['珀维恩', 'pervane'], ['津塔里', 'zintari'], ['莫维斯克', 'morvesk'],
].map(([name, word], i) => ({ id: i + 1, name: name!, word: word! }));

/** Tiers of gyms. `level`: level that a gym has at first, `boss`: main-line level whose boss is as strong as the gym's leader. */
export const gymTiers = [{ type: 1, level: 1, boss: 34 }, { type: 2, level: 3, boss: 42 }, { type: 3, level: 5, boss: 50 }, { type: 4, level: 7, boss: 60 }];

/** Names of the gyms of each tier. The name of the land is put before them. */
export const gymNames: Record<number, string[]> = {
  1: '晨曦 疾风 磐石 流萤 月影 青藤 碧波 落叶 星尘 铁锤 暖阳 幽谷 白浪 赤羽 银铃 苍松 飞瀑 琥珀 薄雾 野菊 竹影 彩虹 回声 归途'.split(' '),
  2: '雷鸣 烈焰 霜刃 龙鳞 幻梦 巨岩 暴雨 黑曜'.split(' '),
  3: '天穹 深渊 永恒 圣光'.split(' '),
  4: ['冠军'],
};

/** Size of a land in world units. Woods surround the gyms, so that players can scroll the outermost gyms out from under the screen's bars. */
export const LAND_SIZE = { width: 34, depth: 72 };
const COLUMN_X = range(0, 4).map((i) => 6.6 + i * 5.2);
const ROW_Z = range(0, 7).map((i) => 12 + i * 6.6);

/** Tiers of the gyms, row by row from the far edge. The champion (4) is in the middle of the first row, with free space in front. */
const PLAN = ['3 4 3', '23 32', '22222', '11211', '11111', '11111', '11111', '11111'];

interface GymPlace {
  type: number;
  /** Number among the land's gyms of the same tier, from 1. */
  n: number;
  x: number;
  z: number;
}
const gymCounts = new Map<number, number>();
/** Positions of the gyms. They are the same in every land. */
export const gymPlaces: GymPlace[] = PLAN.flatMap((row, r) =>
  [...row].flatMap((sign, c): GymPlace[] => {
    const type = Number(sign), n = (gymCounts.get(type) ?? 0) + 1;
    if (!type) return [];
    gymCounts.set(type, n);
    // Every other row is shifted sideways, so that leaders are visible between the buildings of the row in front.
    return [{ type, n, x: COLUMN_X[c]! + (r % 2 ? 1.3 : -1.3) * (type < 4 ? 1 : 0), z: ROW_Z[r]! + [0.5, -0.4, 0.3, -0.5, 0.2][c]! }];
  }),
);
