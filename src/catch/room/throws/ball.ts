import { Vector3 } from 'three';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { type Callback, runCallback } from '@/platform/handler.ts';
import { loader } from '@/platform/load/loader.ts';
import { loadPrefab, Node3D } from '@/platform/scene3d/index.ts';
import type { Picture } from '@/platform/stage/texture.ts';
import { easings } from '@/platform/tween.ts';
import type { CatchBox } from '../figures/box.ts';
import { parabola, Trace } from './flight.ts';
import type { CatchPet } from '../figures/pet.ts';
import type { CatchPlayer } from '../figures/player.ts';

/** `WAITSTART`: the ball hops after a hit. `WAITEND`: it waits at the top of the hop for the server's answer. */
export const CatchBallState = { INIT: 0, FLYING: 1, HIT_GROUND: 2, WAITSTART: 3, WAITEND: 4, SUCCESS: 5, FAIL: 6 } as const;
export type CatchBallState = (typeof CatchBallState)[keyof typeof CatchBallState];

const SPEED = 18;
/** Radians a second. The ball is a flat picture, so it turns in its own plane. */
const SPIN_SPEED = 9;
/** `ROLL_SECONDS`: seconds that a ball rolls on the ground. `FALL_SECONDS`: seconds that a ball falls after it has caught nothing. */
const ROLL_SECONDS = 2, FALL_SECONDS = 1;
/** Path of the hop that a ball makes after a hit. At the top of it the ball waits for the server's answer. */
const hopPath = new parabola(0, 2, 2);
const HOP_TOP_SECONDS = 1;

/**
 * A thrown ball. Its movement depends only on its state and on the time spent in this state, counted in the room's steps. It starts no timers
 * or tweens, so it can be removed at any time.
 */
export class CatchBall {
  readonly root = new Node3D('ball');
  readonly componet_trace = new Trace();
  /** Positions in the room: `currentPosition` in the current step, `lastPosition` in the step before. */
  readonly currentPosition = new Vector3();
  private readonly lastPosition = new Vector3();
  private readonly stateStartPosition = new Vector3();
  private readonly lift = this.root.add(new Node3D('lift'));
  /** The ball's picture, which is tilted towards the camera and spins. */
  private readonly disc: Node3D | null;
  private readonly obj_highLight: Node3D | null;
  private obj_trail: Node3D | null = null;
  /** Size of the ball's shadow, as a factor. `RoomShadows` draws the shadow. */
  shadowScale = 1;

  state: CatchBallState = CatchBallState.INIT;
  /** `ballId`: item that was thrown. `ballIndex`: the client's number of this throw. */
  ballId = 0;
  ballIndex = 0;
  owner: CatchPlayer | null = null;
  /** Point from which the ball was thrown. */
  readonly starPoint = new Vector3();
  /** Whether the ball was thrown outside of a catch room. `update` then also draws it, because no room does. */
  isStandalone = false;
  /** Server time of the throw, in whole seconds. */
  creatTime = 0;
  dead = false;
  /** Whether the ball has hit something; after that it can't hit anything else. */
  isReadyOnWait = false;
  targetPet: CatchPet | null = null;
  targetbox: CatchBox | null = null;
  /** Whether the ball catches its target. In a catch room it is null until the server has answered; a standalone ball has it from the start. */
  isCatch: boolean | null = null;
  hitGroundCallback: ((ball: CatchBall) => void) | null = null;
  /** Horizontal movements: `failDire` after a hit, back towards the thrower; `rollVelocity` while the ball rolls on the ground. */
  private readonly failDire = { x: 0.4, z: 0.4 };
  private readonly rollVelocity = { x: 0, z: 0 };
  private secondsInState = 0;
  private onStateEnd: Callback = null;

  constructor(readonly typeId: number) {
    const part = (url: string, parent: Node3D) => {
      const made = loadPrefab(url);
      return made && parent.add(made);
    };
    this.disc = part(UrlConst.getPrefabBallUrl(typeId), this.lift)?.child('BallInstance') ?? null;
    this.obj_highLight = part(UrlConst.getPrefabHighLightUrl(), this.lift);
    // In the review edition all kinds of balls share one prefab, which shows the plain kind.
    const picture = CopyrightMgr.getInstance().isCopyright && loader.get<Picture>(UrlConst.getBallTextureUrl(typeId));
    if (picture && this.disc) this.disc.material!.picture = picture;
  }

  get position(): Vector3 {
    return this.currentPosition;
  }
  set position(at: Vector3) {
    this.currentPosition.copy(at);
    this.lastPosition.copy(at);
    this.draw(1);
  }
  get active(): boolean {
    return this.root.active;
  }
  set active(on: boolean) {
    this.root.active = on;
  }
  /** False once the ball has hit something. */
  get hasShadow(): boolean {
    return !this.isReadyOnWait;
  }
  isFlying(): boolean {
    return this.state === CatchBallState.FLYING;
  }

  fire(target: { x: number; z: number }, own = false): void {
    if (this.obj_highLight) this.obj_highLight.active = own;
    this.dropTrail();
    const trail = own ? loadPrefab(UrlConst.getPrefabBallTrail()) : null;
    if (trail) this.obj_trail = this.lift.add(trail);
    this.failDire.x = target.x < this.starPoint.x ? 0.4 : -0.4;
    this.componet_trace.init(this.currentPosition, target, SPEED);
    this.initRollVelocity(target);
    this.setState(CatchBallState.FLYING);
  }
  /** Sets direction and speed of the roll after the landing. Long throws roll further. */
  private initRollVelocity(target: { x: number; z: number }): void {
    const x = target.x - this.currentPosition.x, z = target.z - this.currentPosition.z, way = Math.hypot(x, z) || 1;
    const speed = 1.2 * (way <= 2 ? 4 : way <= 10 ? 4 + 0.65 * (way - 4) : 7.9);
    const turn = ((Math.random() * 10 - 5) * Math.PI) / 180;
    this.rollVelocity.x = ((x * Math.cos(turn) - z * Math.sin(turn)) / way) * speed * 0.3;
    this.rollVelocity.z = ((x * Math.sin(turn) + z * Math.cos(turn)) / way) * speed * 0.3;
  }

