/*
 * Checks which kind of ball is selected when a room begins, and that the master ball window sends
 * a request only for a pet that is still in the room. Both tests work on the shared `data()` with
 * sample configuration.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { CatchRoomPetInfo, Item } from '@proto';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { playServer } from '@/net/fixture.ts';
import { parts } from '@/platform/ui/index.ts';
import { place, sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, showUI } from '@/ui/index.ts';
import { init } from '@/ui/init.ts';
import { BallChoice } from '../hud/balls.ts';
import { UI_捕捉_大师球选择精灵界面 } from './master-choice.ts';

const [PLAIN, SUPER, ULTRA, MASTER] = [201001, 201002, 201003, 201004];

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'catch', 'petsprites');
  init();
});
beforeEach(() => closeAllUI(true));

test.each([
  ['the first kind that the player still has', { [PLAIN]: 0, [SUPER]: 3, [ULTRA]: 5 }, SUPER],
  ['plain ones, although only master balls are left', { [MASTER]: 2 }, PLAIN],
])('a room begins with %s', (_, held, ball) => {
  // Kinds that a case doesn't name get a count of 0, so each case states the amounts of all four
  // kinds.
  for (const id of [PLAIN, SUPER, ULTRA, MASTER]) data().bagData.insertItem(Item.create({ Id: id, Guid: String(id), Count: (held as Record<number, number>)[id] ?? 0 }));
  const hud = parts(place('捕捉/捕捉_房间界面'), '捕捉/捕捉_房间界面');
  new BallChoice(() => hud, () => {}).begin();
  expect(CatchRoomMgr.getInstance().selectedBallInfo).toBe(ball);
});

test('a creature that leaves the room is no choice for the master ball any more', () => {
  const { petMap } = data().roomData, sent: number[] = [];
  playServer(({ PetIndex }) => sent.push(PetIndex));
  // The window reads only `info` of an entry, so a bare object with a cast is enough.
  for (const PetIndex of [11, 12]) petMap.set(PetIndex, { info: CatchRoomPetInfo.create({ PetIndex, PetId: 101001 }), destroy() {} } as never);
  const { list, btn } = showUI(UI_捕捉_大师球选择精灵界面).ui;
  list.children[0]!.click();
  petMap.delete(11);
  // Deleting from the map doesn't redraw the list. The event makes the window run `showPets`,
  // which drops the choice of 11.
  ListenerMgr.inst.event(GameEventType.CatchRoom_UpdatePet);
  btn.click();
  expect(sent).toEqual([]);
  // Pet 12 has moved up to row 0.
  list.children[0]!.click();
  btn.click();
  expect(sent).toEqual([12]);
});
