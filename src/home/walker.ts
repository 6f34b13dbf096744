/*
 * Makes one figure alternate between standing and walking inside a rectangle of ground. update
 * takes the elapsed seconds and, depending on state, adds them to the standing time or passes them
 * to walk. position holds the figure's true place and changes even before the avatar has loaded,
 * so a figure that appears late is put where its walk has got to. initWithNpc must come first,
 * because it sets the start.
 */
import { Vector3 } from 'three';
import { MathUtil } from '@/framework/math.ts';
import { Handler } from '@/platform/handler.ts';
import type { Node3D } from '@/platform/scene3d/index.ts';
import { type CharacterDirection, getFacingDirection, NPC3D } from '@/ui/figures/index.ts';

/** A rectangle of the ground, in world units. */
export interface Road {
  x: number;
  width: number;
  z: number;
  depth: number;
}
const FIGURE_SCALE = 12;
/** Height of the people's feet, just above the painted ground. */
const FEET_HEIGHT = 0.1;

export const getRandomPosition = ({ x, width, z, depth }: Road): Vector3 => new Vector3(x + width * Math.random(), FEET_HEIGHT, z + depth * Math.random());

/** A person who strolls on a road: stands for a while, walks in a straight line, and stands again. */
export class HomeScenePlayer {
  /** 0: stands; 1: walks. */
  state: 0 | 1 = 0;
  idleTime = MathUtil.randomInt(3, 10);
  timeCounter = 0;
  moveSpeed = 0;
  readonly position = new Vector3();
  avatar: NPC3D | null = null;
  private axis: 'x' | 'z' = 'x';
  private startCoordinate = 0;
  private displacement = 0;
  private travelledDistance = 0;
  /** At least 1, so that the shortest walk takes a moment too. */
  private distance = 1;

  constructor(readonly road: Road) {}

  initWithNpc(sheetName: string, camera: Node3D, scene: Node3D, position: Vector3, direction: CharacterDirection): void {
    this.position.copy(position);
    const avatar = (this.avatar = new NPC3D(sheetName));
    avatar.direction = direction;
    avatar.startInitAsync(Handler.create(this, () => {
      // The avatar loads asynchronously, and the scene may have been destroyed by then.
      if (scene.destroyed) return;
      avatar.addToScene(scene, camera, this.position).addShadow(undefined, FIGURE_SCALE).setScale(FIGURE_SCALE).setDirection(avatar.direction).startAutoAnimationPlay();
      // A walk may have begun during the loading, so the animation is stopped just for a figure
      // that still stands.
      if (this.state === 0) avatar.setStop();
    }));
  }

  update(seconds: number): void {
    if (this.state === 1) return this.walk(seconds);
    this.timeCounter += seconds;
    if (this.timeCounter >= this.idleTime) this.startWalk();
  }

  private startWalk(): void {
    this.timeCounter = 0;
    this.idleTime = MathUtil.randomInt(3, 10);
    this.moveSpeed = MathUtil.randomInt(12, 15);
    this.state = 1;
    this.travelledDistance = 0;
    this.axis = Math.random() < 0.5 ? 'x' : 'z';
    this.startCoordinate = this.position[this.axis];
    // Only the coordinate on the chosen axis is used. With x -15.7, width 21.4 and a random 0.5
    // the goal is -5, so a start at -10 gives a displacement of 5.
    this.displacement = getRandomPosition(this.road)[this.axis] - this.startCoordinate;
    this.distance = Math.max(1, Math.abs(this.displacement));
    this.avatar?.setPlay();
    this.avatar?.setDirection(getFacingDirection(this.axis === 'x', this.displacement));
  }

  private walk(seconds: number): void {
    this.travelledDistance += this.moveSpeed * seconds;
    // Capped at 1, so a long frame ends on the goal and not past it. At speed 12 and distance 30,
    // one second gives 0.4.
    const part = Math.min(1, this.travelledDistance / this.distance);
    this.position[this.axis] = this.startCoordinate + this.displacement * part;
    const root = this.avatar?.root;
    if (root) root.localPosition[this.axis] = this.position[this.axis];
    if (part < 1) return;
    this.state = 0;
    this.avatar?.setStop();
  }

  destroy(): void {
    this.avatar?.disponse();
    this.avatar = null;
  }
}
