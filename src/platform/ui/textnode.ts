/*
 * Turns a laid-out text into pixels on a canvas and shows that canvas as the texture of a PixiJS
 * sprite. A change just marks the node dirty: a query for its bounds measures the text, and
 * painting waits for `visualBounds`. Both steps ask `source` for the current drawing, so neither
 * relies on the other having run first. Painting walks through lines and pieces and picks a way to
 * draw each: as a picture, with a bitmap font or with a canvas font. A picture without pixels is
 * put on a waiting list, and its `artChanged` call starts the cycle again for the whole text.
 */
import { type BoundsData, DOMAdapter, type ICanvas, Rectangle, Sprite, Texture } from 'pixi.js';
import { stage } from '../stage.ts';
import { type Art, type ArtViewer, canvasSource, colorNumber, colorText, grayColor } from './art.ts';
import { uiConfig } from './config.ts';
import { cssFont, type Layout, type Line, type Piece } from './layout.ts';
import { findArt, findFont } from './package.ts';

export interface Drawing {
  layout: Layout;
  /** Left top corner of the text in its box. */
  x: number;
  y: number;
  width: number;
  align: 'left' | 'center' | 'right';
  stroke?: [color: string, width: number];
  shadow?: [color: string, dx: number, dy: number];
  spacing: number;
  gray: boolean;
  alpha: number;
}

/** Texts wider or higher than this are drawn coarser, since no texture can hold them. */
const LARGEST = 4096;
const NOTHING = Texture.EMPTY.source;

/**
 * Words painted into a texture of their own. They are painted when they are first seen after a change: a hidden page
 * costs nothing.
 */
export class TextNode extends Sprite implements ArtViewer {
  /** Tells what to paint. */
  source: { drawing(): Drawing } | null = null;
  private dirty = true;
  private canvas: ICanvas | null = null;
  private box: BoundsData = { minX: 0, minY: 0, maxX: 0, maxY: 0 };

  constructor() {
    super(Texture.EMPTY);
  }

  /**
   * Must follow any change to what `source` returns, colours and `alpha` included, because these
   * are baked into the pixels.
   */
  invalidate(): void {
    this.dirty = true;
    this.onViewUpdate();
  }

  private measure(drawing: Drawing): void {
    const { layout, x, y, width, stroke, shadow, align } = drawing;
    // Room for what sticks out of the layout. With a stroke of 3 and a shadow of (1, -4), upright
    // text gets 2 + 3 + 4 = 9 on each side.
    const pad = 2 + (stroke?.[1] ?? 0) + (shadow ? Math.max(Math.abs(shadow[1]), Math.abs(shadow[2])) : 0) + (layout.lines[0]?.pieces[0]?.style.italic ? 8 : 0);
    const left = x + (align === 'left' ? 0 : (width - layout.width) * (align === 'center' ? 0.5 : 1));
    const { box } = this;
    box.minX = left - pad;
    box.minY = y - pad;
    box.maxX = left + layout.width + pad;
    box.maxY = y + layout.height + pad;
  }

  /** PixiJS asks for this when it is about to draw the node, and only then. */
  override get visualBounds(): BoundsData {
    if (this.dirty) this.paint();
    return this.box;
  }
  override updateBounds(): void {
    // Measures without painting and leaves `dirty` set, so the pixels are still made later.
    if (this.dirty && this.source) this.measure(this.source.drawing());
    Object.assign(this._bounds, this.box);
  }

