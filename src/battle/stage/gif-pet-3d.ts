import type { Vector3 } from 'three';
import { createQuad, Node3D } from '@/platform/scene3d/index.ts';
import type { Picture } from '@/platform/stage/texture.ts';
import { type GifPetMeta, PetAnimation } from '@/ui/figures/index.ts';

/** World units per pixel of a pet's sheet. */
const UNITS_PER_PIXEL = 1 / 32;
/** Added to the id of a species to get the sheet of its shiny form. */
const SHINY_ID_OFFSET = 6000;

/** A pet's animation in the battle scene: one quad that always faces the camera. */
export class GifPet3D extends PetAnimation {
  /** World units per pixel, not pixels per unit. */
  readonly pixelPerUnitPlus = UNITS_PER_PIXEL;
  /** Height of the pet in world units, before `setScale`. */
  textureY = 0;
  root: Node3D | null = null;
  /** The quad that shows the pet. */
  luomoMesh: Node3D | null = null;
  private _scale = 1;
  private _isPause = false;

  constructor(petConfigId: number, backView: boolean, shiny: boolean) {
    super(`${shiny ? petConfigId + SHINY_ID_OFFSET : petConfigId}${backView ? '_b' : ''}`);
  }

  get scale(): number {
    return this._scale;
  }
  setScale(factor: number): this {
    this._scale = factor;
    return this;
  }
  setPause(on: boolean): void {
    this._isPause = on;
  }

  protected override build(picture: Picture | null, { name, sprites }: GifPetMeta): void {
    this.textureY = (sprites.at(-1)?.h ?? 0) * UNITS_PER_PIXEL;
    this.root = new Node3D(`pet ${name}`);
    this.luomoMesh = this.root.add(createQuad('luomo', { blend: 'cutout', cutoff: 0.01, picture }));
  }

  addToScene(scene: Node3D, camera: Node3D, worldPosition: Vector3): this {
    if (!this.root) return this;
    placeFacingCamera(scene.add(this.root), camera, worldPosition);
    return this;
  }

  override setSpriteIndex(index: number): this {
    const quad = this.luomoMesh, sheet = this.sourceImg, frame = this.meta?.sprites[index];
    if (!quad || !sheet || !frame) return this;
    const { x, y, w, h, offsetx, offsety } = frame;
    const unit = UNITS_PER_PIXEL * this._scale;
    quad.currentMaterial!.setCrop(w / sheet.width, h / sheet.height, x / sheet.width, (sheet.height - y - h) / sheet.height);
    quad.localScale.set(w * unit, h * unit, 1);
    quad.localPosition.set((offsetx + w / 2 - this.privot_x * this.meta!.width) * unit, (this.privot_y * this.meta!.height - offsety - h / 2) * unit, 0);
    quad.active = true;
    return this;
  }

  override updateAnimation(): void {
    if (!this._isPause) super.updateAnimation();
  }

  override disponse(): void {
    this.root?.destroy();
    this.root = this.luomoMesh = null;
    super.disponse();
  }
}

/** Tilts a root towards the camera, which looks down on the field, and sets its position. */
export function placeFacingCamera(root: Node3D, camera: Node3D, worldPosition: Vector3): void {
  root.object.rotateX(-(1 + camera.localRotation.x));
  root.position = worldPosition;
}
