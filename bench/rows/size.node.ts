/*
 * Builds the game's page into a folder of its own and adds up the uncompressed sizes of the
 * scripts in it.
 */
import { readdirSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { ROOT } from '../../tools/content/step.ts';
import { buildPage } from '../build.ts';
import type { Row } from '../row.ts';

export const row: Row = {
  title: "the whole client's code, minified",
  goal: 4,
  unit: 'MB',
  async run() {
    // The process number keeps runs at the same time out of each other's folders.
    const folder = `size-${process.pid}`;
    const remove = await buildPage('index.html', folder);
    const assets = join(ROOT, 'build', folder, 'assets');
    const bytes = readdirSync(assets).filter((f) => f.endsWith('.js')).reduce((sum, f) => sum + statSync(join(assets, f)).size, 0);
    remove();
    return bytes / 1e6;
  },
};
