/*
 * Shows a text as a sprite whose texture is painted on demand. A change only marks the node dirty;
 * the painting queue, or PixiJS reading the texture, then starts the painting. That asks `source`
 * for the drawing, measures the box, and either takes a texture with the same cache key or paints
 * one. Nodes with equal keys share a texture, so it is retained and released, not owned. Pictures
 * that aren't loaded yet are left out and cause a repaint when they report a change.
 */
import { type BoundsData, Sprite, Texture } from 'pixi.js';
import { stage } from '../../stage/stage.ts';
import { type Art, type ArtViewer, parseColor, formatColor, grayColor } from '../art.ts';
import { uiConfig } from '../config.ts';
import { toCssFont, type Layout, type Line, type Piece } from './layout.ts';
import { findFont } from '../files/package.ts';
import { findPaintedText, retain, PaintedText, release, changeKey } from './painted.ts';
import { getAlignFactor } from '../lists/rows.ts';
import { cancelPainting, queuePainting } from './painting-queue.ts';
import { findTextArt } from './text-art.ts';

export interface Drawing {
  layout: Layout;
  /** Distance of the text from the top of its box. */
  y: number;
  width: number;
  align: 'left' | 'center' | 'right';
  stroke?: [color: string, width: number];
  shadow?: [color: string, dx: number, dy: number];
  gray: boolean;
  alpha: number;
}

/** Largest width and height of a text's texture: some phones allow 4096 pixels, and sizes are rounded up. Larger texts are painted at a lower resolution. */
const MAX_TEXTURE_SIZE = 4080;

/** PixiJS node that shows a text. It is painted when it is first drawn after a change, so hidden texts cost nothing. */
export class TextNode extends Sprite implements ArtViewer {
  /** Provides what to paint. */
  source: { getDrawing(): Drawing } | null = null;
  private isDirty = true;
  private paintedText: PaintedText | null = null;
  /**
   * Bounds relative to the node, with the padding around the text included.
   */
  private box: BoundsData = { minX: 0, minY: 0, maxX: 0, maxY: 0 };

  constructor() {
    super(Texture.EMPTY);
  }

  /**
   * Only a node without a texture is queued. One that already shows a text is repainted when
   * PixiJS next reads it.
   */
  invalidate(): void {
    if (this.destroyed) return;
    this.isDirty = true;
    if (!this.paintedText) queuePainting(this);
    this.onViewUpdate();
  }
  paintAhead(): void {
    if (this.isDirty && this.source) this.paint();
  }

  /** PixiJS reads `visualBounds` and `shownTexture` only when it is about to draw the node. */
  override get visualBounds(): BoundsData {
    if (this.isDirty) this.paint();
    return this.box;
  }
  get shownTexture(): Texture {
    if (this.isDirty && this.source) this.paint();
    return this.paintedText?.texture ?? Texture.EMPTY;
  }
  override updateBounds(): void {
    // Measures without painting and leaves the node dirty, so asking for the bounds of a hidden
    // text stays cheap.
    if (this.isDirty && this.source) this.measure(this.source.getDrawing());
    Object.assign(this._bounds, this.box);
  }

  private measure(drawing: Drawing): number {
    const { layout, y, width, stroke, shadow, align } = drawing;
    // Room for what reaches beyond the letters. A stroke of 2, a shadow offset of 1 and 3, and
    // italic letters give 2 + 2 + 3 + 8 = 15 on each side.
    const pad = 2 + (stroke?.[1] ?? 0) + (shadow ? Math.max(Math.abs(shadow[1]), Math.abs(shadow[2])) : 0) + (layout.lines[0]?.pieces[0]?.style.italic ? 8 : 0);
    const left = (width - layout.width) * getAlignFactor(align);
    const { box } = this;
    box.minX = left - pad;
    box.minY = y - pad;
    box.maxX = left + layout.width + pad;
    box.maxY = y + layout.height + pad;
    return pad;
  }

  private paint(): void {
    // Cleared before the work starts, so that an invalidate() during painting isn't overwritten.
    this.isDirty = false;
    const drawing = this.source?.getDrawing();
    if (!drawing?.layout.lines.some((l) => l.pieces.length)) {
      this.box = { minX: 0, minY: 0, maxX: 0, maxY: 0 };
      return this.setPaintedText(null);
    }
    const pad = this.measure(drawing);
    const width = drawing.layout.width + pad * 2;
    const height = drawing.layout.height + pad * 2;
    // A text 6000 wide at resolution 2 would need 12000 pixels; it gets 4080 / 6000 = 0.68
    // instead.
    const resolution = Math.min(getTextResolution(), MAX_TEXTURE_SIZE / Math.max(width, height));
    const key = getCacheKey(drawing, resolution);
    const same = findPaintedText(key);
    if (same) return same === this.paintedText ? undefined : this.setPaintedText(same);
    // The node may paint over its texture only as the sole user; otherwise other nodes would
    // suddenly show these words.
    if (this.paintedText?.userCount !== 1) this.setPaintedText(new PaintedText(''));
    const painted = this.paintedText!;
    changeKey(painted, key);
    painted.paint(width, height, resolution, (pen) => {
      pen.translate(pad, pad);
      pen.globalAlpha = drawing.alpha;
      paintText(pen, drawing, this);
    });
    // The texture lacks some pictures, so no other node may find it by its key.
    if (this.awaitedArts.length) changeKey(painted, '');
  }
  private setPaintedText(painted: PaintedText | null): void {
    // Retain comes before release: release() may destroy the oldest spare text, which could be the
    // very one taken here.
    if (painted) retain(painted);
    if (this.paintedText) release(this.paintedText);
    this.paintedText = painted;
  }

