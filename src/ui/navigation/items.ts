import { playerState } from '@/config/higher-layers.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { clientFormat } from '@/config/queries/formats.ts';
import { getName } from '@/config/queries/items.ts';
import { data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ItemId } from '@/framework/ids.ts';
import { showUIAsync } from '../functions.ts';
import { UI_通用_获取途径 } from '../common/get-ways.ts';
import { UIMgr } from '../UIMgr.ts';
import { openWindowInQueue, openWindow } from './navigate.ts';

const RECHARGE_WINDOW = 'UI_通用_充值界面';
const DETAILS_WINDOW = 'UI_背包_物品详情';

/** Shows an item's details without the buttons to use it. */
export function showItem(id: number, count: number): void {
  openWindow(DETAILS_WINDOW, { id, count }, true);
}

export const itemRoutes = {
  open物品详情(itemId: number): void {
    openWindow(DETAILS_WINDOW, data().bagData.getItemInfo(itemId));
  },
  open兑换物品界面(queueName: string, itemId: number): void {
    openWindowInQueue('UI_通用_兑换物品弹窗', queueName, itemId);
  },
  /**
   * Shows the ways to get an item. The review edition, which the app stores' reviewers see, has no such list: it shows a tip
   * if the player has fewer than `needed`, or else the item's details.
   */
  open获取途径(itemId: number, needed = 1): void {
    if (!CopyrightMgr.getInstance().isCopyright) showUIAsync(UI_通用_获取途径, itemId);
    else if (playerState.itemAmount(itemId) < needed) UIMgr.getInstance().showListTip(clientFormat('_不足', getName(itemId) ?? ''));
    else itemRoutes.open物品详情(itemId);
  },
  openWaysToGet(itemId: number): void {
    if (itemId === ItemId.水晶) openWindow(RECHARGE_WINDOW);
    else itemRoutes.open获取途径(itemId);
  },
  /** Shows the ways to get the first item of which the player has too few. */
  showGetWayByCost(costs: readonly CostEntry[]): void {
    const short = costs.find(({ id, num }) => playerState.itemAmount(id) < num);
    if (short) itemRoutes.open获取途径(short.id, short.num);
  },
};
