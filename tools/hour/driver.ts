import { join } from 'node:path';
import type { Game } from '../../test/play.ts';
import type { ScreenPoint } from './screen-state.ts';

const FAST_SPEED = 10, SECOND_MS = 1000;
/** `REACTION_MS`: time in which a person notices something new. `MS_PER_LETTER`: time in which a person reads a letter. */
const REACTION_MS = 700, MS_PER_LETTER = 70;
const LONG_WAIT_MS = 5 * SECOND_MS;

/** Presses what is visible, no faster than a person, and reports each long wait. */
export class Driver {
  /** `lastActionTime`: when something was last done, on the world's clock. `lastAction`: what it was. */
  lastActionTime = 0;
  lastAction = 'the login';
  private isFast = false;
  readonly screen: { width: number; height: number };
  readonly middle: ScreenPoint;

  constructor(readonly game: Game, readonly report: (text: string) => void, readonly reportsTaps: boolean, private readonly pictureFolder: string) {
    this.screen = game.page.viewportSize()!;
    this.middle = { x: this.screen.width / 2, y: this.screen.height / 3 };
  }
  get now(): number {
    return this.game.server.world.now;
  }

  async press(what: string, at: ScreenPoint, letters = 0): Promise<void> {
    const { page } = this.game;
    await this.setFast(false);
    const waited = this.now - this.lastActionTime;
    if (waited > LONG_WAIT_MS) this.report(`      waited ${Math.round(waited / SECOND_MS)} s after ${this.lastAction} for ${what}`);
    await page.waitForTimeout(REACTION_MS + letters * MS_PER_LETTER);
    await this.game.tapAt(at);
    if (this.reportsTaps) this.report(`      ${what}`);
    this.lastActionTime = this.now;
    this.lastAction = what;
  }
  /** Speeds up the game during fights and on the road, where there is nothing to do but watch. */
  async fastForward(): Promise<void> {
    await this.setFast(true);
    await this.game.page.waitForTimeout(SECOND_MS / 2);
    this.lastActionTime = this.now;
  }
  private async setFast(on: boolean): Promise<void> {
    if (this.isFast === on) return;
    this.isFast = on;
    await this.game.speedUp(on ? FAST_SPEED : 1);
  }

  async picture(name: string): Promise<void> {
    await this.game.page.screenshot({ path: join(this.pictureFolder, `${name}.png`) });
  }
}
