import { type Container, ExternalSource, Sprite, Texture } from 'pixi.js';
import { OrthographicCamera, type Scene, type WebGLRenderer, WebGLRenderTarget } from 'three';
import type { Renderer2D } from '../stage/stage-gl.ts';
import { type Stage, stage } from '../stage/stage.ts';
import { destroySource } from '../stage/texture.ts';
import { fitCamera } from './camera.ts';
import { Node3D } from './node.ts';
import { drawScene, SceneView } from './scene.ts';

/** Height of the view in world units. */
const VIEW_HEIGHT = 10;
/** PixiJS' code for "flipped vertically": three.js draws into textures upside down. */
const FLIPPED_VERTICALLY = 8;
/** Hides `gl` from PixiJS, which would otherwise ask the video card whether the texture is valid and make the game wait for the reply. */
const hideGl = (renderer: Renderer2D) => Object.create(renderer, { gl: { value: null } }) as Renderer2D;

/**
 * A small 3D scene inside a window. It is drawn into a texture and shown as a sprite, so that it can lie between other parts of the window.
 * It is destroyed when the sprite is removed from its parent.
 */
export class Embedded3D extends SceneView {
  readonly sprite = new Sprite(Texture.EMPTY);
  private target: WebGLRenderTarget | null = null;
  private source: ExternalSource | null = null;

  /** The view starts at the parent's top left corner; `width` and `height` are in logical pixels. */
  constructor(parent: Container, readonly width: number, readonly height: number) {
    super();
    this.cameraNode = this.add(new Node3D('Main Camera', new OrthographicCamera(-1, 1, VIEW_HEIGHT / 2, -VIEW_HEIGHT / 2, 0.1, 1000)));
    this.cameraNode.localPosition.z = 100;
    this.sprite.eventMode = 'none';
    parent.addChild(this.sprite);
    this.sprite.once('removed', () => this.destroy());
    stage.onContextRestored(this, this.release);
    this.show();
  }

  /** World units in one logical pixel of the window. */
  get unitsPerPixel(): number {
    return VIEW_HEIGHT / Math.max(1, this.height);
  }

  override render(renderer: WebGLRenderer, on: Stage): void {
    this.sprite.visible = this.active;
    if (!this.active || !this.isVisibleOnStage() || this.width < 1 || this.height < 1) return;
    const target = this.prepareTarget(renderer, on);
    const camera = this.cameraNode!.cameraObject!;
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

  private isVisibleOnStage(): boolean {
    let top: Container | null = this.sprite;
    for (; top && top !== stage.ui; top = top.parent) if (!top.visible) return false;
    return top === stage.ui;
  }

  private prepareTarget(renderer: WebGLRenderer, { renderer2d }: Stage): WebGLRenderTarget {
    const resolution = renderer.getPixelRatio();
    const width = Math.ceil(this.width * resolution);
    const height = Math.ceil(this.height * resolution);
    if (this.target?.width === width && this.target.height === height) return this.target;
    this.release();
    this.target = new WebGLRenderTarget(width, height);
    renderer.initRenderTarget(this.target);
    const { __webglTexture } = renderer.properties.get(this.target.texture) as { __webglTexture: WebGLTexture };
    this.source = new ExternalSource({ resource: __webglTexture, renderer: hideGl(renderer2d!), width, height });
    this.sprite.texture = new Texture({ source: this.source, rotate: FLIPPED_VERTICALLY });
    this.sprite.setSize(this.width, this.height);
    return this.target;
  }

  private release(): void {
    if (!this.target) return;
    if (!this.sprite.destroyed) {
      this.sprite.texture.destroy();
      this.sprite.texture = Texture.EMPTY;
    }
    destroySource(this.source);
    this.target.dispose();
    this.target = this.source = null;
  }
}
