import { Vector3 } from 'three';
import { data } from '@/data/index.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { parts, type UIComponent, UIPackage } from '@/platform/ui/index.ts';
import { Character3D, CharacterAnimationType } from '@/ui/figures/index.ts';
import type { CatchRoomPlayerInfo } from '@proto';
import { SimpleFollower } from './follower.ts';
import { PLAYER_LINE_Z, type Tilemap } from '@/data/catch/tilemap.ts';
import { readPlayer } from '@/ui/heads/player.ts';
import { setPlayerHUD } from '@/ui/presenters/labels.ts';
import { CatchPlayerState, type Point, StripWalk } from './strip-walk.ts';

const LABEL_Y = -90;
const LABEL_GAP = 6;
/** Figures at the same depth would cut through each other. Each is moved towards the camera by a multiple of `DEPTH_STEP`, which isn't visible otherwise. */
const DEPTH_STEP = 0.09;
const DEPTH_COUNT = 16;
let nextDepth = 0;
/** Seconds that a figure swings when it throws. */
const SWING_SECONDS = 0.28;

/** A player who catches in the room: the player of this client, or another one whose moves the server sends. */
export class CatchPlayer {
  readonly avatar = new Character3D();
  readonly walk: StripWalk;
  /** The player's level and name, shown over the figure. */
  topUI: SimpleFollower | null = null;
  /** `nameRow`: row in which the player's name is shown. `nameLift`: pixels that the name has been raised so far. */
  nameRow = 0;
  nameLift = 0;
  private readonly currentPosition: Vector3;
  private swingSecondsLeft = 0;

  constructor(readonly info: CatchRoomPlayerInfo, tilemap: Tilemap, readonly isPlayerSelf: boolean) {
    this.currentPosition = new Vector3((info.Track?.X ?? 0) / 10, 0, PLAYER_LINE_Z);
    this.walk = new StripWalk(tilemap, isPlayerSelf, this.currentPosition.x, PLAYER_LINE_Z);
  }
  /** Called with the centre of each cell that the player reaches. The scene sets it for the client's own player. */
  arriveCellCenterCallback: ((at: Vector3) => void) | null = null;

  get isInit(): boolean {
    return this.avatar.isInit;
  }
  get state(): CatchPlayerState {
    return this.walk.state;
  }
  /** The player's own vector, which changes when the player moves: copy it to keep the value. */
  get position(): Vector3 {
    this.currentPosition.x = this.walk.x;
    return this.currentPosition;
  }

  startInstance(): void {
    const { scene, camera, defaultUI } = data().roomData;
    const { HeadImage = 0, BodyImage = 0, FootImage = 0 } = this.info.MapImage ?? {};
    const eye = camera!.getCamera();
    this.avatar.init(HeadImage, BodyImage, FootImage).addToScene(scene!, eye, this.position).setDirection(this.walk.facing).setStop();
    // The client's own player stands in front of all others.
    const depth = DEPTH_STEP * (this.isPlayerSelf ? DEPTH_COUNT : nextDepth++ % DEPTH_COUNT);
    this.avatar.root!.localPosition.add(new Vector3(0, 0, depth).applyQuaternion(eye.localRotation));
    const label = UIPackage.createObject('通用', '通用_房间_玩家顶部信息') as UIComponent | null;
    if (!label || !defaultUI) return;
    defaultUI.layer_talk.addChild(label).setPivot(0.5, 1.5, true);
    this.topUI = new SimpleFollower(this.avatar.root!, label, eye);
    this.drawLabel();
    if (this.isPlayerSelf) ListenerMgr.inst.on(ListenerType.StateChange, this, this.drawLabel);
  }
  private drawLabel(): void {
    const label = this.topUI!.com_follower, { name, level } = readPlayer(this.info);
    setPlayerHUD(name, level, label);
    const { label_lv, txt_name } = parts(label, '通用/通用_房间_玩家顶部信息');
    label.width = label_lv.width + LABEL_GAP + txt_name.width;
    txt_name.x = label_lv.width + LABEL_GAP;
  }

  move(direction: Parameters<StripWalk['move']>[0]): void {
    this.walk.move(direction);
  }
  goto(point: Point): void {
    this.walk.goto(point.x);
  }
  followTrack(points: readonly Point[]): void {
    this.walk.followTrack(points);
  }
  /** Plays the swing of a throw. The client's own player swings at once, before the server has confirmed the throw. */
  playThrow(): void {
    this.swingSecondsLeft = SWING_SECONDS;
  }

  update(seconds: number): void {
    if (this.walk.step(seconds)) this.arriveCellCenterCallback?.(this.position);
  }
  /** Draws the player between two steps of the room. `part`: 0 for the position before the last step, 1 for the one after it. */
  draw(part: number, frameSeconds: number): void {
    const { avatar, walk } = this;
    if (!avatar.isInit) return;
    const { localPosition, localScale } = avatar.root!;
    localPosition.x = walk.lastX + (walk.x - walk.lastX) * part;
    // Each frame of the animation sets its picture's size in the world, so the figure's own scale has to be 1 until that is done.
    localScale.setScalar(1);
    if (this.topUI) this.topUI.offsetY = LABEL_Y - this.nameLift;
    this.animate();
    avatar.updateAnimation();
    if (this.swingSecondsLeft <= 0) return;
    this.swingSecondsLeft = Math.max(0, this.swingSecondsLeft - frameSeconds);
    const bend = Math.sin((1 - this.swingSecondsLeft / SWING_SECONDS) * Math.PI * 2) * 0.14;
    localScale.set(1 + bend, 1 - bend, 1);
  }
  private animate(): void {
    const { avatar, walk } = this, moving = walk.state === CatchPlayerState.Moving;
    const set = walk.isRunning ? CharacterAnimationType.run : CharacterAnimationType.walk;
    if (avatar.animationType !== set) avatar.setAnimationType(set);
    if (avatar.direction !== walk.facing) avatar.setDirection(walk.facing);
    if (moving && avatar.isPause) avatar.setPlay();
    else if (!moving && !avatar.isPause) avatar.setStop();
  }

  destroy(): void {
    ListenerMgr.inst.offAllCaller(this);
    this.topUI?.remove();
    this.topUI = this.arriveCellCenterCallback = null;
    this.avatar.disponse();
  }
}
