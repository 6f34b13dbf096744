import type { NineSliceSprite } from 'pixi.js';
import type { Art, ArtViewer } from '../art.ts';
import type { ImageData } from '../files/format.ts';
import { BoxSprite, type Fill, FillMesh, paintNode, pictureNode, sizeNode } from '../nodes.ts';
import { UIObject } from '../object.ts';
import { findArt } from '../files/package.ts';

/** A picture of a package. */
export class UIImage extends UIObject implements ArtViewer {
  private art: Art | null = null;
  /** Address that code has set through `src`; null while the image still shows what the package says. */
  private source: string | null = null;
  private tint = '';
  private flipped: ImageData['flip'];
  private fill: Fill | null = null;

  constructor(art: Art | null = null) {
    super(pictureNode(art));
    this.art = art;
    art?.hold(this);
  }

  setup(data: ImageData): void {
    this.flipped = data.flip;
    if (data.fill) this.fill = { ...data.fill };
    if (data.flip || data.fill) this.remake();
    if (data.color) this.color = data.color;
  }

  get src(): string {
    return this.source ?? this.address;
  }
  set src(address: string) {
    if (address === this.src) return;
    this.source = address;
    const art = address ? findArt(address) : null;
    if (art === this.art || this.isDisposed) return;
    art?.hold(this);
    this.art?.release(this);
    this.art = art;
    this.remake();
  }
  /** Tint, by which the picture's colours are multiplied. */
  get color(): string {
    return this.tint;
  }
  set color(color: string) {
    this.tint = color;
    this.paint();
    this.gears?.note('color', color);
  }
  /** Visible part of the picture, 0 to 1. The package says from which side it is cut. */
  get fillAmount(): number {
    return this.fill?.amount ?? 1;
  }
  set fillAmount(amount: number) {
    if (this.fill) {
      this.fill.amount = amount;
      this.sizeChanged();
    } else if (amount !== 1) this.setFill({ method: 'x', amount });
  }
  /** Whether `fillAmount` cuts the picture. Progress bars then use it instead of resizing the picture. */
  get cuts(): boolean {
    return !!this.fill;
  }
  setFill(fill: Fill): void {
    this.fill = fill;
    this.remake();
  }

  override get soft(): boolean {
    return true;
  }
  override grayChanged(): void {
    this.paint();
  }
  protected override sizeChanged(): void {
    const node = this.display;
    if (this.isDisposed) return;
    if (node instanceof FillMesh) node.update(this.width, this.height, this.fill!);
    else sizeNode(node, this.width, this.height);
  }

  private remake(): void {
    if (this.isDisposed) return;
    const node = this.fill && this.art ? new FillMesh(this.art.texture) : pictureNode(this.art);
    if (node instanceof BoxSprite) {
      node.flipX = !!this.flipped?.includes('x');
      node.flipY = !!this.flipped?.includes('y');
    }
    this.swapDisplay(node);
    this.sizeChanged();
    this.paint();
  }
  artChanged(): void {
    this.paint();
    this.sizeChanged();
  }
  private paint(): void {
    if (!this.isDisposed) paintNode(this.display as BoxSprite | NineSliceSprite, this.art, this.tint, this.looksGray);
  }

  override dispose(): void {
    if (this.isDisposed) return;
    this.art?.release(this);
    this.art = null;
    super.dispose();
  }
}
