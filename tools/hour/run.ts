import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { GetBtnlimitTable, GetNewguideTable, GetTaskTable } from '../../src/config/index.ts';
import { getItemNameById } from '../../src/config/queries/items.ts';
import { getMainLevel } from '../../src/config/queries/mainline.ts';
import type { Character } from '../../server/character/character.ts';
import { isOpen, progress } from '../../server/character/progress.ts';
import { setup } from '../../test/page.ts';
import { Game } from '../../test/play.ts';
import { ROOT } from '../content/step.ts';
import {
  BUSY, CLOSERS, DONE, GIFTS, LEVELS, LEVELS_ONE, LOOK, MORE_CANDY, NO_WINDOW, ORDERED, QUICK_FIGHTS, RAISE, READY, type Seen, type Spot, USES, WILD,
} from './sight.ts';

/**
 * A newcomer's first hour before a real page, played by somebody who follows only the guide, the hands, the notices and the
 * task box. Prints the game's minute of everything new, and each wait. Fights and the way between them run quicker than the clock.
 * Each five minutes are kept in build/hour: "npm run hour 60 taps 25" goes on from there, after a mend.
 */
const [, , MINUTES = 60, TAPS = '', FROM = 0] = process.argv;
const TELLS_TAPS = TAPS === 'taps', KEPT_MINUTES = 5;
const QUICK = 10, SECOND = 1000, MINUTE = 60 * SECOND;
/** What a person needs to see a new thing, and to read a letter. */
const LOOK_MS = 700, LETTER_MS = 70;
/** So long he catches before he looks after the road again. */
const VISIT = MINUTE;
const LONG_WAIT = 5 * SECOND, LOST = 40 * SECOND;

const folder = join(ROOT, 'build/hour');
mkdirSync(folder, { recursive: true });
const removePage = process.env.PELLORIN_SITE ? () => {} : await setup();
const kept = (minutes: number) => join(folder, `minute-${minutes}`, 'world.json');
const stored = FROM ? (JSON.parse(readFileSync(kept(Number(FROM)), 'utf8')) as { now: number }) : null;
const save = mkdtempSync(join(tmpdir(), 'pellorin-hour-'));
if (stored) writeFileSync(join(save, 'world.json'), JSON.stringify(stored));
const game = await Game.start({ guide: true, folder: save, from: stored?.now });
const { page, server: { world } } = game;

let raises = false, catchesTill = 0, taken = 0, looked = 0, quickFights = 1;
let began = 0, acted = 0, keeps = Number(FROM) + KEPT_MINUTES, last = '', hurries = false;
const known = new Set<string>();
const minute = () => ((world.now - began) / MINUTE).toFixed(1).padStart(5);
const tell = (text: string) => console.log(minute(), text);
const picture = (name: string) => page.screenshot({ path: join(folder, `${name}.png`) });

async function hurry(on: boolean): Promise<void> {
  if (hurries === on) return;
  hurries = on;
  await game.hurry(on ? QUICK : 1);
}
async function press(what: string, at: Spot, letters = 0): Promise<void> {
  await hurry(false);
  const waited = world.now - acted;
  if (waited > LONG_WAIT) tell(`      waited ${Math.round(waited / SECOND)} s after ${last} for ${what}`);
  await page.waitForTimeout(LOOK_MS + letters * LETTER_MS);
  await page.mouse.click(at.x, at.y);
  if (TELLS_TAPS) tell(`      ${what}`);
  acted = world.now;
  last = what;
}
/** Fights and the road: nothing to do but to look on. */
async function watch(): Promise<void> {
  await hurry(true);
  await page.waitForTimeout(SECOND / 2);
  acted = world.now;
}

function keep(): void {
  mkdirSync(join(folder, `minute-${keeps}`), { recursive: true });
  writeFileSync(kept(keeps), JSON.stringify({ ...world.state, now: world.now }));
  keeps += KEPT_MINUTES;
}

/** Everything that the player has for the first time. */
function meet(me: Character): void {
  const news = (what: string) => void (known.has(what) || (known.add(what), tell(what)));
  news(`at ${getMainLevel(progress(me).CurBattleMaxLevelId)?.MapName}`);
  for (const id of me.state.lists[361] ?? []) news(`guide ${id} ${GetNewguideTable().Get_guideid(id)?.[0]?.Name}`);
  for (const { ConfigId } of me.state.pets) news(`pet ${getItemNameById(ConfigId)}`);
  for (const { BtnName, Openname } of GetBtnlimitTable().all()) if (Openname && BtnName && isOpen(me, BtnName)) news(`open ${Openname}`);
}

