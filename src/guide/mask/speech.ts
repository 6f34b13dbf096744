import type { NewguideConfig } from '@/config/tables/index.ts';
import type { Parts, UIObject } from '@/platform/ui/index.ts';
import { windowOf } from '../hand.ts';

/** Places of the speech. */
const BELOW = 0, ABOVE = 1, HIDDEN = 9;
/** The lower words begin here. */
const LOWER = 850;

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

  /** The present line, beside what is to be tapped; the doctor `pops` up with it. */
  say(target: UIObject | undefined, pops: boolean): void {
    const { step, ui } = this, text = step?.Dialog[this.line];
    if (!step || step.Laomei === -1 || !text) return;
    ui.label.title = text;
    ui.ctrl.manPos.turn(target ? this.beside(target) : step.Laomei);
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
  /** Nothing more is said at this step. */
  drop(): void {
    this.line = this.step?.Dialog.length ?? 0;
  }
  hide(): void {
    this.ui.ctrl.manPos.turn(HIDDEN);
  }

  /** The words cover neither the target nor the hand, whatever the phone's shape; below a small window they cover nothing of it. */
  private beside(target: UIObject): number {
    const { view } = this, at = (part: UIObject, y: number) => view.stageToLocal(0, part.localToStage(0, y).y).y, window = windowOf(target);
    return at(target, target.height / 2) > view.height / 2 && at(window, window.height) > LOWER ? ABOVE : BELOW;
  }
}
