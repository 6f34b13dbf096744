import { Vector3 } from 'three';
import { GetNpcTable } from '@/config/index.ts';
import { data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { current } from '@/framework/host/bridge.ts';
import { PackType } from '@/framework/resources/res-info.ts';
import { BaseScene } from '@/framework/scenes/scene.ts';
import { SceneId, SceneMgr } from '@/framework/scenes/scene-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { loadScene, type Node3D, type SceneView } from '@/platform/scene3d/index.ts';
import { gameTimer, systemTimer } from '@/platform/timer.ts';
import { CharacterAnimationType, CharacterDirection } from '@/ui/figures/index.ts';
import { UIMgr } from '@/ui/index.ts';
import { goTo, openWindow } from '@/ui/navigation/navigate.ts';
import { HangupPlayer } from '@/ui/walkers/index.ts';

const SCENE_NAME = 'yuanzheng';
const GUARD_NPC_ID = 803009;
const TICK_MS = 25;
const STEP_DISTANCE = 0.1;
/** The player's figure stops at the distance `STOP_DISTANCE` in front of a guard, and at the distance `PASS_DISTANCE` past him. */
const STOP_DISTANCE = 1.1, PASS_DISTANCE = 2;
/** Distance between two pieces of ground, in units of their parent. */
const PIECE_DISTANCE = 100;

interface GroundPiece {
  node: Node3D;
  start: number;
  guard: HangupPlayer;
}

/** The player's figure runs from floor to floor, over three pieces of ground with a guard on each. A piece that lies behind is moved to the front again. */
export class YuanZhengScene extends BaseScene {
  static override readonly key = 'YuanZhengScene';
  private static inst: YuanZhengScene | null = null;
  static getInstance = (): YuanZhengScene | null => YuanZhengScene.inst;

  /** The floor that the player is trying to pass; 0 before the first one. */
  curFloor = 0;
  /** Called when the figure has reached the guard of the next floor (`onArrived`), or has run past a beaten one (`onGuardPassed`). */
  onArrived: () => void = () => {};
  onGuardPassed: () => void = () => {};
  isMoving = false;
  private isLeaving = false;
  private lastPassedFloor = 0;
  private view: SceneView | null = null;
  private camera: Node3D | null = null;
  private player: HangupPlayer | null = null;
  /** `pieces`: in the order of the scene's file. `sortedPieces`: the same pieces from the rearmost to the foremost. */
  private pieces: GroundPiece[] = [];
  private sortedPieces: GroundPiece[] = [];
  private passedGuardCount = 0;
  private readonly startPosition = new Vector3();

  override OnInit(): void {
    this.needLoadRes.addPackage('yuanzheng', '远征').addTables('expeditionWar', 'npc')
      .add('res/plf/comm.texture.zip', PackType.TEXTUREZIP, true).add(`res/plf/${SCENE_NAME}.texture.zip`, PackType.TEXTUREZIP).add(`res/plf/${SCENE_NAME}.plfb.zip`, PackType.PLFBZIP)
      .add3d(UrlConst.getSceneUrl(SCENE_NAME), 'scene').add3d(UrlConst.getPrefabPlayerShadowUrl(), 'sprite', true).add3d(UrlConst.getPrefabPlayerExclaimUrl(), 'sprite', true);
  }
  override OnEnter(): void {
    SceneMgr.getInstance().setCurrentScene(SceneId.battle);
    this.view = loadScene(UrlConst.getSceneUrl(SCENE_NAME))?.show(0) ?? null;
    if (!this.view) {
      UIMgr.getInstance().showListTip('进入场景失败');
      return systemTimer.callLater(this, () => goTo('HomeScene'));
    }
    YuanZhengScene.inst = this;
    this.build(this.view);
    openWindow('UI_远征_主界面');
    AudioMgr.inst.playBGM(UrlConst.Audio_BGM_野外捕捉, 0.8);
  }

  private build(view: SceneView): void {
    const camera = (this.camera = view.camera()!), sheet = GetNpcTable().Get(GUARD_NPC_ID)?.Npcmapres ?? '', begin = view.child('Player')!;
    begin.active = false;
    this.startPosition.copy(begin.position);
    this.pieces = view.child('Yz_dixing')!.children.slice(1).map((node) => ({
      node, start: node.localPosition.x, guard: new HangupPlayer().initWithNpc(sheet, camera, view, node.children[0]!.position.clone(), CharacterDirection.Left),
    }));
    this.sortedPieces = this.pieces.toSorted((a, b) => a.start - b.start);
    this.player = new HangupPlayer().initWithCharacter(data().playerData.info.Player!, camera, view, this.startPosition, CharacterDirection.Down, false);
    this.player.avatar!.startAutoAnimationPlay().setStop();
    gameTimer.fixedLoop(TICK_MS, this, this.tick);
  }
  private get nextPiece(): GroundPiece {
    return this.pieces[this.passedGuardCount % this.pieces.length]!;
  }

  private tick(): void {
    const { player, camera } = this;
    if (!player || !camera) return;
    if (this.isMoving || this.isLeaving) player.moveX(STEP_DISTANCE);
    const to = this.nextPiece.guard.position.x - player.position.x;
    if (this.isMoving && to <= STOP_DISTANCE) {
      this.nextPiece.guard.avatar?.showExclaim();
      this.stopRunning();
      this.onArrived();
    } else if (this.isLeaving && -to >= PASS_DISTANCE) {
      this.stopRunning();
      this.passedGuardCount++;
      this.recyclePiece();
      this.onGuardPassed();
    }
    camera.localPosition.x = player.position.x;
  }
  private stopRunning(): void {
    this.isMoving = this.isLeaving = false;
    this.player?.stop();
  }
  private run(): void {
    const { avatar } = this.player!;
    avatar?.setDirection(CharacterDirection.Right);
    avatar?.setAnimationType(CharacterAnimationType.run);
    avatar?.setPlay();
  }
  /** Moves the rearmost piece to the front when it is out of sight. */
  private recyclePiece(): void {
    if (this.passedGuardCount < 2) return;
    const rear = this.sortedPieces.shift()!;
    rear.node.localPosition.x = this.sortedPieces.at(-1)!.node.localPosition.x + PIECE_DISTANCE;
    this.sortedPieces.push(rear);
    this.resetGuard(rear);
  }
  private resetGuard({ node, guard }: GroundPiece): void {
    guard.halt();
    guard.position = node.children[0]!.position.clone();
    guard.avatar?.setDirection(CharacterDirection.Left);
  }

  startMoving(): void {
    if (this.isMoving || this.isLeaving || !this.player) return;
    this.isMoving = true;
    this.run();
  }
  /** The guard of a beaten floor steps aside, then the figure runs past him. Returns false if that has already happened on this floor. */
  levelPass(): boolean {
    if (this.lastPassedFloor >= this.curFloor) return false;
    this.lastPassedFloor = this.curFloor;
    const { guard } = this.nextPiece, leave = () => {
      this.isLeaving = true;
      this.run();
    };
    // A guard whose figure hasn't loaded can't step aside.
    if (guard.isInit) guard.moveDown(CharacterDirection.Down, leave);
    else leave();
    return true;
  }
  /** Called when floors were passed without a fight: the guard on the screen now belongs to the next floor. */
  skipToFloor(floor: number): void {
    this.curFloor = this.lastPassedFloor = floor;
  }

  onReset(): void {
    this.stopRunning();
    this.curFloor = this.lastPassedFloor = this.passedGuardCount = 0;
    for (const piece of this.pieces) {
      piece.node.localPosition.x = piece.start;
      this.resetGuard(piece);
    }
    this.sortedPieces = this.pieces.toSorted((a, b) => a.start - b.start);
    if (!this.player) return;
    this.player.position = this.startPosition.clone();
    this.player.avatar?.setDirection(CharacterDirection.Down);
  }

  /** When the scene comes back after a battle, the window checks whether the floor was passed. */
  override SetActive(on: boolean): void {
    if (this.view) this.view.active = on;
    if (on) gameTimer.callLater(this, () => ListenerMgr.inst.event(GameEventType.ExpeditionChange));
  }

  override OnLeave(): void {
    console.log('远征场景退出...');
    this.stopRunning();
    for (const { guard } of this.pieces) guard.disponse();
    this.player?.disponse();
    this.view?.destroy();
    this.curFloor = this.lastPassedFloor = this.passedGuardCount = 0;
    this.pieces = this.sortedPieces = [];
    this.player = this.view = this.camera = null;
    this.onArrived = this.onGuardPassed = () => {};
    YuanZhengScene.inst = null;
    current.bridge.triggerGC();
  }
}
