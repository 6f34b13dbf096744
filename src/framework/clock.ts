import { systemTimer } from '@/platform/timer.ts';
import { clockNeeds } from './above.ts';

/**
 * An answer slower than `SLOW_MS` is too inaccurate: the time is requested again after `AGAIN_MS`.
 * Pets in a catch room are placed by this clock, and all players must see them in the same places.
 */
const SLOW_MS = 150;
const AGAIN_MS = 1500;

/** The client's clock: the game server's time, advanced every frame and corrected by every answer of the server. */
export class GameTimeMgr {
  static INTERVAL_TIME = 50;
  private static instance: GameTimeMgr | null = null;

  isStart = false;
  login_scene_style = 0;
  /** `time_gold`, `time_exp`, `time_suga`: server time in seconds up to which the idle income of gold, experience and candy has been counted. */
  time_gold = 0;
  time_exp = 0;
  time_suga = 0;
  private serverTime: number | null = null;
  private quickest = Infinity;
  private triesLeft = 0;

  static getInstance(): GameTimeMgr {
    return (this.instance ??= new GameTimeMgr());
  }

  initGameTime(): void {
    if (this.isStart) return;
    console.log('[game]启动服务器游戏时间获取...');
    this.ask();
  }

  stopGameTime(): void {
    this.isStart = false;
    systemTimer.clearAll(this);
  }

  /** Milliseconds since 1970: the device's time until the server's time has arrived. */
  get ServerTime(): number {
    return this.serverTime ?? Date.now();
  }
  get secondTime(): number {
    return Math.floor(this.ServerTime * 0.001);
  }
  /** Whole days since 1970. Changes at midnight UTC, while `hour` and `day` follow the device's time zone. */
  get dayTime(): number {
    return Math.floor(this.secondTime / 86400);
  }
  get hour(): number {
    return new Date(this.ServerTime).getHours();
  }
  get min(): number {
    return new Date(this.ServerTime).getMinutes();
  }
  get sec(): number {
    return new Date(this.ServerTime).getSeconds();
  }
  /** Weekday, from 1 (Monday) to 7 (Sunday). */
  get day(): number {
    return new Date(this.ServerTime).getDay() || 7;
  }

  initLoginSceneStyle(isDay: boolean): void {
    this.login_scene_style = isDay ? 0 : 1;
  }
  get loginSceneStyle(): number {
    return this.login_scene_style;
  }

  ask(): void {
    this.quickest = Infinity;
    this.triesLeft = 3;
    this.askOnce();
  }
  private askOnce(): void {
    const asked = performance.now();
    clockNeeds.askTime((ms) => this.answered(ms, performance.now() - asked));
  }

  /** Sets the clock from an answer. The way back took about half of `took`, so the quickest of several answers is the most accurate. */
  private answered(ms: number, took: number): void {
    if (!ms) return;
    if (took > SLOW_MS && this.triesLeft-- > 0) systemTimer.once(AGAIN_MS, this, this.askOnce);
    if (took > this.quickest) return;
    this.quickest = took;
    this.serverTime = ms + took / 2;
    if (this.isStart) return;
    this.isStart = true;
    systemTimer.frameLoop(1, this, this.advance);
    systemTimer.loop(GameTimeMgr.INTERVAL_TIME * 1000, this, this.ask);
    clockNeeds.started();
    this.time_gold = this.time_exp = this.time_suga = this.secondTime;
  }

  /** Called when the server sends its time unasked, because its clock has been changed. */
  leap(ms: number): void {
    if (!this.isStart || !ms) return;
    this.quickest = Infinity;
    this.serverTime = ms;
  }

  private advance(): void {
    this.serverTime! += systemTimer.delta;
  }
}
