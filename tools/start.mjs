import { installPackages, run } from './setup.mjs';

installPackages();
process.exitCode = await run('tsx', ['tools/play.ts', ...process.argv.slice(2)]);
