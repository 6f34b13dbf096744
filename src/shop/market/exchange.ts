/*
 * Exchanges a currency for an item through a component that can be embedded, and a dialog that
 * hosts it. The host calls init with the item first, then draw for each change of data: init sets
 * up the chooser, while draw updates the daily limit and the amount owned. The chooser reports
 * each new count to showPrice, which sets the cost and enables the button. After a successful
 * exchange the component calls onBuyCallBack, which the dialog uses to close itself.
 */
import { C2S_ExchangeItem, S2C_ExchangeItem } from '@proto';
import { playerState } from '@/config/higher-layers.ts';
import { unitConversion } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getItemExchangeInfo, getItemNameById } from '@/config/queries/items.ts';
import { getExchangeCost, getExchangeLimit } from '@/config/queries/shop.ts';
import { data } from '@/data/index.ts';
import { ask } from '@/net/ask.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';

const NO_SECOND_STEP = -1;

/** Exchanges one item for another, in fixed steps and up to a daily limit. */
export class Extension_兑换物品 extends UIComponent {
  onBuyCallBack: () => void = () => {};
  private readonly ui = parts(this, '通用/通用_extension_兑换物品');
  private itemId = 0;

  init(itemId: number): void {
    const { item, chooser, btn_buy } = this.ui, row = getItemExchangeInfo(itemId)?.[0];
    this.itemId = itemId;
    item.initByIdNum(itemId, 0);
    chooser.init(0, 1, row?.StepSize || 1, row?.OtherSize);
    // Here param is the price of one piece: a CurrencyPrice of 10 for an ExchangeNum of 5 gives 2.
    if (row) Object.assign(chooser, { exchangeInfo: row, param: row.CurrencyPrice / row.ExchangeNum });
    chooser.onValueChangeCallBack = (count: number) => this.showPrice(count);
    btn_buy.setClick(() => this.buy(chooser.value));
  }
  draw(): void {
    const { ui, itemId } = this, row = getItemExchangeInfo(itemId)?.[0], { playerData } = data();
    if (!row) return;
    // A limit of 20 with 5 already exchanged leaves 15, which also becomes the chooser's maximum
    // below.
    const max = getExchangeLimit(itemId, playerData.vip), left = max - playerData.getExchangeNumOfVariablesMap(itemId);
    ui.txt_left.setVars({ value: left, max });
    ui.ctrl.color.setPage(left === 0 ? 1 : 0);
    ui.ctrl.style.setPage(row.OtherSize === NO_SECOND_STEP ? 1 : 0);
    ui.label_cost.icon = ui.icon_has.icon = getIconUrlById(row.CurrencyID);
    ui.txt_has.setVars({ has: unitConversion(playerState.itemAmount(row.CurrencyID)) });
    ui.chooser.setMax(left);
  }
  private showPrice(count: number): void {
    const { chooser, btn_buy, label_cost } = this.ui, cost = getExchangeCost(this.itemId, count);
    // The button needs a count above 0 and room for at least one addRate: with an addRate of 10, a
    // maximum of 5 keeps it disabled. Lack of money only turns the price red.
    btn_buy.enabled = chooser.max >= chooser.addRate && count > 0;
    label_cost.title = unitConversion(cost?.num ?? 0);
    parts(label_cost).ctrl.textColor.setPage(cost && cost.num > playerState.itemAmount(cost.id) ? '红' : '白');
  }

  private buy(ItemCount: number): void {
    ask(this, C2S_ExchangeItem.create({ ItemId: this.itemId, ItemCount }), S2C_ExchangeItem, ({ Reward }) => {
      UIMgr.getInstance().showRewardItemsPopup(Reward && [Reward]);
      this.onBuyCallBack();
    }, {
      fail(code) {
        UIMgr.getInstance().showErrorCode(code);
        UIMgr.getInstance().open是否充值();
      },
    });
  }
}

export class UI_通用_兑换物品弹窗 extends Win('通用/通用_兑换弹窗') {
  override configRes = ['exchange'];

  override onShow(itemId: number): void {
    const { ctrl, com_exchange } = this.ui, isSold = !!getItemExchangeInfo(itemId)?.length;
    this.frame!.text = `兑换${getItemNameById(itemId) ?? ''}`;
    ctrl.hide.setPage(isSold ? 0 : 1);
    // An item without an exchange row stops here, so the component is neither set up nor followed.
    if (!isSold) return;
    com_exchange.onBuyCallBack = () => this.closeWin();
    com_exchange.init(itemId);
    this.follow(this.draw);
  }
  private draw(): void {
    this.ui.com_exchange.draw();
  }
}
