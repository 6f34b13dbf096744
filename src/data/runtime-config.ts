import type { Player } from '@proto';
import { AudioMgr } from '@/framework/audio.ts';
import { current } from '@/framework/host/bridge.ts';
import { sound } from '@/platform/sound.ts';
import { stage } from '@/platform/stage/stage.ts';
import { storage } from '@/platform/storage.ts';
import { systemTimer } from '@/platform/timer.ts';
import { uiConfig } from '@/platform/ui/config.ts';

const MUSIC_VOLUME = 0.6;
const SOUND_VOLUME = 0.7;
const FAST_FPS = 60;
const SLOW_FPS = 30;
/** Milliseconds without a touch after which the automatic mode lowers the frame rate. */
const SLOW_DOWN_DELAY_MS = 10_000;
const BATTLE_SPEEDS = [1, 2, 3];

/** Settings of this device and preferences of the player. There is one object as long as the page is open. */
export class GameRuntimeConfig {
  static readonly inst = new GameRuntimeConfig();
  /** Frames per second in the automatic mode: `currFrame` is the present rate, `slow_frame` the one without touches. */
  static currFrame = SLOW_FPS;
  static slow_frame = SLOW_FPS;
  static _init_first_time = false;

  /** Whether the slow frame rate is due, or is in use since the last touch. */
  is_waiting_slow_frame = false;
  /** Whether these scenes stay in memory after the player has left them. A memory warning of the host turns this off, except for battles. */
  cachedHomeScene = true;
  cachedBattleScene = true;
  cachedHangupScene = true;
  private _battleSpeed = 2;
  playerId = '';

  InitWhenEnterLoginFirstTime(): void {
    if (GameRuntimeConfig._init_first_time) return;
    GameRuntimeConfig._init_first_time = true;
    uiConfig.buttonSound = 'res/audio/click_default.mp3';
    const { musicState, soundState } = this;
    sound.musicVolume = musicState ? MUSIC_VOLUME : 0;
    sound.soundVolume = soundState ? SOUND_VOLUME : 0;
    AudioMgr.inst.isCloseMusic = !musicState;
    AudioMgr.inst.isCloseSound = !soundState;
    const platform = current.bridge.getPlatform();
    GameRuntimeConfig.slow_frame = platform === 'ios' ? SLOW_FPS : 45;
    const isPhone = platform === 'ios' || platform === 'android';
    this.switchFrameRate(['slow', 'mouse', 'fast'].includes(this.frameRate) ? this.frameRate : isPhone ? 'mouse' : 'fast');
  }

  InitAfterPlayerLoadDone({ Id }: Pick<Player, 'Id'>): void {
    this.playerId = Id;
    const kept = storage.get(`bs:${Id}`);
    this._battleSpeed = kept ? (BATTLE_SPEEDS.find((speed) => String(speed) === kept) ?? 1) : 2;
  }
  get battleSpeed(): number {
    return this._battleSpeed;
  }
  set battleSpeed(speed: number) {
    if (!BATTLE_SPEEDS.includes(speed)) return;
    this._battleSpeed = speed;
    storage.set(`bs:${this.playerId}`, String(speed));
  }

  get musicState(): boolean {
    return storage.get('music') !== 'false';
  }
  set musicState(on: boolean) {
    storage.set('music', String(on));
  }
  get soundState(): boolean {
    return storage.get('sound') !== 'false';
  }
  set soundState(on: boolean) {
    storage.set('sound', String(on));
  }
  /** Saves the setting and applies it at once. */
  setMusicEnabled(on: boolean): void {
    this.musicState = on;
    sound.musicVolume = on ? MUSIC_VOLUME : 0;
    AudioMgr.inst.isCloseMusic = !on;
    if (on) AudioMgr.inst.exitAndPlayMainBGM(true);
    else AudioMgr.inst.stopBgm();
  }
  setSoundEnabled(on: boolean): void {
    this.soundState = on;
    sound.soundVolume = on ? SOUND_VOLUME : 0;
    AudioMgr.inst.isCloseSound = !on;
    if (!on) AudioMgr.inst.stopSound();
  }
  /** "slow", "mouse" (automatic) or "fast"; empty while the player hasn't chosen. */
  get frameRate(): string {
    return storage.get('frameRate1');
  }
  set frameRate(mode: string) {
    storage.set('frameRate1', mode);
  }

  /** Any other mode than "slow" and "fast" is the automatic one: fast while touched. */
  switchFrameRate(mode: string): void {
    systemTimer.clear(this, this.lowerFrameRate);
    stage.offAll(this);
    this.is_waiting_slow_frame = false;
    if (mode === 'slow') {
      console.log('低帧率');
      return applyFrameRate(SLOW_FPS, 'slow');
    }
    applyFrameRate(FAST_FPS, 'fast');
    if (mode === 'fast') return console.log('高帧率');
    console.log('自动帧率');
    for (const type of ['down', 'over'] as const) stage.on(type, this, this.onTouch);
    for (const type of ['up', 'out'] as const) stage.on(type, this, this.onRelease);
  }

  private onTouch(): void {
    if (GameRuntimeConfig.currFrame !== FAST_FPS) applyFrameRate((GameRuntimeConfig.currFrame = FAST_FPS), 'fast');
    this.is_waiting_slow_frame = false;
    systemTimer.clear(this, this.lowerFrameRate);
  }
  private onRelease(): void {
    if (this.is_waiting_slow_frame) return;
    this.is_waiting_slow_frame = true;
    systemTimer.once(SLOW_DOWN_DELAY_MS, this, this.lowerFrameRate);
  }
  private lowerFrameRate(): void {
    applyFrameRate((GameRuntimeConfig.currFrame = GameRuntimeConfig.slow_frame), 'slow');
  }

  /** Called on logout: resets what belongs to the player. */
  disponse(): void {
    this.playerId = '';
    this._battleSpeed = 2;
    this.cachedHomeScene = this.cachedBattleScene = this.cachedHangupScene = true;
  }
}

function applyFrameRate(rate: number, mode: 'fast' | 'slow'): void {
  current.bridge.setPreferredFramesPerSecond(rate);
  stage.frameMode = mode;
}
