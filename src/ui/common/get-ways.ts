import { playerState } from '@/config/higher-layers.ts';
import { GetDirectTable } from '@/config/tables/index.ts';
import { parts } from '@/platform/ui/index.ts';
import { closeWindow } from '../windows/registry.ts';
import { Win } from '../windows/win.ts';
import { getSourceRoute } from '../navigation/route-registry.ts';
import { showNotOpenYet } from '../navigation/navigate.ts';

/** Lists the ways to get an item, each with a button that leads there. */
export class UI_通用_获取途径 extends Win('通用/通用_获取途径') {
  override configRes = ['direct', 'merge'];

  override onShow(itemId: number): void {
    closeWindow('UI_背包_物品详情');
    const { vt_ItemInfo, list } = this.ui;
    vt_ItemInfo.init({ id: itemId, count: playerState.itemAmount(itemId) });
    parts(vt_ItemInfo).way.visible = false;
    const { Change_ui = [], Des = [], Access_icon = [], Prama = [] } = GetDirectTable().Get(itemId) ?? {};
    list.fill(Change_ui, (row, source, i) => {
      row.title = Des[i] ?? source;
      row.icon = Access_icon[i] ?? '';
      parts(row).go.setClick(() => this.goToSource(source, itemId, Prama[i] ?? 0));
    });
  }

  private goToSource(source: string, itemId: number, param: number): void {
    (getSourceRoute(source) ?? showNotOpenYet)({ itemId, param });
    this.closeWin();
  }
}
