/*
 * Shows what a quick fight brings, how many fights are left and how far the week's boxes are, and
 * sends the requests for a fight, a box or an ad. The handlers don't touch the counts after an
 * answer: `refresh` and `showWeek` read them from `playerData`. Config rows and box views are
 * paired by index, in `onAwake` and again in `showWeek`, so their order has to agree.
 */
import { C2S_FastFight, C2S_FastFight_WeekReward, RewardItem, S2C_FastFight, S2C_FastFight_WeekReward } from '@proto';
import { AdType } from '@/config/enums.ts';
import { playerState } from '@/config/higher-layers.ts';
import { combineCost } from '@/config/queries/costs.ts';
import { getGlobalTableParam } from '@/config/queries/texts.ts';
import { getVipPrivilege } from '@/config/queries/vip.ts';
import { getQuickFightCost, getIdleDrops, getIdleIncome, QuickFightKey } from '@/config/queries/mainline.ts';
import { type Fast_fight_rewardConfig, GetFast_fight_rewardTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { Helper } from '@/framework/helper.ts';
import { PlayerVariableId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { parts } from '@/platform/ui/index.ts';
import { ADMgr } from '@/systems/ad-mgr.ts';
import { RewardPreviewKind } from '@/ui/common/reward-preview.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';

/** Quick fights: the server decides each one at once and gives some hours of idle income. Five boxes hold rewards for the number of fights in a week. */
export class UI_战斗_快速战斗 extends Win('战斗/战斗_快速战斗') {
  override configRes = ['advertising', 'fast_fight_reward'];

  private get player() {
    return data().playerData;
  }
  private get boxes() {
    const { n21, n22, n23, n24, n25 } = this.ui;
    return [n21, n22, n23, n24, n25].map((view) => parts(view));
  }
  /** Reads the week's record. Key: one of `QuickFightKey`, or the number of fights that a box needs (value 1: the box was claimed). */
  private getWeekRecord(key: number): number | undefined {
    // Both kinds of key share one list, so a box's number of fights must not equal a value of
    // `QuickFightKey`. Without a record the result is undefined, which the callers take as no
    // fights, no end time or an unclaimed box.
    return this.player.s2c_variablesMaps.get(PlayerVariableId.kszd_周奖励领取)?.find((pair) => pair.Key === key)?.Value;
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this, rows = GetFast_fight_rewardTable().all();
    ui.bar_box.value = 0;
    this.boxes.forEach(({ btn_box, txt_num }, i) => {
      const row = rows[i];
      // With fewer config rows than boxes, the remaining boxes get no text and no click handler.
      if (!row) return;
      txt_num.text = String(row.Num);
      // Each row overwrites the maximum and the last one stays, so the table has to be in
      // ascending order: 5, 10 and 20 fights give a bar up to 20.
      ui.bar_box.max = row.Num;
      btn_box.onClick(this, () => this.openBox(row));
    });
    ui.btn_fight.onClick(this, this.fight);
    ui.btn_vip.onClick(this, this.openVip);
    ui.btn_ad.onClick(this, this.watchAd);
  }
  override getExplainKey(): string {
    return '快速战斗';
  }

  override onShow(): void {
    this.follow(this.showGains);
    this.follow(this.refresh);
  }

  private showGains(): void {
    const { currentHangupLevelId: level } = data().hangupData;
    const gains = combineCost([...getIdleIncome(level, getGlobalTableParam('FastFightTime')?.[0] ?? 0), ...getIdleDrops(level)]);
    this.ui.list_item.fill(gains, (cell, { id, num }) => cell.Init(RewardItem.create({ ItemId: id, ItemNum: num })));
  }
  private refresh(): void {
    const { ui } = this, total = getVipPrivilege('FastFightTimes');
    // With 5 fights in total and 2 used, the display reads 3 of 5. It turns red at exactly 0.
    const left = total - this.player.getVariable(PlayerVariableId.kszd_战斗次数);
    ui.acc.SetValue(left, total);
    ui.acc.SetRed(left === 0);
    ui.ctrl.free.setPage(1);
    ui.ctrl.showAd.setPage(this.player.canWatchAD(AdType.快速战斗));
    const cost = getQuickFightCost();
    // Without a cost, the cost display is left as it was. Otherwise it is red as long as the
    // player owns less than one fight needs.
    if (cost) {
      const has = playerState.itemAmount(cost.id);
      ui.cost.SetValue(has, cost.num);
      ui.cost.SetRed(has < cost.num);
    }
    this.showWeek();
  }
  private showWeek(): void {
    const { ui } = this, fought = this.getWeekRecord(QuickFightKey.fought) ?? 0, ends = this.getWeekRecord(QuickFightKey.ends);
    GetFast_fight_rewardTable().all().forEach(({ Num }, i) => {
      const button = this.boxes[i]?.btn_box;
      if (!button) return;
      const isTaken = this.getWeekRecord(Num) === 1;
      button.touchable = !isTaken;
      // The claimed state is tested first, because a claimed box normally has enough fights too.
      // After 12 fights, an unclaimed box for 10 gets page 2 and one for 20 gets page 0.
      parts(button).ctrl.isGet.setPage(isTaken ? 1 : fought >= Num ? 2 : 0);
    });
    // An end that has already passed shows as 0 rather than as a negative time.
    if (ends !== undefined) ui.txt_refreshTime.text = Helper.timeSpanToMin(Math.max(0, ends - GameTimeMgr.getInstance().secondTime));
    ui.txt_rest.text = String(fought);
    // More than display: `openBox` reads this value back to decide whether a box can be claimed.
    ui.bar_box.value = fought;
  }

  private openBox(row: Fast_fight_rewardConfig): void {
    // Too few fights: the tap opens a preview with the progress and sends no request.
    if (this.ui.bar_box.value < row.Num) return openWindow('UI_任务_累计完成奖励', RewardPreviewKind.快速战斗进度奖励, row, this.ui.bar_box.value);
    ask(this, C2S_FastFight_WeekReward.create({ Num: row.Num }), S2C_FastFight_WeekReward, ({ ItemList }) => UIMgr.getInstance().showRewardItemsPopup(ItemList));
  }

  private fight(): void {
    ask(this, C2S_FastFight.create(), S2C_FastFight, ({ ItemList }) => UIMgr.getInstance().showRewardItemsPopup(ItemList), {
      fail: (code) => {
        // Having no fights left isn't shown as an error. It leads to the VIP offer, which gets a
        // callback that closes this window.
        if (code !== ErrorCode.Err_Max_Time) return UIMgr.getInstance().showErrorCode(code);
        UIMgr.getInstance().openVipForMore('快速战斗', () => this.closeWin());
      },
    });
  }
  private openVip(): void {
    if (data().isiOSCopyright()) return;
    this.closeWin();
    UIMgr.getInstance().openVip();
  }

  private watchAd(): void {
    // The answer may come after the window has closed. That does no harm, because the handler uses
    // only `UIMgr` and nothing of `this.ui`.
    ADMgr.getInstance().SendWatchAD(AdType.快速战斗, 0, ({ Code, RewardList }) => {
      if (Code !== ErrorCode.Sucess) return UIMgr.getInstance().showErrorCode(Code);
      UIMgr.getInstance().showRewardItemsPopup(RewardList);
    });
  }
}
