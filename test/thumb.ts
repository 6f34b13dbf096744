import type { CDPSession, Page } from 'playwright-core';
import { createSeededRandom } from '../server/dice.ts';

/**
 * `MAX_MISS_PIXELS`: most pixels by which a thumb misses its target. `MAX_ROLL_PIXELS`: most pixels
 * by which it moves during a touch. The other two limit how long a touch lasts.
 */
const MAX_MISS_PIXELS = 5, MAX_ROLL_PIXELS = 4, MIN_TOUCH_MS = 60, MAX_TOUCH_MS = 180;

/**
 * Plays a page as on a phone: with touch events, which a mouse never causes, and with
 * a keyboard that hasn't committed the last word when the next button is tapped.
 */
export class SimulatedThumb {
  private readonly random = createSeededRandom();
  private readonly session = this.page.context().newCDPSession(this.page);

  constructor(private readonly page: Page) {}

  async tap(at: { x: number; y: number }): Promise<void> {
    const from = this.pickPointNear(at, MAX_MISS_PIXELS), to = this.pickPointNear(from, MAX_ROLL_PIXELS), duration = MIN_TOUCH_MS + this.random() * (MAX_TOUCH_MS - MIN_TOUCH_MS);
    await this.touch('touchStart', from);
    await this.page.waitForTimeout(duration / 2);
    await this.touch('touchMove', to);
    await this.page.waitForTimeout(duration / 2);
    await this.touch('touchEnd');
  }
  typeText(text: string): Promise<void> {
    return this.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length });
  }

  private pickPointNear({ x, y }: { x: number; y: number }, maxDistance: number): { x: number; y: number } {
    const way = this.random() * 2 * Math.PI, far = this.random() * maxDistance;
    return { x: x + Math.cos(way) * far, y: y + Math.sin(way) * far };
  }
  private touch(type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]): Promise<void> {
    return this.send('Input.dispatchTouchEvent', { type, touchPoints });
  }
  private async send(...[what, how]: Parameters<CDPSession['send']>): Promise<void> {
    await (await this.session).send(what, how);
  }
}
