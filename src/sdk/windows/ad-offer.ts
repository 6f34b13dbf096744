/*
 * Fills a popup from the player's record for one kind of ad and hands a tap on its button to the
 * ad manager. `onShow` stores the kind first, because both `showCount` and `watchAd` read it from
 * the field later.
 */
import { RewardItem, type S2C_WatchAD } from '@proto';
import type { AdType } from '@/config/enums.ts';
import { data } from '@/data/index.ts';
import { Helper } from '@/framework/helper.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { ADMgr } from '@/systems/ad-mgr.ts';
import { LayerName, UIMgr, Win } from '@/ui/index.ts';

/** Offers an ad of one kind. Shows its rewards and how many such ads are left today. */
export class UI_通用_广告弹窗 extends Win('通用/通用_广告弹窗') {
  override layerName = LayerName.PopUp;
  override configRes = ['advertising'];
  private adType: AdType;

  override onShow(adType: AdType, onAnswer?: (answer: S2C_WatchAD) => void): void {
    const { ui } = this, row = data().playerData.getADData(adType);
    this.adType = adType;
    // `ExItemID` and `ExItemCount` run in parallel: the reward at index i takes its number from
    // the same index. Without a row the list is empty, so the callback never reads `row`.
    ui.list.fill(row?.ExItemID ?? [], (cell, ItemId, i) => cell.Init(RewardItem.create({ ItemId, ItemNum: row!.ExItemCount[i] })));
    ui.btn_ad.visible = Helper.isAdOpen();
    ui.btn_ad.onClick(this, this.watchAd, [onAnswer]);
    this.follow(this.showCount);
  }
  private showCount(): void {
    // A missing count is taken as 0, which also disables the button.
    const { txt_count, btn_ad } = this.ui, num = data().playerData.getADCount(this.adType) ?? 0;
    txt_count.setVars({ num });
    // Disabled when no rewarded ads are left today.
    btn_ad.enabled = num > 0;
  }

  private watchAd(onAnswer?: (answer: S2C_WatchAD) => void): void {
    ADMgr.getInstance().SendWatchAD(this.adType, 0, (answer) => {
      if (answer.Code !== ErrorCode.Sucess) UIMgr.getInstance().showErrorCode(answer.Code);
      else if (this.view) UIMgr.getInstance().PlayUIRewardListItemFly(this.ui.list);
      // Runs after a refusal too, so the receiver has to check `Code` itself.
      onAnswer?.(answer);
    });
  }
}
