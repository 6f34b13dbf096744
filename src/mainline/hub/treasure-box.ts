/*
 * Runs the chest button from the tap to the reward popup, and floats labels over it for newly
 * earned items. `refresh` takes the open look from `hangupData`. A tap goes through `open`, whose
 * animation ends in `claim`, which asks the server and ends by calling `close`. The page of the
 * `openGif` controller is the busy flag: 1 from the tap until `close` sets it back to 0.
 */
import { C2S_GetMainBoxReward, type RewardItem, S2C_GetMainBoxReward } from '@proto';
import { unitConversion } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { data } from '@/data/index.ts';
import { ask } from '@/net/ask.ts';
import { tweenValues } from '@/platform/tween.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';
import { type BaseUI, UIMgr } from '@/ui/index.ts';
import { setDrawOffset } from '@/ui/windows/window-animations.ts';

type Button = Parts<'战斗/战斗_主界面'>['btn_treasureBox'];

/** Chest that collects items while the team idles. A tap claims them. */
export class TreasureBox {
  constructor(private readonly window: BaseUI, private readonly button: Button) {
    button.onClick(this, this.open);
  }
  private get hangupData() {
    return data().hangupData;
  }

  refresh(): void {
    parts(this.button).ctrl.isOpen.setPage(this.hangupData.hasRandRewardItem());
  }

  /** Shows new items rising from the chest. */
  showGains(items: readonly RewardItem[]): void {
    const { trans, gain1, gain2, gain3 } = parts(this.button);
    if (!items.length || !this.button.isOnStage) return;
    trans.hop.play();
    // There are three labels, so a fourth item and later ones are not shown. With two items,
    // `gain3` stays untouched.
    [gain1, gain2, gain3].forEach((label, i) => {
      const item = items[i];
      if (!item) return;
      label.icon = getIconUrlById(item.ItemId);
      label.title = `+${unitConversion(item.ItemNum)}`;
      tweenValues(label, 0, 1, 1.4, ([t]) => {
        // Fades in over the first sixth and out over the last third: t = 0.1 gives 0.6, t = 0.5
        // gives 1, t = 0.9 gives 0.3.
        label.alpha = Math.min(1, t! * 6, (1 - t!) * 3);
        setDrawOffset(label, 0, -24 * t!);
      }).delay(i * 0.12).ease('linear');
    });
  }

  private open(): void {
    const { ctrl, openGif, trans } = parts(this.button);
    // Ignores taps while a claim is under way, so one opening sends at most one request.
    if (ctrl.openGif.selectedIndex) return;
    ctrl.openGif.setPage(1);
    trans.hop.play();
    // The movie plays through once and the claim starts at its end.
    openGif.setPlaySettings(0, -1, 1, -1, () => this.claim());
    openGif.playing = true;
  }
  private claim(): void {
    // Checked after the animation, so an empty chest opens and closes again without a request.
    if (!this.hangupData.hasRandRewardItem()) return this.close();
    ask(this.window, C2S_GetMainBoxReward.create(), S2C_GetMainBoxReward, ({ BoxReward }) => {
      UIMgr.getInstance().showRewardItemsPopup(BoxReward, () => {
        this.close();
        UIMgr.getInstance().open升级界面(undefined, true);
      });
    }, {
      keep: () => this.hangupData.clearRandRewardItems(),
      fail: (code) => {
        UIMgr.getInstance().showErrorCode(code);
        this.close();
      },
      lost: () => this.close(),
    });
  }
  /** Shows the chest closed. Called whenever the window opens, because it may have been closed while the chest was waiting for the server's answer. */
  close(): void {
    parts(this.button).ctrl.openGif.setPage(0);
  }
}
