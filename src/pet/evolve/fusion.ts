/*
 * Raises a pet's aptitudes by using up other pets, with an item that can improve the chance first.
 * The materials lie in slots owned by `BagMgr`, where the index of a slot is also the index of the
 * stat it raises. Picking by hand and automatic filling both write to these slots, and `refresh`
 * draws them and derives the prices. `fuse` sends the filled slots, removes the used pets after
 * success and hands the gains to the cut-scene.
 */
import { C2S_PetMixGrowth, C2S_PetMixGrowthUp, PetMixGrowth, S2C_PetMixGrowth, S2C_PetMixGrowthUp } from '@proto';
import { PetPropertyIndex, PetPropertyType, StatDisplayOrder } from '@/config/enums.ts';
import { requestEnableDecomposeInfo } from '@/config/queries/busy-pets.ts';
import { arr2Cost, type CostEntry } from '@/config/queries/costs.ts';
import { getMixRateInfo, getMixValue, getPetGrouthMax } from '@/config/queries/pets/growth.ts';
import { BagMgr, type BagPet, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { parts } from '@/platform/ui/index.ts';
import { showUI, showUIWithQueue, UIMgr, UIQueueName, Win } from '@/ui/index.ts';
import { setListBtnStyle, showPrice } from '@/ui/presenters/costs.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { sendPetRequest } from '../grow/request.ts';
import { hasBestAptitude } from './aptitude-bars.ts';
import { UI_背包_精灵融合特效 } from './fusion-scene.ts';
import { UI_背包_资质融合_选择精灵 } from './material-picker.ts';

/**
 * From this rarity on, `fillSlots` warns the player about the pets it has placed.
 */
const MIN_WARNING_RARITY = 4;
const FULL_RATE = 100;
const showMessage = (tip: string) => void UIMgr.getInstance().showPopupTipWindow1Btn('', ConfigHelper.getClientTip(tip));

const bag = () => data().bagData;
/** Pets selected as materials, one slot for each stat. `BagMgr` keeps them while the picker replaces this window. */
const getMaterialSlots = () => BagMgr.getInstance().mix_selectedPets;
/** Removes pets that were used up meanwhile or are needed elsewhere. */
function removeUnusablePets(): void {
  // Without a selected pet no material is suitable, so all slots are emptied.
  const { PetSelected: pet } = BagMgr.getInstance(), able = pet ? bag().getMixPet(pet) : [];
  // Slots are set to null in place. Removing entries would shift the others to a different stat.
  getMaterialSlots().forEach((material, i, all) => {
    if (!able.some(({ guidS }) => guidS === material?.guidS)) all[i] = null;
  });
}
const getAptitudes = (pet: BagPet) => pet.getPropertyArr01(PetPropertyIndex.growth);
const getMaxAptitude = (pet: BagPet) => getPetGrouthMax(pet.rarity) ?? 0;

/** Raises the aptitudes of the selected pet by using up other pets. */
export class UI_背包_资质融合 extends Win('背包/背包_资质融合') {
  /** Price of a higher chance that the fusion succeeds. */
  private rateCost: CostEntry[] = [];
  /**
   * Price of the fusion itself. It grows with the number of filled slots.
   */
  private mixCost: CostEntry[] = [];

  private get pet(): BagPet | null {
    return BagMgr.getInstance().PetSelected;
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.list_object.children.forEach((slot, i) => {
      const { btn_add, btn_pet, btn_property } = parts(slot, '背包/背包_VT_资质融合');
      parts(btn_property).ctrl.baseProperty.setPage(i);
      btn_add.onClick(this, () => this.choose(i));
      btn_pet.onClick(this, () => this.setSlot(i, null));
    });
    ui.btn_promote.onClick(this, this.raiseRate);
    ui.btn_starMix.onClick(this, this.fuse);
    ui.btn_oneClick.onClick(this, this.fillSlots);
    ui.btn_help.onClick(this, () => UIMgr.getInstance().openExplain('精灵-资质融合'));
    ui.btn_help1.onClick(this, () => UIMgr.getInstance().openExplain('精灵-资质融合概率'));
    requestEnableDecomposeInfo();
  }
  override onShow(): void {
    // The bag may have changed since the pets were selected, so the slots are checked before they
    // are drawn.
    removeUnusablePets();
    this.follow(this.refresh);
  }

  private refresh(): void {
    const { pet, ui } = this;
    if (!pet) return;
    ui.vt_main.init(pet, false, false);
    const values = getAptitudes(pet), most = getMaxAptitude(pet);
    ui.list_object.children.forEach((slot, i) => {
      const material = getMaterialSlots()[i] ?? null, { bar } = parts(parts(slot, '背包/背包_VT_资质融合').btn_property);
      bar.max = most;
      // An aptitude of 0 or a missing one is passed to the bar as -1.
      bar.value = values[i] || -1;
      slot.init(material);
      if (material) slot.setNumText(getMixValue(material, PetPropertyType[StatDisplayOrder[i]!]));
    });
    this.showRate(pet);
  }
  /**
   * Shows the chance and works out both prices. Without a row for the pet's rarity and number of
   * fusions, the previous prices stay.
   */
  private showRate(pet: BagPet): void {
    const { ui } = this, row = getMixRateInfo(pet.rarity, pet.info.MixGrowthNum);
    if (!row) return;
    // The stored chance is in hundredths of a percent: 6500 becomes 65. A value of 0 falls back to
    // the default of the row.
    const percent = (pet.info.CurMixGrowthPercent || row.DefaultPercent) / 100, filled = getMaterialSlots().filter(Boolean).length;
    ui.bar_rate.value = percent;
    this.rateCost = [{ id: row.ItemID, num: row.ItemCount }];
    // An item count of 200 with three filled slots costs 600.
    this.mixCost = (arr2Cost(row.ExItemID, row.ExItemCount) ?? []).map(({ id, num }) => ({ id, num: num * filled }));
    parts(ui.btn_promote).list.fill(this.rateCost, showPrice);
    setListBtnStyle(ui.btn_starMix, this.mixCost);
    ui.btn_promote.enabled = percent < FULL_RATE;
  }

  // --- materials ----------------------------------------------------------------------------------------------------

  private setSlot(i: number, material: BagPet | null): void {
    // `showRate` counts the filled slots, so a changed slot also needs the redraw below to update
    // the price.
    getMaterialSlots()[i] = material;
    this.refresh();
  }
  private choose(i: number): void {
    const { pet } = this;
    if (!pet) return;
    // Pets in any slot can't be picked twice, and the pet to be raised can't be its own material.
    const taken = [...getMaterialSlots().flatMap((other) => other?.guidS ?? []), pet.guidS];
    showUIWithQueue(UI_背包_资质融合_选择精灵, UIQueueName.背包_精灵培养, bag().getMixPet(pet), taken).confirmCallBack = (material) => {
      // Checked on confirmation with the stat of this slot, since a full stat would gain nothing
      // from the material.
      if ((getAptitudes(pet)[i] ?? 0) >= getMaxAptitude(pet)) showMessage('资质已满');
      else getMaterialSlots()[i] = material;
    };
  }
  /**
   * Fills the slots with suitable pets, lowest rarity first. If there are too few, the remaining slots keep their pets, except those that were
   * just put into another slot.
   */
  private fillSlots(): void {
    const { pet } = this;
    if (!pet) return;
    // `filled` is the shared array itself, so writing to it changes the selection directly.
    const materials = bag().getMixPet(pet), values = getAptitudes(pet), most = getMaxAptitude(pet), placedPets: BagPet[] = [], filled = getMaterialSlots();
    if (hasBestAptitude(pet)) return showMessage('资质已满');
    if (!materials.length) return UIMgr.getInstance().showListTip('没有合适的同属性精灵');
    let slot = 0;
    // The next material is always the one at index `placedPets.length`, so a slot whose stat is
    // full is emptied without using one up.
    for (; slot < filled.length && placedPets.length < materials.length; slot++) {
      if (values[slot]! >= most) filled[slot] = null;
      else placedPets.push((filled[slot] = materials[placedPets.length]!));
    }
    // With materials A and B and slots holding [null, null, A, C], the loop above makes [A, B, A,
    // C]. This one clears the second A and keeps C.
    for (; slot < filled.length; slot++) if (placedPets.some(({ guidS }) => guidS === filled[slot]?.guidS)) filled[slot] = null;
    const notes: [tip: string, applies: (pet: BagPet) => boolean][] = [
      ['确认操作', ({ rarity }) => rarity >= MIN_WARNING_RARITY],
      ['有培养过', ({ info }) => info.MixGrowthNum > 0],
      ['穿戴装备', ({ info }) => info.EquipConfigId > 0],
      ['有闪光精灵', ({ info }) => info.Shiny === 1],
    ];
    // Each warning appears at most once, however many pets it applies to.
    for (const [tip, applies] of notes) if (placedPets.some(applies)) showMessage(tip);
    this.refresh();
  }

  // --- requests -----------------------------------------------------------------------------------------------------

  private raiseRate(): void {
    const { pet, rateCost } = this;
    if (!pet) return;
    sendPetRequest(this, C2S_PetMixGrowthUp.create({ PetGuid: pet.guidS, Times: 1 }), S2C_PetMixGrowthUp, undefined, {
      keep({ Percent }) {
        // The pet is fetched again by guid, because its object may have been replaced or removed
        // while the request was running.
        const now = bag().GetPetByGuid(pet.guidS);
        if (now) now.info.CurMixGrowthPercent = Percent;
      },
      notEnough: () => UIMgr.getInstance().showGetWayByCost(rateCost),
    });
  }

  private fuse(): void {
    // The aptitudes and slots are copied before sending. After success the slots are emptied, but
    // `show` still has to know which were filled.
    const { pet, mixCost } = this, before = pet ? getAptitudes(pet) : [], materials = [...getMaterialSlots()];
    const List = materials.flatMap((material, i) => (material ? PetMixGrowth.create({ Index: PetPropertyType[StatDisplayOrder[i]!], PetGuid: material.guidS }) : []));
    if (!pet) return;
    // With no material there is nothing to send, so the button just shows a refusal.
    if (!List.length) return showRefusal(this.ui.btn_starMix);
    const show = (code: number) => {
      const now = bag().GetPetByGuid(pet.guidS) ?? pet;
      // A stat that rose from 40 to 43 gives 3. A stat without a material counts as 0 whatever its
      // value.
      const gains = getAptitudes(now).map((value, i) => (materials[i] ? value - before[i]! : 0));
      showUI(UI_背包_精灵融合特效, now, gains, code);
    };
    // Success and failure both end in the cut-scene, which tells them apart by the code. A lack of
    // items leads to the ways to get them instead.
    sendPetRequest(this, C2S_PetMixGrowth.create({ PetGuid: pet.guidS, List }), S2C_PetMixGrowth, ({ Code }) => show(Code), {
      keep() {
        // A used pet may already be gone from the bag, so it is deleted just if it is still there.
        for (const { PetGuid } of List) if (bag().GetPetByGuid(PetGuid)) bag().deletePetByGuid(PetGuid);
        removeUnusablePets();
      },
      notEnough: () => UIMgr.getInstance().showGetWayByCost(mixCost),
      fail: show,
    });
  }
}
