import { C2S_GetGymDataByGuid, GymInfo, S2C_GetGymDataByGuid } from '@proto';
import type { GymCoordinatesConfig } from '@/config/index.ts';
import { GymOccupiedStatus, getInitialStatus } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';
import { ask } from '@/net/ask.ts';
import { closeWindow, openWindow } from '@/ui/index.ts';

/** What a guide step explains at a gym. */
export const GymGuideKind = { None: -1, Attack: 0, Occupy: 1, OwnCamp: 2, EnemyCamp: 3 } as const;
/** Windows that a gym's window opens. They close when the gym's state changes, because the server would refuse what they ask for. */
const GYM_SUBWINDOWS = ['UI_道馆_宠物', 'UI_道馆_喂食', 'UI_我的阵容道馆训练', 'UI_我的阵容道馆挑战', 'UI_我的阵容道馆上阵'] as const;

/** Initial state of a gym, from its table row. Used until the server sends the gym's state. */
export const createDefaultGym = (row: GymCoordinatesConfig): GymInfo =>
  GymInfo.create({ GymGuid: row.GymID, Level: row.Level, CurPrestige: row.Prestige, GymType: row.Type, OccupiedStatus: getInitialStatus(row) });

/** Opens the window that fits a gym's state. In a guide, `guideKind` decides whether the gym belongs to the player's camp. */
export function showGymWindow(gym: GymInfo | null, row?: GymCoordinatesConfig | null, guideKind: number = GymGuideKind.None): void {
  const { gymData } = data();
  for (const window of GYM_SUBWINDOWS) closeWindow(window);
  const status = gym ? gym.OccupiedStatus : row ? getInitialStatus(row) : -1;
  if (status === GymOccupiedStatus.Neutral) return openWindow('UI_阵营_中立', gym ?? createDefaultGym(row!));
  if (gym && status === GymOccupiedStatus.Npc) return openWindow('UI_阵营_NPC', gym);
  if (status === GymOccupiedStatus.Npc) {
    return ask(gymData, C2S_GetGymDataByGuid.create({ GymGuid: row!.GymID, GetNpc: true }), S2C_GetGymDataByGuid, ({ GymInfo: found }) => {
      if (!found) return;
      gymData.updateGymInfo(found);
      // Checks the status again, because a player may have taken the gym by now.
      showGymWindow(found, null, guideKind);
    });
  }
  if (gym && status === GymOccupiedStatus.Player) {
    const isOwnCamp = guideKind === GymGuideKind.None ? gymData.checkGymIsPlayerCamp(gym) : guideKind === GymGuideKind.OwnCamp;
    return openWindow(isOwnCamp ? 'UI_阵营_己方' : 'UI_阵营_敌方', gym);
  }
  console.error(`未知类型道馆:${row?.GymName ?? ''}`);
}
