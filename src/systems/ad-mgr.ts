import { C2S_WatchAD, S2C_WatchAD } from '@proto';
import type { AdType } from '@/config/enums.ts';
import { GameDataMgr } from '@/data/index.ts';
import { current } from '@/framework/host/bridge.ts';
import { ask } from '@/net/ask.ts';
import { ErrorCode } from '@/net/error-code.ts';

/** The one road of every rewarded ad: the host shows it, the game server rewards it. */
export class ADMgr {
  private static instance: ADMgr | null = null;

  static getInstance(): ADMgr {
    return (this.instance ??= new ADMgr());
  }

  /** `param` depends on the kind: the task of a treasure hunt, the machine of a draw. An ad that was broken off is never heard of. */
  SendWatchAD(kind: AdType, param: number, answered: (answer: S2C_WatchAD) => void): void {
    const left = () => GameDataMgr.getInstance().playerData.getADCount(kind) ?? 0;
    current.bridge.ShowVideoAd((watched) => {
      if (!watched) return;
      const before = left();
      ask(this, C2S_WatchAD.create({ AdType: kind, Param: param }), S2C_WatchAD, answered, {
        fail: (Code) => answered(S2C_WatchAD.create({ Code })),
        // The link often dies under a long ad. What it has brought is there with the reconnect.
        isHeard: () => left() < before,
        cut: () => answered(S2C_WatchAD.create({ Code: ErrorCode.Sucess })),
      });
    });
  }
}
