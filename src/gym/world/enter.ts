import { data } from '@/data/index.ts';
import { ListenerMgr, ListenerType } from '@/framework/events.ts';
import { openWindow, UIMgr } from '@/ui/index.ts';
import { goTo } from '@/ui/roads/road.ts';

/** The menu bar marks the scene where the player has stayed. */
export const stayedHere = (): void => UIMgr.getInstance().com_menu?.refresh();

/** Brings what the gym world shows and goes on; whoever has no camp chooses one first. */
export function toGyms(done: () => void): void {
  const { gymData, playerData } = data(), { Camp } = playerData.info.Player!;
  if (Camp <= 0) return openWindow('UI_道馆_选择阵营', Camp);
  const way = {};
  const end = (then: () => void) => () => {
    ListenerMgr.inst.offAllCaller(way);
    then();
  };
  // A cut ends the coming of the camp's gyms, and says so to nobody.
  for (const cut of [ListenerType.Net_DisConnect, ListenerType.Net_CustomDisconnect]) ListenerMgr.inst.on(cut, way, end(stayedHere));
  gymData.getFullData(end(done), end(stayedHere));
}

export const enter = (): void => toGyms(() => goTo('GymScene'));
