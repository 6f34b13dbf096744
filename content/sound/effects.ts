import type { Effect } from '../../tools/content/sound/effect.ts';

/**
 * Short sounds by file name. `notes` are played one after the other, `/` joins notes of a chord, `>` slides to another pitch.
 * `step`: milliseconds from one note to the next.
 */
export const effects: Record<string, Effect> = {
  // Windows
  click_default: { notes: 'E5>B5', step: 45, timbre: 'flute', volume: 0.5 },
  ui_confirm: { notes: 'G5 D6', step: 50, timbre: 'pluck', ring: 0.12, volume: 0.55 },
  ui_tab: { notes: 'A5', step: 35, timbre: 'pluck', volume: 0.45 },
  ui_on: { notes: 'B5 E6', step: 40, timbre: 'pulse', volume: 0.3 },
  ui_off: { notes: 'E6 B5', step: 40, timbre: 'pulse', volume: 0.25 },
  ui_refused: { notes: 'D4 C4', step: 70, timbre: 'bass', noise: [0.05, 0.4, 0.2], volume: 0.6 },
  ui_arrive: { notes: 'D5>A5', step: 90, timbre: 'flute', noise: [0.08, 0.15, 0.6], volume: 0.35 },
  ...Object.fromEntries(['C5', 'D5', 'E5', 'G5', 'A5', 'C6', 'D6', 'E6'].map((note, i) => [`ui_pop${i + 1}`, { notes: note, step: 40, timbre: 'pluck' as const, ring: 0.1, volume: 0.5 }])),
  select_item: { notes: 'A5 E6', step: 45, timbre: 'pluck', volume: 0.5 },
  efx_close: { notes: 'B5>E5', step: 70, timbre: 'flute', volume: 0.5 },
  efx_close2: { notes: 'G5 D5', step: 55, timbre: 'pluck', volume: 0.5 },
  open_atlas: { notes: 'C5 G5 E6', step: 60, timbre: 'bell', noise: [0.15, 0.5, 0.9], volume: 0.7 },
  ComputerOn: { notes: 'C5 E5 G5 C6', step: 70, timbre: 'pulse', volume: 0.5 },
  ComputerOff: { notes: 'C6 G5 E5 C5', step: 70, timbre: 'pulse', volume: 0.5 },
  efx_gantanhao: { notes: 'B5 . F#6', step: 50, timbre: 'pulse', volume: 0.5 },
  // Things gained
  efx_gold: { notes: 'B5 E6', step: 70, timbre: 'bell', ring: 0.35, volume: 0.6 },
  efx_gem: { notes: 'E6 G#6 B6', step: 55, timbre: 'bell', ring: 0.45, volume: 0.6 },
  efx_exp: { notes: 'G5>G6', step: 220, timbre: 'flute', volume: 0.5 },
  exp_full: { notes: 'G5 C6 E6', step: 60, timbre: 'bell', ring: 0.3, volume: 0.6 },
  finish_task_and_get_item: { notes: 'G5 C6 E6 G6/C6', step: 85, timbre: 'bell', ring: 0.6, volume: 0.8 },
  equip_up: { notes: 'E5 A5 C#6/E6', step: 75, timbre: 'brass', noise: [0.06, 1, 0.6], ring: 0.3, volume: 0.7 },
  kivaron_lvlup: { notes: 'C5 E5 G5 C6 E6/G6', step: 75, timbre: 'pulse', ring: 0.4, volume: 0.7 },
  player_lvlup: { notes: 'C5 . C5 F5 A5 C6/F6/A5', step: 95, timbre: 'brass', ring: 0.6, volume: 0.8 },
  pet_starUp: { notes: 'E5 G#5 B5 E6 G#6 B6/E6', step: 65, timbre: 'bell', ring: 0.6, volume: 0.8 },
  pet_evolution: { notes: 'C5 D5 E5 F#5 G#5 A#5 C6 E6/G6/C7', step: 110, timbre: 'flute', ring: 0.9, noise: [0.9, 0.2, 1], volume: 0.8 },
  // Catching
  kivaron_selected: { notes: 'D5 A5', step: 70, timbre: 'pluck', ring: 0.15, volume: 0.6 },
  ball_efx: { notes: 'D5>A6', step: 190, timbre: 'flute', noise: [0.25, 0.8, 0.3], volume: 0.6 },
  ball_hit: { notes: 'D6>D5 A4', step: 60, timbre: 'pluck', noise: [0.08, 0.9, 0.5], volume: 0.75 },
  ball_land: { notes: 'D4>A3 . A3>D3', step: 70, timbre: 'pluck', noise: [0.07, 0.35, 0.15], volume: 0.55 },
  bgm_ball_get_kivaron: { notes: 'A6>D5 D5>A5 A5>D5 D5>A5', step: 130, timbre: 'flute', noise: [0.5, 0.3, 0.9], volume: 0.6 },
  catch_popup: { notes: 'G5 G5 G5 C6 . G5 C6/E6/G6', step: 95, timbre: 'brass', ring: 0.7, volume: 0.8 },
  // Battle
  Hit: { notes: 'A4>D3', step: 90, timbre: 'brass', noise: [0.13, 0.75, 0.3], volume: 0.8 },
  HitPoor: { notes: 'E4>C4', step: 70, timbre: 'flute', noise: [0.08, 0.4, 0.2], volume: 0.6 },
  HitSuper: { notes: 'E5>A3 A4>D2', step: 90, timbre: 'brass', noise: [0.34, 0.95, 0.2], volume: 0.95 },
  HealBattle: { notes: 'E5 G5 B5 E6', step: 80, timbre: 'flute', ring: 0.4, volume: 0.6 },
  buff_up: { notes: 'C5>E5 E5>G5 G5>C6', step: 90, timbre: 'pulse', volume: 0.6 },
  buff_down: { notes: 'C6>G5 G5>E5 E5>C5', step: 90, timbre: 'pulse', volume: 0.6 },
  Faint: { notes: 'A5>E5 E5>A4 A4>A3', step: 130, timbre: 'pulse', volume: 0.7 },
  kivaron_popup: { notes: 'D5>D6 A6', step: 90, timbre: 'pluck', noise: [0.2, 0.9, 0.5], volume: 0.7 },
  Sale: { notes: 'A3>A5 E5/A5/C6', step: 260, timbre: 'brass', noise: [0.5, 0.2, 1], ring: 0.4, volume: 0.9 },
  win: { notes: 'G5 G5 G5 C6 . A#5 . C6/E6/G6', step: 110, timbre: 'brass', ring: 0.9, volume: 0.85 },
  win_trainer: { notes: 'C5 E5 G5 C6 G5 C6 E6/G6/C6', step: 110, timbre: 'brass', ring: 0.9, volume: 0.85 },
  win_wild: { notes: 'F5 A5 C6 F6 . C6 F6/A6', step: 100, timbre: 'pulse', ring: 0.7, volume: 0.8 },
};

