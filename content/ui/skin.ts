/** The look of the whole game: every colour, font size and surface has its name here. */
export const palette = {
  ink: '#4b3a33',
  soft: '#6f5b4d',
  faint: '#7f6e5f',
  white: '#ffffff',
  cream: '#fff8ea',
  paper: '#fbeed7',
  sand: '#eedcbc',
  line: '#dcc49c',
  night: '#2f3b4c',
  teal: '#3f7480',
  tealDark: '#2d5964',
  gold: '#f6b73c',
  goldDark: '#d08a22',
  blue: '#5aa5d6',
  blueDark: '#3a7dac',
  red: '#e8735a',
  redDark: '#b94e3b',
  green: '#72bd6a',
  greenDark: '#4c9148',
  purple: '#a67ddb',
  purpleDark: '#7a53ad',
  orange: '#f0914a',
  gray: '#b4ada4',
  grayDark: '#8b847b',
  good: '#37773a',
  bad: '#ac3223',
  link: '#25699c',
  /** `onGold`: text on gold. `worth`, `bright`: important numbers on light and on dark ground. `veil`: the dark layer behind a window. */
  onGold: '#6b430f',
  worth: '#8a4a06',
  bright: '#ffe08a',
  veil: '#1c1512',
};

/** Font sizes on the designed screen, which is 640 pixels wide. No text is smaller than `note`. */
export const type = { title: 36, head: 30, number: 26, body: 24, note: 20 };
/** Distances: to the edge of a window, between groups, and inside a group. */
export const space = { edge: 24, group: 16, inside: 8 };

/** Colours of the rarities 1 to 6. The fifth is multicoloured. */
export const rarity = [
  { light: '#e6e1d9', face: '#c9c2b7', edge: '#9d958a' },
  { light: '#c3e2f7', face: '#85bfe6', edge: '#4a8cbe' },
  { light: '#e3d2f9', face: '#bd99ea', edge: '#865cc1' },
  { light: '#fde0b4', face: '#f7b668', edge: '#d98530' },
  { light: '#ffd0dd', face: '#9fdccf', edge: '#d7689b' },
  { light: '#fbc7ba', face: '#ee8a75', edge: '#bf4a3b' },
];

/** How the picture of a panel or button is painted. Sizes are in pixels of the designed screen and are rounded to texels of three pixels. */
export interface Surface {
  fill: string;
  /** Colour of the outline: a dark tone of the surface. */
  edge?: string;
  /** A frame inside the outline: its width, its colour, and the colours of its lit and shaded edges. */
  rim?: [width: number, color: string, light?: string, shade?: string];
  /** Height and colour of the lower edge that makes a button look raised. Only things that can be tapped have one. */
  foot?: [number, string];
  /** Colours of the face's top line (`shine`) and bottom line (`low`). */
  shine?: string;
  low?: string;
  radius: number;
  shadow?: boolean;
  alpha?: number;
  /** Makes the surface a ribbon whose ends fold back behind the window: colour of the folded ends, and of the seam. */
  ribbon?: [back: string, seam: string];
  /** Paints only a border of this width. */
  hollow?: number;
  /** Makes a picture of fixed size instead of a nine-slice. */
  size?: [number, number];
  /** Free space below a pressed button. The game moves the button down by this height, so that its lower edge stays in place. */
  lift?: number;
}

const gold: Surface = { fill: '#fbc54f', low: '#f0ae35', edge: '#7a4a12', foot: [6, '#c97f1d'], shine: '#ffeaa6', radius: 12 };
const blue: Surface = { fill: '#4c97cb', low: '#3f86b9', edge: '#1f4d73', foot: [6, '#2f6a98'], shine: '#a3d4f0', radius: 12 };
const red: Surface = { fill: '#dc6048', low: '#cb5039', edge: '#74261a', foot: [6, '#a03a29'], shine: '#f9b3a3', radius: 12 };
const plain: Surface = { fill: '#fff6e2', low: '#f4e3c3', edge: '#9c8160', foot: [6, '#d3b88c'], shine: '#ffffff', radius: 12 };
const gray: Surface = { fill: '#989187', edge: '#5e5850', foot: [6, '#767067'], shine: '#b9b2a8', radius: 12 };
const teal: Surface = { fill: '#44808d', low: '#3a717d', edge: '#24474f', foot: [6, '#2d5964'], shine: '#83bcc6', radius: 12 };
const green: Surface = { fill: '#62ad5a', edge: '#2c5f2a', foot: [3, '#3f7f3b'], shine: '#b3e2a9', radius: 9 };

