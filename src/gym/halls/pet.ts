import type { GymInfo } from '@proto';
import { timeFormat } from '@/config/queries/formats.ts';
import { BagPet, data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { GameEventType } from '@/framework/events.ts';
import { parts } from '@/platform/ui/index.ts';
import { countDown } from '@/ui/countdown.ts';
import type { GifPet } from '@/ui/figures/index.ts';
import { closeWindow, openWindow, UIMgr, Win } from '@/ui/index.ts';
import { challenge, train } from '../teams/fights.ts';
import { showDrive } from './guards.ts';
import { protectedUntil } from './window.ts';

/** Shows the defenders of a gym one by one. */
export class UI_道馆_宠物 extends Win('道馆/阵营_宠物') {
  private gym!: GymInfo;
  private at = 0;
  private pet: GifPet | null = null;

  override onAwake(): void {
    super.onAwake();
    const { ui } = this, leave = () => this.view && this.closeWin();
    ui.left.onClick(this, () => this.turnTo(this.at - 1));
    ui.right.onClick(this, () => this.turnTo(this.at + 1));
    ui.btn_question.onClick(this, () => UIMgr.getInstance().openExplain('干劲值'));
    ui.feed.onClick(this, () => openWindow('UI_道馆_喂食', this.gym, this.at));
    ui.train.onClick(this, () => train(this.gym, leave));
    ui.fight.onClick(this, () => {
      const isLeaders = !data().gymData.checkGymTaskIsPassByGymId(this.gym.GymGuid);
      challenge(this.gym, isLeaders, () => {
        leave();
        if (isLeaders) closeWindow('UI_阵营_NPC');
      });
    });
    this.listen(GameEventType.Camp_Update_Gym, this.updated);
  }
  override onShow(gym: GymInfo, at = 0): void {
    this.gym = gym;
    this.draw(at);
  }
  private updated(gym: GymInfo): void {
    if (gym.GymGuid !== this.gym.GymGuid) return;
    const { length } = gym.GymPetList;
    if (length) return this.onShow(gym, this.at < length ? this.at : 0);
    this.closeWin();
    UIMgr.getInstance().showListTip(ConfigHelper.getClientTip('道馆当前状态更新'));
  }
  private turnTo(at: number): void {
    if (this.gym.GymPetList[at]) this.draw(at);
  }

  private draw(at: number): void {
    const { ui, gym } = this, info = gym.GymPetList[at], last = gym.GymPetList.length - 1, isOwn = data().gymData.checkGymIsPlayerCamp(gym);
    this.at = at;
    if (!info?.PetData) return;
    const isOther = this.shown !== info.PetData.Guid;
    this.shown = info.PetData.Guid;
    if (isOther) {
      this.pet?.disponse();
      this.pet = parts(ui.stage).petInfo.initPetStage(new BagPet().init(info.PetData), null);
      parts(ui.stage).petInfo.btn_lock.visible = false;
      AudioMgr.inst.playPetCryById(info.PetData.ConfigId);
    }
    ui.ctrl.morePage.turn(!last ? 'null' : at === 0 ? 'right' : at === last ? 'left' : 'both');
    ui.ctrl.isSelf.turn(isOwn);
    countDown(this, isOwn ? 0 : protectedUntil(gym), (left) => {
      ui.ctrl.protect.turn(left > 0);
      ui.fight.enabled = left <= 0;
      ui.protectTip.setVars({ time: timeFormat(left) });
    });
    showDrive(ui.drive, info.DriveValue);
    ui.playerIcon.RefreshByNetPlayer(gym.OccupiedPlayerList.find(({ PlayerId }) => PlayerId === info.PlayerId) ?? null);
  }
  /** Guid of the pet on the stage. */
  private shown = '';

  override onDestroy(): void {
    this.pet?.disponse();
    this.pet = null;
  }
}
