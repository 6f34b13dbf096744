import { rmSync } from 'node:fs';
import { join } from 'node:path';
import { build } from 'vite';
import { setup } from '../test/page.ts';
import { ROOT } from '../tools/content/step.ts';
import base from '../vite.config.ts';

let siteBuild: Promise<void> | undefined;
/** Builds the game's page once for all rows that play it. It is deleted when the run ends. */
export const buildSite = (): Promise<void> => (siteBuild ??= setup().then((remove) => void process.once('exit', remove)));

/** Builds one page for production into `build/<folder>` and returns a function that deletes it. */
export async function buildPage(html: string, folder: string): Promise<() => void> {
  const outDir = join(ROOT, 'build', folder);
  await build({
    root: ROOT, configFile: false, logLevel: 'error', base: './', resolve: base.resolve,
    build: { target: 'es2022', outDir, emptyOutDir: true, chunkSizeWarningLimit: 9999, rolldownOptions: { input: join(ROOT, html) } },
  });
  return () => rmSync(outDir, { recursive: true, force: true });
}
