/*
 * Shows the privileges and gifts of one VIP level at a time and lets the player claim a gift whose
 * level is reached. onShow picks the first page and requests the activity, whose Items are the
 * gifts; drawing starts once they have arrived. show derives the whole page from `level` and the
 * current data, so paging just changes `level` and draws again. A claim ends by refreshing the
 * activity.
 */
import type { BackActCommItem } from '@proto';
import { getVipDesc, getVipLevelExp } from '@/config/queries/vip.ts';
import { GetVip_extra_rewardTable } from '@/config/tables/index.ts';
import { ActBackType, data } from '@/data/index.ts';
import { requestActivity, claimGift, refreshActivity } from '@/ui/activities.ts';
import { showRedPoint, UIMgr, UIQueueName, Win } from '@/ui/index.ts';
import { openWindowInQueue } from '@/ui/navigation/navigate.ts';
import { CRYSTALS_PER_YUAN } from './recharge.ts';

const ACTIVITY_TYPE = ActBackType.Act_Back_Type_会员礼包;

/** Gifts and privileges of the VIP levels, one level per page. */
export class UI_vip礼包_主界面 extends Win('活动/vip礼包_主界面') {
  override configRes = ['vipdesc', 'vip_extra_reward'];
  private level = 1;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.btn_left.onClick(this, this.browseLevels, [-1]);
    ui.btn_right.onClick(this, this.browseLevels, [1]);
    ui.btn_get.onClick(this, this.claim);
    ui.btn_recharge.onClick(this, () => openWindowInQueue('UI_通用_充值界面', UIQueueName.活动));
  }
  override onShow(): void {
    // Level 0 has no page of its own, so a player without VIP starts at page 1.
    this.level = Math.max(1, this.player.vip);
    requestActivity(this, ACTIVITY_TYPE, () => this.follow(this.show));
  }
  private get gifts(): readonly BackActCommItem[] {
    return data().activity.getDetail(ACTIVITY_TYPE)?.Items ?? [];
  }
  private get player() {
    return data().playerData;
  }
  /**
   * Reads the last gift, so the Items have to be in rising order of Condition. Without gifts it is
   * 0, which makes browseLevels refuse every step.
   */
  private get maxLevel(): number {
    return this.gifts.at(-1)?.Condition ?? 0;
  }
  private get gift() {
    return this.gifts.find(({ Condition }) => Condition === this.level);
  }

  /** Shows the privileges and gifts of another VIP level. */
  private browseLevels(step: number): void {
    if (this.level + step < 1 || this.level + step > this.maxLevel) return;
    this.level += step;
    this.show();
  }
  private show(): void {
    if (!this.gifts.length) return;
    // The player's level can exceed the last gift: at VIP 12 with gifts up to 10, page 10 is
    // shown. The check for an empty list has to come first, or `level` would drop to 0.
    this.level = Math.min(this.level, this.maxLevel);
    const { ui, level, gift, maxLevel } = this, { vip, vipExp } = this.player, { ctrl } = ui;
    ctrl.gift.setPage(!!gift);
    // A claimed gift counts as 'got' whatever the level. claim reads this page back to decide
    // whether a tap may send a request.
    ctrl.state.setPage(gift?.Isget ? 'got' : level <= vip ? 'ready' : 'locked');
    ui.list_reward.fill(gift?.Items ?? [], (cell, item) => cell.Init(item));
    ui.list_desc.fill(getVipDesc(level), (row, text) => (row.title = text));
    const extra = GetVip_extra_rewardTable().Get(level);
    ctrl.reward.setPage(!!extra);
    ui.list_card.fill(extra?.Gift_item ?? [], (cell, id, i) => cell.initByIdNum(id, extra!.Gift_num[i] ?? 0));

    ui.btn_left.visible = level > 1;
    ui.btn_left.title = `VIP${level - 1}`;
    ui.btn_right.visible = level < maxLevel;
    ui.btn_right.title = `VIP${level + 1}`;
    const isClaimable = ({ Condition, Isget }: BackActCommItem) => Condition <= vip && !Isget;
    // Each arrow stands for all pages on its side, not just for the next one.
    showRedPoint(ui.btn_left, this.gifts.some((one) => one.Condition < level && isClaimable(one)));
    showRedPoint(ui.btn_right, this.gifts.some((one) => one.Condition > level && isClaimable(one)));
    for (const text of [ui.txt_vip, ui.label_vip]) text.setVars({ vip: level });
    ui.label_vip.title = String(vip);

    // The target is the next level, or the shown one on the last page. If 100 is needed and 60 is
    // held, `short` is 40 and the price is 40 times CRYSTALS_PER_YUAN.
    const isLast = level >= maxLevel, need = getVipLevelExp(isLast ? level : level + 1), short = need - vipExp;
    ui.txt_levelup.setVars({ price: CRYSTALS_PER_YUAN * short, vip: level + 1 });
    ui.bar_vip.max = CRYSTALS_PER_YUAN * need;
    ui.bar_vip.value = CRYSTALS_PER_YUAN * vipExp;
    // The hint is hidden on the last page and wherever the experience already suffices, so a
    // negative price is not shown.
    ctrl.isShowCondition.setPage(!isLast && short > 0);
  }

  private claim(): void {
    const { gift } = this;
    if (!gift || this.ui.ctrl.state.selectedPage !== 'ready') return;
    claimGift(this, ACTIVITY_TYPE, gift.Idx, (items) => {
      UIMgr.getInstance().showRewardItemsPopup(items);
      refreshActivity(ACTIVITY_TYPE);
    });
  }
}
