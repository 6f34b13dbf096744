/*
 * Sells one material in chosen amounts. `init` binds the panel to an item, and `draw` sets how
 * many may still be bought. A change of the amount leads to `showPrice`, which stores the `cost`
 * that `buy` later relies on.
 */
import { C2S_ExchangeItem, S2C_ExchangeItem } from '@proto';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getItemExchangeInfo, getItemNameById } from '@/config/queries/items.ts';
import { getExchangeCost, getExchangeLimit } from '@/config/queries/shop.ts';
import { data } from '@/data/index.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { UIMgr } from '@/ui/index.ts';
import { setListBtnStyle } from '@/ui/presenters/costs.ts';
import { sendPetRequest } from '../grow/request.ts';
import type { UI_背包_觉醒材料 } from './awakening/awake-material.ts';

/** The player buys a material with crystals, up to a daily limit. */
export class ExchangePanel extends UIComponent {
  private readonly ui = parts(this, '背包/背包_兑换材料');
  private item = 0;
  /**
   * Price of the chosen amount. Undefined means that nothing can be bought, and `buy` then does
   * nothing.
   */
  private cost: CostEntry | undefined;

  init(window: UI_背包_觉醒材料, item: number): void {
    const { ui } = this, row = getItemExchangeInfo(item)?.[0];
    this.item = item;
    ui.item.initByIdNum(item, 0);
    ui.title.text = getItemNameById(item) ?? '';
    ui.setnum.init(0, 1, row?.StepSize || 1, row?.OtherSize);
    ui.setnum.onValueChangeCallBack = () => this.showPrice();
    ui.btn_buy.setClick(() => this.buy(window));
  }
  draw(): void {
    const { ui, item } = this, { playerData } = data();
    // A limit of 30 with 12 bought leaves 18. The lower bound keeps the result at 0 if the limit
    // falls below the number already bought.
    const left = Math.max(0, getExchangeLimit(item, playerData.vip) - playerData.getExchangeNumOfVariablesMap(item));
    ui.text_left.setVars({ left });
    ui.setnum.setMax(left);
  }
  private showPrice(): void {
    const { value: count, max } = this.ui.setnum;
    // The amount can exceed the maximum, for instance 1 with 0 left, and then there is no price.
    this.cost = count <= max ? getExchangeCost(this.item, count) : undefined;
    setListBtnStyle(this.ui.btn_buy, this.cost && [this.cost]);
  }
  private buy(window: UI_背包_觉醒材料): void {
    const { cost, item } = this;
    if (!cost) return;
    sendPetRequest(window, C2S_ExchangeItem.create({ ItemId: item, ItemCount: this.ui.setnum.value }), S2C_ExchangeItem, ({ Reward }) => Reward && UIMgr.getInstance().showListTipRewardItem(Reward.ItemId, Reward.ItemNum), {
      notEnough: () => UIMgr.getInstance().showGetWayByCost([cost]),
    });
  }
}
