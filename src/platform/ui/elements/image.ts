/*
 * Shows one piece of art and replaces the display node when another picture or kind of node is
 * needed. A new `src` or fill leads to `recreateNode`, which swaps the node in, then sizes and
 * paints it. Tint and gray only repaint the present node. The art is retained while it is shown
 * and released when it is replaced or the image is disposed.
 */
import type { NineSliceSprite } from 'pixi.js';
import type { Art, ArtViewer } from '../art.ts';
import type { ImageData } from '../files/format.ts';
import { BoxSprite, type Fill, FillMesh, paintNode, createPictureNode, resizeNode } from '../nodes.ts';
import { UIObject } from '../object.ts';
import { findArt } from '../files/package.ts';

/** A picture of a package. */
export class UIImage extends UIObject implements ArtViewer {
  private art: Art | null = null;
  /** Address that code has set through `src`; null while the image still shows what the package says. */
  private customSrc: string | null = null;
  private tint = '';
  private flipAxes: ImageData['flip'];
  private fill: Fill | null = null;

  constructor(art: Art | null = null) {
    super(createPictureNode(art));
    this.art = art;
    art?.retain(this);
  }

  setup(data: ImageData): void {
    this.flipAxes = data.flip;
    // Copied because `fillAmount` writes into it, which must not change the package's data.
    if (data.fill) this.fill = { ...data.fill };
    if (data.flip || data.fill) this.recreateNode();
    if (data.color) this.color = data.color;
  }

  get src(): string {
    return this.customSrc ?? this.address;
  }
  set src(address: string) {
    if (address === this.src) return;
    // Stored before the checks below, so `src` reads back what was set even if no art is found.
    this.customSrc = address;
    const art = address ? findArt(address) : null;
    if (art === this.art || this.isDisposed) return;
    art?.retain(this);
    this.art?.release(this);
    this.art = art;
    this.recreateNode();
  }
  /** Tint, by which the picture's colours are multiplied. */
  get color(): string {
    return this.tint;
  }
  set color(color: string) {
    this.tint = color;
    this.paint();
    this.gears?.storeValue('color', color);
  }
  /** Visible part of the picture, 0 to 1. The package says from which side it is cut. */
  get fillAmount(): number {
    return this.fill?.amount ?? 1;
  }
  set fillAmount(amount: number) {
    if (amount === this.fillAmount) return;
    if (this.fill) {
      this.fill.amount = amount;
      // The size is the same, but this is also where a fill mesh takes its new amount.
      this.onSizeChanged();
    } else this.setFill({ method: 'x', amount });
  }
  /** Whether `fillAmount` cuts the picture. Progress bars then use it instead of resizing the picture. */
  get hasFill(): boolean {
    return !!this.fill;
  }
  setFill(fill: Fill): void {
    this.fill = fill;
    this.recreateNode();
  }

  override get letsTapsThrough(): boolean {
    return true;
  }
  override onGrayChanged(): void {
    this.paint();
  }
  protected override onSizeChanged(): void {
    const node = this.display;
    if (this.isDisposed) return;
    // The fill can't be null here: a fill mesh is only made with one, and nothing sets it back to
    // null.
    if (node instanceof FillMesh) node.update(this.width, this.height, this.fill!);
    else resizeNode(node, this.width, this.height);
  }

  private recreateNode(): void {
    if (this.isDisposed) return;
    // Without art there is no texture to cut, so even an image with a fill gets a plain node.
    const node = this.fill && this.art ? new FillMesh(this.art.texture) : createPictureNode(this.art);
    if (node instanceof BoxSprite) {
      node.flipX = !!this.flipAxes?.includes('x');
      node.flipY = !!this.flipAxes?.includes('y');
    }
    // The swap comes first because the next two calls work on `display`.
    this.swapDisplay(node);
    this.onSizeChanged();
    this.paint();
  }
  onArtChanged(): void {
    this.paint();
    this.onSizeChanged();
  }
  private paint(): void {
    if (!this.isDisposed) paintNode(this.display as BoxSprite | NineSliceSprite, this.art, this.tint, this.looksGray);
  }

  override dispose(): void {
    // A second call must not release the art again.
    if (this.isDisposed) return;
    this.art?.release(this);
    this.art = null;
    super.dispose();
  }
}
