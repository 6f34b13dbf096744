import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { chromium, type Browser } from 'playwright-core';

const { env } = process;
const BROWSER_NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome', 'msedge'].flatMap((name) => [name, `${name}.exe`]);
/** Where browsers are usually installed: on the PATH, and on Windows and macOS also in certain folders. */
const BROWSER_PATHS = [
  ...BROWSER_NAMES.flatMap((name) => (env.PATH ?? '').split(delimiter).map((folder) => join(folder, name))),
  ...['ProgramFiles', 'ProgramFiles(x86)', 'LOCALAPPDATA'].flatMap((base) => ['Google/Chrome/Application/chrome.exe', 'Microsoft/Edge/Application/msedge.exe'].map((file) => join(env[base] ?? '/', file))),
  ...['Google Chrome', 'Microsoft Edge', 'Chromium'].map((name) => `/Applications/${name}.app/Contents/MacOS/${name}`),
];

/** Returns the path of a Chromium: the one in PELLORIN_CHROMIUM, else the first that is installed here, else Playwright's own. */
export function findChromium(): string | null {
  const set = env.PELLORIN_CHROMIUM;
  return (set ? [set] : [...BROWSER_PATHS, chromium.executablePath()]).find((file) => existsSync(file)) ?? null;
}

/** Starts a headless Chromium that draws WebGL 2 in software. */
export async function openBrowser(): Promise<Browser> {
  const executablePath = findChromium();
  if (!executablePath) throw new Error('No Chromium found. Install one, or set PELLORIN_CHROMIUM to the path of one.');
  const browser = await chromium.launch({
    executablePath,
    args: ['--use-gl=angle', '--use-angle=swiftshader', '--enable-unsafe-swiftshader', '--ignore-gpu-blocklist', '--disable-quic', '--no-first-run',
      '--disable-background-networking', '--disable-component-update', '--disable-sync', '--autoplay-policy=no-user-gesture-required'],
  });
  // The default limit is too short on a busy machine.
  browser.on('context', (context) => context.setDefaultTimeout(60_000));
  return browser;
}
