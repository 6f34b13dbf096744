import { installPackages, runScript } from './setup.mjs';

installPackages();
// Ctrl+C reaches the server too. This process waits until the server has saved.
process.on('SIGINT', () => {});
const ended = new AbortController();
process.on('SIGTERM', () => ended.abort());
// When npm is ended, its shell ends too, but this process doesn't. It notices that its parent has changed.
const shell = process.ppid;
if (process.env.npm_lifecycle_event) setInterval(() => process.ppid === shell || ended.abort(), 500).unref();
process.exitCode = await runScript(['tools/play.ts', ...process.argv.slice(2)], { signal: ended.signal });
