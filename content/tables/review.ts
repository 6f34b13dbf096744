import type { Row } from './source.ts';

interface Change {
  /** Columns that the edition's file doesn't have. */
  without?: RegExp;
  rows?(rows: readonly Row[]): readonly Row[];
}

/** What the review edition has otherwise; every other table is the same in both. */
export const review: Record<string, Change> = {
  exgashapon: { without: /^Display$/ },
  guidetype: { without: /^Skip$/ },
  features: { without: /^SkillMosaicCost$/ },
  lvup_consumed: { without: /^Lv(3[1-9]|[4-9]\d|\d{3})$/ },
  NetCode: { rows: (rows) => rows.map((row) => (row.Id === 1727 ? { ...row, Text: '世界招募处于cd中' } : row)) },
  gift_push: { rows: () => [] },
  btnlimit: { rows: (rows) => rows.filter((row) => Number(row.Id) <= 30) },
};