  /** The texture's source stays the same one: PixiJS has its place in a batch by now and would draw the old one. */
  private paint(): void {
    // Cleared first, so that an `invalidate` during painting isn't lost.
    this.dirty = false;
    // Not through the setter, which would ask for another round of drawing.
    if (this._texture === Texture.EMPTY) this._texture = new Texture({ source: NOTHING, frame: new Rectangle(0, 0, 1, 1) });
    const { box, texture } = this;
    const drawing = this.source?.drawing();
    if (drawing) this.measure(drawing);
    const width = box.maxX - box.minX;
    const height = box.maxY - box.minY;
    const empty = !drawing?.layout.lines.some((l) => l.pieces.length);
    // A text 5000 wide at resolution 2 would need 10000 pixels; it gets 4096 / 5000 = 0.8192
    // instead.
    const resolution = empty ? 1 : Math.min(textResolution(), LARGEST / Math.max(width, height));
    const canvas = (this.canvas ??= DOMAdapter.get().createCanvas(1, 1));
    // Setting the size also wipes the canvas and resets the pen, so nothing of the previous
    // painting remains.
    canvas.width = empty ? 1 : Math.ceil(width * resolution);
    canvas.height = empty ? 1 : Math.ceil(height * resolution);
    if (drawing && !empty) {
      // Kept out of video memory: setting up a drawing surface there costs more than painting a few words.
      const pen = canvas.getContext('2d', { willReadFrequently: true }) as unknown as CanvasRenderingContext2D;
      // Puts the box's top left corner at pixel 0, 0. From here on the painters work in layout
      // units.
      pen.setTransform(resolution, 0, 0, resolution, -box.minX * resolution, -box.minY * resolution);
      pen.globalAlpha = drawing.alpha;
      paintText(pen, drawing, this);
    }
    if (texture.source === NOTHING) texture.source = canvasSource(canvas, true);
    else texture.source.update();
    // The frame keeps the unrounded size: 150.45 pixels on a canvas of 151. Otherwise the text
    // would be squeezed slightly to fit its box.
    texture.frame.width = empty ? 1 : width * resolution;
    texture.frame.height = empty ? 1 : height * resolution;
    texture.updateUvs();
  }

  /** Pictures between the words whose pixels weren't there. */
  private awaited: Art[] = [];
  awaits(art: Art): void {
    // A picture that occurs several times in the text is held once, to match the single `release`.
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
    // Read before `super.destroy()`, which takes the texture away from the sprite.
    const { texture } = this;
    this.dropAwaited();
    super.destroy();
    this.canvas = null;
    if (texture === Texture.EMPTY) return;
    const { source } = texture;
    texture.destroy();
    // `NOTHING` belongs to PixiJS's shared empty texture and must survive.
    if (source !== NOTHING) source.destroy();
  }
}

function textResolution(): number {
  return uiConfig.textResolution || stage.scale * (globalThis.devicePixelRatio ?? 1);
}

function paintText(pen: CanvasRenderingContext2D, d: Drawing, node: TextNode): void {
  for (const line of d.layout.lines) {
    const x = d.x + (d.align === 'left' ? 0 : (d.width - line.width) * (d.align === 'center' ? 0.5 : 1));
    for (const piece of line.pieces) {
      // Pictures are centred in the height of the line: one 20 high in a line of 30 starts 5
      // lower.
      if (piece.image) paintPicture(pen, findArt(piece.image), x + piece.x, d.y + line.y + (line.height - piece.height) / 2, piece.width, piece.height, node);
      else if (piece.style.font.startsWith('ui://')) paintBitmap(pen, piece, x + piece.x, d.y + line.y, line, node);
      else paintPiece(pen, piece, x + piece.x, d.y + line.y + line.baseline, d);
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
    // A canvas stroke lies half inside the outline, and the fill painted afterwards covers that
    // half. Doubling leaves the full width visible outside.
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
  pen.drawImage(art.image as CanvasImageSource, f.x, f.y, f.width, f.height, x, y, width, height);
}

function paintBitmap(pen: CanvasRenderingContext2D, piece: Piece, x: number, y: number, line: Line, node: TextNode): void {
  const font = findFont(piece.style.font);
  if (!font) return;
  const scale = piece.style.size / font.size;
  for (const c of piece.text) {
    const art = font.chars[c];
    // A character that the font lacks leaves a gap of a third of the text size, 8 at size 24.
    const width = (art?.width ?? font.size / 3) * scale;
    const height = (art?.height ?? 0) * scale;
    paintPicture(pen, art ?? null, x, y + (line.height - height) / 2, width, height, node);
    x += width;
  }
}
