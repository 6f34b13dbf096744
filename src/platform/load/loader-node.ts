import type { ImageLike } from '../stage/texture.ts';

/** The canvas package that replaces the browser's canvas, images and fonts in Node. It is loaded at run time, to keep it out of page bundles. */
interface NodeCanvas {
  createCanvas(width: number, height: number): HTMLCanvasElement;
  loadImage(data: Uint8Array): Promise<ImageLike>;
  GlobalFonts: { register(data: Uint8Array, family: string): unknown };
}

export const isNode = typeof document === 'undefined' && typeof process !== 'undefined' && !!process.versions?.node;

// PixiJS reads `navigator.userAgent` while it is imported, but Node 20 has no `navigator`. So import this file before PixiJS.
if (isNode && !globalThis.navigator) Object.defineProperty(globalThis, 'navigator', { value: { userAgent: 'node', platform: '' }, configurable: true });

let canvas: NodeCanvas | undefined;

export function getNodeCanvas(): NodeCanvas {
  canvas ??= process.getBuiltinModule('module').createRequire(`${process.cwd()}/`)('@napi-rs/canvas') as NodeCanvas;
  return canvas;
}

export function readLocalFile(path: string): Promise<Uint8Array> {
  return process.getBuiltinModule('fs').promises.readFile(decodeURI(path));
}
