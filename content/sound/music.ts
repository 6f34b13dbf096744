import type { Song } from '../../tools/content/sound/song.ts';

/**
 * Melodies in steps of the scale: `1` to `7`, `'` an octave up, `,` an octave down, `-` holds on, `.` rests;
 * a bar has eight of them. `chords` names the step that each bar's chord stands on.
 */
export const songs: Record<string, Song> = {
  // Login: slow and wide, like a morning.
  bgm_login: {
    root: 'F4', scale: 'major', tempo: 88, lead: 'flute', arp: 'wave', drums: 'none',
    chords: '1 5 6 3 4 1 2 5  1 5 6 4 1 5 4 1',
    melody: `5 - - 3 1' - - - | 7 - - 5 2' - - - | 1' - 7 6 3 - - - | 5 - - - 3 - 5 - | 6 - - 4 1' - 6 - | 5 - 3 - 1 - 3 - | 4 - 6 - 2' - 1' - | 7 - - - - - 5 -
      | 3' - 2' 1' 5 - - - | 2' - 1' 7 5 - - - | 1' - 7 - 6 - 3 - | 6 - 1' - 4' - 3' - | 3' - - 1' 5 - 3 - | 5 - 7 - 2' - 7 - | 6 - 1' - 6 - 4 - | 1' - - - - - . .`,
  },
  // Main city: walking pace, cheerful.
  bgm_main: {
    root: 'F4', scale: 'major', tempo: 112, lead: 'pulse', arp: 'bounce', drums: 'light',
    calm: [17, 32], shore: true,
    chords: '1 5 6 3 4 1 4 5  1 5 6 3 4 1 5 1  6 3 4 1 6 3 2 5  4 1 6 3 4 1 5 5  4 5 3 6 4 5 1 1 2 5 4 5',
    melody: `3 . 3 5 1' - 5 - | 7 - 5 - 2' - 7 - | 1' - 7 6 3 - 6 - | 5 - 3 - 7 - 5 - | 6 - 4 6 1' - 6 - | 5 - 3 5 1' - . 5 | 6 - 1' - 6 - 4 - | 5 - 6 7 2' - - -
      | 3' - 2' 1' 5 - 1' - | 2' - 1' 7 5 - 7 - | 1' - 7 6 3 - 6 1' | 7 - 6 5 3 - 5 - | 6 5 6 1' 4' - 3' 1' | 3' - 1' - 5 - 3 - | 4 5 7 2' 4' - 2' 7 | 1' - 5 - 1' - . .
      | 3' - - - 1' - - - | 7 - - - 5 - - - | 6 - - 1' 4' - - - | 3' - - - - - 1' - | 1' - - - 3' - - - | 2' - 7 - 5 - - - | 4 - 6 - 2' - - - | 2' - - - - - . .
      | 6 - - - 1' - 6 - | 5 - - - 3 - - - | 6 - 1' - 3' - 1' - | 7 - - - - - - - | 1' - 6 - 4 - 6 - | 5 - 1' - 3' - - - | 2' - - 1' 7 - - - | 5 - - - - - . .
      | 6 . 6 1' 4' - 1' - | 7 . 7 2' 5' - 2' - | 5 - 7 - 3' - 2' 7 | 1' - 6 - 3 - 6 - | 4' - 3' 1' 6 - 1' - | 2' - 1' 7 5 - 7 - | 1' - 3' - 5' - 3' - | 1' - 5 - 3 - 5 -
      | 6 - 4 6 2' - 6 - | 7 - 5 7 2' - 7 - | 6 - 1' - 4' - 3' 1' | 2' - 7 - 5 - 7 -`,
  },
  // Catching in the wild: light feet, something may hide in the grass.
  bgm_catch: {
    root: 'G4', scale: 'dorian', tempo: 126, lead: 'pluck', arp: 'bounce', drums: 'light',
    chords: '1 4 1 4 3 7 4 5  1 4 1 4 6 7 1 1',
    melody: `1 . 3 . 5 - 4 3 | 4 . 6 . 1' - 6 - | 5 . 3 . 1 - 3 5 | 6 - 4 - 6 - . . | 7 . 5 . 3 - 5 7 | 2' - 7 - 4 - 2 - | 4 . 6 . 1' . 6 . | 5 - - 2' 7 - 5 -
      | 5 . 1' . 3' - 1' - | 4' - 3' 1' 6 - 1' - | 3' . 1' . 5 - 3 - | 4 - 6 - 1' - 6 - | 1' - 6 1' 3' - 1' - | 2' - 7 2' 4' - 2' - | 3' - 1' - 5 - 3 - | 1 - 1' - 1 - . .`,
  },
  // Idle walk: a tune to whistle.
  bgm_hangup: {
    root: 'G4', scale: 'major', tempo: 120, lead: 'flute', arp: 'bounce', drums: 'light',
    chords: '1 1 4 1 5 4 1 5  6 3 4 1 2 5 1 1',
    melody: `5 - 3 5 1' - 5 - | 3 - 5 - 1' - - - | 6 - 1' 6 4 - 6 - | 5 - - 3 1 - 3 - | 2 - 5 - 7 - 5 - | 6 - 4 - 1' - 6 - | 5 - 3 5 1' 7 6 5 | 7 - 5 - 2' - - -
      | 1' - 6 1' 3' - 1' - | 7 - 5 7 3' - 7 - | 6 - 1' - 4' - 3' 1' | 5 - 1' - 3' - . . | 2' - 6 - 4 - 6 - | 7 - 2' - 5 - 7 - | 1' - 5 - 3 - 5 - | 1' - - - . . . .`,
  },
  // Battle: driving, minor, short phrases.
  bgm_battle: {
    root: 'A3', scale: 'minor', tempo: 150, lead: 'pulse', arp: 'drive', drums: 'full',
    chords: '1 1 6 7 1 1 6 5  4 1 6 3 4 1 7 5',
    melody: `1' - 1' 7 1' - 5 - | 3' - 2' 1' 5 - 3 - | 6 - 1' - 3' - 1' - | 2' - 7 - 4' - 2' - | 1' - 1' 7 1' - 3' - | 5' - 3' - 1' - 5 - | 6 - 6 1' 3' - 6' - | 5' - 2' - 7 - 5 -
      | 4' - 4' 3' 1' - 6 - | 3' - 3' 2' 1' - 5 - | 1' - 6 1' 3' - 6' - | 5' - 3' - 7 - 5 - | 6 1' 4' 1' 6 1' 4' 6' | 5' - 3' - 1' - 3' - | 4' - 2' - 7 - 2' - | 5' - - - 2' - 7 -`,
  },
  // Contest: a race against the others.
  bgm_buchongdahui: {
    root: 'D4', scale: 'major', tempo: 144, lead: 'pulse', arp: 'drive', drums: 'full',
    chords: '1 4 5 1 6 4 5 5  1 4 5 6 4 5 1 1',
    melody: `1' 5 3 5 1' - 3' - | 4' - 1' - 6 - 1' - | 2' 7 5 7 2' - 4' - | 3' - 1' - 5 - - - | 6 1' 3' 1' 6 - 1' - | 4' - 3' 1' 6 - 4 - | 5 - 7 - 2' - 4' - | 5' - - - 2' - 7 -
      | 3' - 3' 2' 1' - 5 - | 6 - 1' - 4' - 6' - | 5' - 4' 2' 7 - 2' - | 3' - 1' - 6 - - - | 4' 1' 6 1' 4' - 6' - | 5' - 2' - 7 - 2' - | 1' 3' 5' 3' 1' - 5 - | 1' - 1' - 1' - . .`,
  },
  // Gym: a march with a raised chin.
  bgm_gen1: {
    root: 'Bb3', scale: 'major', tempo: 116, lead: 'brass', arp: 'drive', drums: 'march',
    chords: '1 5 6 4 1 5 4 5  6 3 4 1 4 5 1 5',
    melody: `1' - 1' 5 3 - 5 - | 2' - 2' 7 5 - - - | 1' - 6 - 3' - 1' - | 4' - 3' 1' 6 - - - | 5 - 1' - 3' - 1' - | 2' - 7 - 5 - 7 - | 6 - 4 6 1' - 4' - | 2' - - - 5 - 7 -
      | 3' - 1' - 6 - 1' - | 7 - 5 - 3 - 5 - | 6 - 1' - 4' - 1' - | 3' - - 1' 5 - - - | 4' - 4' 3' 1' - 6 - | 5 - 7 - 2' - 4' - | 3' - 1' - 5 - 3 - | 2 - 5 - 7 - . .`,
  },
  // The other gym: calmer, older walls.
  bgm_daoguan: {
    root: 'D4', scale: 'minor', tempo: 104, lead: 'brass', arp: 'bounce', drums: 'march',
    chords: '1 6 3 7 1 6 4 5  6 7 1 1 4 1 5 5',
    melody: `5 - 1' - 3' - 1' - | 1' - 6 - 3 - 6 - | 5 - 7 - 3' - 7 - | 2' - - 7 4 - - - | 5 - 1' - 3' 2' 1' - | 6 - 1' - 3' - - - | 4' - 1' - 6 - 4 - | 5 - 7 - 2' - - -
      | 3' - 1' - 6 - 1' - | 4' - 2' - 7 - 2' - | 5' - 3' - 1' - 3' - | 5 - - - 1' - - - | 6 - 4 6 1' - 4' - | 3' - 1' - 5 - 3 - | 2 - 5 - 7 - 2' - | 5 - - - . . . .`,
  },
  // Home: soft, a little sleepy.
  bgm_myhome: {
    root: 'Eb4', scale: 'major', tempo: 84, lead: 'pluck', arp: 'wave', drums: 'none',
    chords: '1 6 4 5 1 6 2 5  4 5 3 6 2 5 1 1',
    melody: `3' - 1' - 5 - 1' - | 3' - - 1' 6 - - - | 4' - 3' - 1' - 6 - | 7 - - - 5 - - - | 5 - 1' - 3' - 5' - | 3' - 1' - 6 - - - | 4 - 6 - 2' - 4' - | 2' - - - 7 - - -
      | 6 - 1' - 4' - 1' - | 7 - 2' - 5' - 2' - | 3' - 7 - 5 - 7 - | 1' - - 6 3 - - - | 2' - 6 - 4 - 6 - | 5 - 7 - 2' - 7 - | 1' - 5 - 3 - 5 - | 1' - - - . . . .`,
  },
  // The harbour town: gulls and slow waves.
  bgm_city_lanshi: {
    root: 'D4', scale: 'major', tempo: 100, lead: 'flute', arp: 'wave', drums: 'light',
    chords: '1 4 1 5 6 4 1 5  4 1 4 5 6 4 5 1',
    melody: `3' - - 2' 1' - 5 - | 6 - - 1' 4' - - - | 3' - - 1' 5 - 3 - | 2 - 5 - 7 - - - | 1' - - 7 6 - 3 - | 4 - 6 - 1' - 6 - | 5 - - 3 1' - - - | 7 - - - 2' - 5 -
      | 6 - 1' - 4' - 3' - | 3' - - 1' 5 - - - | 4' - - 3' 1' - 6 - | 5 - 7 - 2' - - - | 3' - 1' - 6 - 1' - | 4' - 1' - 6 - 4 - | 5 - - 7 2' - 7 - | 1' - - - - - . .`,
  },
};
