import type { ArgsOf, BaseUI, WindowType } from './windows/base-ui.ts';
import { UIManager } from './windows/ui-manager.ts';

const manager = () => UIManager.getInstance();

/** Opens a window, or shows it again if it is open. `args` are those of its `onShow`. Its files must be loaded. */
export function showUI<W extends BaseUI>(type: WindowType<W>, ...args: ArgsOf<W>): W {
  return manager().showUI(type, false, '', false, true, args) as W;
}
/** Like `showUI`, but loads the window's files first. Returns null if they are still loading: the window then opens later. */
export function showUIAsync<W extends BaseUI>(type: WindowType<W>, ...args: ArgsOf<W>): W | null {
  return manager().showUI(type, false, '', true, true, args) as W | null;
}
/** Opens one more window of the class, even if one is open. */
export function showUIWithNewInstance<W extends BaseUI>(type: WindowType<W>, ...args: ArgsOf<W>): W {
  return manager().showUI(type, true, '', false, true, args) as W;
}
/** Opens a window in a queue: the previous window of the queue closes, and comes back when this one closes. */
export function showUIWithQueue<W extends BaseUI>(type: WindowType<W>, queueName: string, ...args: ArgsOf<W>): W {
  return manager().showUI(type, false, queueName, false, true, args) as W;
}
export function showUIWithQueueAsync<W extends BaseUI>(type: WindowType<W>, queueName: string, ...args: ArgsOf<W>): W | null {
  return manager().showUI(type, false, queueName, true, true, args) as W | null;
}

export function closeUI(type: WindowType): void {
  manager().closeUI(type, true);
}
export function closeUIInstance(window: BaseUI | null): void {
  manager().closeUIInstance(window);
}
export function closeAllUI(force = false): void {
  manager().closeAllUI(force);
}
export function clearUIQueue(queueName: string, closeAll: boolean): void {
  manager().clearQueueUI(queueName, closeAll);
}

export function getUI<W extends BaseUI>(type: WindowType<W>): W | null {
  return manager().getUI(type) as W | null;
}
export function checkIsActive(type: WindowType): boolean {
  return manager().checkIsActive(type);
}
export function getUIByComponentName(name: string): BaseUI | null {
  return manager().getUIByComponentName(name);
}
export function _showWait(on: boolean): void {
  manager().showWait(on);
}
