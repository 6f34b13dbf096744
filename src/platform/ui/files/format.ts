/**
 * The package file: what the content build writes as `<file>.txt` (JSON) beside `<file>_atlasN.png`, and the UI
 * runtime reads. Fields that have their default value are left out of the file.
 *
 * Addresses are `ui://package/item`. Inside a package an address without `ui://` means an item of the same package.
 */
export interface PackageData {
  /** Package name, the first part of its addresses (`通用`). */
  name: string;
  /** File name without ending (`comm`). */
  file: string;
  /** Number of atlas pictures. */
  atlases: number;
  /** For a file with only a part of a package: file name of the whole package. The part is used until the whole package has loaded. */
  partOf?: string;
  /** Packages (file names) whose items this one uses. */
  needs?: string[];
  pictures: Record<string, PictureData>;
  clips?: Record<string, ClipData>;
  fonts?: Record<string, BitmapFontData>;
  components: Record<string, ComponentData>;
}

export interface PictureData {
  /** Atlas number, then the rectangle in the atlas in texture pixels. */
  at: [atlas: number, x: number, y: number, w: number, h: number];
  /** Texture pixels per logical pixel. Default: 1. */
  scale?: number;
  /** Fixed borders of a nine-slice in logical pixels: left, top, right, bottom. */
  nine?: [number, number, number, number];
  /** Smooth instead of nearest-texel sampling, for vector drawings and photos. Default: false. */
  smooth?: boolean;
}

export interface ClipData {
  /** Names of the pictures, one per frame. */
  frames: string[];
  /** Milliseconds per frame. */
  interval: number;
}

export interface BitmapFontData {
  /** Key: character; value: picture name. */
  chars: Record<string, string>;
  size: number;
}

export type ComponentKind = 'component' | 'button' | 'label' | 'progress' | 'slider' | 'combo';

export interface ComponentData {
  size: [w: number, h: number];
  /** What the runtime creates when no class is bound to the component's address. Default: component. */
  kind?: ComponentKind;
  pivot?: [number, number];
  /** Whether children outside the rectangle are shown, cut off, or reached by scrolling. Default: visible. */
  overflow?: 'visible' | 'hidden' | 'scrollX' | 'scrollY' | 'scroll';
  /** Name of the child whose shape masks the others: only what lies inside the shape is visible, or with `hole` only what lies outside. */
  mask?: string;
  hole?: boolean;
  /** Whether the component takes taps on its empty area too. Default: true for buttons and sliders, false otherwise. */
  solid?: boolean;
  controllers?: ControllerData[];
  children: NodeData[];
  transitions?: Record<string, TransitionData>;
  button?: ButtonData;
  progress?: ProgressData;
  combo?: ComboData;
}

export interface ControllerData {
  name: string;
  /** Names of the pages in order. Unnamed pages have their index as name. */
  pages: string[];
  /** Index of the page at creation. Default: 0. */
  selected?: number;
}

/** Buttons show their state through the controller named `button` (pages up, down, over, selectedOver, disabled, selectedDisabled), each page optional. */
interface ButtonData {
  mode?: 'plain' | 'check' | 'radio';
  /** Sound path; absent: the runtime's default click; empty: silent. */
  sound?: string;
  /** Path of the sound for switching a check button off. Default: the same as `sound`. */
  soundOff?: string;
  /** Scale of the button while it is pressed. Default: 0.98. */
  pressScale?: number;
  /** Title of the selected state. */
  selectedTitle?: string;
  selectedIcon?: string;
}

/** Progress bars stretch or cut the child `bar` (vertical ones: `bar_v`) and write the value into the child `title`. */
export interface ProgressData {
  min?: number;
  max?: number;
  value?: number;
  /** What the title shows. Default: percent. */
  title?: 'percent' | 'value/max' | 'value' | 'max' | 'none';
  reverse?: boolean;
}

interface ComboData {
  /** Component of the list that drops down; it holds a list named `list`. */
  dropdown: string;
  items?: string[];
  values?: string[];
  visibleRows?: number;
}

export type NodeType = 'component' | 'image' | 'text' | 'rich' | 'input' | 'loader' | 'graph' | 'list' | 'clip' | 'group';

