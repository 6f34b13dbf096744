import type { BackActCommItem } from '@proto';
import { DAILY_PACK_CONDITION } from '@/config/queries/activities.ts';
import { clientFormat } from '@/config/queries/formats.ts';
import { getRechargeInfo } from '@/config/queries/wares.ts';
import { PayMgr } from '@/data/shop/pay.ts';
import { ItemId } from '@/framework/ids.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { showUI } from '@/ui/index.ts';
import { UI_私人定制 } from './picker.ts';
import { fillSlots } from './slots.ts';

/** Row of a pack whose items the player chooses. */
export class VT_自选礼包_listitem extends UIComponent {
  entry: BackActCommItem | undefined;
  onBought: () => void = () => {};
  private readonly ui = parts(this, '活动/listitem_礼包');

  get isSoldOut(): boolean {
    return !!this.entry && this.entry.Condition > 0 && this.entry.Progress >= this.entry.Condition;
  }
  init(entry: BackActCommItem): void {
    const { ui } = this, ware = getRechargeInfo(entry.Param2);
    this.entry = entry;
    ui.txt_name.setVars({ num: ware?.Rmb ?? '' });
    ui.txt_limit.visible = entry.Condition > 0;
    ui.txt_limit.setVars({ cur: entry.Progress, max: entry.Condition });
    ui.item.initByIdNum(ItemId.水晶, ware?.Crystal ?? 0);
  }
  refresh(picks: readonly number[]): void {
    const { ui, entry } = this;
    if (!entry) return;
    const open = () => showUI(UI_私人定制, entry, picks);
    ui.ctrl.state.setPage(this.isSoldOut ? 'finish' : picks.length === entry.Param1 ? 'buy' : 'pick');
    fillSlots(ui.list_slots, entry, picks, open, this.isSoldOut ? null : open);
    ui.btn_go.setClick(open);
    ui.btn_buy.setClick(() => PayMgr.getInstance().purchase3(entry.Param2, [...picks], () => this.onBought()));
  }
}

/** Row of a pack with fixed items. */
export class VT_直购礼包_listitem extends UIComponent {
  onBought: () => void = () => {};
  private readonly ui = parts(this, '活动/listitem_直购礼包');

  init({ Items, Condition, Progress, Param1, Param2 }: BackActCommItem): void {
    const { txt_name, txt_limit, list, btn_buy } = this.ui, price = getRechargeInfo(Param2)?.Rmb ?? '';
    txt_name.setVars({ num: price });
    list.fill(Items, (cell, item) => cell.Init(item));
    txt_limit.text = clientFormat(Condition === DAILY_PACK_CONDITION ? '每日限购' : '限购', Progress, Param1);
    btn_buy.title = `¥${price}`;
    btn_buy.enabled = !Param1 || Progress < Param1;
    btn_buy.setClick(() => PayMgr.getInstance().purchase(Param2, () => this.onBought()));
  }
}
