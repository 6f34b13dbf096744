import type { ImageLike } from '../stage/texture.ts';

/** What the client uses in Node in place of a browser: files, a canvas, fonts. Reached at run time only, so that page bundles hold none of it. */
interface NodeCanvas {
  createCanvas(width: number, height: number): HTMLCanvasElement;
  loadImage(data: Uint8Array): Promise<ImageLike>;
  GlobalFonts: { register(data: Uint8Array, family: string): unknown };
}

export const inNode = typeof document === 'undefined' && typeof process !== 'undefined' && !!process.versions?.node;

// PixiJS asks for the browser's name while it is imported; Node 20 has none. Import this file before PixiJS.
if (inNode && !globalThis.navigator) Object.defineProperty(globalThis, 'navigator', { value: { userAgent: 'node', platform: '' }, configurable: true });

let canvas: NodeCanvas | undefined;

export function nodeCanvas(): NodeCanvas {
  canvas ??= process.getBuiltinModule('module').createRequire(`${process.cwd()}/`)('@napi-rs/canvas') as NodeCanvas;
  return canvas;
}

export function readLocalFile(path: string): Promise<Uint8Array> {
  return process.getBuiltinModule('fs').promises.readFile(decodeURI(path));
}
