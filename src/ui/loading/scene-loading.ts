import { LayerName } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { getVersionText } from '@/framework/host/settings.ts';
import { systemTimer } from '@/platform/timer.ts';
import { killTweens, tweenValues } from '@/platform/tween.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseUI } from '../windows/base-ui.ts';
import { _showWait } from '../functions.ts';
import { Win } from '../windows/win.ts';
import { ignoreTapsOnCover } from '../windows/window-animations.ts';

const SLOW_NET = '网络可能并不是太好，请耐心等候(。・＿・。)';

/** Covers the screen while the program starts and while a scene loads. When it closes, a growing hole opens the view. */
export class UI_切换场景加载 extends Win('过场/过场_场景加载', BaseUI) {
  /** Tips to read while the player waits; null until their table is loaded. */
  static Tips: readonly string[] | null = null;
  override layerName = LayerName.SceneLoading;
  override mDontDestroyAtCloseAll = true;
  private showTime = 0;
  private initialHole = { y: 0, width: 0, height: 0 };

  override onAwake(): void {
    _showWait(false);
    const { txt_ver, bar_progress, screen, empty: { y, width, height } } = this.ui;
    txt_ver.text = getVersionText();
    this.initialHole = { y, width, height };
    this.startFlashing();
    bar_progress.max = 100;
    for (const part of [bar_progress, screen]) CopyrightMgr.getInstance().uiCopyright(part);
    this.showTips();
  }

  private startFlashing(): void {
    const { btn1, btn2, btn3, btn4, btn5 } = parts(this.ui.brivo);
    systemTimer.loop(500, this, this.flash);
    for (const button of [btn1, btn2, btn3, btn4, btn5]) button.onClick(this, this.flash);
  }
  private flash(): void {
    parts(parts(this.ui.brivo).light).trans.play.play();
  }

  override onShow(): void {
    this.showTime = systemTimer.now;
    systemTimer.loop(3000, this, this.showTips);
    this.OnUpdate(0, true);
    killTweens(this);
    this.setUiHidden(false);
    const { empty } = this.ui, { y, width, height } = this.initialHole;
    empty.y = y;
    empty.setSize(width, height);
  }

  private setUiHidden(on: boolean): void {
    this.ui.ctrl.hideUI.setPage(on);
    parts(this.ui.screen).ctrl.hideScreen.setPage(on);
  }

  /** Moves the progress bar, but never backwards unless `force` is set. */
  OnUpdate(fraction: number, force = false): void {
    const percent = Math.ceil(fraction * 100);
    if (this.view && (force || percent > this.ui.bar_progress.value)) this.ui.bar_progress.value = percent;
  }

  private showTips(): void {
    const tips = UI_切换场景加载.Tips;
    // A new function each time: the same one would replace the pending timer, and every round would postpone the message.
    if (!tips) systemTimer.once(5000, this, () => this.showSlowNetTip());
    else if (tips.length) this.ui.text_loading.text = tips[Math.floor(Math.random() * tips.length)]!;
  }
  private showSlowNetTip(): void {
    if (this.ui.bar_progress.value <= 50) this.ui.text_loading.text = SLOW_NET;
  }

  override onDestroy(): void {
    ListenerMgr.inst.event(ListenerType.LoadingGone);
  }

  override onShowDestroyAnimation(): boolean {
    if (systemTimer.now - this.showTime < 15) return false;
    this.setUiHidden(true);
    const view = this.view!;
    // Taps already reach what lies below, except those that were still meant for this window.
    view.touchable = false;
    ignoreTapsOnCover();
    const { ui: { empty }, initialHole: start } = this;
    tweenValues(this, 0, 1, 0.6, ([v]) => {
      empty.y = start.y + (view.height / 2 - start.y) * v!;
      const width = start.width + (view.width - start.width) * v!;
      empty.setSize(width, (width * start.height) / start.width);
    })
      .ease('sineOut')
      .onEnd(() => {
        const { height } = empty;
        tweenValues(this, 0, 1, 0.5, ([v]) => (empty.height = height + (view.height - height) * v!))
          .ease('sineOut')
          .onEnd(() => this.destroyUI(true));
      });
    return true;
  }
}
