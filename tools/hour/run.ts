import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { GetBtnlimitTable, GetNewguideTable } from '../../src/config/index.ts';
import { getItemNameById } from '../../src/config/queries/items.ts';
import { getMainLevel } from '../../src/config/queries/mainline.ts';
import type { Character } from '../../server/character/character.ts';
import { isOpen, progress } from '../../server/character/progress.ts';
import { setup } from '../../test/page.ts';
import { Game } from '../../test/play.ts';
import { ROOT } from '../content/step.ts';
import { Driver } from './driver.ts';
import { Newcomer } from './newcomer.ts';
import { READ_SCREEN_SCRIPT, type ScreenState } from './screen-state.ts';

/**
 * `npm run hour` plays a newcomer's first hour in a real page, by following only the guide, its hands, the notices and the task box.
 * It prints each long wait, and the minute in which the player first meets each new thing. Fights and the walks between them run faster than real time.
 * After a defeat the newcomer only raises levels and stars. He leaves equipment, gacha coins and gift packs unused, so he loses more fights than players do.
 * The world is saved in `build/hour` every five minutes: `npm run hour 60 taps 25` continues from minute 25, for example after a fix.
 * `taps` prints each tap, `thumb` plays on a small phone by touch.
 */
const ARGS = process.argv.slice(2), [MINUTES = 60, FROM = 0] = ARGS.map(Number).filter((n) => !Number.isNaN(n));
const SAVE_INTERVAL_MINUTES = 5, MINUTE_MS = 60_000;
/** After this time without anything to do, the newcomer is considered lost. */
const LOST_AFTER_MS = 40_000;

const outputFolder = join(ROOT, 'build/hour');
mkdirSync(outputFolder, { recursive: true });
const removePage = process.env.PELLORIN_SITE ? () => {} : await setup();
const getSaveFile = (minutes: number) => join(outputFolder, `minute-${minutes}`, 'world.json');
const savedWorld = FROM ? (JSON.parse(readFileSync(getSaveFile(FROM), 'utf8')) as { now: number }) : null;
const save = mkdtempSync(join(tmpdir(), 'pellorin-hour-'));
if (savedWorld) writeFileSync(join(save, 'world.json'), JSON.stringify(savedWorld));
const game = await Game.start({ guide: true, folder: save, from: savedWorld?.now, phone: ARGS.includes('thumb') });
const { page, server: { world } } = game;

let startTime = 0, nextSaveMinute = FROM + SAVE_INTERVAL_MINUTES;
const reportedNews = new Set<string>();
const formatMinute = () => ((world.now - startTime) / MINUTE_MS).toFixed(1).padStart(5);
const report = (text: string) => console.log(formatMinute(), text);
const driver = new Driver(game, report, ARGS.includes('taps'), outputFolder), newcomer = new Newcomer(driver);

function saveWorld(): void {
  mkdirSync(join(outputFolder, `minute-${nextSaveMinute}`), { recursive: true });
  writeFileSync(getSaveFile(nextSaveMinute), JSON.stringify({ ...world.state, now: world.now }));
  nextSaveMinute += SAVE_INTERVAL_MINUTES;
}

/** Reports everything that the player has for the first time. */
function reportNews(me: Character): void {
  const news = (what: string) => void (reportedNews.has(what) || (reportedNews.add(what), report(what)));
  news(`at ${getMainLevel(progress(me).CurBattleMaxLevelId)?.MapName}`);
  for (const id of me.state.lists[361] ?? []) news(`guide ${id} ${GetNewguideTable().Get_guideid(id)?.[0]?.Name}`);
  for (const { ConfigId } of me.state.pets) news(`pet ${getItemNameById(ConfigId)}`);
  for (const { BtnName, Openname } of GetBtnlimitTable().all()) if (Openname && BtnName && isOpen(me, BtnName)) news(`open ${Openname}`);
}

try {
  await game.open();
  await game.enter('hour', '小满', ['', 'BattleScene']);
  const me = [...world.online.values()][0]!;
  driver.lastActionTime = world.now;
  startTime = world.now - FROM * MINUTE_MS;
  while (world.now - startTime < MINUTES * MINUTE_MS) {
    reportNews(me);
    if (world.now - startTime > nextSaveMinute * MINUTE_MS) saveWorld();
    const seen = await page.evaluate<ScreenState>(READ_SCREEN_SCRIPT);
    if (world.now - driver.lastActionTime > LOST_AFTER_MS) {
      report(`      lost: ${JSON.stringify(seen)}`);
      await driver.picture(`lost-${formatMinute().trim()}`);
      await newcomer.leave('');
    } else await newcomer.step(seen);
    await page.waitForTimeout(150);
  }
} finally {
  for (const line of new Set(game.errors)) console.error(`[page] ${line}`);
  await game.close();
  rmSync(save, { recursive: true, force: true });
  removePage();
}
