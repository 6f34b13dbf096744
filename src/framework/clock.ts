import { systemTimer } from '@/platform/timer.ts';
import { clockNeeds } from './above.ts';

/** Creatures of a catch room must stand in the same places for everybody. */
const SLOW_MS = 150;
const AGAIN_MS = 1500;

/** "Now" for the whole client is the game server's time. It moves on with the frames and is set right by every answer. */
export class GameTimeMgr {
  static INTERVAL_TIME = 50;
  private static instance: GameTimeMgr | null = null;

  isStart = false;
  login_scene_style = 0;
  /** Server seconds from which the idle income is counted. */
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

  /** Milliseconds since 1970; the device's own time until the server has told its. */
  get ServerTime(): number {
    return this.serverTime ?? Date.now();
  }
  get secondTime(): number {
    return Math.floor(this.ServerTime * 0.001);
  }
  /** Whole days since 1970; changes at midnight UTC, unlike the date and weekday, which are the device's. */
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
  /** Monday 1 to Sunday 7. */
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

  /** The answer has been on its way for about half of the time: the quickest of a few says most. */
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

  /** The server's own clock has been moved, and it says so unasked. */
  leap(ms: number): void {
    if (!this.isStart || !ms) return;
    this.quickest = Infinity;
    this.serverTime = ms;
  }

  private advance(): void {
    this.serverTime! += systemTimer.delta;
  }
}
