import { clearTimers, systemTimer, updateTimer } from '@/platform/timer.ts';
import { tween } from '@/platform/tween.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';

const barValueArr = [55, 75, 91, 100];
const PRESS = 5, FALL = 5, FALL_MS = 500, EASE = 0.025, SHOWN_MS = 2000;

/** How many of the thresholds the bar has reached, at most 3. */
export function stealGrade(value: number): number {
  const above = barValueArr.findIndex((threshold) => value < threshold);
  return Math.min(3, above < 0 ? 3 : above);
}

/** Mini-game for stealing: the faster the player taps, the more fruit they get. */
export class extension_偷取 extends UIComponent {
  /** Called with the grade, from 0 to 3. Not called if the player hasn't pressed the button at all. */
  onStealCallBack: ((grade: number) => void) | null = null;
  private readonly ui = parts(this, '种植园/种植园_偷取');
  private _value = 0;
  private hasClick = false;

  override constructFromXML(): void {
    super.constructFromXML();
    this.ui.btn_steal.onClick(this, this.press);
    this.ui.block.onClick(this, this.giveUp);
  }
  /** `left` is how often the player may still steal today, `most` how often per day. */
  show(name: string, left: number, most: number): void {
    const { text_count, com_name, bar, ctrl, trans } = this.ui;
    text_count.setVars({ count: left, max: most });
    parts(com_name).label_name.text = name;
    ctrl.state.turn('true');
    this._value = bar.value = 0;
    this.hasClick = false;
    this.visible = true;
    updateTimer.frameLoop(1, this, this.ease);
    systemTimer.loop(FALL_MS, this, this.fall);
    trans.trans_count.play(() => this.end());
  }
  private press(): void {
    this._value = Math.min(this.ui.bar.max, this._value + PRESS);
    this.hasClick = true;
  }
  private fall(): void {
    this._value = Math.max(0, this._value - FALL);
  }
  private ease(): void {
    const { bar } = this.ui;
    if (bar.value !== this._value) tween(bar, { value: this._value }, EASE);
  }
  private end(): void {
    const grade = stealGrade(this.ui.bar.value);
    clearTimers(this);
    this.ui.ctrl.state.turn('false');
    if (this.hasClick) this.onStealCallBack?.(grade);
    systemTimer.once(SHOWN_MS, this, this.hide);
  }
  private giveUp(): void {
    this.hasClick = false;
    this.hide();
  }
  private hide(): void {
    this.visible = false;
    this.ui.trans.trans_count.stop();
    clearTimers(this);
  }
}
