import { pitchOf, type Timbre, Track } from './synth.ts';

export interface Effect {
  notes: string;
  /** Milliseconds from one note to the next. */
  step: number;
  timbre: Timbre;
  /** Seconds that the last note rings on. */
  ring?: number;
  /** Noise that starts with the first note: its seconds, its colour at the beginning and at the end. */
  noise?: [number, number, number];
  volume: number;
}

export function playEffect(e: Effect): Track {
  const notes = e.notes.split(' ');
  const step = e.step / 1000;
  const ring = e.ring ?? 0.06;
  const track = new Track(Math.max(notes.length * step + ring + 0.1, (e.noise?.[0] ?? 0) + 0.05));
  notes.forEach((note, i) => {
    if (note === '.') return;
    for (const voice of note.split('/')) {
      const [pitch, to] = voice.split('>').map(pitchOf) as [number, number?];
      track.tone({ timbre: e.timbre, at: i * step, length: step * 0.9, pitch, to, volume: 0.3, release: i === notes.length - 1 ? ring : Math.min(ring, 0.15), decay: to ? 1 : 3 });
    }
  });
  if (e.noise) track.noise({ at: 0, length: e.noise[0], colour: e.noise[1], colourTo: e.noise[2], volume: 0.4 });
  return track;
}

/** A creature's call: two to four short slides, deeper for bigger ones, the same for the same seed every time. */
export function playCry(seed: number, size: number): Track {
  let state = seed;
  const next = () => (state = (state * 16807) % 2147483647) / 2147483647;
  for (let i = 0; i < 5; i++) next();
  const base = 1150 - (size - 22) * 42;
  const calls = 2 + Math.floor(next() * 3);
  const timbre = (['pulse', 'brass', 'flute'] as const)[Math.floor(next() * 3)]!;
  const track = new Track(0.25 + calls * 0.17);
  let at = 0;
  for (let i = 0; i < calls; i++) {
    const length = 0.06 + next() * 0.1;
    const pitch = base * (0.75 + next() * 0.6);
    track.tone({ timbre, at, length, pitch, to: pitch * (0.6 + next() * 0.9), volume: 0.35, attack: 0.012, release: 0.05, vibrato: 0.02 });
    track.noise({ at, length: length * 0.7, colour: 0.5, volume: 0.05 });
    at += length + 0.015 + next() * 0.05;
  }
  return track;
}
