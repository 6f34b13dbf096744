import type { GymInfo } from '@proto';
import { GymOccupiedStatus, getGymSetting } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';
import { Win } from '@/ui/index.ts';
import { challengeGym, occupyGym } from '../teams/fights.ts';
import { GymWin, isOccupied, getProtectionEndTime } from './gym-win.ts';

/** Window of a gym that nobody holds. At first only the player who has beaten its last defenders may take it. */
export class UI_阵营_中立 extends Win('道馆/阵营_中立', GymWin) {
  protected override canShow(gym: GymInfo): boolean {
    return gym.OccupiedStatus === GymOccupiedStatus.Neutral;
  }
  protected override fill(gym: GymInfo): void {
    const { fight, protectTip, ctrl } = this.ui, hasPriority = gym.KillPlayerId === data().playerData.id;
    this.disableUntil(fight, protectTip, ctrl.protect, hasPriority ? 0 : gym.KillTime + (getGymSetting('priorityOccupyTime') ?? 0));
    fight.setClick(() => occupyGym(this.gym, () => this.view && this.closeWin()));
  }
}

/** Window of a gym that NPCs hold, or whose leader the player must beat first. */
export class UI_阵营_NPC extends Win('道馆/阵营_NPC', GymWin) {
  get btn_fight() {
    return this.ui.fight;
  }
  protected override canShow(gym: GymInfo): boolean {
    return gym.OccupiedStatus === GymOccupiedStatus.Npc;
  }
  protected override showChangeTip(): void {}
  protected override fill(gym: GymInfo): void {
    this.ui.fight.setClick(() => {
      if (gym.GymPetList.length) challengeGym(gym);
      else occupyGym(gym, (taken) => taken && this.view && this.closeWin());
    });
  }
}

/** Window of a gym that another camp holds. */
export class UI_阵营_敌方 extends Win('道馆/阵营_敌方', GymWin) {
  get btn_fight() {
    return this.ui.fight;
  }
  protected override canShow(gym: GymInfo): boolean {
    return isOccupied(gym, false);
  }
  protected override fill(gym: GymInfo): void {
    const { fight, protectTip, ctrl } = this.ui;
    this.disableUntil(fight, protectTip, ctrl.protect, getProtectionEndTime(gym));
    fight.setClick(() => challengeGym(this.gym));
  }
}
