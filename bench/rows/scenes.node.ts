import { Game } from '../../test/play.ts';
import { buildSite } from '../build.ts';
import type { Row } from '../row.ts';

const TIMES = 20;

export const row: Row = {
  title: `scene entered and left ${TIMES} times: objects, resources, listeners, timers left over`,
  goal: 0,
  unit: 'things',
  async run() {
    await buildSite();
    const game = await Game.start();
    await game.open();
    const enter = async () => {
      await game.page.waitForFunction("probe.scene() === 'LoginScene' && probe.counts().tweens === 0");
      return Object.values(await game.ask('counts')).reduce((sum, n) => sum + n, 0);
    };
    const again = async () => {
      await game.page.evaluate('probe.restart()');
      return enter();
    };
    await enter();
    const first = await again();
    let last = first;
    for (let i = 0; i < TIMES; i++) last = await again();
    await game.close();
    return last - first;
  },
};
