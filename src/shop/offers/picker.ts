/*
 * Edits a private list of item indexes and hands it back on confirmation. Taps in the item list
 * and on filled slots both go through `toggle`, which changes `picks` and redraws both views.
 */
import type { BackActCommItem } from '@proto';
import { getRechargeInfo } from '@/config/queries/wares.ts';
import { ItemId } from '@/framework/ids.ts';
import { LayerName, Win } from '@/ui/index.ts';
import { fillSlots } from './slots.ts';

/** Lets the player choose the items of a pack. The choice is passed to `onPicked`. */
export class UI_私人定制 extends Win('活动/私人定制') {
  override layerName = LayerName.PopUp;
  private picks: number[] = [];

  override onShow(entry: BackActCommItem, picks: readonly number[], onPicked: (picks: readonly number[]) => void): void {
    const { ui } = this;
    // Copied, because `toggle` pushes into this array and the caller's choice must stay unchanged
    // if the player doesn't confirm.
    this.picks = [...picks];
    ui.item.initByIdNum(ItemId.水晶, getRechargeInfo(entry.Param2)?.Crystal ?? 0);
    ui.item.ShowInfo(false);
    ui.list.fill(entry.Items, (cell, item, i) => {
      cell.Init(item);
      cell.ShowInfo(false);
      cell.showName();
      cell.setClick(() => this.toggle(entry, i));
    });
    ui.btn_ok.setClick(() => {
      onPicked(this.picks);
      this.closeWin();
    });
    this.show(entry);
  }
  private toggle(entry: BackActCommItem, pick: number): void {
    // A second tap removes the item. With `Param1` 2 and picks [0, 4], tapping 4 gives [0], while
    // tapping 5 changes nothing.
    if (this.picks.includes(pick)) this.picks = this.picks.filter((one) => one !== pick);
    else if (this.picks.length < entry.Param1) this.picks.push(pick);
    this.show(entry);
  }
  private show(entry: BackActCommItem): void {
    this.ui.list.children.forEach((cell, i) => cell.showSelect(this.picks.includes(i)));
    fillSlots(this.ui.list_slots, entry, this.picks, (pick) => this.toggle(entry, pick));
  }
}
