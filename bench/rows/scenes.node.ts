import { Game } from '../../test/play.ts';
import { buildSite } from '../build.ts';
import type { Row } from '../row.ts';

const TIMES = 20;
/** Counted in the bag: who walks through the city is up to chance. */
const TABS = [['btn_tomaincity', 'HomeScene'], ['btn_tocatch', 'CatchScene'], ['btn_tofight', 'BattleScene'], ['btn_tobag', 'BagScene']] as const;

export const row: Row = {
  title: `each scene entered and left ${TIMES} times: objects, resources, listeners, timers that differ`,
  goal: 0,
  unit: 'things',
  async run() {
    await buildSite();
    const game = await Game.start();
    await game.open();
    await game.enter('bench', '小满');
    const round = async () => {
      for (const [tab, scene] of TABS) {
        await game.goTo(tab, scene);
        await game.page.waitForFunction("probe.loaded('res/uipk/comm.txt')");
      }
    };
    const counts = async () => {
      // The last tap's sparks still fly, and answers are on their way.
      await game.page.waitForTimeout(1500);
      await game.page.waitForFunction('probe.counts().tweens === 0');
      return Object.entries(await game.ask('counts'));
    };
    await game.goTo('btn_tobag', 'BagScene');
    for (let i = 0; i < 2; i++) await round();
    const first = new Map(await counts()), before = await game.ask('files');
    for (let i = 0; i < TIMES; i++) await round();
    // One thing more and another less don't make up for each other.
    const differ = (await counts()).filter(([name, n]) => n !== first.get(name));
    for (const [name, n] of differ) console.log(`  ${name}: ${first.get(name)} before, ${n} after`);
    const held = new Set(before);
    const more = (await game.ask('files')).filter((file) => !held.has(file));
    if (more.length) console.log(`  ${more.join('\n  ')}`);
    await game.close();
    return differ.reduce((sum, [name, n]) => sum + Math.abs(n - first.get(name)!), 0);
  },
};
