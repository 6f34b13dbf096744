import { type UIObject, UIProgressBar } from '@/platform/ui/index.ts';

/** A bar with a ball that rolls along its end. */
export class Extension_过场进度条 extends UIProgressBar {
  private bar: UIObject | null = null;
  private ball: UIObject | null = null;

  override constructFromXML(): void {
    super.constructFromXML();
    this.bar = this.getChild('bar');
    this.ball = this.getChild('ball');
    this.value = 0;
  }
  override update(value: number): void {
    super.update(value);
    if (this.bar && this.ball) this.ball.x = (this.bar.width * value) / 100;
  }
}
