import { type Node3D, Script, stageToGround } from '@/platform/scene3d/index.ts';
import { type StagePointer, stage } from '@/platform/stage/stage.ts';
import type { CatchPlayer } from './figures/player.ts';

const clamp = (x: number, min: number, max: number) => Math.min(Math.max(x, min), max);

/** The room's camera, which moves only sideways. It follows the player; a watcher drags it with the finger. */
export class CatchCamera {
  minX = -10;
  maxX = 10;
  /** The player whom the camera follows. */
  followPlayer: CatchPlayer | null = null;

  constructor(private readonly camera: Node3D) {}

  getCamera(): Node3D {
    return this.camera;
  }
  setBound(min: number, max: number): void {
    this.minX = min;
    this.maxX = max;
  }
  setPlayer(player: CatchPlayer): void {
    this.followPlayer = player;
    this.moveTo(player.position.x);
  }
  /** Lets a watcher move the camera. Until the first touch it follows `friend`. */
  freeControl(friend: CatchPlayer | null = null): void {
    if (friend) this.setPlayer(friend);
    this.camera.addScript(new WatcherCameraMoveScript(this));
  }
  moveTo(x: number): void {
    this.camera.localPosition.x = clamp(x, this.minX, this.maxX);
  }
  /** Called in each frame after the player was drawn at their new position. */
  update(): void {
    const root = this.followPlayer?.avatar.root;
    if (root) this.moveTo(root.localPosition.x);
  }
  destroy(): void {
    const script = this.camera.getScript(WatcherCameraMoveScript);
    if (script) this.camera.removeScript(script);
  }
}

/** Lets a watcher drag the camera: the spot of the ground that was touched stays under the finger. */
class WatcherCameraMoveScript extends Script {
  /** Last position of the finger on the stage; null while the finger is up. */
  private lastTouch: { x: number; y: number } | null = null;

  constructor(private readonly catchCamera: CatchCamera) {
    super();
  }
  override onAwake(): void {
    stage.on('down', this, this.down);
    stage.on('move', this, this.move);
    stage.on('up', this, this.release);
    stage.on('out', this, this.release);
  }
  override onDestroy(): void {
    stage.offAll(this);
  }

  private down({ x, y }: StagePointer): void {
    this.catchCamera.followPlayer = null;
    this.lastTouch = { x, y };
  }
  private move({ x }: StagePointer): void {
    const { node, lastTouch } = this;
    if (!lastTouch) return;
    const before = stageToGround(node, lastTouch.x, lastTouch.y)?.x, after = stageToGround(node, x, lastTouch.y)?.x;
    lastTouch.x = x;
    if (before !== undefined && after !== undefined) this.catchCamera.moveTo(node.localPosition.x + before - after);
  }
  private release(): void {
    this.lastTouch = null;
  }
}
