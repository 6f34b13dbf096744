/*
 * Fills a list cell with one material cost. `showCopies` serves pieces of one known kind,
 * `showOthers` any pieces of a rarity. Both let `initEquip` set the amounts and the shortage
 * marks, then set the pages in which they differ.
 */
import { unitConversion } from '@/config/queries/formats.ts';
import { getName } from '@/config/queries/items.ts';
import type { Equipment } from '@/data/index.ts';
import { parts, type UIComponent } from '@/platform/ui/index.ts';
import { setEquipStarList } from '@/ui/presenters/stars.ts';

/** Cell with one of the costs of a higher quality: how many pieces of equipment, and with how many stars. */
export class EquipCost {
  private readonly ui = parts(this.cell, '背包/背包_升品材料');

  constructor(private readonly cell: UIComponent) {}

  setTapHandler(choose: () => void): void {
    this.cell.setClick(choose);
  }

  /** `item`: id of the pieces; 0 if any piece of a rarity will do. */
  initEquip(item: number, cost: number, has: number): void {
    const { txt_name, txt_cost, vt_item, ctrl } = this.ui;
    txt_cost.setVars({ has: unitConversion(has), cost: unitConversion(cost) });
    ctrl.showName.setPage(item ? 0 : 1);
    if (item) {
      txt_name.text = getName(item) ?? '';
      vt_item.initByIdNum(item, 0);
    }
    vt_item.ShowInfo(false);
    // With 1 of 2 pieces both controllers go to page 1, with 2 of 2 to page 0.
    for (const short of [ctrl.colorStyle, ctrl.showAdd]) short.setPage(has < cost ? 1 : 0);
  }
  showCopies(item: number, cost: number, star: number, chosen: readonly Equipment[]): void {
    this.initEquip(item, cost, chosen.length);
    // The kind is known, so the item shows even before anything is chosen.
    this.ui.ctrl.showItem.setPage(1);
    this.ui.ctrl.hasEquip.setPage(0);
    setEquipStarList(this.ui.list_star, star, chosen.length !== cost);
  }
  showOthers(rarity: number, cost: number, star: number, chosen: readonly Equipment[]): void {
    const { vt_item, loader_rarity, list_star, ctrl } = this.ui, isFull = chosen.length === cost;
    this.initEquip(0, cost, chosen.length);
    // With item 0, `initEquip` leaves the icon alone. The cell may still have one from an earlier
    // draw, so an empty selection has to clear it.
    if (chosen[0]) vt_item.initByIdNum(chosen[0].id, 0);
    else vt_item.icon = '';
    vt_item.ShowInfo(false);
    parts(vt_item, '通用/通用_icon_道具').ctrl.ctrl_rarity.setPage(rarity);
    loader_rarity.setRarityId(rarity);
    // One chosen piece of two already sets the icon, but these pages change only when the cost is
    // fully covered.
    for (const full of [ctrl.hasEquip, ctrl.showItem]) full.setPage(isFull ? 1 : 0);
    setEquipStarList(list_star, star, !isFull);
  }
}
