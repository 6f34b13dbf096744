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
  if (!covers.delete(by)) return;
  // Another scene begins by itself; who covered that one doesn't hold up this.
  if (scene === manager.enteredScene && ![...covers.values()].includes(scene)) manager.setActive(true);
}
