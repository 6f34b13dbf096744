import type { NewguideConfig } from '@/config/tables/index.ts';
import type { Parts, UIObject } from '@/platform/ui/index.ts';
import { windowOf } from '../hand.ts';

/** Pages of the controller `manPos`: where the speech is shown. */
const BELOW = 0, ABOVE = 1, HIDDEN = 9;
/** `LOW`: vertical position of a speech in the lower part of the screen. `HEAD`: height of the speech's upper part, which holds only the doctor's head. */
const LOW = 786, HEAD = 56;

/** The doctor's words at a step, line by line. */
export class Speech {
  private step: NewguideConfig | null = null;
  private line = 0;

  constructor(private readonly ui: Parts<'通用/通用_引导组合'>, private readonly view: UIObject) {}

  begin(step: NewguideConfig): void {
    this.step = step;
    this.line = 0;
  }
  get hasMore(): boolean {
    return !!this.step && this.line < this.step.Dialog.length - 1;
  }

  /** Shows the current line, above or below the target. `pops`: whether the doctor appears with an animation. */
  say(target: UIObject | undefined, pops: boolean): void {
    const { step, ui } = this, text = step?.Dialog[this.line];
    if (!step || step.Laomei === -1 || !text) return;
    ui.label.title = text;
    const low = target && this.under(target);
    ui.ctrl.manPos.turn(!target ? step.Laomei : low || this.isHigh(target) ? BELOW : ABOVE);
    if (ui.ctrl.manPos.selectedIndex === BELOW) ui.label.y = low || LOW;
    if (pops) ui.trans.pirel.play();
  }
  sayNext(target: UIObject | undefined): void {
    this.line++;
    this.say(target, false);
  }
  sayLast(target: UIObject | undefined): void {
    if (!this.hasMore) return;
    this.line = this.step!.Dialog.length - 1;
    this.say(target, true);
  }
  /** Drops the remaining lines of this step. */
  drop(): void {
    this.line = this.step?.Dialog.length ?? 0;
  }
  hide(): void {
    this.ui.ctrl.manPos.turn(HIDDEN);
  }

  // On every screen shape, the speech must cover neither the target nor the hand. If there is room below the target's window,
  // it doesn't cover that window either.

  private isHigh(target: UIObject): boolean {
    return this.yOf(target, target.height / 2) <= this.view.height / 2;
  }
  private under(target: UIObject): number {
    const window = windowOf(target), y = Math.max(LOW, this.yOf(window, window.height) - HEAD);
    return y + this.ui.label.height <= this.view.height ? y : 0;
  }
  private yOf(part: UIObject, y: number): number {
    return this.view.stageToLocal(0, part.localToStage(0, y).y).y;
  }
}
