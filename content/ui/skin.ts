/** The look of the whole game: every colour, letter size and surface has its name here. */
export const palette = {
  ink: '#4b3a33',
  soft: '#8d7868',
  faint: '#b9a58f',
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
  good: '#4c9148',
  bad: '#cf4b3a',
  link: '#2f7fb8',
};

/** Letter sizes at 640 pixels width. */
export const type = { title: 34, head: 28, number: 26, body: 24, note: 20, tiny: 18 };

/** Rarities 1 to 6: face and edge. The fifth is multicoloured. */
export const rarity = [
  { light: '#e6e1d9', face: '#c9c2b7', edge: '#9d958a' },
  { light: '#c3e2f7', face: '#85bfe6', edge: '#4a8cbe' },
  { light: '#e3d2f9', face: '#bd99ea', edge: '#865cc1' },
  { light: '#fde0b4', face: '#f7b668', edge: '#d98530' },
  { light: '#ffd0dd', face: '#9fdccf', edge: '#d7689b' },
  { light: '#fbc7ba', face: '#ee8a75', edge: '#bf4a3b' },
];

export interface Surface {
  fill: string;
  /** Second colour of a soft run from top to bottom. */
  to?: string;
  edge?: string;
  /** Height of the darker foot that gives depth, and its colour. */
  foot?: [number, string];
  /** Light line along the upper edge. */
  shine?: string;
  radius: number;
  shadow?: boolean;
  alpha?: number;
  /** Only the edge, this wide. */
  hollow?: number;
  /** A picture of this size in place of a nine-slice. */
  size?: [number, number];
}

/** Nine-slices. `panel_<name>` and `btn_<name>` are reached as pictures by these names. */
export const surfaces: Record<string, Surface> = {
  panel_window: { fill: palette.cream, edge: palette.tealDark, radius: 26, shadow: true },
  panel_title: { fill: '#4f8b97', to: palette.teal, radius: 22, shine: '#79b0ba' },
  panel_card: { fill: palette.paper, foot: [4, palette.line], radius: 16 },
  panel_inset: { fill: palette.sand, edge: palette.line, radius: 14 },
  panel_dark: { fill: palette.night, radius: 16, alpha: 0.82 },
  panel_tip: { fill: '#3a3230', radius: 14, alpha: 0.9 },
  panel_bubble: { fill: palette.white, edge: palette.line, radius: 18, foot: [3, palette.line] },
  panel_line: { fill: palette.cream, edge: palette.line, radius: 14 },
  panel_chip: { fill: palette.night, radius: 18, alpha: 0.7 },
  panel_chosen: { fill: '#fff3cf', edge: palette.gold, radius: 16, foot: [4, palette.gold] },
  panel_input: { fill: palette.white, edge: palette.line, radius: 12 },
  btn_gold: { fill: '#ffcf62', to: palette.gold, foot: [7, palette.goldDark], shine: '#ffe6a6', radius: 20 },
  btn_blue: { fill: '#73b8e4', to: palette.blue, foot: [7, palette.blueDark], shine: '#a9d6f1', radius: 20 },
  btn_red: { fill: '#f18a72', to: palette.red, foot: [7, palette.redDark], shine: '#f9b7a6', radius: 20 },
  btn_plain: { fill: palette.cream, to: palette.paper, foot: [7, palette.line], shine: palette.white, radius: 20 },
  btn_gray: { fill: '#c9c3ba', to: palette.gray, foot: [7, palette.grayDark], shine: '#dcd7d0', radius: 20 },
  tab_off: { fill: palette.sand, foot: [4, palette.line], radius: 16 },
  tab_on: { fill: '#5596a3', to: palette.teal, foot: [4, palette.tealDark], shine: '#7fb4be', radius: 16 },
  bar_back: { fill: '#6b574c', radius: 9, alpha: 0.55 },
  fill_green: { fill: '#8fd384', to: palette.green, radius: 7 },
  fill_gold: { fill: '#ffd879', to: palette.gold, radius: 7 },
  fill_red: { fill: '#f59a84', to: palette.red, radius: 7 },
  fill_blue: { fill: '#8cc8ec', to: palette.blue, radius: 7 },
  badge_red: { fill: '#f0644e', edge: palette.white, radius: 15 },
  badge_gold: { fill: '#ffd879', to: palette.gold, radius: 12 },
  badge_teal: { fill: palette.teal, radius: 12 },
  panel_brivo: { fill: '#f4866d', to: '#e0694f', foot: [10, '#a9452f'], shine: '#ffb7a4', radius: 44 },
  panel_round: { fill: palette.cream, to: palette.paper, foot: [5, palette.line], shine: palette.white, radius: 36, size: [72, 72] },
  panel_header: { fill: '#4f8b97', to: palette.teal, foot: [6, palette.tealDark], shine: '#79b0ba', radius: 0 },
  btn_round_red: { fill: '#f18a72', to: palette.red, foot: [5, palette.redDark], shine: '#f9b7a6', radius: 26, size: [52, 56] },
  btn_round_teal: { fill: '#68a5b1', to: '#4f8b97', foot: [5, palette.tealDark], shine: '#8dc0ca', radius: 26, size: [52, 56] },
  btn_plus: { fill: '#8fd384', to: palette.green, foot: [4, palette.greenDark], shine: '#b8e6ae', radius: 17, size: [34, 38] },
  frame_select: { fill: palette.gold, radius: 20, hollow: 6 },
  frame_get: { fill: palette.green, radius: 20, hollow: 6 },
  btn_knob: { fill: palette.white, to: palette.cream, foot: [4, palette.line], radius: 22, size: [44, 44] },
  btn_track: { fill: '#8fd384', to: palette.green, foot: [4, palette.greenDark], radius: 16 },
  divider: { fill: palette.line, radius: 2 },
  plain: { fill: palette.white, radius: 10 },
  tile_0: { fill: palette.sand, edge: palette.line, radius: 16 },
  ...Object.fromEntries(rarity.map((r, i) => [`tile_${i + 1}`, { fill: r.light, to: r.face, edge: r.edge, radius: 16 }])),
};

/** Letters on each button colour. */
export const onButton: Record<string, string> = { gold: '#6b430f', blue: palette.white, red: palette.white, plain: palette.ink, gray: palette.white };

export function color(name: string): string {
  return (palette as Record<string, string>)[name] ?? name;
}
