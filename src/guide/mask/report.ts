import { C2S_CompleteGuide, type RewardItem, S2C_CompleteGuide } from '@proto';
import type { NewguideConfig } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { ask } from '@/net/ask.ts';
import { gameTimer } from '@/platform/timer.ts';
import { getWindow, UIMgr } from '@/ui/index.ts';
import { GuideAction, GuideSpecialId } from '../kinds.ts';
import { FunctionOpenMgr } from '../scheduler.ts';

const REWARD_DELAY_MS = 1100;
const { 精灵三选一, 斐洛蛟, 道馆引导结束 } = GuideSpecialId;

interface RunningGuide {
  readonly guide: number;
  readonly step: NewguideConfig | undefined;
  readonly isOver: boolean;
  /** The starter pet that the player has chosen in the scripted catch room. */
  readonly petId: number;
  checkToNext(checkTarget: boolean): void;
  end(): void;
}

/** Reports the finished guide to the server, only once, and shows the reward of a step. */
export class GuideReporter {
  isSent = false;
  /** Whether the current step goes on by itself, as soon as its reward arrives. */
  isAwaitingReward = false;
  private refusalCount = 0;

  constructor(private readonly mask: RunningGuide) {}

  beginStep(): void {
    this.isAwaitingReward = false;
  }
  private hasReward(step: NewguideConfig | undefined): boolean {
    return !!step?.RewardsId.length && step.IsBattle !== GuideAction.不显示奖励;
  }

  /** With `showsResult`, the player sees the reward or, if the server refuses, the error. */
  send(showsResult: boolean): void {
    const { guide, petId, step } = this.mask;
    if (this.isSent) return console.log('不重复发送引导完成:', guide);
    this.isSent = true;
    this.isAwaitingReward = showsResult && this.hasReward(step);
    if (guide === 道馆引导结束) endGymGuide();
    console.log('新手引导 - 发送协议点 : ', guide);
    const Param = guide === 精灵三选一 && petId ? String(petId) : undefined;
    // `FunctionOpenMgr` owns the request, because the mask may close before the answer comes.
    ask(FunctionOpenMgr.getInstance(), C2S_CompleteGuide.create({ GuideId: guide, Param }), S2C_CompleteGuide, ({ RewardList }) => showsResult && this.show(RewardList), {
      fail: (code) => {
        if (showsResult) UIMgr.getInstance().showErrorCode(code);
        this.isSent = this.isAwaitingReward = false;
        if (++this.refusalCount > 1) this.mask.end();
      },
    });
  }
  private show(rewards: readonly RewardItem[]): void {
    const { mask } = this, isCatch = mask.guide === 精灵三选一 || mask.guide === 斐洛蛟;
    if (!this.hasReward(mask.step)) return;
    const resume = () => {
      // If the player has tapped meanwhile, the guide has gone on already.
      if (this.isAwaitingReward && !mask.isOver) {
        this.isAwaitingReward = false;
        mask.checkToNext(!isCatch);
      }
      UIMgr.getInstance().showRewardItemsPopup(rewards);
    };
    // Not owned by the mask, which clears its timers when the player taps or skips.
    if (isCatch) gameTimer.once(REWARD_DELAY_MS, FunctionOpenMgr.getInstance(), resume);
    else resume();
  }
}

function endGymGuide(): void {
  data().gymData.currentGuideGymId = 0;
  getWindow('UI_道馆_主界面')?.resetGymInstanceGuideFlag();
}
