import { C2S_GetGymReward, C2S_GetMyGymData, type GymPlayerInfo, type RewardItem, S2C_GetGymReward, S2C_GetMyGymData } from '@proto';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ask } from '@/net/ask.ts';
import { gameTimer } from '@/platform/timer.ts';
import { UIMgr } from '@/ui/index.ts';

const POLL_MS = 60_000;
const GYMS_ONLY = 1;

/** Claims what a gym has earned for the player, and restarts the wait for the next claim. */
export function claimGym(held: GymPlayerInfo, done: (won: RewardItem[]) => void, failed?: () => void): void {
  ask(data().gymData, C2S_GetGymReward.create({ GymGuid: held.GymGuid }), S2C_GetGymReward, ({ RewardList }) => {
    // `followEarnings` may have replaced the list of gyms since the request was sent, so `held` may be out of date.
    Object.assign(data().gymData.getMyGymPlayerInfo(held.GymGuid) ?? held, { LastGetRewardTime: GameTimeMgr.getInstance().secondTime, HangupReward: [] });
    done(RewardList);
  }, {
    fail: (code) => {
      UIMgr.getInstance().showErrorCode(code);
      failed?.();
    },
    cut: failed,
  });
}

/** Fetches what the player's gyms have earned, every minute until the window closes, and calls `changed` each time. */
export function followEarnings(window: object, changed: () => void): void {
  const poll = () => ask(window, C2S_GetMyGymData.create({ OnlyGetGymData: GYMS_ONLY }), S2C_GetMyGymData, ({ OnlyGetGymData, PlayerGymList }) => {
    const { myInfo } = data().gymData;
    if (OnlyGetGymData !== GYMS_ONLY || !myInfo) return;
    myInfo.PlayerGymList = PlayerGymList;
    changed();
  }, { fail: () => {}, spinner: false });
  gameTimer.loop(POLL_MS, window, poll);
  poll();
}
