export const SAMPLE_RATE = 22050;

/** Strength of each overtone of a timbre, beginning with the fundamental. They are few and get weaker, so that nothing sounds shrill. */
const timbres = {
  pulse: overtones(12, (n) => Math.abs(Math.sin(n * Math.PI * 0.25)) / n ** 1.15),
  flute: [1, 0.28, 0.12, 0.03],
  pluck: overtones(8, (n) => 1 / n ** 1.7),
  brass: overtones(14, (n) => 1 / n ** 1.1),
  bass: [1, 0.45, 0.2, 0.08],
  bell: [1, 0, 0.35, 0, 0.12, 0, 0.2],
};
export type Timbre = keyof typeof timbres;

interface Tone {
  timbre: Timbre;
  /** `at` and `length`: seconds. */
  at: number;
  length: number;
  /** Pitch in hertz. `to`: pitch at the end of a tone that slides. */
  pitch: number;
  to?: number;
  volume: number;
  /** `attack`: seconds until full volume. `release`: seconds for which the tone fades after its end. */
  attack?: number;
  release?: number;
  /** How fast the tone fades while it is held, per second. */
  decay?: number;
  vibrato?: number;
}

interface Noise {
  at: number;
  length: number;
  volume: number;
  /** Seconds until full volume. Default: at once. */
  rise?: number;
  /** Colour of the noise, from 0 (deep) to 1 (hiss). `colourTo`: colour at the end. */
  colour: number;
  colourTo?: number;
}

/** A piece of sound that loops without a seam: what rings past the end continues at the beginning. */
export class Track {
  readonly samples: Float32Array;
  private seed = 12345;

  constructor(seconds: number) {
    this.samples = new Float32Array(Math.round(seconds * SAMPLE_RATE));
  }

  tone(t: Tone): void {
    const { attack = 0.006, release = 0.08, decay = 1, vibrato = 0 } = t;
    const strengths = timbres[t.timbre];
    const start = Math.round(t.at * SAMPLE_RATE);
    const count = Math.round((t.length + release) * SAMPLE_RATE);
    const highest = Math.max(t.pitch, t.to ?? 0);
    const parts = strengths.filter((_, i) => highest * (i + 1) < SAMPLE_RATE * 0.42).length;
    let phase = 0;
    for (let i = 0; i < count; i++) {
      const s = i / SAMPLE_RATE;
      const slide = t.to ? t.pitch * (t.to / t.pitch) ** Math.min(1, s / t.length) : t.pitch;
      phase += (2 * Math.PI * slide * (1 + (s > 0.15 ? vibrato * Math.sin(s * 34) : 0))) / SAMPLE_RATE;
      const fade = s > t.length ? 1 - (s - t.length) / release : 1;
      const level = Math.min(1, s / attack) * fade * Math.exp(-decay * s) * t.volume;
      let v = 0;
      for (let n = 0; n < parts; n++) v += strengths[n]! * Math.sin(phase * (n + 1));
      this.add(start + i, v * level);
    }
  }

  noise(n: Noise): void {
    const start = Math.round(n.at * SAMPLE_RATE);
    const count = Math.round(n.length * SAMPLE_RATE);
    const rise = n.rise ? n.rise * SAMPLE_RATE : 40;
    let low = 0;
    for (let i = 0; i < count; i++) {
      const part = i / count;
      const colour = n.colour + ((n.colourTo ?? n.colour) - n.colour) * part;
      low += (this.random() - low) * (0.02 + 0.98 * colour * colour);
      this.add(start + i, low * (1 - part) ** 2 * Math.min(1, i / rise) * n.volume * (1.6 - colour * 0.6));
    }
  }

  /** Adds soft repetitions at intervals of this many seconds, as in a room. */
  echo(seconds: number, strength: number): void {
    const dry = this.samples.slice();
    for (let times = 1, s = strength; times <= 3; times++, s *= strength) {
      const shift = Math.round(seconds * times * SAMPLE_RATE);
      for (let i = 0; i < dry.length; i++) this.add(i + shift, dry[i]! * s);
    }
  }

  /** Returns the samples as 16-bit integers. `peak`: share of the largest possible value that the loudest sample gets. */
  toPcm(peak: number): Int16Array {
    const most = this.samples.reduce((m, v) => Math.max(m, Math.abs(v)), 1e-6);
    return Int16Array.from(this.samples, (v) => Math.round((v / most) * peak * 32767));
  }

  private add(index: number, value: number): void {
    this.samples[index % this.samples.length]! += value;
  }

  /** Random numbers that are the same in every build. */
  private random(): number {
    this.seed = (this.seed * 1103515245 + 12345) & 0x7fffffff;
    return this.seed / 0x3fffffff - 1;
  }
}

function overtones(count: number, strength: (n: number) => number): number[] {
  return Array.from({ length: count }, (_, i) => strength(i + 1));
}

/** Hertz of a note name such as "Bb4". */
export function pitchOf(name: string): number {
  const [, letter, sharp, octave] = /^([A-G])([#b]?)(\d)$/.exec(name)!;
  const half = { C: 0, D: 2, E: 4, F: 5, G: 7, A: 9, B: 11 }[letter!]! + (sharp === '#' ? 1 : sharp === 'b' ? -1 : 0);
  return 440 * 2 ** ((half - 9) / 12 + Number(octave) - 4);
}
