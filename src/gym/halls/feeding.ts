import { C2S_FeedGymPet, type GymInfo, type GymPetInfo, S2C_FeedGymPet } from '@proto';
import { getPetMiniUrl } from '@/config/queries/icons.ts';
import { FULL_DRIVE, gymSetting } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { ItemId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { parts } from '@/platform/ui/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { showDrive } from './guards.ts';

const ALL = -1;

/** Feeds berries to a gym's defenders to raise their drive. A pet that is fed alone may exceed full drive. If all are fed, each is only filled up. */
export class UI_道馆_喂食 extends Win('道馆/阵营_喂食') {
  private gym!: GymInfo;
  private at = ALL;
  private total = 0;

  override onAwake(): void {
    super.onAwake();
    this.ui.confirm.onClick(this, this.feed);
    this.ui.cancel.onClick(this, this.closeWin);
    this.listen(GameEventType.Camp_Update_Gym, (gym) => gym.GymGuid === this.gym.GymGuid && this.onShow(gym, this.at));
  }
  override onShow(gym: GymInfo, at = ALL): void {
    Object.assign(this, { gym, at, total: 0 });
    const isAll = at < 0, each = gymSetting('berryPlusDrive') ?? 0, cap = isAll ? FULL_DRIVE : (gymSetting('kivaronDriveOverflowMax') ?? 0);
    const owned = data().bagData.getItemAmount(ItemId.草莓);
    this.ui.pets.fill(this.fed, (row, { PetData, DriveValue }) => {
      const wanted = each && Math.max(0, Math.ceil((cap - DriveValue) / each)), berries = isAll ? Math.min(wanted, owned - this.total) : wanted;
      this.total += berries;
      const { icon, drive, title, add } = parts(row);
      icon.url = getPetMiniUrl(PetData?.ConfigId ?? 0);
      showDrive(drive, DriveValue);
      title.setVars({ num: berries });
      add.setVars({ num: Math.min(cap, Math.floor(berries * each)) });
    });
    this.ui.feedNum.setVars({ num: this.total, own: owned });
  }
  private get fed(): GymPetInfo[] {
    const { gym: { GymPetList: pets }, at } = this;
    return at < 0 ? pets : pets.slice(at, at + 1);
  }

  private feed(): void {
    const { gym: { GymGuid }, at, total: Count } = this, { gymData } = data(), IsAll = at < 0 ? 1 : 0;
    if (!IsAll && !Count) return UIMgr.getInstance().showListTip('已经喂满了');
    ask(this, C2S_FeedGymPet.create({ GymGuid, IsAll, Count, PetGuid: IsAll ? '' : this.fed[0]?.PetData?.Guid }), S2C_FeedGymPet, ({ GymPetList }) => {
      // Uses the newest record, because the gym may have changed since the window opened.
      const gym = gymData.getGymInfoExistById(GymGuid) ?? this.gym;
      for (const { PetData, DriveValue } of GymPetList) gymData.updateGymPetNewDrive(gym, PetData?.Guid ?? '', DriveValue);
      this.closeWin();
      gymData.updateGymInfo(gym);
    });
  }
}
