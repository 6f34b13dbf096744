/*
 * Draws the two kinds of pack rows and starts their payments. A row with free choice moves between
 * picking, buying and finished, depending on its purchases and the number of picks; the picks live
 * with the caller and come in through `init`. After a payment, both kinds refresh their own
 * activity.
 */
import type { BackActCommItem } from '@proto';
import { DAILY_PACK_CONDITION } from '@/config/queries/activities.ts';
import { clientFormat } from '@/config/queries/formats.ts';
import { getRechargeInfo } from '@/config/queries/wares.ts';
import { ActBackType } from '@/data/index.ts';
import { PayMgr } from '@/data/shop/pay.ts';
import { ItemId } from '@/framework/ids.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { refreshActivity } from '@/ui/activities.ts';
import { showUI } from '@/ui/index.ts';
import { UI_私人定制 } from './picker.ts';
import { fillSlots } from './slots.ts';

/**
 * A `Condition` of 0 means no limit. With 2, the pack is sold out from the second purchase on.
 */
export const isSoldOut = ({ Condition, Progress }: BackActCommItem): boolean => Condition > 0 && Progress >= Condition;

/** Row of a pack whose items the player chooses. */
export class VT_自选礼包_listitem extends UIComponent {
  private readonly ui = parts(this, '活动/listitem_礼包');

  /** `picks`: indexes of the items that the player has chosen. `onPicked` is called with the next choice. */
  init(entry: BackActCommItem, picks: readonly number[], onPicked: (picks: readonly number[]) => void): void {
    const { ui } = this, ware = getRechargeInfo(entry.Param2), isGone = isSoldOut(entry), open = () => showUI(UI_私人定制, entry, picks, onPicked);
    ui.txt_name.setVars({ num: ware?.Rmb ?? '' });
    ui.txt_limit.visible = entry.Condition > 0;
    ui.txt_limit.setVars({ cur: entry.Progress, max: entry.Condition });
    ui.item.initByIdNum(ItemId.水晶, ware?.Crystal ?? 0);
    // Sold out is tested first, so a full choice can't bring back the buy page. If `Param1` is 3,
    // two picks still show `pick` and three show `buy`.
    ui.ctrl.state.setPage(isGone ? 'finish' : picks.length === entry.Param1 ? 'buy' : 'pick');
    // Empty slots of a sold-out pack get no tap action.
    fillSlots(ui.list_slots, entry, picks, open, isGone ? null : open);
    ui.btn_go.setClick(open);
    // Sends a copy, so the order has its own array of picks.
    ui.btn_buy.setClick(() => PayMgr.getInstance().purchase3(entry.Param2, [...picks], () => refreshActivity(ActBackType.Act_Back_Type_自选礼包)));
  }
}

/** Row of a pack with fixed items. */
export class VT_直购礼包_listitem extends UIComponent {
  private readonly ui = parts(this, '活动/listitem_直购礼包');

  init({ Items, Condition, Progress, Param1, Param2 }: BackActCommItem): void {
    const { txt_name, txt_limit, list, btn_buy } = this.ui, price = getRechargeInfo(Param2)?.Rmb ?? '';
    txt_name.setVars({ num: price });
    list.fill(Items, (cell, item) => cell.Init(item));
    // In this kind of pack `Condition` just selects the wording, and the limit is in `Param1`.
    txt_limit.text = clientFormat(Condition === DAILY_PACK_CONDITION ? '每日限购' : '限购', Progress, Param1);
    btn_buy.title = `¥${price}`;
    // A `Param1` of 0 means no limit; with 3, the button is off once `Progress` reaches 3.
    btn_buy.enabled = !Param1 || Progress < Param1;
    btn_buy.setClick(() => PayMgr.getInstance().purchase(Param2, () => refreshActivity(ActBackType.Act_Back_Type_直购礼包)));
  }
}
