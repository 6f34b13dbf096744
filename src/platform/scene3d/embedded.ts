import { type Container, ExternalSource, Sprite, Texture } from 'pixi.js';
import { OrthographicCamera, type Scene, type WebGLRenderer, WebGLRenderTarget } from 'three';
import type { Renderer2D } from '../stage/stage-gl.ts';
import { type Stage, stage } from '../stage/stage.ts';
import { endSource } from '../stage/texture.ts';
import { fitCamera } from './camera.ts';
import { Node3D } from './node.ts';
import { drawScene, SceneView } from './scene.ts';

/** World units that the view is high. */
const HEIGHT = 10;
/** PixiJS' name for a picture that stands on its head, as everything does that three.js draws into a texture. */
const UPSIDE_DOWN = 8;
/** PixiJS would ask the video card whether the texture is its own, and the game would stand still until everything before is drawn. */
const trusting = (renderer: Renderer2D) => Object.create(renderer, { gl: { value: null } }) as Renderer2D;

/**
 * A small 3D scene inside a window: drawn into a texture, shown as a sprite, so that it lies between the window's other parts.
 * It ends when its parent does.
 */
export class Embedded3D extends SceneView {
  readonly sprite = new Sprite(Texture.EMPTY);
  private target: WebGLRenderTarget | null = null;
  private source: ExternalSource | null = null;

  /** Covers the area from the parent's left top corner. */
  constructor(parent: Container, readonly width: number, readonly height: number) {
    super();
    this.eye = this.add(new Node3D('Main Camera', new OrthographicCamera(-1, 1, HEIGHT / 2, -HEIGHT / 2, 0.1, 1000)));
    this.eye.localPosition.z = 100;
    this.sprite.eventMode = 'none';
    parent.addChild(this.sprite);
    this.sprite.once('removed', () => this.destroy());
    stage.onContextRestored(this, this.release);
    this.show();
  }

  /** World units in one logical pixel of the window. */
  get unitsPerPixel(): number {
    return HEIGHT / Math.max(1, this.height);
  }

  override render(renderer: WebGLRenderer, on: Stage): void {
    this.sprite.visible = this.active;
    if (!this.active || !this.isSeen() || this.width < 1 || this.height < 1) return;
    const target = this.prepare(renderer, on);
    const camera = this.eye!.lens!;
    fitCamera(camera, this.width, this.height);
    renderer.setRenderTarget(target);
    renderer.setClearColor(0x000000, 0);
    renderer.clear();
    drawScene(renderer, this.object as Scene, camera);
    renderer.setRenderTarget(null);
  }

  override destroy(): void {
    if (this.destroyed) return;
    super.destroy();
    stage.offAll(this);
    this.release();
    if (!this.sprite.destroyed) this.sprite.destroy();
  }

  private isSeen(): boolean {
    let top: Container | null = this.sprite;
    for (; top && top !== stage.ui; top = top.parent) if (!top.visible) return false;
    return top === stage.ui;
  }

  private prepare(renderer: WebGLRenderer, { renderer2d }: Stage): WebGLRenderTarget {
    const resolution = renderer.getPixelRatio();
    const width = Math.ceil(this.width * resolution);
    const height = Math.ceil(this.height * resolution);
    if (this.target?.width === width && this.target.height === height) return this.target;
    this.release();
    this.target = new WebGLRenderTarget(width, height);
    renderer.initRenderTarget(this.target);
    const { __webglTexture } = renderer.properties.get(this.target.texture) as { __webglTexture: WebGLTexture };
    this.source = new ExternalSource({ resource: __webglTexture, renderer: trusting(renderer2d!), width, height });
    this.sprite.texture = new Texture({ source: this.source, rotate: UPSIDE_DOWN });
    this.sprite.setSize(this.width, this.height);
    return this.target;
  }

  private release(): void {
    if (!this.target) return;
    if (!this.sprite.destroyed) {
      this.sprite.texture.destroy();
      this.sprite.texture = Texture.EMPTY;
    }
    endSource(this.source);
    this.target.dispose();
    this.target = this.source = null;
  }
}
