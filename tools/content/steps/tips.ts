import { checkTips } from '../check/tips.ts';
import type { Step } from '../step.ts';
import { buildTables } from './tables.ts';

/** A step of its own: it looks at the client's code, and a change there need not write the tables anew. */
export const step: Step = {
  name: 'tips',
  inputs: ['src', 'tools/content/check/tips.ts'],
  after: ['tables'],
  async run(out) {
    for (const fault of checkTips((await buildTables()).files)) out.problem('content/tables', fault);
  },
};
