import type { Updatable } from './frame-updates.ts';
import type { Node3D } from './node.ts';

/** Behaviour attached to a node with `node.addScript(…)`. */
export abstract class Script implements Updatable {
  /** Set when the script is attached. */
  node: Node3D;

  /** Called once, when the script is attached. */
  onAwake(): void {}
  /** Called when the node becomes visible: it and all its parents are active, and the scene is shown. */
  onEnable(): void {}
  onDisable(): void {}
  /** Called in every frame of the game clock while the node is visible. */
  onUpdate(_seconds: number): void {}
  onDestroy(): void {}

  update(seconds: number): void {
    this.onUpdate(seconds);
  }
}
