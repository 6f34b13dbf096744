import { Definition } from '@/framework/constants.ts';
import { CharacterDirection } from '@/ui/figures/index.ts';
import type { Tilemap } from '@/data/catch/tilemap.ts';

export const CatchPlayerState = { Idle: 0, Moving: 1 } as const;
export type CatchPlayerState = (typeof CatchPlayerState)[keyof typeof CatchPlayerState];

export interface Point {
  x: number;
  z: number;
}

/**
 * Moves a player along the players' strip, the row of cells in front of the pets. The client's own player walks from cell to cell;
 * others follow the points that the server sends.
 * The first step of a walk takes `Player_WalkSpeed` seconds, each further step `Player_RunSpeed` seconds, whatever its length.
 */
export class StripWalk {
  state: CatchPlayerState = CatchPlayerState.Idle;
  x = 0;
  /** `x` before the last step of the room. Frames between two steps are drawn between `lastX` and `x`. */
  lastX = 0;
  facing = CharacterDirection.Up;
  isRunning = false;
  /** Column of the cell on which the player stands or to which they are walking. */
  private column = 0;
  private targetColumn: number | null = null;
  private direction: CharacterDirection | null = null;
  /** The x positions to which another player still has to walk. */
  private tracks: number[] = [];
  private stepStartX = 0;
  private stepDistance = 0;
  private stepProgress = 0;

  constructor(private readonly tilemap: Tilemap, readonly isPlayerSelf: boolean, x: number, private readonly z: number) {
    this.x = this.lastX = x;
    this.column = Math.round(tilemap.scenePositionToColRow02({ x, y: 0, z }).x);
  }

  /** Starts walking in a direction, up to the column `targetColumn` if it is set. Null stops at the end of the current step. */
  move(direction: CharacterDirection | null, targetColumn: number | null = null): void {
    if (!this.isPlayerSelf) return;
    this.direction = direction === CharacterDirection.Left || direction === CharacterDirection.Right ? direction : null;
    this.targetColumn = targetColumn;
    if (this.direction !== null && this.state === CatchPlayerState.Idle) this.startStep(false);
  }
  /** Walks to the cell at this x. */
  goto(x: number): void {
    const column = this.tilemap.scenePositionToColRow({ x, y: 0, z: this.z }).x;
    if (!this.hasCell(column)) return;
    this.move(column < this.column ? CharacterDirection.Left : CharacterDirection.Right, column);
  }
  followTrack(points: readonly Point[]): void {
    if (this.isPlayerSelf) return;
    if (!points.length) return console.error('无效的轨迹');
    this.tracks.push(...points.map((p) => p.x));
  }
  /** Jumps to the last known point. Used after a long pause of the page, instead of replaying all steps that were missed. */
  jumpToLastPoint(): void {
    if (!this.isPlayerSelf && this.tracks.length) this.jumpTo(this.tracks.at(-1)!);
  }
  jumpTo(x: number): void {
    this.x = this.lastX = x;
    this.tracks = [];
    this.stop();
  }

  /** Moves the player on. Returns whether they have reached the next cell or point. */
  step(seconds: number): boolean {
    this.lastX = this.x;
    if (this.state === CatchPlayerState.Idle) {
      if (this.tracks.length) this.startStep(false);
      return false;
    }
    this.stepProgress = Math.min(1, this.stepProgress + seconds / (this.isRunning ? Definition.Player_RunSpeed : Definition.Player_WalkSpeed));
    this.x = this.stepStartX + this.stepDistance * this.stepProgress;
    if (this.stepProgress < 1) return false;
    if (!this.startStep(true)) this.stop();
    return true;
  }

  private startStep(running: boolean): boolean {
    const x = this.isPlayerSelf ? this.advanceColumn() : this.tracks.shift();
    if (x === undefined) return false;
    this.state = CatchPlayerState.Moving;
    this.isRunning = running;
    this.stepStartX = this.x;
    this.stepDistance = x - this.x;
    this.stepProgress = 0;
    if (this.stepDistance) this.facing = this.stepDistance < 0 ? CharacterDirection.Left : CharacterDirection.Right;
    return true;
  }
  /** Centre of the next cell on the way; undefined at the end of the strip and at the target. */
  private advanceColumn(): number | undefined {
    if (this.direction === null || this.column === this.targetColumn) return undefined;
    const column = this.column + (this.direction === CharacterDirection.Left ? -1 : 1);
    if (!this.hasCell(column)) return undefined;
    this.column = column;
    return this.tilemap.colRowToScenePosition(column, 0).x;
  }
  private hasCell(column: number): boolean {
    return this.tilemap.getValue(column, 0) >= 0;
  }
  private stop(): void {
    this.state = CatchPlayerState.Idle;
    this.isRunning = false;
    this.direction = this.targetColumn = null;
    this.facing = CharacterDirection.Up;
  }
}
