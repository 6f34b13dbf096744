/*
 * Makes the catch scene known to the scene registry once `init` runs.
 */
import { registerScene } from '@/framework/scene-registry.ts';
import { CatchScene } from './catch-scene.ts';

export function init(): void {
  registerScene(CatchScene);
}
