/*
 * Popup that describes an item and lets the player open it or merge it in a chosen amount.
 * `onShow` picks a layout by the kind of item, and the layout sets the `type` page, which
 * `confirm`, `chooseGift` and `onAmountChange` read later to decide what applies. That page is
 * thus part of the window's state, along with `item` and `gifts`. Confirming sends a request
 * through `ask`, whose answer shows the rewards and closes the window.
 */
import { C2S_MergeShard, C2S_UseItem, S2C_MergeShard, S2C_UseItem } from '@proto';
import { GiftType } from '@/config/enums.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { creatRewardItem, getDesc, getGiftItems, getGiftType, getItemTypeById, getMergeId, getName, getPiecesMax } from '@/config/queries/items.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemClassify, LayerName } from '@/framework/constants.ts';
import { ask } from '@/net/ask.ts';
import { Handler } from '@/platform/handler.ts';
import { parts } from '@/platform/ui/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { markItemSeen } from '@/data/bag/mark-seen.ts';
import { data } from '@/data/index.ts';

/** A bag entry, or an item with a count. */
interface ShownItem {
  id: number;
  count: number;
  guidS?: string;
}
const MARGIN = 24;

/** Details of an item. If the player has it, they can open it or merge it here. */
export class UI_背包_物品详情 extends Win('通用/通用_物品详情') {
  override configRes = ['item', 'merge', 'drop', 'kivarondrop', 'direct'];
  override layerName: LayerName = LayerName.PopUp;
  private item: ShownItem;
  private gifts: CostEntry[] = [];

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.list_rewards.onClickItem(this, this.chooseGift);
    ui.btn_comfirm.onClick(this, this.confirm);
    ui.com_setNum.onValueChangeCallBack = Handler.create(this, this.onAmountChange, [], false);
  }

  override onShow(item: ShownItem | null, showOnly = false): void {
    if (!item) return this.closeWin();
    const { ui } = this, kind = getItemTypeById(item.id) ?? ItemClassify.NOTINBAG;
    this.item = item;
    ui.label_desc.text = getDesc(item.id) ?? '';
    ui.vt_itemInfo.init(item);
    parts(ui.vt_itemInfo).ctrl.described.setPage(false);
    // Clears what an earlier item may have left. The layouts below come later because they can
    // make the button gray again.
    ui.ctrl.confirmGray.setPage(false);
    if (kind === ItemClassify.PIECES) this.showPieces();
    else if (kind === ItemClassify.OTHER && getGiftType(item.id) !== GiftType.非礼包类道具) this.showGiftPack();
    else this.showPlain();
    // Must follow the layouts, since they set both of these pages themselves.
    if (showOnly) {
      ui.ctrl.setNum.setPage(false);
      ui.ctrl.btnNum.setPage(0);
    }
    this.fitScreen();
    markItemSeen(kind, item.guidS);
  }
  /** Fits the window's height to its content. */
  override fitScreen(): void {
    super.fitScreen();
    const { view, ui: { body } } = this;
    // A body at y 100 with a height of 400 gives 524 with the margin. The width stays, and
    // centering has to wait for the new size.
    view!.setSize(view!.width, body.y + body.height + MARGIN);
    view!.center();
  }

  private showPieces(): void {
    const { ui, item } = this, whole = getMergeId(item.id);
    // A missing merge target is only logged, and the window still opens. `merge` then sends
    // nothing.
    if (!whole) console.error(`读取不到碎片Merge表格的合成最大数量Consumenum: 物品id=${item.id} ${getName(item.id)}`);
    ui.ctrl.type.setPage('碎片');
    ui.ctrl.btnNum.setPage(1);
    ui.ctrl.setNum.setPage(true);
    ui.com_setNum.title.text = '合成数量';
    ui.com_setNum.init(getPiecesMax(item.id, item.count));
    // Starts with a gray button, because no amount has been chosen. A later amount other than 0
    // clears it.
    this.onAmountChange(0);
  }
  private showGiftPack(): void {
    const { ui, item } = this, type = getGiftType(item.id), hasChoice = type === GiftType.可自选奖励;
    ui.ctrl.type.setPage(hasChoice ? '自选礼包' : '礼包');
    ui.com_setNum.title.text = hasChoice ? '兑换数量' : type === GiftType.随机掉落 ? ConfigHelper.getClientTip('打开数量') : '选择数量';
    this.gifts = getGiftItems(item.id);
    // Packs with fixed content allow no selection, so `chosenGift` stays undefined for them.
    ui.list_rewards.selectionMode = hasChoice ? 'single' : 'none';
    // Must come before `showGifts`, which marks the selected row. Otherwise a row chosen in the
    // previous pack could appear marked in this one.
    ui.list_rewards.clearSelection();
    this.showGifts();
    parts(ui.vt_itemInfo).way.visible = false;
    ui.ctrl.btnNum.setPage(1);
    ui.ctrl.setNum.setPage(true);
    ui.com_setNum.init(item.count, 1);
    // A pack with a choice stays gray until `chooseGift` finds a selected gift.
    ui.ctrl.confirmGray.setPage(hasChoice);
  }
  private showPlain(): void {
    const { ui, item } = this;
    ui.ctrl.type.setPage('道具');
    ui.ctrl.btnNum.setPage(1);
    ui.ctrl.setNum.setPage(false);
    ui.com_setNum.init(item.count);
  }
  private showGifts(): void {
    const { list_rewards: list, ctrl } = this.ui;
    list.fill(this.gifts, (cell, gift, i) => {
      cell.initByIcost(gift);
      cell.showOther(ctrl.type.selectedPage === '自选礼包' && i === list.selectedIndex, true);
      cell.ShowInfo(false);
    });
  }

  private onAmountChange(amount: number): void {
    // Only fragments depend on the amount here. In a pack with a choice, a changed amount must not
    // clear the gray that stands for a missing choice.
    if (this.ui.ctrl.type.selectedPage === '碎片') this.ui.ctrl.confirmGray.setPage(!amount);
  }
  private get chosenGift(): CostEntry | undefined {
    // Without a selection the index is -1, which yields undefined.
    return this.gifts[this.ui.list_rewards.selectedIndex];
  }
  private chooseGift(): void {
    const { ui, chosenGift: gift } = this;
    if (ui.ctrl.type.selectedPage !== '自选礼包') return;
    ui.ctrl.confirmGray.setPage(!gift);
    ui.label_desc.text = (gift && getDesc(gift.id)) ?? '';
    // Draws the rows again, so that the mark moves from the old choice to the new one.
    this.showGifts();
  }

  private confirm(): void {
    const { ui, item: { id: Id } } = this, Count = ui.com_setNum.value;
    switch (ui.ctrl.type.selectedPage) {
      case '碎片': return this.merge(Count);
      case '礼包': return this.useItem(C2S_UseItem.create({ Count, Id }));
      // Without a chosen gift nothing is sent and the window stays open.
      case '自选礼包': return this.chosenGift && this.useItem(C2S_UseItem.create({ Count, Id, ChooseItemId: this.chosenGift.id }));
      default: this.closeWin();
    }
  }
  private merge(count: number): void {
    const whole = getMergeId(this.item.id);
    // Guards against a missing target or an amount of 0, independently of how the button looks.
    if (!whole || !count) return;
    ask(data().bagData, C2S_MergeShard.create({ MergeItemId: whole, MergeItemNum: count }), S2C_MergeShard, () => {
      // The reward is built from the requested target and count, whereas `useItem` shows the list
      // that the server returns.
      UIMgr.getInstance().showRewardItemsPopup([creatRewardItem(whole, count)]);
      this.closeWin();
    });
  }
  private useItem(request: C2S_UseItem): void {
    ask(this, request, S2C_UseItem, ({ RewardList }) => {
      UIMgr.getInstance().showRewardItemsPopup(RewardList);
      this.closeWin();
    });
  }
}
