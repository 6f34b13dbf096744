import type { CDPSession, Page } from 'playwright-core';
import { dice } from '../server/dice.ts';

/** A thumb misses by so many pixels, rests so long, and rolls a little meanwhile. */
const MISS = 5, ROLL = 4, SHORTEST_MS = 60, LONGEST_MS = 180;

/** Plays a page as phones are played: by touches that a mouse never makes, and with a keyboard that still holds the word when the next button is tapped. */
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
