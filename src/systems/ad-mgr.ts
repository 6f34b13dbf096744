import { C2S_WatchAD, S2C_WatchAD } from '@proto';
import type { AdType } from '@/config/enums.ts';
import { current } from '@/framework/host/bridge.ts';
import { ask } from '@/net/ask.ts';

/** Handles every rewarded ad: the host shows it, the game server gives the reward. */
export class ADMgr {
  private static instance: ADMgr | null = null;

  static getInstance(): ADMgr {
    return (this.instance ??= new ADMgr());
  }

  /** `param`: what the reward is for, such as the task of a treasure hunt or the gacha machine. `onAnswer` isn't called if the player closes the ad early. */
  SendWatchAD(kind: AdType, param: number, onAnswer: (answer: S2C_WatchAD) => void): void {
    // The connection often drops during a long ad, and the request gets lost with it: `lost` then sends it again.
    const claimReward = (): void => ask(this, C2S_WatchAD.create({ AdType: kind, Param: param }), S2C_WatchAD, onAnswer, { fail: (Code) => onAnswer(S2C_WatchAD.create({ Code })), lost: claimReward });
    current.bridge.ShowVideoAd((watched) => watched && claimReward());
  }
}
