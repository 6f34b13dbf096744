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
import { UIMgr, Win } from '@/ui/index.ts';
import { enter } from '@/ui/roads/road.ts';
import { ActivityPage } from './page.ts';

const SLOTS = ['0', '1', '2', '3', '4', '5', '6', '7'] as const;
/** `SubType` of a pet's pieces, which have the pet as their icon. */
const OF_PETS = 1;
const STEP = 45;
/** `SPIN`: speed in degrees per second, which is one slot per frame at 60 frames per second. `SPIN_TIME` and `STOP_TIME`: seconds. */
const [SPIN, SPIN_TIME, STOP_TIME] = [60 * STEP, 1.5, 0.25];

/** A wheel with eight prizes. The player gets spins for passed stages of the main line and for watching ads. */
export class UI_命运之轮_主界面 extends Win('活动/命运之轮_主界面', ActivityPage) {
  private left = 0;
  private watched = 0;
  private allowed = 0;
  private lit: (typeof SLOTS)[number] | null = null;
  /** The prize that was won, until the wheel stops and it is shown. */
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
    ui.btn_watch.onClick(this, this.watch);
    ui.btn_get_times.onClick(this, enter('BattleScene'));
  }
  override onShow(): void {
    super.onShow(ActBackType.Act_Back_Type_命运之轮);
  }

  protected override showGifts({ Param, Items }: S2C_BackActCommGetInfo): void {
    this.left = Number(Param);
    [this.watched, this.allowed] = [Items[0]?.Progress ?? 0, Items[0]?.Condition ?? 0];
    this.showCounts();
    const wheel = parts(this.ui.com_reward);
    Items.filter((item) => item.Items.length).slice(0, SLOTS.length).forEach(({ Items: [prize] }, i) => {
      const slot = wheel[SLOTS[i]!], row = getItemInfo(prize!.ItemId), { ctrl } = parts(slot);
      if (!row) return;
      const isPet = row.Type === ItemClassify.PET || (row.Type === ItemClassify.STUDY && row.SubType === OF_PETS);
      slot.icon = isPet ? getPetMiniUrl(row.Icon || row.Id) : getIconUrlById(row.Id);
      if (row.Type === ItemClassify.STUDY || row.Type === ItemClassify.PIECES) ctrl.showPieces.turn(1);
      slot.title = String(prize!.ItemNum);
    });
  }
  private showCounts(): void {
    this.ui.txt_left_count.setVars({ count: this.left });
    this.ui.txt_ad.setVars({ time: `${this.watched}/${this.allowed}` });
    this.ui.btn_watch.enabled = this.watched < this.allowed;
  }

  private light(slot: (typeof SLOTS)[number] | null): void {
    const wheel = parts(this.ui.com_reward);
    if (this.lit) parts(wheel[this.lit]).ctrl.light.turn(0);
    this.lit = slot;
    if (slot) parts(wheel[slot]).ctrl.light.turn(1);
  }
  private letSpin(): void {
    this.ui.btn_start.touchable = true;
  }
  private spin(): void {
    this.light(null);
    this.ui.btn_start.touchable = false;
    const fail = (code: number) => {
      UIMgr.getInstance().showErrorCode(code);
      this.letSpin();
    };
    ask(this, C2S_LuckyLottery.create(), S2C_LuckyLottery, ({ RewardIdx, RewardList }) => this.turnTo(RewardIdx - 1, RewardList), { fail, cut: this.letSpin });
  }
  private turnTo(slot: number, prize: RewardItem[]): void {
    const { com_reward } = this.ui, from = com_reward.rotation, turn = ([angle]: readonly number[]) => (com_reward.rotation = angle!);
    this.prize = prize;
    tweenValues(com_reward, from, from - SPIN * SPIN_TIME, SPIN_TIME, turn).ease('linear').onEnd(() => {
      tweenValues(com_reward, com_reward.rotation, -STEP * slot, STOP_TIME, turn).ease('quadOut').onEnd(() => {
        this.light(SLOTS[slot] ?? null);
        this.letSpin();
        this.showPrize();
        this.onShow();
      });
    });
  }
  private showPrize(): void {
    if (this.prize) UIMgr.getInstance().showRewardItemsPopup(this.prize);
    this.prize = null;
  }

  private watch(): void {
    current.bridge.ShowVideoAd((isWhole) => isWhole && this.view && this.countAd());
  }
  private countAd(): void {
    ask(this, C2S_BackActCommGetAward.create({ ActType: this.type, Idx: 0, WatchAdStatus: 1 }), S2C_BackActCommGetAward, () => {
      this.watched++;
      this.left++;
      this.showCounts();
    }, { cut: this.countAd });
  }

  override onDestroy(): void {
    killTweens(this.ui.com_reward);
    this.showPrize();
  }
}
