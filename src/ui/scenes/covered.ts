import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';

/** Who fills the screen, each with the scene that rests behind it. */
const covers = new Map<object, string>();

/** The scene neither draws nor moves until everybody who covers it has gone. */
export function coverScene(by: object): void {
  const manager = SceneMgr.getInstance();
  covers.set(by, manager.enteredScene);
  manager.setActive(false);
}
export function uncoverScene(by: object): void {
  const scene = covers.get(by), manager = SceneMgr.getInstance();
  if (!covers.delete(by) || covers.size) return;
  // Another scene, or the same one entered again, begins by itself.
  if (scene === manager.enteredScene) manager.setActive(true);
}
