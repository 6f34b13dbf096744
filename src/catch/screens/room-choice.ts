import type { ExcellenceComeData } from '@proto';
import { CatchRoomType } from '@/data/index.ts';

/** Type of the room that the "go catch" button enters. Null if the event's room is full: the player is then asked whether to enter an ordinary room. */
export function chooseRoomType(event: Pick<ExcellenceComeData, 'CurPlayerCount' | 'PlayerMaxCount' | 'RemainCount'> | null): number | null {
  const free = event && event.RemainCount > 0 ? event.PlayerMaxCount - event.CurPlayerCount : -1;
  if (!free) return null;
  return free > 0 ? CatchRoomType.超越来袭 : CatchRoomType.普通捕捉;
}
