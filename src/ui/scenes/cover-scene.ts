import { SceneMgr } from '@/framework/scenes/scene-mgr.ts';

/** Key: what covers the screen, such as a window; value: the scene that is paused behind it. */
const coveredScenes = new Map<object, string>();

/** Pauses the scene, so that it neither draws nor moves until everything that covers it has called `uncoverScene`. */
export function coverScene(by: object): void {
  const manager = SceneMgr.getInstance();
  coveredScenes.set(by, manager.enteredSceneKey);
  manager.setActive(false);
}
export function uncoverScene(by: object): void {
  const scene = coveredScenes.get(by), manager = SceneMgr.getInstance();
  if (!coveredScenes.delete(by)) return;
  // Only the scene that was covered has to be resumed, and only if nothing else covers it: a scene entered since is active already.
  if (scene === manager.enteredSceneKey && ![...coveredScenes.values()].includes(scene)) manager.setActive(true);
}
