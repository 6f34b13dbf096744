import { playerState } from '@/config/higher-layers.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';

/** Shows one cost: how much of the item the player has, and how much is needed. */
export class VT_通用_消耗物品1 extends UIButton {
  /** Returns whether the bag covers the cost. */
  init({ id, num }: CostEntry): boolean {
    return this.show(id, num, playerState.itemAmount(id));
  }

  protected show(id: number, cost: number, has: number): boolean {
    const { vt_item: item, ctrl } = parts(this, '通用/通用_消耗道具1');
    if (id) item.initByIdNum(id, has);
    item.ShowInfo(false);
    ctrl.style_showcost.setPage(has < cost ? 1 : 0);
    this.setVars({ has: unitConversion(has), cost: unitConversion(cost) });
    return has >= cost;
  }
}

/** A cost line that also shows the item's name, and the stars of equipment. */
export class VT_通用_消耗物品 extends VT_通用_消耗物品1 {
  private readonly ui = parts(this, '通用/通用_消耗道具');

  override init(cost: CostEntry): boolean {
    this.setPages(false, 0, false);
    this.ui.text_name.text = getItemNameById(cost.id) ?? '';
    return super.init(cost);
  }
  initEquip(id: number, cost: number, has: number, star: number, showType: boolean): void {
    this.setPages(has < cost, star, showType);
    if (id) this.ui.text_name.text = getItemNameById(id) ?? '';
    this.show(id, cost, has);
  }
  private setPages(dark: boolean, star: number, showType: boolean): void {
    const { ctrl } = this.ui;
    ctrl.showBlak.setPage(dark ? 1 : 0);
    ctrl.star.setPage(star);
    ctrl.showType.setPage(showType ? 1 : 0);
  }
}
