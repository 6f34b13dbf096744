import { Game } from '../../test/play.ts';
import { buildSite } from '../build.ts';
import { countLeaks } from '../../test/leaks.ts';
import type { Row } from '../row.ts';

const ROUND_COUNT = 20;
/** Each round ends in the bag, where the objects are counted: the number of passers-by in the city is random. */
const TABS = [['btn_tomaincity', 'HomeScene'], ['btn_tocatch', 'CatchScene'], ['btn_tofight', 'BattleScene'], ['btn_tobag', 'BagScene']] as const;

export const row: Row = {
  title: `objects, textures, files, listeners and timers leaked by entering each scene ${ROUND_COUNT} times`,
  goal: 0,
  unit: 'leaks',
  async run() {
    await buildSite();
    const game = await Game.start();
    await game.open();
    await game.enter('bench', '小满', ['btn_tofight', 'BattleScene']);
    // Waits for the first fight on the road, because it creates objects that all later fights reuse.
    await game.page.waitForFunction('probe.state().battleData.isBattleFighting', undefined, { timeout: 60_000 });
    const rounds = (times: number) => async () => {
      for (let i = 0; i < times; i++) {
        for (const [tab, scene] of TABS) {
          await game.goTo(tab, scene);
          await game.waitForPreload();
        }
      }
    };
    const found = await countLeaks(game, rounds(5), rounds(ROUND_COUNT));
    await game.close();
    return found;
  },
};
