import { type RewardItem, type S2C_MainBattleData, S2C_SettleMainBoxReward } from '@proto';
import { creatRewardItem } from '@/config/queries/items.ts';
import { getIdleIncome } from '@/config/queries/mainline.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ItemId } from '@/framework/ids.ts';
import { NetHelper } from '@/net/net-helper.ts';
import { systemTimer } from '@/platform/timer.ts';
import { IdleEvents } from './idle-events.ts';

const ESTIMATE_INTERVAL_MS = 5000;
/** Each kind of income has its own start time, so that an amount too small to count yet goes on growing. */
const INCOME_START_FIELDS = [['time_gold', ItemId.金币], ['time_exp', ItemId.角色经验], ['time_suga', ItemId.精灵糖果]] as const;

/** The box that fills while the team idles. Its content is an estimate of the client; the server sends the real one when the box is emptied. */
export abstract class IdleBox extends IdleEvents {
  info: S2C_MainBattleData | null = null;

  /** The level that determines the idle income. */
  abstract getCurrentRewardLevelId(): number;

  protected startEstimatingIncome(): void {
    systemTimer.loop(ESTIMATE_INTERVAL_MS, this, this.estimateIncome);
  }
  private estimateIncome(): void {
    const time = GameTimeMgr.getInstance();
    // The income's start times are set when the server's time arrives. On a slow connection the first estimate would come earlier.
    if (!time.isStart) return;
    const level = this.getCurrentRewardLevelId(), HangupBoxReward: RewardItem[] = [];
    for (const [clock, item] of INCOME_START_FIELDS) {
      const earned = getIdleIncome(level, time.secondTime - time[clock]).find(({ id }) => id === item);
      if (!earned) continue;
      HangupBoxReward.push(creatRewardItem(item, earned.num));
      time[clock] = time.secondTime;
    }
    this.addNewRandReward(S2C_SettleMainBoxReward.create({ HangupBoxReward }));
  }

  /** Adds income to the box: regular income as well as random finds. */
  addNewRandReward({ HangupBoxReward }: Pick<S2C_SettleMainBoxReward, 'HangupBoxReward'>): void {
    if (!this.info) return console.log('挂机main数据还没准备好,不能接收随机掉落奖励.');
    this.info.HangupBoxReward = NetHelper.mergeRewardItems([...this.info.HangupBoxReward, ...HangupBoxReward]);
    ListenerMgr.inst.event(GameEventType.HangupGetRandReward, [HangupBoxReward]);
  }
  hasRandRewardItem(): boolean {
    return this.getRandRewardItems().length > 0;
  }
  /** Returns everything in the box: regular income as well as random finds. */
  getRandRewardItems(): RewardItem[] {
    return this.info?.HangupBoxReward ?? [];
  }
  clearRandRewardItems(): void {
    if (this.info) this.info.HangupBoxReward = [];
  }

  dispose(): void {
    systemTimer.clearAll(this);
  }
}
