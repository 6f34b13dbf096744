import { installPackages, run } from './setup.mjs';

installPackages();
process.exitCode = await run('tsx', process.argv.slice(2));
