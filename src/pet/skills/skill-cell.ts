import { getSKillInfo } from '@/config/queries/pets/skills.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseVT } from '@/ui/cells/item-cell.ts';
import { setSKillUI } from '@/ui/presenters/skills.ts';

const [FREE, ARMED, LOCKED] = [0, 1, 2];

/** Cell of a skill, with the button that fits its state. */
export class VT_精灵_技能 extends BaseVT {
  private readonly ui = parts(this, '背包/背包_精灵_技能描述对象04');

  override Init(skill: number, PP?: number): void {
    const info = getSKillInfo(skill);
    if (!info) return;
    setSKillUI(this.ui.base, PP === undefined ? info : { ...info, PP });
    parts(this.ui.skillType).ctrl.type.setPage(info.info.Style);
  }
  setArm(on: boolean): void {
    this.ui.ctrl.ctrl_btnVisible.setPage(on ? ARMED : FREE);
  }
  setLock(level: number): void {
    this.ui.btn_unLock.title = `${level}级解锁`;
    this.ui.ctrl.ctrl_btnVisible.setPage(LOCKED);
  }
  /** Whether the pet uses the skill in battle. */
  get isArm(): boolean {
    return this.ui.ctrl.ctrl_btnVisible.selectedIndex === ARMED;
  }
}
