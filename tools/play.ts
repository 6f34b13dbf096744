import { spawn } from 'node:child_process';
import { accessSync, constants, watch } from 'node:fs';
import { createServer as createTcpServer } from 'node:net';
import { networkInterfaces } from 'node:os';
import { join } from 'node:path';
import { createServer } from 'vite';
import { prepareFolder } from '../server/save-folder.ts';
import { getErrorMessage } from '../src/platform/error-reporting.ts';
import { buildContent } from './content/build.ts';
import { ROOT } from './content/step.ts';
import { runScript } from './setup.mjs';

/**
 * Starts everything for playing on this machine: builds the sample world, starts its server and the page, and opens a browser.
 * `--no-open` opens no browser. `--lan` also lets phones in the same network play,
 * on a page built for them. The environment variables PORT and PAGE_PORT choose the ports.
 */
const { PORT = '8080', PAGE_PORT = '5173', SAVE_FOLDER = join(ROOT, '.save') } = process.env;
for (const [name, value] of Object.entries({ PORT, PAGE_PORT })) {
  if (/^\d+$/.test(value) && Number(value) > 0 && Number(value) < 65536) continue;
  console.error(`${name} must be a number from 1 to 65535, not "${value}".`);
  process.exit(1);
}
const isLan = process.argv.includes('--lan');
const host = isLan ? '0.0.0.0' : '127.0.0.1';

try {
  accessSync(ROOT, constants.W_OK);
  await prepareFolder(SAVE_FOLDER);
} catch (error) {
  console.error(error instanceof Error && 'code' in error ? `The game can't be built, because you have no permission to write into ${ROOT}.` : getErrorMessage(error));
  process.exit(1);
}

console.log('Building the sample world …');
const problems = await buildContent();
if (problems.length) console.error(`The content has ${problems.length} problems (see above). The game starts without the parts concerned.`);

// Imported only now, because the server's message code is part of what was built.
const { startServer } = await import('../server/start.ts');
const { clearTables } = await import('../src/config/table.ts');
const port = await findFreePort(Number(PORT), host);
const world = await startServer({ port, host, folder: SAVE_FOLDER, guide: true });
// The page's settings name this port.
process.env.PORT = String(port);
const page = await createServer({ root: ROOT, logLevel: 'warn', server: { host: '127.0.0.1', port: Number(PAGE_PORT) } });
await page.listen();
const pageAddress = page.resolvedUrls?.local[0] ?? `http://127.0.0.1:${PAGE_PORT}/`;
const phoneAddresses = isLan ? await servePhones() : [];

console.log(`
  Play          ${pageAddress}${phoneAddresses.map((a) => `\n  On a phone    ${a}`).join('')}
  Components    ${pageAddress}gallery.html
  Figures       ${pageAddress}viewer.html
  Operator      http://${world.operator}/

Press Ctrl+C to stop.`);
if (!process.argv.includes('--no-open') && process.env.CI === undefined) openPage(pageAddress);

// Builds the world again and reloads the page whenever a source changes.
let currentBuild = Promise.resolve();
let buildTimer: NodeJS.Timeout | undefined;
let hasNewCode = false;
let hasOnlyWindowChanges = true;
watch(join(ROOT, 'content'), { recursive: true }, (_, file) => {
  hasNewCode ||= file?.endsWith('.ts') ?? false;
  hasOnlyWindowChanges &&= /^ui\b.*\.xml$/.test(file ?? '');
  clearTimeout(buildTimer);
  buildTimer = setTimeout(() => {
    currentBuild = currentBuild.then(async () => {
      // Sources that are code are built in a new process, because this one keeps the modules that it has loaded.
      const build = hasNewCode ? runScript(['tools/content/build.ts']) : buildContent();
      const triggeredBy = hasOnlyWindowChanges ? 'windows' : 'content';
      hasNewCode = false;
      hasOnlyWindowChanges = true;
      await build.catch((e: unknown) => console.error(e));
      clearTables();
      page.ws.send({ type: 'full-reload', triggeredBy });
    });
  }, 100);
});

// Vite's own handler would end the process before the world is saved.
process.removeAllListeners('SIGTERM');
let isEnding = false;
for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.on(signal, async () => {
    // A second Ctrl+C ends the server at once. A second SIGTERM doesn't: it comes if the system ends all processes of the command.
    if (isEnding) return void (signal === 'SIGINT' && process.exit(1));
    isEnding = true;
    const [saved] = await Promise.all([world.stop(), page.close()]);
    process.exit(saved ? 0 : 1);
  });
}

/** Serves the built page to phones, because the page for development is ten times as large. Returns the addresses of the built page. */
async function servePhones(): Promise<string[]> {
  const { buildSite, serveSite } = await import('./site.ts');
  const folder = join(ROOT, 'build/phone-page');
  await buildSite(folder);
  const site = await serveSite(folder, await findFreePort(Number(PAGE_PORT) + 1, host), host);
  const own = Object.values(networkInterfaces()).flatMap((list) => list ?? []).filter((a) => a.family === 'IPv4' && !a.internal);
  return own.map((a) => `http://${a.address}:${site.port}/`);
}

async function findFreePort(from: number, on: string): Promise<number> {
  for (let candidate = from; candidate < from + 20; candidate++) {
    const free = await new Promise<boolean>((resolve) => {
      const probe = createTcpServer().once('error', () => resolve(false)).once('listening', () => probe.close(() => resolve(true)));
      probe.listen(candidate, on);
    });
    if (free) return candidate;
  }
  throw new Error(`The ports ${from} to ${from + 19} are all in use. Choose others with the environment variables PORT and PAGE_PORT.`);
}

function openPage(url: string): void {
  const [command, ...args] = process.platform === 'darwin' ? ['open'] : process.platform === 'win32' ? ['cmd', '/c', 'start', ''] : ['xdg-open'];
  spawn(command, [...args, url], { stdio: 'ignore', detached: true }).on('error', () => {}).unref();
}
