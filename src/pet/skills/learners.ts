/*
 * Lists the pets that can still learn a machine's skill and sends the learning request for the
 * selected one. `onShow` must run first, because it looks up the skill that `study` later sends
 * and names in the success message.
 */
import { C2S_PetSkillLearn, S2C_PetSkillLearn } from '@proto';
import { clientFormat } from '@/config/queries/formats.ts';
import { getStudyInfoByStudmid, isPetCanStudy } from '@/config/queries/pets/skills.ts';
import { type BaseItem, data } from '@/data/index.ts';
import { PetListMode } from '@/ui/cells/pet-list.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { sendPetRequest } from '../grow/request.ts';

/** The player selects the pet that learns from a learning machine. */
export class UI_背包_学习机_学习 extends Win('背包/背包_学习机_学习') {
  override dependencies = ['item'];
  private skill = { Id: 0, Name: '' };

  override onAwake(): void {
    super.onAwake();
    this.ui.btn_study.onClick(this, this.study);
  }
  override onShow(machine: BaseItem): void {
    const { list_pets: list, text_study, text_skill } = this.ui, { Id = 0, Name = '' } = getStudyInfoByStudmid(machine.id) ?? {};
    this.skill = { Id, Name };
    text_study.setVars({ skillName: machine.name }).flushVars();
    text_skill.setVars({ skillName: Name }).flushVars();
    const knows = (known: readonly { SkillId: number }[]) => known.some(({ SkillId }) => SkillId === Id);
    // `isPetCanStudy` compares only the ids of pet and machine, so skills already known need the
    // second test. If the machine teaches skill 7, a pet with `SkillId` 7 among its skills is left
    // out even though it could study it.
    list.init(PetListMode.自定义, null, null, data().bagData.petsData.filter((pet) => isPetCanStudy(pet.id, machine.id) && !knows(pet.info.PetSkill)));
    list.list_pets.emptyText = '没有还能学它的精灵';
    list.selectedMode = false;
    list.style_showHighLightBox = true;
    list.refresh();
  }
  private study(): void {
    const pet = this.ui.list_pets.selectedInfo;
    // Without a selected pet the button shows a refusal and nothing is sent.
    if (!pet) return showRefusal(this.ui.btn_study);
    // The request names the skill, not the machine. The window closes only after the answer.
    sendPetRequest(this, C2S_PetSkillLearn.create({ PetGuid: pet.guidS, SkillId: this.skill.Id }), S2C_PetSkillLearn, () => {
      UIMgr.getInstance().showListTip(clientFormat('学会技能', pet.name, this.skill.Name));
      this.closeWin();
    });
  }
}
