/*
 * Draws a wheel of prizes, asks the server for a spin and turns the wheel to the slot that the
 * answer names. The client never picks the prize: `spin` sends the request, and `spinTo` only
 * animates the result through two tweens, one after the other. The prize is kept in a field
 * meanwhile, so it is shown either when the wheel stops or when the page is destroyed in mid-spin.
 * Watching an ad to its end claims a further spin by a separate request.
 */
import { C2S_BackActCommGetAward, C2S_LuckyLottery, type RewardItem, S2C_BackActCommGetAward, type S2C_BackActCommGetInfo, S2C_LuckyLottery } from '@proto';
import { getIconUrlById, getPetMiniUrl } from '@/config/queries/icons.ts';
import { getItemInfo } from '@/config/queries/items.ts';
import { ActBackType } from '@/data/index.ts';
import { ItemClassify } from '@/framework/constants.ts';
import { Helper } from '@/framework/helper.ts';
import { current } from '@/framework/host/bridge.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { ask } from '@/net/ask.ts';
import { killTweens, tweenValues } from '@/platform/tween.ts';
import { parts } from '@/platform/ui/index.ts';
import { refreshActivity } from '@/ui/activities.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { enter } from '@/ui/navigation/navigate.ts';
import { ActivityPage } from './page.ts';

/**
 * Names of the slots inside `com_reward`. The position in this list is the slot number used for
 * prizes, light and angle.
 */
const SLOT_NAMES = ['0', '1', '2', '3', '4', '5', '6', '7'] as const;
/** Value of `SubType` for the pieces of a pet. Their icon is the pet. */
const PET_PIECES_SUBTYPE = 1;
/**
 * A full turn divided by the eight slots: 360 / 8 = 45.
 */
const SLOT_DEGREES = 45;
/** Degrees per second: one slot per frame at 60 frames per second. */
const SPIN_SPEED = 60 * SLOT_DEGREES;
const SPIN_SECONDS = 1.5, STOP_SECONDS = 0.25;

/** A wheel with eight prizes. The player gets spins for passed stages of the main line and for watching ads. */
export class UI_命运之轮_主界面 extends Win('活动/命运之轮_主界面', ActivityPage) {
  private litSlot: (typeof SLOT_NAMES)[number] | null = null;
  /** Prize of the current spin. It is shown when the wheel stops. */
  private prize: RewardItem[] | null = null;

  override onAwake(): void {
    const { ui } = this, wheel = parts(ui.com_reward);
    ui.loader_banner.url = UrlConst.BigPic_命运之轮banner;
    ui.loader_bg.url = UrlConst.BigPic_命运之轮背景;
    ui.loader_bg2.url = UrlConst.BigPic_命运之轮背景2;
    wheel.loader_bg.url = UrlConst.BigPic_命运之轮转盘背景;
    wheel.loader_center.url = UrlConst.BigPic_命运之轮转盘中心;
    ui.btn_watch.visible = ui.txt_ad.visible = Helper.isAdOpen();
    ui.btn_start.onClick(this, this.spin);
    ui.btn_watch.onClick(this, this.watchAd);
    ui.btn_get_times.onClick(this, enter('BattleScene'));
  }
  override onShow(): void {
    super.onShow(ActBackType.Act_Back_Type_命运之轮);
  }

  protected override showGifts({ Param, Items }: S2C_BackActCommGetInfo): void {
    // The first item carries the ad counter. Without items both numbers are 0, and since 0 < 0 is
    // false, the button for ads is disabled.
    const { txt_left_count, txt_ad, btn_watch, com_reward } = this.ui, wheel = parts(com_reward), { Progress: watched = 0, Condition: most = 0 } = Items[0] ?? {};
    txt_left_count.setVars({ count: Number(Param) });
    txt_ad.setVars({ time: `${watched}/${most}` });
    btn_watch.enabled = watched < most;
    // Items without rewards take no slot: the ones after them move up, and whatever exceeds eight
    // is dropped. Only the first reward of an item is drawn.
    Items.filter((item) => item.Items.length).slice(0, SLOT_NAMES.length).forEach(({ Items: [prize] }, i) => {
      const slot = wheel[SLOT_NAMES[i]!], row = getItemInfo(prize!.ItemId), { ctrl } = parts(slot);
      if (!row) return;
      const isPet = row.Type === ItemClassify.PET || (row.Type === ItemClassify.STUDY && row.SubType === PET_PIECES_SUBTYPE);
      slot.icon = isPet ? getPetMiniUrl(row.Icon || row.Id) : getIconUrlById(row.Id);
      // Independent of the choice of icon: a STUDY item of subtype 1 shows the pet and is marked
      // as pieces too.
      ctrl.showPieces.setPage(row.Type === ItemClassify.STUDY || row.Type === ItemClassify.PIECES ? 1 : 0);
      slot.title = String(prize!.ItemNum);
    });
  }

