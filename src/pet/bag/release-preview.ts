/*
 * Shows the pets to be released beside their rewards, and sends the release once the player
 * confirms. Cancelling and a successful release both end in deselectAndClose, so the selection on
 * the bag page never outlasts this step.
 */
import { C2S_ReleasePet, type RewardItem, S2C_ReleasePet } from '@proto';
import { type BagPet, data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { UIMgr, Win } from '@/ui/index.ts';

/** Asks whether to release the selected pets, and shows what the player gets for them. */
export class UI_背包_预览放生精灵 extends Win('背包/背包_预览放生精灵') {
  private pets: readonly BagPet[] = [];

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.list_pets.setVirtual();
    ui.btn_cancel.onClick(this, this.deselectAndClose);
    ui.btn_confirm.onClick(this, this.release);
  }
  override onShow(pets: readonly BagPet[], rewards: readonly RewardItem[]): void {
    const { ui } = this;
    this.pets = pets;
    ui.list_pets.fill(pets, (cell, pet) => cell.init(pet, false, false));
    ui.text_count.setVars({ count: pets.length });
    ui.list_turnBack.fill(rewards, (cell, { ItemId, ItemNum }) => cell.initByIdNum(ItemId, ItemNum));
  }

  private release(): void {
    // The guids are collected once, so the request and the removal from the local bag data concern
    // the same pets.
    const guids = this.pets.map((pet) => pet.guidS);
    ask(this, C2S_ReleasePet.create({ PetGuidList: guids }), S2C_ReleasePet, ({ List }) => {
      UIMgr.getInstance().showRewardItemsPopup(List);
      this.deselectAndClose();
    }, { keep: () => guids.forEach((guid) => data().bagData.deletePetByGuid(guid)) });
  }
  private deselectAndClose(): void {
    // The bag's main window listens for this event and refreshes, which ends the selection on its
    // pets tab.
    ListenerMgr.inst.event(GameEventType.Bag_petList_selectedNone);
    this.closeWin();
  }
}
