import type { RewardItem } from '@proto';
import { TaskType } from '@/config/enums.ts';
import { getMainLevel } from '@/config/queries/mainline.ts';
import { GetTaskTable } from '@/config/tables/index.ts';
import { ActBackType } from '@/data/index.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseVT } from '@/ui/cells/item-cell.ts';

export const TierState = { READY: 0, TAKEN: 1, WAITS: 2, BUY: 3, UNBOUGHT: 4 } as const;

/** Row with a gift of an activity, its condition and the player's progress. */
export class VT_活动_列表对象 extends BaseVT {
  private readonly ui = parts(this, '活动/listitem_每日登陆');

  /** `value`: the number or the level that the title names, usually the gift's condition. For the carnival, `value` is the day and `index` the task within it. */
  init(rewards: readonly RewardItem[], value: number, type: number, index = 0): void {
    const { list, txt_title } = this.ui;
    this.getController('actType')!.selectedPage = String(type);
    list.fill(rewards, (cell, reward) => cell.initByIdNum(reward.ItemId, reward.ItemNum));
    if (type === ActBackType.Act_Back_Type_嘉年华) {
      const task = (GetTaskTable().Get_type_sub_type(TaskType.嘉年华, value) ?? [])[index];
      if (task) txt_title.text = task.Target;
    } else txt_title.setVars({ count: type === ActBackType.Act_Back_Type_通关奖励 ? (getMainLevel(value)?.MapName ?? '') : value });
  }
  setProgress(progress: number, target: number): void {
    const { num } = this.ui;
    num.visible = target !== 0;
    num.text = `${progress < target ? `[color=#cd0505]${progress}[/color]` : target}/${target}`;
  }
  /** Shows the state of the gift (a `TierState`) and sets the handlers of the buttons that claim or buy it. */
  setState(state: number, get: () => void, buy: (() => void) | null = null): void {
    const { ctrl, btn_get, btn_recharge } = this.ui;
    ctrl.isGet.setPage(state);
    btn_get.setClick(get);
    btn_recharge.setClick(buy);
  }
}
