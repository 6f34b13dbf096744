import { RewardItem, type S2C_WatchAD } from '@proto';
import type { AdType } from '@/config/enums.ts';
import { GameDataMgr } from '@/data/index.ts';
import { LayerName } from '@/framework/constants.ts';
import { Helper } from '@/framework/helper.ts';
import { ErrorCode } from '@/net/error-code.ts';
import { parts } from '@/platform/ui/index.ts';
import { ADMgr } from '@/systems/ad-mgr.ts';
import type { VT_背包_道具 } from '@/ui/common/item-cell.ts';
import { BaseWin, UIMgr } from '@/ui/index.ts';

/** Offers one kind of rewarded ad: what it brings, and how often still today. */
export class UI_通用_广告弹窗 extends BaseWin {
  static override readonly key = 'UI_通用_广告弹窗';
  override resName = 'comm';
  override packageName = '通用';
  override componentName = '通用_广告弹窗';
  override layerName = LayerName.PopUp;
  override configRes = ['advertising'];
  private adType = 0;
  private rewards: RewardItem[] = [];
  private answered: ((answer: S2C_WatchAD) => void) | undefined;

  private get ui() {
    return parts(this.view, '通用/通用_广告弹窗');
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.btn_ad.visible = Helper.isAdOpen();
    ui.btn_ad.onClick(this, this.watch);
    ui.list.setItemRenderer(this, (i: number, cell: VT_背包_道具) => cell.Init(this.rewards[i]!));
  }

  override onShow(kind = 0, answered?: (answer: S2C_WatchAD) => void): void {
    this.adType = kind;
    this.answered = answered;
    const row = GameDataMgr.getInstance().playerData.getADData(kind);
    this.rewards = (row?.ExItemID ?? []).map((ItemId, i) => RewardItem.create({ ItemId, ItemNum: row!.ExItemCount[i] }));
    this.ui.list.numItems = this.rewards.length;
    this.showCount();
  }
  private showCount(): void {
    this.ui.txt_count.setVar('num', GameDataMgr.getInstance().playerData.getADCount(this.adType) ?? 0);
    this.ui.txt_count.flushVars();
  }

  private watch(): void {
    ADMgr.getInstance().SendWatchAD(this.adType as AdType, 0, (answer) => {
      if (answer.Code !== ErrorCode.Sucess) UIMgr.getInstance().showErrorCode(answer.Code);
      else if (this.view) {
        this.showCount();
        UIMgr.getInstance().PlayUIRewardListItemFly(this.ui.list);
      }
      this.answered?.(answer);
    });
  }
}
