/*
 * Adds the room's figure, camera and scene types to `RoomObjects` by declaration merging, so that
 * the room data can name them exactly. All imports are type-only, so the data module gets no
 * run-time dependency on them.
 */
import type { SceneView } from '@/platform/scene3d/index.ts';
import type { Tilemap } from '@/data/catch/tilemap.ts';
import type { Effect } from '@/ui/figures/index.ts';
import type { CatchBall } from './throws/ball.ts';
import type { CatchBox } from './figures/box.ts';
import type { CatchCamera } from './camera.ts';
import type { UI_通用_默认捕捉房间界面 } from './default-window.ts';
import type { CatchPet } from './figures/pet.ts';
import type { CatchPlayer } from './figures/player.ts';

declare module '@/data/catch/catch-room-data.ts' {
  interface RoomObjects {
    pet: CatchPet;
    player: CatchPlayer;
    ball: CatchBall;
    box: CatchBox;
    effect: Effect;
    scene: SceneView;
    camera: CatchCamera;
    tilemap: Tilemap;
    layer: UI_通用_默认捕捉房间界面;
  }
}
