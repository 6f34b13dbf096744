import { openBrowser } from './browser.ts';

/** `npx tsx tools/shot.ts URL FILE.png [WIDTHxHEIGHT] [WAIT_MS]` saves a screenshot of a page and prints the page's console. */
const [url, file, size = '640x1136', wait = '2000'] = process.argv.slice(2);
if (!url || !file) {
  console.error('Usage: npx tsx tools/shot.ts URL FILE.png [WIDTHxHEIGHT] [WAIT_MS]');
  process.exit(1);
}
const [width, height] = size.split('x').map(Number) as [number, number];
const browser = await openBrowser();
const page = await browser.newPage({ viewport: { width, height } });
page.on('console', (m) => console.log(`[${m.type()}] ${m.text()}`));
page.on('pageerror', (e) => console.log(`[error] ${e.stack}`));
await page.goto(url);
await page.waitForTimeout(Number(wait));
await page.screenshot({ path: file });
await browser.close();
