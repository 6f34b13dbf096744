import type { NineSliceSprite } from 'pixi.js';
import { loader as files } from '../../load/loader.ts';
import { Picture } from '../../stage/texture.ts';
import { type Art, type ArtViewer, fileArt, freePicture } from '../art.ts';
import type { LoaderData } from '../files/format.ts';
import { type BoxSprite, paintNode, pictureNode, sizeNode } from '../nodes.ts';
import { UIObject } from '../object.ts';
import { findArt, UIPackage } from '../files/package.ts';
import { share } from '../lists/rows.ts';

/** Picture files with more pixels are freed with the last object that shows them. Smaller ones are icons: they stay for the next use. */
const LARGE = 100_000;

/** Frees a large file that nothing shows. If it is still loading, this is decided after its arrival, since other objects may show it by then. */
function letGo(url: string): void {
  const picture = files.get(url);
  if (!picture) return void files.awaited(url)?.then((ok) => ok && setTimeout(letGo, 0, url));
  if (picture instanceof Picture && !picture.locked && picture.width * picture.height > LARGE) freePicture(url);
}

/** Shows what `url` names: a package item, a picture file, or nothing. */
export class UILoader extends UIObject implements ArtViewer {
  /** The component or clip that is shown, when the address is not a picture. */
  content: UIObject | null = null;
  private wanted = '';
  private art: Art | null = null;
  private node: BoxSprite | NineSliceSprite | null = null;
  private look: LoaderData = {};
  /** Large files shown before. They are freed only with this object, since it may show them again. */
  private former: Set<string> | null = null;
  private tint = '';

  setup(data: LoaderData): void {
    this.look = { ...data };
    this.tint = data.color ?? '';
    this.arrange();
  }

  get url(): string {
    return this.wanted;
  }
  set url(url: string) {
    const address = url ?? '';
    this.gears?.note('icon', address);
    // A file may have been freed with the scene that loaded it. Setting the same address again loads it again.
    const isLost = this.art && !this.art.image && !address.startsWith('ui://');
    if (address === this.wanted && !isLost && (this.art || this.content || !address)) return;
    if (this.isDisposed) return;
    if (this.mayBeLarge()) (this.former ??= new Set()).add(this.wanted);
    this.wanted = address;
    this.clear();
    if (address) this.load(address);
  }
  get src(): string {
    return this.url;
  }
  set src(url: string) {
    this.url = url;
  }
  override get icon(): string {
    return this.url;
  }
  override set icon(url: string) {
    this.url = url;
  }
  get color(): string {
    return this.tint;
  }
  set color(color: string) {
    this.tint = color;
    this.paint();
    this.gears?.note('color', color);
  }
  get fill(): NonNullable<LoaderData['fill']> {
    return this.look.fill ?? 'none';
  }
  set fill(fill: NonNullable<LoaderData['fill']>) {
    this.look.fill = fill;
    this.arrange();
  }

  private load(address: string): void {
    if (address.startsWith('ui://')) {
      const art = findArt(address);
      if (art) this.showArt(art);
      else this.showObject(UIPackage.createByUrl(address));
      return;
    }
    const held = files.get(address);
    if (held instanceof Picture && !held.destroyed) return this.showFile(held);
    void files.load([{ url: address, type: 'image' }]).then(() => {
      const picture = files.get(address);
      if (!this.isDisposed && this.wanted === address && !this.art && picture instanceof Picture) this.showFile(picture);
    });
  }
  private showFile(picture: Picture): void {
    if (this.look.pixelated === false) picture.pixelated = false;
    this.showArt(fileArt(picture));
  }
  private showArt(art: Art): void {
    this.art = art;
    art.hold(this);
    this.node = pictureNode(art);
    this.display.addChildAt(this.node, 0);
    this.shownNow();
  }
  private showObject(content: UIObject | null): void {
    this.content = content;
    if (!content) return;
    this.display.addChildAt(content.display, 0);
    content.setStaged(this.onStage);
    this.shownNow();
  }
  private shownNow(): void {
    if (this.look.auto) this.resize(this.art?.width ?? this.content!.width, this.art?.height ?? this.content!.height);
    this.arrange();
    this.paint();
    this.emit('loaded');
  }

  private mayBeLarge(): boolean {
    const { art, wanted } = this;
    return !!wanted && !wanted.startsWith('ui://') && (!art || art.width * art.height > LARGE);
  }
  private clear(): void {
    this.node?.destroy();
    this.node = null;
    this.art?.release(this);
    this.art = null;
    this.content?.dispose();
    this.content = null;
  }

  protected override sizeChanged(): void {
    this.arrange();
  }
  private arrange(): void {
    const node = this.node ?? this.content?.display;
    if (!node) return;
    const { fill = 'none', align = 'center', valign = 'middle' } = this.look;
    const w = this.art?.width ?? this.content!.width;
    const h = this.art?.height ?? this.content!.height;
    let sx = this.width / w;
    let sy = this.height / h;
    if (fill === 'none') sx = sy = 1;
    else if (fill === 'fit') sx = sy = Math.min(sx, sy);
    else if (fill === 'cover') sx = sy = Math.max(sx, sy);
    else if (fill === 'fitWidth') sy = sx;
    else if (fill === 'fitHeight') sx = sy;
    if (this.node) sizeNode(this.node, w * sx, h * sy);
    else node.scale.set(sx, sy);
    node.position.set((this.width - w * sx) * share(align), (this.height - h * sy) * share(valign));
  }
  artChanged(): void {
    this.paint();
    this.arrange();
  }
  private paint(): void {
    if (this.content) this.content.grayed = this.looksGray;
    if (this.node) paintNode(this.node, this.art, this.tint, this.looksGray);
  }
  override grayChanged(): void {
    this.paint();
  }
  override get soft(): boolean {
    return true;
  }
  override hitTest(x: number, y: number): UIObject | null {
    return this.art || this.content || this.listensToTouch ? super.hitTest(x, y) : null;
  }
  override setStaged(on: boolean): void {
    super.setStaged(on);
    this.content?.setStaged(on);
  }

  override dispose(): void {
    if (this.isDisposed) return;
    const { wanted, former } = this, isLarge = this.mayBeLarge();
    this.clear();
    if (isLarge) letGo(wanted);
    former?.forEach(letGo);
    super.dispose();
  }
}
