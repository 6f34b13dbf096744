/*
 * Lists crystal wares with their prices and shows VIP progress above them. `onAwake` sets the
 * fixed pictures and requests the wares; `showWares` and `showVip` draw from shared data through
 * `follow`. A tap on a row goes to `buy`, which lowers the ware's remaining count after payment,
 * and that count decides whether the row shows its double mark.
 */
import type { WaresInfo } from '@proto';
import { getVipLevelExp } from '@/config/queries/vip.ts';
import { UiConst } from '@/config/UiConst.ts';
import { getRechargeInfo } from '@/config/queries/wares.ts';
import { data } from '@/data/index.ts';
import { PayMgr } from '@/data/shop/pay.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ItemId } from '@/framework/ids.ts';
import { ResMgr } from '@/framework/resources/res-mgr.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';
import { setPetGif2Loader } from '@/ui/figures/index.ts';
import { Win } from '@/ui/index.ts';
import { setRewardTargets } from '@/ui/notices/rewards.ts';
import { openWindow } from '@/ui/navigation/navigate.ts';

/** Crystals per yuan. VIP experience counts yuan, but these windows show it in crystals. */
export const CRYSTALS_PER_YUAN = 10;
/**
 * Pictures are numbered from 1 to this value, both when rows choose one and when the window clears
 * them.
 */
const GEM_PICTURE_COUNT = 6;
const KEEPER_PET_ID = 101062;
const getGemPicture = (n: number) => UrlConst.BigPic_充值宝石.replace('{0}', String(n));

/** Sells crystals for money. */
export class UI_通用_充值界面 extends Win('通用/通用_充值界面') {
  override configRes = ['tovani_recharge'];

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.loader_banner.url = UrlConst.BigPic_充值banner;
    ui.loader_title.url = UrlConst.BigPic_充值标题;
    setPetGif2Loader(ui.pet, KEEPER_PET_ID, 1.6);
    ui.btn_vip.onClick(this, () => openWindow('UI_vip礼包_主界面'));
    this.labelListShowAdd(false);
    // The crystal label is found by its item id as child name; without it the reward targets stay
    // unchanged.
    const crystals = this.Label_cost?.getChild(String(ItemId.水晶));
    if (crystals) setRewardTargets(this.view!, { icon_gem: crystals, icon_gem_scale: crystals.scaleX });
    CopyrightMgr.getInstance().uiCopyright(this.view);
    PayMgr.getInstance().getWaresList();
  }
  override onShow(): void {
    this.follow(this.showWares);
    this.follow(this.showVip);
  }

  private showWares(): void {
    const wares = PayMgr.getInstance().getRechargeItemList();
    // Until the wares have arrived there is no list to draw, and the rows are left alone.
    if (wares) this.ui.list.fill(wares, (row, ware, i) => {
      row.init(ware, i + 1);
      row.setClick(() => this.buy(ware));
    });
  }
  private showVip(): void {
    const { ui } = this, { vip, vipExp } = data().playerData, isMaxVip = vip >= UiConst.MAX_VIP;
    // At the highest level there is no next threshold to look up, so `to` falls back to `from`.
    const from = getVipLevelExp(vip), to = isMaxVip ? from : getVipLevelExp(vip + 1);
    ui.btn_vip.title = String(vip);
    ui.ctrl.max.setPage(isMaxVip ? 1 : 0);
    // The bar covers the current level alone. If level 2 starts at 30 yuan, level 3 at 100 and the
    // player has 50, it shows 200 of 700 crystals, with 500 left to the upgrade. At the highest
    // level both values are equal, which fills the bar.
    ui.bar_vip.max = CRYSTALS_PER_YUAN * (isMaxVip ? vipExp : to - from);
    ui.bar_vip.value = CRYSTALS_PER_YUAN * (isMaxVip ? vipExp : vipExp - from);
    ui.txt_upgrade.setVars({ cost: CRYSTALS_PER_YUAN * (to - vipExp), v: vip + 1 });
  }

  private buy({ WaresId }: WaresInfo): void {
    const pay = PayMgr.getInstance();
    pay.purchase(WaresId, (reply) => {
      // Matches the ware named in the reply. A `Count` going from 1 to 0 ends the double mark when
      // the row is next drawn.
      for (const ware of pay.waresInfo ?? []) if (ware.WaresId === reply.WaresId) ware.Count--;
    });
  }

  override onDestroy(): void {
    // Includes the frame and gem pictures that the rows load, since the rows don't clear them.
    for (const url of [UrlConst.BigPic_充值banner, UrlConst.BigPic_充值标题, UrlConst.BigPic_充值商品底框, ...Array.from({ length: GEM_PICTURE_COUNT }, (_, i) => getGemPicture(i + 1))]) ResMgr.getInstance().clearBigTexture(url);
  }
}

export class VT_充值信息 extends UIButton {
  private readonly ui = parts(this, '通用/通用_VT_充值信息');

  /** `place`: position in the list, from 1. The pictures further down show larger heaps of crystals. */
  init({ WaresId, Count }: WaresInfo, place: number): void {
    const row = getRechargeInfo(WaresId), { ui } = this;
    // A ware missing from the config leaves the row as it was.
    if (!row) return;
    const isDouble = Count > 0;
    ui.txt_crystal.setVars({ count: row.Crystal, times: isDouble ? 'x2' : '' });
    ui.ctrl.isFirstTime.setPage(isDouble);
    this.title = `¥${row.Rmb}`;
    // Places beyond the sixth share the last picture: place 8 uses picture 6.
    this.icon = getGemPicture(Math.min(place, GEM_PICTURE_COUNT));
    ui.loader_frame.url = UrlConst.BigPic_充值商品底框;
  }
}
