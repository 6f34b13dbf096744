import { playerState } from '@/config/higher-layers.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ItemId } from '@/framework/ids.ts';
import type { UIButton, UIComponent, UIList } from '@/platform/ui/index.ts';
import { UIMgr } from './UIMgr.ts';

/** The bar at the top of a window that shows how much the player has of some currencies. Each row's name is the item id of its currency. */
export class CostBar {
  constructor(readonly list: UIList, private readonly queue: string) {
    this.bindPlusButtons();
  }

  refresh(): void {
    for (const button of this.rows) showAmount(button, Number(button.name));
  }

  setItems(itemIds: readonly number[]): void {
    this.list.removeChildrenToPool();
    for (const id of itemIds) this.list.addItemFromPool()!.name = String(id);
    this.bindPlusButtons();
    this.refresh();
  }

  /** Shows or hides the plus signs. A tap on a plus sign calls `add`; by default it opens the window that exchanges other items for this one. */
  showAdd(on: boolean, add = (item: number) => UIMgr.getInstance().open兑换物品界面(this.queue, item)): void {
    for (const button of this.rows) button.getController('ctrl_showadd')?.setSelectedPage(String(on));
    this.bindPlusButtons(add);
  }
  /**
   * Without `add`, a plus sign shows the ways to get more of its item. In the review edition, which the app stores' reviewers see,
   * only crystals then have a plus sign.
   */
  private bindPlusButtons(add?: (item: number) => void): void {
    const isReview = CopyrightMgr.getInstance().isCopyright;
    for (const button of this.rows) {
      const item = Number(button.name);
      setChildClick(button, 'btn_add', () => (add ? add(item) : UIMgr.getInstance().openWaysToGet(item)));
      // Rows are reused: the sign may still be set for another item.
      if (!add) button.getController('ctrl_showadd')?.setSelectedPage(String(!isReview || item === ItemId.水晶));
    }
  }

  private get rows(): readonly UIButton[] {
    return this.list.children as UIButton[];
  }
}

/** Shows how much the player has of an item. A tap opens the item's details. */
export function showAmount(button: UIButton, itemId: number): void {
  button.icon = getIconUrlById(itemId);
  button.title = unitConversion(playerState.itemAmount(itemId));
  setChildClick(button, 'btn_bg', () => UIMgr.getInstance().open物品详情(itemId));
}

function setChildClick(button: UIComponent, name: string, fn: () => void): void {
  button.getChild(name)?.setClick(fn);
}
