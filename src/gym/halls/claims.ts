import { C2S_GetGymReward, C2S_GetMyGymData, type GymPlayerInfo, type RewardItem, S2C_GetGymReward, S2C_GetMyGymData } from '@proto';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { ask } from '@/net/ask.ts';
import { gameTimer } from '@/platform/timer.ts';
import { UIMgr } from '@/ui/index.ts';

const POLL_INTERVAL_MS = 60_000;
const GYMS_ONLY = 1;

/** Claims what a gym has earned for the player, and restarts the wait for the next claim. */
export function claimEarnings({ GymGuid }: GymPlayerInfo, onClaimed: (won: RewardItem[]) => void, onFailed?: () => void): void {
  ask(data().gymData, C2S_GetGymReward.create({ GymGuid }), S2C_GetGymReward, ({ RewardList }) => {
    const ownGym = data().gymData.getMyGymPlayerInfo(GymGuid);
    if (ownGym) Object.assign(ownGym, { LastGetRewardTime: GameTimeMgr.getInstance().secondTime, HangupReward: [] });
    onClaimed(RewardList);
  }, {
    fail: (code) => {
      UIMgr.getInstance().showErrorCode(code);
      onFailed?.();
    },
    lost: onFailed,
  });
}

/** Fetches what the player's gyms have earned, every minute until the window closes. `done` is called each time. */
export function pollEarnings(window: object, done?: () => void): void {
  const keep = ({ OnlyGetGymData, PlayerGymList }: S2C_GetMyGymData) => {
    const { myInfo } = data().gymData;
    if (OnlyGetGymData === GYMS_ONLY && myInfo) myInfo.PlayerGymList = PlayerGymList;
  };
  const poll = () => ask(window, C2S_GetMyGymData.create({ OnlyGetGymData: GYMS_ONLY }), S2C_GetMyGymData, done, { keep, isExpected: () => true, spinner: false });
  gameTimer.loop(POLL_INTERVAL_MS, window, poll);
  poll();
}
