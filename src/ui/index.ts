export { BaseUI, type ArgsOf, type WindowType } from './base-ui.ts';
export { BaseWin } from './base-win.ts';
export { BaseWin02 } from './base-win02.ts';
export * from './functions.ts';
export { openWindow, registerWindow, windowOf } from './registry.ts';
export { UIManager } from './ui-manager.ts';
export { UIQueueName } from './ui-queues.ts';
export { type Facade, UIMgr } from './UIMgr.ts';
export { LayerName } from '@/framework/constants.ts';
