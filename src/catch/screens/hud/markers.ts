/*
 * Rebuilds the edge markers from scratch on each call: old ones go back to the pool, then boxes
 * and pets are projected with the room's camera. Only the horizontal view coordinate counts, where
 * 0 to 1 is on screen.
 */
import type { Vector3 } from 'three';
import { isShiny } from '@/config/queries/items.ts';
import { getCatchEventInfo } from '@/config/queries/catching.ts';
import { CatchPetState, data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { worldToView } from '@/platform/scene3d/index.ts';
import { type Parts, parts } from '@/platform/ui/index.ts';

const BOX_MARKER = 0, SHINY_MARKER = 1;

/** Marks boxes and shiny pets that are out of view, at the edge towards which the player has to walk. */
export function showMarkers({ left, right }: Pick<Parts<'捕捉/捕捉_房间界面'>, 'left' | 'right'>): void {
  const { camera, catchBoxs, petMap } = data().roomData, now = GameTimeMgr.getInstance().secondTime;
  // Clearing comes before the camera check, so without a camera no outdated markers stay.
  for (const list of [left, right]) list.removeChildrenToPool();
  if (!camera) return;
  const mark = (place: Vector3 | null, type: number, grade: number) => {
    // A missing position counts as the middle of the view, so it gets no marker.
    const x = place ? worldToView(camera.getCamera(), place).x : 0.5;
    if (x >= 0 && x <= 1) return;
    const { ctrl } = parts((x < 0 ? left : right).addItemFromPool());
    ctrl.type.setPage(type);
    ctrl.show.setPage(grade);
    ctrl.direct.setPage(x < 0 ? 0 : 1);
  };
  // Pages start at 0: rarity 3 selects page 2, and a missing or zero rarity selects page 0.
  for (const { position, info } of catchBoxs) if (info.EventEndTime > now) mark(position, BOX_MARKER, (getCatchEventInfo(info.TableId)?.EventRare || 1) - 1);
  for (const pet of petMap.values()) if (pet.isInit && pet.state !== CatchPetState.preg && isShiny(pet.info.PetId)) mark(pet.position, SHINY_MARKER, 0);
}