/** Surfaces by the name of their picture, as in `<img src="panel_card"/>`. All without a `size` are nine-slices. */
export const surfaces: Record<string, Surface> = {
  panel_window: { fill: '#f3e2c2', edge: '#4d3526', rim: [9, '#b98a58', '#dcb27c', '#8d6139'], radius: 15, shadow: true },
  panel_title: { ...teal, foot: undefined, radius: 6 },
  panel_ribbon: { ...teal, foot: undefined, ribbon: ['#1b3a41', '#6fabb5'], radius: 3 },
  panel_card: { fill: '#fffaf0', edge: '#d9bd8f', radius: 9 },
  panel_facts: { fill: '#faefd8', radius: 9 },
  // One row of `panel_facts`. Rows join without a gap.
  panel_fact: { fill: '#faefd8', low: '#e3cda4', radius: 0 },
  panel_inset: { fill: '#e6cfa5', edge: '#cfb182', radius: 9 },
  panel_dark: { fill: '#33435a', low: '#2a3749', edge: '#182231', shine: '#5f7694', radius: 9, alpha: 0.94 },
  panel_tip: { fill: '#3a3230', edge: '#1f1917', radius: 9, alpha: 0.94 },
  // For text in bright colours, which needs a dark ground.
  panel_name: { fill: '#141d2b', edge: '#0b111b', shine: '#33435a', radius: 9 },
  panel_bubble: { fill: palette.white, edge: '#9c8160', radius: 15 },
  panel_line: { fill: '#fffaf0', edge: '#cfb182', radius: 9 },
  panel_chip: { fill: '#33435a', edge: '#182231', radius: 9, alpha: 0.9 },
  // The three camps of the gyms.
  panel_camp1: { fill: '#2f74ae', edge: '#16364f', radius: 9, alpha: 0.95 },
  panel_camp2: { fill: '#b4412f', edge: '#521a11', radius: 9, alpha: 0.95 },
  panel_camp3: { fill: '#96650a', edge: '#4a3103', rim: [3, '#e0a52e'], radius: 9, alpha: 0.95 },
  panel_chosen: { fill: '#fff0c2', edge: '#b9741a', rim: [3, palette.gold], radius: 9 },
  // For rewards that can be claimed. The panel is quiet, so that its button stands out.
  panel_ready: { fill: '#fff0c2', edge: '#d9b35f', radius: 9 },
  panel_input: { fill: palette.white, edge: '#8d7355', shine: '#e9dcc6', radius: 9 },
  btn_gold: gold, btn_blue: blue, btn_red: red, btn_plain: plain, btn_gray: gray,
  tab_off: { fill: '#dcc297', edge: '#a48a6b', foot: [3, '#c2a473'], radius: 9 },
  tab_on: { ...teal, foot: undefined, radius: 9 },
  bar_back: { fill: '#5a463c', edge: '#3a2b24', radius: 6 },
  fill_green: { fill: '#6bb562', shine: '#a5dd9b', radius: 3 },
  fill_gold: { fill: palette.gold, shine: palette.bright, radius: 3 },
  fill_red: { fill: palette.red, shine: '#f9b3a3', radius: 3 },
  fill_blue: { fill: palette.blue, shine: '#a3d4f0', radius: 3 },
  badge_red: { fill: '#d9432e', edge: palette.white, radius: 15 },
  badge_gold: { fill: palette.gold, edge: '#8d5410', radius: 9 },
  badge_teal: { fill: palette.teal, edge: '#24474f', radius: 9 },
  panel_brivo: { fill: '#e8735a', foot: [9, '#a9452f'], shine: '#ffb7a4', radius: 42 },
  panel_round: { ...plain, radius: 36, size: [72, 72] },
  panel_header: { ...teal, edge: undefined, radius: 0 },
  btn_round_red: { ...red, size: [54, 54] },
  btn_round_teal: { ...teal, size: [54, 54] },
  btn_plus: { ...green, size: [36, 39] },
  frame_select: { fill: palette.gold, radius: 15, hollow: 6 },
  frame_get: { fill: palette.green, radius: 15, hollow: 6 },
  btn_knob: { ...plain, foot: [3, '#d3b88c'], radius: 12, size: [45, 48] },
  btn_track: { fill: '#62ad5a', edge: '#2c5f2a', radius: 12 },
  track_off: { fill: '#c2a880', edge: '#8d7355', radius: 12 },
  divider: { fill: '#d3b88c', radius: 0 },
  plain: { fill: palette.white, radius: 9 },
  tile_0: { fill: palette.sand, edge: '#b79e77', radius: 9 },
  ...Object.fromEntries(rarity.map((r, i) => [`tile_${i + 1}`, { fill: r.light, low: r.face, edge: r.edge, radius: 9 }])),
};

// A pressed button's lower edge (`foot`) is 3 pixels shorter, and 3 pixels below it stay free (`lift`).
for (const [name, surface] of Object.entries(surfaces)) {
  const [height, tone] = surface.foot ?? [0, ''];
  if (/^(btn|panel_round|tab_off)/.test(name) && height > 3) surfaces[`${name}_down`] = { ...surface, foot: [height - 3, tone], lift: 3 };
}

/** Colour of the text on each kind of button. */
export const buttonTextColors: Record<string, string> = { gold: palette.onGold, blue: palette.white, red: palette.white, plain: palette.ink, gray: palette.white };

/** Sounds of buttons by their kind or purpose. All others make a soft click. */
export const buttonSounds = { gold: 'ui_confirm', radio: 'ui_tab', check: 'ui_on', off: 'ui_off', close: 'efx_close' };

export function color(name: string): string {
  return (palette as Record<string, string>)[name] ?? name;
}
