import { systemTimer } from '@/platform/timer.ts';
import { clockHooks } from './higher-layers.ts';

/**
 * An answer slower than `MAX_ROUND_TRIP_MS` is too inaccurate: the time is requested again after `RETRY_MS`.
 * Pets in a catch room are placed by this clock, and all players must see them in the same places.
 */
const MAX_ROUND_TRIP_MS = 150;
const RETRY_MS = 1500;

/** The client's clock: the game server's time, requested every `INTERVAL_TIME` seconds and advanced every frame in between. */
export class GameTimeMgr {
  /** Seconds between two requests for the server's time. */
  static INTERVAL_TIME = 50;
  private static instance: GameTimeMgr | null = null;

  /** Whether the server's time has arrived, so that the clock follows it. */
  isStart = false;
  /** Picture behind the login: 0 by day, 1 at night. */
  login_scene_style = 0;
  /** `time_gold`, `time_exp`, `time_suga`: server time in seconds up to which the idle income of gold, experience and candy has been counted. */
  time_gold = 0;
  time_exp = 0;
  time_suga = 0;
  private serverTime: number | null = null;
  private shortestRoundTrip = Infinity;
  private triesLeft = 0;

  static getInstance(): GameTimeMgr {
    return (this.instance ??= new GameTimeMgr());
  }

  initGameTime(): void {
    if (this.isStart) return;
    console.log('[game]启动服务器游戏时间获取...');
    this.syncTime();
  }

  stopGameTime(): void {
    this.isStart = false;
    systemTimer.clearAll(this);
  }

  /** Milliseconds since 1970: the device's time until the server's time has arrived. */
  get ServerTime(): number {
    return this.serverTime ?? Date.now();
  }
  /** The server's time in seconds since 1970. */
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

  syncTime(): void {
    this.shortestRoundTrip = Infinity;
    this.triesLeft = 3;
    this.askTime();
  }
  private askTime(): void {
    const asked = performance.now();
    clockHooks.askTime((ms) => this.onServerTime(ms, performance.now() - asked));
  }

  /** Sets the clock from an answer. The way back took about half of `roundTrip`, so the quickest of several answers is the most accurate. */
  private onServerTime(ms: number, roundTrip: number): void {
    if (!ms) return;
    if (roundTrip > MAX_ROUND_TRIP_MS && this.triesLeft-- > 0) systemTimer.once(RETRY_MS, this, this.askTime);
    if (roundTrip > this.shortestRoundTrip) return;
    this.shortestRoundTrip = roundTrip;
    this.serverTime = ms + roundTrip / 2;
    if (this.isStart) return;
    this.isStart = true;
    systemTimer.frameLoop(1, this, this.advance);
    systemTimer.loop(GameTimeMgr.INTERVAL_TIME * 1000, this, this.syncTime);
    clockHooks.onStarted();
    this.time_gold = this.time_exp = this.time_suga = this.secondTime;
  }

  /** Called when the server sends its time unasked, because its clock has been changed. */
  setServerTime(ms: number): void {
    if (!this.isStart || !ms) return;
    this.shortestRoundTrip = Infinity;
    this.serverTime = ms;
  }

  private advance(): void {
    this.serverTime! += systemTimer.delta;
  }
}
