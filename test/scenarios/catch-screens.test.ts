/*
 * Plays the catch screens in a browser page against a server in the same process, so a test can
 * tap like a player and also read or change the character's state directly. All four tests share
 * one game and one player and run in order. Each begins on the map in CatchScene, where the one
 * before it ended, so a test that stops inside a room would break those after it. Progress is
 * awaited by polling the page or the server, because a tap and its effect are separated by
 * messages.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { visitOf } from '../../server/catch/kinds/excellence.ts';
import { getRooms } from '../../server/catch/rooms.ts';
import { load, newDay } from '../../server/modules/catch/catch-maps.ts';
import { recordCatch } from '../../server/catch/caught-species.ts';
import { amount } from '../../server/character/bag.ts';
import { getRadarLegend } from '../../server/catch/radar.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { GetNormalPetGroupTable } from '@/config/index.ts';
import { CatchRoomType } from '@/data/enums.ts';
import { Game } from '../play.ts';

const PLAYER_NAME = '阿草', FIRST_LAND_ID = 9001, SECOND_LAND_ID = 9002, CRYSTAL_ID = 2, BATTERY_ID = 25, MASTER_BALL_ID = 201004;
let game: Game;
beforeAll(async () => {
  game = await Game.start();
  await game.open();
  await game.enter('catcher', PLAYER_NAME, ['btn_tocatch', 'CatchScene']);
});
afterAll(() => game.close());

const getCharacter = () => [...game.server.world.online.values()].find((one) => one.player.Name === PLAYER_NAME)!;

/** Throws balls at the nearest creature until one is caught. */
async function catchOne(): Promise<void> {
  // The window of a successful catch is the signal, not the number of pets, because that window is
  // what the next tap would hit.
  const isCaught = async () => (await game.probe('windows')).includes('UI_捕捉_结算_捕捉成功');
  await expect.poll(async () => {
    const at = await game.probe('nearestPet');
    // The position was fetched by an earlier call, and the window may have opened since. Asking
    // again before the tap keeps a late throw from landing on it.
    if (at && !(await isCaught())) await game.tapAt(at);
    return isCaught();
  }, { timeout: 90_000, interval: 800 }).toBe(true);
}

/** Leaves the room. Each creature that was caught is shown in a window first, and there may be several. */
async function leaveRoom(): Promise<void> {
  await expect.poll(async () => {
    // The leave button is looked up only when no confirmation is on screen, so every caught
    // creature is acknowledged before the room is left. When neither is there, as during a change
    // of scene, the round clicks nothing.
    const at = (await game.probe('find', '太好了')) ?? (await game.probe('find', 'btn_leave'));
    if (at) await game.page.mouse.click(at.x, at.y);
    return game.probe('scene');
  }, { interval: 500 }).toBe('CatchScene');
  await game.waitForScene('CatchScene');
}

test('a new player catches a first pet after three taps and some throws, and sees it in the collection', async () => {
  const pets = getCharacter().state.pets.length;
  await game.tap('com_locationInfo/btn_tocatch');
  await game.waitForScene('CatchRoomScene');
  await game.tap('去捉吧');
  await catchOne();
  await game.picture('caught');
  expect(getCharacter().state.pets.length).toBeGreaterThan(pets);
  await leaveRoom();
  // This reads the page's own list rather than the server's, so it also proves that the news of
  // the catch reached the client.
  expect(await game.page.evaluate('probe.state().allMapPetCatchStatusList.filter((pet) => pet.BallId > 0).length')).toBeGreaterThan(0);
  await game.picture('map');
});

test('a player who has caught all pets of a land can claim its reward', async () => {
  // The balance is taken before the claim, so the check below holds whatever the player already
  // owns.
  const held = amount(getCharacter(), CRYSTAL_ID), species = GetNormalPetGroupTable().Get_group(1)!;
  // The catches are written straight into the server's records instead of being played. The page
  // has to show the full count, such as 12/12 for twelve species, before the reward is tapped.
  for (const { Monsterid } of species) recordCatch(getCharacter(), FIRST_LAND_ID, Monsterid, 201001);
  load(getCharacter());
  await game.page.waitForFunction(`probe.texts().includes('已捕捉 ${species.length}/${species.length}')`);
  await game.tap('btn_reward');
  await expect.poll(() => amount(getCharacter(), CRYSTAL_ID)).toBe(held + 100);
  await game.dismiss('UI_通用_滚动获得物品/confirm');
});

test('a legend found by radar waits in a room of its own with a time limit, and a master ball catches it', async () => {
  game.runCommand(PLAYER_NAME, 'resetStage', 900302);
  for (const item of [BATTERY_ID, MASTER_BALL_ID]) game.runCommand(PLAYER_NAME, 'give', item, 20);
  await game.tap('晨雾林道');
  await game.tap('btn_radar');
  await game.tapUntil('btn_tosearch', 'UI_捕捉_探测弹框/btn_tocatch');
  await game.tapUntil('UI_捕捉_探测弹框/btn_tocatch', 'txt_time');
  await game.picture('legend');
  await game.tap('btn_changeBall');
  await game.tap(`${MASTER_BALL_ID}`);
  // Which legend the radar found is known only at run time, so its id is read from the server and
  // then gives both the name to tap and the pet to expect.
  const legend = getRadarLegend(getCharacter());
  await game.tap(getItemNameById(legend)!);
  await game.tap('捕捉');
  await game.tap('太好了');
  expect(getCharacter().state.pets.some((pet) => pet.ConfigId === legend)).toBe(true);
  await game.tap('btn_leave');
  await game.waitForScene('CatchScene');
  // The radar can search again.
  await expect.poll(() => game.page.evaluate('probe.state().catchSceneData.getRadarSecondsLeft()')).toBe(0);
});

test('if the room of the rare pets is full, the player can catch ordinary pets instead', async () => {
  // Setting the head count by hand fills the room without ten other players. It has to happen
  // before the tap, which then brings up the question instead of the room.
  visitOf(game.server.world, SECOND_LAND_ID)!.CurPlayerCount = 10;
  newDay(getCharacter());
  await game.tapUntil('com_locationInfo/btn_tocatch', '人员已满，是否进入普通捕捉');
  await game.tap('确定');
  await game.waitForScene('CatchRoomScene');
  expect(getRooms(game.server.world).findSeat(getCharacter())!.room.type).toBe(CatchRoomType.普通捕捉);
  // The errors are gathered over the whole game, so this check in the last test covers the earlier
  // ones too.
  expect(game.errors).toEqual([]);
});