/** A child of a component. The properties from `src` on apply only to certain types. */
export interface NodeData {
  type: NodeType;
  name: string;
  /** Left top corner, or the pivot point when `anchor` is set. */
  xy: [number, number];
  size: [number, number];
  pivot?: [number, number];
  /** Whether `xy` is the position of the pivot. Default: false. */
  anchor?: boolean;
  scale?: [number, number];
  /** Degrees, clockwise. */
  rotation?: number;
  alpha?: number;
  visible?: boolean;
  touchable?: boolean;
  gray?: boolean;
  tooltips?: string;
  /** Any text for game code, which reads it as `customData`. */
  data?: string;
  /** Name of the group that the child belongs to. */
  group?: string;
  pins?: PinData[];
  gears?: GearData[];

  /** Address of the component, picture or clip that the child shows. For loaders also the path of a picture file. */
  src?: string;
  /** `title`, `icon`, `selected` and `pages`: for components. */
  title?: string;
  icon?: string;
  selected?: boolean;
  /** Pages that are selected when the component is created. Key: name of the controller. */
  pages?: Record<string, string>;
  /** For buttons: a tap selects this page of the parent's controller, and the button is selected while that page is. */
  selects?: { controller: string; page: string };
  /** `value`, `max`: for progress bars and sliders. */
  value?: number;
  max?: number;

  text?: TextData;
  image?: ImageData;
  loader?: LoaderData;
  graph?: GraphData;
  list?: ListData;
  layout?: LayoutData;
  clip?: { playing?: boolean; frame?: number };
}

export interface TextData {
  /** May hold `{name=default}` variables; rich text also markup. */
  value: string;
  size: number;
  color: string;
  /** Font family, or `ui://` address of a bitmap font. Default: `uiConfig.defaultFont`. */
  font?: string;
  bold?: boolean;
  italic?: boolean;
  underline?: boolean;
  /** Outline of the letters: colour (`#rrggbb`) and width in pixels. */
  stroke?: [string, number];
  shadow?: [color: string, dx: number, dy: number];
  align?: 'left' | 'center' | 'right';
  valign?: 'top' | 'middle' | 'bottom';
  /**
   * How text and box are fitted to each other. Default: both.
   * - both: the box takes the size of the text.
   * - height: the text wraps at the width of the box, and the box grows in height.
   * - shrink: the letters get smaller until the text fits.
   * - cut: the text is cut off and ends in an ellipsis.
   * - none: the box keeps its size, even if the text is larger.
   */
  fit?: 'both' | 'height' | 'shrink' | 'cut' | 'none';
  /** Extra distance between lines, in pixels. */
  leading?: number;
  oneLine?: boolean;
  /** `prompt` and all fields below it are for inputs only. `prompt` is shown while the field is empty. */
  prompt?: string;
  maxLength?: number;
  password?: boolean;
  /** Characters allowed, as a character class (`0-9`). */
  restrict?: string;
  /** Kind of keyboard that phones show. Only `chat` allows autocorrect. Default: text. */
  keyboard?: 'text' | 'number' | 'tel' | 'chat';
}

export interface ImageData {
  color?: string;
  flip?: 'x' | 'y' | 'xy';
  /** Shows a part of the picture, `amount` 0 to 1. */
  fill?: { method: 'x' | 'y' | 'radial'; amount: number; reverse?: boolean };
}

export interface LoaderData {
  /** How the picture is scaled: `none` not at all, `fit` until it fits in, `cover` until it fills the box, `stretch` to the box's shape. Default: none. */
  fill?: 'none' | 'fit' | 'cover' | 'stretch' | 'fitWidth' | 'fitHeight';
  align?: 'left' | 'center' | 'right';
  valign?: 'top' | 'middle' | 'bottom';
  /** Whether the box takes the size of the picture. Default: false. */
  auto?: boolean;
  color?: string;
  /** Nearest-texel instead of smooth sampling, for picture files. Default: true. */
  pixelated?: boolean;
}

export interface GraphData {
  shape: 'rect' | 'round' | 'ellipse' | 'polygon' | 'empty';
  color?: string;
  alpha?: number;
  line?: [color: string, width: number];
  radius?: number;
  /** Polygon: x, y, x, y … as fractions of the box. */
  points?: number[];
}

