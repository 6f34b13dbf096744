/*
 * Swaps the browser parts of PixiJS' adapter for a Node canvas, before any text is measured.
 */
import { BrowserAdapter, DOMAdapter } from 'pixi.js';
import { getNodeCanvas } from '../load/loader-node.ts';

/** Lets PixiJS measure and draw text in Node. */
export function initPixiInNode(): void {
  const { createCanvas } = getNodeCanvas();
  // PixiJS expects the context's class, which is taken from a throwaway canvas.
  const context = createCanvas(1, 1).getContext('2d')!.constructor;
  DOMAdapter.set({
    ...BrowserAdapter,
    createCanvas: (width = 1, height = 1) => createCanvas(width, height),
    getCanvasRenderingContext2D: () => context,
    getFontFaceSet: () => null,
    getNavigator: () => ({ userAgent: 'node', gpu: null }),
    getBaseUrl: () => '',
  });
}
