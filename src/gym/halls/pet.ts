/*
 * Pages through a gym's defenders, with a figure on a stage, its drive and its owner, and buttons
 * to feed, train or fight. Opening, paging and gym updates all end in draw, which keeps petIndex
 * and the shown guid in step. The figure is replaced only when another pet comes up, so an update
 * of the same pet just refreshes the values around it.
 */
import type { GymInfo } from '@proto';
import { timeFormat } from '@/config/queries/formats.ts';
import { BagPet, data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import { parts } from '@/platform/ui/index.ts';
import { countDown } from '@/ui/countdown.ts';
import type { GifPet } from '@/ui/figures/index.ts';
import { getUI, openWindow, UIMgr, Win } from '@/ui/index.ts';
import { challengeGym, trainAtGym } from '../teams/fights.ts';
import { showDrive } from './guards.ts';
import { getProtectionEndTime } from './gym-win.ts';

/** Shows the defenders of a gym one by one. */
export class UI_道馆_宠物 extends Win('道馆/阵营_宠物') {
  private gym!: GymInfo;
  private petIndex = 0;
  /**
   * Owned by this window: disposed before the next figure is made, and again in onDestroy.
   */
  private pet: GifPet | null = null;

  override onAwake(): void {
    super.onAwake();
    // Training or fighting may call back after the window has closed, hence the check of the view.
    const { ui } = this, closeIfOpen = () => this.view && this.closeWin();
    ui.left.onClick(this, () => this.showPet(this.petIndex - 1));
    ui.right.onClick(this, () => this.showPet(this.petIndex + 1));
    ui.btn_question.onClick(this, () => UIMgr.getInstance().openExplain('干劲值'));
    ui.feed.onClick(this, () => openWindow('UI_道馆_喂食', this.gym, this.petIndex));
    ui.train.onClick(this, () => trainAtGym(this.gym, closeIfOpen));
    ui.fight.onClick(this, () => challengeGym(this.gym, closeIfOpen));
    this.listen(GameEventType.Camp_Update_Gym, this.onGymUpdate);
  }
  override onShow(gym: GymInfo, at = 0): void {
    this.gym = gym;
    this.draw(at);
  }
  private onGymUpdate(gym: GymInfo): void {
    // If the gym has changed hands, its own window has just closed this one: the player needs no second tip.
    if (gym.GymGuid !== this.gym.GymGuid || data().gymData.isLeaderThere(gym.GymGuid) || getUI(UI_道馆_宠物) !== this) return;
    const { length } = gym.GymPetList;
    // Stays at the same place if it still exists. With 4 defenders left, index 4 is out of range
    // and the first pet is shown.
    if (length) return this.onShow(gym, this.petIndex < length ? this.petIndex : 0);
    this.closeWin();
    UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('道馆当前状态更新'));
  }
  private showPet(at: number): void {
    // Paging doesn't wrap: an index of -1 or past the end finds no pet and changes nothing.
    if (this.gym.GymPetList[at]) this.draw(at);
  }

  private draw(at: number): void {
    const { ui, gym } = this, info = gym.GymPetList[at], last = gym.GymPetList.length - 1, isOwnCamp = data().gymData.checkGymIsPlayerCamp(gym);
    // Pets of a leader's team may have no guid.
    const isOther = at !== this.petIndex || this.shownPetGuid !== info?.PetData?.Guid;
    // Set only after the comparison above, which needs the previous index.
    this.petIndex = at;
    if (!info?.PetData) return;
    this.shownPetGuid = info.PetData.Guid;
    // Rebuilding on each update would also replay the cry. The first draw gets here even at index
    // 0, because shownPetGuid starts as null.
    if (isOther) {
      this.pet?.disponse();
      this.pet = parts(ui.stage).petInfo.initPetStage(new BagPet().init(info.PetData), null);
      parts(ui.stage).petInfo.btn_lock.visible = false;
      AudioMgr.inst.playPetCryById(info.PetData.ConfigId);
    }
    // With 3 pets, index 0 gives 'right', 1 gives 'both' and 2 gives 'left'; a single pet has no
    // arrows.
    ui.ctrl.morePage.setPage(!last ? 'null' : at === 0 ? 'right' : at === last ? 'left' : 'both');
    ui.ctrl.isSelf.setPage(isOwnCamp);
    // The own camp's gym gets an end time of 0, long past, so no protection is shown for it.
    countDown(this, isOwnCamp ? 0 : getProtectionEndTime(gym), (left) => {
      ui.ctrl.protect.setPage(left > 0);
      ui.fight.enabled = left <= 0;
      ui.protectTip.setVars({ time: timeFormat(left) });
    });
    showDrive(ui.drive, info.DriveValue);
    // The owner may not be among the holders, and then the portrait gets null.
    ui.playerIcon.RefreshByNetPlayer(gym.OccupiedPlayerList.find(({ PlayerId }) => PlayerId === info.PlayerId) ?? null);
  }
  /** Guid of the pet on the stage; null before the first pet is shown. */
  private shownPetGuid: string | null = null;

  override onDestroy(): void {
    this.pet?.disponse();
    this.pet = null;
  }
}
