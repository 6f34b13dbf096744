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
  private refusalCount = 0;
  private isRewardShown = false;

  constructor(private readonly mask: RunningGuide) {}

  beginStep(): void {
    this.isRewardShown = false;
  }
  /** Whether the step still waits for its reward. */
  get isAwaitingReward(): boolean {
    return this.isSent && !this.isRewardShown && this.hasReward(this.mask.step);
  }
  private hasReward(step: NewguideConfig | undefined): boolean {
    return !!step?.RewardsId.length && step.IsBattle !== GuideAction.不显示奖励;
  }

  /** With `showsResult`, the player sees the reward or, if the server refuses, the error. */
  send(showsResult: boolean): void {
    const { guide, petId } = this.mask;
    if (this.isSent) return console.log('不重复发送引导完成:', guide);
    this.isSent = true;
    if (guide === 道馆引导结束) endGymGuide();
    console.log('新手引导 - 发送协议点 : ', guide);
    const Param = guide === 精灵三选一 && petId ? String(petId) : undefined;
    // `FunctionOpenMgr` owns the request, because the mask may close before the answer comes.
    ask(FunctionOpenMgr.getInstance(), C2S_CompleteGuide.create({ GuideId: guide, Param }), S2C_CompleteGuide, ({ RewardList }) => showsResult && this.show(RewardList), {
      fail: (code) => {
        if (showsResult) UIMgr.getInstance().showErrorCode(code);
        this.isSent = false;
        if (++this.refusalCount > 1) this.mask.end();
      },
    });
  }
  private show(rewards: readonly RewardItem[]): void {
    const { mask } = this, isCatch = mask.guide === 精灵三选一 || mask.guide === 斐洛蛟;
    if (!this.hasReward(mask.step)) return;
    const resume = () => {
      this.isRewardShown = true;
      if (!mask.isOver) mask.checkToNext(!isCatch);
      UIMgr.getInstance().showRewardItemsPopup(rewards);
    };
    if (isCatch) gameTimer.once(REWARD_DELAY_MS, mask, resume);
    else resume();
  }
}

function endGymGuide(): void {
  data().gymData.currentGuideGymId = 0;
  getWindow('UI_道馆_主界面')?.resetGymInstanceGuideFlag();
}
