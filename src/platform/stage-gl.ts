import 'pixi.js/unsafe-eval';
// What a renderer can draw is settled when it is made; code that loads later cannot add to it.
import 'pixi.js/filters';
import 'pixi.js/graphics';
import 'pixi.js/mesh';
import 'pixi.js/sprite-nine-slice';
import 'pixi.js/sprite-tiling';
import { type Container, WebGLRenderer as Renderer2D } from 'pixi.js';
import { ColorManagement, LinearSRGBColorSpace, WebGLRenderer as Renderer3D } from 'three';

export type { Renderer2D, Renderer3D };

/** Both renderers on one context: three.js makes it, PixiJS joins. Colours pass through unconverted in both. */
export async function createRenderers(canvas: HTMLCanvasElement): Promise<{ three: Renderer3D; pixi: Renderer2D }> {
  ColorManagement.enabled = false;
  const three = new Renderer3D({ canvas, antialias: false, stencil: true, alpha: false, powerPreference: 'high-performance' });
  three.outputColorSpace = LinearSRGBColorSpace;
  three.autoClear = false;
  const pixi = new Renderer2D();
  await pixi.init({
    canvas,
    context: three.getContext() as WebGL2RenderingContext,
    clearBeforeRender: false,
    backgroundAlpha: 0,
    antialias: false,
    skipExtensionImports: true,
  });
  // The stage brings the pointers itself, in its own order.
  pixi.events.setTargetElement(null as never);
  return { three, pixi };
}

/** Each renderer remembers what it set in the context, so it must forget that before it draws after the other. */
export function drawFrame(three: Renderer3D, pixi: Renderer2D, draw3d: () => void, ui: Container): void {
  three.resetState();
  three.setRenderTarget(null);
  three.clear();
  draw3d();
  // Also puts the upload flags back, which PixiJS takes for granted.
  three.resetState();
  pixi.resetState();
  pixi.render({ container: ui, clear: false });
}
