import { host } from '@/platform/host.ts';
import { type Channel, sound } from '@/platform/sound.ts';
import { uiConfig } from '@/platform/ui/config.ts';
import { current } from './host/bridge.ts';

const TAP_SOUND_MS = 150;

/** The native app shell plays .ogg files, from the folder `audio_ogg/`. */
function toShellPath(path: string): string {
  return host.shell && path.includes('.mp3') ? path.replace('.mp3', '.ogg').replace('audio/', 'audio_ogg/') : path;
}

/** The .mp3 path, tried when the .ogg file is missing. */
const toMp3Path = (path: string): string => path.replace('.ogg', '.mp3').replace('audio_ogg/', 'audio/');

/** Plays all sound of the client: applies the player's music and sound switches, and remembers the main theme. */
export class AudioMgr {
  private static instance: AudioMgr | null = null;
  /** `isCloseMusic`, `isCloseSound`: whether the player has switched off the music, or all other sounds. */
  isCloseMusic = false;
  isCloseSound = false;
  private bgm = '';
  private currentMainBGM = '';
  /** Id of the pet whose cry was played last. */
  private prePetSoundId = 0;
  /** The platform's own function, which the constructor replaces by `playUnlessMuted`. */
  private readonly PlaySoundFunc = sound.entry;

  static get inst(): AudioMgr {
    return (this.instance ??= new AudioMgr());
  }

  private constructor() {
    sound.entry = (path, loops, onEnd) => this.playUnlessMuted(path, loops, onEnd);
    sound.otherPath = toMp3Path;
    // A mini-game host stops the music during a phone call or an alarm and while the game is hidden. Start it again afterwards.
    const { base, isMiniGame } = current.bridge;
    if (isMiniGame) for (const call of ['onAudioInterruptionEnd', 'onShow']) base?.[call]?.(() => sound.musicPath && sound.playMusic(sound.musicPath));
  }

  private playUnlessMuted(path: string, loops: number, onEnd?: () => void): Channel | null {
    if (!path || !/\.(mp3|ogg|wav)$/.test(path)) return null;
    const played = toShellPath(path);
    const music = this.bgm !== '' && played.endsWith(this.bgm);
    const off = music ? this.isCloseMusic || sound.musicVolume <= 0 : this.isCloseSound || sound.soundVolume <= 0;
    return off ? null : this.PlaySoundFunc(played, loops, onEnd);
  }

  playSound(path: string): void {
    if (!this.isCloseSound) sound.play(path);
  }

  /** Plays a window's opening or closing sound, unless a button tap or another window has just made a sound. */
  playWindowSound(path: string): void {
    const now = performance.now();
    if (now - uiConfig.soundedAt <= TAP_SOUND_MS) return;
    uiConfig.soundedAt = now;
    this.playSound(path);
  }

  /**
   * Does nothing when this music is set already. While music is off, the path is only remembered.
   * `main`: also makes it the theme that `exitAndPlayMainBGM` returns to.
   */
  playBGM(path: string, _volume?: number, main = true): void {
    const next = toShellPath(path);
    if (next === this.bgm) return;
    this.bgm = next;
    if (main) this.currentMainBGM = next;
    if (!this.isCloseMusic && sound.musicVolume > 0) sound.playMusic(next);
  }

  /** Returns to the main theme. `force` starts it again even if it is set already, for example when the music is switched on. */
  exitAndPlayMainBGM(force = false): void {
    if (!this.currentMainBGM) return;
    if (force) this.bgm = '';
    this.playBGM(this.currentMainBGM);
  }

  stopBgm(): void {
    sound.stopMusic();
  }
  stopSound(): void {
    sound.stopSounds();
  }

  /** Plays a pet's cry, but not twice in a row for the same pet unless `force` is set. */
  playPetCryById(petId: number, force = false): void {
    if (petId <= 0 || (petId === this.prePetSoundId && !force)) return;
    this.prePetSoundId = petId;
    this.playSound(`res/audio/cry/${petId}.mp3`);
  }
  playSkillEffect(name: string | null | undefined): void {
    if (name) this.playSound(`res/audio/skill/${name}.mp3`);
  }
}
