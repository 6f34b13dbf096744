/*
 * Shows the selected pieces with the rewards from an answer the caller already holds, then sends
 * the request that takes them apart. Both a successful answer and the cancel button end in
 * `deselectAndClose`, which clears the selection in the pet list.
 */
import { C2S_DecomposeEquip, S2C_DecomposeEquip } from '@proto';
import type { Equipment } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { sendPetRequest } from '../grow/request.ts';
import { showPiece } from './wear.ts';

/** Asks whether to take the selected pieces apart, and shows what they give. */
export class UI_背包_装备分解 extends Win('背包/背包_装备分解') {
  private pieces: readonly Equipment[] = [];

  override onAwake(): void {
    super.onAwake();
    this.ui.btn_confirm.onClick(this, this.decompose);
    this.ui.btn_cancel.onClick(this, this.deselectAndClose);
  }
  override onShow(pieces: readonly Equipment[], { RewardList }: S2C_DecomposeEquip): void {
    const { ui } = this;
    this.pieces = pieces;
    ui.text_count.setVars({ count: pieces.length });
    ui.list_item.fill(pieces, showPiece);
    ui.list_turnBack.fill(RewardList, (cell, reward) => cell.Init(reward));
  }

  private decompose(): void {
    // `IsPreview` 0 makes this the real request. The popup uses the rewards from its answer, not
    // those listed in the window.
    const request = C2S_DecomposeEquip.create({ EquipGuid: this.pieces.map(({ guidS }) => guidS), IsPreview: 0 });
    sendPetRequest(this, request, S2C_DecomposeEquip, ({ RewardList }) => {
      UIMgr.getInstance().showRewardItemsPopup(RewardList);
      // Called from the answer, so the window stays open with its pieces if the request is
      // refused.
      this.deselectAndClose();
    });
  }
  private deselectAndClose(): void {
    ListenerMgr.inst.event(GameEventType.Bag_petList_selectedNone);
    this.closeWin();
  }
}
