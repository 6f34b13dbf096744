/*
 * Opens a real `CatchRoomScene` on loaded map files and drives it from outside, with server
 * messages, pointer events and passed time. Before each test the room data is filled and `OnInit`
 * runs, so a test begins in the phase in which the room still loads. `OnEnter` then opens the
 * room, and `Leave` has to end each test, because all of them share `data()`, the stage and the
 * timers.
 */
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { CatchPetState, CatchPlayerStatus, data } from '@/data/index.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { LoadGruopInfo } from '@/framework/resources/load-group.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { mockServer } from '@/net/fixture.ts';
import { NetId } from '@/net/net-regist.ts';
import { passTime } from '@/platform/stage/frame.ts';
import { loader } from '@/platform/load/loader.ts';
import { getNodeCount, stageToGround, worldToStage } from '@/platform/scene3d/index.ts';
import { stage } from '@/platform/stage/stage.ts';
import { parts } from '@/platform/ui/index.ts';
import { bindSharedComponents } from '@/ui/windows/bindings.ts';
import { receive, sampleWorld } from '@/ui/fixture.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import {
  CatchRandomEvent, CatchRoomPetInfo, CatchRoomPlayerInfo, MapPetCatchStatus, type MessageName, PetTrack, PlayerMapImage, S2C_BallUpLevel, S2C_CatchedPet, S2C_CatchPet,
  S2C_EnterCatchRoom, S2C_KickCatchRoom, S2C_SyncCatchRoomPlayerInfo, S2C_SyncUpdatePet, Vertex3,
} from '@proto';
import { addRoomFiles } from './files.ts';
import { init } from './init.ts';
import { CatchRoomMgr } from './manager.ts';
import { CatchRoomScene } from './scene.ts';
import { HIT_GIFT_BOX } from './throws/throws.ts';

/** The shiny form of pet 101005. */
const SHINY = 107005;
const MAP = 9001;
/**
 * Delivers a server message without a connection, by raising the event to which the listeners of
 * that message id react.
 */
const push = (name: MessageName, message: object) => ListenerMgr.inst.event(`NetIn:${NetId[name]}`, message);
/**
 * Sixty equal points at one second each: the pet stands still, and its path lasts longer than a
 * test.
 */
const Track = Array.from({ length: 60 }, () => Vertex3.create({ X: 12, Z: 12 }));
const pet = (PetIndex: number) => CatchRoomPetInfo.create({ PetIndex, PetId: 101005, StartMoveTime: Date.now() - 5000, MoveInterval: 1000, TrackList: [PetTrack.create({ Track })] });
/**
 * X is in tenths of a unit, so every player starts at 10.5, on the same spot.
 */
const player = (PlayerId: string) => CatchRoomPlayerInfo.create({ PlayerId, PlayerName: PlayerId, Track: Vertex3.create({ X: 105 }), MapImage: PlayerMapImage.create({ HeadImage: 11001, BodyImage: 12001, FootImage: 13001 }) });

let scene: CatchRoomScene;
const tip = vi.fn(), rewards = vi.fn(), showErrorCode = vi.fn();
beforeAll(async () => {
  await sampleWorld('comm', 'ball', 'item');
  bindSharedComponents();
  init();
  UIMgr.add({ showListTip: tip, showRewardItemsPopup: rewards, showErrorCode });
  const files = new LoadGruopInfo();
  addRoomFiles(files, MAP);
  // `OnEnter` takes the scene and its tile data from the loader without waiting. The tests call it
  // directly, so these files must be there before the first one.
  await loader.load([{ url: UrlConst.Character_Texture, type: 'image' }, { url: UrlConst.Character_Meta, type: 'json' }, { url: UrlConst.getCatchSceneDataUrl(MAP), type: 'json' }]);
  await loader.create3d([...files.addedUrls].filter((url) => /\.l[sh]$/.test(url)));
  vi.spyOn(console, 'log').mockReturnValue();
});
beforeEach(() => {
  vi.clearAllMocks();
  vi.spyOn(data().playerData, 'id', 'get').mockReturnValue('me');
  // `EventEndTime` is in seconds, unlike `NowTime` below. The event is still running, so the room
  // contains one treasure box.
  const EventList = [CatchRandomEvent.create({ TableId: 4, EventEndTime: Date.now() / 1000 + 60, Track: Vertex3.create({ X: 20, Z: 20 }) })];
  // This has to come before `OnInit`, which reads the map id from the room data.
  data().roomData.init(S2C_EnterCatchRoom.create({ MapId: MAP, NowTime: Date.now(), EventList, Catcher: [player('me'), player('other')], PetList: [pet(1), pet(2)] }), 0);
  scene = new CatchRoomScene();
  scene.OnInit();
});

/**
 * Pets become ready some time after `OnEnter`. Each attempt lets 50 ms of game time pass and then
 * checks all of them again.
 */
