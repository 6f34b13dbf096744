import { runInProcess } from './run-step.ts';

// Ends when the parent process has ended, because nobody needs the result then.
process.once('disconnect', () => process.exit());
const written = await runInProcess(process.argv[2]!);
process.send!(written, () => process.disconnect());
