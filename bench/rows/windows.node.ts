import { Game } from '../../test/play.ts';
import { buildSite } from '../build.ts';
import { leaks } from '../../test/leaks.ts';
import type { Row } from '../row.ts';

const TIMES = 3;

export const row: Row = {
  title: `all windows opened and closed ${TIMES} times: objects, files, listeners, timers that differ`,
  goal: 0,
  unit: 'things',
  async run() {
    await buildSite();
    const game = await Game.start();
    await game.open();
    await game.enter('bench', '小满', ['btn_tobag', 'BagScene']);
    game.order('小满', 'level', 40);
    await game.page.waitForTimeout(2000);
    await game.ask('close', 'UI_通用_升级奖励');
    // The spinner means that something still loads.
    const names = (await game.ask('allWindows')).filter((name) => name !== 'UI_等待菊花');
    const round = async () => {
      for (const name of names) await openAndClose(game, name);
    };
    const found = await leaks(game, async () => {
      await round();
      await round();
    }, async () => {
      for (let i = 0; i < TIMES; i++) await round();
    });
    await game.close();
    return found;
  },
};

/** Some windows show what others hand to them: without it they don't open. */
async function openAndClose(game: Game, name: string): Promise<void> {
  const before = await game.ask('windows');
  if (!(await game.ask('open', name).then(() => true, () => false))) return;
  await game.rests();
  // One closes, the one below comes back.
  for (let more: string[]; (more = (await game.ask('windows')).filter((one) => !before.includes(one))).length; ) for (const one of more) await game.ask('close', one);
}
