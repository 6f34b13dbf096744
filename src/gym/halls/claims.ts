import { C2S_GetGymReward, C2S_GetMyGymData, type GymPlayerInfo, type RewardItem, S2C_GetGymReward, S2C_GetMyGymData } from '@proto';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ask } from '@/net/ask.ts';
import { gameTimer } from '@/platform/timer.ts';
import { UIMgr } from '@/ui/index.ts';

const POLL_INTERVAL_MS = 60_000;
const GYMS_ONLY = 1;

/** Claims what a gym has earned for the player, and restarts the wait for the next claim. */
export function claimEarnings(ownGym: GymPlayerInfo, onClaimed: (won: RewardItem[]) => void, onFailed?: () => void): void {
  ask(data().gymData, C2S_GetGymReward.create({ GymGuid: ownGym.GymGuid }), S2C_GetGymReward, ({ RewardList }) => {
    // `pollEarnings` may have replaced the list of gyms since the request was sent, so `ownGym` may be out of date.
    Object.assign(data().gymData.getMyGymPlayerInfo(ownGym.GymGuid) ?? ownGym, { LastGetRewardTime: GameTimeMgr.getInstance().secondTime, HangupReward: [] });
    onClaimed(RewardList);
  }, {
    fail: (code) => {
      UIMgr.getInstance().showErrorCode(code);
      onFailed?.();
    },
    lost: onFailed,
  });
}

/** Fetches what the player's gyms have earned, every minute until the window closes, and calls `onUpdate` each time. */
export function pollEarnings(window: object, onUpdate: () => void): void {
  const poll = () => ask(window, C2S_GetMyGymData.create({ OnlyGetGymData: GYMS_ONLY }), S2C_GetMyGymData, ({ OnlyGetGymData, PlayerGymList }) => {
    const { myInfo } = data().gymData;
    if (OnlyGetGymData !== GYMS_ONLY || !myInfo) return;
    myInfo.PlayerGymList = PlayerGymList;
    onUpdate();
  }, { fail: () => {}, spinner: false });
  gameTimer.loop(POLL_INTERVAL_MS, window, poll);
  poll();
}