  /** Pictures inside the text whose pixels weren't loaded when it was painted. */
  private awaitedArts: Art[] = [];
  awaitArt(art: Art): void {
    // A picture that occurs several times is retained once, to match the single release later.
    if (this.awaitedArts.includes(art)) return;
    this.awaitedArts.push(art);
    art.retain(this);
  }
  private releaseAwaitedArts(): void {
    for (const art of this.awaitedArts) art.release(this);
    this.awaitedArts = [];
  }
  onArtChanged(): void {
    // The repaint retains again whatever still isn't loaded.
    this.releaseAwaitedArts();
    this.invalidate();
  }

  override destroy(): void {
    cancelPainting(this);
    this.releaseAwaitedArts();
    // Without a source, reading the texture during super.destroy() can't start another painting.
    this.source = null;
    super.destroy();
    this.setPaintedText(null);
  }
}

// PixiJS reads this field first of all to choose the batch. The getter paints the text before that, so that the texture is the new one.
Object.defineProperty(TextNode.prototype, '_texture', {
  get(this: TextNode) {
    return this.shownTexture;
  },
  // Assignments are ignored because the texture comes from `paintedText`. Without a setter they
  // would throw in strict mode.
  set() {},
});

/** Returns the cache key, which holds everything that decides how the texture looks. */
function getCacheKey(d: Drawing, resolution: number): string {
  // The drawing's `y` and `width` are left out: they move the text but don't change its pixels, so
  // equal texts in different boxes can share.
  let key = `${resolution};${d.align};${d.gray};${d.alpha};${d.stroke ?? ''};${d.shadow ?? ''}`;
  for (const line of d.layout.lines) {
    key += `\n${line.y}`;
    // A bold "Hi" at x 0 adds "0;;Arial;20;#ffffff;100;Hi" after the tab.
    for (const { text, image = '', x, width, style: s } of line.pieces) key += `\t${x};${image && `${image};${width}`};${s.font};${s.size};${s.color};${+s.bold}${+s.italic}${+s.underline};${text}`;
  }
  return key;
}

export function getTextResolution(): number {
  return uiConfig.textResolution || stage.scale * (globalThis.devicePixelRatio ?? 1);
}

function paintText(pen: CanvasRenderingContext2D, d: Drawing, node: TextNode): void {
  for (const line of d.layout.lines) {
    // Aligns the line within the layout; measure() has aligned the layout within the box. With a
    // factor of 0.5, a box of 200, a layout of 100 and a line of 60, that is 50 + 20 = 70, the
    // same as centring the line directly.
    const x = (d.layout.width - line.width) * getAlignFactor(d.align);
    for (const piece of line.pieces) {
      if (piece.image) paintPicture(pen, findTextArt(piece.image), x + piece.x, line.y + (line.height - piece.height) / 2, piece.width, piece.height, node);
      else if (piece.style.font.startsWith('ui://')) paintBitmapText(pen, piece, x + piece.x, line.y, line, node);
      else paintLetters(pen, piece, x + piece.x, line.y + line.baseline, d);
    }
  }
}

function paintLetters(pen: CanvasRenderingContext2D, piece: Piece, x: number, y: number, d: Drawing): void {
  const { style, text } = piece;
  pen.font = toCssFont(style);
  pen.textBaseline = 'alphabetic';
  // Shadow, stroke and fill are painted in this order, each over the one before. Painted last, the
  // fill covers the inner half of the stroke.
  if (d.shadow) {
    pen.fillStyle = d.shadow[0];
    pen.fillText(text, x + d.shadow[1], y + d.shadow[2]);
  }
  if (d.stroke) {
    pen.strokeStyle = getTextColor(d.stroke[0], d.gray);
    // A canvas stroke is centred on the outline, so doubling it leaves the full width outside the
    // letters, as measure() assumes.
    pen.lineWidth = d.stroke[1] * 2;
    pen.lineJoin = 'round';
    pen.strokeText(text, x, y);
  }
  pen.fillStyle = getTextColor(style.color, d.gray);
  pen.fillText(text, x, y);
  // At size 28 the line starts 3.36 below the baseline and is 2 thick; small sizes keep a
  // thickness of 1.
  if (style.underline) pen.fillRect(x, y + style.size * 0.12, piece.width, Math.max(1, style.size / 14));
}

function getTextColor(color: string, gray: boolean): string {
  return gray ? formatColor(grayColor(parseColor(color))) : color;
}

function paintPicture(pen: CanvasRenderingContext2D, art: Art | null, x: number, y: number, width: number, height: number, node: TextNode): void {
  if (!art) return;
  // Nothing is painted yet, but the node is told when the picture changes.
  if (!art.image) return node.awaitArt(art);
  const f = art.frame;
  pen.imageSmoothingEnabled = art.isSmooth;
  pen.drawImage(art.image, f.x, f.y, f.width, f.height, x, y, width, height);
}

function paintBitmapText(pen: CanvasRenderingContext2D, piece: Piece, x: number, y: number, line: Line, node: TextNode): void {
  const font = findFont(piece.style.font);
  if (!font) return;
  const scale = piece.style.size / font.size;
  for (const c of piece.text) {
    const art = font.letter(c);
    // A character without a picture still advances by a third of the font size: in a font of size
    // 30 shown at 15, by 10 * 0.5 = 5.
    const width = (art?.width ?? font.size / 3) * scale;
    const height = (art?.height ?? 0) * scale;
    paintPicture(pen, art, x, y + (line.height - height) / 2, width, height, node);
    x += width;
  }
}
