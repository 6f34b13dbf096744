import { systemTimer } from '@/platform/timer.ts';
import { clockNeeds } from './above.ts';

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

  private ask(): void {
    clockNeeds.askTime((ms) => this.answered(ms));
  }

  private answered(ms: number): void {
    if (!ms) return;
    this.serverTime = ms;
    if (this.isStart) return;
    this.isStart = true;
    systemTimer.frameLoop(1, this, this.advance);
    systemTimer.loop(GameTimeMgr.INTERVAL_TIME * 1000, this, this.ask);
    clockNeeds.started();
    this.time_gold = this.time_exp = this.time_suga = this.secondTime;
  }

  private advance(): void {
    this.serverTime! += systemTimer.delta;
  }
}
