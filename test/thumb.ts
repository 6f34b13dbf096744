import type { CDPSession, Page } from 'playwright-core';
import { dice } from '../server/dice.ts';

/**
 * `MISS`: most pixels by which a thumb misses its target. `ROLL`: most pixels
 * by which it moves during a touch. The other two limit how long a touch lasts.
 */
const MISS = 5, ROLL = 4, SHORTEST_MS = 60, LONGEST_MS = 180;

/**
 * Plays a page as on a phone: with touch events, which a mouse never causes, and with
 * a keyboard that hasn't committed the last word when the next button is tapped.
 */
export class Thumb {
  private readonly random = dice();
  private readonly line = this.page.context().newCDPSession(this.page);

  constructor(private readonly page: Page) {}

  async press(at: { x: number; y: number }): Promise<void> {
    const from = this.near(at, MISS), to = this.near(from, ROLL), rests = SHORTEST_MS + this.random() * (LONGEST_MS - SHORTEST_MS);
    await this.touch('touchStart', from);
    await this.page.waitForTimeout(rests / 2);
    await this.touch('touchMove', to);
    await this.page.waitForTimeout(rests / 2);
    await this.touch('touchEnd');
  }
  write(text: string): Promise<void> {
    return this.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length });
  }

  private near({ x, y }: { x: number; y: number }, most: number): { x: number; y: number } {
    const way = this.random() * 2 * Math.PI, far = this.random() * most;
    return { x: x + Math.cos(way) * far, y: y + Math.sin(way) * far };
  }
  private touch(type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]): Promise<void> {
    return this.send('Input.dispatchTouchEvent', { type, touchPoints });
  }
  private async send(...[what, how]: Parameters<CDPSession['send']>): Promise<void> {
    await (await this.line).send(what, how);
  }
}
