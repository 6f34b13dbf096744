import { UIEvent } from '../event.ts';
import type { UIObject } from '../object.ts';
import { UIProgressBar } from './progress.ts';

/** A bar whose value the player sets by dragging the child `grip` or by a tap on the bar. Raises `change`. */
export class UISlider extends UIProgressBar {
  wholeOnly = true;
  private grip: UIObject | null = null;

  override constructFromXML(): void {
    this.solid = true;
    super.constructFromXML();
    this.grip = this.getChild('grip');
    this.update(this.value);
  }
  override update(value: number): void {
    super.update(value);
    const { grip, max, min } = this;
    if (!grip) return;
    const part = max > min ? Math.max(0, Math.min(1, (value - min) / (max - min))) : 0;
    grip.x += part * (this.width - grip.width) - grip.left;
  }

  /** Called by the touch handling with every stage position while the finger is down. */
  slideTo(x: number, y: number): void {
    const grip = this.grip?.width ?? 0;
    const part = Math.max(0, Math.min(1, (this.stageToLocal(x, y).x - grip / 2) / Math.max(1, this.width - grip)));
    const value = this.min + part * (this.max - this.min);
    const next = this.wholeOnly ? Math.round(value) : value;
    if (next === this.value) return;
    this.value = next;
    this.dispatch(new UIEvent('change', this, x, y, next));
  }
}
