import type { Live } from './live.ts';
import type { Node3D } from './node.ts';

/** Behaviour attached to a node with `node.addScript(…)`. */
export abstract class Script implements Live {
  /** Set when the script is attached. */
  node: Node3D;

  /** Once, when attached. */
  onAwake(): void {}
  /** When the node begins to show: it and all above it are active, and the scene is shown. */
  onEnable(): void {}
  onDisable(): void {}
  /** Every frame of the game clock while the node shows. */
  onUpdate(_seconds: number): void {}
  onDestroy(): void {}

  update(seconds: number): void {
    this.onUpdate(seconds);
  }
}
