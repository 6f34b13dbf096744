/*
 * Checks how the page starts: its download size and loading bar, its recovery from missing,
 * damaged or replaced files, from an absent server and from an old browser, and its return to the
 * login. Most tests intercept requests or change the browser before the page opens, then wait for
 * the login scene. They share one page and server, so a test that intercepts requests there
 * removes its routes and one that changes the server's edition changes it back. Tests that alter
 * the browser itself use an added player, whose page is separate.
 */
import { gzipSync } from 'node:zlib';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

let game: Game;
beforeAll(async () => void (game = await Game.start()));
afterAll(() => game.close());

/** Most bytes that a first visit may load: pictures, and code and texts in compressed form. */
const MAX_LOGIN_BYTES = 1_500_000;

test('the first visit loads the login within its size limit, with a loading bar that never goes back', async () => {
  let bytes = 0, stands = false;
  // Listens before the page opens, so that the first files are counted too.
  game.page.on('response', async (response) => {
    const kind = response.url().split('.').at(-1)!;
    // The first request after the login page is shown is for the list of all other
    // files. On a busy machine the test would notice the scene itself too late.
    stands ||= response.url().includes('manifest_rest');
    // Once set, stands stays true, which ends the count for good. Fonts and blobs made in the page
    // are left out.
    if (stands || kind === 'ttf' || response.url().startsWith('blob:')) return;
    // A response whose body can't be read any more counts as 0 bytes instead of failing the test.
    const body = await response.body().catch(() => Buffer.alloc(0));
    // Pictures are compressed already, so they count at full length. The rest counts at the size
    // that gzip gives it.
    bytes += kind === 'png' ? body.length : gzipSync(body).length;
  });
  await game.open();
  const bar: number[] = [];
  while (!(await game.probe('scene'))) {
    // Gives null while the bar isn't shown, and such readings are skipped.
    const at = await game.probe('value', 'UI_切换场景加载/bar_progress');
    if (at !== null) bar.push(at);
  }
  // A bar that never goes back is already in order: 0, 0.5, 0.5, 1 passes, while 0.5, 0.4 fails.
  expect(bar).toEqual(bar.toSorted((a, b) => a - b));
  expect(await game.probe('scene')).toBe('LoginScene');
  expect(game.errors).toEqual([]);
  expect(bytes).toBeLessThan(MAX_LOGIN_BYTES);
});

test('without a server the player is told, and trying again works once it is back', async () => {
  await game.stopServer();
  await game.open();
  await game.waitFor('通讯失败');
  // Tried once while the server is still away, so that the message has to come a second time.
  await game.tap('btn_confirm');
  await game.waitFor('通讯失败');
  await game.startServer();
  await game.tap('btn_confirm');
  await game.page.waitForFunction("probe.scene() === 'LoginScene'");
});

test("a page whose loading window can't be loaded shows an error and can be tried again", async () => {
  await game.page.route('**/loading*.png', (route) => route.abort());
  await game.open();
  await game.page.getByRole('alert').waitFor();
  // The picture must be available again before the button is tapped, or the new try would fail as
  // well.
  await game.page.unroute('**/loading*.png');
  await game.page.getByRole('button').click();
  await game.page.waitForFunction("globalThis.probe?.scene() === 'LoginScene'");
});

// With 255 the worker's sample picture is a white dot, which passes for usable, and the page sends
// it work. With 0 the dot is empty, and the page must not ask this worker at all.
test.each([['has died', 255, true], ["makes pictures that the video card can't use", 0, false]])('the page opens even if the worker that decodes pictures %s', async (_fault, white, isAsked) => {
  const other = await game.addPlayer();
  // Replaces the browser's worker. Setting onmessage delivers one message with a picture of a
  // single pixel, and postMessage merely notes that it was called. No request gets an answer, so
  // the page has to decode its pictures in another way.
  await other.page.addInitScript(`globalThis.Worker = class {
    set onmessage(hear) { createImageBitmap(new ImageData(new Uint8ClampedArray(4).fill(${white}), 1, 1)).then((dot) => hear({ data: [0, dot] })); }
    postMessage() { globalThis.isAsked = true; }
    terminate() {}
  }; globalThis.isAsked = false;`);
  await other.open();
  await other.page.waitForFunction("probe.scene() === 'LoginScene'");
  expect(await other.page.evaluate('isAsked')).toBe(isAsked);
});

test('a page whose code arrived damaged reloads itself', async () => {
  let cut = 0;
  // The first request gets code that breaks off in the middle of an import, and later ones get the
  // real file, since cut is 0 just once.
  await game.page.route('**/assets/boot-*', async (route) => (cut++ ? route.continue() : route.fulfill({ contentType: 'text/javascript', body: 'import {' })));
  await game.open();
  await game.page.waitForFunction("globalThis.probe?.scene() === 'LoginScene'");
  await game.page.unroute('**/assets/boot-*');
  // A second request proves that the page loaded the file again.
  expect(cut).toBeGreaterThan(1);
});

