import { join } from 'node:path';
import type { Game } from '../../test/play.ts';
import type { Spot } from './sight.ts';

const QUICK = 10, SECOND = 1000;
/** `LOOK_MS`: time in which a person notices something new. `LETTER_MS`: time in which a person reads a letter. */
const LOOK_MS = 700, LETTER_MS = 70;
const LONG_WAIT = 5 * SECOND;

/** Presses what is visible, no faster than a person, and reports each long wait. */
export class Hand {
  /** `acted`: when something was last done, on the world's clock. `last`: what it was. */
  acted = 0;
  last = '';
  private hurries = false;
  readonly screen: { width: number; height: number };
  readonly middle: Spot;

  constructor(readonly game: Game, readonly tell: (text: string) => void, readonly tellsTaps: boolean, private readonly folder: string) {
    this.screen = game.page.viewportSize()!;
    this.middle = { x: this.screen.width / 2, y: this.screen.height / 3 };
  }
  get now(): number {
    return this.game.server.world.now;
  }

  async press(what: string, at: Spot, letters = 0): Promise<void> {
    const { page } = this.game;
    await this.hurry(false);
    const waited = this.now - this.acted;
    if (waited > LONG_WAIT) this.tell(`      waited ${Math.round(waited / SECOND)} s after ${this.last} for ${what}`);
    await page.waitForTimeout(LOOK_MS + letters * LETTER_MS);
    await this.game.press(at);
    if (this.tellsTaps) this.tell(`      ${what}`);
    this.acted = this.now;
    this.last = what;
  }
  /** Speeds up the game during fights and on the road, where there is nothing to do but watch. */
  async watch(): Promise<void> {
    await this.hurry(true);
    await this.game.page.waitForTimeout(SECOND / 2);
    this.acted = this.now;
  }
  private async hurry(on: boolean): Promise<void> {
    if (this.hurries === on) return;
    this.hurries = on;
    await this.game.hurry(on ? QUICK : 1);
  }

  async picture(name: string): Promise<void> {
    await this.game.page.screenshot({ path: join(this.folder, `${name}.png`) });
  }
}
