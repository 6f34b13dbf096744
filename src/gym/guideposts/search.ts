/*
 * Lets the player choose a kind of gym and moves the gym world to one that matches. Choice 0 is
 * answered on the client from the gym table and the known gym data, while other choices ask the
 * server. Both ways end in showResult, where gym id 0 means that nothing was found.
 */
import { C2S_SearchGym, S2C_SearchGym } from '@proto';
import { GetGymCoordinatesTable } from '@/config/index.ts';
import { GymOccupiedStatus } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { MathUtil } from '@/framework/math.ts';
import { ask } from '@/net/ask.ts';
import { parts } from '@/platform/ui/index.ts';
import { BaseUI, closeUIInstance, UIMgr, Win } from '@/ui/index.ts';

/** Finds a gym of the kind that the player chooses, such as a free one, and moves the gym world there. */
export class UI_道馆_搜索道馆 extends Win('道馆/道馆_搜索道馆', BaseUI) {
  private get content() {
    return parts(this.ui.content);
  }
  override onAwake(): void {
    const { close, search, btn_help } = this.content;
    for (const button of [close, this.ui.block]) button.onClick(this, () => closeUIInstance(this));
    search.onClick(this, this.search);
    btn_help.onClick(this, () => UIMgr.getInstance().openExplain('道馆搜索'));
  }

  private search(): void {
    const { gymData } = data(), DefaultLand = gymData.getDefaultLandId(), SearchType = this.content.ctrl.select.selectedIndex;
    if (SearchType) return ask(this, C2S_SearchGym.create({ SearchType, DefaultLand }), S2C_SearchGym, ({ GymGuid }) => this.showResult(GymGuid));
    const free = (GetGymCoordinatesTable().Get_mapID(DefaultLand) ?? []).filter(({ GymID }) => {
      const gym = gymData.getGymInfoExistById(GymID);
      // The server doesn't send gyms that nobody has touched since the season began.
      return !gym || gym.OccupiedStatus === GymOccupiedStatus.Neutral;
    });
    // An empty list has no gym at any index, so the id becomes 0 and the player gets the tip.
    this.showResult(free[MathUtil.randomInt(0, free.length - 1)]?.GymID ?? 0);
  }
  /**
   * When nothing was found the window stays open, so the player can try another kind; it closes
   * only after the focus event has gone out.
   */
  private showResult(gym: number): void {
    if (!gym) return UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('道馆没有搜索到'));
    ListenerMgr.inst.event(GameEventType.Camp_Focus_Gym, gym);
    closeUIInstance(this);
  }
}
