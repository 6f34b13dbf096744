/*
 * Registers the idle scene `BattleScene` when `init` is called.
 */
import { registerScene } from '@/framework/scene-registry.ts';
import { BattleScene } from './battle-scene.ts';

export function init(): void {
  registerScene(BattleScene);
}
