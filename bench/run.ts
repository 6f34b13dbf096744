import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import type { Page } from 'playwright-core';
import { preview } from 'vite';
import { openBrowser } from '../tools/browser.ts';
import { ROOT } from '../tools/content/step.ts';
import { buildPage } from './build.ts';
import type { Result, Row } from './row.ts';

const ROWS_FOLDER = join(import.meta.dirname, 'rows');
/** `npm run bench [words]` runs all rows, or only those whose file name contains one of the words. */
const filters = process.argv.slice(2);
const isWanted = (file: string) => !filters.length || filters.some((w) => file.includes(w));
const results: Result[] = [];
/** How many times longer a row is measured again after it missed its goal. */
const RETRY_FACTOR = 3;

await runInPage();
await runInNode();
const missedCount = results.filter((r) => r.error || r.value! > r.goal).length;
console.log(missedCount ? `\n${missedCount} of ${results.length} rows missed their goal or failed` : `\nAll ${results.length} rows passed`);
process.exit(missedCount ? 1 : 0);

async function runInPage(): Promise<void> {
  if (!readdirSync(ROWS_FOLDER).some((f) => !f.endsWith('.node.ts') && isWanted(f))) return;
  // Each run has a folder of its own, so that two runs at once don't delete each other's files. It lies beside the sample world.
  const folder = `bench-${process.pid}`;
  const removePage = await buildPage('bench/index.html', folder);
  // These headers isolate the page from others, which makes its clock twenty
  // times more precise. Some rows take only ten ticks of the usual clock.
  const headers = { 'Cross-Origin-Opener-Policy': 'same-origin', 'Cross-Origin-Embedder-Policy': 'require-corp' };
  const server = await preview({ root: ROOT, configFile: false, logLevel: 'error', build: { outDir: 'build' }, preview: { host: '127.0.0.1', port: Number(process.env.PORT ?? 5218), headers } });
  const browser = await openBrowser();
  try {
    // A small page, because pixels are drawn in software here, and many of them would hide what the code costs.
    const page = await browser.newPage({ viewport: { width: 160, height: 284 } });
    page.on('pageerror', (e) => console.error(e.message));
    for (const file of await openBench(page, `${server.resolvedUrls!.local[0]!}${folder}/`)) {
      if (!isWanted(file)) continue;
      const run = (roundFactor: number) => page.evaluate(([f, factor]) => (globalThis as any).bench.runRow(f, factor) as Promise<Result>, [file, roundFactor] as const);
      const result = await run(1);
      // A missed goal is measured again, because other programs may have slowed down the first run.
      report(result.value! > result.goal ? { ...(await run(RETRY_FACTOR)), first: result.value } : result);
    }
  } finally {
    await browser.close();
    await server.close();
    removePage();
  }
}

async function openBench(page: Page, address: string): Promise<string[]> {
  await page.goto(`${address}bench/index.html`);
  await page.waitForFunction(() => 'bench' in globalThis, null, { timeout: 60_000 });
  return page.evaluate(() => (globalThis as any).bench.files as string[]);
}

async function runInNode(): Promise<void> {
  // Draws fewer pixels and frames, because nobody watches (see `test/play.ts`).
  process.env.BLIND = '1';
  for (const file of readdirSync(ROWS_FOLDER).filter((f) => f.endsWith('.node.ts') && isWanted(f))) {
    const { row } = (await import(pathToFileURL(join(ROWS_FOLDER, file)).href)) as { row: Row };
    const { title, goal, unit } = row;
    try {
      report({ title, goal, unit, value: await row.run() });
    } catch (error) {
      report({ title, goal, unit, error: error instanceof Error ? error.message : String(error) });
    }
  }
}

function report(r: Result): void {
  results.push(r);
  const unit = r.unit ? ` ${r.unit}` : '';
  const verdict = r.error ? `FAILED  ${r.error}` : `${r.value!.toFixed(2)}${unit}, goal ${r.goal}${unit}: ${r.value! <= r.goal ? 'pass' : 'MISS'}`;
  console.log(`${r.title.padEnd(76)} ${verdict}${r.first ? ` (second, longer measurement; the first gave ${r.first.toFixed(2)})` : ''}`);
}
