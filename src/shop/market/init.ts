/*
 * Registers the market's windows, its row components and the red point for new exchange records,
 * and adds their types to the view interfaces.
 */
import { data } from '@/data/index.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { bindComponents, RedPointConst, registerRedPoints, registerWindows, UIQueueName } from '@/ui/index.ts';
import { Extension_兑换物品, UI_通用_兑换物品弹窗 } from './exchange.ts';
import { UI_主城_精灵球集市 } from './hub.ts';
import { VT_集市_兑换记录, VT_集市_精灵球买卖信息, VT_集市_精灵球买卖信息大, VT_置换_item } from './rows.ts';
import { UI_主城_集市_兑换记录, UI_主城_集市_精灵球置换, UI_主城_集市_金币集市 } from './windows.ts';

/**
 * Kept apart from the general exchange dialog, because init puts just these four windows into the
 * market's queue.
 */
const marketWindows = { UI_主城_精灵球集市, UI_主城_集市_金币集市, UI_主城_集市_精灵球置换, UI_主城_集市_兑换记录 };
const windows = { ...marketWindows, UI_通用_兑换物品弹窗 };
/**
 * The keys are component names; the two 精灵球买卖信息 names must match those that the hub's item
 * provider builds.
 */
const components = {
  '通用/通用_extension_兑换物品': Extension_兑换物品,
  '主城/VT_精灵球买卖信息': VT_集市_精灵球买卖信息,
  '主城/VT_精灵球买卖信息_大': VT_集市_精灵球买卖信息大,
  '主城/VT_置换_item': VT_置换_item,
  '主城/VT_兑换记录': VT_集市_兑换记录,
} as const;
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
  interface UiClasses extends InstancesOf<typeof components> {}
}

export function init(): void {
  bindComponents(components);
  registerWindows(windows, Object.fromEntries(Object.keys(marketWindows).map((name) => [name, UIQueueName.集市_精灵球市场])));
  registerRedPoints({ [RedPointConst.MAIN_CITY_TITLE_MARKET]: () => !!data().marketData.isGetNewRecord() });
}
