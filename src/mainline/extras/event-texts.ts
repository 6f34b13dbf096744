import type { EventData } from '@proto';
import { GetMainBattleAllTypeEventTable, GetMainBattleEventTable, type MainBattleEventConfig } from '@/config/tables/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';

/** Kinds of events above `LAST_KIND_WITH_ICON` have no icon of their own and use that of a trainer. */
const LAST_KIND_WITH_ICON = 9;
const TRAINER_KIND = 3;

/** Returns an event's table row, texts and icon. Events without a description of their own get the one for their kind of event. */
export function getEventTexts(event: EventData): { row: MainBattleEventConfig; title: string; desc: string; icon: string } | null {
  const row = GetMainBattleEventTable().Get(event.EventId);
  if (!row) {
    console.error('这个事件获取到配置表数据是空的:', event.EventId);
    return null;
  }
  const kind = row.EventType;
  return { row, title: row.Title, desc: row.Desc || (GetMainBattleAllTypeEventTable().Get(kind)?.Desc ?? ''), icon: `ui://通用/事件图标_${kind > LAST_KIND_WITH_ICON ? TRAINER_KIND : kind}` };
}

export const getSecondsLeft = (event: EventData): number => event.EventEndTime - GameTimeMgr.getInstance().secondTime;
