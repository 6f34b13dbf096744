import { Vector3 } from 'three';
import { isShiny } from '@/config/queries/items.ts';
import { CatchPetState, data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { MathUtil } from '@/framework/math.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Handler } from '@/platform/handler.ts';
import { type Node3D, worldToStage, worldToView } from '@/platform/scene3d/index.ts';
import { gameTimer } from '@/platform/timer.ts';
import { easings, killTweens, tweenValues } from '@/platform/tween.ts';
import { CharacterDirection, Effect, EffectInfo, Pet3D } from '@/ui/figures/index.ts';
import type { CatchRoomPetInfo } from '@proto';
import { STANDING_MS, Timeline, type TrackPosition } from './timeline.ts';

const PET_PARKING_POS = new Vector3(999, -999, 999);
/** Time that a pet takes to grow out of the grass and to shrink back into it. */
const SCALE_DURATION_MS = 350;
const FROZEN_COLOR = '#bfe4ff';
/** Pets in the same row are drawn `LANE_DEPTH` apart in depth, in up to `LANE_COUNT` steps. At the same depth their pictures would flicker. */
const LANE_COUNT = 32, LANE_DEPTH = 0.004;
/** Key: result of `MathUtil.directionOf`, which calls the side with larger z "behind" (后), although the camera stands there. */
const FACING_BY_SIDE: Record<string, CharacterDirection | undefined> = {
  右: CharacterDirection.Right, 后: CharacterDirection.Down, 左: CharacterDirection.Left, 前: CharacterDirection.Up,
};

const getServerTime = () => GameTimeMgr.getInstance().ServerTime;

/** A pet in the catch room. Its position is calculated from the server's clock in every frame. */
export class CatchPet {
  readonly effectTime = STANDING_MS;
  readonly avatar: Pet3D;
  state: CatchPetState = CatchPetState.preg;
  private readonly trackPosition: TrackPosition = { i: 0, j: 0, progress: 0, wait: 0, state: CatchPetState.preg };
  private readonly timeline: Timeline;
  private readonly currentPosition = PET_PARKING_POS.clone();
  private readonly effects: Effect[] = [];
  private readonly nextCellPosition = new Vector3();
  private size = 1;
  /** Clock of the pet's bobbing; its `delta` is 0 while the pet is frozen. */
  private readonly bobClock = { delta: 0 };
  private isFrozen = false;
  private facing = CharacterDirection.Down;

  constructor(readonly info: CatchRoomPetInfo) {
    this.timeline = new Timeline(info);
    this.avatar = new Pet3D(info.PetId);
  }

  get isInit(): boolean {
    return this.avatar.isInit;
  }
  get isExcellence(): boolean {
    return this.info.IsExcellencePet === 1;
  }
  get moveInterval(): number {
    return this.info.MoveInterval;
  }
  get PetLifeTime(): number {
    return this.timeline.length;
  }
  get cur_index(): { readonly i: number; readonly j: number } {
    return this.trackPosition;
  }
  /** The pet's own vector, which changes when the pet moves: copy it to keep the value. */
  get position(): Vector3 {
    return this.currentPosition;
  }

  startInstanceAsync(): void {
    this.avatar.startInitAsync(Handler.create(this, this.appear));
  }
  private appear(): void {
    const { scene, camera } = data().roomData;
    if (!scene || !camera) return;
    this.avatar.addToScene(scene, camera.getCamera(), this.currentPosition).setDirection(CharacterDirection.Down).startAutoBumpAnimation(this.bobClock);
    this.avatar.luomoMesh!.parent!.localPosition.z = -0.5;
    this.update();
    // The pet has left while its figure was loading.
    if (this.state === CatchPetState.dead) return;
    if (isShiny(this.info.PetId)) this.attachEffect('buzhuo_star', 0.5);
    if (this.isExcellence) {
      this.attachEffect('chaoyue_tx', 0);
      ListenerMgr.inst.event(GameEventType.CatchRoom_ShowExcellenceEffect);
    }
  }
  /** Attaches an effect that plays as long as the pet is there. */
  private attachEffect(prefab: string, height: number): void {
    const effect = new Effect();
    this.effects.push(effect);
    const ready = () => {
      effect.create();
      for (const { root } of effect.effectGroup!) root.localPosition.set(0, height, 0);
      effect.setLoop(true).playAni();
    };
    effect.init(new EffectInfo().setScene(this.avatar.root!).addUrl(UrlConst.getPrefabEffect(prefab), 1), Handler.create(null, ready));
  }

  /** Moves the pet to where it is now. Call this once per frame, because it also advances the animation by one frame's time. */
  update(): void {
    if (!this.isInit || this.state === CatchPetState.dead || this.state === CatchPetState.onCatch) return;
    const time = getServerTime(), { trackPosition, timeline } = this;
    if (time < timeline.startTime) return;
    const freezes = data().roomData.SkillLifeTime;
    if (!timeline.locate(time - timeline.startTime - timeline.getFrozenMs(freezes, time), trackPosition)) return this.disappear('精灵消失');
    this.state = trackPosition.state;
    const scale = this.avatar.root!.localScale;
    // Each frame of the animation sets its picture's size in the world, so the pet's own scale has to be 1 until that is done.
    scale.setScalar(1);
    this.updatePosition();
    this.setFrozen(freezes.some((freeze) => timeline.getFreezeStart(freeze) <= time && time < freeze.endT));
    if (!this.isFrozen) this.avatar.updateAnimation();
    scale.setScalar((this.size = this.getCurrentSize()));
  }
  private setFrozen(on: boolean): void {
    this.bobClock.delta = on ? 0 : gameTimer.delta;
    if (on === this.isFrozen) return;
    this.isFrozen = on;
    this.avatar.luomoMesh!.material!.setColor(on ? FROZEN_COLOR : '#ffffff');
  }
  private updatePosition(): void {
    const { trackPosition: place, currentPosition: at, nextCellPosition: toward } = this;
    this.getIndexPos(place.i, place.j, at);
    // While a pet appears, it already faces the way that it will go.
    if (place.state !== CatchPetState.end) {
      this.getIndexPos(place.i, place.j + 1, toward);
      this.changeAnimationDirection(toward, at);
      const part = place.progress / this.timeline.stepMs;
      at.x += (toward.x - at.x) * part;
      at.z += (toward.z - at.z) * part;
    }
    const { localPosition } = this.avatar.root!;
    localPosition.copy(at);
    localPosition.z += (this.info.PetIndex % LANE_COUNT) * LANE_DEPTH;
  }
  private getCurrentSize(): number {
    const { state, wait } = this.trackPosition;
    if (state === CatchPetState.star && wait < SCALE_DURATION_MS) return Math.max(0.01, easings.backOut(wait / SCALE_DURATION_MS));
    const left = STANDING_MS - wait;
    return state === CatchPetState.end && left < SCALE_DURATION_MS ? Math.max(0.01, left / SCALE_DURATION_MS) : 1;
  }

  /** Position of a pet in cell `j` of track `i`. */
  private getIndexPos(i: number, j: number, out: Vector3): Vector3 {
    const track = this.info.TrackList[i]!.Track, cell = track[Math.min(j, track.length - 1)]!;
    return getCellPosition(cell.X, cell.Z, out);
  }
  private changeAnimationDirection(to: Vector3, from: Vector3): void {
    if (to.x === from.x && to.z === from.z) return;
    const facing = FACING_BY_SIDE[MathUtil.directionOf(to, from)] ?? this.facing;
    if (facing !== this.facing) this.avatar.setDirection((this.facing = facing));
  }

  /** Milliseconds for which the pet will stay on its cell. */
  get restIdleTime(): number {
    const { i, j, progress } = this.trackPosition, track = this.info.TrackList[i]?.Track ?? [], here = track[j];
    const stays = track.slice(j + 1).filter((p) => p.X === here?.X && p.Z === here.Z).length;
    return stays ? stays * this.moveInterval - progress : 0;
  }
  getViewPosX(camera: Node3D): number {
    return worldToView(camera, this.currentPosition).x;
  }
  isInView(camera: Node3D): boolean {
    const x = this.getViewPosX(camera);
    return x > 0 && x < 1;
  }
  /** Point on the stage where windows show tips about the pet. */
  get uiPos(): { x: number; y: number } {
    const { camera } = data().roomData;
    return camera ? worldToStage(camera.getCamera(), this.currentPosition) : { x: 0, y: 0 };
  }

  /** Called when the player has caught the pet: it flies into the ball. */
  onCatch(ball: Vector3): void {
    if (this.isExcellence) return;
    this.state = CatchPetState.onCatch;
    const root = this.avatar.root;
    if (!root) return this.onCatchend();
    const from = [...this.currentPosition.toArray(), this.size];
    tweenValues(this, from, [...ball.toArray(), 0.3], 0.5, (values) => {
      root.localPosition.fromArray(values);
      root.localScale.setScalar(values[3]!);
    }).ease('quintIn').onEnd(() => this.onCatchend());
  }
  /** Called when a ball has failed to catch the pet: shows an exclamation mark over it. */
  showEscape(): void {
    if (this.isInit && this.state !== CatchPetState.onCatch) this.avatar.showExclaim(0.8);
  }
  /** Removes the pet from the room, even if nobody has caught it. */
  onCatchend(): void {
    this.disappear('动画播放完毕');
  }
  private disappear(reason: string): void {
    console.log(reason);
    this.state = CatchPetState.dead;
    this.destoryDead();
  }

  destoryDead(): void {
    if (this.state !== CatchPetState.dead) return;
    const { petMap } = data().roomData;
    if (petMap.get(this.info.PetIndex) === this) petMap.delete(this.info.PetIndex);
    this.destroy();
    ListenerMgr.inst.event(GameEventType.CatchRoom_UpdatePet);
  }
  destroy(): void {
    killTweens(this);
    for (const effect of this.effects.splice(0)) effect.destroy();
    this.avatar.disponse();
  }
}

/** Sets `out` to the position of a pet or box in this cell of the pets' field. */
export function getCellPosition(column: number, row: number, out: Vector3): Vector3 {
  const { x, z } = data().roomData.petTilemap!.colRowToScenePosition(column, row);
  return out.set(x, 0.3, z - 0.5);
}
