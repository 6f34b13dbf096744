import { Vector3 } from 'three';
import { data } from '@/data/index.ts';
import { parts, type UIComponent, UIPackage } from '@/platform/ui/index.ts';
import { Character3D, CharacterAnimationType } from '@/ui/figures/index.ts';
import type { CatchRoomPlayerInfo } from '@proto';
import { SimpleFollower } from './follower.ts';
import { STRIP_Z, type Tilemap } from '@/data/catch/tilemap.ts';
import { setPlayerHUD } from '@/ui/presenters/labels.ts';
import { CatchPlayerState, type Point, StripWalk } from './strip-walk.ts';

const LABEL_Y = -90;
const GAP = 6;
/** Figures at the same distance would cut through each other: each stands a little nearer to the eye, which only tells who covers whom. */
const DEPTH = 0.09;
const DEPTHS = 16;
let turn = 0;
/** How far the figure leans back before a throw, and for how long. */
const SWING = 0.28;

/** Somebody who catches in the room: the own player, or another one as the server tells. */
export class CatchPlayer {
  readonly avatar = new Character3D();
  readonly walk: StripWalk;
  topUI: SimpleFollower | null = null;
  /** Over how many others his name stands now, and how far it has been lifted. */
  nameRow = 0;
  nameLift = 0;
  private readonly at: Vector3;
  private swing = 0;

  constructor(readonly info: CatchRoomPlayerInfo, tilemap: Tilemap, readonly isPlayerSelf: boolean) {
    this.at = new Vector3((info.Track?.X ?? 0) / 10, 0, STRIP_Z);
    this.walk = new StripWalk(tilemap, isPlayerSelf, this.at.x, STRIP_Z);
  }
  /** Set by the scene for the own player: runs with the middle of each cell reached. */
  arriveCellCenterCallback: ((at: Vector3) => void) | null = null;

  get isInit(): boolean {
    return this.avatar.isInit;
  }
  get state(): CatchPlayerState {
    return this.walk.state;
  }
  /** Shared with the player: copy it to keep it. */
  get position(): Vector3 {
    this.at.x = this.walk.x;
    return this.at;
  }

  startInstance(): void {
    const { scene, camera, defaultUI } = data().roomData;
    const { HeadImage = 0, BodyImage = 0, FootImage = 0 } = this.info.MapImage ?? {};
    const eye = camera!.getCamera();
    this.avatar.init(HeadImage, BodyImage, FootImage).addToScene(scene!, eye, this.position).setDirection(this.walk.facing).setStop();
    // The own one is before all others.
    const depth = DEPTH * (this.isPlayerSelf ? DEPTHS : turn++ % DEPTHS);
    this.avatar.root!.localPosition.add(new Vector3(0, 0, depth).applyQuaternion(eye.localRotation));
    const label = UIPackage.createObject('通用', '通用_房间_玩家顶部信息') as UIComponent | null;
    if (!label || !defaultUI) return;
    defaultUI.layer_talk.addChild(label).setPivot(0.5, 1.5, true);
    setPlayerHUD(this.info.PlayerName, this.info.PlayerLevel, label);
    const { label_lv: level, txt_name: name } = parts(label, '通用/通用_房间_玩家顶部信息');
    label.width = level.width + GAP + name.width;
    name.x = level.width + GAP;
    this.topUI = new SimpleFollower(this.avatar.root!, label, eye);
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
  /** The arm goes back at once, before the server has agreed. */
  throwBall(): void {
    this.swing = SWING;
  }

  update(seconds: number): void {
    if (this.walk.step(seconds)) this.arriveCellCenterCallback?.(this.position);
  }
  /** Between two steps; `part` of the way from the last one to this. */
  draw(part: number, frameSeconds: number): void {
    const { avatar, walk } = this;
    if (!avatar.isInit) return;
    const { localPosition, localScale } = avatar.root!;
    localPosition.x = walk.lastX + (walk.x - walk.lastX) * part;
    // Frames are drawn in the size of the world.
    localScale.setScalar(1);
    if (this.topUI) this.topUI.offsetY = LABEL_Y - this.nameLift;
    this.animate();
    avatar.updateAnimation();
    if (this.swing <= 0) return;
    this.swing = Math.max(0, this.swing - frameSeconds);
    const bend = Math.sin((1 - this.swing / SWING) * Math.PI * 2) * 0.14;
    localScale.set(1 + bend, 1 - bend, 1);
  }
  private animate(): void {
    const { avatar, walk } = this, moving = walk.state === CatchPlayerState.Moving;
    const set = walk.running ? CharacterAnimationType.run : CharacterAnimationType.walk;
    if (avatar.animationType !== set) avatar.setAnimationType(set);
    if (avatar.direction !== walk.facing) avatar.setDirection(walk.facing);
    if (moving && avatar.isPause) avatar.setPlay();
    else if (!moving && !avatar.isPause) avatar.setStop();
  }

  destroy(): void {
    this.topUI?.remove();
    this.topUI = this.arriveCellCenterCallback = null;
    this.avatar.disponse();
  }
}
