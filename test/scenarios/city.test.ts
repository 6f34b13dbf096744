/*
 * Walks a new player through the login, the city and the menu bar, and checks that music, dragging
 * and clean-up behave along the way. The tests share one page and run in order: the first one
 * opens it and logs in, and the rest start from the scene that was left open. The last test
 * compares counts of live objects before and after many changes of scene.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { levelName, opensAt } from '../../content/tables/unlocks.ts';
import { Game } from '../play.ts';

let game: Game;
beforeAll(async () => void (game = await Game.start()));
afterAll(() => game.close());

test('a new player gets from the login to the city; the music changes, and pauses while the page is hidden', async () => {
  const loadedUrls: string[] = [];
  // This has to be installed before the page opens, because the game creates its audio context
  // while loading. The subclass stores each instance in a global, where the test can read its
  // state.
  await game.page.addInitScript('globalThis.AudioContext = class extends AudioContext { speaker = (globalThis.speaker = this); }');
  game.page.on('requestfinished', (request) => loadedUrls.push(request.url()));
  await game.open();
  await game.enter('city', '阿城');
  expect(await game.probe('music')).toContain('bgm_main');
  for (const music of ['bgm_login', 'bgm_main']) await expect.poll(() => loadedUrls.some((url) => url.includes(music))).toBe(true);
  for (const [isAway, state] of [[true, 'suspended'], [false, 'running']] as const) {
    // The property must be configurable because the loop defines it a second time to show the page
    // again. defineProperty returns the document, so the event can be sent from the same
    // expression.
    await game.page.evaluate(`Object.defineProperty(document, 'hidden', { configurable: true, value: ${isAway} }).dispatchEvent(new Event('visibilitychange'))`);
    await game.page.waitForFunction(`speaker.state === '${state}'`);
  }
});

test('a locked building says what unlocks it, an unlocked one opens its window', async () => {
  await game.tapUntil('天空之塔', '需要解锁青芽草原7');
  await game.tapUntil('精灵图鉴', 'UI_图鉴_主界面/return');
  await game.dismiss('UI_图鉴_主界面/return');
});

// The two cases move 1 pixel per step (40 in 40) and 15 pixels per step (60 in 4, to the left).
test.each([['a slow drag in small steps', 40, 40], ['a quick drag in large steps', -60, 4]])('%s moves the city and opens nothing', async (_, way, steps) => {
  const from = await game.waitFor('精灵图鉴');
  const { mouse } = game.page;
  await mouse.move(from.x, from.y);
  await mouse.down();
  await mouse.move(from.x + way, from.y, { steps });
  await mouse.up();
  await game.page.waitForTimeout(300);
  // Multiplying by the sign makes both directions positive: a shift of -55 for a way of -60 counts
  // as 55. The margin leaves room for a drag that begins to move the city a little late.
  expect(((await game.waitFor('精灵图鉴')).x - from.x) * Math.sign(way)).toBeGreaterThan(30);
  expect(await game.probe('windows')).not.toContain('UI_图鉴_主界面');
});

test('the menu bar leads to every scene and back; the gyms are still locked', async () => {
  await game.goTo('btn_tocatch', 'CatchScene');
  await game.waitFor('去捕捉');
  await game.goTo('btn_tofight', 'BattleScene');
  await game.goTo('btn_tobag', 'BagScene');
  await game.tap('btn_togym');
  await game.waitFor(`需要解锁${levelName(opensAt.gym)}`);
  expect(await game.probe('scene')).toBe('BagScene');
  await game.goTo('btn_tomaincity', 'HomeScene');
  await game.waitFor('商店');
  expect(game.errors).toEqual([]);
});

test('twenty visits to the city leave no objects, timers or listeners behind', async () => {
  const visit = async () => {
    await game.goTo('btn_tomaincity', 'HomeScene');
    await game.goTo('btn_tobag', 'BagScene');
  };
  // Responses may be pending, and the sparks of the last tap are still flying.
  const counts = async () => {
    await game.page.waitForTimeout(1500);
    // On a slow machine the loading windows of earlier visits may still be disappearing.
    await game.page.waitForFunction('probe.counts().tweens === 0');
    return game.probe('counts');
  };
  await game.goTo('btn_tobag', 'BagScene');
  // Two visits come before the first count, so that things created once and then kept don't look
  // like growth.
  for (let i = 0; i < 2; i++) await visit();
  const first = await counts();
  for (let i = 0; i < 20; i++) await visit();
  // A leak would grow with each of the twenty visits. Smaller differences come from news that arrived in the meantime.
  const grown = async () => Object.entries(await counts()).filter(([what, count]) => count - first[what as keyof typeof first] >= 10);
  await expect.poll(grown).toEqual([]);
});