/** What a skill of each elemental type sounds like, in the order of the types' ids. */
export const skillSounds: Effect[] = [
  { notes: 'D5>A4', step: 110, timbre: 'flute', noise: [0.12, 0.6, 0.4], volume: 0.7 },
  { notes: 'A3>E4', step: 380, timbre: 'brass', noise: [0.6, 0.35, 0.75], volume: 0.8 },
  { notes: 'G4>D5 D5>A5 A5>D5', step: 110, timbre: 'flute', noise: [0.5, 0.5, 0.2], volume: 0.7 },
  { notes: 'E5 G5 B5 D6', step: 70, timbre: 'pluck', noise: [0.35, 0.7, 0.9], volume: 0.7 },
  { notes: 'A6>A3 E6>E3 A5>A3', step: 70, timbre: 'pulse', noise: [0.4, 1, 0.4], volume: 0.8 },
  { notes: 'B6 G6 E6 B5', step: 75, timbre: 'bell', ring: 0.4, noise: [0.3, 1, 0.8], volume: 0.7 },
  { notes: 'A3>D3', step: 350, timbre: 'bass', noise: [0.6, 0.15, 0.3], volume: 0.9 },
  { notes: 'D4>A3 D4>A2', step: 140, timbre: 'bass', noise: [0.45, 0.5, 0.15], volume: 0.9 },
  { notes: 'A4>E5 E5>A4', step: 230, timbre: 'flute', noise: [0.6, 0.5, 0.9], volume: 0.6 },
  { notes: 'E5>F5 F5>E5 E5>F5 F5>E5 E5>F5', step: 60, timbre: 'pulse', volume: 0.5 },
  { notes: 'C4>G4 D4>A4 E4>B4', step: 110, timbre: 'flute', noise: [0.4, 0.3, 0.5], volume: 0.7 },
  { notes: 'E6/A#6/B5', step: 90, timbre: 'bell', ring: 0.5, noise: [0.08, 1, 0.9], volume: 0.8 },
  { notes: 'C6/E6 G6 C7', step: 90, timbre: 'bell', ring: 0.5, volume: 0.7 },
  { notes: 'A4>D#4 D#4>A3', step: 220, timbre: 'brass', noise: [0.5, 0.2, 0.1], volume: 0.7 },
  { notes: 'E5>D#5 G5>F#5 A#5>A5', step: 150, timbre: 'flute', ring: 0.4, volume: 0.6 },
  { notes: 'D3>A3 A3>D4 D4>D3', step: 170, timbre: 'brass', noise: [0.5, 0.3, 0.6], volume: 0.9 },
  { notes: 'C5 G5 C6 G5 C6', step: 75, timbre: 'pulse', ring: 0.3, volume: 0.6 },
  { notes: 'A4>A3 . D5>D3', step: 70, timbre: 'bass', noise: [0.2, 0.8, 0.3], volume: 0.9 },
];
