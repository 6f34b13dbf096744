import { installPackages, runScript } from './setup.mjs';

installPackages();
// Ending this process ends the script too, and waits for it: the server still saves the world.
const ended = new AbortController();
process.on('SIGTERM', () => ended.abort());
process.exitCode = await runScript(process.argv.slice(2), { signal: ended.signal });
