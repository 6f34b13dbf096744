import { leaks } from '../../test/leaks.ts';
import { Game } from '../../test/play.ts';
import { buildSite } from '../build.ts';
import type { Row } from '../row.ts';

const TIMES = 9, NAME = '小满';
/** Arguments of the command `fight`: battle type (9 is the arena), level and number of the pets on each side. */
const FIGHT = [9, 30, 3] as const;

export const row: Row = {
  title: `${TIMES} battles fought: windows, files, listeners, timers that differ`,
  goal: 0,
  unit: 'things',
  async run() {
    await buildSite();
    const game = await Game.start();
    await game.open();
    await game.enter('bench', NAME, ['btn_tobag', 'BagScene']);
    const fights = (times: number) => async () => {
      for (let i = 0; i < times; i++) {
        game.order(NAME, 'fight', ...FIGHT);
        await game.page.waitForFunction("probe.windows().includes('UI_战斗_玩法')");
        await game.ask('speed', 20);
        await game.dismiss('UI_战斗_结算/confirm', 60_000);
        await game.isIn('BagScene');
      }
      // Effects of battles stay loaded until the scene changes.
      await game.goTo('btn_tomaincity', 'HomeScene');
      await game.goTo('btn_tobag', 'BagScene');
    };
    // Objects aren't counted here, because rewards add some to the bag. The tests of the battle stage count them.
    const found = await leaks(game, fights(5), fights(TIMES), { countObjects: false });
    await game.close();
    return found;
  },
};
