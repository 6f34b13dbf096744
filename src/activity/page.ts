import type { BackActCommItem, S2C_BackActCommGetInfo } from '@proto';
import { data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import type { Controller, UIText } from '@/platform/ui/index.ts';
import { requestActivity, claimGift, formatDatesByType } from '@/ui/activities.ts';
import { BaseUI, UIMgr } from '@/ui/index.ts';

/** Base of the pages in the activity centre. Requests the activity's gifts each time it is shown, and again after one was claimed. */
export class ActivityPage extends BaseUI {
  protected type = 0;
  protected activity: S2C_BackActCommGetInfo | null = null;

  override onShow(type = this.type): void {
    this.type = type;
    requestActivity(this, type, (activity) => {
      this.activity = activity;
      this.showGifts(activity);
    });
  }
  protected showGifts(_activity: S2C_BackActCommGetInfo): void {}

  protected showDates(ctrl: Controller, text: UIText): void {
    const time = formatDatesByType(this.type);
    ctrl.selectedPage = String(!!time);
    if (time) text.setVars({ time });
  }

  protected claim({ Idx }: BackActCommItem, type = this.type, options?: Parameters<typeof claimGift>[4]): void {
    claimGift(this, type, Idx, (items) => {
      UIMgr.getInstance().showRewardItemsPopup(items);
      this.onShow();
    }, options);
  }

  /** Hides the activity's red point. Call this when no gift is left to claim. */
  protected clearRedPoint(): void {
    data().activity.clearRedPoint(this.type);
    ListenerMgr.inst.event(GameEventType.Act_RedPointUpdate, this.type);
  }
}
