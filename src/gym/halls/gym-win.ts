import type { GymInfo } from '@proto';
import { GymOccupiedStatus, getGymSetting } from '@/config/queries/modes/gyms.ts';
import { timeFormat } from '@/config/queries/formats.ts';
import { data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import type { Controller, UIButton, UIText } from '@/platform/ui/index.ts';
import { countDown } from '@/ui/countdown.ts';
import { BaseWin, getUI, UIMgr } from '@/ui/index.ts';
import { hideDuringBattle } from '@/ui/navigation/fight.ts';
import { showGymWindow } from '../world/show-gym.ts';
import type { VT_道馆_守军, VT_道馆_驻守者 } from './guards.ts';
import type { VT_道馆_门牌 } from './head.ts';

const gymData = () => data().gymData;

/** Base class of the windows that show a gym. They follow its changes. When the gym changes hands, the window that fits its new state opens instead. */
export class GymWin extends BaseWin {
  declare readonly ui: { head: VT_道馆_门牌; guards?: VT_道馆_守军; holders?: VT_道馆_驻守者 };
  override configRes = ['gymUpdate', 'gymOccupyReward', 'gymConfig', 'npc', 'petAwakeLevel'];
  gym!: GymInfo;

  /** Overridden by each window: returns whether this kind of window fits the gym's state. */
  protected canShow(_gym: GymInfo): boolean {
    return false;
  }
  /** Overridden by each window: shows what only this kind of window has. */
  protected fill(_gym: GymInfo): void {}

  override onAwake(): void {
    super.onAwake();
    this.listen(GameEventType.Camp_Update_Gym, this.onGymUpdate);
  }
  override onShow(gym: GymInfo): void {
    hideDuringBattle(this);
    this.show(gym);
  }
  protected show(gym: GymInfo): void {
    const { head, guards, holders } = this.ui;
    this.gym = gym;
    head.show(gym, () => this.closeWin());
    guards?.show(gym);
    holders?.show(gym);
    this.fill(gym);
  }
  protected onGymUpdate(gym: GymInfo): void {
    // A closed window still gets the events of its last frame. It must not open another window or repeat the tip.
    if (gym.GymGuid !== this.gym.GymGuid || getUI(this.tag!) !== this) return;
    if (gym.GymGuid === gymData().currentGuideGymId) return console.warn('打开道馆是当前引导中的道馆不需要强制刷新.');
    if (gymData().isLeaderThere(gym.GymGuid)) return console.warn('当前道馆是npc挑战任务窗口，不需要刷新...');
    if (this.canShow(gym)) return this.show(gym);
    // Players who have just taken the gym themselves need no tip.
    if (!gymData().checkGymIsPlayerSelf(gym)) this.showChangeTip();
    this.closeWin();
    showGymWindow(gym);
  }
  protected showChangeTip(): void {
    UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('道馆当前状态更新'));
  }

  /** Disables a button until the server time `until` (in seconds), and shows the time left. */
  protected disableUntil(button: UIButton, tip: UIText, page: Controller<'true' | 'false'>, until: number): void {
    countDown(this, until, (left) => {
      page.setPage(left > 0);
      button.enabled = left <= 0;
      tip.setVars({ time: timeFormat(left) });
    });
  }
}

export const isOccupied = (gym: GymInfo, byOwnCamp: boolean): boolean => gym.OccupiedStatus === GymOccupiedStatus.Player && gymData().checkGymIsPlayerCamp(gym) === byOwnCamp;
/** Server time in seconds until which a gym that players have just taken can't be attacked. Leaders have no such protection. */
export const getProtectionEndTime = (gym: GymInfo): number => (gym.OccupiedStatus === GymOccupiedStatus.Player ? gym.OccupiedTime + (getGymSetting('freshProtectedTime') ?? 0) : 0);
