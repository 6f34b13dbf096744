import { creatRewardItem } from '@/config/queries/items.ts';
import { getGymRow } from '@/config/queries/modes/gyms.ts';
import { getBattleTeamUnlock } from '@/config/queries/texts.ts';
import { GetPlayerExpTable } from '@/config/tables/index.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { LayerName } from '@/framework/constants.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { systemTimer } from '@/platform/timer.ts';
import { killTweens, tween } from '@/platform/tween.ts';
import { parts, type UIProgressBar } from '@/platform/ui/index.ts';
import { BaseWin02, closeWindow, isWindowShown, showUI, UIMgr, Win } from '@/ui/index.ts';

const LevelUpMode = { player: 0, gym: 1 } as const;
const BAR_FILL_SECONDS = 0.5;
const MAX_BAR_FILLS = 4;
/** The window can't be closed for this long after it appears: a tap may have been meant for something below it. */
const CLOSE_DELAY_MS = 500;
/** Interval of the checks whether rewards are still shown. The first check waits as well, because rewards arrive right after the new level. */
const CHECK_INTERVAL_MS = 150;
const REWARD_FLIGHT_MS = 1800;

const getTipWithArrow = (tip: string) => ConfigHelper.getClientTip(tip).replace('{url=}', UrlConst.TipIconUrl_绿色箭头);

/** Rewards of all levels after `from` up to `to`. Key: item id; value: total amount. */
function getLevelRewards(from: number, to: number): Map<number, number> {
  const rewards = new Map<number, number>();
  for (const { Lv, LevelupRewardID, ItemCount } of GetPlayerExpTable().all()) {
    if (Lv > from && Lv <= to) LevelupRewardID.forEach((item, i) => rewards.set(item, (rewards.get(item) ?? 0) + (ItemCount[i] ?? 0)));
  }
  return rewards;
}

/** Fills the experience bar once for each level gained, but at most `MAX_BAR_FILLS` times, then up to its present value. */
function animateExpBar(bar: UIProgressBar, levels: number, percent: number): void {
  const refill = (to: number) => {
    bar.value = 0;
    return tween(bar, { value: to }, BAR_FILL_SECONDS);
  };
  const finish = () => void refill(percent);
  killTweens(bar);
  if (!levels) return finish();
  tween(bar, { value: 100 }, BAR_FILL_SECONDS).onEnd(() => (levels > 1 ? refill(100).ease('sineOut').repeat(Math.min(levels, MAX_BAR_FILLS) - 1).onEnd(finish) : finish()));
}

/** Announces a new level of the player, or of a gym that they have fought for. The player bar shows the old level until this window closes. */
export class UI_通用_升级奖励 extends Win('通用/通用_升级奖励', BaseWin02) {
  override layerName = LayerName.Fixed;
  private mode: number = LevelUpMode.player;
  private canClose = false;
  private isRevealed = false;
  private level = 0;
  /** Levels for which the experience bar fills when the window appears. */
  private gainedLevels = 0;

  static Show(mode: number, level: number, oldLevel: number): void {
    showUI(UI_通用_升级奖励, mode, level, oldLevel);
  }

  override onAwake(): void {
    super.onAwake();
    const { text_lv, text_lv_gym, loader_lvl, confirm } = this.ui;
    text_lv.text = text_lv_gym.text = getTipWithArrow('升级图文');
    loader_lvl.url = UrlConst.BigPic_角色升级;
    confirm.onClick(this, () => this.closeWin());
  }

