/*
 * Covers the catch room HUD: the ball selected at the start, the master ball window, the cooldown
 * of skills, and what becomes of the radar's legendary pet. The tests share `data()`, so each sets
 * up the room state it needs, mostly through `roomData.init`. Requests are answered by
 * `mockServer`, and time is moved on with `runFrame` and `passTime` instead of waiting.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { CatchRoomPetInfo, Item, MapPetCatchStatus, S2C_EnterCatchRoom, S2C_LegendPet } from '@proto';
import { CatchRoomMgr } from '@/catch/room/manager.ts';
import { CatchPlayerStatus, CatchRoomType, data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { mockServer } from '@/net/fixture.ts';
import { passTime, runFrame } from '@/platform/stage/frame.ts';
import { parts } from '@/platform/ui/index.ts';
import { place, sampleWorld } from '@/ui/fixture.ts';
import { closeAllUI, showUI } from '@/ui/index.ts';
import { init as initUi } from '@/ui/init.ts';
import { BallChoice } from './balls.ts';
import { SkillBar } from './skills.ts';
import { UI_捕捉_房间界面 } from './window.ts';
import { UI_捕捉_大师球选择精灵界面 } from '../balls/master-choice.ts';
import { init } from '../init.ts';

const [PLAIN, SUPER, ULTRA, MASTER] = [201001, 201002, 201003, 201004];

beforeAll(async () => {
  await sampleWorld('comm', 'item', 'catch', 'petsprites');
  for (const begin of [initUi, init]) begin();
});
beforeEach(() => closeAllUI(true));

test.each([
  ['the first kind that the player still has', { [PLAIN]: 0, [SUPER]: 3, [ULTRA]: 5 }, SUPER],
  ['plain ones, although only master balls are left', { [MASTER]: 2 }, PLAIN],
])('the balls selected when a catch room opens are %s', (_, held, ball) => {
  for (const id of [PLAIN, SUPER, ULTRA, MASTER]) data().bagData.insertItem(Item.create({ Id: id, Guid: String(id), Count: (held as Record<number, number>)[id] ?? 0 }));
  const hud = parts(place('捕捉/捕捉_房间界面'), '捕捉/捕捉_房间界面');
  // In the second case only 201004 has a count above 0. It is skipped as the master ball, so the
  // choice falls back to 201001.
  new BallChoice(() => hud, () => {}).selectOwnedBall();
  expect(CatchRoomMgr.getInstance().selectedBallInfo).toBe(ball);
});

test("a pet that has left the room can't be chosen for the master ball; a caught one is recorded even if the window closes before the answer", () => {
  const { roomData, roomData: { petMap } } = data(), sent: number[] = [], record = MapPetCatchStatus.create({ MapId: 1, PetId: 101001 });
  mockServer(({ PetIndex }, answer) => {
    sent.push(PetIndex);
    // Closing the windows before answering means that only the `keep` handler of the request can
    // still record the catch.
    closeAllUI(true);
    answer({ PetIndex, PetId: 101001 });
  });
  roomData.init(S2C_EnterCatchRoom.create({ MapId: 1 }), 0);
  // The record has the same map and species as the room and the answer, so the catch must show up
  // in this very object.
  data().initAllMapPetCahtchStatus([record]);
  const add = (PetIndex: number, PetId = 101001) => petMap.set(PetIndex, { info: CatchRoomPetInfo.create({ PetIndex, PetId }), destroy() {} } as never);
  for (const index of [11, 12]) add(index);
  const { list, btn } = showUI(UI_捕捉_大师球选择精灵界面).ui;
  // A new pet may get the index of the one that has left.
  for (const leave of [() => add(11, 101002), () => petMap.delete(11)]) {
    // In the first round row 0 is pet 11 of species 101001, which is then replaced by 101002 under
    // the same index. In the second round the new pet 11 is chosen and then deleted. Both times
    // the choice is dropped, so `btn` sends nothing.
    list.children[0]!.click();
    leave();
    ListenerMgr.inst.event(GameEventType.CatchRoom_UpdatePet);
    btn.click();
  }
  expect(sent).toEqual([]);
  // Only pet 12 is left, so it is in row 0.
  list.children[0]!.click();
  btn.click();
  expect([sent, record.BallId]).toEqual([[12], MASTER]);
});

test('a catch skill cools down only after the server has accepted it, also while the page is hidden', () => {
  const hud = parts(place('捕捉/捕捉_房间界面'), '捕捉/捕捉_房间界面'), { effectLayer } = parts(place('通用/通用_默认捕捉房间界面'), '通用/通用_默认捕捉房间界面');
  data().roomData.init(S2C_EnterCatchRoom.create(), 0);
  const bar = new SkillBar({}, () => hud, effectLayer);
  // The server refuses the first use with -45 and accepts the second with 1.
  const [skill] = parts(hud.com_skillList).list.children, codes = [-45, 1];
  mockServer((_, answer) => answer({ Code: codes.shift() }));
  // Uses the skill and tells whether it can still be touched afterwards, which means that no
  // cooldown has begun.
  const canUse = () => {
    skill!.click();
    return skill!.touchable;
  };
  // Some servers list only the skills that were used: a reconnect mustn't let the others cool down.
  data().roomData.init(S2C_EnterCatchRoom.create({ NowTime: GameTimeMgr.getInstance().ServerTime }), 0, true);
  bar.refresh();
  // The calls run in order, so the refused use leaves the skill free and the accepted one blocks
  // it.
  expect([canUse(), canUse()]).toEqual([true, false]);
  // The page was hidden for the whole cooldown.
  runFrame(30_000);
  expect(skill!.touchable).toBe(true);
  // After a reconnect the server knows of a use whose answer was lost with the connection.
  data().roomData.init(S2C_EnterCatchRoom.create({ SkillUseTimeList: [{ SkillId: 1101, LastUseTime: GameTimeMgr.getInstance().ServerTime }] }), 0, true);
  bar.refresh();
  // There was no click since the last check, so the block can only come from `LastUseTime`.
  expect(skill!.touchable).toBe(false);
});

/** Opens the HUD of a room with legendary pets. `friend`: the friend whom the player has followed there. */
function enterLegendRoom(friend = ''): void {
  const { roomData } = data();
  roomData.init(S2C_EnterCatchRoom.create({ MapId: 9001, RoomType: CatchRoomType.传说捕捉 }), CatchPlayerStatus.捕捉);
  Object.assign(roomData, { friend, defaultUI: { ui: parts(place('通用/通用_默认捕捉房间界面'), '通用/通用_默认捕捉房间界面') } });
  // Set to true here, so that a later false can only come from the code under test.
  data().catchSceneData.isGetRadarPet = true;
  showUI(UI_捕捉_房间界面).init();
}

