import { isNode } from '../load/loader-node.ts';
import { Container, Texture } from 'pixi.js';
import { runFrame } from './frame.ts';
import { Input, type StagePointer } from './input.ts';
import { Listeners } from '../listeners.ts';
import { createRenderer, drawFrame, type Renderer3DFactory, type Renderer2D, type Renderer3D } from './stage-gl.ts';
import { initPixiInNode } from './stage-node.ts';
import { textPainter, type Picture } from './texture.ts';

export type { StagePointer };
/** `drawn`: a new picture is on the screen. */
type StageEvent = 'down' | 'move' | 'up' | 'click' | 'over' | 'out' | 'resize' | 'wheel' | 'blur' | 'focus' | 'drawn';

/** Something in 3D that is drawn below the windows. */
export interface View3D {
  render(renderer: Renderer3D, stage: Stage): void;
}

const DESIGN_WIDTH = 640;
const DESIGN_HEIGHT = 1136;
/** Shortest time between two frames. Faster screens must not speed up the game, because some movement is counted in frames. */
const MIN_FRAME_MS = { fast: 1000 / 60, slow: 1000 / 30 };
/** If the updates of a frame took longer than this, as when a window is built, drawing waits for the next frame, so that taps are handled sooner. */
const LONG_UPDATE_MS = 50;
const KEYBOARD_CLOSE_MS = 1000;

export class Stage {
  /** Logical size; the height follows the screen. */
  width = DESIGN_WIDTH;
  height = DESIGN_HEIGHT;
  /** Canvas CSS pixels per logical pixel. */
  scale = 1;
  /** Draws at the full resolution of the device. If false, draws one pixel for each CSS pixel. */
  isFullResolution = true;
  multiTouch = false;
  frameMode: 'fast' | 'slow' = 'fast';
  readonly ui = new Container({ label: 'stage' });
  readonly views: View3D[] = [];
  canvas: HTMLCanvasElement | null = null;
  /** Last size of the page without an on-screen keyboard, in CSS pixels. */
  private pageSize = { width: 0, height: 0 };
  /** Whether an on-screen keyboard has made the page smaller. */
  private isCutByKeyboard = false;
  /** `devicePixelRatio` at the last layout. */
  private pixelDensity = 0;
  renderer3d: Renderer3D | null = null;
  renderer2d: Renderer2D | null = null;
  private events = new Listeners<StageEvent | 'restored'>();
  readonly input = new Input(this);
  private renderer3dFactory: Renderer3DFactory | null = null;
  private lastFrameAt = 0;
  private nextFrameAt = 0;
  private isDrawDelayed = false;

  async init(canvas: HTMLCanvasElement): Promise<void> {
    this.canvas = canvas;
    this.renderer2d = await createRenderer(canvas);
    if (this.renderer3dFactory) this.connect3d(this.renderer3dFactory);
    this.updateLayout();
    addEventListener('resize', () => this.updateLayout());
    // The keyboard stays open when the focus moves to another field. If the page is still smaller some time after a field has lost the focus,
    // no keyboard is the reason, and `updateLayout` accepts the new size.
    const fit = () => window.innerHeight < this.pageSize.height && this.updateLayout();
    addEventListener('focusin', fit);
    addEventListener('focusout', () => setTimeout(fit, KEYBOARD_CLOSE_MS));
    this.input.listen(canvas);
    document.addEventListener('visibilitychange', () => this.emit(document.hidden ? 'blur' : 'focus'));
    canvas.addEventListener('webglcontextrestored', () => this.events.emit('restored'));
    this.lastFrameAt = this.nextFrameAt = performance.now();
    requestAnimationFrame(this.onFrame);
  }

  /** Connects three.js. It is loaded after the start, together with the game's code; until then only windows are drawn. */
  connect3d(maker: Renderer3DFactory): void {
    this.renderer3dFactory = maker;
    if (!this.renderer2d) return;
    this.renderer3d = maker(this.canvas!, this.renderer2d.gl);
    this.resizeBuffers();
  }

  /** Sets up everything but drawing, for tests in Node. There, `runFrame` lets time pass. */
  initHeadless(width = DESIGN_WIDTH, height = DESIGN_HEIGHT): void {
    if (isNode) initPixiInNode();
    this.resize(width, height, 1);
  }

  on(type: StageEvent, owner: unknown, fn: (e: StagePointer) => void, args?: readonly unknown[]): void {
    this.events.on(type, owner, fn, args);
  }
  once(type: StageEvent, owner: unknown, fn: () => void): void {
    this.events.once(type, owner, fn);
  }
  off(type: StageEvent, owner: unknown, fn: (e: StagePointer) => void): void {
    this.events.off(type, owner, fn);
  }
  offAll(owner: unknown): void {
    this.events.offAll(owner);
  }
  emit(type: StageEvent, e?: StagePointer): void {
    this.events.emit(type, e);
  }
  /** Calls back when a lost WebGL context has been restored. Pictures are uploaded again automatically, but textures that code has drawn into are empty. */
  onContextRestored(owner: unknown, fn: () => void): void {
    this.events.on('restored', owner, fn);
  }
  get listenerCount(): number {
    return this.events.count;
  }
  get listenerRegistrations(): string[] {
    return this.events.registrations;
  }

