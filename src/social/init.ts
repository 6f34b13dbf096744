import { bindComponents, registerWindow } from '@/ui/index.ts';
import { UI_好友_查看他人信息 } from './card.ts';
import { VT_好友_游戏信息条 } from './card-strip.ts';
import { UI_通用_升级奖励 } from './level-up.ts';
import { 玩家信息_主界面 } from './own-info.ts';

declare module '@/ui/registry.ts' {
  interface Windows {
    UI_好友_查看他人信息: UI_好友_查看他人信息;
    UI_通用_升级奖励: UI_通用_升级奖励;
    玩家信息_主界面: 玩家信息_主界面;
  }
}

export function init(): void {
  bindComponents({ '好友/label_好友_游戏信息条': VT_好友_游戏信息条 });
  for (const type of [UI_好友_查看他人信息, UI_通用_升级奖励, 玩家信息_主界面]) registerWindow(type);
}