test('a player whose legendary pet has left while the room loaded is led out of the room once', () => {
  // Leaving only closes the windows here, without loading another scene, and the spy counts how
  // often it is requested.
  const { catchSceneData } = data(), goTo = vi.spyOn(SceneMgr.getInstance(), 'GoTo').mockImplementation(() => closeAllUI());
  // A start time of 1 lies far in the past, so the pet's stay is over before the room opens.
  catchSceneData.setRadarPet(S2C_LegendPet.create({ PetId: 101001, PetStartTime: 1 }));
  enterLegendRoom();
  // Three seconds leave room for a repeated check to ask for a second exit, which would fail the
  // test.
  passTime(3000);
  expect(goTo).toHaveBeenCalledOnce();
});

test.each([
  ['is requested again after the player has gone from its room directly to another room', '', false],
  ["stays known after the player has been in a friend's room", '7', true],
])("the radar's legendary pet %s", (_, friend, isKnown) => {
  enterLegendRoom(friend);
  // The next room begins while the HUD of the first is still open. The windows close only
  // afterwards, when the room data already describes the new room.
  data().roomData.init(S2C_EnterCatchRoom.create({ MapId: 9001 }), CatchPlayerStatus.捕捉);
  closeAllUI(true);
  expect(data().catchSceneData.isGetRadarPet).toBe(isKnown);
});
