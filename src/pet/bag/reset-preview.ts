/*
 * Shows the selected pets with the items and pets that a reset gives, and sends the reset once the
 * player confirms. The refunds are a mixed array: whether an entry has an ItemId field decides
 * both which kind of cell is created and how it is filled. Cancelling and a successful reset both
 * clear the selection and close the window.
 */
import { C2S_ResetPet, type Pet, type RewardItem, S2C_ResetPet } from '@proto';
import { getPetResetCost } from '@/config/queries/costs.ts';
import { type BagPet, data } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import type { VT_背包_精灵 } from '@/ui/cells/pet-cell.ts';
import type { VT_背包_道具 } from '@/ui/cells/item-cell.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { setListBtnStyle } from '@/ui/presenters/costs.ts';

/** Id of the row for a complete reset in the reset table. */
export const RESET_PERCENT_ID = 7;

/** Asks whether to reset the selected pets. Shows the items that the player gets back, and the pets as they will be after the reset. */
export class UI_背包_预览重置精灵 extends Win('背包/背包_预览重置精灵') {
  private pets: readonly BagPet[] = [];
  private refunds: readonly (RewardItem | Pet)[] = [];

  override onAwake(): void {
    super.onAwake();
    const { ui } = this, { list_turnBack: list } = ui;
    ui.list_pets.setVirtual();
    // Reads this.refunds by index, so onShow has to store the new array before it fills the list.
    list.setItemProvider(this, (i) => UrlConst.getPropVTUrl('ItemId' in this.refunds[i]! ? ItemClassify.PROP : ItemClassify.PET)!);
    list.setVirtual();
    ui.btn_cancel.onClick(this, this.deselectAndClose);
    ui.btn_confirm.onClick(this, this.reset);
  }
  override onShow(pets: readonly BagPet[], refunds: readonly (RewardItem | Pet)[]): void {
    const { ui } = this;
    this.pets = pets;
    this.refunds = refunds;
    ui.ctrl.hasRewards.setPage(refunds.length ? 1 : 0);
    ui.list_pets.fill(pets, (cell, pet) => cell.init(pet, false, false));
    ui.text_count.setVars({ count: pets.length });
    ui.list_turnBack.fill(refunds, (cell: unknown, entry) => {
      // This must stay the same test as in the item provider, or the cast would not match the cell
      // that was created.
      if ('ItemId' in entry) (cell as VT_背包_道具).Init(entry);
      else (cell as VT_背包_精灵).initByIpet(entry);
    });
    // The button shows one cost for the whole selection, worked out from the levels of all its
    // pets.
    setListBtnStyle(ui.btn_confirm, [getPetResetCost(pets.map((pet) => pet.info.Level))]);
  }

  private reset(): void {
    const request = C2S_ResetPet.create({ PetGuidList: this.pets.map((pet) => pet.guidS), ResetPercentId: RESET_PERCENT_ID });
    ask(this, request, S2C_ResetPet, ({ ResList }) => {
      UIMgr.getInstance().showRewardItemsPopup(ResList);
      // The pets in the answer are put into the local bag data, so it holds their state after the
      // reset.
      this.deselectAndClose();
    }, { keep: ({ petList }) => petList.forEach((pet) => data().bagData.insertPet(pet)) });
  }
  private deselectAndClose(): void {
    ListenerMgr.inst.event(GameEventType.Bag_petList_selectedNone);
    this.closeWin();
  }
}
