/*
 * Shows the reward boxes of the team-up mode, the progress towards each and the time left in the
 * day. The boxes are drawn from `pvpTeamInfo`, and a claim stores its new progress there, from
 * which their states are derived. The clock has its own timer, so a tick doesn't fill the list
 * again.
 */
import { C2S_GetTeamUpBattleReward, S2C_GetTeamUpBattleReward } from '@proto';
import { GetTeamTreasureTable, type TeamTreasureConfig } from '@/config/index.ts';
import { timeFormat } from '@/config/queries/formats.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { MathUtil } from '@/framework/math.ts';
import { ask } from '@/net/ask.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';

/**
 * The numbers are both results of `checkRewardBoxGetState` and pages of the box's `state`
 * controller, so they can't be renumbered here alone.
 */
const BoxState = { locked: 0, ready: 1, taken: 2 };
const DAY_SECONDS = 86_400;
/** Widths in pixels of the progress bars: `FIRST_BAR_WIDTH` for the one before the first box, `OTHER_BAR_WIDTH` for all others. */
const FIRST_BAR_WIDTH = 70, OTHER_BAR_WIDTH = 140;

function claimWinReward(RewardIndex: number): void {
  ask(data(), C2S_GetTeamUpBattleReward.create({ RewardIndex }), S2C_GetTeamUpBattleReward, ({ RewardList, RewardCanGetProgress }) => {
    // The team info may be missing when the answer arrives; the rewards are shown all the same.
    if (data().pvpData.pvpTeamInfo) data().pvpData.pvpTeamInfo!.RewardCanGetProgress = RewardCanGetProgress;
    UIMgr.getInstance().showRewardItemsPopup(RewardList);
  });
}

/** A reward box that opens after a certain number of battles, with the progress towards that number. */
export class VT_组队战_累计胜利奖励item extends UIComponent {
  private readonly ui = parts(this, '军团对战/组队_累计奖励');

  init(row: TeamTreasureConfig, index: number): void {
    const { ctrl, bar, num, list } = this.ui, { RewardProgress = 0, RewardCanGetProgress = 0, BattleTimes = 0 } = data().pvpData.pvpTeamInfo ?? {};
    // The first box has none before it, so its progress counts from 0.
    const state = MathUtil.checkRewardBoxGetState(RewardProgress, RewardCanGetProgress, index), before = GetTeamTreasureTable().all()[index - 1]?.TotalBattleCount ?? 0;
    ctrl.state.setPage(state);
    num.text = String(row.TotalBattleCount);
    bar.width = index ? OTHER_BAR_WIDTH : FIRST_BAR_WIDTH;
    bar.max = row.TotalBattleCount - before;
    // Each bar covers only the stretch since the box before. With boxes at 5 and 12 battles and 8
    // fought, the first bar is full at 5 of 5 and the second shows 3 of 7.
    bar.value = Math.min(Math.max(0, BattleTimes - before), bar.max);
    list.fill(row.RewadItemCount, (cell, count, i) => {
      cell.initByIdNum(row.RewardItemID[i] ?? 0, count);
      cell.ShowInfo(state === BoxState.locked);
      parts(cell).ctrl.isGet.setPage(state === BoxState.taken ? 1 : 0);
    });
    // Locked boxes have no handler: a tap on one of their items shows its details.
    this.setClick(state === BoxState.locked ? null : () => claimWinReward(index));
  }
}

export class UI_新竞技场_组队_胜利奖励 extends Win('军团对战/新竞技场_组队_累计奖励') {
  override configRes = ['teamTreasure'];

  override onShow(): void {
    this.follow(this.draw);
    // Shows the time at once, without waiting a second for the timer.
    this.showTime();
    systemTimer.loop(1000, this, this.showTime);
  }
  private draw(): void {
    this.ui.txt_win.setVars({ num: data().pvpData.pvpTeamInfo?.BattleTimes ?? 0 });
    this.ui.list.fill(GetTeamTreasureTable().all(), (row, box, i) => row.init(box, i));
  }
  private showTime(): void {
    const { hour, min, sec } = GameTimeMgr.getInstance();
    // At 22:30:15 this is 86400 - 79200 - 1800 - 15 = 5385 seconds.
    this.ui.txt_time.setVars({ time: timeFormat(DAY_SECONDS - hour * 3600 - min * 60 - sec) });
  }
}
