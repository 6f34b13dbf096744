import type { SceneClass } from './scene-mgr.ts';

/** Scenes by name: a feature can open the scene of another feature without importing it. Each feature's `init.ts` registers its own. */
const scenes = new Map<string, SceneClass>();

export function registerScene(scene: SceneClass): void {
  scenes.set(scene.key, scene);
}

/** For names from data tables, which may be unknown: returns null for those, while `sceneOf` throws. */
export function findScene(key: string): SceneClass | null {
  return scenes.get(key) ?? null;
}

export function sceneOf(key: string): SceneClass {
  const scene = scenes.get(key);
  if (!scene) throw new Error(`no scene named ${key} is registered`);
  return scene;
}
