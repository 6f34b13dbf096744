import { C2S_GetHelpPet, type FriendHelpPet, S2C_GetHelpPet, type S2C_NotifyUpdateHelpPet } from '@proto';
import { CachedAnswer } from '@/net/cached-answer.ts';

const LENT_PETS_CACHE_SECONDS = 61;
const HELP_PET_FIELDS = ['helpPet', 'skyHelpPet', 'expeditionHelpPet'] as const;

/** The pets that friends lend, and the ones chosen to help. */
export class HelpPetData {
  private readonly lentPets = new CachedAnswer(() => C2S_GetHelpPet.create(), S2C_GetHelpPet, LENT_PETS_CACHE_SECONDS);
  /** Chosen pets of friends: `helpPet` for idle play, the others for the sky tower and the expedition. */
  helpPet: FriendHelpPet | null = null;
  skyHelpPet: FriendHelpPet | null = null;
  expeditionHelpPet: FriendHelpPet | null = null;

  get friendHelpInfo(): S2C_GetHelpPet | null {
    return this.lentPets.data;
  }
  getFriendHelpData(done?: ((data: S2C_GetHelpPet) => void) | null): void {
    this.lentPets.get(done, { spinner: !!done });
  }
  lendPet(guid: string): void {
    if (this.friendHelpInfo) this.friendHelpInfo.MyHelpPetGuid = guid;
  }
  /** Makes the next `getFriendHelpData` ask the server, for example because the list of friends has changed. */
  invalidateLentPets(): void {
    this.lentPets.time = 0;
  }
  /** Called when a friendship ends. Drops the chosen pets of that friend, because the server refuses fights with them. */
  removeFriendPets(friend: string): void {
    for (const mode of HELP_PET_FIELDS) if (this[mode]?.PlayerId === friend) this[mode] = null;
    this.invalidateLentPets();
  }
  /** Drops the chosen pets. The next `getFriendHelpData` asks the server. */
  resetFriendHelpData(): void {
    this.invalidateLentPets();
    this.helpPet = this.skyHelpPet = this.expeditionHelpPet = null;
  }
  checkHelpPetIsUsedToday(pet: string): boolean {
    return this.friendHelpInfo?.TodayUseHelpPetIdList.includes(pet) ?? false;
  }
  updateFriendHelp({ FriendUseCount, CanGetReward, RewardProgress }: S2C_NotifyUpdateHelpPet): void {
    if (this.friendHelpInfo) Object.assign(this.friendHelpInfo, { FriendUseCount, CanGetReward, RewardProgress });
  }

  /** Called on a new day. */
  resetHelpOfDay(): void {
    const fresh: Partial<S2C_GetHelpPet> = {
      TodayUseHelpPetIdList: [], UseFriendByExpeditionCount: 0, UseFriendByMainBattleCount: 0, UseFriendBySkyTowerCount: 0,
      CanGetReward: 0, RewardProgress: 0, FriendUseCount: 0,
    };
    if (this.friendHelpInfo) Object.assign(this.friendHelpInfo, fresh);
  }
}
