import type { CDPSession, Page } from 'playwright-core';
import { dice } from '../server/dice.ts';

/** A thumb misses by so many pixels, rests so long, and rolls a little meanwhile. */
const MISS = 5, ROLL = 4, SHORTEST_MS = 60, LONGEST_MS = 180;

/** Plays a page as phones are played: its touches are no clicks of a mouse, and its keyboard holds each word until the next one begins. */
export class Thumb {
  private readonly random = dice();
  private line: Promise<CDPSession> | undefined;

  constructor(private readonly page: Page) {}

  async press(at: { x: number; y: number }): Promise<void> {
    const from = this.near(at, MISS), to = this.near(from, ROLL), rests = SHORTEST_MS + this.random() * (LONGEST_MS - SHORTEST_MS);
    await this.touch('touchStart', from);
    await this.page.waitForTimeout(rests / 2);
    await this.touch('touchMove', to);
    await this.page.waitForTimeout(rests / 2);
    await this.touch('touchEnd');
  }
  async write(text: string): Promise<void> {
    const words = text.split(/(?<= )/);
    for (const word of words) {
      // The keyboard shows each letter as it comes.
      for (let end = 1; end <= word.length; end++) await this.send('Input.imeSetComposition', { text: word.slice(0, end), selectionStart: end, selectionEnd: end });
      if (word !== words.at(-1)) await this.send('Input.insertText', { text: word });
    }
  }

  private near({ x, y }: { x: number; y: number }, most: number): { x: number; y: number } {
    const way = this.random() * 2 * Math.PI, far = this.random() * most;
    return { x: x + Math.cos(way) * far, y: y + Math.sin(way) * far };
  }
  private touch(type: 'touchStart' | 'touchMove' | 'touchEnd', ...touchPoints: { x: number; y: number }[]): Promise<void> {
    return this.send('Input.dispatchTouchEvent', { type, touchPoints });
  }
  private async send(...[what, how]: Parameters<CDPSession['send']>): Promise<void> {
    this.line ??= this.page.context().newCDPSession(this.page);
    await (await this.line).send(what, how);
  }
}
