import { playerState } from '@/config/higher-layers.ts';
import { GetDirectTable } from '@/config/tables/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { parts } from '@/platform/ui/index.ts';
import { closePopups, closeWindow, getFramedPopups } from '../windows/registry.ts';
import { Win } from '../windows/win.ts';
import { getSourceRoute } from '../navigation/route-registry.ts';
import { showNotOpenYet } from '../navigation/navigate.ts';

/** Lists the ways to get an item, each with a button that leads there. */
export class UI_通用_获取途径 extends Win('通用/通用_获取途径') {
  override configRes = ['direct', 'merge'];
  /** Above the windows in which items can be tapped, such as the tasks. */
  override layerName = LayerName.PopUp;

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
    // Pop-ups such as the tasks would cover the window to which the source leads, so they close, unless the source is locked or leads back to them.
    const covering = getFramedPopups().filter((popup) => popup !== this && popup.layerName !== LayerName.Normal);
    for (const { view } of covering) view!.visible = false;
    const isLocked = (getSourceRoute(source) ?? showNotOpenYet)({ itemId, param }) === false;
    if (isLocked) for (const { view } of covering) view!.visible = true;
    else closePopups(covering.filter(({ view }) => view?.visible === false));
    this.closeWin();
  }
}
