import { items } from './ids.ts';
import { FRAME, frames } from './people.ts';
import type { Cell, Row } from './source.ts';

interface Change {
  /** Columns to leave out in the review edition, which app stores' reviewers see. */
  without?: RegExp;
  rows?(rows: readonly Row[]): readonly Row[];
}

/** The only portraits of the review edition, boy and girl. All others would look like the first one, so players can't choose them. */
const HEADS = [881001, 882001];
const otherHeads = new Set<unknown>(frames.filter(({ id, kind }) => kind !== FRAME && !HEADS.includes(id)).map(({ id }) => id));

/** Tables that are different in the review edition. */
export const review: Record<string, Change> = {
  exgashapon: { without: /^Display$/ },
  guidetype: { without: /^Skip$/ },
  features: { without: /^SkillMosaicCost$/ },
  lvup_consumed: { without: /^Lv(3[1-9]|[4-9]\d|\d{3})$/ },
  // The levels above 30 have no price, so stars that only allow those levels would be worthless.
  starup_consumed: { rows: (rows) => rows.filter((row) => Number(row.MaxLevel) <= 30) },
  NetCode: { rows: (rows) => rows.map((row) => (row.Id === 1727 ? { ...row, Text: '世界招募处于cd中' } : row)) },
  completeTasksWithDiamonds: { rows: (rows) => rows.map((row, i) => ({ ...row, FreeTimesPerDay: i < 4 ? 1 : 0 })) },
  loadingtip: { rows: (rows) => rows.filter((row) => !JSON.stringify(row).includes('扭蛋')).map((row, i) => ({ ...row, Id: i + 1 })) },
  gift_push: { rows: () => [] },
  // The city lacks the gacha centre and the catch contest: no shop sells coins for them or takes what players only win there, and there is one weekly task less.
  kivamart: { rows: (rows) => rows.filter((row) => row.Itemid !== items.gachaCoin) },
  shopconfig: { rows: (rows) => rows.map((row) => (row.Currencyid === items.catchCoin || row.Currencyid === items.adToken ? { ...row, Show: 0 } : row)) },
  achievementTotalRewards: { rows: (rows) => rows.filter((row) => row.TaskType !== 3 || Number(row.AchieveAmount) < 8) },
  item: { rows: (rows) => rows.map((row) => (otherHeads.has(row.Id) ? { ...row, SubClassify: 0 } : row)) },
  btnlimit: { rows: (rows) => rows.filter((row) => Number(row.Id) <= 30) },
};

/**
 * Words that the review edition replaces, because its creatures look different, its balls are stones, and its city has no gacha centre.
 * Longer words come first, otherwise a shorter word within them would be replaced.
 */
const words = {
  青芽蛙仔头顶的小芽: '碧叶蛙', 青芽蛙仔: '碧叶蛙', 焰尾蜥: '橄榄蜥', 泡壳龟: '紫藤龟', 绒绒虫: '海蓝虫', 蛋黄啾: '青柠啾',
  栗刺团: '墨刺团', 橘糖喵: '薄荷喵', 泥豆猪: '抹茶猪', 夜读鸮: '松林鸮',
  精灵球: '精灵石', 超级球: '超级石', 高级球: '高级石', 大师球: '大师石', 普通球: '普通石', 什么球: '什么石头', 送球: '送石头', 投球: '投石', 球袋: '石袋',
  扭蛋币: '幸运币', '投进扭蛋机，听见“咔哒”一声就对了。': '亮闪闪的纪念币，训练师们都爱收集。',
};
const replacedWords = new RegExp(Object.keys(words).join('|'), 'g');
const reword = <T extends string | number>(value: T) => (typeof value === 'string' ? value.replace(replacedWords, (word) => words[word as keyof typeof words]) : value);
/** Columns that the code uses as keys. Their words stay. */
const KEYS = /^(Key|Change_ui)$/;

/** Returns a row with the words of the review edition. */
export const rewordRow = (row: Row): Row =>
  Object.fromEntries(Object.entries(row).map(([column, cell]): [string, Cell] => [column, KEYS.test(column) ? cell : typeof cell === 'object' ? cell.map(reword) : reword(cell)]));
