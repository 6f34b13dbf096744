/*
 * Shows a learning machine with its skill, marks the item as seen, and leads on to the choice of a
 * pet. `onShow` stores the machine for the button's handler, which is bound earlier, in `onAwake`,
 * and reads the field only when clicked.
 */
import { getStudyInfo } from '@/config/queries/pets/skills.ts';
import type { BaseItem } from '@/data/index.ts';
import { showUI, Win } from '@/ui/index.ts';
import { setSKillUI, setStudyCom02 } from '@/ui/presenters/skills.ts';
import { markItemSeen } from '@/data/bag/mark-seen.ts';
import { UI_背包_学习机_学习 } from './learners.ts';

/** Details of a learning machine from the bag, and the skill that it teaches. */
export class UI_背包_学习机详情 extends Win('背包/背包_学习机详情') {
  override dependencies = ['item'];
  private machine: BaseItem;

  override onAwake(): void {
    super.onAwake();
    this.ui.btn_study.onClick(this, () => {
      showUI(UI_背包_学习机_学习, this.machine);
      this.closeWin();
    });
  }
  override onShow(machine: BaseItem, canUse = true): void {
    const { id, count, name } = machine, { icon_study, com_info, ctrl } = this.ui, skill = getStudyInfo(id)?.skillInfo;
    this.machine = machine;
    setStudyCom02({ id, count, name }, icon_study);
    // A machine without skill data leaves `com_info` as it was.
    if (skill) setSKillUI(com_info, skill);
    ctrl.showbtn.setPage(canUse);
    markItemSeen(machine.itemType, machine.guidS);
  }
}
