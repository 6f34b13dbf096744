/*
 * Connects the lower layers to the functions, tables and windows of the higher ones by filling
 * shared objects in place, so modules that have already imported these objects see the new
 * members. The framework can thus open windows or restart the game without importing the code that
 * does it. This has to run before anything calls through those objects.
 */
import * as configTables from '@/config/tables/index.ts';
import { tableSource } from '@/config/table.ts';
import { startup, tables, windows } from '@/framework/higher-layers.ts';
import { getConfigJson } from '@/framework/resources/config-json.ts';
import { bindComponent, uiConfig } from '@/platform/ui/index.ts';
import { _showWait, closeAllUI, closeUI, getUI, showUI } from '@/ui/functions.ts';
import { Extension_过场进度条 } from '@/ui/loading/progress-bar.ts';
import { UI_切换场景加载 } from '@/ui/loading/scene-loading.ts';
import { UI_系统弹框 } from '@/ui/loading/system-dialog.ts';
import { UI_等待菊花 } from '@/ui/loading/spinner.ts';
import type { WindowType } from '@/ui/windows/base-ui.ts';
import { UI_弹框 } from '@/ui/notices/dialog.ts';
import { popups } from '@/ui/notices/popups.ts';
import { UI_滚动提示 } from '@/ui/notices/tips.ts';
import { registerWindows } from '@/ui/windows/registry.ts';
import { UIMgr } from '@/ui/UIMgr.ts';
import { backToLoginScene } from './back-to-login.ts';
import { wirePlayer } from './player-wiring.ts';

/** Fills in what lower layers need from higher ones (see `src/framework/higher-layers.ts`). */
export function wireLayers(start: Pick<typeof startup, 'StartGame' | 'gameReady'>): void {
  tableSource.getConfigJson = getConfigJson;
  Object.assign(tables, configTables);
  // The caller supplies the two start functions; `backToLoginScene` is added here.
  Object.assign(startup, { ...start, backToLoginScene });
  Object.assign(windows, {
    showUI: (type: WindowType, ...args: unknown[]) => showUI(type, ...args),
    closeAllUI,
    showWait: _showWait,
    showLoading: () => showUI(UI_切换场景加载),
    closeLoading: () => closeUI(UI_切换场景加载),
    // The result tells the caller whether the loading window was there to show the progress. If it
    // isn't open, the fraction is dropped.
    showLoadingProgress: (fraction: number) => {
      const window = getUI(UI_切换场景加载);
      window?.OnUpdate(fraction);
      return !!window;
    },
    showDialog: UI_系统弹框.Show,
    showTip: popups.showListTip,
    // `satisfies` gives `items` its type, and makes a missing or mismatched function a type error.
    showRewards: (items) => UIMgr.getInstance().showRewardItemsPopup(items),
  } satisfies typeof windows);
  // The shorthand turns each identifier into the registered key, so renaming an import here also
  // changes the name of its window.
  registerWindows({ UI_切换场景加载, UI_系统弹框, UI_等待菊花, UI_滚动提示, UI_弹框 });
  // The other operations of `UIMgr` are added when the game's code is loaded.
  UIMgr.add(popups);
  wirePlayer();
  uiConfig.wheelStep = 15;
  uiConfig.tooltipsComponent = 'ui://通用/通用_默认ToolTips';
  bindComponent('ui://通用/bar_进度条', Extension_过场进度条);
}
