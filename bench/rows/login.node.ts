import { Game } from '../../test/play.ts';
import { buildSite } from '../build.ts';
import type { Row } from '../row.ts';
import { megabytes, untilLogin, watchWire } from '../wire.ts';

export const row: Row = {
  title: 'everything over the wire until the login page stands',
  goal: 1,
  unit: 'MB',
  async run() {
    await buildSite();
    const game = await Game.start();
    const { files } = await watchWire(game.page);
    await game.open();
    await game.isIn('LoginScene');
    await game.hasCityAhead();
    const bytes = megabytes(untilLogin(files));
    await game.close();
    return bytes;
  },
};
