import { Game, type Probe } from '../../test/play.ts';
import { buildSite } from '../build.ts';
import { countLeaks } from '../../test/leaks.ts';
import type { Row } from '../row.ts';

const ROUND_COUNT = 3;

export const row: Row = {
  title: `objects, textures, files, listeners and timers leaked by opening all windows ${ROUND_COUNT} times`,
  goal: 0,
  unit: 'leaks',
  async run() {
    await buildSite();
    const game = await Game.start();
    await game.open();
    await game.enter('bench', '小满', ['btn_tobag', 'BagScene']);
    game.runCommand('小满', 'level', 40);
    await game.page.waitForTimeout(2000);
    await game.probe('close', 'UI_通用_升级奖励');
    // Runs the game faster, because most of a round would be spent waiting for windows to open.
    await game.speedUp(15);
    // The spinner is left out: while it is open, the game counts as loading.
    const names = (await game.probe('allWindows')).filter((name) => name !== 'UI_等待菊花');
    const round = () => game.page.evaluate(openAndClose, names);
    const found = await countLeaks(game, async () => {
      await round();
      await round();
    }, async () => {
      for (let i = 0; i < ROUND_COUNT; i++) await round();
    });
    await game.close();
    return found;
  },
};

/** Runs in the page, because separate calls from Node would take three times as long. Windows that need arguments fail to open and are skipped. */
async function openAndClose(names: readonly string[]): Promise<void> {
  const { probe } = globalThis as unknown as { probe: Probe };
  for (const name of names) {
    const before = probe.windows();
    try {
      probe.open(name);
    } catch {
      continue;
    }
    do await new Promise(requestAnimationFrame);
    while (!probe.isIdle());
    // Closing a window can bring back the one that it had hidden, so this repeats until no new window is left.
    for (let more: string[]; (more = probe.windows().filter((one) => !before.includes(one))).length; ) for (const one of more) probe.close(one);
  }
}
