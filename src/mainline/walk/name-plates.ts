import type { Node3D } from '@/platform/scene3d/index.ts';
import type { HangupPlayer } from '@/ui/walkers/index.ts';
import { hub } from '../hub-and-walk.ts';

/** Offset in pixels from a figure's middle to the left edge of its name plate. */
const PLATE_OFFSET_X = -55;

/** Shows a name plate. Plate 0 is the player's, the others belong to the players beside the road. */
export function showPlate(index: number, name: string, click?: () => void): void {
  const plate = hub.plate(index);
  if (!plate) return;
  plate.visible = true;
  const text = plate.getChild('txt_name');
  if (text) text.text = name;
  if (click) plate.setClick(click);
}

export function placePlate(index: number, owner: HangupPlayer | null, camera: Node3D): void {
  const plate = hub.plate(index), avatar = owner?.avatar;
  if (!plate || !avatar?.root) return;
  // An exclamation mark takes the place of the name for a moment.
  plate.visible = !avatar.exclaim;
  hub.setHudPos(camera, plate, avatar.root, PLATE_OFFSET_X);
}

export function hidePlate(index: number): void {
  const plate = hub.plate(index);
  if (plate) plate.visible = false;
}