  override onShow(mode: number, level: number, oldLevel: number): void {
    this.mode = mode;
    const { ui } = this;
    const player = data().playerData.info.Player!;
    ui.icon.init(player.Icon, player.HeadBorderId, player.Sex);
    ui.ctrl.mode.setPage(mode);
    this.showUnlockedSlot(level);
    if (mode === LevelUpMode.gym) this.showGym(level, oldLevel);
    else this.showPlayer(level);
    // The window is open but invisible until the rewards have been shown. This keeps other pop-ups from opening.
    killTweens(this.view!);
    this.view!.alpha = 0;
    this.view!.touchable = false;
    systemTimer.once(CHECK_INTERVAL_MS, this, this.waitForRewards);
  }
  /** Waits until the rewards that came with the level have been shown and have flown to their counters, and also those claimed meanwhile. */
  private waitForRewards(hasLanded = false): void {
    if (isWindowShown('UI_通用_滚动获得物品')) systemTimer.once(CHECK_INTERVAL_MS, this, this.waitForRewards);
    else if (!hasLanded && isWindowShown('UI_滚动提示')) systemTimer.once(REWARD_FLIGHT_MS, this, this.waitForRewards, [true]);
    else this.reveal();
  }
  private reveal(): void {
    this.isRevealed = true;
    if (this.mode === LevelUpMode.player) {
      const { playerData } = data();
      playerData.preLv = this.level;
      animateExpBar(this.ui.exp, this.gainedLevels, playerData.expPercent);
      this.gainedLevels = 0;
    }
    // On slow phones, some rewards may still be flying.
    for (const late of ['UI_滚动提示', 'UI_通用_获得物品动效']) closeWindow(late);
    this.view!.touchable = true;
    const { ui } = this;
    systemTimer.once(CLOSE_DELAY_MS, this, () => (this.canClose = true));
    this.dotween();
    ui.party.play({ title: ui.loader_lvl, cells: ui.list_item.children, sound: UrlConst.Audio_角色升级 });
  }

  private showUnlockedSlot(level: number): void {
    const { text_unlock, ctrl } = this.ui;
    const place = getBattleTeamUnlock()?.indexOf(level) ?? -1;
    ctrl.unlock.setPage(place >= 0);
    if (place < 0) return;
    text_unlock.text = getTipWithArrow('解锁图文');
    text_unlock.setVars({ fomer: place, cur: place + 1 });
  }

  private showLevels(fomer: number, cur: number): void {
    for (const text of [this.ui.text_lv, this.ui.text_lv_gym]) text.setVars({ fomer, cur });
  }

  private showGym(level: number, oldLevel: number): void {
    const { gymIcon, gymName, ctrl } = this.ui;
    ctrl.noReward.setPage(true);
    this.showLevels(oldLevel, level);
    const gym = data().gymData.preFightGymInfoClone;
    const row = gym && getGymRow(gym.GymGuid);
    if (!row) return;
    gymName.text = row.GymName;
    parts(gymIcon).ctrl.type.setPage(row.Type - 1);
  }

  private showPlayer(level: number): void {
    const { playerData } = data();
    const { list_item, ctrl } = this.ui;
    const before = playerData.preLv, gained = level - playerData.Lv;
    this.level = level;
    this.showLevels(before, level);
    if (gained > 0) {
      this.gainedLevels += gained;
      playerData.tempLv = level;
    }

    const rewards = getLevelRewards(before, level);
    ctrl.noReward.setPage(!rewards.size);
    list_item.fill([...rewards], (cell, [item, count]) => cell.Init(creatRewardItem(item, count)));
  }

  override closeWin(): void {
    if (!this.canClose) return;
    if (this.mode === LevelUpMode.player) UIMgr.getInstance().PlayUIRewardListItemFly(this.ui.list_item);
    super.closeWin();
  }

  override onDestroy(): void {
    // A change of scene has closed the window before the player saw it: the next scene announces the level.
    if (!this.isRevealed) return;
    if (this.mode === LevelUpMode.player) ListenerMgr.inst.event(GameEventType.CHECK_GUIDE_EXECUTE);
    ListenerMgr.inst.event(GameEventType.PLAYER_UPDATED_SHOW_END);
    UIMgr.getInstance().openPopupWindowEndOfGuide();
  }
}
