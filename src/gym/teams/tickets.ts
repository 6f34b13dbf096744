import { AdType } from '@/config/enums.ts';
import { ItemId } from '@/framework/ids.ts';
import type { UIButton } from '@/platform/ui/index.ts';
import { type BaseUI, openWindow } from '@/ui/index.ts';

/** Key: item id of a ticket; value: the ad that gives one more. */
const TICKET_ADS: Partial<Record<number, AdType>> = { [ItemId.道馆挑战券]: AdType.道馆挑战券, [ItemId.道馆训练券]: AdType.道馆训练券 };

/** Makes the plus buttons of a window's ticket counters offer more tickets. */
export function bindTicketButtons(window: BaseUI): void {
  for (const row of window.Label_cost?.children ?? []) {
    const item = Number(row.name), ad = TICKET_ADS[item];
    if (ad !== undefined) (row as UIButton).getChild('btn_add')?.setClick(() => openWindow('UI_通用_广告购买弹窗', ad, item));
  }
}
