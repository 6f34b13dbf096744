import type { GymInfo } from '@proto';
import { GymOccupiedStatus, gymSetting } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';
import { Win } from '@/ui/index.ts';
import { challenge, occupy } from '../teams/fights.ts';
import { GymWin, isHeld, protectedUntil } from './window.ts';

/** Window of a gym that nobody holds. At first only the player who has beaten its last defenders may take it. */
export class UI_阵营_中立 extends Win('道馆/阵营_中立', GymWin) {
  protected override fits(gym: GymInfo): boolean {
    return gym.OccupiedStatus === GymOccupiedStatus.Neutral;
  }
  protected override fill(gym: GymInfo): void {
    const { fight, protectTip, ctrl } = this.ui, isOwn = gym.KillPlayerId === data().playerData.id;
    this.holdBack(fight, protectTip, ctrl.protect, isOwn ? 0 : gym.KillTime + (gymSetting('priorityOccupyTime') ?? 0));
    fight.setClick(() => occupy(this.gym, () => this.view && this.closeWin()));
  }
}

/** Window of a gym that NPCs hold, or whose leader the player must beat first (`isTask`). */
export class UI_阵营_NPC extends Win('道馆/阵营_NPC', GymWin) {
  private isTask = false;
  get btn_fight() {
    return this.ui.fight;
  }
  override onShow(gym: GymInfo, isTask = false): void {
    this.isTask = isTask;
    super.onShow(gym);
  }
  protected override fits(gym: GymInfo): boolean {
    return gym.OccupiedStatus === GymOccupiedStatus.Npc;
  }
  protected override updated(gym: GymInfo): void {
    if (!this.isTask) super.updated(gym);
    else if (gym.GymGuid === this.gym.GymGuid) console.warn('当前道馆是npc挑战任务窗口，不需要刷新...');
  }
  protected override tellChange(): void {}
  protected override fill(gym: GymInfo): void {
    const { fight } = this.ui, leave = () => this.view && this.closeWin();
    fight.setClick(() => {
      if (gym.GymPetList.length) challenge(gym, this.isTask, this.isTask ? leave : undefined);
      else occupy(gym, (taken) => taken && leave());
    });
  }
}

/** Window of a gym that another camp holds. */
export class UI_阵营_敌方 extends Win('道馆/阵营_敌方', GymWin) {
  get btn_fight() {
    return this.ui.fight;
  }
  protected override fits(gym: GymInfo): boolean {
    return isHeld(gym, false);
  }
  protected override fill(gym: GymInfo): void {
    const { fight, protectTip, ctrl } = this.ui;
    this.holdBack(fight, protectTip, ctrl.protect, protectedUntil(gym));
    fight.setClick(() => challenge(this.gym));
  }
}
