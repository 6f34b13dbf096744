import { host } from '@/platform/host.ts';
import { type Channel, sound } from '@/platform/sound.ts';
import { uiConfig } from '@/platform/ui/config.ts';
import { current } from './host/bridge.ts';

const ONE_TAP_MS = 150;

/** The app shell plays its own sound format out of its own folder. */
function shellPath(path: string): string {
  return host.shell && path.includes('.mp3') ? path.replace('.mp3', '.ogg').replace('audio/', 'audio_ogg/') : path;
}

/** Not every server has that format. */
const plainPath = (path: string): string => path.replace('.ogg', '.mp3').replace('audio_ogg/', 'audio/');

/** The one place through which the client plays sound: knows the theme to return to, and keeps every sound to the player's switches. */
export class AudioMgr {
  private static instance: AudioMgr | null = null;
  isCloseMusic = false;
  isCloseSound = false;
  private bgm = '';
  private currentMainBGM = '';
  private prePetSoundId = 0;
  private readonly PlaySoundFunc = sound.entry;

  static get inst(): AudioMgr {
    return (this.instance ??= new AudioMgr());
  }

  private constructor() {
    sound.entry = (path, loops, onEnd) => this.filter(path, loops, onEnd);
    sound.otherPath = plainPath;
    // A mini-game host ends the music at a call or an alarm, and when the player looks elsewhere.
    const { base, isMiniGame } = current.bridge;
    if (isMiniGame) for (const call of ['onAudioInterruptionEnd', 'onShow']) base?.[call]?.(() => this.exitAndPlayMainBGM(true));
  }

  private filter(path: string, loops: number, onEnd?: () => void): Channel | null {
    if (!path || !/\.(mp3|ogg|wav)$/.test(path)) return null;
    const played = shellPath(path);
    const music = this.bgm !== '' && played.endsWith(this.bgm);
    const off = music ? this.isCloseMusic || sound.musicVolume <= 0 : this.isCloseSound || sound.soundVolume <= 0;
    return off ? null : this.PlaySoundFunc(played, loops, onEnd);
  }

  playSound(path: string): void {
    if (!this.isCloseSound) sound.play(path);
  }

  /** What a window sounds like by itself: a tap that has just been heard is enough. */
  playWindowSound(path: string): void {
    if (performance.now() - uiConfig.soundedAt > ONE_TAP_MS) this.playSound(path);
  }

  /** Music that is already set goes on. While music is off the theme is only remembered. */
  playBGM(path: string, _volume?: number, main = true): void {
    const next = shellPath(path);
    if (next === this.bgm) return;
    const old = this.bgm;
    this.bgm = next;
    if (main) this.currentMainBGM = next;
    if (this.isCloseMusic || sound.musicVolume <= 0) return;
    sound.playMusic(next);
    this.free(old);
  }

  /** Back to the main theme; with `force` also when it is set already, as after a silence. */
  exitAndPlayMainBGM(force = false): void {
    if (!this.currentMainBGM) return;
    const old = this.bgm;
    if (force) this.bgm = '';
    this.playBGM(this.currentMainBGM);
    if (force) this.free(old);
  }

  stopBgm(): void {
    sound.stopMusic();
    if (this.bgm) sound.free(this.bgm);
  }
  stopSound(): void {
    sound.stopSounds();
  }

  /** The same pet shown again keeps quiet unless `force` is set. */
  playPetCryById(petId: number, force = false): void {
    if (petId <= 0 || (petId === this.prePetSoundId && !force)) return;
    this.prePetSoundId = petId;
    this.playSound(`res/audio/cry/${petId}.mp3`);
  }
  playSkillEffect(name: string | null | undefined): void {
    if (name) this.playSound(`res/audio/skill/${name}.mp3`);
  }

  private free(path: string): void {
    if (path && path !== this.currentMainBGM) sound.free(path);
  }
}
