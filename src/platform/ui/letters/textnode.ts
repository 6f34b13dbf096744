import { type BoundsData, Sprite, Texture } from 'pixi.js';
import { stage } from '../../stage/stage.ts';
import { type Art, type ArtViewer, colorNumber, colorText, grayColor } from '../art.ts';
import { uiConfig } from '../config.ts';
import { cssFont, type Layout, type Line, type Piece } from './layout.ts';
import { findFont } from '../files/package.ts';
import { paintNever, paintSoon } from './pace.ts';
import { findPainted, hold, Painted, release, rename } from './painted.ts';
import { share } from '../lists/rows.ts';
import { textArt } from './text-art.ts';

export interface Drawing {
  layout: Layout;
  /** Distance of the text from the top of its box. */
  y: number;
  width: number;
  align: 'left' | 'center' | 'right';
  stroke?: [color: string, width: number];
  shadow?: [color: string, dx: number, dy: number];
  spacing: number;
  gray: boolean;
  alpha: number;
}

/** Largest width and height of a text's texture: some phones allow 4096 pixels, and sizes are rounded up. Larger texts are painted at a lower resolution. */
const LARGEST = 4080;

/** PixiJS node that shows a text. It is painted when it is first drawn after a change, so hidden texts cost nothing. */
export class TextNode extends Sprite implements ArtViewer {
  /** Provides what to paint. */
  source: { drawing(): Drawing } | null = null;
  private dirty = true;
  private painted: Painted | null = null;
  private box: BoundsData = { minX: 0, minY: 0, maxX: 0, maxY: 0 };

  constructor() {
    super(Texture.EMPTY);
  }

  invalidate(): void {
    if (this.destroyed) return;
    this.dirty = true;
    if (!this.painted) paintSoon(this);
    this.onViewUpdate();
  }
  paintAhead(): void {
    if (this.dirty && this.source) this.paint();
  }

  /** PixiJS reads `visualBounds` and `shownTexture` only when it is about to draw the node. */
  override get visualBounds(): BoundsData {
    if (this.dirty) this.paint();
    return this.box;
  }
  get shownTexture(): Texture {
    if (this.dirty && this.source) this.paint();
    return this.painted?.texture ?? Texture.EMPTY;
  }
  override updateBounds(): void {
    if (this.dirty && this.source) this.measure(this.source.drawing());
    Object.assign(this._bounds, this.box);
  }

  private measure(drawing: Drawing): number {
    const { layout, y, width, stroke, shadow, align } = drawing;
    const pad = 2 + (stroke?.[1] ?? 0) + (shadow ? Math.max(Math.abs(shadow[1]), Math.abs(shadow[2])) : 0) + (layout.lines[0]?.pieces[0]?.style.italic ? 8 : 0);
    const left = (width - layout.width) * share(align);
    const { box } = this;
    box.minX = left - pad;
    box.minY = y - pad;
    box.maxX = left + layout.width + pad;
    box.maxY = y + layout.height + pad;
    return pad;
  }

  private paint(): void {
    this.dirty = false;
    const drawing = this.source?.drawing();
    if (!drawing?.layout.lines.some((l) => l.pieces.length)) {
      this.box = { minX: 0, minY: 0, maxX: 0, maxY: 0 };
      return this.take(null);
    }
    const pad = this.measure(drawing);
    const width = drawing.layout.width + pad * 2;
    const height = drawing.layout.height + pad * 2;
    const resolution = Math.min(textResolution(), LARGEST / Math.max(width, height));
    const key = keyOf(drawing, resolution);
    const same = findPainted(key);
    if (same) return same === this.painted ? undefined : this.take(same);
    if (this.painted?.users !== 1) this.take(new Painted(''));
    const painted = this.painted!;
    rename(painted, key);
    painted.paint(width, height, resolution, (pen) => {
      pen.translate(pad, pad);
      pen.globalAlpha = drawing.alpha;
      paintText(pen, drawing, this);
    });
    if (this.awaited.length) rename(painted, '');
  }
  private take(painted: Painted | null): void {
    if (painted) hold(painted);
    if (this.painted) release(this.painted);
    this.painted = painted;
  }

