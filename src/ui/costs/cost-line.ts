import { playerState } from '@/config/above.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { UIButton } from '@/platform/ui/index.ts';
import type { VT_背包_道具 } from '../common/item-cell.ts';
import { setVars, turn, write } from '../presenters/host.ts';

/** One cost: what the bag holds, over what is asked. */
export class VT_通用_消耗物品1 extends UIButton {
  /** Answers whether the bag covers it. */
  init({ id, num }: CostEntry): boolean {
    return this.show(id, num, playerState.itemAmount(id));
  }

  protected show(id: number, cost: number, has: number): boolean {
    const item = this.getChild('vt_item') as VT_背包_道具 | null;
    if (id) item?.initByIdNum(id, has);
    item?.ShowInfo(false);
    turn(this, 'style_showcost', has < cost ? 1 : 0);
    setVars(this, { has: unitConversion(has), cost: unitConversion(cost) });
    return has >= cost;
  }
}

/** The same with the item's name, and for equipment with stars. */
export class VT_通用_消耗物品 extends VT_通用_消耗物品1 {
  override init(cost: CostEntry): boolean {
    this.mark(false, 0, false);
    write(this, 'text_name', getItemNameById(cost.id) ?? '');
    return super.init(cost);
  }
  initEquip(id: number, cost: number, has: number, star: number, showType: boolean): void {
    this.mark(has < cost, star, showType);
    if (id) write(this, 'text_name', getItemNameById(id) ?? '');
    this.show(id, cost, has);
  }
  private mark(dark: boolean, star: number, showType: boolean): void {
    turn(this, 'showBlak', dark ? 1 : 0);
    turn(this, 'star', star);
    turn(this, 'showType', showType ? 1 : 0);
  }
}
