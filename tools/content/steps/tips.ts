import { checkTips } from '../check/tips.ts';
import type { Output } from '../step.ts';
import { buildTables } from './tables.ts';

/** A step of its own: it looks at the client's code, and a change there need not write the tables anew. */
export async function run(out: Output): Promise<void> {
  for (const fault of checkTips((await buildTables()).files)) out.problem('content/tables', fault);
}
