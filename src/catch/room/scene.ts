import { CatchPlayerStatus, CatchRoomType, data } from '@/data/index.ts';
import { type CatchSceneTiles, Tilemap } from '@/data/catch/tilemap.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { Definition } from '@/framework/constants.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { current } from '@/framework/host/bridge.ts';
import { QuickPage } from '@/framework/scenes/quick-page.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { NetId } from '@/net/net-regist.ts';
import { loader } from '@/platform/load/loader.ts';
import { loadScene } from '@/platform/scene3d/index.ts';
import { clearTimers, gameTimer } from '@/platform/timer.ts';
import { showUI } from '@/ui/functions.ts';
import { C2S_LeaveCatchRoom, S2C_LeaveCatchRoom, typeOf } from '@proto';
import { AutoCatch } from './auto-catch.ts';
import { BallPhysics } from './throws/ball-physics.ts';
import { CatchBallPool } from './throws/ball-pool.ts';
import { CatchCamera } from './camera.ts';
import { RoomContents } from './contents.ts';
import { openHud } from './hud.ts';
import { UI_通用_默认捕捉房间界面 } from './default-window.ts';
import { CatchRoomMgr } from './manager.ts';
import { addRoomFiles } from './files.ts';
import { separateNames } from './figures/name-rows.ts';
import { ThrowOutcomes } from './throws/outcomes.ts';
import { MoveReporter } from './move-reporter.ts';
import { RoomMessageHandler, roomMessageNames } from './message-handler.ts';
import { resyncRoom } from './resync.ts';
import { RoomShadows } from './figures/shadows.ts';

const STEP_MS = 25;
/** Milliseconds. A longer frame means that the page was paused: other players then jump to their current position. */
const MAX_FRAME_MS = 1000;

/** A catch room: fixed steps move players and balls, each frame draws them between two steps. */
export class CatchRoomScene extends RoomContents {
  static override readonly key = 'CatchRoomScene';
  private static instance: CatchRoomScene | null = null;
  static getInstance(): CatchRoomScene | null {
    return this.instance;
  }

  isReady = false;
  /** Kept here because a logout replaces `data().roomData` before the scene is left. */
  private readonly room = data().roomData;
  outcomes!: ThrowOutcomes;
  private messageHandler!: RoomMessageHandler;
  private ballPhysics!: BallPhysics;
  private shadows!: RoomShadows;
  private autoCatch: AutoCatch | null = null;
  /** Whether the player is in the room. `OnLeave` may be called several times, but leaves the room only once. */
  private isInRoom = false;
  /** Whether the server has already moved the player to another room. No request to leave the old room is needed then. */
  private hasSwitchedRoom = false;
  private lastStepTime = 0;
  /** Whether the connection was lost while the room loaded, so that the room has to be updated afterwards. */
  private needsResync = false;

  // --- entering and leaving ---

  override OnInit(): void {
    this.isInRoom = true;
    this.isReady = this.needsResync = this.hasSwitchedRoom = false;
    CatchRoomScene.instance = this;
    addRoomFiles(this.needLoadRes, data().roomData.roomInfo!.MapId);
    this.messageHandler = new RoomMessageHandler(this);
    for (const name of roomMessageNames) NetMgr.getInstance().Listen(NetId[name], this, this.onMessage, name);
    ListenerMgr.inst.on(ListenerType.Net_Reconnect_Succ, this, () => (this.isReady ? resyncRoom(this) : (this.needsResync = true)));
  }
  /** Handles a message, or keeps it until the room has loaded. Skills aren't kept, because their effect begins when the message arrives. */
  private onMessage(name: (typeof roomMessageNames)[number], message: object): void {
    if (this.isReady || name === 'S2C_SyncUseCatchSkill') return this.messageHandler[name](message as never);
    // `S2C_SyncCatchRoomPlayerInfoSystem` has already put these messages into `beforeReady`.
    if (name !== 'S2C_SyncCatchRoomPlayerInfo') data().roomData.beforeReady.push(message);
  }

