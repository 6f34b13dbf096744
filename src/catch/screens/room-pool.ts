import { data } from '@/data/index.ts';
import { Win } from '@/ui/index.ts';

/** Lists the pets that appear in a catch room, and shows which of them the player has caught. */
export class UI_捕捉_精灵池 extends Win('通用/通用_捕捉房间精灵池') {
  override onAwake(): void {
    super.onAwake();
    this.ui.list0_petlist.setVirtual();
  }
  override onShow(map?: number): void {
    const { list0_petlist, ctrl } = this.ui;
    const fill = () => list0_petlist.fill(data().allMapPetCatchStatusList.filter(({ MapId }) => MapId === map), (cell, pet) => cell.initType0Item(pet));
    ctrl.ctrl_time.onChange(this, fill);
    fill();
  }
}
