import { installPackages, runScript } from './setup.mjs';

installPackages();
process.exitCode = await runScript(process.argv.slice(2));
