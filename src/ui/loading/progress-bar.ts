import { UIProgressBar } from '@/platform/ui/index.ts';

/** A bar with a ball that rolls along its end. */
export class Extension_过场进度条 extends UIProgressBar {
  override constructFromXML(): void {
    super.constructFromXML();
    this.value = 0;
  }
  override update(value: number): void {
    super.update(value);
    const bar = this.getChild('bar');
    const ball = this.getChild('ball');
    // The bar's own width follows its value, so the ball's place is computed from the width of a full bar.
    if (bar && ball) ball.x = ((this.width - this.sourceWidth + bar.sourceWidth) * value) / 100;
  }
}
