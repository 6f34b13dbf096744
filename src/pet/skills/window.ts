/*
 * Shows what one pet has armed and what it could arm, and sends a request when the player changes
 * it. `refreshPage` draws the three sections from the pet found by `guid`, and the buttons send
 * their requests through `sendPetRequest`. The handlers of the arming buttons don't touch the
 * page: the change becomes visible when `refreshPage` runs again on the pet's data. `onShow` has
 * to set `guid` before it starts following the data, since `pet` looks the pet up by it.
 */
import { C2S_LearnFeatures, C2S_PetAddSkill, C2S_PetEquipStone, C2S_UseFeatures, S2C_LearnFeatures, S2C_PetAddSkill, S2C_PetEquipStone, S2C_UseFeatures } from '@proto';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getFeatureInfo, getPetGifId, isShinyPet } from '@/config/queries/pets/pets.ts';
import { GetPetevolutionTable, GetPetTable, GetSkillTable } from '@/config/tables/index.ts';
import { type BagPet, data } from '@/data/index.ts';
import { parts } from '@/platform/ui/index.ts';
import { UI_背包_物体列表弹窗 } from '@/ui/common/item-picker.ts';
import { showUI, showUIWithQueue, UIMgr, Win } from '@/ui/index.ts';
import { showPrice } from '@/ui/presenters/costs.ts';
import { UI_背包_精灵进化特效 } from '../evolve/evolution-scene.ts';
import { sendPetRequest } from '../grow/request.ts';
import { UI_学习机技能 } from './machines.ts';
import { fillSkillRow, getSkillRows } from './skill-rows.ts';
import { showSlotCost } from './skill-slots.ts';
import { UI_背包_精灵技能提升 } from './upgrade.ts';

const FEATURE_BOOK_ID = 204001;
/**
 * Pages of the `state` controller in the feature list. The numbers must match the order of the
 * pages in the view.
 */
const [LEARNED, ARMED, UNKNOWN] = [0, 1, 2];

const getEvolutionRow = (species: number) => GetPetevolutionTable().Get(species);
/** Returns the feature that a pet has in a mega form. */
const getMegaFeature = (form: number | undefined) => getFeatureInfo(GetPetTable().Get(form)?.Features[0] ?? 0);

/** Shows the skill, the features and the mega stone that a pet uses in battle ("armed"), and all others that it could use. */
export class UI_背包_技能 extends Win('背包/背包_技能') {
  /**
   * Kept instead of the pet itself, so that `pet` finds the current object in the bag at each
   * access.
   */
  private guid = '';

  override onAwake(): void {
    super.onAwake();
    const { ui } = this, { btn_learn_skill, list_skill, skill, mega } = ui;
    list_skill.setVirtual();
    parts(ui.feature1).txt_name1.setVars({ num: '2' }).flushVars();
    btn_learn_skill.onClick(this, () => showUIWithQueue(UI_学习机技能, this.queue));
    // Connected once, before `guid` is known, so the handler looks for the armed skill at the time
    // of the click.
    parts(skill).btn_delete.onClick(this, () => {
      const armed = this.pet?.info.PetSkill.find(({ IsUse }) => IsUse);
      if (armed) this.setSkillArmed(armed.SkillId, false);
    });
    [ui.feature0, ui.feature1].forEach((slot, i) => {
      parts(slot, '背包/背包_特性槽').btn_delete.onClick(this, () => {
        // Slot and list share their index: the button of `feature1` removes `UseFeaturesList[1]`,
        // which `showFeatures` draws there.
        const armed = this.pet?.info.UseFeaturesList[i];
        if (armed) this.setFeatureArmed(armed, false);
      });
    });
    parts(mega).btn_delete.onClick(this, this.unequipStone);
  }
  override onShow(guid: string): void {
    this.guid = guid;
    this.follow(this.refreshPage);
  }
  private get pet(): BagPet | null {
    return data().bagData.GetPetByGuid(this.guid);
  }

  private refreshPage(): void {
    const { pet, ui } = this;
    // A pet that has left the bag leaves the page as it was last drawn.
    if (!pet) return;
    ui.panel.refreshByPet(pet.info);
    this.showSkills(pet);
    this.showFeatures(pet);
    this.showMega(pet);
  }

  // --- skills -------------------------------------------------------------------------------------------------------

  private showSkills({ id, info }: BagPet): void {
    const { txt_name, skillType, list_slot, ctrl } = parts(this.ui.skill);
    const armed = GetSkillTable().Get(info.PetSkill.find(({ IsUse }) => IsUse)?.SkillId ?? 0);
    // Page 1 is the filled slot. On page 0 the old name, type and cost stay in the parts
    // untouched.
    ctrl.empty.setPage(armed ? 1 : 0);
    if (armed) {
      txt_name.text = armed.Name;
      parts(skillType).ctrl.type.setPage(armed.Style);
      showSlotCost(list_slot, armed.SkillMosaicCost, armed.Type);
    }
    this.ui.list_skill.fill(getSkillRows(id, info.PetSkill), (row, entry) => {
      const { btn_arm, btn_unarm, btn_up } = fillSkillRow(row, entry), { owned } = entry;
      btn_arm.setClick(() => owned && this.setSkillArmed(owned.SkillId, true));
      btn_unarm.setClick(() => owned && this.setSkillArmed(owned.SkillId, false));
      btn_up.setClick(() => owned && showUIWithQueue(UI_背包_精灵技能提升, this.queue, owned));
    });
  }
  private setSkillArmed(SkillId: number, on: boolean): void {
    sendPetRequest(this, C2S_PetAddSkill.create({ PetGuid: this.guid, SkillId, IsAdd: on ? 1 : 0 }), S2C_PetAddSkill);
  }

