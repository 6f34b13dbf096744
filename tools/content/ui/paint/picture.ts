import type { Canvas, SKRSContext2D } from '@napi-rs/canvas';

/** A picture of a package, drawn when the atlas is packed. Sizes in logical pixels. */
export interface Picture {
  name: string;
  w: number;
  h: number;
  /** Texture pixels per logical pixel. */
  scale: number;
  nine?: [number, number, number, number];
  smooth: boolean;
  /** Changes whenever the picture would look different. */
  key: string;
  paint(pen: SKRSContext2D, canvas: Canvas): void | Promise<void>;
}
