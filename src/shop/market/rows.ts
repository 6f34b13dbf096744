/*
 * Fills the market's rows from server entries and config rates. The ball rows share one path:
 * `Init` splits an entry with `getMarketGoods`, passes the items to `showItems`, which the large
 * row overrides, then sets price, limit and buy button. The exchange row turns a chosen count into
 * amounts on both sides, and the record row formats one past trade. Rows send no requests
 * themselves: buying and swapping go through callbacks from their owner.
 */
import type { BackActCommItem, ExchangeRecord } from '@proto';
import { timeFormat, unitConversion, unitDate } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemNameById } from '@/config/queries/items.ts';
import type { BallExchangeConfig } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { ItemId } from '@/framework/ids.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { BaseVT } from '@/ui/cells/item-cell.ts';
import { getMarketGoods, isSoldOut } from '../goods/goods.ts';

/** Row for one kind of ball. Its subclass shows a bundle of several items. */
export class VT_集市_精灵球买卖信息 extends BaseVT {
  private readonly ui = parts(this, '主城/VT_精灵球买卖信息');
  /**
   * Read at the moment of the tap, so the owner may assign it before or after `Init`.
   */
  onBuy: () => void = () => {};

  override Init(entry: BackActCommItem): void {
    const { ctrl, txt_price, txt_count, btn_comfirm } = this.ui, { price, left, ...goods } = getMarketGoods(entry), { Param1, Condition } = entry;
    this.showItems(goods.items);
    btn_comfirm.icon = getIconUrlById(price.id);
    btn_comfirm.title = unitConversion(price.num);
    ctrl.discount.setPage(Param1 > 0 ? '特价' : Condition ? '有限' : '无');
    txt_price.setVars({ price: unitConversion(Param1) });
    ctrl.limit.setPage(Condition > 0);
    txt_count.setVars({ count: left ?? 0 });
    // Puts the goods back together, because `price` and `left` were split off above and
    // `isSoldOut` takes the whole object.
    btn_comfirm.enabled = !isSoldOut({ ...goods, price, left });
    btn_comfirm.setClick(() => this.onBuy());
  }
  protected showItems([item]: ReturnType<typeof getMarketGoods>['items']): void {
    if (!item) return;
    this.ui.label_icon.initByIcost(item);
    this.title = getItemNameById(item.id) ?? '';
  }
}

export class VT_集市_精灵球买卖信息大 extends VT_集市_精灵球买卖信息 {
  private readonly largeUi = parts(this, '主城/VT_精灵球买卖信息_大');

  /**
   * Called from the inherited `Init`, so a bundle gets its items here while price and limit are
   * set by the base class.
   */
  protected override showItems(items: ReturnType<typeof getMarketGoods>['items']): void {
    this.largeUi.list.fill(items, (cell, item) => cell.initByIcost(item));
  }
  setTime(left: number): void {
    this.largeUi.txt_time.setVars({ time: timeFormat(left) });
  }
}

/** Row that exchanges balls of one kind for another, at a fixed rate. */
export class VT_置换_item extends UIComponent {
  private readonly ui = parts(this, '主城/VT_置换_item');
  private rate: BallExchangeConfig | undefined;

  /** Keeps the number that the player has chosen, unless the row showed another rate before. */
  init(rate: BallExchangeConfig, swap: (count: number) => void): void {
    const { ConsumedID, ConsumedNum, ExchangeID, ExchangeNum } = rate, { title, from, to, com_setNum, btn_switch } = this.ui, owned = data().bagData.getItemAmount(ConsumedID);
    title.text = `${ConsumedNum}/${ExchangeNum}`;
    // Set before the number is reset or limited, so a change reported by those calls already uses
    // this rate. At 3 for 1, a count of 4 shows 12 consumed and 4 received.
    com_setNum.onValueChangeCallBack = (count: number) => {
      from.initByIdNum(ConsumedID, count * ConsumedNum);
      to.initByIdNum(ExchangeID, count * ExchangeNum);
    };
    // Compares object identity: a redraw with the same config object keeps the count.
    if (rate !== this.rate) com_setNum.init(0, 1);
    this.rate = rate;
    // Rounds down to whole exchanges: 10 owned at 3 each allows 3.
    com_setNum.setMax(Math.floor(owned / ConsumedNum));
    btn_switch.setClick(() => swap(com_setNum.value));
  }
}

export class VT_集市_兑换记录 extends UIComponent {
  private readonly ui = parts(this, '主城/VT_兑换记录');

  Init({ ExchangeType, ExchangeTime, BallId, BallNum, ExchangePlayerName, ExchangePlayerLevel, ExchangeAMount }: ExchangeRecord): void {
    const { ctrl, txt_state, txt_ball, txt_player, txt_time, label_money } = this.ui;
    ctrl.state.setPage(ExchangeType - 1);
    // Reads the page name that the line above has just selected, so the order matters.
    txt_state.setVars({ sellState: ctrl.state.selectedPage });
    txt_ball.setVars({ ballName: getItemNameById(BallId) ?? '', num: BallNum });
    txt_player.setVars({ playerName: ExchangePlayerName, lv: ExchangePlayerLevel });
    txt_time.setVars({ time: unitDate(ExchangeTime) });
    label_money.icon = getIconUrlById(ItemId.金币);
    // The amount is per ball: 200 for each of 3 balls shows 600.
    label_money.title = unitConversion(ExchangeAMount * BallNum);
  }
}