  /** Uploads a picture to the video card ahead of time, so that the window that first shows it doesn't have to wait. */
  upload(picture: Picture): void {
    this.renderer2d?.texture.initSource(picture.ui());
  }

  /** Uploads a white picture, destroys it, and returns whether it really was white on the video card. */
  checkWhiteUpload(picture: Picture): boolean {
    const seen = this.renderer2d?.texture.getPixels(new Texture({ source: picture.ui() })).pixels[0];
    picture.destroy();
    // To prevent fingerprinting, some browsers slightly change the pixels that a page reads.
    return !!seen && seen > 127;
  }

  /** Draws now, without letting time pass. While new texts are still being painted, it draws only if the canvas is blank. */
  draw(isBlank = false): void {
    const { renderer3d, renderer2d } = this;
    if (!renderer2d || renderer2d.gl.isContextLost() || !(isBlank || textPainter.isDone())) return;
    drawFrame(renderer3d, renderer2d, this.draw3d, this.ui);
    this.emit('drawn');
  }
  private draw3d = (three: Renderer3D) => {
    for (const view of this.views) view.render(three, this);
  };

  private onFrame = (now: number) => {
    requestAnimationFrame(this.onFrame);
    const every = MIN_FRAME_MS[this.frameMode];
    // Browser frames come a little early or late. A tolerance of a tenth of a frame keeps 60 Hz screens from skipping one.
    if (now < this.nextFrameAt - every / 10) return;
    this.nextFrameAt = Math.max(this.nextFrameAt + every, now);
    const passed = Math.max(0, now - this.lastFrameAt);
    this.lastFrameAt = now;
    // When the browser window moves to a screen with another pixel density, not every browser raises "resize".
    if (window.devicePixelRatio !== this.pixelDensity) this.updateLayout();
    const began = performance.now();
    runFrame(passed);
    this.isDrawDelayed = !this.isDrawDelayed && performance.now() - began > LONG_UPDATE_MS;
    if (!this.isDrawDelayed) this.draw();
  };

  /** Centres the game on the page. If the page is wider than the game's design, the game fills a column of it, so that no window is cut off. */
  private updateLayout(): void {
    const { innerWidth, innerHeight } = window, { pageSize } = this, canvas = this.canvas!;
    this.pixelDensity = window.devicePixelRatio;
    const field = document.activeElement?.closest<HTMLElement>('input, textarea');
    if (field && innerWidth === pageSize.width && innerHeight < pageSize.height) {
      // An on-screen keyboard has opened: the game keeps its size, and the canvas moves up to show the text field in the middle of the visible part.
      const place = field.getBoundingClientRect().top - canvas.getBoundingClientRect().top;
      canvas.style.top = `${Math.min(0, Math.max(innerHeight - pageSize.height, innerHeight / 2 - place))}px`;
      this.isCutByKeyboard = true;
      this.emit('resize');
      return;
    }
    // The back key closes the keyboard but leaves the focus in the field. The focus must go, or the next smaller page would be taken for a keyboard.
    // `isCutByKeyboard` matters because some keyboards cover the page without resizing it, and "resize" may be raised all the same.
    if (this.isCutByKeyboard && innerWidth === pageSize.width && innerHeight === pageSize.height) field?.blur();
    this.isCutByKeyboard = false;
    this.pageSize = { width: innerWidth, height: innerHeight };
    const cssWidth = Math.min(innerWidth, (innerHeight * DESIGN_WIDTH) / DESIGN_HEIGHT);
    Object.assign(canvas.style, { position: 'fixed', top: '0', left: `${(innerWidth - cssWidth) / 2}px`, width: `${cssWidth}px`, height: `${innerHeight}px` });
    this.resize(DESIGN_WIDTH, (innerHeight * DESIGN_WIDTH) / cssWidth, cssWidth / DESIGN_WIDTH);
  }

  private resize(width: number, height: number, scale: number): void {
    this.width = width;
    this.height = Math.round(height);
    this.scale = scale;
    this.resizeBuffers();
    this.emit('resize');
    // A resized canvas is blank until the next frame.
    this.draw(true);
  }

  private resizeBuffers(): void {
    const resolution = this.scale * (this.isFullResolution ? (globalThis.devicePixelRatio ?? 1) : 1);
    this.renderer3d?.setDrawingBufferSize(this.width, this.height, resolution);
    this.renderer2d?.resize(this.width, this.height, resolution);
  }
}

export const stage = new Stage();
