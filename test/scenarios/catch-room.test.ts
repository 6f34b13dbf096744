/*
 * Lets two players with a page each meet in one catch room, and compares what the pages show.
 * `getRoom` reads a page's view of the room, and `getMaxDistance` tells how far two such views
 * differ. The tests follow one story: both arrive, one walks and throws, the other becomes a
 * spectator, and the first loses the connection and finally leaves. Most checks poll, because news
 * reaches the pages at different moments.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { Game } from '../play.ts';

let first: Game;
let second: Game;
beforeAll(async () => void (first = await Game.start()));
afterAll(() => first.close());

const CATCH_TAB = ['btn_tocatch', 'CatchScene'] as [string, string];
async function enterRoom(game: Game): Promise<void> {
  await game.tap('去捕捉');
  await game.waitForScene('CatchRoomScene');
  await game.tap('去捉吧');
}
const getRoom = (game: Game) => game.probe('room');
type Room = Awaited<ReturnType<typeof getRoom>>;

/** Largest distance between the places where the two pages show the same creature. */
function getMaxDistance(a: Room, b: Room): number {
  // Only creatures known to both pages can be compared. If there are none, the result is Infinity,
  // so that a poll for a small distance goes on instead of accepting an empty room. A creature at
  // [2, 3] on one page and [2.3, 3.4] on the other gives 0.5.
  const both = Object.keys(a.pets).filter((index) => index in b.pets);
  return both.length ? Math.max(...both.map((index) => Math.hypot(a.pets[index]![0] - b.pets[index]![0], a.pets[index]![1] - b.pets[index]![1]))) : Infinity;
}

test('two players meet in a room full of creatures, which stand in the same places for both', async () => {
  second = await first.addPlayer();
  const arrive = async (game: Game, account: string, name: string) => {
    await game.open();
    await game.enter(account, name, CATCH_TAB);
    await enterRoom(game);
  };
  await Promise.all([arrive(first, 'one', '小满'), arrive(second, 'two', '阿北')]);
  await expect.poll(async () => Object.keys((await getRoom(first)).players)).toEqual(expect.arrayContaining(['小满', '阿北']));
  // Makes sure that the comparison below has a well-filled room to work with.
  expect(Object.keys((await getRoom(second)).pets).length).toBeGreaterThan(8);
  // Creatures take at least 800 ms per cell, so a quarter of a cell allows 200 ms between the answers of the two pages.
  await expect.poll(async () => getMaxDistance(...(await Promise.all([getRoom(first), getRoom(second)])))).toBeLessThan(0.25);
  await first.picture('room');
});

test('a player in a catch room sees another one walk and throw a ball', async () => {
  // Walks three units towards the side with more space: from 5 to 8, but from 14 to 11.
  const from = (await getRoom(first)).players['小满']![0], to = from < 12 ? from + 3 : from - 3;
  const spot = await first.probe('ground', to, 1.5);
  await first.page.mouse.click(spot.x, spot.y);
  // Read from the other player's page, so the walk must have travelled through the server.
  await expect.poll(async () => Math.abs((await getRoom(second)).players['小满']![0] - to)).toBeLessThan(0.6);
  // No other player stands so close to the fence, so this tap throws a ball.
  const free = await first.probe('ground', to, -3);
  await first.page.mouse.click(free.x, free.y);
  for (const game of [first, second]) await game.page.waitForFunction('probe.room().balls > 0');
});

test("a player who watches a friend catch sees the same room, can look around and isn't in it themselves", async () => {
  const catcher = [...first.server.world.online.values()].find((c) => c.player.Name === '小满')!;
  await second.probe('watch', catcher.id);
  // The player's own figure must vanish first. The room they leave and the one they watch have the
  // same scene name, so the scene check alone could succeed too early.
  await second.page.waitForFunction("!probe.room().players['阿北']");
  await second.waitForScene('CatchRoomScene');
  await expect.poll(async () => getMaxDistance(...(await Promise.all([getRoom(first), getRoom(second)])))).toBeLessThan(0.25);
  // Chooses the direction in which the view has room to move. From 5, the finger goes 200 pixels
  // left and the camera ends near 9.17; from 14, it goes right and the camera ends near 9.83.
  const from = (await getRoom(second)).camera!, way = from < 10 ? -200 : 200, { mouse } = second.page;
  await mouse.move(320, 500);
  await mouse.down();
  // Several small moves make this a drag, as a finger would do it.
  await mouse.move(320 + way, 500, { steps: 5 });
  await mouse.up();
  // The ground follows the finger: 48 pixels are one unit.
  await expect.poll(async () => Math.abs((await getRoom(second)).camera! - from + way / 48)).toBeLessThan(0.3);
  expect((await getRoom(first)).players).not.toHaveProperty('阿北');
});

test('after a lost connection the player is in the same catch room, with creatures in the same places', async () => {
  // The phone loses its connection, as in a tunnel.
  await first.page.context().setOffline(true);
  // Ends the connection from the server's side while the page is offline, so that the game can't
  // reconnect at once.
  first.runCommand('小满', 'drop');
  await first.waitFor('UI_等待菊花');
  await first.page.waitForTimeout(1500);
  await first.page.context().setOffline(false);
  // The other page, which is still watching, has to show the returned player.
  await expect.poll(async () => Object.keys((await getRoom(second)).players)).toContain('小满');
  await expect.poll(async () => getMaxDistance(...(await Promise.all([getRoom(first), getRoom(second)])))).toBeLessThan(0.25);
  expect(await first.probe('scene')).toBe('CatchRoomScene');
  await first.tap('btn_leave');
  await first.waitForScene('CatchScene');
  await expect.poll(async () => Object.keys((await getRoom(second)).players)).not.toContain('小满');
  // Requests that failed while the network was off are expected; other errors on either page still
  // fail the test.
  const faults = [first, second].flatMap(({ errors }) => errors).filter((error) => !error.includes('ERR_INTERNET_DISCONNECTED'));
  expect(faults).toEqual([]);
});
