import type { EventData, S2C_MainBattleEventData, S2C_SendNewEventData } from '@proto';
import { GetMainBattleAllTypeEventTable, GetMainBattleEventTable } from '@/config/tables/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { CopyrightMgr } from '@/framework/host/copyright.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { systemTimer } from '@/platform/timer.ts';
import { ChatPageType, MainBattleEventType } from '../enums.ts';
import { interruptions, screens } from '../higher-layers.ts';
import { put } from '../put.ts';

const getEventType = (event: EventData) => GetMainBattleEventTable().Get(event.EventId)?.EventType;
const isEventActive = (event: EventData) => event.EventEndTime > GameTimeMgr.getInstance().secondTime;

/** Events that the idling team meets on its way and that wait for the player's answer. */
export abstract class IdleEvents {
  events: EventData[] = [];

  initEventList({ SendEventList }: S2C_MainBattleEventData): void {
    this.events = SendEventList;
  }
  addNewEvent({ NewEventData }: S2C_SendNewEventData): void {
    for (const event of NewEventData) this.events = put(this.events, event, (e) => e.InstanceEventId);
    ListenerMgr.inst.event(GameEventType.ChatEventChange, [ChatPageType.Events]);
    systemTimer.callLater(this, this.checkEventIsOnlinePlayer);
  }
  /** Replaces all events with one that a guide needs. */
  setNewEventByGuide(event: EventData): void {
    this.events = [event];
  }
  removeEvent(event: EventData): void {
    // The server may have sent the whole list again since the player opened the event.
    const at = this.events.findIndex(({ InstanceEventId }) => InstanceEventId === event.InstanceEventId);
    if (at < 0) return console.warn('要移除的事件不存在:', event.InstanceEventId);
    this.events.splice(at, 1);
    ListenerMgr.inst.event(GameEventType.ChatEventChange, [ChatPageType.Events, at, true]);
  }
  /** Events for the player's event list. Other players appear in a window of their own. Events that the client's tables don't have yet are left out. */
  getActiveEvents(): EventData[] {
    return this.events.filter((event) => {
      const kind = getEventType(event);
      return isEventActive(event) && kind !== undefined && kind !== MainBattleEventType.玩家;
    });
  }

  /** Opens the window of another player whom the team has met, one at a time. */
  readonly checkEventIsOnlinePlayer = (): void => {
    for (const event of this.events.filter(isEventActive)) {
      const kind = getEventType(event);
      if (!GetMainBattleAllTypeEventTable().Get(kind ?? 0)) console.error('事件类型不存在:', event.EventId, kind);
      else if (kind !== MainBattleEventType.玩家) continue;
      else if (!event.Param) console.error('玩家事件没有玩家数据:', event.InstanceEventId);
      else if (interruptions.mustWait('metPlayer', this.checkEventIsOnlinePlayer)) return;
      else if (!CopyrightMgr.getInstance().isCopyright) {
        screens.open('UI_随机玩家连线', event);
        // Waits for the end of this meeting, because another one may follow, or a change of scene may close the window before the player does.
        return void interruptions.mustWait('metPlayer', this.checkEventIsOnlinePlayer);
      }
    }
  };
}
