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
 * Moves a player along the players' strip. The client's own player walks from cell to cell; others follow the points that the server sends.
 * The first step of a walk takes `Player_WalkSpeed` seconds, each further step `Player_RunSpeed` seconds, whatever its length.
 */
export class StripWalk {
  state: CatchPlayerState = CatchPlayerState.Idle;
  x = 0;
  /** `x` before the last step of the room. Frames between two steps are drawn between `lastX` and `x`. */
  lastX = 0;
  facing = CharacterDirection.Up;
  running = false;
  /** Column of the cell on which the player stands or to which they are walking. */
  private column = 0;
  private target: number | null = null;
  private going: CharacterDirection | null = null;
  private tracks: number[] = [];
  private from = 0;
  private way = 0;
  private part = 0;

  constructor(private readonly tilemap: Tilemap, readonly isPlayerSelf: boolean, x: number, private readonly z: number) {
    this.x = this.lastX = x;
    this.column = Math.round(tilemap.scenePositionToColRow02({ x, y: 0, z }).x);
  }

  /** Starts walking in a direction, up to the column `target` if it is set. Null stops at the end of the current step. */
  move(direction: CharacterDirection | null, target: number | null = null): void {
    if (!this.isPlayerSelf) return;
    this.going = direction === CharacterDirection.Left || direction === CharacterDirection.Right ? direction : null;
    this.target = target;
    if (this.going !== null && this.state === CatchPlayerState.Idle) this.next(false);
  }
  /** Walks to the cell at this x. */
  goto(x: number): void {
    const column = this.tilemap.scenePositionToColRow({ x, y: 0, z: this.z }).x;
    if (!this.isThere(column)) return;
    this.move(column < this.column ? CharacterDirection.Left : CharacterDirection.Right, column);
  }
  followTrack(points: readonly Point[]): void {
    if (this.isPlayerSelf) return;
    if (!points.length) return console.error('无效的轨迹');
    this.tracks.push(...points.map((p) => p.x));
  }
  /** Jumps to the last known point. Used after a long pause of the page, instead of replaying all steps that were missed. */
  catchUp(): void {
    if (!this.isPlayerSelf && this.tracks.length) this.put(this.tracks.at(-1)!);
  }
  put(x: number): void {
    this.x = this.lastX = x;
    this.tracks = [];
    this.stop();
  }

  /** Moves the player on. Returns whether they have reached the next cell or point. */
  step(seconds: number): boolean {
    this.lastX = this.x;
    if (this.state === CatchPlayerState.Idle) {
      if (this.tracks.length) this.next(false);
      return false;
    }
    this.part = Math.min(1, this.part + seconds / (this.running ? Definition.Player_RunSpeed : Definition.Player_WalkSpeed));
    this.x = this.from + this.way * this.part;
    if (this.part < 1) return false;
    if (!this.next(true)) this.stop();
    return true;
  }

  private next(running: boolean): boolean {
    const x = this.isPlayerSelf ? this.nextCell() : this.tracks.shift();
    if (x === undefined) return false;
    this.state = CatchPlayerState.Moving;
    this.running = running;
    this.from = this.x;
    this.way = x - this.x;
    this.part = 0;
    if (this.way) this.facing = this.way < 0 ? CharacterDirection.Left : CharacterDirection.Right;
    return true;
  }
  /** Centre of the next cell on the way; undefined at the end of the strip and at the target. */
  private nextCell(): number | undefined {
    if (this.going === null || this.column === this.target) return undefined;
    const column = this.column + (this.going === CharacterDirection.Left ? -1 : 1);
    if (!this.isThere(column)) return undefined;
    this.column = column;
    return this.tilemap.colRowToScenePosition(column, 0).x;
  }
  private isThere(column: number): boolean {
    return this.tilemap.getValue(column, 0) >= 0;
  }
  private stop(): void {
    this.state = CatchPlayerState.Idle;
    this.running = false;
    this.going = this.target = null;
    this.facing = CharacterDirection.Up;
  }
}
