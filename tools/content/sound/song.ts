import { pitchOf, SAMPLE_RATE, type Timbre, Track } from './synth.ts';

const scales = { major: [0, 2, 4, 5, 7, 9, 11], minor: [0, 2, 3, 5, 7, 8, 10], dorian: [0, 2, 3, 5, 7, 9, 10] };

/** Accompaniments: index of the chord's tone that is played on each eighth. 3 is the first tone an octave higher, -1 a rest. */
const accompaniments = {
  wave: [0, 1, 2, 3, 2, 1, 2, 1],
  bounce: [-1, 1, -1, 2, -1, 1, -1, 2],
  drive: [0, 2, 1, 2, 3, 2, 1, 2],
};
/** Kick (k), snare (s), hat (h) on each eighth. */
const beats = { none: '', light: 'k.h.s.h.', full: 'khhhshkh', march: 'k.sskssh' };

export interface Song {
  /** Note of the scale's first step. */
  root: string;
  scale: keyof typeof scales;
  /** Quarter notes per minute. */
  tempo: number;
  lead: Timbre;
  arp: keyof typeof accompaniments;
  drums: keyof typeof beats;
  /** First and last of the bars that are played softly: a flute, rolling chords, no drums. */
  calm?: [number, number];
  /** Whether waves and birds are softly heard in the background. */
  shore?: boolean;
  chords: string;
  melody: string;
}

/** Plays a song through once, as a loop without a seam. */
export function play(song: Song): Track {
  const eighth = 30 / song.tempo;
  const chords = song.chords.trim().split(/\s+/).map(Number);
  const steps = song.melody.replaceAll('|', ' ').trim().split(/\s+/);
  if (steps.length !== chords.length * 8) throw new Error(`${chords.length} chords, but ${steps.length / 8} bars of melody`);
  const track = new Track(steps.length * eighth);
  const root = pitchOf(song.root);
  // The accompaniment of a low tune is played an octave higher, because small loudspeakers can't play it otherwise.
  const ground = root < 250 ? root * 2 : root;
  const pitch = (step: number, from = ground) => {
    const i = step - 1;
    return from * 2 ** ((scales[song.scale][((i % 7) + 7) % 7]! + 12 * Math.floor(i / 7)) / 12);
  };

  const isCalm = (bar: number) => !!song.calm && bar + 1 >= song.calm[0] && bar < song.calm[1];

  steps.forEach((text, i) => {
    const lead = isCalm(Math.floor(i / 8)) ? 'flute' : song.lead;
    const step = Number.parseInt(text, 10);
    if (!step) return;
    const up = text.includes("'") ? 7 : text.includes(',') ? -7 : 0;
    let held = 1;
    while (steps[i + held] === '-') held++;
    track.tone({
      timbre: lead, at: i * eighth, length: held * eighth * 0.88, pitch: pitch(step + up, root), volume: i % 8 === 0 ? 0.34 : 0.3,
      attack: lead === 'flute' ? 0.03 : 0.008, decay: lead === 'pluck' ? 4 : 1.2, release: 0.12, vibrato: 0.004,
    });
  });

  chords.forEach((chord, bar) => {
    const at = bar * 8 * eighth;
    // Chords on high steps are played an octave lower, so that the accompaniment stays within one range.
    const low = chord > 4 ? chord - 14 : chord - 7;
    accompaniments[isCalm(bar) ? 'wave' : song.arp].forEach((tone, i) => {
      if (tone >= 0) track.tone({ timbre: 'pluck', at: at + i * eighth, length: eighth * 0.8, pitch: pitch(low + tone * 2 + (tone === 3 ? 1 : 0)), volume: 0.12, decay: 5 });
    });
    for (const [i, part] of [[0, 3], [4, 2], [6, 1.6]] as const) {
      track.tone({ timbre: 'bass', at: at + i * eighth, length: eighth * part * 0.85, pitch: pitch(low - 7 + (i === 6 ? 4 : 0)), volume: 0.34, decay: 2.5 });
    }
    if (!isCalm(bar)) [...beats[song.drums]].forEach((hit, i) => addDrumHit(track, hit, at + i * eighth));
  });
  track.echo(eighth * 1.5, 0.2);
  if (song.shore) addShoreSounds(track);
  return track;
}

function addDrumHit(track: Track, hit: string, at: number): void {
  if (hit === 'k') track.tone({ timbre: 'flute', at, length: 0.09, pitch: 130, to: 45, volume: 0.5, decay: 12 });
  if (hit === 's') track.noise({ at, length: 0.11, volume: 0.22, colour: 0.7 });
  if (hit === 'h') track.noise({ at, length: 0.035, volume: 0.1, colour: 1 });
}

/** A wave every seven seconds or so; now and then a bird, and another that answers. */
function addShoreSounds(track: Track): void {
  const seconds = track.samples.length / SAMPLE_RATE, waves = Math.round(seconds / 7), birds = Math.round(seconds / 9);
  for (let i = 0; i < waves; i++) track.noise({ at: ((i + (i % 3) * 0.12) * seconds) / waves, length: 8, rise: 2.6, colour: 0.2, colourTo: 0.42, volume: i % 2 ? 0.1 : 0.075 });
  for (let i = 0; i < birds; i++) {
    const first = ((i + 0.3 + (i % 4) * 0.13) * seconds) / birds, pitch = 2300 + ((i * 5) % 7) * 170, calls = 2 + ((i * 3) % 4);
    for (let k = 0; k < calls; k++) track.tone({ timbre: 'flute', at: first + k * 0.14, length: 0.07, pitch: pitch * (k % 2 ? 1.12 : 1), to: pitch * (k % 2 ? 0.94 : 1.3), volume: k === calls - 1 ? 0.02 : 0.032, attack: 0.015, release: 0.05 });
  }
}
