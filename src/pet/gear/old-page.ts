/*
 * Shows the equipment of the hub's current pet and connects its buttons to the forge, the chooser
 * and the requests. The page stores neither pet nor piece: both are read again on each use, so a
 * change of pet needs no more than another `refreshUI`.
 */
import { getEquipQualityName } from '@/config/queries/pets/equipment.ts';
import { sortItems } from '@/config/queries/sorting.ts';
import { BagMgr, data } from '@/data/index.ts';
import { parts } from '@/platform/ui/index.ts';
import { openWindow, showUIWithQueue, UIMgr, UIQueueName } from '@/ui/index.ts';
import { initEquipmentInfo, initEquipmentVT } from '@/ui/presenters/equipment.ts';
import type { UI_背包_精灵培养 } from '../grow/old-hub.ts';
import type { PetPage } from '../grow/pages.ts';
import { UI_背包_装备选择 } from './chooser.ts';
import { findPiece, unequipPiece, equipPiece } from './wear.ts';

/** Page for the pet's equipment, in the older window. */
export class PAGE_装备 implements PetPage {
  /**
   * Reads the parameter property `hub`, so the build must assign parameter properties before field
   * initializers run.
   */
  private readonly ui = parts(this.hub.ui.page_equipment);

  constructor(private readonly hub: UI_背包_精灵培养) {
    const { btn_arm, btn_forge, btn_takeoff, btn_help } = this.ui;
    btn_arm.onClick(this, this.choose);
    btn_forge.onClick(this, () => openWindow('UI_背包_装备锻造_新', this.wornGuid));
    btn_takeoff.onClick(this, () => {
      const pet = this.hub.getCurrentPetInfo();
      if (pet) unequipPiece(this.hub, { usePetguid: pet.guidS, guidS: this.wornGuid });
    });
    btn_help.onClick(this, () => UIMgr.getInstance().openExplain('精灵-装备'));
  }
  private get wornGuid(): string {
    return this.hub.getCurrentPetInfo()?.info.EquipGuid ?? '';
  }

  refreshUI(): void {
    // `hasPiece` comes from the pet's own data and `piece` from the bag. If only the first is
    // there, the page is switched but no details are drawn.
    const { ctrl, icon_equipment, com_equipmentInfo } = this.ui, hasPiece = !!this.hub.getCurrentPetInfo()?.info.EquipConfigId, piece = findPiece(this.wornGuid);
    this.hub.setLabelListIds([]);
    ctrl.ctrl_page.setPage(hasPiece ? 'has' : 'none');
    if (!hasPiece || !piece) return;
    const { id, rarity, star, level, quality } = piece;
    initEquipmentVT(icon_equipment, rarity, star, level, id);
    icon_equipment.title = getEquipQualityName(id, quality);
    initEquipmentInfo(com_equipmentInfo, id, level, quality);
  }
  onPetChanged(): void {
    this.refreshUI();
  }

  private choose(): void {
    const pieces = data().bagData.getEquipAble(this.hub.getCurrentPetInfo()?.id ?? 0);
    const chosen = (guid: string) => {
      // Read when the player confirms, not when the chooser opens, so the piece goes to the pet
      // that is selected at that time.
      const pet = BagMgr.getInstance().PetSelected;
      if (pet) equipPiece(this.hub, pet.guidS, guid);
    };
    showUIWithQueue(UI_背包_装备选择, UIQueueName.背包_精灵培养, sortItems(pieces), chosen);
  }
}
