import { CatchRoomType, data } from '@/data/index.ts';
import type { BaseUI } from '@/ui/windows/base-ui.ts';
import { showUI } from '@/ui/functions.ts';
import { findWindowClass } from '@/ui/windows/registry.ts';
import { openWindow } from '@/ui/navigation/navigate.ts';
import { CatchRoomMgr } from './manager.ts';

export const HUD_WINDOW = 'UI_捕捉_房间界面';
/** The part of the room's HUD window that this module uses. */
type RoomHud = BaseUI & { init(): void };

/** Opens the HUD over the room. Contests have a HUD of their own. */
export function openHud(roomType: number): void {
  const room = data().roomData;
  // The HUD replaces this callback with its own, which first checks whether the player has balls.
  room.throwBallCallBack = () => CatchRoomMgr.getInstance().throwBallByMousePos();
  if (roomType === CatchRoomType.捉宠pk) {
    openWindow('UI_捉宠_房间界面');
    room.defaultUI!.btn_leave.visible = false;
    return;
  }
  const hud = findWindowClass(HUD_WINDOW);
  if (hud) (showUI(hud) as RoomHud).init();
}
