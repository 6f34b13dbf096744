import type { SceneClass } from './scene-mgr.ts';

/** Scenes by name: a feature can open the scene of another feature without importing it. Each feature's `init.ts` registers its own. */
const sceneClasses = new Map<string, SceneClass>();

export function registerScene(scene: SceneClass): void {
  sceneClasses.set(scene.key, scene);
}

/** Returns null for an unknown name, which a data table may contain. `getSceneClass` throws instead. */
export function findSceneClass(key: string): SceneClass | null {
  return sceneClasses.get(key) ?? null;
}

export function getSceneClass(key: string): SceneClass {
  const scene = sceneClasses.get(key);
  if (!scene) throw new Error(`unknown scene ${key}: its feature must pass it to registerScene in init.ts`);
  return scene;
}