const { height, width } = page.viewportSize()!, middle = { x: width / 2, y: height / 3 };
/** Where a guide has pointed at last, and how often it was pressed again without getting further. */
let place: Spot | null = null, tries = 0, reached = '';
/** What the task box was asked about, and when. */
let asked = '', askedAt = 0;

const nameOf = ({ task: [id] }: Seen) => GetTaskTable().Get(id)?.Name ?? '';
const isDone = ({ task: [, state] }: Seen) => state === DONE;

/** The next thing that a newcomer does. */
async function step(seen: Seen): Promise<void> {
  const top = seen.windows.filter((name) => !NO_WINDOW.test(name)).at(-1) ?? '';
  if (String(seen.task) !== reached) [reached, tries] = [String(seen.task), 0];
  if (TELLS_TAPS && top && !known.has(top)) {
    known.add(top);
    await picture(top);
  }
  if (await isLed(seen, top)) return;
  if (seen.scene === 'CatchRoomScene') return catchSome(isDone(seen) || world.now > (catchesTill ||= world.now + VISIT));
  catchesTill = 0;
  if (!(await isInWindow(seen, top)) && !(await isCalled(seen))) await goOn(seen);
}
/** Something loads or plays, or the guide says what comes next. */
async function isLed({ blocked, fights, choice, hole, words, windows }: Seen, top: string): Promise<boolean> {
  if (top === 'UI_战斗_玩法') await watch();
  else if (blocked) {
    if (fights) acted = world.now;
  } else if (BUSY.test(top)) return true;
  else if (choice) await press('a creature', choice);
  else if (hole) {
    [place, tries] = [hole, 0];
    await press('what the guide points at', hole, words?.length);
  } else if (!windows.includes('UI_通用_引导遮罩')) return false;
  else if (words) await press(words, middle, words.length);
  return true;
}
/** A window is open: he takes what it gives, does what his task has led him there for, and leaves it. */
async function isInWindow(seen: Seen, top: string): Promise<boolean> {
  const lost = await game.ask('find', RAISE);
  if (lost) {
    tell('      lost a fight');
    raises = true;
    await press(RAISE, lost);
    return true;
  }
  if (raises && (await raise(top))) return true;
  const gift = !top || top === 'UI_通用_滚动获得物品' ? null : await giftIn(top);
  if (gift) await press('a gift', gift);
  else if (top && !isDone(seen) && tries < 6 && (await use(top, nameOf(seen)))) return true;
  else if (top === 'UI_背包_精灵进化特效' && !(await game.ask('find', `${top}/text_go`))) acted = world.now;
  else if (top) await leave(top);
  return !!top;
}
async function use(top: string, task: string): Promise<boolean> {
  const buttons = top === 'UI_背包_精灵' && !task.startsWith(LEVELS_ONE) ? [] : (USES[top] ?? []);
  for (const button of ORDERED.has(top) ? buttons.slice(tries % 2) : buttons) {
    const at = await game.ask('find', `${top}/${button}`);
    if (!at) continue;
    tries++;
    await press(`${top}/${button}`, at);
    return true;
  }
  return false;
}
/** An event, a hand, or the reward of a finished task. */
async function isCalled(seen: Seen): Promise<boolean> {
  // The strip of chat and events covers what lies below.
  const events = isDone(seen) ? [] : (await game.ask('taps')).filter(({ name }) => name.endsWith('/list_item/')), fold = await game.ask('find', 'com_chat/btn_fold');
  // Some only offer something, and stay.
  const event = events[looked++ % (events.length + 1)];
  if (event) await press('an event', event);
  else if (fold) await press('the open strip', fold);
  else if (seen.hand) await press('a hand', seen.hand);
  else if (seen.finish) {
    place = null;
    await press(`finished: ${nameOf(seen)}`, seen.finish);
  } else return false;
  return true;
}
async function goOn(seen: Seen): Promise<void> {
  const { scene } = seen;
  if (place && !isDone(seen) && tries < 3 && scene !== 'BattleScene') {
    tries++;
    return press('once more', place);
  }
  if (scene !== 'BattleScene') return leave('');
  for (const button of GIFTS) {
    const at = (await game.ask('text', `${button}/title`)) === READY && (await game.ask('find', button));
    if (at) return press(`${READY}: ${button}`, at);
  }
  const question = `${seen.task} ${!!seen.boss}`;
  if (seen.go && (question !== asked || world.now - askedAt > 2 * MINUTE)) {
    [asked, askedAt] = [question, world.now];
    return press(`the task: ${nameOf(seen)}, ${seen.task[2]} so far`, seen.go);
  }
  // The task needs its time: the golden button over the road leads on.
  if (seen.boss) return press('the golden button', seen.boss);
  return watch();
}
/** What a window has to give away. */
async function giftIn(top: string): Promise<Spot | null> {
  if (!(await game.ask('find', `${top}/ready`))) return game.ask('find', '领取');
  const gifts = (await game.ask('taps')).filter(({ name }) => name.endsWith(`${top}/list/`));
  return gifts[taken++ % gifts.length] ?? null;
}
async function raise(top: string): Promise<boolean> {
  if (top === 'UI_通用_获取途径') {
    const way = quickFights < QUICK_FIGHTS && (await game.ask('find', MORE_CANDY));
    if (way) {
      // The link stands at the row's end.
      await press(MORE_CANDY, { x: width * 0.8, y: way.y });
      return true;
    }
    raises = false;
  }
  if (top === 'UI_战斗_快速战斗') {
    quickFights++;
    await press('a quick fight', (await game.ask('find', 'btn_fight')) ?? middle);
    await page.waitForTimeout(SECOND);
    await leave((await game.ask('windows')).filter((name) => !NO_WINDOW.test(name)).at(-1) ?? '');
    await leave(top);
    return true;
  }
  if (!top) {
    await press('the bag', (await game.ask('find', 'btn_tobag')) ?? middle);
    return true;
  }
  if (top === 'UI_背包_精灵升星') {
    await press('another star', (await game.ask('find', `${top}/btn_starUp`)) ?? middle);
    return true;
  }
  if (top === 'UI_背包_精灵') {
    for (const button of LEVELS) {
      const at = await game.ask('find', `${top}/${button}`);
      if (!at) continue;
      await press(button, at);
      await page.waitForTimeout(SECOND);
      if (!/精灵升星|获取途径/.test(String((await game.ask('windows')).at(-1)))) await leave(top);
      return true;
    }
  }
  if (top !== 'UI_背包_主界面') return false;
  const index = (await page.evaluate('probe.state().bagData.getWeakestPetIndex()')) as number;
  const rows = (await game.ask('taps')).filter(({ name }) => name.endsWith('list_pets/list_pets/'));
  if (!rows[index]) return false;
  await press('the weakest', rows[index]);
  return true;
}
async function catchSome(isEnough: boolean): Promise<void> {
  for (const button of ['太好了', '去捉吧', 'UI_捕捉_超越来袭玩法介绍/frame/closeButton', ...(isEnough ? ['btn_leave'] : [])]) {
    const at = await game.ask('find', button);
    if (!at) continue;
    place = null;
    return press(button, at);
  }
  const at = (await page.evaluate(WILD)) as Spot | null;
  if (at) await press('a wild one', { x: at.x, y: at.y - 6 });
}
async function leave(window: string): Promise<void> {
  for (const button of window ? CLOSERS : []) {
    const at = await game.ask('find', `${window}/${button}`);
    if (at) {
      if (button === 'btn_return') place = null;
      return press(`${window}/${button}`, at);
    }
  }
  // What has no button closes by a tap anywhere.
  const road = last.startsWith('the road') ? null : await game.ask('find', 'btn_tofight');
  await press(`${road ? 'the road' : 'the middle'}, from ${window}`, road ?? middle);
}

try {
  await game.open();
  await game.enter('hour', '小满', ['', 'BattleScene']);
  const me = [...world.online.values()][0]!;
  acted = world.now;
  began = acted - Number(FROM) * MINUTE;
  while (world.now - began < Number(MINUTES) * MINUTE) {
    meet(me);
    if (world.now - began > keeps * MINUTE) keep();
    const seen = (await page.evaluate(LOOK)) as Seen;
    if (world.now - acted > LOST) {
      tell(`      lost: ${JSON.stringify(seen)}`);
      await picture(`lost-${minute().trim()}`);
      await leave('');
    } else await step(seen);
    await page.waitForTimeout(150);
  }
} finally {
  for (const line of new Set(game.errors)) console.error(`[page] ${line}`);
  await game.close();
  rmSync(save, { recursive: true, force: true });
  removePage();
}
