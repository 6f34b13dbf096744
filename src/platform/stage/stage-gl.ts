import 'pixi.js/unsafe-eval';
// What a renderer can draw is settled when it is made; code that loads later cannot add to it.
import 'pixi.js/filters';
import 'pixi.js/graphics';
import 'pixi.js/mesh';
import 'pixi.js/sprite-nine-slice';
import 'pixi.js/sprite-tiling';
import { type Container, GlProgram, type RenderGroup, WebGLRenderer as Renderer2D } from 'pixi.js';
import type { WebGLRenderer as Renderer3D } from 'three';
import { batches, painting } from './texture.ts';

export type { Renderer2D, Renderer3D };
/** Draws 3D into a context that is there already. */
export type Maker3D = (canvas: HTMLCanvasElement, context: WebGL2RenderingContext) => Renderer3D;

export async function createRenderer(canvas: HTMLCanvasElement): Promise<Renderer2D> {
  const context = canvas.getContext('webgl2', { alpha: false, antialias: false, depth: true, stencil: true, powerPreference: 'high-performance' });
  if (!context) throw new Error('no WebGL 2');
  // Phones take PixiJS at its word, and find a place in a large picture by ten binary digits: letters blur, and rows of pixels double.
  GlProgram.defaultOptions.preferredFragmentPrecision = 'highp';
  const pixi = new Renderer2D();
  await pixi.init({ canvas, context, clearBeforeRender: false, backgroundAlpha: 0, antialias: false, skipExtensionImports: true });
  const { globalUniforms } = pixi, start = globalUniforms.start.bind(globalUniforms);
  // The one call between gathering and drawing.
  globalUniforms.start = (options) => {
    painting.send();
    start(options);
  };
  // The stage brings the pointers itself, in its own order.
  pixi.events.setTargetElement(null as never);
  return pixi;
}

/** What shows for a moment where a scene's windows are still on their way: their own paper, not a black hole. */
const PAPER = 0xf2e2c2;

/** Each renderer remembers what it set in the context, so it must forget that before it draws after the other. */
export function drawFrame(three: Renderer3D | null, pixi: Renderer2D, draw3d: (three: Renderer3D) => void, ui: Container): void {
  if (three) {
    three.resetState();
    three.setRenderTarget(null);
    three.setClearColor(PAPER, 1);
    three.clear();
    draw3d(three);
    // Also puts the upload flags back, which PixiJS takes for granted.
    three.resetState();
    pixi.resetState();
  }
  if (batches.areStale && ui.renderGroup) {
    batches.areStale = false;
    buildAnew(ui.renderGroup);
  }
  pixi.render({ container: ui, clear: !three });
}

function buildAnew(group: RenderGroup): void {
  group.structureDidChange = true;
  for (const inner of group.renderGroupChildren) buildAnew(inner);
}
