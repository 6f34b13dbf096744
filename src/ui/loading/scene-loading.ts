import { LayerName } from '@/framework/constants.ts';
import { CopyrightMgr } from '@/framework/copyright.ts';
import { versionText } from '@/framework/settings.ts';
import { systemTimer } from '@/platform/timer.ts';
import { killTweens, tweenValues } from '@/platform/tween.ts';
import type { Controller, Transition, UIComponent, UIObject, UIProgressBar } from '@/platform/ui/index.ts';
import { BaseUI } from '../base-ui.ts';
import { _showWait } from '../functions.ts';
import { Win } from '../win.ts';

const SLOW_NET = '网络可能并不是太好，请耐心等候(。・＿・。)';

/** Covers the screen while the program starts and while a scene loads; opens out when it closes. */
export class UI_切换场景加载 extends Win('过场/过场_场景加载', BaseUI) {
  /** Texts to read meanwhile; absent until their table is loaded. */
  static Tips: readonly string[] | null = null;
  override layerName = LayerName.SceneLoading;
  override mDontDestroyAtCloseAll = true;
  private progress: UIProgressBar;
  private showTime = 0;
  private text_tip: UIObject | null;
  private ctrl_hideUI: Controller | null;
  private ctrl_hideScreen: Controller | null;
  private tran_light: Transition | null;
  private comEmpty: UIObject;
  private designed = { y: 0, width: 0, height: 0 };

  override onAwake(): void {
    _showWait(false);
    this.getChild('txt_ver')!.text = versionText();
    this.progress = this.getChild<UIProgressBar>('bar_progress')!;
    this.text_tip = this.getChild('text_loading');
    this.ctrl_hideUI = this.view!.getController('hideUI');
    this.ctrl_hideScreen = this.getChild<UIComponent>('screen')?.getController('hideScreen') ?? null;
    this.comEmpty = this.getChild('empty')!;
    const { y, width, height } = this.comEmpty;
    this.designed = { y, width, height };
    this.initLight();
    this.progress.max = 100;
    CopyrightMgr.getInstance().uiCopyright(this.progress);
    this.showTips();
  }

  private initLight(): void {
    const brivo = this.getChild<UIComponent>('brivo');
    this.tran_light = (brivo?.getChild('light') as UIComponent | null)?.getTransition('play') ?? null;
    systemTimer.loop(500, this, this.flash);
    for (let i = 1; i <= 5; i++) brivo?.getChild(`btn${i}`)?.onClick(this, this.flash);
  }
  private flash(): void {
    this.tran_light?.play();
  }

  override onShow(): void {
    this.showTime = systemTimer.now;
    systemTimer.loop(3000, this, this.showTips);
    this.OnUpdate(0, true);
    killTweens(this);
    this.ctrl_hideScreen?.setSelectedPage('false');
    this.ctrl_hideUI?.setSelectedPage('false');
    const { y, width, height } = this.designed;
    this.comEmpty.y = y;
    this.comEmpty.setSize(width, height);
  }

  /** The bar never goes back unless it is forced to. */
  OnUpdate(fraction: number, force = false): void {
    const percent = Math.ceil(fraction * 100);
    if (this.progress && !this.progress.isDisposed && (force || percent > this.progress.value)) this.progress.value = percent;
  }

  private showTips(): void {
    const tips = UI_切换场景加载.Tips;
    // A function of its own each time: the next round must not put this one off.
    if (!tips) systemTimer.once(5000, this, () => this.tellSlowNet());
    else if (tips.length && this.text_tip) this.text_tip.text = tips[Math.floor(Math.random() * tips.length)]!;
  }
  private tellSlowNet(): void {
    if (this.progress.value <= 50 && this.text_tip) this.text_tip.text = SLOW_NET;
  }

  override onShowDestroyAnimation(): boolean {
    if (systemTimer.now - this.showTime < 15) return false;
    this.ctrl_hideUI?.setSelectedPage('true');
    this.ctrl_hideScreen?.setSelectedPage('true');
    const view = this.view!;
    // What opens below can be used at once.
    view.touchable = false;
    const { comEmpty, designed } = this;
    tweenValues(this, 0, 1, 0.6, ([v]) => {
      comEmpty.y = designed.y + (view.height / 2 - designed.y) * v!;
      const width = designed.width + (view.width - designed.width) * v!;
      comEmpty.setSize(width, (width * designed.height) / designed.width);
    })
      .ease('sineOut')
      .onEnd(() => {
        const { height } = comEmpty;
        tweenValues(this, 0, 1, 0.5, ([v]) => (comEmpty.height = height + (view.height - height) * v!))
          .ease('sineOut')
          .onEnd(() => this.destroyUI(true));
      });
    return true;
  }
}
