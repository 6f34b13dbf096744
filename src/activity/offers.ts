/*
 * Holds three pages of the activity centre that each read their offer from the first entry of the
 * activity's gifts: a pack bought with money, a fund bought with crystals, and a free pet. For the
 * fund, the remaining entries are the steps that pay out later. Purchases don't change the page by
 * themselves: it requests its gifts again once the server has confirmed or delivered, and draws
 * the new state from the answer. The pet page instead marks its gift as taken directly.
 */
import { C2S_BuyKivaInvestment, type BackActCommItem, type S2C_BackActCommGetInfo, S2C_BuyKivaInvestment } from '@proto';
import { GROWTH_FUND_PRICE } from '@/config/queries/activities.ts';
import { clientFormat } from '@/config/queries/formats.ts';
import { getItemInfo } from '@/config/queries/items.ts';
import { data } from '@/data/index.ts';
import { PayMgr } from '@/data/shop/pay.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { ItemId } from '@/framework/ids.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { NetId } from '@/net/net-regist.ts';
import { claimGift } from '@/ui/activities.ts';
import { setPetGif2Loader } from '@/ui/figures/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { TierState } from './gift-row.ts';
import { ActivityPage } from './page.ts';

/** Sells a pack for one yuan. */
export class UI_一元购_主界面 extends Win('活动/一元购_主界面', ActivityPage) {
  override configRes = ['tovani_recharge'];

  override onAwake(): void {
    const { ui } = this;
    ui.loader_bg.url = UrlConst.BigPic_一元购背景;
    ui.loader_banner.url = UrlConst.BigPic_一元购banner;
    ui.loader_pet.url = UrlConst.BigPic_一元购精灵;
    // The server sends this message when it has delivered the pack. Until then, the pack's old state would come again.
    this.listen(`NetIn:${NetId.S2C_BackActCommGetAward}`, () => this.onShow());
  }
  protected override showGifts({ Items: [pack] }: S2C_BackActCommGetInfo): void {
    if (!pack) return;
    const { list, txt_limit, txt_count, btn_buy } = this.ui;
    list.fill(pack.Items, (cell, reward) => cell.initByIdNum(reward.ItemId, reward.ItemNum));
    txt_limit.setVars({ count: pack.Condition });
    txt_count.text = String(pack.Progress);
    btn_buy.visible = pack.Isget !== 1;
    btn_buy.setClick(() => PayMgr.getInstance().purchase(pack.Param2));
  }
}

/** The growth fund: once bought, it pays crystals when the player reaches certain levels. */
export class UI_成长基金_主界面 extends Win('活动/成长基金_主界面', ActivityPage) {
  /**
   * The level and the vip value are read once, when the window object is created. The rows and the
   * red point both use these values.
   */
  private readonly level = data().playerData.Lv;
  private readonly vip = data().playerData.vip;

  override onAwake(): void {
    const { ui } = this;
    ui.loader_banner.url = UrlConst.BigPic_成长基金banner;
    ui.loader_txt.url = UrlConst.BigPic_成长基金文字;
    ui.loader_title.url = UrlConst.BigPic_璃囊基金;
    ui.btn_buy.onClick(this, this.buy);
  }
  private isReady = (step: BackActCommItem): boolean => {
    // The first entry is the fund itself. It surely exists here, because this function is only
    // called with entries that come after it.
    const fund = this.activity!.Items[0]!;
    // A step needs the fund to be bought, the level of the step and the vip value that the fund's
    // `Param2` demands. That field is converted with `Number` before the comparison.
    return !step.Isget && fund.Isget === 1 && this.level >= step.Condition && this.vip >= Number(fund.Param2);
  };
  protected override showGifts({ Items: [fund, ...steps] }: S2C_BackActCommGetInfo): void {
    // Counts only the first reward of each step, and 0 for a step without one. Steps that pay 100,
    // 200 and 300, with the first one claimed, give 600 for `all` and 100 for `cur`.
    const { ctrl, txt_num, list } = this.ui, sum = (some: BackActCommItem[]) => some.reduce((all, { Items: [pay] }) => all + (pay?.ItemNum ?? 0), 0);
    ctrl.isGet.setPage(fund?.Isget ?? 0);
    txt_num.setVars({ all: sum(steps), cur: sum(steps.filter(({ Isget }) => Isget)) });
    // `steps` is a new array made by the rest pattern, so sorting it in place leaves the fund
    // first in the stored `Items`. The sort is stable and keeps the order within the claimed and
    // the unclaimed steps.
    list.fill(steps.sort((a, b) => a.Isget - b.Isget), (row, step) => {
      row.init(step.Items, step.Condition, this.type);
      // `UNBOUGHT` is left for steps that only lack the purchase. At level 20 without the fund,
      // the step for level 10 is `UNBOUGHT` and the one for level 30 is `WAITS`. With the fund
      // bought, a step that isn't ready is `WAITS`.
      row.setState(step.Isget ? TierState.TAKEN : this.isReady(step) ? TierState.READY : fund?.Isget || this.level < step.Condition ? TierState.WAITS : TierState.UNBOUGHT, () => this.claim(step));
    });
  }

  private buy(): void {
    const ui = UIMgr.getInstance();
    // With too few crystals the method ends here, so no confirmation appears and no purchase is
    // requested.
    if (data().bagData.getItemAmount(ItemId.水晶) < GROWTH_FUND_PRICE) return ui.open是否充值();
    const text = clientFormat('购买成长基金', GROWTH_FUND_PRICE, UrlConst.getPropTipIconUrl(ItemId.水晶));
    ui.showPopupTipWindow2Btn(ConfigHelper.getClientTip('购买确认'), text, null, () => ask(this, C2S_BuyKivaInvestment.create(), S2C_BuyKivaInvestment, () => this.onShow()));
  }
  protected override hasClaimableGift({ Items }: S2C_BackActCommGetInfo): boolean {
    // Skips the fund entry, which is bought rather than claimed.
    return Items.slice(1).some(this.isReady);
  }
}

/** A free pet for new players. */
export class UI_开服礼包_主界面 extends Win('活动/开服礼包_主界面', ActivityPage) {
  override onAwake(): void {
    const { ui } = this;
    ui.loader_bg.url = UrlConst.BigPic_开服礼包背景;
    ui.loader_title.url = UrlConst.BigPic_开服礼包文字;
    ui.loader_title2.url = UrlConst.BigPic_开服礼包文字2;
  }
  protected override showGifts({ Items: [gift] }: S2C_BackActCommGetInfo): void {
    const { list, ctrl, loader_pet, txt_name, load_rarity, btn_get } = this.ui, pet = gift?.Items[0];
    if (!gift || !pet) return;
    list.fill(gift.Items, (cell, reward) => cell.initByIdNum(reward.ItemId, reward.ItemNum));
    ctrl.isGet.setPage(gift.Isget);
    setPetGif2Loader(loader_pet, pet.ItemId, 2);
    const row = getItemInfo(pet.ItemId);
    txt_name.text = row?.Name ?? '';
    load_rarity.setRarityId(row?.Rarity ?? 0);
    btn_get.setClick(() => this.claimPet(gift));
  }
  /**
   * Doesn't use `claim` of the base class, which would request the activity again after the
   * answer. `keep` removes the activity even if the window closes before the answer, so that the
   * gift isn't offered a second time.
   */
  private claimPet({ Idx }: BackActCommItem): void {
    claimGift(this, this.type, Idx, (items) => {
      UIMgr.getInstance().showRewardItemsPopup(items);
      this.ui.ctrl.isGet.setPage(1);
    }, { keep: () => data().activity.removeActivity(this.type) });
  }
}
