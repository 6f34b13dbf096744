import type { CatchRandomEvent, CatchRoomPlayerInfo, S2C_EnterCatchRoom, S2C_SyncCatchRoomPlayerInfo } from '@proto';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { CatchPlayerStatus } from './enums.ts';

/** The catch room that the player is in, as the server describes it. */
export class CatchRoomData {
  roomInfo: S2C_EnterCatchRoom | null = null;
  playerStatus: number = CatchPlayerStatus.捕捉;
  radomEvents: CatchRandomEvent[] = [];
  /** Changes that came before the room's scene was ready; it replays them in order. */
  beforeReady: S2C_SyncCatchRoomPlayerInfo[] = [];
  /** The room was entered for the legend pet of the radar. */
  legendCatch = false;

  init(answer: S2C_EnterCatchRoom, playerStatus: number): void {
    this.playerStatus = playerStatus;
    this.roomInfo = answer;
    this.radomEvents = [];
    this.pushEvents(answer.EventList);
    this.beforeReady = [];
  }
  /** One event for each table row; the newest stands last. */
  pushEvents(events: readonly CatchRandomEvent[]): void {
    for (const event of events) {
      this.radomEvents = [...this.radomEvents.filter((e) => e.TableId !== event.TableId), event];
    }
    ListenerMgr.inst.event(GameEventType.CatchRoom_UpdateUI);
  }
  addCatcher(player: CatchRoomPlayerInfo): void {
    this.roomInfo?.Catcher.push(player);
  }
  deleteCatcher(id: string): void {
    const catchers = this.roomInfo?.Catcher ?? [];
    const at = catchers.findIndex((c) => c.PlayerId === id);
    if (at >= 0) catchers.splice(at, 1);
  }
  resetData(): void {
    this.beforeReady = [];
  }
}
