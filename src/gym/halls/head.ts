import type { GymInfo } from '@proto';
import { GetGymUpdateTable } from '@/config/index.ts';
import { getGymRow } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';

/** Shows a gym's progress to the next level, or that the gym has reached the highest level of its tier. */
function showGymLevel(exp: UIComponent, { GymGuid, Level, CurPrestige }: GymInfo): void {
  const isMax = Level >= data().gymData.getGymMaxLevelByType(getGymRow(GymGuid)?.Type ?? 0), row = GetGymUpdateTable().Get(Level);
  const { ctrl, progress, loader } = parts(exp, '战斗/战斗_道馆声望');
  if (!isMax && !row) return console.error(`道馆读取不到这个等级的道馆更新配置:${Level}`);
  ctrl.max.setPage(isMax);
  if (isMax) return void (loader.url = UrlConst.BigPic_最高等级);
  progress.max = row!.TotalPrestige;
  progress.value = CurPrestige;
}

/** Moves the gym world to a gym. */
export const goToGym = (gym: number): void => ListenerMgr.inst.event(GameEventType.Camp_Focus_Gym, gym);

/** Header of a gym's window: the gym's name, tier and level, and a button that moves the camera to the gym. */
export class VT_道馆_门牌 extends UIComponent {
  private readonly ui = parts(this, '道馆/道馆_门牌');

  show(gym: GymInfo, onLeave: () => void): void {
    const { gymIcon, title, level, exp, go } = this.ui, row = getGymRow(gym.GymGuid);
    parts(gymIcon).ctrl.type.setPage((row?.Type ?? 1) - 1);
    title.text = row?.GymName ?? '';
    level.setVars({ level: gym.Level });
    showGymLevel(exp, gym);
    go.setClick(() => {
      onLeave();
      goToGym(gym.GymGuid);
    });
  }
}
