/*
 * Turns a player's record at one gym into a panel with the earning speed, the amount stored and
 * the time to the next claim. The reward row is chosen by the gym's type, and without a row the
 * panel hides. Calling show draws the speed and the stored amount once, then starts a timer that
 * refreshes only the clocks.
 */
import type { GymPlayerInfo } from '@proto';
import { GetGymOccupyRewardTable } from '@/config/index.ts';
import { timeFormatMin } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { getGymRow } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { Helper } from '@/framework/helper.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';

const MAX_COUNTED_PETS = 3;
const getRewardRow = (gym: number) => GetGymOccupyRewardTable().Get(getGymRow(gym)?.Type ?? 1);
/**
 * A LastGetRewardTime of 0 means nothing has been claimed yet, so the count starts when the gym
 * was taken.
 */
const getEarningStartTime = ({ LastGetRewardTime, OccupiedTime }: GymPlayerInfo): number => LastGetRewardTime || OccupiedTime;

/** Seconds until the player can claim what a gym has earned; 0 or less when they can. */
export const getSecondsToClaim = (ownGym: GymPlayerInfo): number => getEarningStartTime(ownGym) + (getRewardRow(ownGym.GymGuid)?.Interval ?? Infinity) - GameTimeMgr.getInstance().secondTime;

/** Shows what one of the player's gyms has earned, and counts down to the next claim. */
export class VT_道馆_产出 extends UIComponent {
  private readonly ui = parts(this, '道馆/道馆_产出');

  override constructFromXML(): void {
    super.constructFromXML();
    // Ends the loop that show starts, which would otherwise go on calling count for a disposed
    // panel.
    this.onDispose(() => systemTimer.clearAll(this));
  }
  show(ownGym: GymPlayerInfo, ownPetCount: number, onClaim: () => void): void {
    const { title, bar, coin, getReward } = this.ui, row = getRewardRow(ownGym.GymGuid);
    this.visible = !!row;
    if (!row) return;
    const { ItemID, ItemCount, SettleTime, Max } = row;
    // ItemCount is indexed by own pets minus one: 2 pets read index 1, and 5 pets are cut to 3 and
    // read index 2. With 0 pets the index would be -1, so it is raised to 0.
    title.setVars({ speed: ItemCount[Math.max(0, Math.min(ownPetCount, MAX_COUNTED_PETS) - 1)] ?? 0, minutes: Math.floor(SettleTime / 60) });
    coin.url = getIconUrlById(ItemID[0]!);
    bar.max = Max[0] ?? 0;
    // Needs bar.max from the line before, because the sum over all stored items is cut to it.
    bar.value = Math.min(bar.max, ownGym.HangupReward.reduce((sum, { ItemNum }) => sum + ItemNum, 0));
    getReward.enabled = bar.value > 0;
    getReward.setClick(onClaim);
    systemTimer.loop(1000, this, this.count, [ownGym]);
    // Fills the clocks at once instead of waiting for the loop.
    this.count(ownGym);
  }
  private count(ownGym: GymPlayerInfo): void {
    const { ctrl, time, elapsed } = this.ui, left = getSecondsToClaim(ownGym);
    ctrl.rewardTime.setPage(left <= 0);
    time.setVars({ time: timeFormatMin(left) });
    elapsed.setVars({ time: Helper.timeDurationToSec(GameTimeMgr.getInstance().secondTime - getEarningStartTime(ownGym)) });
  }
}

/** How many of the player's own pets defend a gym. */
export const countOwnPets = (gym: { GymPetList: readonly { PlayerId: string }[] }): number => gym.GymPetList.filter(({ PlayerId }) => PlayerId === data().playerData.id).length;