  /** Pictures inside the text whose pixels weren't loaded when it was painted. */
  private awaited: Art[] = [];
  awaits(art: Art): void {
    if (this.awaited.includes(art)) return;
    this.awaited.push(art);
    art.hold(this);
  }
  private dropAwaited(): void {
    for (const art of this.awaited) art.release(this);
    this.awaited = [];
  }
  artChanged(): void {
    this.dropAwaited();
    this.invalidate();
  }

  override destroy(): void {
    paintNever(this);
    this.dropAwaited();
    this.source = null;
    super.destroy();
    this.take(null);
  }
}

// PixiJS reads this field first of all to choose the batch. The getter paints the text before that, so that the texture is the new one.
Object.defineProperty(TextNode.prototype, '_texture', {
  get(this: TextNode) {
    return this.shownTexture;
  },
  set() {},
});

/** Returns the cache key, which holds everything that decides how the texture looks. */
function keyOf(d: Drawing, resolution: number): string {
  let key = `${resolution};${d.align};${d.spacing};${d.gray};${d.alpha};${d.stroke ?? ''};${d.shadow ?? ''}`;
  for (const line of d.layout.lines) {
    key += `\n${line.y}`;
    for (const { text, image = '', x, width, style: s } of line.pieces) key += `\t${x};${image && `${image};${width}`};${s.font};${s.size};${s.color};${+s.bold}${+s.italic}${+s.underline};${text}`;
  }
  return key;
}

export function textResolution(): number {
  return uiConfig.textResolution || stage.scale * (globalThis.devicePixelRatio ?? 1);
}

function paintText(pen: CanvasRenderingContext2D, d: Drawing, node: TextNode): void {
  for (const line of d.layout.lines) {
    const x = (d.layout.width - line.width) * share(d.align);
    for (const piece of line.pieces) {
      if (piece.image) paintPicture(pen, textArt(piece.image), x + piece.x, line.y + (line.height - piece.height) / 2, piece.width, piece.height, node);
      else if (piece.style.font.startsWith('ui://')) paintBitmap(pen, piece, x + piece.x, line.y, line, node);
      else paintPiece(pen, piece, x + piece.x, line.y + line.baseline, d);
    }
  }
}

function paintPiece(pen: CanvasRenderingContext2D, piece: Piece, x: number, y: number, d: Drawing): void {
  const { style, text } = piece;
  pen.font = cssFont(style);
  pen.textBaseline = 'alphabetic';
  if (d.spacing) pen.letterSpacing = `${d.spacing}px`;
  if (d.shadow) {
    pen.fillStyle = d.shadow[0];
    pen.fillText(text, x + d.shadow[1], y + d.shadow[2]);
  }
  if (d.stroke) {
    pen.strokeStyle = ink(d.stroke[0], d.gray);
    pen.lineWidth = d.stroke[1] * 2;
    pen.lineJoin = 'round';
    pen.strokeText(text, x, y);
  }
  pen.fillStyle = ink(style.color, d.gray);
  pen.fillText(text, x, y);
  if (style.underline) pen.fillRect(x, y + style.size * 0.12, piece.width, Math.max(1, style.size / 14));
}

function ink(color: string, gray: boolean): string {
  return gray ? colorText(grayColor(colorNumber(color))) : color;
}

function paintPicture(pen: CanvasRenderingContext2D, art: Art | null, x: number, y: number, width: number, height: number, node: TextNode): void {
  if (!art) return;
  if (!art.image) return node.awaits(art);
  const f = art.frame;
  pen.imageSmoothingEnabled = art.smooth;
  pen.drawImage(art.image, f.x, f.y, f.width, f.height, x, y, width, height);
}

function paintBitmap(pen: CanvasRenderingContext2D, piece: Piece, x: number, y: number, line: Line, node: TextNode): void {
  const font = findFont(piece.style.font);
  if (!font) return;
  const scale = piece.style.size / font.size;
  for (const c of piece.text) {
    const art = font.letter(c);
    const width = (art?.width ?? font.size / 3) * scale;
    const height = (art?.height ?? 0) * scale;
    paintPicture(pen, art, x, y + (line.height - height) / 2, width, height, node);
    x += width;
  }
}
