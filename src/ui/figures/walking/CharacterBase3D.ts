import { Vector3 } from 'three';
import { AudioMgr } from '@/framework/audio.ts';
import { Definition } from '@/framework/constants.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { createQuad, loadPrefab, Node3D } from '@/platform/scene3d/index.ts';
import type { Picture } from '@/platform/stage/texture.ts';
import { gameTimer } from '@/platform/timer.ts';
import { killTweens, shake } from '@/platform/tween.ts';
import { CharacterBase } from './CharacterBase.ts';
import type { Layer, ListFrame, PlayerFrame, SpriteFrameInfo } from './frames.ts';
import { addMarker } from '../marker.ts';

const ORIGIN = new Vector3();

/** A figure in a 3D scene: flat quads on a root that leans towards a camera which looks down 38 to 39 degrees. */
export abstract class CharacterBase3D extends CharacterBase {
  /** World units in a pixel of the player sheet. */
  readonly pixelPerUnitPlus = 1 / 16;
  root: Node3D | null = null;
  luomoMesh: Node3D | null = null;
  feetMesh: Node3D | null = null;
  bodyMesh: Node3D | null = null;
  headMesh: Node3D | null = null;
  exclaim: Node3D | null = null;
  matAlpha = 1;
  protected scale = 1;

  addToScene(parent: Node3D, camera: Node3D | null | undefined, position: Vector3): this {
    if (!camera || !this.root) return this;
    parent.add(this.root);
    this.root.object.rotateX(-(1 + camera.localRotation.x));
    this.root.position = position;
    return this;
  }

  override setScale(s: number): this {
    this.scale = s;
    return this.setSpriteIndex(4 * this.direction + this.currentFrame);
  }

  setMatAlpha(alpha: number): this {
    this.matAlpha = alpha;
    for (const quad of this.quads) if (quad.material) quad.material.alpha = alpha;
    return this;
  }

  /** Adds a round shadow if its prefab is loaded. The shadow lies flat on the ground, however the figure leans. */
  addShadow(localPosition: Vector3 = ORIGIN, scale = 1): this {
    const shadow = this.root && loadPrefab(UrlConst.getPrefabPlayerShadowUrl());
    if (!shadow) return this;
    const picture = shadow.children[0]?.currentMaterial?.picture;
    if (picture) picture.pixelated = true;
    this.root!.add(shadow, 0);
    if (scale !== 1) shadow.setScale(scale);
    shadow.resetRotation();
    shadow.localPosition = localPosition;
    return this;
  }

  /** Shows an exclamation mark over the figure. Mode 1 is for small figures, mode 2 for figures as large as those in the city. */
  showExclaim(seconds = 1.2, right = true, mode = 0): this {
    const mark = this.root && loadPrefab(UrlConst.getPrefabPlayerExclaimUrl());
    if (!mark) return this;
    this.hideExclaim();
    this.exclaim = this.root!.add(mark);
    mark.active = true;
    mark.resetRotation();
    if (mode === 2) {
      mark.object.rotateX(25);
      const { x, y, z } = this.root!.position;
      mark.setPosition(x, y + 8.5, z + 5);
      const surface = mark.children[0]?.material;
      if (surface) surface.queue = 3010;
    } else if (mode === 1) {
      mark.localPosition.set(-0.45, 0.5, 5);
      mark.setScale(0.5);
    } else mark.localPosition.set(right ? 0.1 : -0.1, 1.5, 5);
    mark.localScale.setX(mode === 1 ? 0.5 : 0.8).setY(mode === 1 ? 0.5 : 0.6);
    shake(mark.localScale, 0.1, 0.15);
    gameTimer.once(seconds * 1000, this, this.hideExclaim);
    AudioMgr.inst.playSound(UrlConst.Audio_感叹号);
    return this;
  }

  private hideExclaim(): void {
    if (!this.exclaim) return;
    killTweens(this.exclaim.localScale);
    this.exclaim.destroy();
    this.exclaim = null;
  }

  override disponse(): void {
    super.disponse();
    killTweens(this);
    this.hideExclaim();
    this.root?.destroy();
    this.root = this.luomoMesh = this.feetMesh = this.bodyMesh = this.headMesh = null;
  }

  protected override drawLayer(layer: Layer, frame: SpriteFrameInfo): void {
    const quad = this[`${layer}Mesh`];
    if (quad) this.drawSprite3DImage(quad, frame);
  }
  protected drawSprite3DImage(_quad: Node3D, _frame: SpriteFrameInfo): void {
    console.log('需要具体实现类实现方法名:drawSprite3DImage');
  }

  /** Draws a frame of the player sheet. */
  protected drawSprite3DTexturePackerImage(quad: Node3D, { info, unitSize }: SpriteFrameInfo): void {
    const { frame, sourceSize, spriteSourceSize } = info as PlayerFrame;
    const { width, height } = this.sourceImg!;
    const s = this.scale;
    const unit = this.pixelPerUnitPlus * s;
    quad.currentMaterial!.setCrop(frame.w / width, frame.h / height, frame.x / width, (height - frame.y - frame.h) / height);
    quad.setScale(unitSize!.x * s, unitSize!.y * s, 1);
    quad.localPosition.x = (spriteSourceSize.x + spriteSourceSize.w / 2 - sourceSize.w / 2) * unit;
    quad.localPosition.y = (unitSize!.y * s) / 2 + (sourceSize.h - spriteSourceSize.y - spriteSourceSize.h - 1) * unit;
    this.show(quad);
  }
  /** Draws a frame of any other sheet. */
  protected drawSprite3DUnityImage(quad: Node3D, { info, unitSize }: SpriteFrameInfo, picture: Picture = this.sourceImg!): void {
    const { x, y, w, h, pivotX, pivotY } = info as ListFrame;
    const s = this.scale;
    quad.currentMaterial!.setCrop(w / picture.width, h / picture.height, x / picture.width, y / picture.height);
    quad.setScale(unitSize!.x * s, unitSize!.y * s, 1);
    quad.localPosition.x = 0.5 - pivotX / w;
    quad.localPosition.y = (unitSize!.y * s) / 2 + pivotY / h;
    this.show(quad);
  }
  /** Shows the quad and updates its matrix. three.js needn't check the matrix in every frame, because a quad moves within its figure only when drawn anew. */
  private show(quad: Node3D): void {
    quad.active = true;
    quad.object.matrixAutoUpdate = false;
    quad.object.updateMatrix();
  }

  /** In 3D, frames have no textures of their own: each frame is drawn as a section of the whole sheet. */
  protected override createFrameInfo(info: PlayerFrame | ListFrame, _x: number, _y: number, width: number, height: number, unitsPerPixel: number): SpriteFrameInfo {
    return { info, texture: null, unitSize: { x: width * unitsPerPixel, y: height * unitsPerPixel } };
  }

  /** Creates the root with one quad per layer, each a little nearer to the viewer than the previous one. */
  protected createQuads(layers: readonly Layer[]): void {
    this.root = new Node3D('figure');
    layers.forEach((layer, i) => {
      const quad = this.root!.add(this.createMeshSprite3D());
      quad.localPosition.z = i * 0.02;
      this[`${layer}Mesh`] = quad;
    });
    if (Definition.DEBUG_SHOW_3D_CHARACTER_CENTER_POS) addMarker(this.root);
  }
  protected createMeshSprite3D(): Node3D {
    return createQuad('quad', { blend: 'cutout', cutoff: 0.1, picture: this.sourceImg });
  }

  private get quads(): Node3D[] {
    return [this.luomoMesh, this.feetMesh, this.bodyMesh, this.headMesh].filter((q) => q !== null);
  }
}
