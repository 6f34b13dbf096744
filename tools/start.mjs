import { installPackages, runScript } from './setup.mjs';

installPackages();
// Ctrl+C reaches the server too: wait until it has saved.
process.on('SIGINT', () => {});
const ended = new AbortController();
process.on('SIGTERM', () => ended.abort());
// npm ends with its shell, which takes nobody along.
const shell = process.ppid;
if (process.env.npm_lifecycle_event) setInterval(() => process.ppid === shell || ended.abort(), 500).unref();
process.exitCode = await runScript(['tools/play.ts', ...process.argv.slice(2)], { signal: ended.signal });