const waitForPets = () => vi.waitFor(() => {
  passTime(50);
  expect([...data().roomData.petMap.values()].every((p) => p.isInit)).toBe(true);
});

test('changes that arrive while a catch room loads are applied once when it opens', async () => {
  // `OnEnter` hasn't run yet, so these messages are kept in `beforeReady` and replayed in this
  // order once the room is open.
  push('S2C_SyncUpdatePet', S2C_SyncUpdatePet.create({ PetList: [pet(2), pet(3)] }));
  push('S2C_CatchedPet', S2C_CatchedPet.create({ CatchPetPlayerId: 'other', PetIndex: 1 }));
  push('S2C_BallUpLevel', S2C_BallUpLevel.create({ UpInfo: { BallId: 201002, UpLevel: 1 } }));
  scene.OnEnter();
  await waitForPets();
  expect(data().roomData.me!.BallUpList).toMatchObject([{ BallId: 201002, UpLevel: 1 }]);
  // Pet 2 was known, pet 3 is new, and pet 1 was caught by the other player.
  expect([[...data().roomData.petMap.keys()], data().roomData.catchBoxs.length]).toEqual([[2, 3], 1]);
  scene.Leave();
});

test('a catch reported twice counts once, and a box opened by a player who has left disappears', async () => {
  data().allMapPetCatchStatusList = [MapPetCatchStatus.create({ MapId: MAP, PetId: 101005 })];
  scene.OnEnter();
  await waitForPets();
  // Held in a variable because the pet is gone from `petMap` by the end of the test.
  const caught = data().roomData.petMap.get(1)!;
  // The hit is reported first, so that the answer with the same ball index finds its throw.
  scene.outcomes.reportHit({ BallId: 201002, BallIndex: 77, PetIndex: 1, PetId: SHINY });
  const answer = S2C_CatchPet.create({ Code: 1, PetIndex: 1, PetId: SHINY, BallIndex: 77, IsSucc: 1 });
  push('S2C_CatchPet', answer);
  push('S2C_CatchPet', answer);
  // The list names the pet 101005 but the shiny form was caught: the catch is entered there all
  // the same.
  expect([caught.state, data().allMapPetCatchStatusList[0]!.BallId]).toEqual([CatchPetState.onCatch, 201002]);
  passTime(3000);
  expect([data().roomData.petMap.has(1), rewards.mock.calls.length]).toEqual([false, 1]);
  // No player in the room has this id, so there is no figure that could open the box. It must
  // disappear nevertheless.
  push('S2C_CatchedPet', S2C_CatchedPet.create({ CatchPetPlayerId: 'gone', PetIndex: HIT_GIFT_BOX, EventTableId: 4 }));
  expect(data().roomData.catchBoxs).toEqual([]);
  scene.Leave();
});

test('a pet is recorded as caught even if the player leaves the room before the answer', () => {
  data().allMapPetCatchStatusList = [MapPetCatchStatus.create({ MapId: MAP, PetId: 101005 })];
  scene.OnEnter();
  scene.outcomes.reportHit({ BallId: 201002, BallIndex: 78, PetIndex: 1, PetId: SHINY });
  // Leaving resets the room data, so the record must not depend on the room still being open when
  // the answer comes.
  scene.Leave();
  push('S2C_CatchPet', S2C_CatchPet.create({ Code: 1, PetIndex: 1, PetId: SHINY, BallIndex: 78, IsSucc: 1 }));
  expect(data().allMapPetCatchStatusList[0]!.BallId).toBe(201002);
});

test('the player sees why the server refuses a hit, even if the answer holds only the error code', () => {
  scene.OnEnter();
  // Without a ball or pet index the answer can't be matched to a throw, yet its code has to reach
  // the player.
  push('S2C_CatchPet', S2C_CatchPet.create({ Code: 1000 }));
  expect(showErrorCode).toHaveBeenCalledWith(1000);
  scene.Leave();
});

test('the player leaves the catch room when the server closes it', () => {
  // The replacement does nothing, so the room stays open and the test has to leave it itself.
  const leave = vi.spyOn(CatchRoomMgr.getInstance(), 'onClickLeaveCatchRoom').mockReturnValue();
  scene.OnEnter();
  push('S2C_KickCatchRoom', S2C_KickCatchRoom.create());
  expect(leave).toHaveBeenCalledOnce();
  scene.Leave();
});

test("a watcher's swipe moves the camera even if it ends before the next frame", async () => {
  scene.OnEnter();
  const view = data().roomData.camera!, eye = view.getCamera();
  view.freeControl();
  view.moveTo(12);
  // The point of the ground under the finger. After a swipe of 100 to the left, the same point
  // must lie under x = 220.
  const held = stageToGround(eye, 320, 500)!.x;
  // No time passes between the three events, so the whole swipe happens within one frame.
  for (const [kind, x] of [['down', 320], ['move', 220], ['up', 220]] as const) stage.input.handlePointer(kind, x, 500);
  expect(stageToGround(eye, 220, 500)!.x).toBeCloseTo(held);
  scene.Leave();
});

