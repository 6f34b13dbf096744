import type { ExcellenceComeData } from '@proto';
import { CatchRoomType } from '@/data/index.ts';

/** The kind of room behind "go catch"; nothing when the event's room there is full, which the player is asked about. */
export function roomToEnter(event: Pick<ExcellenceComeData, 'CurPlayerCount' | 'PlayerMaxCount' | 'RemainCount'> | null): number | null {
  const free = event && event.RemainCount > 0 ? event.PlayerMaxCount - event.CurPlayerCount : -1;
  if (!free) return null;
  return free > 0 ? CatchRoomType.超越来袭 : CatchRoomType.普通捕捉;
}
