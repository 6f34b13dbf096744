/*
 * Hooks the login into the framework: init registers the scene, binds component classes to the
 * names of their UI resources and registers two windows.
 */
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { Extension_刘海屏适配 } from '@/ui/hud/small-components.ts';
import { bindComponents } from '@/ui/windows/components.ts';
import { registerWindows } from '@/ui/windows/registry.ts';
import { LoginScene } from './login-scene.ts';
import { UI_登陆_主界面 } from './main-window.ts';
import { 开场白 } from './opening-speech.ts';
import { UI_登陆_服务器角色列表对象 } from './server-page.ts';

/**
 * One object serves both the type declaration below and the binding in init, so a component's
 * static type can't differ from the class bound at run time.
 */
const components = { '登陆/btn_登陆_服务器': UI_登陆_服务器角色列表对象 } as const;
declare module '@/platform/ui/files/views.ts' {
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  registerScene(LoginScene);
  bindComponents(components);
  // The classes of the other shared components are bound once the game's code is loaded.
  bindComponents({ '通用/通用_刘海屏适配': Extension_刘海屏适配 });
  registerWindows({ UI_登陆_主界面, 开场白 });
}
