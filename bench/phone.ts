import { availableParallelism, loadavg } from 'node:os';
import { performance } from 'node:perf_hooks';
import { Game } from '../test/play.ts';
import { buildSite } from './build.ts';
import { sumMegabytes, type Transfer, getLoginTransfers, recordTransfers } from './transfers.ts';

/**
 * `npm run bench:phone`: measures how long a new player waits on a slow phone. `CPU_SLOWDOWN`: how many
 * times the page's code is slowed down. `NETWORK`: a connection of 1.6 Mbit/s with a latency of 150 ms.
 */
const CPU_SLOWDOWN = 4;
const NETWORK = { offline: false, latency: 150, downloadThroughput: 1.6e6 / 8, uploadThroughput: 0.75e6 / 8 };
/** Time that a player takes to read a page and fill it in. */
const READING_MS = 5000;
const GOAL_SECONDS = { seen: 0.7, login: 5, city: 2, first: 3, again: 0.5 };
const PLAYER_NAME = '小满';

await buildSite();
const game = await Game.start();
const { session, files } = await recordTransfers(game.page);
await session.send('Network.emulateNetworkConditions', NETWORK);
await session.send('Emulation.setCPUThrottlingRate', { rate: CPU_SLOWDOWN });
await session.send('Performance.enable', { timeDomain: 'threadTicks' });

// Waits until the browser has drawn its first picture: a player's browser has started long before the page opens.
await game.page.screenshot();
const startTime = performance.now();
await game.open();
await waitUntilDrawn('LoginScene');
const login = secondsSince(startTime);
const { metrics } = await session.send('Performance.getMetrics');
const cpuSeconds = metrics.find((m) => m.name === 'TaskDuration')!.value;
const firstPaint = (await game.page.evaluate(() => performance.getEntriesByName('first-contentful-paint')[0]?.startTime ?? Infinity)) / 1000;

await game.waitForScene('LoginScene');
await game.tap('notice/frame/closeButton');
await game.typeText('txt_input', 'phone');
await read();
await game.tap('btn_loginaccount');
await game.waitFor('btn_entergame');
await read();
await game.tap('btn_entergame');
await game.tap('jumptext');
await game.typeText('input_playername', PLAYER_NAME);
await read();
const create = await button('btn_createplayer'), pressTime = performance.now();
await create();
await waitUntilDrawn('BattleScene');
const enterSeconds = secondsSince(pressTime);

report('first paint', firstPaint, GOAL_SECONDS.seen);
report('login page shown', login, GOAL_SECONDS.login);
report(`game shown after "create", with ${READING_MS / 1000} s spent on each page before`, enterSeconds, GOAL_SECONDS.city);
const first = getLoginTransfers(files);
console.log(`downloaded: ${describeTraffic(first)} until the login page, ${describeTraffic(files)} until the game`);
console.log(`processor time until the login page, on a processor slowed down ${CPU_SLOWDOWN} times: ${cpuSeconds.toFixed(1)} s`);

// Waits until the page has preloaded its other files, which takes about half a minute.
await game.waitForRoad();
await game.waitForPreload();
await game.page.evaluate('void (probe.ui.actPop.list_name = [])');
// Turns off logging: it takes time only because this program listens to the page's console.
await game.page.evaluate('void (console.log = () => {})');
await game.page.evaluate(`globalThis.tasks = []; new PerformanceObserver((list) => tasks.push(...list.getEntries().map((task) => task.duration))).observe({ type: 'longtask' })`);
for (let visit = 0; visit < 2; visit++) {
  await measureOpening('the bag', visit, await button('btn_tobag'), "probe.scene() === 'BagScene'");
  await measureOpening('the city', visit, await button('btn_tomaincity'), "probe.scene() === 'HomeScene'");
  await measureOpening('the shop, a window of the city', visit, () => game.probe('open', 'UI_商店_主界面'), "probe.windows().includes('UI_商店_主界面') && !!probe.find('list_goods')");
  await game.probe('close', 'UI_商店_主界面');
  await measureOpening('a battle', visit, async () => game.runCommand(PLAYER_NAME, 'fight', 9, 5, 2), "probe.windows().includes('UI_战斗_玩法')");
  await game.probe('setBattleSpeed', 20);
  await game.dismiss('UI_战斗_结算/confirm', 120_000);
  await game.probe('setBattleSpeed', 1);
  await game.waitForScene('HomeScene');
}
if (loadavg()[0]! > availableParallelism()) console.log(`Other programs use the processor too (load ${loadavg()[0]!.toFixed(0)}): on an idle machine these times are shorter.`);
if (process.argv.includes('--files')) {
  const at = (time: number) => (time - files[0]!.from).toFixed(2).padStart(6);
  for (const [i, f] of files.entries()) console.log(`${i < first.length ? 'login' : 'game '} ${at(f.from)} ${at(f.to)} ${String(f.bytes).padStart(8)} ${f.url}`);
}
await game.close();
process.exit();

/** Finds the button and returns a function that presses it, so that only the press is timed. */
async function button(name: string): Promise<() => Promise<void>> {
  await game.waitFor(name);
  const { x, y } = (await game.probe('findStill', name))!;
  return () => game.page.mouse.click(x, y);
}
/** Waits until the scene is drawn and takes taps. The loading window above it has only begun to disappear. */
async function waitUntilDrawn(scene: string): Promise<void> {
  await game.page.waitForFunction(`probe.scene() === '${scene}'`);
  await game.page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))));
}
/** Runs `act` and reports the time until the page's expression `isOpen` is true and a frame is drawn, and the longest task that blocked the page meanwhile. */
async function measureOpening(what: string, visit: number, act: () => Promise<unknown>, isOpen: string): Promise<void> {
  await read();
  await game.page.evaluate('void (tasks.length = 0)');
  const from = performance.now();
  await act();
  await game.page.waitForFunction(`${isOpen} && !probe.windows().includes('UI_等待菊花')`, undefined, { timeout: 120_000 });
  await game.page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))));
  const took = secondsSince(from), longest = await game.page.evaluate<number>('Math.max(0, ...tasks)');
  report(`opening ${what}, ${visit ? 'again' : 'first time'}; longest task ${longest.toFixed(0)} ms`, took, visit ? GOAL_SECONDS.again : GOAL_SECONDS.first);
  await game.waitForScene('BagScene', 'HomeScene', 'BattleScene', 'MainBattleScene');
}
function read(): Promise<void> {
  return game.page.waitForTimeout(READING_MS);
}
function secondsSince(start: number): number {
  return (performance.now() - start) / 1000;
}
function describeTraffic(list: readonly Transfer[]): string {
  return `${sumMegabytes(list).toFixed(2)} MB in ${list.length} requests`;
}
function report(title: string, seconds: number, goal: number): void {
  console.log(`${title.padEnd(76)} ${seconds.toFixed(2)} s, goal ${goal} s: ${seconds <= goal ? 'pass' : 'MISS'}`);
}
