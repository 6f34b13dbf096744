import type { SceneClass } from './scene-mgr.ts';

/** Scenes by name, so that one feature leads to another's without importing it; each feature's `init.ts` registers its own. */
const scenes = new Map<string, SceneClass>();

export function registerScene(scene: SceneClass): void {
  scenes.set(scene.key, scene);
}

/** For names that come from tables. */
export function findScene(key: string): SceneClass | null {
  return scenes.get(key) ?? null;
}

export function sceneOf(key: string): SceneClass {
  const scene = scenes.get(key);
  if (!scene) throw new Error(`no scene named ${key} is registered`);
  return scene;
}
