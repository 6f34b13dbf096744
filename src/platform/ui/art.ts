import { DOMAdapter, Rectangle, Texture, TextureSource } from 'pixi.js';
import { loader } from '../load/loader.ts';
import { destroySource, type ImageLike, type Picture } from '../stage/texture.ts';

const EMPTY_SOURCE = Texture.EMPTY.source;

/** Sets a texture's pixels. Without any, the texture doesn't listen to its source: the empty source lives forever, and would keep every texture that has lost its pixels. */
function setSource(texture: Texture, source: TextureSource): void {
  texture.source = source;
  if (source === EMPTY_SOURCE) source.off('resize', texture.update, texture);
}

/** Something that shows a picture. It is notified when the pixels are loaded or freed. */
export interface ArtViewer {
  onArtChanged(): void;
}

/** A picture as windows use it: its texture, its logical size, its nine-slice borders. Its pixels may be freed and loaded again. */
export class Art {
  readonly texture: Texture;
  readonly width: number;
  readonly height: number;
  image: ImageLike | null = null;
  private grayTexture: Texture | null = null;
  private viewers = new Set<ArtViewer>();

  /** `frame` is in texture pixels, `nineSliceBorders` in logical pixels. */
  constructor(
    readonly frame: Rectangle,
    readonly scale = 1,
    readonly nineSliceBorders: readonly [number, number, number, number] | null = null,
    readonly isSmooth = false,
    private readonly onUsersChanged?: (delta: number) => void,
  ) {
    this.width = frame.width / scale;
    this.height = frame.height / scale;
    this.texture = new Texture({ source: EMPTY_SOURCE, frame, orig: new Rectangle(0, 0, this.width, this.height) });
    setSource(this.texture, EMPTY_SOURCE);
  }

  /** Sets the pixels, or removes them (null), and notifies everything that shows the picture. */
  setPixels(source: TextureSource | null, image: ImageLike | null): void {
    if (this.image === image && (!source || this.texture.source === source)) return;
    this.image = image;
    setSource(this.texture, source ?? EMPTY_SOURCE);
    this.texture.update();
    if (this.grayTexture) {
      if (this.grayTexture.source !== EMPTY_SOURCE) destroySource(this.grayTexture.source);
      setSource(this.grayTexture, this.createGraySource());
      this.grayTexture.update();
    }
    for (const v of this.viewers) v.onArtChanged();
  }

  /** Gray version of the picture: a texture of its own, because a filter would cost time in every frame. */
  get gray(): Texture {
    const { width, height } = this.frame;
    if (!this.grayTexture) {
      const source = this.createGraySource();
      this.grayTexture = new Texture({ source, frame: new Rectangle(0, 0, width, height), orig: this.texture.orig });
      setSource(this.grayTexture, source);
    }
    return this.grayTexture;
  }

  retain(viewer: ArtViewer): void {
    this.viewers.add(viewer);
    this.onUsersChanged?.(1);
  }
  release(viewer: ArtViewer): void {
    this.viewers.delete(viewer);
    this.onUsersChanged?.(-1);
    if (!this.viewers.size) this.onUnused?.();
  }
  get isShown(): boolean {
    return this.viewers.size > 0;
  }
  /** Called when nothing shows the picture any more. */
  onUnused: (() => void) | null = null;

  private createGraySource(): TextureSource {
    if (!this.image) return EMPTY_SOURCE;
    const { x, y, width, height } = this.frame;
    const canvas = DOMAdapter.get().createCanvas(width, height);
    const c = canvas.getContext('2d') as CanvasRenderingContext2D;
    const draw = () => c.drawImage(this.image as CanvasImageSource, x, y, width, height, 0, 0, width, height);
    draw();
    c.globalCompositeOperation = 'saturation';
    c.fillStyle = '#808080';
    c.fillRect(0, 0, width, height);
    c.globalCompositeOperation = 'destination-in';
    draw();
    return createCanvasSource(canvas, this.isSmooth);
  }
}

const artsByPicture = new WeakMap<Picture, Art>();

/** Returns the `Art` for a picture file, the same one at every call. */
export function getFileArt(picture: Picture): Art {
  let art = artsByPicture.get(picture);
  if (!art) {
    art = new Art(new Rectangle(0, 0, picture.width, picture.height), 1, null, !picture.pixelated);
    const made = art;
    art.setPixels(picture.ui(), picture.image);
    picture.ui().once('destroy', () => made.setPixels(null, null));
    artsByPicture.set(picture, art);
  }
  return art;
}

/** Frees a picture file as soon as no window shows it any more. */
export function freePicture(url: string): void {
  const picture = loader.get<Picture>(url);
  // Still loading: try again once it has arrived and the objects that wait for it have had the chance to show it.
  if (!picture) return void loader.pendingLoad(url)?.then((ok) => ok && setTimeout(freePicture, 0, url));
  const art = artsByPicture.get(picture);
  const free = () => void (loader.get(url) === picture && loader.drop(url, true));
  if (art?.isShown) art.onUnused = free;
  else free();
}

export function createCanvasSource(canvas: object, smooth: boolean): TextureSource {
  const { width, height } = canvas as HTMLCanvasElement;
  const source = new TextureSource({ resource: canvas, width, height, scaleMode: smooth ? 'linear' : 'nearest', alphaMode: 'premultiply-alpha-on-upload' });
  source.uploadMethodId = 'image';
  return source;
}

const WHITE = 0xffffff;

export function parseColor(color: string): number {
  if (!color) return WHITE;
  const hex = color.startsWith('#') ? color.slice(1) : color;
  const long = hex.length === 3 ? hex.replace(/./g, '$&$&') : hex.slice(-6);
  const n = Number.parseInt(long, 16);
  return Number.isNaN(n) ? WHITE : n;
}

export function formatColor(color: number): string {
  return `#${color.toString(16).padStart(6, '0')}`;
}

export function grayColor(color: number): number {
  const l = Math.round(((color >> 16) & 255) * 0.3 + ((color >> 8) & 255) * 0.59 + (color & 255) * 0.11);
  return (l << 16) | (l << 8) | l;
}
