/** The look of the whole game: every colour, letter size and surface has its name here. */
export const palette = {
  ink: '#4b3a33',
  soft: '#6f5b4d',
  faint: '#857465',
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
  /** Pressed: the upper edge goes down by so much. */
  sunk?: number;
}

/** Nine-slices. `panel_<name>` and `btn_<name>` are reached as pictures by these names. */
export const surfaces: Record<string, Surface> = {
  panel_window: { fill: '#f3e2c2', edge: '#6b4f3a', radius: 21, shadow: true },
  panel_title: { fill: '#4f8b97', to: palette.teal, edge: '#24474f', foot: [6, palette.tealDark], radius: 15, shine: '#8cc3cb' },
  panel_card: { fill: '#fffaf0', edge: '#dfc69c', radius: 12 },
  panel_inset: { fill: '#e6cfa5', edge: '#cfb182', radius: 12 },
  panel_dark: { fill: palette.night, radius: 16, alpha: 0.82 },
  panel_tip: { fill: '#3a3230', radius: 14, alpha: 0.9 },
  panel_bubble: { fill: palette.white, edge: palette.line, radius: 18, foot: [3, palette.line] },
  panel_line: { fill: '#fffaf0', edge: '#cfb182', radius: 12 },
  panel_chip: { fill: palette.night, radius: 18, alpha: 0.7 },
  panel_chosen: { fill: '#fff3cf', edge: palette.gold, radius: 16, foot: [4, palette.gold] },
  panel_input: { fill: palette.white, edge: '#a48a6b', radius: 12 },
  btn_gold: { fill: '#ffd36b', to: palette.gold, edge: '#7a4a12', foot: [6, palette.goldDark], shine: '#fff0bf', radius: 15 },
  btn_blue: { fill: '#66b0e0', to: '#4c97cb', edge: '#1f4d73', foot: [6, '#2f6a98'], shine: '#b5def5', radius: 15 },
  btn_red: { fill: '#ef8069', to: '#dc6048', edge: '#74261a', foot: [6, '#a03a29'], shine: '#fbc0b1', radius: 15 },
  btn_plain: { fill: palette.white, to: palette.cream, edge: '#9c8160', foot: [6, '#d3b88c'], shine: palette.white, radius: 15 },
  btn_gray: { fill: '#a9a299', to: '#989187', edge: '#5e5850', foot: [6, '#767067'], shine: '#c4beb5', radius: 15 },
  tab_off: { fill: '#dcc297', edge: '#a48a6b', radius: 12 },
  tab_on: { fill: '#5596a3', to: palette.teal, edge: '#24474f', foot: [3, palette.tealDark], shine: '#8cc3cb', radius: 12 },
  bar_back: { fill: '#5a463c', edge: palette.ink, radius: 9 },
  fill_green: { fill: '#8fd384', to: palette.green, radius: 7 },
  fill_gold: { fill: '#ffd879', to: palette.gold, radius: 7 },
  fill_red: { fill: '#f59a84', to: palette.red, radius: 7 },
  fill_blue: { fill: '#8cc8ec', to: palette.blue, radius: 7 },
  badge_red: { fill: '#f0644e', edge: palette.white, radius: 15 },
  badge_gold: { fill: '#ffd879', to: palette.gold, radius: 12 },
  badge_teal: { fill: palette.teal, radius: 12 },
  panel_brivo: { fill: '#f4866d', to: '#e0694f', foot: [10, '#a9452f'], shine: '#ffb7a4', radius: 44 },
  panel_round: { fill: palette.cream, to: palette.paper, edge: '#9c8160', foot: [3, palette.line], shine: palette.white, radius: 33, size: [72, 72] },
  panel_header: { fill: '#4f8b97', to: palette.teal, foot: [6, palette.tealDark], shine: '#79b0ba', radius: 0 },
  btn_round_red: { fill: '#f18a72', to: palette.red, edge: '#74261a', foot: [3, palette.redDark], shine: '#f9b7a6', radius: 15, size: [54, 54] },
  btn_round_teal: { fill: '#68a5b1', to: '#4f8b97', edge: '#24474f', foot: [3, palette.tealDark], shine: '#8dc0ca', radius: 15, size: [54, 54] },
  btn_plus: { fill: '#8fd384', to: palette.green, edge: '#2c5f2a', foot: [3, palette.greenDark], shine: '#b8e6ae', radius: 9, size: [36, 39] },
  frame_select: { fill: palette.gold, radius: 20, hollow: 6 },
  frame_get: { fill: palette.green, radius: 20, hollow: 6 },
  btn_knob: { fill: palette.white, to: palette.cream, foot: [4, palette.line], radius: 22, size: [44, 44] },
  btn_track: { fill: '#8fd384', to: palette.green, foot: [4, palette.greenDark], radius: 16 },
  divider: { fill: palette.line, radius: 2 },
  plain: { fill: palette.white, radius: 10 },
  tile_0: { fill: palette.sand, edge: palette.line, radius: 16 },
  ...Object.fromEntries(rarity.map((r, i) => [`tile_${i + 1}`, { fill: r.light, to: r.face, edge: r.edge, radius: 12 }])),
};

for (const look of ['gold', 'blue', 'red', 'plain']) {
  const { to = '', ...up } = surfaces[`btn_${look}`]!;
  surfaces[`btn_${look}_down`] = { ...up, fill: to, to, foot: [3, up.foot![1]], shine: undefined, sunk: 3 };
}

/** Letters on each button colour. */
export const onButton: Record<string, string> = { gold: '#6b430f', blue: palette.white, red: palette.white, plain: palette.ink, gray: palette.white };

export function color(name: string): string {
  return (palette as Record<string, string>)[name] ?? name;
}
