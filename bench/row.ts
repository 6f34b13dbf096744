/**
 * One line in the output of `npm run bench`. Each file in `bench/rows/` exports one as `row` and is found automatically. It runs
 * in the bench page, where the stage is ready and the loader reads the sample world. Files that end in `.node.ts` run in Node.
 */
export interface Row {
  title: string;
  /** Highest value that passes. */
  goal: number;
  /** Unit of the result. Without it the result is a ratio. */
  unit?: string;
  run(): number | Promise<number>;
}

export interface Result {
  title: string;
  goal: number;
  unit?: string;
  value?: number;
  /** Result of the first measurement if it missed the goal. `value` is then that of a second, longer one. */
  first?: number;
  error?: string;
}
