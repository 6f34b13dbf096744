import 'pixi.js/unsafe-eval';
// PixiJS' features must be imported before the renderer is created; they can't be added later.
import 'pixi.js/filters';
import 'pixi.js/graphics';
import 'pixi.js/mesh';
import 'pixi.js/sprite-nine-slice';
import 'pixi.js/sprite-tiling';
import { type Container, GlProgram, type RenderGroup, WebGLRenderer as Renderer2D } from 'pixi.js';
import type { WebGLRenderer as Renderer3D } from 'three';
import { batches, textPainter } from './texture.ts';

export type { Renderer2D, Renderer3D };
/** Creates the three.js renderer for an existing WebGL context. */
export type Renderer3DFactory = (canvas: HTMLCanvasElement, context: WebGL2RenderingContext) => Renderer3D;

export async function createRenderer(canvas: HTMLCanvasElement): Promise<Renderer2D> {
  const context = canvas.getContext('webgl2', { alpha: false, antialias: false, depth: true, stencil: true, powerPreference: 'high-performance' });
  if (!context) throw new Error('this browser offers no WebGL 2');
  // By default PixiJS asks for medium precision only. On phones that is too coarse for positions in large textures:
  // letters blur, and rows of pixels double.
  GlProgram.defaultOptions.preferredFragmentPrecision = 'highp';
  const pixi = new Renderer2D();
  await pixi.init({ canvas, context, clearBeforeRender: false, backgroundAlpha: 0, antialias: false, skipExtensionImports: true });
  const { globalUniforms } = pixi, start = globalUniforms.start.bind(globalUniforms);
  // PixiJS calls this after it has collected what to draw and before it draws: the moment to upload new texts.
  globalUniforms.start = (options) => {
    textPainter.send();
    start(options);
  };
  // PixiJS must not listen to the canvas itself: `Input` passes on the pointer events, in its own order.
  pixi.events.setTargetElement(null as never);
  return pixi;
}

/** Background colour, seen for a moment while a scene is still loading. It matches the paper colour of the windows. */
const BACKGROUND_COLOR = 0xf2e2c2;

/** Each renderer remembers the state that it set in the shared context. It must forget that state before it draws after the other one. */
export function drawFrame(three: Renderer3D | null, pixi: Renderer2D, draw3d: (three: Renderer3D) => void, ui: Container): void {
  if (three) {
    three.resetState();
    three.setRenderTarget(null);
    three.setClearColor(BACKGROUND_COLOR, 1);
    three.clear();
    draw3d(three);
    // Also resets the texture upload settings to the defaults that PixiJS expects.
    three.resetState();
    pixi.resetState();
  }
  if (batches.areStale && ui.renderGroup) {
    batches.areStale = false;
    requestRebuild(ui.renderGroup);
  }
  pixi.render({ container: ui, clear: !three });
}

function requestRebuild(group: RenderGroup): void {
  group.structureDidChange = true;
  for (const inner of group.renderGroupChildren) requestRebuild(inner);
}
