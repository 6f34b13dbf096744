import { CatchPetState, data } from '@/data/index.ts';
import type { CatchPet } from './figures/pet.ts';
import { CatchPlayerState } from './figures/strip-walk.ts';

/** Position of the target: 0 in view, -1 to the left of the view, 1 to the right. */
type ViewSide = -1 | 0 | 1;
/** Seconds to wait after a throw, or after a search that has found no target. */
const ACTION_DELAY_SECONDS = 0.1;

/** Finds a pet in view that stands still long enough to be hit, or else a pet out of view, to which the player can walk. */
export function getAutoCatchPet(): { pet: CatchPet; side: ViewSide } | null {
  const { petMap, camera } = data().roomData;
  if (!camera) return null;
  const eye = camera.getCamera();
  const pets = [...petMap.values()].filter((p) => p.state !== CatchPetState.dead).sort((a, b) => a.info.PetIndex - b.info.PetIndex);
  const near = pets.find((p) => p.isInView(eye) && p.restIdleTime > Math.max(p.moveInterval / 5, 100));
  if (near) return { pet: near, side: 0 };
  const far = pets.find((p) => p.restIdleTime > p.moveInterval / 2 && !p.isInView(eye));
  return far ? { pet: far, side: far.getViewPosX(eye) < 0 ? -1 : 1 } : null;
}

/** Walks and throws by itself, for testing a room. */
export class AutoCatch {
  private secondsToWait = 0;
  private pet: CatchPet | null = null;
  private isWalking = false;

  constructor(private readonly throwAt: (pet: CatchPet) => void) {}

  /** Whether the target is still in the room. */
  hasAutoCatchPet(): boolean {
    return !!this.pet && data().roomData.petMap.get(this.pet.info.PetIndex) === this.pet;
  }
  update(seconds: number): void {
    this.secondsToWait -= seconds;
    if (this.secondsToWait > 0) return;
    const { myPlayer, camera, curHp } = data().roomData, { pet } = this;
    if (this.isWalking) {
      if (myPlayer?.state !== CatchPlayerState.Moving) this.isWalking = false;
    } else if (pet && camera && this.hasAutoCatchPet() && pet.isInView(camera.getCamera()) && pet.restIdleTime > 0) {
      if (curHp > 0) this.throwAt(pet);
      this.secondsToWait = ACTION_DELAY_SECONDS;
    } else this.choose();
  }
  private choose(): void {
    const found = getAutoCatchPet();
    this.pet = found?.pet ?? null;
    if (!found) this.secondsToWait = ACTION_DELAY_SECONDS;
    else if (found.side) {
      data().roomData.myPlayer?.goto(found.pet.position);
      this.isWalking = true;
    }
  }
}
