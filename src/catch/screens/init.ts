/*
 * Makes the catch screens known to the framework. Two tables list the window classes and the
 * component classes; `init` registers them together with the scene and the red points, and the
 * type declarations are derived from the same tables.
 */
import { registerScene } from '@/framework/scenes/scene-registry.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, registerWindows, UIQueueName } from '@/ui/index.ts';
import { UI_捕捉_超越来袭 } from './excellence/excellence.ts';
import { UI_捕捉_超越来袭玩法介绍 } from './excellence/excellence-rules.ts';
import { VT_人物信息 } from './hud/players.ts';
import { VT_通用_技能图标 } from './hud/skill-button.ts';
import { UI_捕捉_房间界面 } from './hud/window.ts';
import { UI_捕捉_主界面 } from './main-window.ts';
import { UI_捕捉_大师球动画界面 } from './balls/master-ball.ts';
import { UI_捕捉_大师球选择精灵界面 } from './balls/master-choice.ts';
import { UI_弹窗_精灵球不足 } from './balls/no-balls.ts';
import { VT_捕捉_精灵 } from './pet-cell.ts';
import { registerCatchRedPoints } from './red-points.ts';
import { UI_捕捉_探测弹框 } from './radar/radar.ts';
import { UI_捕捉_探测范围, VT_捕捉_探测地图, VT_捕捉_探测精灵 } from './radar/radar-range.ts';
import { UI_捕捉_引导界面 } from './room-guide.ts';
import { UI_捕捉_精灵池 } from './room-pool.ts';
import { CatchScene } from './scene.ts';
import { UI_捕捉_全屏技能效果界面 } from './skill-picture.ts';
import { UI_捕捉_结算_捕捉成功 } from './success.ts';
import { UI_捕捉_提示捕捉概率, UI_捕捉_提示活跃度, UI_捕捉_提示闪光概率 } from './tips.ts';

/**
 * The shorthand keys make each class name the window's registered name, which callers pass as a
 * string, as in `openWindow('UI_捕捉_超越来袭')`. Renaming a class changes that key too.
 */
const windows = {
  UI_捕捉_主界面, UI_捕捉_房间界面, UI_捕捉_精灵池, UI_捕捉_结算_捕捉成功, UI_捕捉_大师球选择精灵界面, UI_捕捉_大师球动画界面, UI_捕捉_全屏技能效果界面, UI_弹窗_精灵球不足,
  UI_捕捉_引导界面, UI_捕捉_提示活跃度, UI_捕捉_提示捕捉概率, UI_捕捉_提示闪光概率, UI_捕捉_超越来袭玩法介绍,
  UI_捕捉_探测弹框, UI_捕捉_探测范围, UI_捕捉_超越来袭,
};
/**
 * Maps a view's path to the class that drives it. One class may serve several views, as the pet
 * cell does for tile and row.
 */
const components = {
  '通用/捕捉_列表_块状子物体': VT_捕捉_精灵, '捕捉/捕捉_列表_普通长条状子物体': VT_捕捉_精灵, '通用/通用_技能图标': VT_通用_技能图标, '捕捉/捕捉_玩家': VT_人物信息,
  '通用/btn_捕捉_探测精灵对象': VT_捕捉_探测精灵, '捕捉/VT_捕捉_探测地图': VT_捕捉_探测地图,
} as const;
/**
 * Merges the tables into the platform's interfaces, so a new entry above is typed without a second
 * list.
 */
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  registerScene(CatchScene);
  registerWindows(windows, { UI_捕捉_探测弹框: UIQueueName.捕捉, UI_捕捉_探测范围: UIQueueName.捕捉 });
  bindComponents(components);
  registerCatchRedPoints();
}
