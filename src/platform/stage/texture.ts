import { ImageSource, TextureSource } from 'pixi.js';
import type { Texture } from 'three';

export type ImageLike = HTMLImageElement | HTMLCanvasElement | ImageBitmap;

/** What three.js does for pictures, once it is there. */
export const textures3d = {
  make: (_picture: Picture): Texture => {
    throw new Error('3D has not loaded yet');
  },
  style: (_texture: Texture, _nearest: boolean, _repeats: boolean): void => {},
};

/** Sprites are drawn in batches, and a batch names its sources until it is built anew, also those that no sprite shows any more. */
export const batches = { areStale: false };
/** Texts are painted within a frame's time: until the new ones are done, the last picture stays. What PixiJS finds unpainted while it gathers must be on the video card before it draws. */
export const painting = { isDone: () => true, send: () => {} };
/** Every source of the stage ends here, or the next frame would draw what isn't there. */
export function endSource(source: TextureSource | null): void {
  if (!source) return;
  source.destroy();
  batches.areStale = true;
}

/**
 * One decoded picture for both renderers. Each uploads it when it first draws it, and again after a lost context:
 * the decoded image therefore stays in memory.
 */
export class Picture {
  /** Kept when unused pictures are freed. */
  locked = false;
  destroyed = false;
  private nearest = true;
  private repeats = false;
  private source: TextureSource | null = null;
  private texture: Texture | null = null;

  /** Asked of the browser's own object once: figures ask for them in every frame. */
  readonly width: number;
  readonly height: number;

  constructor(readonly url: string, readonly image: ImageLike) {
    this.width = image.width;
    this.height = image.height;
  }

  /** Nearest texel instead of smooth sampling. */
  get pixelated(): boolean {
    return this.nearest;
  }
  set pixelated(on: boolean) {
    if (on === this.nearest) return;
    this.nearest = on;
    this.applyStyle();
  }
  get repeat(): boolean {
    return this.repeats;
  }
  set repeat(on: boolean) {
    if (on === this.repeats) return;
    this.repeats = on;
    this.applyStyle();
  }

  /** For PixiJS; textures cut from it share it and must not destroy it. */
  ui(): TextureSource {
    if (!this.source) {
      const options = { resource: this.image, width: this.width, height: this.height, label: this.url };
      this.source = typeof document === 'undefined' ? new TextureSource(options) : new ImageSource(options);
      this.applyStyle();
    }
    return this.source;
  }

  /** For three.js; materials share it. */
  gl(): Texture {
    if (!this.texture) {
      this.texture = textures3d.make(this);
      this.applyStyle();
    }
    return this.texture;
  }

  destroy(): void {
    if (this.destroyed) return;
    this.destroyed = true;
    endSource(this.source);
    this.texture?.dispose();
    this.source = this.texture = null;
  }

  private applyStyle(): void {
    if (this.source) {
      this.source.style.scaleMode = this.nearest ? 'nearest' : 'linear';
      this.source.style.addressMode = this.repeats ? 'repeat' : 'clamp-to-edge';
      this.source.style.update();
    }
    if (this.texture) textures3d.style(this.texture, this.nearest, this.repeats);
  }
}
