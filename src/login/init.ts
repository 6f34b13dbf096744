import { registerScene } from '@/framework/scene-registry.ts';
import { LoginScene } from './login-scene.ts';

export function init(): void {
  registerScene(LoginScene);
}
