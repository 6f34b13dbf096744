/*
 * Two preview windows that show a team, its power and the rewards before a fight. Callers use the
 * static `Show`, which passes its arguments through `showUI` to `onShow`. Click handlers are
 * attached in `onAwake` and read the callback fields only when clicked, so `onShow` just has to
 * replace the fields.
 */
import type { Pet, RewardItem } from '@proto';
import { CP } from '@/config/queries/formats.ts';
import { UrlConst } from '@/framework/url-const.ts';
import type { BagPet } from '@/data/index.ts';
import { parts } from '@/platform/ui/index.ts';
import type { PlayerRecord } from '@/ui/heads/player.ts';
import { showUI, Win } from '@/ui/index.ts';
import { setType02 } from '@/ui/presenters/pets.ts';

type Maybe<T> = T | null | undefined;

/** Preview of a fight: the opponent's team and the rewards. Its buttons don't close it: the handlers have to do that. */
export class UI_挑战阵容 extends Win('通用/通用_挑战阵容') {
  override configRes = ['item', 'pet'];
  private onFight: Maybe<() => void> = null;
  private onEditTeam: Maybe<() => void> = null;

  /**
   * The arguments are typed from `onShow`, so a change to its signature reaches the callers of
   * `Show` without an edit here.
   */
  static Show(...args: Parameters<UI_挑战阵容['onShow']>): void {
    showUI(UI_挑战阵容, ...args);
  }
  override onAwake(): void {
    super.onAwake();
    const { fight, fight2, myteam } = this.ui;
    for (const button of [fight, fight2]) button.onClick(this, () => this.onFight?.());
    myteam.onClick(this, () => this.onEditTeam?.());
  }
  /** `costItem` is drawn on the button that begins the fight. */
  override onShow(
    power: Maybe<number>, types: readonly number[], pets: readonly BagPet[], rewards: readonly RewardItem[], oneButton: boolean,
    onFight: Maybe<() => void>, onEditTeam: Maybe<() => void> = null, costItem = 0,
  ): void {
    const { ui } = this;
    this.onFight = onFight;
    // Overwritten even when the argument is left out, so a callback from an earlier opening can't
    // run. With null, a click on the button does nothing.
    this.onEditTeam = onEditTeam;
    ui.ctrl.btn.setPage(oneButton ? 'one' : 'two');
    ui.power.text = CP(power ?? 0);
    setType02(ui.shuxing, types);
    ui.team.fill(pets, (cell, pet) => parts(cell).pet.init(pet, false, false));
    ui.rewards.fill(rewards, (cell, reward) => cell.Init(reward));
    // Both buttons are prepared alike, so the chosen `btn` page doesn't matter here. With
    // `costItem` 0 the cost page is off and the icon keeps its old URL.
    for (const button of [ui.fight, ui.fight2]) {
      const { icon, ctrl } = parts(button);
      ctrl.cost.setPage(costItem > 0);
      if (costItem > 0) icon.url = UrlConst.getItemIconUrl(costItem);
    }
  }
}

/** Preview of another player and their team, with a button to challenge them. */
export class UI_挑战阵容2 extends Win('通用/通用_挑战阵容2') {
  override configRes = ['item', 'pet'];
  private onFight: Maybe<() => void> = null;

  static Show(...args: Parameters<UI_挑战阵容2['onShow']>): void {
    showUI(UI_挑战阵容2, ...args);
  }
  override onAwake(): void {
    super.onAwake();
    this.ui.fight.onClick(this, () => {
      // The callback runs while the window is still open. If it throws, `closeWin` isn't reached.
      this.onFight?.();
      this.closeWin();
    });
  }
  override onShow(player: Maybe<PlayerRecord>, power: number, pets: readonly Pet[], rewards: readonly RewardItem[], onFight: () => void): void {
    const { playerIcon, playerName, team, txt_power, rewards: list } = this.ui;
    this.onFight = onFight;
    // A missing player is only logged: the icon is hidden and the name is empty, but team, power
    // and rewards are still drawn.
    if (!player) console.error('传的参数不对');
    playerIcon.visible = !!player;
    if (player) playerIcon.RefreshByGlobalRankPlayerInfo(player);
    playerName.text = player?.PlayerName ?? '';
    team.RefreshByIPet(pets, true, true);
    txt_power.text = CP(power);
    list.fill(rewards, (cell, reward) => cell.Init(reward));
  }
}
