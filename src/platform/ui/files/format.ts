/**
 * The package file: what the content build writes as `<file>.txt` (JSON) beside `<file>_atlasN.png`, and the UI
 * runtime reads. Every optional field has the default that its comment names; the build leaves defaults out.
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
  /** File name of the package that this is a part of: it stands for the whole until that has come. */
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
  /** Texture pixels per logical pixel; 1. */
  scale?: number;
  /** Fixed borders of a nine-slice in logical pixels: left, top, right, bottom. */
  nine?: [number, number, number, number];
  /** Sampled smoothly in place of nearest-texel (vector drawings, photos); false. */
  smooth?: boolean;
}

export interface ClipData {
  /** Picture names, one a frame. */
  frames: string[];
  /** Milliseconds a frame. */
  interval: number;
}

export interface BitmapFontData {
  /** Character to picture name. */
  chars: Record<string, string>;
  size: number;
}

export type ComponentKind = 'component' | 'button' | 'label' | 'progress' | 'slider' | 'combo';

export interface ComponentData {
  size: [w: number, h: number];
  /** What the runtime makes of it when no class is bound to its address; component. */
  kind?: ComponentKind;
  pivot?: [number, number];
  /** What stands outside the rectangle: shown, cut off, or reached by scrolling; visible. */
  overflow?: 'visible' | 'hidden' | 'scrollX' | 'scrollY' | 'scroll';
  /** Name of the child whose shape masks the others; `hole` shows what lies outside it. */
  mask?: string;
  hole?: boolean;
  /** Takes taps on its empty area too; true for buttons, false otherwise. */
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
  /** Page names in order; unnamed pages carry their index as text. */
  pages: string[];
  /** Page at creation; 0. */
  selected?: number;
}

/** Buttons show their state through the controller named `button` (pages up, down, over, selectedOver, disabled, selectedDisabled), each page optional. */
interface ButtonData {
  mode?: 'plain' | 'check' | 'radio';
  /** Sound path; absent: the runtime's default click; empty: silent. */
  sound?: string;
  /** Of a check button that is switched off. */
  soundOff?: string;
  /** Shrinks a little about its middle while pressed; 0.95 for plain buttons, 1 otherwise. */
  pressScale?: number;
  /** Title of the selected state. */
  selectedTitle?: string;
  selectedIcon?: string;
}

/** Bars stretch or cut the child named `bar` (`bar_v` upright) and write the child `title`. */
export interface ProgressData {
  min?: number;
  max?: number;
  value?: number;
  /** What the title shows; percent. */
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

/** One child. Properties that belong to one type only are grouped below it. */
export interface NodeData {
  type: NodeType;
  name: string;
  /** Left top corner, or the pivot point when `anchor` is set. */
  xy: [number, number];
  size: [number, number];
  pivot?: [number, number];
  /** `xy` names the pivot point; false. */
  anchor?: boolean;
  scale?: [number, number];
  /** Degrees, clockwise. */
  rotation?: number;
  alpha?: number;
  visible?: boolean;
  touchable?: boolean;
  gray?: boolean;
  tooltips?: string;
  /** Any text for the program (`customData`). */
  data?: string;
  /** Name of the group it belongs to. */
  group?: string;
  pins?: PinData[];
  gears?: GearData[];

