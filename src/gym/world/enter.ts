import { data } from '@/data/index.ts';
import { openWindow, UIMgr } from '@/ui/index.ts';
import { goTo } from '@/ui/navigation/navigate.ts';

/** Called when the player doesn't enter the gyms after all: the menu bar marks the current scene again. */
export const refreshMenu = (): void => UIMgr.getInstance().com_menu?.refresh();

/** Fetches what the gym world shows, then calls `onLoaded`. Players without a camp choose one first. */
export function loadGymWorld(onLoaded: () => void): void {
  const { gymData, playerData } = data(), { Camp } = playerData.info.Player!;
  if (Camp <= 0) return openWindow('UI_道馆_选择阵营', Camp);
  gymData.getFullData(onLoaded, refreshMenu);
}

export const enter = (): void => loadGymWorld(() => goTo('GymScene'));
