import type { NineSliceSprite } from 'pixi.js';
import { loader as files, RETRY_MS } from '../../load/loader.ts';
import { Picture } from '../../stage/texture.ts';
import { type Art, type ArtViewer, getFileArt, freePicture } from '../art.ts';
import type { LoaderData } from '../files/format.ts';
import { type BoxSprite, paintNode, createPictureNode, resizeNode } from '../nodes.ts';
import { UIObject } from '../object.ts';
import { findArt, UIPackage } from '../files/package.ts';
import { getAlignFactor } from '../lists/rows.ts';

/** Picture files with more pixels are freed with the last object that shows them. Smaller ones are icons: they stay for the next use. */
const MAX_ICON_PIXELS = 100_000;

/** Frees a large file that nothing shows. If it is still loading, this is decided after its arrival, since other objects may show it by then. */
function freeIfLarge(url: string): void {
  const picture = files.get(url);
  if (!picture) return void files.pendingLoad(url)?.then((ok) => ok && setTimeout(freeIfLarge, 0, url));
  if (picture instanceof Picture && !picture.isLocked && picture.width * picture.height > MAX_ICON_PIXELS) freePicture(url);
}

/** Shows what `url` names: a package item, a picture file, or nothing. */
export class UILoader extends UIObject implements ArtViewer {
  /** The component or clip that is shown, when the address is not a picture. */
  content: UIObject | null = null;
  private wantedUrl = '';
  /** Until then, the same file isn't asked for again, as in `performance.now()`. */
  private retryAt = 0;
  private art: Art | null = null;
  private node: BoxSprite | NineSliceSprite | null = null;
  private settings: LoaderData = {};
  /** Large files shown before. They are freed only with this object, since it may show them again. */
  private formerUrls: Set<string> | null = null;
  private tint = '';

  setup(data: LoaderData): void {
    this.settings = { ...data };
    this.tint = data.color ?? '';
    this.arrange();
  }

  get url(): string {
    return this.wantedUrl;
  }
  set url(url: string) {
    const address = url ?? '';
    this.gears?.storeValue('icon', address);
    // A file may have been freed with the scene that loaded it. Setting the same address again loads it again.
    const isLost = this.art && !this.art.image && !address.startsWith('ui://');
    if (address === this.wantedUrl && !isLost && (this.art || this.content || !address || performance.now() < this.retryAt)) return;
    if (this.isDisposed) return;
    if (this.mayBeLarge()) (this.formerUrls ??= new Set()).add(this.wantedUrl);
    this.wantedUrl = address;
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
    this.gears?.storeValue('color', color);
  }
  get fill(): NonNullable<LoaderData['fill']> {
    return this.settings.fill ?? 'none';
  }
  set fill(fill: NonNullable<LoaderData['fill']>) {
    this.settings.fill = fill;
    this.arrange();
  }

  private load(address: string): void {
    this.retryAt = 0;
    if (address.startsWith('ui://')) {
      const art = findArt(address);
      if (art) this.showArt(art);
      else this.showObject(UIPackage.createByUrl(address));
      return;
    }
    const held = files.get(address);
    if (held instanceof Picture && !held.destroyed) return this.showFile(held);
    this.retryAt = performance.now() + RETRY_MS;
    void files.load([{ url: address, type: 'image' }]).then(() => {
      const picture = files.get(address);
      if (!this.isDisposed && this.wantedUrl === address && !this.art && picture instanceof Picture) this.showFile(picture);
    });
  }
  private showFile(picture: Picture): void {
    if (this.settings.pixelated === false) picture.pixelated = false;
    this.showArt(getFileArt(picture));
  }
  private showArt(art: Art): void {
    this.art = art;
    art.retain(this);
    this.node = createPictureNode(art);
    this.display.addChildAt(this.node, 0);
    this.finishShowing();
  }
  private showObject(content: UIObject | null): void {
    this.content = content;
    if (!content) return;
    this.display.addChildAt(content.display, 0);
    content.setOnStage(this.isOnStage);
    this.finishShowing();
  }
  private finishShowing(): void {
    if (this.settings.auto) this.resize(this.art?.width ?? this.content!.width, this.art?.height ?? this.content!.height);
    this.arrange();
    this.paint();
    this.emit('loaded');
  }

  private mayBeLarge(): boolean {
    const { art, wantedUrl } = this;
    return !!wantedUrl && !wantedUrl.startsWith('ui://') && (!art || art.width * art.height > MAX_ICON_PIXELS);
  }
  private clear(): void {
    this.node?.destroy();
    this.node = null;
    this.art?.release(this);
    this.art = null;
    this.content?.dispose();
    this.content = null;
  }

  protected override onSizeChanged(): void {
    this.arrange();
  }
  private arrange(): void {
    const node = this.node ?? this.content?.display;
    if (!node) return;
    const { fill = 'none', align = 'center', valign = 'middle' } = this.settings;
    const w = this.art?.width ?? this.content!.width;
    const h = this.art?.height ?? this.content!.height;
    let sx = this.width / w;
    let sy = this.height / h;
    if (fill === 'none') sx = sy = 1;
    else if (fill === 'fit') sx = sy = Math.min(sx, sy);
    else if (fill === 'cover') sx = sy = Math.max(sx, sy);
    else if (fill === 'fitWidth') sy = sx;
    else if (fill === 'fitHeight') sx = sy;
    if (this.node) resizeNode(this.node, w * sx, h * sy);
    else node.scale.set(sx, sy);
    node.position.set((this.width - w * sx) * getAlignFactor(align), (this.height - h * sy) * getAlignFactor(valign));
  }
  onArtChanged(): void {
    this.paint();
    this.arrange();
  }
  private paint(): void {
    if (this.content) this.content.grayed = this.looksGray;
    if (this.node) paintNode(this.node, this.art, this.tint, this.looksGray);
  }
  override onGrayChanged(): void {
    this.paint();
  }
  override get letsTapsThrough(): boolean {
    return true;
  }
  override hitTest(x: number, y: number): UIObject | null {
    return this.art || this.content || this.listensToTouch ? super.hitTest(x, y) : null;
  }
  override setOnStage(on: boolean): void {
    super.setOnStage(on);
    this.content?.setOnStage(on);
  }

  override dispose(): void {
    if (this.isDisposed) return;
    const { wantedUrl, formerUrls } = this, isLarge = this.mayBeLarge();
    this.clear();
    if (isLarge) freeIfLarge(wantedUrl);
    formerUrls?.forEach(freeIfLarge);
    super.dispose();
  }
}
