/*
 * Opens the game while its transfers are recorded, and adds up those that belong to the login
 * page.
 */
import { Game } from '../../test/play.ts';
import { buildSite } from '../build.ts';
import type { Row } from '../row.ts';
import { sumMegabytes, getLoginTransfers, recordTransfers } from '../transfers.ts';

export const row: Row = {
  title: 'download until the login page is shown',
  goal: 1,
  unit: 'MB',
  async run() {
    await buildSite();
    const game = await Game.start();
    // Recording has to begin before the page opens, or the first files would be missing.
    const { files } = await recordTransfers(game.page);
    await game.open();
    await game.waitForScene('LoginScene');
    await game.waitForPreload();
    const megabytes = sumMegabytes(getLoginTransfers(files));
    await game.close();
    return megabytes;
  },
};
