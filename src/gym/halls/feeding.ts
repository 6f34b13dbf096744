/*
 * Previews and sends a feeding request for one defender or for all of them. Opening the window
 * fixes the target, and draw then works out the berries for each row and adds them up in
 * berryCount, which feed later sends. The reply's new drive values are written back to the stored
 * gym. Gym updates redraw the preview, so the count always belongs to the gym record last drawn.
 */
import { C2S_FeedGymPet, type GymInfo, type GymPetInfo, S2C_FeedGymPet } from '@proto';
import { getPetMiniUrl } from '@/config/queries/icons.ts';
import { countBerries, getDriveLimit, getGymSetting } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { ItemId } from '@/framework/ids.ts';
import { ask } from '@/net/ask.ts';
import { parts } from '@/platform/ui/index.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { showDrive } from './guards.ts';

const ALL_PETS = -1;

/** Feeds berries to a gym's defenders to raise their drive. A pet that is fed alone may exceed full drive. If all are fed, each is only filled up. */
export class UI_道馆_喂食 extends Win('道馆/阵营_喂食') {
  private gym!: GymInfo;
  /** Guid of the pet that is fed alone; null if all are fed. */
  private petGuid: string | null = null;
  private berryCount = 0;

  override onAwake(): void {
    super.onAwake();
    this.ui.confirm.onClick(this, this.feed);
    this.ui.cancel.onClick(this, this.closeWin);
    this.listen(GameEventType.Camp_Update_Gym, this.onGymUpdate);
  }
  override onShow(gym: GymInfo, petIndex = ALL_PETS): void {
    // Keeps the guid rather than the index, because a later update may bring a list in which the
    // pet has another place.
    this.petGuid = petIndex < 0 ? null : (gym.GymPetList[petIndex]?.PetData?.Guid ?? '');
    this.draw(gym);
  }
  private onGymUpdate(gym: GymInfo): void {
    if (gym.GymGuid !== this.gym.GymGuid) return;
    this.draw(gym);
    // Must follow draw, since petsToFeed reads the gym that draw stores. The pet fed alone has
    // left the gym if nothing matches.
    if (this.petGuid !== null && !this.petsToFeed.length) this.closeWin();
  }
  private draw(gym: GymInfo): void {
    // The count restarts at 0 on each redraw, because the rows below add to it.
    Object.assign(this, { gym, berryCount: 0 });
    const isAll = this.petGuid === null, drivePerBerry = getGymSetting('berryPlusDrive') ?? 0, cap = getDriveLimit(isAll);
    const owned = data().bagData.getItemAmount(ItemId.草莓);
    this.ui.pets.fill(this.petsToFeed, (row, { PetData, DriveValue }) => {
      // When all are fed, rows take berries in list order until the stock runs out: with 5 owned
      // and wishes of 3 and 4, they get 3 and 2. A pet fed alone shows its full wish.
      const wanted = countBerries(DriveValue, cap), berries = isAll ? Math.min(wanted, owned - this.berryCount) : wanted;
      this.berryCount += berries;
      const { icon, drive, title, add } = parts(row);
      icon.url = getPetMiniUrl(PetData?.ConfigId ?? 0);
      showDrive(drive, DriveValue);
      title.setVars({ num: berries });
      // Partial drive is dropped: 3 berries at 2.5 each would show 7.
      add.setVars({ num: Math.min(cap, Math.floor(berries * drivePerBerry)) });
    });
    this.ui.feedNum.setVars({ num: this.berryCount, own: owned });
  }
  private get petsToFeed(): GymPetInfo[] {
    const { gym: { GymPetList: pets }, petGuid } = this;
    return petGuid === null ? pets : pets.filter(({ PetData }) => PetData?.Guid === petGuid);
  }

  private feed(): void {
    const { gym: { GymGuid }, petGuid, berryCount: Count } = this, { gymData } = data(), IsAll = petGuid === null ? 1 : 0;
    if (!IsAll && !Count) return UIMgr.getInstance().showListTip('已经喂满了');
    ask(this, C2S_FeedGymPet.create({ GymGuid, IsAll, Count, PetGuid: petGuid ?? '' }), S2C_FeedGymPet, () => this.closeWin(), { keep: ({ GymPetList }) => {
      // Uses the newest record, because the gym may have changed since the window opened.
      const gym = gymData.getGymInfoExistById(GymGuid) ?? this.gym;
      for (const { PetData, DriveValue } of GymPetList) gymData.updateGymPetNewDrive(gym, PetData?.Guid ?? '', DriveValue);
      // Passed on once after the loop, so the record already holds every drive value from the
      // reply.
      gymData.updateGymInfo(gym);
    } });
  }
}
