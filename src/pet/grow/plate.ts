import type { Pet } from '@proto';
import { getMegaForms } from '@/config/queries/pets/pets.ts';
import { getSkillSlotCount } from '@/config/queries/pets/skills.ts';
import { GetFeaturesTable, GetPetSkillMosaicTable, GetSkillTable } from '@/config/tables/index.ts';
import type { BagPet } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { parts, UIButton, UIComponent } from '@/platform/ui/index.ts';

const CLOSED_SLOT = 0, SKILL_SLOT = 1, FEATURE_SLOT = 2, FREE_SLOT = 4;
/** Number of slots on the smallest plate, which is also shown for pets without a plate of their own. */
const MIN_SLOT_COUNT = 3;

export class UI_背包_技能珠子 extends UIComponent {
  refresh(state: number, color = 0): void {
    const { btn_type, ctrl } = parts(this, '背包/背包_技能珠子');
    ctrl.type.setPage(state);
    parts(btn_type).ctrl.rarityId.setPage(color);
  }
}

/** Skill plate: shows the skill and the features that a pet uses in battle, on as many slots as its awakening has unlocked. */
export class UI_背包_技能盘子 extends UIButton {
  private plateSize = 0;

  refreshByBagPet(pet: BagPet | null): void {
    this.refreshByPet(pet?.info);
  }
  refreshByPet(pet: Pet | null | undefined): void {
    // The review edition, which the app stores' reviewers see, has no skill plate.
    this.visible = !CopyrightMgr.getInstance().isCopyright;
    const { ctrl } = parts(this, '背包/背包_技能盘子');
    this.plateSize = (pet && GetPetSkillMosaicTable().Get(pet.Rarity)?.LastSkillMosaicNum) || 0;
    ctrl.type.setPage(this.plateSize);
    const states = pet ? getSlotStates(pet) : [];
    this.slots.forEach((slot, i) => slot.refresh(...(states[i] ?? [CLOSED_SLOT])));
    const hasForms = !!pet && getMegaForms(pet.ConfigId).length > 0;
    ctrl.mega.setPage(pet && pet.EquipStone.length > 1 ? 2 : hasForms ? 1 : 0);
  }

  /** Returns the centre of one of the plate's slots, in stage pixels. */
  getSlotGlobalPos(index: number): { x: number; y: number } {
    const slot = this.slots[index];
    return slot ? slot.localToStage(slot.width / 2, slot.height / 2) : this.localToStage(this.width / 2, this.height / 2);
  }
  private get slots(): UI_背包_技能珠子[] {
    const count = Math.max(this.plateSize, MIN_SLOT_COUNT);
    return Array.from({ length: count }, (_, i) => this.getChild(`${count}${i}`) as UI_背包_技能珠子);
  }
}

type SlotState = [state: number, color?: number];

/** Returns the state of each unlocked slot. The armed skill takes the first slots, the armed features the next ones; what doesn't fit is left out. */
function getSlotStates(pet: Pet): SlotState[] {
  const slotCount = getSkillSlotCount(pet.Rarity, pet.AwakeLevel);
  const skill = GetSkillTable().Get(pet.PetSkill.find(({ IsUse }) => IsUse)?.SkillId ?? 0);
  const armed: [cost: number, state: SlotState][] = skill ? [[skill.SkillMosaicCost, [SKILL_SLOT, skill.Type]]] : [];
  for (const feature of pet.UseFeaturesList) armed.push([GetFeaturesTable().Get(feature)?.SkillMosaicCost ?? 0, [FEATURE_SLOT]]);
  const taken = armed.flatMap(([cost, state]) => Array<SlotState>(cost).fill(state)).slice(0, slotCount);
  return [...taken, ...Array<SlotState>(slotCount - taken.length).fill([FREE_SLOT])];
}
