import { C2S_GetHelpPet, type FriendHelpPet, S2C_GetHelpPet, type S2C_NotifyUpdateHelpPet } from '@proto';
import { GameTimeMgr } from '@/framework/clock.ts';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { ask } from '@/net/ask.ts';
import { PlayerVariables } from '../player/player-variables.ts';

const HELP_AGE = 60;
const now = () => GameTimeMgr.getInstance().secondTime;

/** The pets that friends lend, and the ones chosen to help. */
export class PlayerHelpers extends PlayerVariables {
  /** Its `Code` holds the second at which it was fetched. */
  friendHelpInfo: S2C_GetHelpPet | null = null;
  /** The friend's pet chosen for idle play, the tower and the expedition. */
  helpPet: FriendHelpPet | null = null;
  skyHelpPet: FriendHelpPet | null = null;
  expeditionHelpPet: FriendHelpPet | null = null;

  getFriendHelpData(done?: ((data: S2C_GetHelpPet) => void) | null): void {
    const held = this.friendHelpInfo;
    if (held && now() - held.Code <= HELP_AGE) return done?.(held);
    ask(this, C2S_GetHelpPet.create(), S2C_GetHelpPet, (answer) => {
      answer.Code = now();
      this.friendHelpInfo = answer;
      done?.(answer);
    }, { spinner: !!done });
  }
  /** The next `getFriendHelpData` asks the server. */
  resetFriendHelpData(): void {
    if (this.friendHelpInfo) this.friendHelpInfo.Code = 0;
    this.helpPet = this.skyHelpPet = this.expeditionHelpPet = null;
  }
  checkHelpPetIsUsedToday(pet: string): boolean {
    return this.friendHelpInfo?.TodayUseHelpPetIdList.includes(pet) ?? false;
  }
  updateFriendHelp({ FriendUseCount, CanGetReward, RewardProgress }: S2C_NotifyUpdateHelpPet): void {
    if (this.friendHelpInfo) Object.assign(this.friendHelpInfo, { FriendUseCount, CanGetReward, RewardProgress });
    ListenerMgr.inst.event(GameEventType.FriendHelpUpdate);
  }

  /** A new day. */
  protected resetHelpOfDay(): void {
    const fresh: Partial<S2C_GetHelpPet> = {
      TodayUseHelpPetIdList: [], UseFriendByExpeditionCount: 0, UseFriendByMainBattleCount: 0, UseFriendBySkyTowerCount: 0,
      CanGetReward: 0, RewardProgress: 0, FriendUseCount: 0,
    };
    if (this.friendHelpInfo) Object.assign(this.friendHelpInfo, fresh);
  }
}
