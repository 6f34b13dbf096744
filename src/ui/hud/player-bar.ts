/*
 * Shows the player's data in a strip and offers its icons as targets for flying rewards.
 * Construction measures the icons and binds the buttons, `OnShowRefresh` registers this bar's
 * icons with `UIMgr`, and `refresh` copies the present data into the parts. `UIMgr` holds one set
 * of icons, so the bar shown last receives the rewards. The experience bar alone keeps state
 * between refreshes, to decide whether to move, jump or stay.
 */
import { ShopType } from '@/config/enums.ts';
import { CP, unitConversion } from '@/config/queries/formats.ts';
import { data } from '@/data/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { current } from '@/framework/host/bridge.ts';
import { ItemId } from '@/framework/ids.ts';
import { killTweens, tween } from '@/platform/tween.ts';
import { type Parts, parts, UIComponent } from '@/platform/ui/index.ts';
import { openAsyncUi, openWindow } from '../navigation/navigate.ts';
import { UIMgr } from '../UIMgr.ts';
import { getWindow } from '../windows/registry.ts';

const EXP_BAR_SECONDS = 0.5;

/** The strip at the top of the main scenes: the player's name, level, power and currencies. Rewards fly to its icons. */
export class Extension_玩家信息栏 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_人物信息');
  private targetScales: { icon_gold_scale: number; icon_gem_scale: number; icon_playerExp_scale: number };
  /** The percentage that the experience bar shows or is moving to. */
  private barPercent = Number.NaN;

  override constructFromXML(): void {
    super.constructFromXML();
    const { label_diamond, btn_coin, label_playerIcon } = this.ui;
    // Measured once, while the icons still have the scale of their layout. `OnShowRefresh` returns
    // to these values, whatever scale an icon has by then.
    this.targetScales = { icon_gold_scale: btn_coin.scaleX, icon_gem_scale: label_diamond.scaleX, icon_playerExp_scale: label_playerIcon.scaleX };
    Object.assign(UIMgr.getInstance(), this.targetScales);
    this.bindCrystals(parts(label_diamond));
    const { btn_way, btn_add } = parts(btn_coin);
    for (const button of [btn_way, btn_add]) button.onClick(this, () => UIMgr.getInstance().open商店(ShopType.金币兑换));
    label_playerIcon.onClick(this, () => openWindow('玩家信息_主界面'));
  }

  /**
   * Normally both buttons open the recharge window. With `isReview` on Android, `way` goes through
   * `openAsyncUi` instead; on other platforms neither button reacts, and only `add` is hidden.
   */
  private bindCrystals({ btn_way: way, btn_add: add }: Parts<'通用/通用_人物信息.label_diamond'>): void {
    const recharge = () => openWindow('UI_通用_充值界面');
    const isReview = CopyrightMgr.getInstance().isCopyright, isAndroid = current.bridge.getPlatform() === 'android';
    add.onClick(this, recharge);
    way.onClick(this, isReview && isAndroid ? () => openAsyncUi('HomeScene', 'UI_通用_充值界面', null) : recharge);
    if (isReview && !isAndroid) way.touchable = add.touchable = add.visible = false;
  }

  /** Called when the bar's window is shown: from now on rewards fly to this bar. */
  OnShowRefresh(): void {
    const { label_diamond, btn_coin, label_playerIcon } = this.ui;
    const { icon_gold_scale: gold, icon_gem_scale: gem, icon_playerExp_scale: exp } = this.targetScales;
    btn_coin.setScale(gold, gold);
    label_diamond.setScale(gem, gem);
    label_playerIcon.setScale(exp, exp);
    Object.assign(UIMgr.getInstance(), { icon_gold: btn_coin, icon_gem: label_diamond, icon_playerExp: label_playerIcon });
  }

  refresh(): void {
    const { playerData, bagData } = data();
    const player = playerData.info.Player;
    // Before the player has been loaded, the bar keeps what it shows.
    if (!player?.Id) return;
    const { ui } = this;
    ui.label_playerIcon.init(player.Icon, player.HeadBorderId, player.Sex);
    ui.label_vipname.text = player.Name;
    ui.text_viplevel.text = String(player.VipLevel);
    // A new level is shown when its announcement has closed.
    if (playerData.Lv <= playerData.preLv && !getWindow('UI_通用_升级奖励')) this.showLevel();
    else ui.label_lv.text ||= String(playerData.preLv);
    ui.label_diamond.text = unitConversion(bagData.getItemAmount(ItemId.水晶));
    ui.btn_coin.text = unitConversion(bagData.getItemAmount(ItemId.金币));
    ui.text_cp.text = CP(playerData.cp);
  }
  /**
   * From 10 to 30 percent the bar moves gradually; from 90 to 10, as after a new level, it jumps.
   * The first call jumps too, because no number is greater than NaN. `isGain` has to be worked out
   * before `barPercent` is overwritten.
   */
  private showLevel(): void {
    const { expPercent, Lv } = data().playerData, { bar, label_lv } = this.ui, isGain = expPercent > this.barPercent;
    label_lv.text = String(Lv);
    // Compares with the goal, not with the bar's present value. Otherwise a refresh for another
    // reason, such as new gold, would end a running tween and make the bar jump.
    if (expPercent === this.barPercent) return;
    this.barPercent = expPercent;
    // An older tween would go on writing its own values against the new goal.
    killTweens(bar);
    if (isGain) tween(bar, { value: expPercent }, EXP_BAR_SECONDS);
    else bar.value = expPercent;
  }

  override dispose(): void {
    // Ends the tween first, so that it doesn't write to a bar that has been disposed of.
    killTweens(this.ui.bar);
    super.dispose();
  }
}
