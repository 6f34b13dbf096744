import { playerState } from '@/config/above.ts';
import { GetDirectTable } from '@/config/tables/index.ts';
import { parts, type UILabel } from '@/platform/ui/index.ts';
import { closeWindow } from '../registry.ts';
import { Win } from '../win.ts';
import { sourceRoute } from '../roads/registry.ts';
import { showClosed } from '../roads/road.ts';
import type { VT_通用_道具及描述 } from './item-intro.ts';

/** The ways to get an item; each leads there. */
export class UI_通用_获取途径 extends Win('通用/通用_获取途径') {
  override configRes = ['direct', 'merge'];

  override onShow(itemId: number): void {
    closeWindow('UI_背包_物品详情');
    const { vt_ItemInfo, list } = this.ui;
    (vt_ItemInfo as VT_通用_道具及描述).init({ id: itemId, count: playerState.itemAmount(itemId) });
    list.removeChildrenToPool();
    const { Change_ui = [], Des = [], Access_icon = [], Prama = [] } = GetDirectTable().Get(itemId) ?? {};
    Change_ui.forEach((source, i) => {
      const row = list.addItemFromPool() as UILabel;
      row.title = Des[i] ?? source;
      row.icon = Access_icon[i] ?? '';
      const { go } = parts(row, '通用/通用_获取途径.list');
      go.clearClick();
      go.onClick(this, () => this.lead(source, itemId, Prama[i] ?? 0));
    });
  }

  private lead(source: string, itemId: number, param: number): void {
    (sourceRoute(source) ?? showClosed)({ itemId, param });
    this.closeWin();
  }
}
