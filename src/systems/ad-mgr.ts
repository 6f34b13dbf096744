import { C2S_WatchAD, S2C_WatchAD } from '@proto';
import { current } from '@/framework/host-bridge.ts';
import { NetMgr } from '@/net/net-mgr.ts';
import { Handler } from '@/platform/handler.ts';

/** What a rewarded ad is watched for. */
export const AdType = {
  快速战斗: 1, 挂机双倍: 2, 远征券: 3, 爬塔券: 4, PvP联赛: 5, 种植园时长: 6, 精灵球捕捉: 7, 道馆挑战券: 8, 道馆训练券: 9, 免费扭蛋机: 10, 寻宝队立即完: 11,
} as const;
export type AdType = (typeof AdType)[keyof typeof AdType];

/** The one road of every rewarded ad: the host shows it, the game server rewards it. */
export class ADMgr {
  private static instance: ADMgr | null = null;

  static getInstance(): ADMgr {
    return (this.instance ??= new ADMgr());
  }

  /** `param` depends on the kind: the task of a treasure hunt, the machine of a draw. An ad that was broken off is never heard of. */
  SendWatchAD(kind: AdType, param: number, answered: (answer: S2C_WatchAD) => void): void {
    current.bridge.ShowVideoAd((watched) => {
      if (!watched) return;
      NetMgr.getInstance().Send(C2S_WatchAD.create({ AdType: kind, Param: param }), S2C_WatchAD, Handler.create(null, answered));
    });
  }
}
