import type { FriendPlantation, PlantationDiary, S2C_GetPlantation, S2C_NotifyNewPlantationDiary } from '@proto';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';

/** The player's plantation. */
export class FarmData {
  data: S2C_GetPlantation | null = null;
  friendsGrounds: FriendPlantation[] = [];
  plantationDiary: PlantationDiary[] | null = null;

  updateNewDiary({ Diary }: S2C_NotifyNewPlantationDiary): void {
    if (Diary) this.plantationDiary?.push(Diary);
    ListenerMgr.inst.event(GameEventType.NewPlanteDiary);
  }
  updateTicketTime(second: number): void {
    if (this.data) this.data.TicketNextUpdateTime = second;
  }
}
