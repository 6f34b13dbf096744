import { BrowserAdapter, DOMAdapter } from 'pixi.js';
import { nodeCanvas } from '../load/loader-node.ts';

/** Lets PixiJS measure and draw text in Node. */
export function prepareNode(): void {
  const { createCanvas } = nodeCanvas();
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
