/*
 * Runs the garden and the treasure hunt in one page with one player, whose stage, seeds, gold and
 * crystals are granted by commands at the start. Taps go through the page, while the outcome is
 * read from the page's data, from the server's character, or from both. The tests share that
 * player and run in order, so beds, rewards and windows left by one are there in the next. Waits
 * are polls, because the page learns of a change later than the server makes it.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { TreasureHunt } from '@proto';
import { Game } from '../play.ts';

const PLAYER_NAME = '小满';
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('gardener', PLAYER_NAME);
  // Item 207001 is the seed that the first test sows in bed 0.
  for (const [command, ...values] of [['resetStage', 900310], ['give', 207001, 3], ['give', 1, 50_000], ['give', 32, 3], ['give', 2, 500]] as const) game.runCommand(PLAYER_NAME, command, ...values);
});
afterAll(() => game.close());

type Garden = { grounds: { SeedId: number }[]; waterings: number };
/**
 * Looked up by name on each call, so the result is the character that is online at that moment.
 * While the player is offline it is undefined, and reading a field of it throws.
 */
const getCharacter = () => [...game.server.world.online.values()].find((one) => one.player.Name === PLAYER_NAME)!;
/**
 * Until the garden has loaded there is no data. The empty list lets the polls see zero beds
 * instead of failing on null.
 */
const getShownBeds = () => game.page.evaluate<{ SeedId: number; WateringShortenTime: number }[]>('probe.state().farmData.data?.GroundList ?? []');
/** Taps a bed by its number. Beds stand in rows of three. */
async function tapBed(index: number): Promise<void> {
  await game.waitFor('list_soil');
  const { x, y } = (await game.probe('findStill', 'list_soil'))!;
  // The offsets count from the point found for the list, with beds 198 apart across and 212 down.
  // Bed 0 is tapped at -198, -182, bed 2 at +198, -182 and bed 4 at 0, +30.
  await game.page.mouse.click(x + ((index % 3) - 1) * 198, y + (Math.floor(index / 3) - 1) * 212 + 30);
}

test('a garden bed can be unlocked, sown, watered and harvested, even if the connection breaks', async () => {
  await game.probe('open', 'UI_种植园_主界面');
  await expect.poll(async () => (await getShownBeds()).length).toBe(2);
  await game.picture('garden');
  await tapBed(2);
  await game.tap('btn_yes');
  await expect.poll(async () => (await getShownBeds()).length).toBe(3);

  await tapBed(0);
  // The condition holds from the start, so nothing in particular has to appear after the tap. The
  // next poll shows whether the seed was sown.
  await game.tapUntil('UI_背包_物体列表弹窗/btn_confirm', () => true);
  await expect.poll(async () => (await getShownBeds())[0]!.SeedId).toBe(207001);
  await tapBed(0);
  await game.waitFor('com_watering/stop');
  await game.picture('needle');
  await game.tap('stop');
  await expect.poll(async () => (await getShownBeds())[0]!.WateringShortenTime).toBeGreaterThan(0);
  await game.picture('watered');

  game.runCommand(PLAYER_NAME, 'ripen');
  await game.waitFor('一键收获');
  await game.picture('ripe');
  await tapBed(0);
  game.runCommand(PLAYER_NAME, 'drop');
  // Whether or not the harvest was lost with the connection, the page must show the same beds as the server.
  const own = () => getCharacter().state.parts.garden as Garden;
  // Both lists are read anew on each try, since the server's beds can change as well while the
  // page reconnects. An expected value passed to toEqual would be fixed at the first reading.
  await expect.poll(async () => JSON.stringify((await getShownBeds()).map(({ SeedId }) => SeedId)) === JSON.stringify(own().grounds.map(({ SeedId }) => SeedId))).toBe(true);
  expect(game.errors).toEqual([]);
});

test("all beds of a friend's garden are watered at once, and the diary lists visits to the player's own", async () => {
  // Friends whose Status contains 2 are handed to the window, which offers watering for them. The
  // stealing test below picks those with 1.
  await game.page.evaluate("probe.state().farmData.getFriendsData(() => probe.open('UI_种植园_好友种植园详情', probe.state().farmData.friendsGrounds.filter(({ Status }) => Status.includes(2)), 0))");
  await game.tapUntil('btn_oneclickWatering', 'stop');
  // The window with the harvest's rewards may open in between.
  await game.tapUntil('stop', () => (getCharacter().state.parts.garden as Garden).waterings > 0);
  game.runCommand(PLAYER_NAME, 'visit');
  await game.probe('open', 'UI_种植园_种植记录');
  await game.waitFor('给植物浇了水');
  await game.picture('diary');
});

test("tapping fast enough steals fruit from a friend's garden", async () => {
  const steals = () => game.page.evaluate<number>('probe.state().farmData.data?.StealFriendTimes ?? 0');
  // Adds up the fruit over the ids 205010 to 205023, both included. The amount before the theft is
  // taken here, ahead of the first tap.
  const fruit = () => getCharacter().state.items.reduce((sum, { Id, Count }) => (Id >= 205010 && Id <= 205023 ? sum + Count : sum), 0), before = fruit();
  await game.page.evaluate("probe.state().farmData.getFriendsData(() => probe.open('UI_种植园_好友种植园详情', probe.state().farmData.friendsGrounds.filter(({ Status }) => Status.includes(1)), 0))");
  await game.tapUntil('btn_oneclickFruit', 'btn_steal');
  const { x, y } = await game.waitFor('btn_steal');
  // Clicks the same point as fast as the page accepts it, until the page counts a theft or 15
  // seconds have passed. Running out of time doesn't fail here but at the check of the fruit
  // below.
  for (const until = Date.now() + 15_000; !(await steals()) && Date.now() < until; ) await game.page.mouse.click(x, y);
  await expect.poll(fruit).toBeGreaterThan(before);
});

test('a treasure hunt gets its team with one tap, is finished early for crystals and can be claimed', async () => {
  // Writes into the saved hunt itself and replaces its tasks by a single one, whose TreasureGuid 1
  // agrees with last.
  Object.assign(getCharacter().getSaved('hunt', () => ({})), { tasks: [TreasureHunt.create({ TreasureGuid: 1, TreasureCfgId: 1, Reward: { ItemId: 1, ItemNum: 3000 } })], last: 1 });
  // Drops the page's task list, which was loaded before that task existed.
  await game.page.evaluate('void (probe.state().searchData.taskData = null)');
  await game.probe('open', 'UI_寻宝队_主界面');
  await game.tapUntil('btn_task', 'btn_oneclick');
  await game.tap('btn_oneclick');
  await game.tapUntil('btn_go', 'btn_speedUp');
  await game.tapUntil('btn_speedUp', '领取');
  // The reward counts as claimed when the server's list has no task left.
  await game.tapUntil('btn_task', () => !(getCharacter().state.parts.hunt as { tasks: unknown[] }).tasks.length);
  expect(game.errors).toEqual([]);
});
