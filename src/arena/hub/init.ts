/*
 * Registers the arena's hall and two red points. The league's is red while the player owns a
 * ticket, and the one on the city's title also when the team-up point is red.
 */
import { playerState } from '@/config/higher-layers.ts';
import { ItemId } from '@/framework/ids.ts';
import type { InstancesOf } from '@/platform/ui/index.ts';
import { registerWindows } from '@/ui/index.ts';
import { RedPointConst } from '@/ui/red-point-keys.ts';
import { RedPointSystem, registerRedPoints } from '@/ui/red-points.ts';
import { UI_新竞技场_主界面 } from './window.ts';

const windows = { UI_新竞技场_主界面 };
declare module '@/platform/ui/files/views.ts' {
  interface Windows extends InstancesOf<typeof windows> {}
}

/**
 * Passed on as a function, so each check reads the current amount.
 */
const hasTicket = () => playerState.itemAmount(ItemId.竞技场PVP票子) > 0;

export function init(): void {
  registerWindows(windows);
  registerRedPoints({
    [RedPointConst.PVP_LEAGUE]: hasTicket,
    [RedPointConst.MAIN_CITY_TITLE_PVP]: () => hasTicket() || RedPointSystem.isRed(RedPointConst.PVP_TEAM),
  });
}
