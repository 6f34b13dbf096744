import { range } from '../source.ts';

/** The eight lands: their names, and what the scene and its files call them. */
export const gymLands = [
  ['维莫拉', 'velmora'], ['德拉文', 'dravenne'], ['索尔凯', 'solquay'], ['尼姆拉斯', 'nimrath'], ['奎林', 'quellin'], ['珀维恩', 'pervane'], ['津塔里', 'zintari'], ['莫维斯克', 'morvesk'],
].map(([name, word], i) => ({ id: i + 1, name: name!, word: word! }));

/** Tiers of gyms: their first level, and which boss of the main line their leaders match. */
export const gymTiers = [{ type: 1, level: 1, boss: 34 }, { type: 2, level: 3, boss: 42 }, { type: 3, level: 5, boss: 50 }, { type: 4, level: 7, boss: 60 }];

/** What the gyms of a tier are called, each behind the name of its land. */
export const gymWords: Record<number, string[]> = {
  1: '晨曦 疾风 磐石 流萤 月影 青藤 碧波 落叶 星尘 铁锤 暖阳 幽谷 白浪 赤羽 银铃 苍松 飞瀑 琥珀 薄雾 野菊 竹影 彩虹 回声 归途'.split(' '),
  2: '雷鸣 烈焰 霜刃 龙鳞 幻梦 巨岩 暴雨 黑曜'.split(' '),
  3: '天穹 深渊 永恒 圣光'.split(' '),
  4: ['冠军'],
};

/** World units of a land, from its far left corner on. Wood all round: what stands at the edge can be brought out from below the bars of the screen. */
export const LAND = { width: 34, depth: 72 };
const COLUMNS = range(0, 4).map((i) => 6.6 + i * 5.2);
const ROWS = range(0, 7).map((i) => 12 + i * 6.6);

/** Who stands where, row after row from the far edge: the champion in the middle of the first, with room before it. */
const PLAN = ['3 4 3', '23 32', '22222', '11211', '11111', '11111', '11111', '11111'];

interface GymPlace {
  type: number;
  /** From 1 within the land's gyms of the tier. */
  n: number;
  x: number;
  z: number;
}
const counted = new Map<number, number>();
/** The same in every land, and on its map. */
export const gymPlaces: GymPlace[] = PLAN.flatMap((row, r) =>
  [...row].flatMap((sign, c): GymPlace[] => {
    const type = Number(sign), n = (counted.get(type) ?? 0) + 1;
    if (!type) return [];
    counted.set(type, n);
    // Rows stand in each other's gaps: the leaders are seen between the houses before them.
    return [{ type, n, x: COLUMNS[c]! + (r % 2 ? 1.3 : -1.3) * (type < 4 ? 1 : 0), z: ROWS[r]! + [0.5, -0.4, 0.3, -0.5, 0.2][c]! }];
  }),
);
