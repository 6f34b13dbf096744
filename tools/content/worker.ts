import { writeHere } from './run-step.ts';

// Without the parent there is nobody left to write for.
process.once('disconnect', () => process.exit());
const written = await writeHere(process.argv[2]!);
process.send!(written, () => process.disconnect());
