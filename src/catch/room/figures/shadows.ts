import { CatchPetState } from '@/data/index.ts';
import type { CatchRoomData } from '@/data/catch/catch-room-data.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { Instances, loadPrefab, type Node3D } from '@/platform/scene3d/index.ts';

const MAX_SHADOWS = 160;
/** Offset along z from a pet's position to its feet, where its shadow lies. */
const PET_FEET_OFFSET_Z = -0.39;
const BALL_SHADOW_SIZE = 0.45;

/** Draws the shadows of all players, pets and balls. The higher a ball flies, the smaller its shadow. */
export class RoomShadows {
  private readonly instances: Instances | null = null;

  constructor(scene: Node3D) {
    const prefab = loadPrefab(UrlConst.getPrefabPlayerShadowUrl()), spot = prefab?.children[0];
    if (!prefab || !spot) return;
    spot.currentMaterial!.picture!.pixelated = true;
    spot.removeSelf();
    prefab.destroy();
    this.instances = scene.add(new Instances(spot, MAX_SHADOWS));
  }

  draw({ playerMap, petMap, balls }: CatchRoomData): void {
    const { instances } = this;
    if (!instances) return;
    instances.begin();
    for (const { avatar, position } of playerMap.values()) if (avatar.root) instances.addCopy(avatar.root.localPosition.x, position.z, 1);
    for (const pet of petMap.values()) {
      if (!pet.isInit || pet.state === CatchPetState.preg) continue;
      const { localPosition: at, localScale: size } = pet.avatar.root!;
      instances.addCopy(at.x, at.z + PET_FEET_OFFSET_Z * size.x, size.x);
    }
    for (const ball of balls) if (ball.hasShadow) instances.addCopy(ball.root.localPosition.x, ball.root.localPosition.z, BALL_SHADOW_SIZE * ball.shadowScale);
    instances.end();
  }
}