  /**
   * Turns off the slot lit before, then lights the new one, so at most one is lit. Null only turns
   * the light off.
   */
  private lightSlot(slot: (typeof SLOT_NAMES)[number] | null): void {
    const wheel = parts(this.ui.com_reward);
    if (this.litSlot) parts(wheel[this.litSlot]).ctrl.light.setPage(0);
    this.litSlot = slot;
    if (slot) parts(wheel[slot]).ctrl.light.setPage(1);
  }
  private enableSpin(): void {
    this.ui.btn_start.touchable = true;
  }
  /**
   * The button stays untouchable until the wheel has stopped, the server has refused or the
   * request is lost, so spins can't overlap. Each of these ways out must call `enableSpin`.
   */
  private spin(): void {
    this.lightSlot(null);
    this.ui.btn_start.touchable = false;
    const fail = (code: number) => {
      UIMgr.getInstance().showErrorCode(code);
      this.enableSpin();
    };
    // `RewardIdx` counts from 1, the slots from 0: a `RewardIdx` of 3 is slot 2.
    ask(this, C2S_LuckyLottery.create(), S2C_LuckyLottery, ({ RewardIdx, RewardList }) => this.spinTo(RewardIdx - 1, RewardList), { fail, lost: this.enableSpin });
  }
  private spinTo(slot: number, prize: RewardItem[]): void {
    const { com_reward } = this.ui, from = com_reward.rotation, turn = ([angle]: readonly number[]) => (com_reward.rotation = angle!);
    // Stored before the wheel turns, so that `onDestroy` can still show it if the page closes
    // during the animation.
    this.prize = prize;
    // The steady phase covers 2700 * 1.5 = 4050 degrees, which is 11.25 turns, towards smaller
    // angles.
    tweenValues(com_reward, from, from - SPIN_SPEED * SPIN_SECONDS, SPIN_SECONDS, turn).ease('linear').onEnd(() => {
      // The final angle depends on the slot alone: slot 2 ends at -90 degrees, slot 0 at 0.
      tweenValues(com_reward, com_reward.rotation, -SLOT_DEGREES * slot, STOP_SECONDS, turn).ease('quadOut').onEnd(() => {
        this.lightSlot(SLOT_NAMES[slot] ?? null);
        this.enableSpin();
        this.showPrize();
        this.onShow();
      });
    });
  }
  private showPrize(): void {
    if (this.prize) UIMgr.getInstance().showRewardItemsPopup(this.prize);
    // Cleared once shown, so that closing the page later doesn't show the same prize again.
    this.prize = null;
  }

  private watchAd(): void {
    current.bridge.ShowVideoAd((isWhole) => isWhole && this.claimAdSpin());
  }
  /** Also called after the page has closed: the player may have left it while the ad was loading. */
  private claimAdSpin(): void {
    // If the request is lost, the same method sends it again, so the spin for a watched ad isn't
    // given up.
    ask(this, C2S_BackActCommGetAward.create({ ActType: this.type, Idx: 0, WatchAdStatus: 1 }), S2C_BackActCommGetAward, () => refreshActivity(this.type), { lost: this.claimAdSpin });
  }

  override onDestroy(): void {
    // The tweens are stopped first, because their end handlers use the page's controls. A prize
    // still pending is then shown at once.
    killTweens(this.ui.com_reward);
    this.showPrize();
  }
}