export interface ListData {
  /** Address of the component for rows that don't name one. */
  item: string;
  layout: 'column' | 'row' | 'flowX' | 'flowY' | 'pages';
  gapX?: number;
  gapY?: number;
  /** Cells per line: columns of `flowX`, rows of `flowY`. Default: as many as fit. */
  line?: number;
  /** With `multi` and `multiTap`, which mean the same, a tap selects a row or deselects it. Default: single. */
  select?: 'single' | 'multi' | 'multiTap' | 'none';
  align?: 'left' | 'center' | 'right';
  valign?: 'top' | 'middle' | 'bottom';
  /** Whether rows are stretched to the list's width (column) or height (row). Default: false. */
  stretch?: boolean;
  /** Whether the list scrolls when the rows don't fit. Default: true. */
  scroll?: boolean;
  /** Space inside the edges: left, top, right, bottom. */
  margin?: [number, number, number, number];
  /** Controller of the parent that is bound to the selection: its page index is the index of the selected row. */
  controller?: string;
  /** Name of the sibling that is shown while the list has no rows. */
  empty?: string;
  rows?: ListRowData[];
}

export interface ListRowData {
  name?: string;
  item?: string;
  title?: string;
  icon?: string;
  selected?: boolean;
  pages?: Record<string, string>;
}

/** How a group lines up its members. It closes the gaps of hidden ones. */
export interface LayoutData {
  kind: 'none' | 'row' | 'column';
  gap?: number;
  align?: 'start' | 'center' | 'end';
  /** Whether hidden members still take up space in the row or column. Default: false. */
  keepHidden?: boolean;
}

/**
 * Makes an object follow its parent, or the sibling named `to`, when that one moves or changes its size.
 * - left, right, top, bottom: moves with that edge.
 * - width, height: grows or shrinks by as many pixels.
 * - center, middle: keeps its distance from the middle, horizontally or vertically.
 * - after, below: keeps its distance from the right or lower edge of a sibling.
 * - rest: moves like `below`, and its height shrinks by as much, so that its own lower edge stays in place.
 */
export interface PinData {
  to?: string;
  side: 'left' | 'right' | 'top' | 'bottom' | 'center' | 'middle' | 'width' | 'height' | 'after' | 'below' | 'rest';
}

/** What the pages of a controller do to a child. */
export interface GearData {
  controller: string;
  /** Pages on which the child is visible. If several gears have this field, all of them must allow it. */
  show?: string[];
  /** Values of each property by page. On pages without a value, the child's own value applies. */
  set?: { [property in GearProperty]?: Record<string, number | string | boolean> };
  /** Seconds in which numbers change to their new value. Default: 0. */
  tween?: number;
}

export type GearProperty =
  | 'x' | 'y' | 'width' | 'height' | 'scaleX' | 'scaleY' | 'alpha' | 'rotation'
  | 'color' | 'text' | 'icon' | 'src' | 'gray' | 'touchable' | 'fontSize' | 'frame';

/** An animation of a component and its children. An empty `target` is the component itself. All times are in seconds. */
export interface TransitionData {
  steps: TransitionStep[];
  /** Whether the transition plays by itself when the component comes onto the stage. */
  auto?: boolean;
  /** How often it plays; -1: forever. Default: 1. */
  times?: number;
}

export interface TransitionStep {
  target: string;
  /** Time at which the step begins. */
  at: number;
  /** Duration of the change. Default: 0, which sets the values at once. */
  for?: number;
  ease?: string;
  /** `page` is written as `controller=page`; `play` names a transition of the target, `sound` a path, `shake` an amplitude. */
  set: { [property in GearProperty | 'visible' | 'page' | 'play' | 'sound' | 'shake']?: number | string | boolean };
  /**
   * Start values. A property without one starts at its current value.
   * With `relative`, `x` and `y` in `from` and `set` are added to the position that the target had before the transition.
   */
  from?: { [property in GearProperty]?: number | string };
  relative?: boolean;
  repeat?: number;
  yoyo?: boolean;
}
