import { registerScene } from '@/framework/scene-registry.ts';
import { bindComponent } from '@/platform/ui/index.ts';
import { LoginScene } from './login-scene.ts';
import { UI_登陆_服务器角色列表对象 } from './server-page.ts';

export function init(): void {
  registerScene(LoginScene);
  bindComponent('ui://登陆/btn_登陆_服务器', UI_登陆_服务器角色列表对象);
}
