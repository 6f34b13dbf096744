/**
 * One line of `npm run bench`. Every file in `bench/rows/` exports one as `row` and is found by itself; it runs in the
 * bench page with the stage ready and the sample world at the loader's base path. Files that end in `.node.ts` run in Node.
 */
export interface Row {
  title: string;
  /** The most that passes. */
  goal: number;
  /** What the result counts; a ratio when absent. */
  unit?: string;
  run(): number | Promise<number>;
}

export interface Result {
  title: string;
  goal: number;
  unit?: string;
  value?: number;
  /** It missed with this, and was measured once more, for longer. */
  first?: number;
  error?: string;
}
