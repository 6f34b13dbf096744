import type { NewguideConfig } from '@/config/tables/index.ts';
import type { Parts, UIObject } from '@/platform/ui/index.ts';
import { findParentWindow } from '../hand.ts';

/** Pages of the controller `manPos`: where the speech is shown. */
const BELOW_PAGE = 0, ABOVE_PAGE = 1, HIDDEN_PAGE = 9;
/** `LOW_SPEECH_Y`: vertical position of a speech in the lower part of the screen. `HEAD_HEIGHT`: height of the speech's upper part, which holds only the doctor's head. */
const LOW_SPEECH_Y = 786, HEAD_HEIGHT = 56;

/** The doctor's words at a step, line by line. */
export class Speech {
  private step: NewguideConfig | null = null;
  private lineIndex = 0;

  constructor(private readonly ui: Parts<'通用/通用_引导组合'>, private readonly view: UIObject) {}

  begin(step: NewguideConfig): void {
    this.step = step;
    this.lineIndex = 0;
  }
  get hasMore(): boolean {
    return !!this.step && this.lineIndex < this.step.Dialog.length - 1;
  }

  /** Shows the current line, above or below the target. With `animated`, the doctor pops up. */
  say(target: UIObject | undefined, animated: boolean): void {
    const { step, ui } = this, text = step?.Dialog[this.lineIndex];
    if (!step || step.Laomei === -1 || !text) return;
    ui.label.title = text;
    const low = target && this.getYBelow(target);
    ui.ctrl.manPos.setPage(!target ? step.Laomei : low || this.isInUpperHalf(target) ? BELOW_PAGE : ABOVE_PAGE);
    if (ui.ctrl.manPos.selectedIndex === BELOW_PAGE) ui.label.y = low || LOW_SPEECH_Y;
    if (animated) ui.trans.pirel.play();
  }
  sayNext(target: UIObject | undefined): void {
    this.lineIndex++;
    this.say(target, false);
  }
  /** Returns false if the last line was already shown. */
  sayLast(target: UIObject | undefined): boolean {
    if (!this.hasMore) return false;
    this.lineIndex = this.step!.Dialog.length - 1;
    this.say(target, true);
    return true;
  }
  /** Drops the remaining lines of this step. */
  drop(): void {
    this.lineIndex = this.step?.Dialog.length ?? 0;
  }
  hide(): void {
    this.ui.ctrl.manPos.setPage(HIDDEN_PAGE);
  }

  // On every screen shape, the speech must cover neither the target nor the hand. If there is room below the target's window,
  // it doesn't cover that window either.

  private isInUpperHalf(target: UIObject): boolean {
    return this.getViewY(target, target.height / 2) <= this.view.height / 2;
  }
  private getYBelow(target: UIObject): number {
    const window = findParentWindow(target), y = Math.max(LOW_SPEECH_Y, this.getViewY(window, window.height) - HEAD_HEIGHT);
    return y + this.ui.label.height <= this.view.height ? y : 0;
  }
  private getViewY(part: UIObject, y: number): number {
    return this.view.stageToLocal(0, part.localToStage(0, y).y).y;
  }
}