  update(seconds: number): void {
    if (this.dead) return;
    this.lastPosition.copy(this.currentPosition);
    this.secondsInState += seconds;
    if (this.state === CatchBallState.FLYING) this.fly(seconds);
    else if (this.state === CatchBallState.HIT_GROUND) this.roll(seconds);
    else if (this.state === CatchBallState.WAITSTART) this.rise();
    else if (this.state === CatchBallState.FAIL) this.fall();
    if (this.isStandalone) this.draw(1, seconds);
  }
  private fly(seconds: number): void {
    if (!this.componet_trace.isEnd()) return this.componet_trace.startThrow(seconds, this.currentPosition);
    const landed = this.hitGroundCallback;
    this.hitGroundCallback = null;
    landed?.(this);
  }
  private roll(seconds: number): void {
    const { currentPosition: at, rollVelocity: slide, secondsInState: t } = this;
    at.y = t < 0.6 ? 2 * easings.sineOut(t / 0.6) : 2 - 1.7 * easings.bounceOut(Math.min(1, (t - 0.6) / 1.4));
    at.x += slide.x * seconds;
    at.z += slide.z * seconds;
    const slower = 1 - Math.min(1, 0.8 * seconds);
    slide.x *= slower;
    slide.z *= slower;
    if (t >= ROLL_SECONDS) this.dead = true;
  }
  private rise(): void {
    const begun = hopPath.getTime(this.stateStartPosition.y), now = Math.min(HOP_TOP_SECONDS, begun + this.secondsInState);
    const part = begun < HOP_TOP_SECONDS ? (now - begun) / (HOP_TOP_SECONDS - begun) : 1;
    this.currentPosition.set(this.stateStartPosition.x + this.failDire.x * part, hopPath.getY(now), this.stateStartPosition.z + this.failDire.z * part);
    if (now < HOP_TOP_SECONDS) return;
    this.setState(CatchBallState.WAITEND);
    this.callOnStateEnd();
  }
  private fall(): void {
    const { stateStartPosition: from, failDire } = this, part = Math.min(1, this.secondsInState / FALL_SECONDS);
    this.currentPosition.set(from.x + 2 * failDire.x * part, from.y + (0.5 - from.y) * easings.bounceOut(part), from.z + 2 * failDire.z * part);
    if (part < 1) return;
    this.dead = true;
    this.callOnStateEnd();
  }
  private callOnStateEnd(): void {
    const { onStateEnd } = this;
    this.onStateEnd = null;
    runCallback(onStateEnd);
  }

  onHitGround(): void {
    this.dropTrail();
    this.setState(CatchBallState.HIT_GROUND);
  }
  /** Starts the hop after a hit. `atTop` is called when the ball has reached the top, where it waits. */
  doWait(atTop: Callback): void {
    this.dropTrail();
    this.onStateEnd = atTop;
    this.setState(CatchBallState.WAITSTART);
  }
  /** Shows the result that `isCatch` holds, then calls `over`. */
  doCatchResult(over: Callback = null): void {
    this.onStateEnd = over;
    this.setState(this.isCatch ? CatchBallState.SUCCESS : CatchBallState.FAIL);
    if (!this.isCatch) return;
    this.dead = true;
    this.callOnStateEnd();
  }
  private setState(state: CatchBallState): void {
    this.state = state;
    this.secondsInState = 0;
    this.stateStartPosition.copy(this.currentPosition);
  }

  /** Draws the ball between two steps of the room. `part`: 0 for the position before the last step, 1 for the one after it. */
  draw(part: number, seconds = 0): void {
    const { currentPosition: at, lastPosition: last, lift, disc } = this;
    const y = last.y + (at.y - last.y) * part;
    this.root.localPosition.set(last.x + (at.x - last.x) * part, 0, last.z + (at.z - last.z) * part);
    lift.localPosition.y = y;
    // Shrinks the ball at the end of its roll.
    const left = this.state === CatchBallState.HIT_GROUND ? Math.max(0.05, Math.min(1, (ROLL_SECONDS - this.secondsInState) * 6)) : 1;
    lift.localScale.setScalar(this.componet_trace.getScale(y) * left);
    this.shadowScale = this.componet_trace.getShadowScale(y) * left;
    if (!disc || this.state === CatchBallState.INIT) return;
    const turn = this.state === CatchBallState.WAITEND ? Math.sin(this.secondsInState * 24) * 14 : at.x < this.starPoint.x ? SPIN_SPEED : -SPIN_SPEED;
    disc.object.rotateZ(turn * seconds);
  }

  /** Resets the ball for another throw. */
  reInit(): void {
    this.dropTrail();
    this.state = CatchBallState.INIT;
    this.secondsInState = this.ballIndex = 0;
    this.dead = this.isReadyOnWait = false;
    this.targetPet = this.targetbox = this.isCatch = this.hitGroundCallback = this.onStateEnd = this.owner = null;
  }
  private dropTrail(): void {
    this.obj_trail?.destroy();
    this.obj_trail = null;
  }
  destroy(): void {
    this.root.destroy();
  }
}