  /** component: address. image, clip: address of the picture or clip. loader: address, file path or absent. */
  src?: string;
  /** component: title, icon, selected, and pages chosen at creation by controller name. */
  title?: string;
  icon?: string;
  selected?: boolean;
  pages?: Record<string, string>;
  /** component (button): a tap selects this page of the parent's controller, and the page shows it selected. */
  selects?: { controller: string; page: string };
  /** component (progress, slider). */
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
  /** Font family or `ui://` bitmap font; the default font. */
  font?: string;
  bold?: boolean;
  italic?: boolean;
  underline?: boolean;
  /** `#rrggbb` and width in pixels. */
  stroke?: [string, number];
  shadow?: [color: string, dx: number, dy: number];
  align?: 'left' | 'center' | 'right';
  valign?: 'top' | 'middle' | 'bottom';
  /** both: the box follows the text; height: wraps at the width and grows; shrink: smaller letters until it fits; cut: an ellipsis; none: stays. Default both. */
  fit?: 'both' | 'height' | 'shrink' | 'cut' | 'none';
  /** Line distance added, in pixels. */
  leading?: number;
  letterSpacing?: number;
  oneLine?: boolean;
  /** input */
  prompt?: string;
  maxLength?: number;
  password?: boolean;
  /** Characters allowed, as a character class (`0-9`). */
  restrict?: string;
  /** One for chats corrects what is written, others leave it as it is. */
  keyboard?: 'text' | 'number' | 'tel' | 'chat';
}

export interface ImageData {
  color?: string;
  flip?: 'x' | 'y' | 'xy';
  /** Shows a part of the picture, `amount` 0 to 1. */
  fill?: { method: 'x' | 'y' | 'radial'; amount: number; reverse?: boolean };
}

export interface LoaderData {
  /** How the picture meets the box; `fit` keeps its shape. */
  fill?: 'none' | 'fit' | 'cover' | 'stretch' | 'fitWidth' | 'fitHeight';
  align?: 'left' | 'center' | 'right';
  valign?: 'top' | 'middle' | 'bottom';
  /** Box follows the picture; false. */
  auto?: boolean;
  color?: string;
  /** Nearest-texel sampling for a file picture; true. */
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
  /** Default row component. */
  item: string;
  layout: 'column' | 'row' | 'flowX' | 'flowY' | 'pages';
  gapX?: number;
  gapY?: number;
  /** Cells a line of `flowX` (columns) or `flowY` (rows); as many as fit. */
  line?: number;
  select?: 'single' | 'multi' | 'multiTap' | 'none';
  align?: 'left' | 'center' | 'right';
  valign?: 'top' | 'middle' | 'bottom';
  /** Rows are stretched to the list's width (column) or height (row); false. */
  stretch?: boolean;
  /** Scrolls when the rows don't fit; true. */
  scroll?: boolean;
  /** Space inside the edges: left, top, right, bottom. */
  margin?: [number, number, number, number];
  /** Parent controller whose page is the selected index. */
  controller?: string;
  /** Child of the same component that is seen while the list has no rows. */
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

/** A group keeps its members in a line, and closes the gap of a hidden one. */
export interface LayoutData {
  kind: 'none' | 'row' | 'column';
  gap?: number;
  align?: 'start' | 'center' | 'end';
  /** Hidden members keep their place; false. */
  keepHidden?: boolean;
}

/**
 * An edge that follows an edge of the parent (`to` absent) or of a sibling when that changes its size or place.
 * left/right/top/bottom move the whole object with that edge; width/height add the change to the size; center and
 * middle keep the distance from the middle; after and below keep the distance to a sibling's far edge.
 */
export interface PinData {
  to?: string;
  side: 'left' | 'right' | 'top' | 'bottom' | 'center' | 'middle' | 'width' | 'height' | 'after' | 'below' | 'rest';
}

/** What the pages of a controller do to a child. */
export interface GearData {
  controller: string;
  /** Pages on which the child shows. Several gears of this kind must all agree. */
  show?: string[];
  /** Property by page; a page without a value takes the child's own. */
  set?: { [property in GearProperty]?: Record<string, number | string | boolean> };
  /** Seconds in which numbers move to their new value; 0. */
  tween?: number;
}

export type GearProperty =
  | 'x' | 'y' | 'width' | 'height' | 'scaleX' | 'scaleY' | 'alpha' | 'rotation'
  | 'color' | 'text' | 'icon' | 'src' | 'gray' | 'touchable' | 'fontSize' | 'frame';

/** Key frames by child; an empty child name is the component itself. Times in seconds. */
export interface TransitionData {
  steps: TransitionStep[];
  /** Plays by itself when the component comes on the stage. */
  auto?: boolean;
  /** Times it plays; -1 without end; 1. */
  times?: number;
}

export interface TransitionStep {
  target: string;
  at: number;
  /** Seconds of the change; 0 sets at once. */
  for?: number;
  ease?: string;
  /** `page` is written as `controller=page`; `play` names a transition of the target, `sound` a path, `shake` an amplitude. */
  set: { [property in GearProperty | 'visible' | 'page' | 'play' | 'sound' | 'shake']?: number | string | boolean };
  /** Start values where they are not what the target has then. x and y count from the designed place when `relative`. */
  from?: { [property in GearProperty]?: number | string };
  relative?: boolean;
  repeat?: number;
  yoyo?: boolean;
}
