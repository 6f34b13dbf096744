/*
 * Registers the bag scene once `init` is called.
 */
import { registerScene } from '@/framework/scene-registry.ts';
import { BagScene } from './bag-scene.ts';

export function init(): void {
  registerScene(BagScene);
}