test('a browser of 2021 gets the functions it lacks, even if their file fails to load at first', async () => {
  const old = await game.addPlayer();
  await old.page.addInitScript(() => {
    // Removed before the page's scripts run, so they find a browser without these functions.
    for (const name of ['toSorted', 'toReversed', 'toSpliced', 'with', 'findLast', 'findLastIndex']) Reflect.deleteProperty(Array.prototype, name);
    for (const [owner, name] of [[Object, 'hasOwn'], [URL, 'canParse'], [globalThis, 'structuredClone']] as const) Reflect.deleteProperty(owner, name);
  });
  let tries = 0;
  // The first request for the replacements fails, and the page has to ask again.
  await old.page.route('**/older-browsers-*', (route) => (tries++ ? route.continue() : route.abort()));
  await old.open();
  await old.page.waitForFunction("globalThis.probe?.scene() === 'LoginScene'");
  await old.enter('old', '阿岩');
  // The aborted request itself is logged as ERR_FAILED, which is expected here.
  expect(old.errors.filter((error) => !error.includes('ERR_FAILED'))).toEqual([]);
});

test('a page whose code files were replaced by a new version reloads into that version', async () => {
  let visits = 0;
  // The second request compares the page with the one on the server. That one is new, so the page is reloaded.
  await game.page.route(({ pathname }) => pathname === '/', (route) => (++visits === 2 ? route.fulfill({ body: 'new' }) : route.continue()));
  // The game's code is missing until the third visit. Visit 1 loads the page, 2 is the comparison
  // and 3 is the reload, which gets the code.
  await game.page.route('**/assets/game-*', (route) => (visits < 3 ? route.fulfill({ status: 404 }) : route.continue()));
  await game.open();
  // Exactly three: a page that went on reloading could pass this number before the login appears.
  await expect.poll(() => visits).toBe(3);
  await game.page.unrouteAll();
  await game.page.waitForFunction("globalThis.probe?.scene() === 'LoginScene'");
});

test('a page whose game code failed to load reloads itself', async () => {
  let visits = 0;
  // Counts navigations alone. When the page fetches its own address for a comparison, visits stays
  // the same.
  await game.page.route(({ pathname }) => pathname === '/', (route) => (route.request().isNavigationRequest() && visits++, route.continue()));
  // On the first visit the code fails to load as a script, but a fetch of the same file succeeds.
  // The page can thus find that the file exists and still has to reload.
  await game.page.route('**/assets/game-*', (route) => (visits < 2 && route.request().resourceType() !== 'fetch' ? route.abort() : route.continue()));
  await game.open();
  await expect.poll(() => visits).toBe(2);
  await game.page.unrouteAll();
  await game.page.waitForFunction("globalThis.probe?.scene() === 'LoginScene'");
});

test('after the server switches to the review edition, the next start shows that edition', async () => {
  expect(await game.probe('table', 'ClientTip')).toBe('res/config_data/ClientTip.json');
  game.server.world.state.review = true;
  await game.page.evaluate('probe.restart()');
  await game.page.waitForFunction("probe.scene() === 'LoginScene' && probe.table('ClientTip').includes('copy_right')");
  // Later tests use the same server, so the flag is taken back.
  game.server.world.state.review = false;
});

test('in the review edition players buy and own stones instead of balls', async () => {
  // A game with its own server, where the flag is set before the page opens. The shared server
  // isn't touched.
  const reviewer = await Game.start();
  reviewer.server.world.state.review = true;
  await reviewer.open();
  await reviewer.enter('reviewer', '阿岩', ['btn_tocatch', 'CatchScene']);
  await reviewer.waitFor('买石头');
  await reviewer.goTo('btn_tobag', 'BagScene');
  await reviewer.tap('list_tabs/tab_1');
  await reviewer.waitFor('精灵石');
  expect(reviewer.errors).toEqual([]);
  await reviewer.close();
});

test('returning to the login several times leaves no objects, timers or listeners behind', async () => {
  // Restarts the page and counts once it has settled: the login is shown, no tweens run and the
  // preloading is done. Counting earlier would give numbers that vary with timing.
  const counts = async () => {
    await game.page.evaluate('probe.restart()');
    await game.page.waitForFunction("probe.scene() === 'LoginScene' && probe.counts().tweens === 0");
    await game.waitForPreload();
    return game.probe('counts');
  };
  // The baseline is taken after a restart, so whatever the first start creates once doesn't count
  // as left behind. Two more restarts must then end with the same numbers.
  const first = await counts();
  await counts();
  expect(await counts()).toEqual(first);
});
