import { C2S_WatchAD, S2C_WatchAD } from '@proto';
import type { AdType } from '@/config/enums.ts';
import { current } from '@/framework/host/bridge.ts';
import { ask } from '@/net/ask.ts';

/** The one road of every rewarded ad: the host shows it, the game server rewards it. */
export class ADMgr {
  private static instance: ADMgr | null = null;

  static getInstance(): ADMgr {
    return (this.instance ??= new ADMgr());
  }

  /** `param` depends on the kind: the task of a treasure hunt, the machine of a draw. An ad that was broken off is never heard of. */
  SendWatchAD(kind: AdType, param: number, answered: (answer: S2C_WatchAD) => void): void {
    // The link often dies under a long ad, and takes the word of it along.
    const pay = (): void => ask(this, C2S_WatchAD.create({ AdType: kind, Param: param }), S2C_WatchAD, answered, { fail: (Code) => answered(S2C_WatchAD.create({ Code })), cut: pay });
    current.bridge.ShowVideoAd((watched) => watched && pay());
  }
}