  // --- features -----------------------------------------------------------------------------------------------------

  private showFeatures({ id, info: { FeaturesList: learned, UseFeaturesList: inUse } }: BagPet): void {
    const { ui } = this;
    [ui.feature0, ui.feature1].forEach((slot, i) => {
      const { txt_name, list_slot, ctrl } = parts(slot, '背包/背包_特性槽'), row = getFeatureInfo(inUse[i] ?? 0);
      ctrl.empty.setPage(row ? 1 : 0);
      txt_name.text = row?.Name ?? '';
      showSlotCost(list_slot, row?.SkillMosaicCost ?? 0);
    });
    ui.list_feature.fill(GetPetTable().Get(id)?.Features ?? [], (cell, feature) => {
      const { txt_name, txt_desc, txt_cost, list_slot, btn_arm, btn_unarm, btn_active, ctrl } = parts(cell), row = getFeatureInfo(feature);
      // Being in use is tested first, because a feature in use can be in `learned` too. With
      // 104002 in use and both 104002 and 104009 learned, the first gets `ARMED`, the second
      // `LEARNED`.
      ctrl.state.setPage(inUse.includes(feature) ? ARMED : learned.includes(feature) ? LEARNED : UNKNOWN);
      txt_name.text = row?.Name ?? '';
      txt_desc.text = row?.Describe ?? '';
      txt_cost.text = String(row?.Consumenum[0] ?? '');
      showPrice(cell, { id: FEATURE_BOOK_ID, num: row?.Consumenum[0] ?? 0 });
      showSlotCost(list_slot, row?.SkillMosaicCost ?? 0);
      btn_arm.setClick(() => this.setFeatureArmed(feature, true));
      btn_unarm.setClick(() => this.setFeatureArmed(feature, false));
      btn_active.setClick(() => this.learnFeature(feature));
    });
  }
  private setFeatureArmed(FeaturesId: number, on: boolean): void {
    sendPetRequest(this, C2S_UseFeatures.create({ PetGuid: this.guid, FeaturesId, IsAdd: on ? 1 : 0 }), S2C_UseFeatures);
  }
  private learnFeature(FeaturesId: number): void {
    const request = C2S_LearnFeatures.create({ PetGuid: this.guid, FeaturesId });
    sendPetRequest(this, request, S2C_LearnFeatures, undefined, { notEnough: () => UIMgr.getInstance().open获取途径(FEATURE_BOOK_ID) });
  }

  // --- mega stones --------------------------------------------------------------------------------------------------

  private showMega({ id, info: { EquipStoneConfigId: worn } }: BagPet): void {
    const { ui } = this, { txt_name, loader_mega, ctrl } = parts(ui.mega), forms = getEvolutionRow(id)?.Mega_evolution ?? [];
    ui.mega.visible = ui.btn_mega_page.visible = forms.length > 0;
    // The page button is hidden for a pet without mega forms, so a mega page that is still open
    // would leave the player on an empty one. The first page is opened instead.
    if (!forms.length && ui.ctrl.page.selectedPage === 'MEGA') ui.ctrl.page.setPage(0);
    ctrl.empty.setPage(worn ? 1 : 0);
    if (worn) {
      loader_mega.url = getIconUrlById(worn);
      // The worn item is a stone, while the feature belongs to a form: the stone leads to its
      // evolution row, whose `Id` is the form to look up.
      txt_name.text = getMegaFeature(GetPetevolutionTable().Get_megaevolution(worn)?.[0]?.Id)?.Name ?? '';
    }
    ui.list_mega.fill(forms, (cell, form) => {
      const { txt_name: name, txt_desc, btn_arm, btn_wear, btn_unarm, ctrl: pages } = parts(cell);
      // Without `worn > 0`, a form with no stone would count as worn by a pet that wears none,
      // since both are 0.
      const feature = getMegaFeature(form), stone = getEvolutionRow(form)?.Megaevolution ?? 0, isWorn = worn > 0 && worn === stone;
      name.text = feature?.Name ?? '';
      txt_desc.text = feature?.Describe ?? '';
      pages.arm.setPage(isWorn ? 1 : 0);
      parts(btn_arm).ctrl.kind.setPage('MEGA');
      UIMgr.getInstance().refreshMegaEquipBtn(btn_arm, isWorn ? stone : 0);
      for (const button of [btn_arm, btn_wear]) button.setClick(() => this.chooseStone(stone));
      btn_unarm.setClick(() => this.unequipStone());
    });
  }
  private chooseStone(stone: number): void {
    UI_背包_物体列表弹窗.ShowStones(stone, null, (guid) => guid && this.equipStone(guid));
  }
  private equipStone(EquipStoneGuid: string): void {
    sendPetRequest(this, C2S_PetEquipStone.create({ PetGuid: this.guid, EquipStoneGuid, Status: 1 }), S2C_PetEquipStone, () => {
      // The bag may have replaced the pet object since the request, so it is looked up again
      // before the effect is shown.
      const { pet } = this;
      if (pet) showUI(UI_背包_精灵进化特效, pet.id, getPetGifId(pet), isShinyPet(pet.info));
    });
  }
  private unequipStone(): void {
    // The request wants the guid of the worn stone, not the `EquipStoneConfigId` that `showMega`
    // compares. Without a worn stone nothing is sent.
    const EquipStoneGuid = this.pet?.info.EquipStone;
    if (EquipStoneGuid) sendPetRequest(this, C2S_PetEquipStone.create({ PetGuid: this.guid, EquipStoneGuid, Status: 0 }), S2C_PetEquipStone);
  }
}
