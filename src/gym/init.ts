/*
 * Registers the gym's scene class with the scene registry when called.
 */
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import { GymScene } from './gym-scene.ts';

export function init(): void {
  registerScene(GymScene);
}
