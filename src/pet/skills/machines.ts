/*
 * Lists learning machines for the selected pet, shows the skill of the chosen one and sends the
 * learning request. `draw` rebuilds `machines` and `learnedMachines`, fills the list from them,
 * restores the selection and ends in `showDetails`. The chosen machine is not stored but derived
 * from the list's selected index, so `machines` must keep the order in which the list was filled.
 */
import { C2S_PetSkillLearn, S2C_PetSkillLearn } from '@proto';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getPropIconUrl } from '@/config/queries/icons.ts';
import { getIconId, getName } from '@/config/queries/items.ts';
import { getStudyInfo, getStudyInfoBySkillId, getStudyInfoByStudmid } from '@/config/queries/pets/skills.ts';
import { BagMgr, type BagPet, data } from '@/data/index.ts';
import { VT_背包_学习机 } from '@/ui/cells/bag-cells.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { setBtnStyle01 } from '@/ui/presenters/costs.ts';
import { setSKillUI } from '@/ui/presenters/skills.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { sendPetRequest } from '../grow/request.ts';

/** Shows the learning machines that can teach the selected pet. */
export class UI_学习机技能 extends Win('背包/背包_精灵_技能学习机') {
  private machines: readonly CostEntry[] = [];
  private learnedMachines = new Set<number>();

  override onAwake(): void {
    super.onAwake();
    const { btn_toggle, list_study, btn_study } = this.ui;
    list_study.setVirtual();
    list_study.onClickItem(this, this.showDetails);
    btn_toggle.onClick(this, this.selectFirst);
    btn_study.onClick(this, this.study);
  }
  override onShow(): void {
    this.follow(this.draw);
  }
  private get pet(): BagPet | null {
    return BagMgr.getInstance().PetSelected;
  }
  /**
   * Undefined when the index points at no entry, for example in an empty list.
   */
  private get chosenMachine(): CostEntry | undefined {
    return this.machines[this.ui.list_study.selectedIndex];
  }

  private draw(): void {
    // The chosen machine has to be read before `machines` is replaced, because afterwards the old
    // index could point at a different one.
    const { pet, ui, chosenMachine: chosen } = this, { bagData } = data();
    if (!pet) return;
    // Turns the pet's skills into the ids of the machines that teach them; skills without a
    // machine drop out.
    this.learnedMachines = new Set(pet.info.PetSkill.flatMap(({ SkillId }) => getStudyInfoBySkillId(SkillId) ?? []));
    this.machines = ui.btn_toggle.selected ? bagData.getSimpleStudy(pet.id) : bagData.getRestStudy(pet.id);
    const { 已学习, 可学习 } = { 已学习: VT_背包_学习机.Index_已学习, 可学习: VT_背包_学习机.Index_可学习 } as const;
    ui.list_study.fill(this.machines, (cell, machine) => {
      cell.initByICost(machine, this.learnedMachines.has(machine.id) ? 已学习 : 可学习);
      // Cuts everything up to the last "·", so "A·B·C" becomes "C"; a title without the dot stays
      // whole.
      cell.title = cell.title.replace(/^.*·/, '');
    });
    // Follows the machine by id: if it moves from index 2 to 0, index 0 is selected. If it is
    // gone, `findIndex` gives -1 and the first entry is taken.
    ui.list_study.selectedIndex = Math.max(0, this.machines.findIndex(({ id }) => id === chosen?.id));
    this.showDetails();
  }
  private selectFirst(): void {
    // With no machines `chosenMachine` is undefined, so `draw` finds nothing to restore and
    // selects the first entry.
    this.machines = [];
    this.draw();
  }
  private showDetails(): void {
    const { ui, chosenMachine } = this, skill = chosenMachine && getStudyInfo(chosenMachine.id)?.skillInfo;
    ui.com_skillInfo.visible = ui.text_cost.visible = ui.btn_study.visible = !!chosenMachine;
    // True only for a machine that the player owns and whose skill the pet lacks.
    ui.ctrl.touchAble.setPage(!!chosenMachine?.num && !this.learnedMachines.has(chosenMachine.id));
    if (!chosenMachine) return;
    const { id, num } = chosenMachine, name = getName(id) ?? '';
    setBtnStyle01(ui.btn_study, 1, id);
    ui.btn_study.icon = getPropIconUrl(getIconId(id));
    if (skill) setSKillUI(ui.com_skillInfo, skill);
    // The learned case comes first, so its notice also appears when `num` is 0; otherwise a count
    // of 0 turns the name red.
    if (this.learnedMachines.has(id)) ui.text_cost.text = `[color=#ff0000]${this.pet?.name ?? ''}已经学习过了该技能噢[/color]`;
    else ui.text_cost.text = num ? `消耗${name}x1` : `消耗[color=#ff0000]${name}x1[/color]`;
  }

  private study(): void {
    const { chosenMachine } = this, PetGuid = this.pet?.guidS, SkillId = chosenMachine && getStudyInfoByStudmid(chosenMachine.id)?.Id;
    if (chosenMachine && this.learnedMachines.has(chosenMachine.id)) return showRefusal(this.ui.btn_study);
    // A count of 0 doesn't stop the request: `notEnough` then opens the ways to get this machine.
    // Without a pet or a skill id nothing is sent.
    if (PetGuid && SkillId) sendPetRequest(this, C2S_PetSkillLearn.create({ PetGuid, SkillId }), S2C_PetSkillLearn, this.selectFirst, { notEnough: () => UIMgr.getInstance().open获取途径(chosenMachine.id) });
  }
}
