/*
 * Adds a loaded pet figure to the walking of `Stepper`. The pet can move before its figure is
 * ready, so the callback places it at the current position and direction, not at those first
 * passed in.
 */
import type { Vector3 } from 'three';
import { Handler } from '@/platform/handler.ts';
import type { Node3D } from '@/platform/scene3d/index.ts';
import { type CharacterDirection, Pet3D } from '../figures/index.ts';
import { Stepper } from './stepper.ts';

const PET_SCALE = 0.65;

/** A pet that follows a character on the road. */
export class HangupPet extends Stepper<Pet3D> {
  readonly SELF_MOVE_SPEED = 3;

  constructor(readonly petId: number, camera: Node3D, scene: Node3D, position: Vector3, direction: CharacterDirection) {
    // `Stepper` keeps this very vector and changes it while walking, so the caller must pass one
    // of its own, such as a clone.
    super(position);
    const avatar = (this.avatar = new Pet3D(petId));
    avatar.direction = direction;
    avatar.startInitAsync(Handler.create(this, () => {
      if (scene.destroyed) return;
      avatar.addToScene(scene, camera, this.position).addShadow().setScale(PET_SCALE).setDirection(avatar.direction).startAutoAnimationPlay().startAutoBumpAnimation();
    }));
  }

  moveToDirectionByStep(direction: CharacterDirection, pace = 1, length = 1, onArrival?: () => void): void {
    this.stepTo(direction, pace, length, onArrival);
  }
}
