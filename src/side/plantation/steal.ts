import { clearTimers, systemTimer, updateTimer } from '@/platform/timer.ts';
import { tween } from '@/platform/tween.ts';
import { parts, UIComponent, uiRoot } from '@/platform/ui/index.ts';

/** Values of the bar at which the grades 1, 2 and 3 begin, and its end. */
const barValueArr = [55, 75, 91, 100];
const PRESS_GAIN = 5, FALL_STEP = 5, FALL_INTERVAL_MS = 500, EASE_SECONDS = 0.025, HIDE_DELAY_MS = 2000;

/** How many of the thresholds the bar has reached, at most 3. */
export function getStealGrade(value: number): number {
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
  /** `left` is how often the player may still steal today, `dailyLimit` how often per day. */
  show(name: string, left: number, dailyLimit: number): void {
    const { text_count, com_name, bar, ctrl, trans } = this.ui;
    text_count.setVars({ count: left, max: dailyLimit });
    parts(com_name).label_name.text = name;
    ctrl.state.setPage('true');
    this._value = bar.value = 0;
    this.hasClick = false;
    this.visible = true;
    updateTimer.frameLoop(1, this, this.easeBar);
    systemTimer.loop(FALL_INTERVAL_MS, this, this.lowerBar);
    trans.trans_count.play(uiRoot.continueTap(() => this.finishGame()));
  }
  private press(): void {
    this._value = Math.min(this.ui.bar.max, this._value + PRESS_GAIN);
    this.hasClick = true;
  }
  private lowerBar(): void {
    this._value = Math.max(0, this._value - FALL_STEP);
  }
  private easeBar(): void {
    const { bar } = this.ui;
    if (bar.value !== this._value) tween(bar, { value: this._value }, EASE_SECONDS);
  }
  private finishGame(): void {
    const grade = getStealGrade(this.ui.bar.value);
    clearTimers(this);
    this.ui.ctrl.state.setPage('false');
    if (this.hasClick) this.onStealCallBack?.(grade);
    systemTimer.once(HIDE_DELAY_MS, this, this.hide);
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
