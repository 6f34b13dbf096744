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
import { Hand } from './hand.ts';
import { Newcomer } from './newcomer.ts';
import { LOOK, type Seen } from './sight.ts';

/**
 * `npm run hour` plays a newcomer's first hour in a real page, by following only the guide, its hands, the notices and the task box.
 * It prints each wait, and everything new with the minute of the game in which it was met. Fights and the way between them run faster than the clock.
 * The world is saved in `build/hour` every five minutes: `npm run hour 60 taps 25` continues from minute 25, for example after a fix.
 * `taps` prints each tap, `thumb` plays on a small phone by touch.
 */
const WORDS = process.argv.slice(2), [MINUTES = 60, FROM = 0] = WORDS.map(Number).filter((n) => !Number.isNaN(n));
const KEPT_MINUTES = 5, MINUTE = 60_000;
/** After this time without anything to do, the newcomer is considered lost. */
const LOST = 40_000;

const folder = join(ROOT, 'build/hour');
mkdirSync(folder, { recursive: true });
const removePage = process.env.PELLORIN_SITE ? () => {} : await setup();
const kept = (minutes: number) => join(folder, `minute-${minutes}`, 'world.json');
const stored = FROM ? (JSON.parse(readFileSync(kept(FROM), 'utf8')) as { now: number }) : null;
const save = mkdtempSync(join(tmpdir(), 'pellorin-hour-'));
if (stored) writeFileSync(join(save, 'world.json'), JSON.stringify(stored));
const game = await Game.start({ guide: true, folder: save, from: stored?.now, phone: WORDS.includes('thumb') });
const { page, server: { world } } = game;

let began = 0, keeps = FROM + KEPT_MINUTES;
const known = new Set<string>();
const minute = () => ((world.now - began) / MINUTE).toFixed(1).padStart(5);
const tell = (text: string) => console.log(minute(), text);
const hand = new Hand(game, tell, WORDS.includes('taps'), folder), newcomer = new Newcomer(hand);

function keep(): void {
  mkdirSync(join(folder, `minute-${keeps}`), { recursive: true });
  writeFileSync(kept(keeps), JSON.stringify({ ...world.state, now: world.now }));
  keeps += KEPT_MINUTES;
}

/** Reports everything that the player has for the first time. */
function meet(me: Character): void {
  const news = (what: string) => void (known.has(what) || (known.add(what), tell(what)));
  news(`at ${getMainLevel(progress(me).CurBattleMaxLevelId)?.MapName}`);
  for (const id of me.state.lists[361] ?? []) news(`guide ${id} ${GetNewguideTable().Get_guideid(id)?.[0]?.Name}`);
  for (const { ConfigId } of me.state.pets) news(`pet ${getItemNameById(ConfigId)}`);
  for (const { BtnName, Openname } of GetBtnlimitTable().all()) if (Openname && BtnName && isOpen(me, BtnName)) news(`open ${Openname}`);
}

try {
  await game.open();
  await game.enter('hour', '小满', ['', 'BattleScene']);
  const me = [...world.online.values()][0]!;
  hand.acted = world.now;
  began = world.now - FROM * MINUTE;
  while (world.now - began < MINUTES * MINUTE) {
    meet(me);
    if (world.now - began > keeps * MINUTE) keep();
    const seen = await page.evaluate<Seen>(LOOK);
    if (world.now - hand.acted > LOST) {
      tell(`      lost: ${JSON.stringify(seen)}`);
      await hand.picture(`lost-${minute().trim()}`);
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
