import type { ArgsOf, BaseUI, WindowType } from './windows/base-ui.ts';
import { UIManager } from './windows/ui-manager.ts';

const getUiManager = () => UIManager.getInstance();

/** Opens a window, or shows it again if it is open. `args` are those of its `onShow`. Its files must be loaded. */
export function showUI<W extends BaseUI>(type: WindowType<W>, ...args: ArgsOf<W>): W {
  return getUiManager().showUI(type, false, '', false, true, args) as W;
}
/** Like `showUI`, but loads the window's files first. Returns null if they are still loading: the window then opens later. */
export function showUIAsync<W extends BaseUI>(type: WindowType<W>, ...args: ArgsOf<W>): W | null {
  return getUiManager().showUI(type, false, '', true, true, args) as W | null;
}
/** Opens one more window of the class, even if one is open. */
export function showUIWithNewInstance<W extends BaseUI>(type: WindowType<W>, ...args: ArgsOf<W>): W {
  return getUiManager().showUI(type, true, '', false, true, args) as W;
}
/** Opens a window in a queue: the previous window of the queue closes, and comes back when this one closes. */
export function showUIWithQueue<W extends BaseUI>(type: WindowType<W>, queueName: string, ...args: ArgsOf<W>): W {
  return getUiManager().showUI(type, false, queueName, false, true, args) as W;
}
export function showUIWithQueueAsync<W extends BaseUI>(type: WindowType<W>, queueName: string, ...args: ArgsOf<W>): W | null {
  return getUiManager().showUI(type, false, queueName, true, true, args) as W | null;
}

export function closeUI(type: WindowType): void {
  getUiManager().closeUI(type, true);
}
export function closeUIInstance(window: BaseUI | null): void {
  getUiManager().closeUIInstance(window);
}
export function closeAllUI(force = false): void {
  getUiManager().closeAllUI(force);
}
/** Forgets the windows of a queue, so that none of them comes back. `closeAll` also closes those that are open. */
export function clearUIQueue(queueName: string, closeAll: boolean): void {
  getUiManager().clearQueueUI(queueName, closeAll);
}

export function getUI<W extends BaseUI>(type: WindowType<W>): W | null {
  return getUiManager().getUI(type) as W | null;
}
export function checkIsActive(type: WindowType): boolean {
  return getUiManager().checkIsActive(type);
}
export function getUIByComponentName(name: string): BaseUI | null {
  return getUiManager().getUIByComponentName(name);
}
export function _showWait(on: boolean): void {
  getUiManager().showWait(on);
}
