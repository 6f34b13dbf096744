import { playerState } from '@/config/above.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ItemId } from '@/framework/ids.ts';
import type { UIButton, UIComponent, UIList } from '@/platform/ui/index.ts';
import { UIMgr } from './UIMgr.ts';

/** The amounts of currencies at the top of a window; its rows are named by item id. */
export class CostBar {
  constructor(readonly list: UIList, private readonly queue: string) {
    this.bindPlus();
  }

  refresh(): void {
    for (const button of this.rows) showAmount(button, Number(button.name));
  }

  setItems(itemIds: readonly number[]): void {
    this.list.removeChildrenToPool();
    for (const id of itemIds) this.list.addItemFromPool()!.name = String(id);
    this.bindPlus();
    this.refresh();
  }

  /** The plus signs lead to the exchange of the item, in the window's own queue, or where the window says. */
  showAdd(on: boolean, add = (item: number) => UIMgr.getInstance().open兑换物品界面(this.queue, item)): void {
    for (const button of this.rows) button.getController('ctrl_showadd')?.setSelectedPage(String(on));
    this.bindPlus(add);
  }
  /** While the window says nothing else they lead to where there is more; under review that is told of crystals alone. */
  private bindPlus(add?: (item: number) => void): void {
    const isReview = CopyrightMgr.getInstance().isCopyright;
    for (const button of this.rows) {
      const item = Number(button.name);
      rebind(button, 'btn_add', () => (add ? add(item) : UIMgr.getInstance().getMore(item)));
      // The row may have been another item's.
      if (!add) button.getController('ctrl_showadd')?.setSelectedPage(String(!isReview || item === ItemId.水晶));
    }
  }

  private get rows(): readonly UIButton[] {
    return this.list.children as UIButton[];
  }
}

/** The player's amount of an item; a tap shows the item. */
export function showAmount(button: UIButton, itemId: number): void {
  button.icon = getIconUrlById(itemId);
  button.title = unitConversion(playerState.itemAmount(itemId));
  rebind(button, 'btn_bg', () => UIMgr.getInstance().open物品详情(itemId));
}

function rebind(button: UIComponent, name: string, fn: () => void): void {
  button.getChild(name)?.setClick(fn);
}
