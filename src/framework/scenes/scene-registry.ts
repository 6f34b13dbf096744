import type { SceneClass } from './scene-mgr.ts';

/** Scenes by name: a feature can open the scene of another feature without importing it. Each feature's `init.ts` registers its own. */
const scenes = new Map<string, SceneClass>();

export function registerScene(scene: SceneClass): void {
  scenes.set(scene.key, scene);
}

/** Returns null for an unknown name, which a data table may contain. `sceneOf` throws instead. */
export function findScene(key: string): SceneClass | null {
  return scenes.get(key) ?? null;
}

export function sceneOf(key: string): SceneClass {
  const scene = scenes.get(key);
  if (!scene) throw new Error(`no scene named ${key} is registered`);
  return scene;
}
