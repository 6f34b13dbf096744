import { countLeaks } from '../../test/leaks.ts';
import { Game } from '../../test/play.ts';
import { buildSite } from '../build.ts';
import type { Row } from '../row.ts';

const FIGHT_COUNT = 9, PLAYER_NAME = '小满';
/** Arguments of the command `fight`: battle type (9 is the arena), level and number of the pets on each side. */
const FIGHT_ARGS = [9, 30, 3] as const;

export const row: Row = {
  title: `windows, textures, files, listeners and timers leaked by ${FIGHT_COUNT} battles`,
  goal: 0,
  unit: 'leaks',
  async run() {
    await buildSite();
    const game = await Game.start();
    await game.open();
    await game.enter('bench', PLAYER_NAME, ['btn_tobag', 'BagScene']);
    const fights = (times: number) => async () => {
      for (let i = 0; i < times; i++) {
        game.runCommand(PLAYER_NAME, 'fight', ...FIGHT_ARGS);
        await game.page.waitForFunction("probe.windows().includes('UI_战斗_玩法')");
        await game.probe('setBattleSpeed', 20);
        await game.dismiss('UI_战斗_结算/confirm', 60_000);
        await game.waitForScene('BagScene');
      }
      // Effects of battles stay loaded until the scene changes.
      await game.goTo('btn_tomaincity', 'HomeScene');
      await game.goTo('btn_tobag', 'BagScene');
    };
    // Objects aren't counted here, because rewards add some to the bag. The tests of the battle stage count them.
    const found = await countLeaks(game, fights(5), fights(FIGHT_COUNT), ['textures']);
    await game.close();
    return found;
  },
};
