import { DOMAdapter } from 'pixi.js';
import { updateTimer } from '../../timer.ts';
import { findFont } from '../files/package.ts';
import type { Run, Style } from './markup.ts';
import { findTextArt } from './text-art.ts';

/** Part of a line: text in one style, or a picture. */
export interface Piece {
  text: string;
  style: Style;
  x: number;
  width: number;
  height: number;
  image?: string;
}
export interface Line {
  pieces: Piece[];
  y: number;
  width: number;
  height: number;
  /** Distance of the baseline from the line's top. */
  baseline: number;
}
export interface Layout {
  lines: Line[];
  width: number;
  height: number;
}
interface LayoutOptions {
  /** Lines are broken at this width; Infinity never breaks. */
  wrap: number;
  leading: number;
}

/** Height of a line (LINE_HEIGHT_FACTOR) and distance of its baseline from the top (BASELINE_FACTOR), in font sizes. Fixed, so that the font file doesn't change layouts. */
const LINE_HEIGHT_FACTOR = 1.32;
const BASELINE_FACTOR = 1.04;

let measuringContext: CanvasRenderingContext2D | null = null;
const widthsByFont = new Map<string, Map<string, number>>();

export function toCssFont(s: Style): string {
  return `${s.italic ? 'italic ' : ''}${s.bold ? 'bold ' : ''}${s.size}px ${s.font}`;
}

/** `onFontLoaded` is called when a font file has loaded, because texts measured and painted before that are wrong. */
export const fontListener = { onFontLoaded: () => {} };
let loadedFontCount = 0, lastFontCheckFrame = -1;

/** Looks for newly loaded fonts. Only once per frame, because the browser goes through the page's styles to answer. */
function checkFonts(): void {
  if (lastFontCheckFrame === updateTimer.frame) return;
  lastFontCheckFrame = updateTimer.frame;
  const now = globalThis.document?.fonts?.size ?? 0;
  if (now === loadedFontCount) return;
  loadedFontCount = now;
  widthsByFont.clear();
  fontListener.onFontLoaded();
}

function measure(text: string, style: Style): number {
  if (style.font.startsWith('ui://')) return measureBitmapText(text, style);
  const font = toCssFont(style);
  let known = widthsByFont.get(font);
  if (!known) widthsByFont.set(font, (known = new Map()));
  let width = known.get(text);
  if (width === undefined) {
    measuringContext ??= DOMAdapter.get().createCanvas(1, 1).getContext('2d') as unknown as CanvasRenderingContext2D;
    measuringContext.font = font;
    width = measuringContext.measureText(text).width;
    if (known.size > 5000) known.clear();
    known.set(text, width);
  }
  return width;
}

function measureBitmapText(text: string, style: Style): number {
  const font = findFont(style.font);
  if (!font) return 0;
  let width = 0;
  for (const c of text) width += (font.letter(c)?.width ?? font.size / 3) * (style.size / font.size);
  return width;
}

/** Latin words and numbers stay whole; between other characters a line may break. Closing punctuation stays with what it follows in the same style. */
const WORD_PATTERN = /(?:[\u00a0!-~\u00c0-\u024f]+|[^\s!-~\u00c0-\u024f])[，。！？；：、）》」』】”’…]*|\s/gu;

export function layOutText(runs: readonly Run[], options: LayoutOptions): Layout {
  checkFonts();
  const lines = new Lines(options, runs[0]?.style.size ?? 0);
  for (const run of runs) lines.add(run);
  return lines.finish();
}

const createEmptyLine = (): Line => ({ pieces: [], y: 0, width: 0, height: 0, baseline: 0 });

/** Breaks runs of text into lines. */
class Lines {
  private readonly lines: Line[] = [];
  private line = createEmptyLine();

  /** `size`: font size of the latest run. It decides the height of an empty line. */
  constructor(private readonly options: LayoutOptions, private size: number) {}

  add(run: Run): void {
    this.size = run.style.size;
    if (run.image) this.addImage(run.image, run.style);
    else if (run.text === '\n') this.endLine();
    else if (this.options.wrap === Infinity) this.appendPiece(run.text, measure(run.text, run.style), run.style);
    else for (const word of run.text.match(WORD_PATTERN) ?? []) this.addWord(word, run.style);
  }

  finish(): Layout {
    this.endLine();
    const last = this.lines.at(-1)!;
    return { lines: this.lines, width: Math.max(...this.lines.map((l) => l.width)), height: last.y + last.height };
  }

  private addWord(word: string, style: Style): void {
    const { wrap } = this.options;
    const width = measure(word, style);
    if (this.line.width + width <= wrap + 0.5) return this.appendPiece(word, width, style);
    if (width <= wrap) {
      if (this.line.width) this.endLine();
      if (word.trim() || word === '\u00a0') this.appendPiece(word, width, style);
      return;
    }
    for (const c of word) {
      const w = measure(c, style);
      if (this.line.width && this.line.width + w > wrap) this.endLine();
      this.appendPiece(c, w, style);
    }
  }

  private addImage(image: NonNullable<Run['image']>, style: Style): void {
    const art = findTextArt(image.src);
    const width = image.width || art?.width || style.size;
    const height = image.height || art?.height || style.size;
    if (this.line.width && this.line.width + width > this.options.wrap) this.endLine();
    const { line } = this;
    line.pieces.push({ text: '', style, x: line.width, width, height, image: image.src });
    line.width += width;
    line.height = Math.max(line.height, height);
    // Beside a high picture, the letters move down to its vertical middle.
    line.baseline = Math.max(line.baseline, style.size * BASELINE_FACTOR + Math.max(0, height - style.size * LINE_HEIGHT_FACTOR) / 2);
  }

  private appendPiece(text: string, width: number, style: Style): void {
    const { line } = this;
    const last = line.pieces.at(-1);
    if (last && last.style === style && !last.image) {
      last.text += text;
      last.width += width;
    } else line.pieces.push({ text, style, x: line.width, width, height: 0 });
    line.width += width;
    growLine(line, style.size);
  }

  private endLine(): void {
    const { line, lines } = this;
    const above = lines.at(-1);
    if (!line.height) growLine(line, this.size);
    line.y = above ? above.y + above.height + this.options.leading : 0;
    lines.push(line);
    this.line = createEmptyLine();
  }
}

function growLine(line: Line, size: number): void {
  line.height = Math.max(line.height, Math.ceil(size * LINE_HEIGHT_FACTOR));
  line.baseline = Math.max(line.baseline, size * BASELINE_FACTOR);
}

/** Cuts the layout to the box: removes the lines that don't fit and ends the last one with an ellipsis. */
export function cutWithEllipsis(layout: Layout, width: number, height: number): Layout {
  const fits = Math.max(1, layout.lines.filter((l) => l.y + l.height <= height + 1).length);
  const lines = layout.lines.slice(0, fits);
  const last = lines.at(-1)!;
  if (fits < layout.lines.length || last.width > width + 0.5) shortenLine(last, width);
  return { lines, width: Math.min(width, Math.max(...lines.map((l) => l.width))), height: last.y + last.height };
}

function shortenLine(line: Line, width: number): void {
  while (line.pieces.length) {
    const piece = line.pieces.at(-1)!;
    let text = piece.text;
    while (text && piece.x + measure(`${text}…`, piece.style) > width) text = text.replace(/.$/su, '');
    if (text || line.pieces.length === 1) {
      piece.text = `${text}…`;
      piece.width = measure(piece.text, piece.style);
      line.width = piece.x + piece.width;
      return;
    }
    line.pieces.pop();
  }
}
