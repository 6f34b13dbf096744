import { playerState } from '@/config/higher-layers.ts';
import { type Callback, runCallback } from '@/platform/handler.ts';
import { parts, type UIButton, UIComponent, type UIText } from '@/platform/ui/index.ts';

/** For prices such as 7 for 50: 7 / (7 / 50) is slightly less than 50. */
const ROUNDING_TOLERANCE = 1e-6;

/** Lets the player choose a number in steps, up to `max`. */
export class Extension_选定数量 extends UIComponent {
  max = 0;
  /** Step of the first pair of buttons. The second pair counts by `addRate02`, and is hidden if that is 0. */
  addRate = 1;
  addRate02 = 0;
  /** Whether a button looks gray while it can't change the count. */
  showGray = true;
  /** `exchangeInfo`: currency; `param`: unit price. If both are set, the maximum button chooses no more than the player can afford. */
  exchangeInfo: { CurrencyID: number } | null = null;
  param: number | null = null;
  /** Called with each new count. */
  onValueChangeCallBack: Callback<[count: number]> = null;
  title: UIText;
  private _value = 0;
  private readonly ui = parts(this, '通用/通用_extension_选定数量');

  override constructFromXML(): void {
    super.constructFromXML();
    const { btn_add, btn_subtract, btn_add02, btn_sub02, btn_max, title } = this.ui;
    this.title = title;
    btn_add.onClick(this, this.onAdd);
    btn_subtract.onClick(this, this.onSub);
    btn_add02.onClick(this, this.onAdd02);
    btn_sub02.onClick(this, this.onSub02);
    btn_max.onClick(this, this.onMax);
    this.setValue(0);
  }

  /**
   * `start` is a number of steps. If `step2` is 0 or -1, the second pair of buttons keeps its step.
   * If `total` is less than the start, the count is above `max`, so that the player still sees what one step costs.
   */
  init(total: number, start = 0, step = 1, step2 = 0, showGray = true): void {
    this.showGray = showGray;
    this.addRate = step;
    this.max = this.floorToStep(total);
    this._value = start * step;
    if (step2 !== 0 && step2 !== -1) {
      this.addRate02 = step2;
      this.ui.btn_add02.title = `+${step2}`;
      this.ui.btn_sub02.title = `-${step2}`;
    }
    this.refresh(false);
  }

  /** Changes the maximum. The chosen count stays, or becomes the new maximum if it is above that, but at least one step. */
  setMax(total: number): void {
    this.max = this.floorToStep(total);
    this._value = Math.max(this.addRate, Math.min(this._value, this.max));
    this.refresh();
  }

  get value(): number {
    return Number(this.ui.text_capacity.text);
  }
  /** Displays a count and reports it as a new one, but the buttons still count from the previous one. */
  setValue(count: number): void {
    this.ui.text_capacity.text = String(count);
    runCallback(this.onValueChangeCallBack, count);
  }

  refresh(notify = true): void {
    const { btn_add, btn_subtract, btn_add02, btn_sub02, btn_max, text_capacity } = this.ui;
    this.setButtonEnabled(btn_add, this.canChangeBy(this.addRate));
    this.setButtonEnabled(btn_subtract, this.canChangeBy(-this.addRate));
    for (const [button, by] of [[btn_add02, this.addRate02], [btn_sub02, -this.addRate02]] as const) {
      button.visible = by !== 0;
      this.setButtonEnabled(button, this.canChangeBy(by));
    }
    this.setButtonEnabled(btn_max, this._value < this.max);
    text_capacity.text = String(this._value);
    if (notify) runCallback(this.onValueChangeCallBack, this.value);
  }
  private setButtonEnabled(button: UIButton, on: boolean): void {
    button.touchable = on;
    if (this.showGray) button.grayed = !on;
  }
  private canChangeBy(by: number): boolean {
    const next = this._value + by;
    return by > 0 ? next <= this.max : next >= this.addRate;
  }

  onAdd(): void {
    this.change(this.addRate);
  }
  onSub(): void {
    this.change(-this.addRate);
  }
  onAdd02(): void {
    this.change(this.addRate02);
  }
  onSub02(): void {
    this.change(-this.addRate02);
  }
  private change(by: number): void {
    if (this.canChangeBy(by)) this._value += by;
    this.refresh();
  }
  onMax(): void {
    const { exchangeInfo, param } = this;
    const affordable = exchangeInfo && param && param > 0 ? playerState.itemAmount(exchangeInfo.CurrencyID) / param + ROUNDING_TOLERANCE : Infinity;
    this._value = affordable < this.max ? this.floorToStep(affordable) : this.max;
    this.refresh();
  }
  private floorToStep(count: number): number {
    return Math.max(0, Math.floor(count / this.addRate) * this.addRate);
  }
}
