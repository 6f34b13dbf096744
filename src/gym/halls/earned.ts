/*
 * Works out what a held gym has earned and when it can be claimed, and shows both in a small
 * component. The reward row of the gym's type supplies the rates, the limit and the interval; show
 * fills in the amounts once, and count renews the times every second.
 */
import type { GymPlayerInfo } from '@proto';
import { GetGymOccupyRewardTable } from '@/config/index.ts';
import { timeFormatMin } from '@/config/queries/formats.ts';
import { getIconUrlById } from '@/config/queries/icons.ts';
import { gymRow } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';
import { GameTimeMgr } from '@/framework/clock.ts';
import { Helper } from '@/framework/helper.ts';
import { systemTimer } from '@/platform/timer.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';

const MOST_PETS = 3;
/**
 * A gym without a row counts as type 1. If the reward table has no row either, claimableIn gives
 * Infinity.
 */
const rewardOf = (gym: number) => GetGymOccupyRewardTable().Get(gymRow(gym)?.Type ?? 1);
/**
 * A claim time of 0 means that nothing was claimed yet, so the wait runs from the moment the gym
 * was taken.
 */
const since = ({ LastGetRewardTime, OccupiedTime }: GymPlayerInfo): number => LastGetRewardTime || OccupiedTime;

/** Seconds until the player can claim what a gym has earned; 0 or less when they can. */
export const claimableIn = (held: GymPlayerInfo): number => since(held) + (rewardOf(held.GymGuid)?.Interval ?? Infinity) - GameTimeMgr.getInstance().secondTime;

/** Shows what one of the player's gyms has earned, and counts down to the next claim. */
export class VT_道馆_产出 extends UIComponent {
  private readonly ui = parts(this, '道馆/道馆_产出');

  override constructFromXML(): void {
    super.constructFromXML();
    this.onDispose(() => systemTimer.clearAll(this));
  }
  show(held: GymPlayerInfo, ownPets: number, claim: () => void): void {
    const { title, bar, coin, getReward } = this.ui, row = rewardOf(held.GymGuid);
    this.visible = !!row;
    if (!row) return;
    const { ItemID, ItemCount, SettleTime, Max } = row;
    // ItemCount holds one rate per number of pets: 2 pets read index 1, 5 pets are cut to 3 and
    // read index 2, and 0 pets read index 0.
    title.setVars({ speed: ItemCount[Math.max(0, Math.min(ownPets, MOST_PETS) - 1)] ?? 0, minutes: Math.floor(SettleTime / 60) });
    coin.url = getIconUrlById(ItemID[0]!);
    bar.max = Max[0] ?? 0;
    bar.value = Math.min(bar.max, held.HangupReward.reduce((sum, { ItemNum }) => sum + ItemNum, 0));
    getReward.enabled = bar.value > 0;
    getReward.setClick(claim);
    systemTimer.loop(1000, this, this.count, [held]);
    // The loop first fires after a second, so the times are filled in here at once.
    this.count(held);
  }
  private count(held: GymPlayerInfo): void {
    const { ctrl, time, elapsed } = this.ui, left = claimableIn(held);
    ctrl.rewardTime.turn(left <= 0);
    time.setVars({ time: timeFormatMin(left) });
    elapsed.setVars({ time: Helper.timeDurationToSec(GameTimeMgr.getInstance().secondTime - since(held)) });
  }
}

/** How many of the player's own pets defend a gym. */
export const ownPetsIn = (gym: { GymPetList: readonly { PlayerId: string }[] }): number => gym.GymPetList.filter(({ PlayerId }) => PlayerId === data().playerData.id).length;
