import { gzipSync } from 'node:zlib';
import { Game } from '../../test/play.ts';
import { buildSite } from '../build.ts';
import type { Row } from '../row.ts';

export const row: Row = {
  title: 'code and pictures until the login page shows',
  goal: 1.5,
  unit: 'MB',
  async run() {
    await buildSite();
    const game = await Game.start();
    const sizes: Promise<number>[] = [];
    game.page.on('response', (response) => {
      const kind = new URL(response.url()).pathname.split('.').at(-1)!;
      // Pictures are decoded from addresses inside the page, which cost nothing.
      if (kind === 'ttf' || kind === 'mp3' || response.url().startsWith('blob:')) return;
      // Pictures are packed already; everything else travels packed.
      sizes.push(response.body().then((body) => (kind === 'png' ? body : gzipSync(body)).length, () => 0));
    });
    await game.open();
    await game.page.waitForFunction("probe.scene() === 'LoginScene'");
    const bytes = (await Promise.all(sizes)).reduce((sum, n) => sum + n, 0);
    await game.close();
    return bytes / 1e6;
  },
};
