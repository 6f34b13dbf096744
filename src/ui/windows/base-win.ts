import { Definition } from '@/framework/constants.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { host } from '@/platform/host.ts';
import { gameTimer } from '@/platform/timer.ts';
import { type Controller, type UIButton, type UIComponent, type UIObject, uiRoot } from '@/platform/ui/index.ts';
import { BaseUI } from './base-ui.ts';
import { showAmount } from '../cost-bar.ts';
import { closeUIInstance } from '../functions.ts';
import { animateOpening, openingViews, letTapsThrough } from './window-animations.ts';
import { UIMgr } from '../UIMgr.ts';
import { WindowHeight } from './window-height.ts';

const BLOCK_ALPHA = 0.7;

/** A framed pop-up with close and help buttons, a bar of currencies and an opening animation. A tap on the dark layer behind it (`block`) closes it. */
export class BaseWin extends BaseUI {
  /** Whether the window has its designed size and lies in the middle of the screen. Otherwise it fills the screen. */
  defaultSize = true;
  frame: UIComponent | null = null;
  btn_close: UIObject | null = null;
  btn_help: UIObject | null = null;
  block: UIObject | null = null;
  ctrl_hideClose: Controller | null = null;
  private height: WindowHeight | null = null;
  private readonly endClosing = () => this.onCloseAnimationEnd();

  override onAwake(..._args: any[]): void {
    this.frame = this.getChild<UIComponent>('frame');
    if (this.frame) this.initFrame(this.frame);
    if (!this.block?.isOnStage || !this.block.visible) this.block = this.getChild('block') ?? this.block;
    this.block?.onClick(this, this.onBlockTap);
    if (this.defaultSize) this.height = new WindowHeight(this.view!, () => this.view && this.fitScreen());
    this.doShowAnimationwTween();
  }

  private initFrame(frame: UIComponent): void {
    CopyrightMgr.getInstance().uiCopyright(frame);
    this.btn_close = frame.getChild('closeButton');
    this.btn_close?.onClick(this, this.onCloseTap);
    this.btn_help = frame.getChild('btn_help');
    this.btn_help?.onClick(this, () => this.onClickHelp());
    this.block = frame.getChild('block');
    this.ctrl_hideClose = frame.getController('hideClose');
  }
  /** Called for a tap on the cross or beside the window. */
  protected onCloseTap(): void {
    this.closeWin();
  }
  private onBlockTap(): void {
    if (!openingViews.has(this.view!)) this.onCloseTap();
  }

  /** Shows the rules of the window's topic, if `getExplainKey` names one. */
  override onClickHelp(): void {
    const key = this.getExplainKey();
    if (key) UIMgr.getInstance().openExplain(key);
  }
  onAnimationComplete(): void {}

  doShowAnimationwTween(): void {
    const { block } = this, view = this.view!;
    view.touchable = true;
    this.fitScreen();
    if (block) {
      // The opening animation begins with a smaller window, but the block has to cover the whole screen from the start.
      block.setScale(1.5, 1.5);
      block.alpha = BLOCK_ALPHA;
    }
    AudioMgr.inst.playWindowSound(UrlConst.Audio_打开界面);
    animateOpening(view, this.needShowAnimation, () => this.onAnimationComplete());
  }

  protected get contentHeight(): number {
    return this.height?.neededHeight ?? this.view!.sourceHeight;
  }
  override fitScreen(): void {
    this.block?.setSize(uiRoot.width, uiRoot.height);
    if (!this.defaultSize) return super.fitScreen();
    const view = this.view!;
    view.setSize(view.sourceWidth, this.contentHeight);
    view.center();
    const covered = view.y >= Definition.WXCloseMinY && view.y < Definition.WXCloseMaxY;
    // A tall window moves down only as far as it stays on the screen.
    if (host.isMobile && covered) view.y = Math.min(Definition.WXCloseMaxY + 5, uiRoot.height - view.height);
  }

  closeWin(): void {
    // Played before the previous window of the queue returns with its opening sound.
    if (this.view) AudioMgr.inst.playWindowSound(UrlConst.Audio_关闭界面);
    closeUIInstance(this);
  }
  override onShowDestroyAnimation(): boolean {
    AudioMgr.inst.playWindowSound(UrlConst.Audio_关闭界面);
    this.hasFadeOut = true;
    // The window is destroyed at the end of this frame, but taps already reach what lies below it.
    if (this.view && !this.dontDestroyWhenClose) letTapsThrough(this.view, this.endClosing);
    // The view owns this callback, because a window may clear its own timers when it refreshes.
    gameTimer.callLater(this.view, this.endClosing);
    return true;
  }
  onCloseAnimationEnd(): void {
    this.dispose();
  }

  HideCloseButton(alsoBlock = false): void {
    this.ctrl_hideClose?.setSelectedPage('true');
    if (alsoBlock) this.OffClickBlockEvent();
  }
  /** From now on, a tap beside the window doesn't close it. */
  OffClickBlockEvent(): void {
    this.block?.offClick(this, this.onBlockTap);
  }
  ShowHelp(): void {
    if (this.btn_help) this.btn_help.visible = true;
  }

  /** Shows on the button how much the player has of an item. */
  initLabel(button: UIButton, itemId: number): void {
    showAmount(button, itemId);
  }
}