test('a tap on a small phone throws the ball even if the finger moves a little', () => {
  scene.OnEnter();
  const thrown = (data().roomData.throwBallCallBack = vi.fn());
  stage.scale = 360 / 640;
  for (const [kind, x] of [['move', 320], ['down', 320], ['move', 330], ['up', 330]] as const) stage.input.handlePointer(kind, x, 400);
  // Set back before the check, so that a failure doesn't carry the scale into the following tests.
  stage.scale = 1;
  expect(thrown).toHaveBeenCalledOnce();
  scene.Leave();
});

test('a ball thrown at the middle of a treasure box hits it', () => {
  const hits: number[] = [];
  // A hit is only noted and gets no answer; other requests are answered as usual.
  mockServer(({ PetIndex }, answer, name) => (name === 'C2S_CatchPet' ? hits.push(PetIndex) : answer()));
  scene.OnEnter();
  const eye = data().roomData.camera!.getCamera(), picture = [...data().roomData.scene!.all()].findLast(({ name }) => name === 'box')!;
  const { x, y } = worldToStage(eye, picture.position);
  // A throw aims at a point of the ground. The middle of the box is above it, so the aim is the
  // ground point that the camera sees behind that middle.
  CatchRoomMgr.getInstance().throwBallByTarget(stageToGround(eye, x, y)!);
  passTime(2500);
  expect(hits).toEqual([HIT_GIFT_BOX]);
  scene.Leave();
});

test("the names of players who stand on the same spot don't overlap", async () => {
  scene.OnEnter();
  push('S2C_SyncCatchRoomPlayerInfo', S2C_SyncCatchRoomPlayerInfo.create({ PlayerInfo: player('third') }));
  // Names are separated while frames are drawn, so some time has to pass before their heights are
  // compared.
  passTime(1000);
  const heights = [...data().roomData.playerMap.values()].map(({ topUI }) => topUI!.com_follower.y).sort((a, b) => a - b);
  expect(heights).toHaveLength(3);
  // The heights are sorted, so comparing neighbours is enough to cover every pair.
  for (const [i, y] of heights.slice(1).entries()) expect(y - heights[i]!).toBeGreaterThan(20);
  scene.Leave();
});

test("the label over the player's own figure shows the level that the player reaches in the room", () => {
  const { playerData: { info: { Player } }, roomData } = data();
  roomData.init(S2C_EnterCatchRoom.create({ MapId: MAP, NowTime: Date.now(), Catcher: [{ ...player('me'), PlayerLevel: 20 }] }), 0);
  // The room's list of catchers keeps level 20 throughout. The label has to follow the player's
  // own data, which changes below.
  Object.assign(Player!, { Id: 'me', Level: 20 });
  scene.OnEnter();
  const { label_lv } = parts(roomData.myPlayer!.topUI!.com_follower, '通用/通用_房间_玩家顶部信息');
  expect(label_lv.text).toBe('20');
  receive(() => (Player!.Level = 21));
  expect(label_lv.text).toBe('21');
  scene.Leave();
});

test('leaving a catch room frees all its scene nodes, even at a logout', async () => {
  scene.OnEnter();
  await waitForPets();
  scene.Leave();
  // Counted after a first visit, so that nodes which stay for later visits aren't taken for a
  // leak.
  const before = getNodeCount();
  for (let i = 0; i < 3; i++) {
    data().roomData.init(S2C_EnterCatchRoom.create({ MapId: MAP, NowTime: Date.now(), Catcher: [player('me'), player('other')], PetList: [pet(1)] }), 0);
    scene.OnInit();
    scene.OnEnter();
    await waitForPets();
    // A logout replaces the room data before the scene is left. The scene must then clean up the
    // room that it has kept since its construction.
    if (i === 2) data().disponse();
    scene.Leave();
    // A second call must have no effect, as `OnLeave` may run several times for one visit.
    scene.Leave();
  }
  expect([getNodeCount(), CatchRoomScene.getInstance()]).toEqual([before, null]);
});

test('after a reconnect, watchers in the list of catchers get no figure', async () => {
  const Catcher = [player('me'), { ...player('watcher'), PlayerStatus: CatchPlayerStatus.围观 }];
  // The answer lacks `other`, who was in the room, and lists a watcher. The first loses the figure
  // and the second gets none, so only `me` remains.
  mockServer((_, answer) => answer({ MapId: MAP, Catcher }));
  scene.OnEnter();
  ListenerMgr.inst.event(ListenerType.Net_Reconnect_Succ);
  expect([...data().roomData.playerMap.keys()]).toEqual(['me']);
  scene.Leave();
});
