/*
 * Connects the windows of this folder with the rest of the program. `init` registers the windows
 * and components, then fills the empty functions of `hub` and some of `idlePlay`. Each of these
 * looks the main window up at the time of the call, so calls made while it isn't open do nothing
 * or return null.
 */
import { BattleType, idlePlay } from '@/data/index.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, getUI, getWindow, registerWindows, showUI, UIQueueName } from '@/ui/index.ts';
import { hub } from '../hub-and-walk.ts';
import { UI_战斗_BOSS出现 } from './boss-banner.ts';
import { Extension_战斗进度条 } from './level-progress.ts';
import { VT_战斗_地图关卡 } from './level-row.ts';
import { UI_战斗_地图, UI_战斗_地图关卡 } from './map-windows.ts';
import { Extension_战斗主线任务奖励, VT_战斗_任务描述 } from './task-box.ts';
import { UI_战斗_主界面 } from './window.ts';

const windows = { UI_战斗_主界面, UI_战斗_BOSS出现, UI_战斗_地图, UI_战斗_地图关卡 };
const components = {
  '战斗/战斗_进度条': Extension_战斗进度条,
  '战斗/listitem_地图关卡': VT_战斗_地图关卡,
  '战斗/战斗_通关奖励小窗口': Extension_战斗主线任务奖励,
  '战斗/战斗_任务描述格子': VT_战斗_任务描述,
} as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

const main = () => getUI(UI_战斗_主界面);

export function init(): void {
  bindComponents(components);
  // The two map windows share one queue.
  registerWindows(windows, { UI_战斗_地图: UIQueueName.战斗_地图关卡, UI_战斗_地图关卡: UIQueueName.战斗_地图关卡 });
  // Fills the existing object instead of replacing it, because other modules have already imported
  // it. `satisfies` makes a forgotten function a type error.
  Object.assign(hub, {
    show: () => void showUI(UI_战斗_主界面),
    setTouchable(on) {
      const view = main()?.view;
      if (view) view.touchable = on;
    },
    showFightTv: () => main()?.showFightTv(),
    hideFightTv: () => main()?.hideFightTv(),
    announceBoss: () => void showUI(UI_战斗_BOSS出现),
    plate: (index) => main()?.getPlate(index) ?? null,
    setHudPos: (...place) => main()?.setHudPos(...place),
  } satisfies typeof hub);
  Object.assign(idlePlay, {
    confirmLevelUp: () => press('UI_通用_升级奖励', 'confirm'),
    // Presses the button only after a boss fight that was won, so other results stay open for the
    // player.
    confirmVictory() {
      const result = getWindow('UI_战斗_结算');
      return result?.battleType === BattleType.主线BOSS战斗 && result.ctrl_win.selectedPage === 'true' && press('UI_战斗_结算', 'confirm');
    },
    pressLevelButton: () => main()?.pressNextButton(),
  } satisfies Partial<typeof idlePlay>);
}

/**
 * Clicks a button as the player would, and tells whether there was a visible window with that
 * button.
 */
function press(window: string, button: string): boolean {
  const view = getWindow(window)?.view, child = view?.visible ? view.getChild(button) : null;
  child?.click();
  return !!child;
}
