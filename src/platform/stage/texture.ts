import { ImageSource, TextureSource } from 'pixi.js';
import type { Texture } from 'three';

export type ImageLike = HTMLImageElement | HTMLCanvasElement | ImageBitmap;

/** Functions that create and configure textures of three.js. `scene3d/renderer.ts` fills them in when it loads. */
export const textures3d = {
  make: (_picture: Picture): Texture => {
    throw new Error('3D has not loaded yet');
  },
  style: (_texture: Texture, _nearest: boolean, _repeats: boolean): void => {},
};

/** PixiJS draws sprites in batches. Until a batch is rebuilt, it uses the same texture sources, even destroyed ones. `areStale` requests a rebuild. */
export const batches = { areStale: false };
/**
 * Painting of new texts, set by `ui/letters/painting-queue.ts`. `isDone` paints as many as fit into a frame and returns whether all are painted; until
 * then the stage draws no new frame. `send` uploads painted texts to the video card. It also runs right before PixiJS draws.
 */
export const textPainter = { isDone: () => true, send: () => {} };
/** Destroys a texture source. Sources must not be destroyed in any other way, or the next frame would still try to draw them. */
export function destroySource(source: TextureSource | null): void {
  if (!source) return;
  source.destroy();
  batches.areStale = true;
}

/**
 * One decoded picture for both renderers. Each uploads it when it first draws it, and again after a lost context:
 * the decoded image therefore stays in memory.
 */
export class Picture {
  /** Whether the picture stays in memory when unused pictures are freed. */
  isLocked = false;
  destroyed = false;
  private isPixelated = true;
  private isRepeating = false;
  private source: TextureSource | null = null;
  private texture: Texture | null = null;

  /** `width` and `height` are copied, because figures need them in every frame and asking the browser's image is slow. */
  readonly width: number;
  readonly height: number;

  constructor(readonly url: string, readonly image: ImageLike) {
    this.width = image.width;
    this.height = image.height;
  }

  /** Whether the picture is drawn with sharp pixels (nearest texel) instead of smooth sampling. */
  get pixelated(): boolean {
    return this.isPixelated;
  }
  set pixelated(on: boolean) {
    if (on === this.isPixelated) return;
    this.isPixelated = on;
    this.applyStyle();
  }
  get repeat(): boolean {
    return this.isRepeating;
  }
  set repeat(on: boolean) {
    if (on === this.isRepeating) return;
    this.isRepeating = on;
    this.applyStyle();
  }

  /** Texture source for PixiJS. Textures cut from this source share it and must not destroy it. */
  ui(): TextureSource {
    if (!this.source) {
      const options = { resource: this.image, width: this.width, height: this.height, label: this.url };
      this.source = typeof document === 'undefined' ? new TextureSource(options) : new ImageSource(options);
      this.applyStyle();
    }
    return this.source;
  }

  /** Texture for three.js, shared by all materials that show the picture. */
  texture3d(): Texture {
    if (!this.texture) {
      this.texture = textures3d.make(this);
      this.applyStyle();
    }
    return this.texture;
  }

  destroy(): void {
    if (this.destroyed) return;
    this.destroyed = true;
    destroySource(this.source);
    this.texture?.dispose();
    this.source = this.texture = null;
  }

  private applyStyle(): void {
    if (this.source) {
      this.source.style.scaleMode = this.isPixelated ? 'nearest' : 'linear';
      this.source.style.addressMode = this.isRepeating ? 'repeat' : 'clamp-to-edge';
      this.source.style.update();
    }
    if (this.texture) textures3d.style(this.texture, this.isPixelated, this.isRepeating);
  }
}
