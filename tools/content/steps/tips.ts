import { checkTips } from '../check/tips.ts';
import type { Output } from '../step.ts';
import { buildTables } from './tables.ts';

/** This check has a step of its own, because it reads the client's code: a change there shouldn't build the tables again. */
export async function run(out: Output): Promise<void> {
  for (const fault of checkTips((await buildTables()).files)) out.reportProblem('content/tables', fault);
}
