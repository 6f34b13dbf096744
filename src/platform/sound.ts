import { loader } from './load/loader.ts';
import { clearTimers, systemTimer } from './timer.ts';

/** Music that couldn't be loaded is tried again after this time. */
const RETRY_MS = 20_000;

/** One sound being played, or waiting for its data or for the first tap. */
export interface Channel {
  readonly path: string;
  stop(): void;
}

class ActiveSound implements Channel {
  private source: AudioBufferSourceNode | null = null;
  private isStopped = false;

  constructor(readonly path: string, private readonly loops: number, readonly isMusic: boolean, private readonly onEnd?: () => void) {
    activeSounds.add(this);
  }

  async start(mixer: Mixer): Promise<void> {
    const buffer = await loadSound(mixer, this.path);
    if (this.isStopped || this.source) return;
    if (!buffer) return this.isMusic ? systemTimer.once(RETRY_MS, this, this.start, [mixer]) : this.finish();
    const source = (this.source = mixer.context.createBufferSource());
    source.buffer = buffer;
    source.loop = this.loops !== 1;
    source.connect(this.isMusic ? mixer.music : mixer.effects);
    source.onended = () => this.finish();
    source.start();
    if (this.loops > 1) source.stop(mixer.context.currentTime + this.loops * buffer.duration);
  }

  stop(): void {
    this.isStopped = true;
    clearTimers(this);
    this.source?.stop();
    this.release();
  }

  private finish(): void {
    this.release();
    if (!this.isStopped) this.onEnd?.();
  }
  private release(): void {
    activeSounds.delete(this);
    if (this.isMusic) keepSpare(this.path, spareMusic, MAX_SPARE_MUSIC);
    else keepSpare(this.path, spareEffects, MAX_SPARE_EFFECTS);
  }
}

interface Mixer {
  context: AudioContext;
  music: GainNode;
  effects: GainNode;
}

const activeSounds = new Set<ActiveSound>();
const decodedSounds = new Map<string, Promise<AudioBuffer | null>>();
const MAX_SPARE_MUSIC = 3, MAX_SPARE_EFFECTS = 50;
/**
 * Paths of decoded sounds that aren't playing, the one played last at the end. There are hundreds of effects: each pet has its own cry. Players
 * often return to a scene soon, and decoding its music again would freeze the game for a moment.
 */
const spareMusic = new Set<string>(), spareEffects = new Set<string>();
const volumes = { music: 1, effects: 1 };
let mixer: Mixer | null = null;
let music: Channel | null = null;

export const sound = {
  /** Plays every sound, music too. May be replaced by a function that returns null to mute a sound, or calls the previous `entry`. */
  entry: playNow,
  /** Path of the last music requested; '' once it was stopped. */
  musicPath: '',
  /** Returns another path to try if a sound can't be loaded or decoded from its own. */
  otherPath: (path: string): string => path,

  play(path: string, loops = 1, onEnd?: () => void): Channel | null {
    return sound.entry(path, loops, onEnd);
  },
  playMusic(path: string): Channel | null {
    const before = music;
    sound.musicPath = path;
    music = sound.entry(path, 0);
    // Only now: if the new music is a spare one, it would otherwise make room for the old.
    before?.stop();
    return music;
  },
  stopMusic(): void {
    music?.stop();
    music = null;
    sound.musicPath = '';
  },
  /** Stops all sound effects, but not the music. */
  stopSounds(): void {
    for (const p of activeSounds) if (!p.isMusic) p.stop();
  },

  get musicVolume(): number {
    return volumes.music;
  },
  set musicVolume(v: number) {
    volumes.music = v;
    applyVolumes();
  },
  get soundVolume(): number {
    return volumes.effects;
  },
  set soundVolume(v: number) {
    volumes.effects = v;
    applyVolumes();
  },
};

function playNow(path: string, loops: number, onEnd?: () => void): Channel | null {
  const isMusic = path === sound.musicPath;
  // Browsers allow no sound before the first tap. Music waits for it; effects are dropped, because they would come too late.
  if (!mixer && !isMusic) return null;
  const channel = new ActiveSound(path, loops, isMusic, onEnd);
  if (mixer) void channel.start(mixer);
  return channel;
}

/** Keeps the decoded data of a sound that has ended, and frees that of the oldest spare one if there are too many. */
function keepSpare(path: string, spares: Set<string>, max: number): void {
  for (const p of activeSounds) if (p.path === path) return;
  spares.delete(path);
  spares.add(path);
  if (spares.size <= max) return;
  const [oldest] = spares;
  spares.delete(oldest!);
  decodedSounds.delete(oldest!);
}

function applyVolumes(): void {
  if (!mixer) return;
  mixer.music.gain.value = volumes.music;
  mixer.effects.gain.value = volumes.effects;
}

function loadSound({ context }: Mixer, path: string): Promise<AudioBuffer | null> {
  spareMusic.delete(path);
  spareEffects.delete(path);
  let data = decodedSounds.get(path);
  if (!data) {
    data = readSound(context, path).catch((error: unknown) => {
      const other = sound.otherPath(path);
      if (other !== path) return readSound(context, other);
      throw error;
    }).catch((error: unknown) => {
      console.warn(`no sound: ${path}: ${String(error)}`);
      // The network may only have been down, so the next call tries again.
      decodedSounds.delete(path);
      return null;
    });
    decodedSounds.set(path, data);
  }
  return data;
}

async function readSound(context: AudioContext, path: string): Promise<AudioBuffer> {
  const bytes = loader.get<Uint8Array>(path) ?? ((await loader.read(path, 'sound')) as Uint8Array);
  // Copied, because `decodeAudioData` takes the buffer away, and the loader still needs it.
  return context.decodeAudioData(bytes.slice().buffer);
}

function resumeAudio(): void {
  if (document.hidden) return;
  if (!mixer) {
    const context = new AudioContext();
    const group = () => {
      const gain = context.createGain();
      gain.connect(context.destination);
      return gain;
    };
    mixer = { context, music: group(), effects: group() };
    applyVolumes();
    for (const p of activeSounds) void p.start(mixer);
  }
  // Phone calls and alarms suspend the audio context too; the next tap resumes it. A context that is just being suspended still says that it's running.
  void mixer.context.resume().catch(() => {});
}

if (typeof document !== 'undefined' && typeof AudioContext !== 'undefined') {
  for (const type of ['pointerup', 'touchend', 'keydown']) addEventListener(type, resumeAudio, true);
  document.addEventListener('visibilitychange', () => {
    if (!mixer) return;
    if (document.hidden) void mixer.context.suspend();
    else resumeAudio();
  });
}