  override OnEnter(): void {
    console.log('初始化捕捉场景');
    const room = data().roomData, info = room.roomInfo!;
    gameTimer.scale = 1;
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_野外捕捉);
    room.defaultUI = showUI(UI_通用_默认捕捉房间界面);
    this.build();
    this.outcomes = new ThrowOutcomes(this, () => this.refreshBox());
    this.ballPhysics = new BallPhysics(this.outcomes.reportHit);
    this.moveReporter = new MoveReporter();
    this.shadows = new RoomShadows(room.scene!);
    for (const catcher of info.Catcher) if (catcher.PlayerStatus === CatchPlayerStatus.捕捉) this.addPlayer(catcher);
    // A player who isn't among the catchers can only watch.
    if (!room.myPlayer) room.playerStatus = CatchPlayerStatus.围观;
    this.createPetInstanceByMsgList(info.PetList);
    this.refreshBox();
    if (room.myPlayer) room.camera!.setPlayer(room.myPlayer);
    else room.camera!.freeControl(room.playerMap.get(room.friend) ?? null);
    room.defaultUI.init();
    openHud(info.RoomType);
    this.isReady = true;
    this.lastStepTime = gameTimer.now;
    gameTimer.fixedLoop(STEP_MS, this, this.update, [STEP_MS / 1000]);
    gameTimer.frameLoop(1, this, this.draw);
    this.replayPendingMessages();
    if (this.isReady && this.needsResync) resyncRoom(this);
    if (this.isReady) QuickPage.inst.callCatchRoomHandler();
  }
  private build(): void {
    const room = data().roomData, map = room.roomInfo!.MapId;
    const scene = (room.scene = loadScene(UrlConst.getCatchSceneUrl(map))!.show());
    const tiles = loader.get<CatchSceneTiles>(UrlConst.getCatchSceneDataUrl(map))!;
    room.petTilemap = new Tilemap(tiles.petRegion);
    room.playerTilemap = new Tilemap(tiles.playerRegion);
    room.camera = new CatchCamera(scene.camera()!);
    const [left, right] = ['Left Camera', 'Right Camera'].map((name) => scene.child(name)?.localPosition.x);
    if (left !== undefined && right !== undefined) room.camera.setBound(left, right);
  }
  private replayPendingMessages(): void {
    const { beforeReady } = data().roomData;
    for (let message; this.isReady && (message = beforeReady.shift()); ) {
      const name = roomMessageNames.find((n) => n === typeOf(message)?.typeName);
      if (name) this.onMessage(name, message);
    }
  }

  override OnLeave(): void {
    CatchRoomScene.instance = null;
    if (!this.isInRoom) return;
    this.isInRoom = this.isReady = false;
    const { room } = this, { scene } = room;
    if (!this.hasSwitchedRoom && NetMgr.getInstance().isConnect()) {
      const request = C2S_LeaveCatchRoom.create(), onAnswer = (answer: unknown) => console.log(answer);
      if (room.roomInfo?.RoomType === CatchRoomType.捉宠pk) ask(CatchRoomMgr.getInstance(), request, S2C_LeaveCatchRoom, onAnswer, { fail: onAnswer });
      // Not all servers answer this request for other rooms than contests.
      else NetMgr.getInstance().Send(request);
    }
    if (scene) ListenerMgr.inst.offAllCaller(scene);
    room.camera?.destroy();
    room.resetData();
    CatchBallPool.getInstance().clear();
    CatchRoomMgr.getInstance().clearEffect();
    this.autoCatch = null;
    scene?.destroy();
    room.scene = null;
    current.bridge.triggerGC();
  }
  /** Goes directly to the next room, to which the server has already moved the player. */
  switchRoom(): void {
    this.hasSwitchedRoom = true;
    this.Leave();
    this.ResetLoadErrorCount();
    this.Enter();
  }
  /**
   * Called when a contest is over. Leaves the room but keeps `instance`: until the result is closed, the player counts as being in a room,
   * so that nothing else interrupts.
   */
  onPause(): void {
    console.log('执行暂停');
    clearTimers(this);
    this.Leave();
    CatchRoomScene.instance = this;
  }

  // --- time ---

  update(seconds: number): void {
    const room = data().roomData;
    this.lastStepTime += STEP_MS;
    for (const player of room.playerMap.values()) player.update(seconds);
    if (room.myPlayer) this.moveReporter.update(seconds);
    this.ballPhysics.updateBall(seconds);
    this.autoCatch?.update(seconds);
  }
  private draw(): void {
    const { playerMap, petMap, balls, camera } = data().roomData, seconds = gameTimer.delta / 1000;
    if (gameTimer.delta > MAX_FRAME_MS) for (const player of playerMap.values()) player.walk.jumpToLastPoint();
    const behind = gameTimer.now - this.lastStepTime;
    if (behind < 0 || behind > STEP_MS) this.lastStepTime = gameTimer.now;
    const part = Math.min(1, Math.max(0, behind / STEP_MS));
    separateNames(playerMap, seconds);
    for (const player of playerMap.values()) player.draw(part, seconds);
    camera?.update();
    for (const pet of petMap.values()) pet.update();
    for (const ball of balls) ball.draw(part, seconds);
    this.shadows.draw(data().roomData);
  }

  // --- for testers ---

  get _autoCatchStart(): boolean {
    return !!this.autoCatch;
  }
  autoCatchStart(): void {
    // Aims at the pet's body. A ball that is aimed at its feet comes down in front of it.
    this.autoCatch = new AutoCatch(({ position: at }) => CatchRoomMgr.getInstance().throwBallByTarget(at.clone().setZ(at.z + Definition.PET_OFFSET_Z_FOR_COLLIDE)));
  }
  autoCatchStop(): void {
    this.autoCatch = null;
  }
  hasAutoCatchPet(): boolean {
    return !!this.autoCatch?.hasAutoCatchPet();
  }
}
