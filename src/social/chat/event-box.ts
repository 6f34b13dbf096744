/*
 * Shows how far the player is towards the current event box, and claims the box when it is tapped.
 * Drawing and tapping both read the progress afresh from the player's variables and the config
 * table, so nothing is cached between them. The owner has to call `refresh` after those variables
 * change.
 */
import { C2S_GetCompleteEventBox, S2C_GetCompleteEventBox } from '@proto';
import { GetEventAchieveAmountTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';
import { RewardPreviewKind } from '@/ui/common/reward-preview.ts';
import { openWindow, UIMgr } from '@/ui/index.ts';

const getProgress = () => {
  // An id of 0 or an unset one counts as box 1.
  const { playerData } = data(), id = playerData.getVariable(PlayerVariableId.bx_宝箱id) || 1;
  return { id, row: GetEventAchieveAmountTable().Get(id), done: playerData.getVariable(PlayerVariableId.lj_事件累计完成) };
};

/** A reward box for a certain number of finished events. */
export class EventBox {
  constructor(private readonly ui: Parts<'通用/通用_聊天系统部件.com_event'>, button: { onClick(owner: object, fn: () => void): void }) {
    button.onClick(this, this.open);
    this.refresh();
  }

  refresh(): void {
    const { bar_progress: bar, txt_progress, btn_box } = this.ui, { id, row, done } = getProgress();
    // Some servers offer no further box after the last one.
    parts(btn_box).ctrl.state.setPage(row && done >= row.EventAchieveAmount ? 1 : 0);
    // Without a row there is no goal to draw, so bar and text stay as they were.
    if (!row) return console.log('没找到配置', id, done);
    bar.max = row.EventAchieveAmount;
    // The bar stops at its end while the text keeps the real count: with 12 events done and 10
    // needed, the bar holds 10 and the text gets 12 and 10.
    bar.value = Math.min(done, bar.max);
    txt_progress.setVars({ first: done, second: row.EventAchieveAmount });
  }

  private open(): void {
    const { row, done } = getProgress();
    if (!row) return;
    if (done < row.EventAchieveAmount) return openWindow('UI_任务_累计完成奖励', RewardPreviewKind.事件累计奖励, row, done, row.EventAchieveAmount);
    ask(this, C2S_GetCompleteEventBox.create(), S2C_GetCompleteEventBox, ({ ItemList }) => UIMgr.getInstance().showRewardItemsPopup(ItemList));
  }
}
