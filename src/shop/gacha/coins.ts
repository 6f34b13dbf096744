/*
 * Offers fixed pack sizes of a machine's coin. The window picks the matching shop rows and passes
 * only their ids on; each cell looks up its own row, shows it and opens the purchase window.
 */
import { ShopItem } from '@proto';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import { GetGashaponShopItemInfo, getShopItemInfo } from '@/config/queries/shop.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { UIQueueName, Win } from '@/ui/index.ts';
import { openWindowInQueue } from '@/ui/navigation/navigate.ts';

/** Sells the coins of a machine, one or ten at a time. */
export class UI_扭蛋机_兑换弹窗 extends Win('扭蛋机/扭蛋机_兑换弹窗') {
  override configRes = ['getgashapon', 'kivamart'];

  override onShow(machine: number): void {
    const goods = GetGashaponShopItemInfo(machine) ?? [], { item1, item2 } = this.ui;
    for (const [cell, count] of [[item1, 1], [item2, 10]] as const) {
      // Matches by pack size, not by position. If a machine sells packs of 1 and 5, the first cell
      // is shown and the second is hidden, as no row has 10.
      const row = goods.find(({ Itemnum }) => Itemnum === count);
      cell.visible = !!row;
      if (row) cell.init(row.Shopid);
    }
  }
}

export class VT_扭蛋机_兑换币 extends UIComponent {
  private readonly ui = parts(this, '扭蛋机/扭蛋机_兑换item');

  init(ShopId: number): void {
    const row = getShopItemInfo(ShopId), { item, txt_name, btn_buy } = this.ui;
    // An unknown id leaves the cell as it was.
    if (!row) return;
    item.initByIdNum(row.Itemid, row.Itemnum);
    txt_name.text = `${getItemNameById(row.Itemid) ?? ''} ×${row.Itemnum}`;
    // Only the first entry of `Buytype` and `Buynum` is shown as the price.
    btn_buy.icon = getIconUrlById(row.Buytype[0] ?? 0);
    btn_buy.title = String(row.Buynum[0] ?? '');
    btn_buy.setClick(() => openWindowInQueue('UI_商店_购买', UIQueueName.商店, ShopItem.create({ ShopId, BuyNum: row.Itemnum })));
  }
}
