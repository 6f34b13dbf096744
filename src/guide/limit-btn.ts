import { getButtonLimit } from '@/config/queries/limits.ts';
import type { BtnlimitConfig } from '@/config/tables/index.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { UIButton } from '@/platform/ui/index.ts';
import { closeUIInstance, showUIWithNewInstance } from '@/ui/functions.ts';
import { showRefusal } from '@/ui/windows/window-animations.ts';
import { UI_通用_引导手 } from './hand.ts';
import { GuideHandDir } from './kinds.ts';
import { checkIsMeetLimit } from './limits.ts';
import { FunctionOpenMgr } from './scheduler.ts';

/** Button of a feature that opens in the course of the game. Until then it is gray, and a tap tells the player what is missing. */
export class limitBtn extends UIButton {
  cfg: BtnlimitConfig | null = null;
  /** When this function returns true, taps are ignored, for example while the player drags the city. */
  func_check_no_click: (() => boolean) | null = null;

  /** Hand of the guide that waits on this button. */
  obj_引导: UI_通用_引导手 | null = null;

  override setup_afterAdd(): void {
    super.setup_afterAdd();
    CopyrightMgr.getInstance().uiCopyright(this);
    // Rows of lists have no name. In the table, rows without one belong to guides and not to buttons.
    this.cfg = (this.name && getButtonLimit(this.name)) || null;
    if (!this.cfg) return;
    ListenerMgr.inst.on(ListenerType.StateChange, this, this.refresh);
    this.refresh();
  }

  refresh(): void {
    this.grayed = !!this.cfg && !checkIsMeetLimit(this.cfg.OpenlimitType, this.cfg.OpenlimitValue);
    this.updateHand();
  }
  /** Shows or removes the hand together with the button. */
  override setOnStage(on: boolean): void {
    super.setOnStage(on);
    this.updateHand();
  }
  private updateHand(): void {
    const waits = this.isOnStage && !this.grayed && FunctionOpenMgr.isInit && FunctionOpenMgr.getInstance().waitGuideIdQueue.includes(this.cfg?.Guideid ?? 0);
    if (waits) this.obj_引导 ??= showUIWithNewInstance(UI_通用_引导手, GuideHandDir.上, this);
    else this.removeHand();
  }
  private removeHand(): void {
    closeUIInstance(this.obj_引导);
    this.obj_引导 = null;
  }

  /** While the button is locked, its click listeners aren't called, and a locked tab doesn't switch. */
  protected override handleClick(event: Parameters<UIButton['handleClick']>[0]): void {
    if (this.func_check_no_click?.()) return;
    if (this.cfg && this.grayed) {
      // The limits may have been met since the last refresh.
      if (!checkIsMeetLimit(this.cfg.OpenlimitType, this.cfg.OpenlimitValue, true)) return showRefusal(this);
      this.refresh();
    }
    // Must be read before the click, which may close the button's window and with it the hand.
    const waited = !!this.obj_引导, guides = FunctionOpenMgr.getInstance();
    super.handleClick(event);
    if (!waited || CopyrightMgr.getInstance().isCopyright) return;
    this.removeHand();
    guides.playWaitingGuide(this.cfg!.Guideid);
  }

  override dispose(): void {
    ListenerMgr.inst.offAllCaller(this);
    this.removeHand();
    super.dispose();
  }
}
