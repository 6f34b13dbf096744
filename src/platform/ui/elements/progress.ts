import { killTweens } from '../../tween.ts';
import type { ProgressData } from '../files/format.ts';
import { UILabel } from './label.ts';
import { UIImage } from './image.ts';
import type { UIObject } from '../object.ts';

/** A progress bar. A value below the minimum, such as -1, draws it empty. */
export class UIProgressBar extends UILabel {
  reverse = false;
  titleType: NonNullable<ProgressData['title']> = 'percent';
  private minValue = 0;
  private maxValue = 100;
  private currentValue = 0;
  private bar: UIObject | null = null;
  private barV: UIObject | null = null;
  /** `x`, `y`: width and height that a full bar leaves free. `barX`, `barY`: left edge of `bar` and top edge of `bar_v`. */
  private barInsets = { x: 0, y: 0, barX: 0, barY: 0 };

  override constructFromXML(): void {
    super.constructFromXML();
    const data = this.definition?.progress;
    this.minValue = data?.min ?? 0;
    this.maxValue = data?.max ?? 100;
    this.currentValue = data?.value ?? 0;
    this.titleType = data?.title ?? 'percent';
    this.reverse = !!data?.reverse;
    this.bar = this.getChild('bar');
    this.barV = this.getChild('bar_v');
    // Pins must not change the length of the bars: it depends on the value.
    this.attachedPins = this.attachedPins?.filter((p) => !(p.target === this.bar && p.side === 'width') && !(p.target === this.barV && p.side === 'height')) ?? null;
    this.barInsets = {
      x: this.width - (this.bar?.width ?? 0), y: this.height - (this.barV?.height ?? 0),
      barX: this.bar?.left ?? 0, barY: this.barV?.top ?? 0,
    };
    this.update(this.currentValue);
  }

  get value(): number {
    return this.currentValue;
  }
  set value(value: number) {
    killTweens(this, 'glide');
    this.showValue(value);
  }
  get max(): number {
    return this.maxValue;
  }
  set max(max: number) {
    this.maxValue = max;
    this.update(this.currentValue);
  }
  get min(): number {
    return this.minValue;
  }
  /** The same as `value`, but for tweens: setting `value` ends a running tween. */
  get glide(): number {
    return this.currentValue;
  }
  set glide(value: number) {
    this.showValue(value);
  }
  private showValue(value: number): void {
    this.currentValue = value;
    this.update(value);
  }

  /** Shows a value; bars with a look of their own override it. */
  update(value: number): void {
    const range = this.maxValue - this.minValue;
    const part = range > 0 ? Math.max(0, Math.min(1, (value - this.minValue) / range)) : 0;
    const shown = Math.max(this.minValue, value);
    // The small addend makes up for rounding errors: 0.29 * 100 is less than 29.
    const texts = { 'percent': `${Math.floor(part * 100 + 1e-9)}%`, 'value/max': `${Math.floor(shown)}/${this.maxValue}`, 'value': `${Math.floor(shown)}`, 'max': `${this.maxValue}` };
    if (this.titleType !== 'none') this.title = texts[this.titleType];
    if (this.bar) this.stretch(this.bar, part, true);
    if (this.barV) this.stretch(this.barV, part, false);
  }

  private stretch(bar: UIObject, part: number, flat: boolean): void {
    if (bar instanceof UIImage && bar.hasFill) {
      bar.fillAmount = part;
      return;
    }
    const full = Math.max(0, flat ? this.width - this.barInsets.x : this.height - this.barInsets.y);
    const length = full * part;
    // A nine-slice shorter than its borders looks broken, so an empty bar is hidden.
    bar.visible = length >= 1;
    if (flat) bar.setSize(length, bar.height);
    else bar.setSize(bar.width, length);
    if (this.reverse && flat) bar.x += this.barInsets.barX + full - length - bar.left;
    if (!flat && !this.reverse) bar.y += this.barInsets.barY + full - length - bar.top;
  }

  protected override onSizeChanged(): void {
    super.onSizeChanged();
    if (this.bar || this.barV) this.update(this.currentValue);
  }
}
