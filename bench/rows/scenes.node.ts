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
    // Whom the player meets by the road is up to chance, and so is what describes their pets; each species comes once.
    const files = async () => (await game.ask('files')).filter((file) => !file.startsWith('res/sprites/pet/'));
    const counts = async () => {
      // The last tap's sparks still fly, and answers are on their way.
      await game.page.waitForTimeout(1500);
      await game.page.waitForFunction('probe.counts().tweens === 0');
      return Object.entries({ ...(await game.ask('counts')), resources: (await files()).length });
    };
    await game.goTo('btn_tobag', 'BagScene');
    // Until everything that comes once has come: the first fight by the road for one.
    for (let i = 0; i < 5; i++) await round();
    const first = new Map(await counts()), held = new Set(await files());
    for (let i = 0; i < TIMES; i++) await round();
    // One thing more and another less don't make up for each other. A fight in the background holds a timer for a while.
    const differences = async () => (await counts()).filter(([name, n]) => n !== first.get(name));
    let differ = await differences();
    for (let i = 0; differ.length && i < 10; i++) differ = await differences();
    for (const [name, n] of differ) console.log(`  ${name}: ${first.get(name)} before, ${n} after`);
    const more = (await files()).filter((file) => !held.has(file));
    if (more.length) console.log(`  ${more.join('\n  ')}`);
    await game.close();
    return differ.reduce((sum, [name, n]) => sum + Math.abs(n - first.get(name)!), 0);
  },
};
