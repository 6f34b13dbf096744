import type { BackActCommItem, S2C_BackActCommGetInfo } from '@proto';
import { data } from '@/data/index.ts';
import type { Controller, UIText } from '@/platform/ui/index.ts';
import { requestActivity, claimGift, formatDatesByType } from '@/ui/activities.ts';
import { BaseUI, UIMgr } from '@/ui/index.ts';

/** Base of the pages in the activity centre. Requests the activity's gifts each time it is shown, and again after one was claimed. */
export class ActivityPage extends BaseUI {
  protected type = 0;

  override onShow(type = this.type): void {
    this.type = type;
    this.request(type);
  }
  protected request(type: number): void {
    requestActivity(this, type, () => {
      this.follow(this.draw);
      // Not every server turns the red point off when the last gift has been claimed.
      if (this.activity && !this.hasClaimableGift(this.activity)) data().activity.clearRedPoint(this.type);
    });
  }
  protected get activity(): S2C_BackActCommGetInfo | undefined {
    return data().activity.getDetail(this.type);
  }
  private draw(): void {
    if (this.activity) this.showGifts(this.activity);
  }
  protected showGifts(_activity: S2C_BackActCommGetInfo): void {}
  /** Whether the red point may stay on. */
  protected hasClaimableGift(_activity: S2C_BackActCommGetInfo): boolean {
    return true;
  }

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
}
