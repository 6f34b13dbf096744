/*
 * Shows the player's own gyms and the gyms of the camp in two windows with a common base class.
 * The base class switches between the page of gyms and the page of records, and calls `showGyms`
 * or `fetchRecords`, which the windows override with their own data source. Gyms are drawn from
 * data that the client already holds, whereas records are requested whenever their page is
 * refreshed. The window of own gyms also claims earnings, singly from a row or for all gyms in
 * turn.
 */
import type { GymInfo, GymRecord, RewardItem } from '@proto';
import { getGymRow, GymType } from '@/config/queries/modes/gyms.ts';
import { data } from '@/data/index.ts';
import { GameEventType } from '@/framework/events.ts';
import { type AskOptions, silentOptions } from '@/net/ask.ts';
import { NetHelper } from '@/net/net-helper.ts';
import { systemTimer } from '@/platform/timer.ts';
import type { Controller, UIList, UIText } from '@/platform/ui/index.ts';
import { BaseWin, UIMgr, Win } from '@/ui/index.ts';
import { claimEarnings, pollEarnings } from '../halls/claims.ts';
import { getSecondsToClaim } from '../halls/earnings.ts';
import type { VT_阵营_动态 } from './rows.ts';

const GYMS_PAGE = 0;
const gymData = () => data().gymData;
/** Whether the client's tables have the gym. The server may be newer. */
const isKnown = ({ GymGuid }: GymInfo) => !!getGymRow(GymGuid);

/** Base class of the two windows that list gyms. A second page shows the records of what happened in these gyms. */
class GymList extends BaseWin {
  /**
   * Gives only the type: `declare` creates no field, so nothing here resets `ui` during
   * construction.
   */
  declare readonly ui: { num1: UIText; num2: UIText; num3: UIText; num4: UIText; states: UIList<VT_阵营_动态>; ctrl: { page: Controller } };
  override configRes = ['gymUpdate', 'gymOccupyReward', 'gymConfig'];

  override onAwake(): void {
    super.onAwake();
    this.ui.states.setVirtual();
    // Switching the page goes through `refresh`, which also requests records. `draw` would leave
    // the records page unchanged.
    this.ui.ctrl.page.onChange(this, this.refresh);
    this.listen(GameEventType.Camp_Lose_Gym, this.refresh);
  }
  override onShow(): void {
    this.follow(this.draw);
  }
  protected get isOnGymsPage(): boolean {
    return this.ui.ctrl.page.selectedIndex === GYMS_PAGE;
  }
  /**
   * Skips the records page, because records come with an answer from the server and not from the
   * data that is drawn here.
   */
  private draw(): void {
    if (this.isOnGymsPage) this.showGyms();
  }
  private refresh(): void {
    if (this.isOnGymsPage) return this.showGyms();
    this.ui.states.awaitRecords();
    this.showRecords();
  }
  protected showRecords(options?: AskOptions): void {
    const { ui } = this;
    // The answer may come after the window has closed, hence the check of `view` before the list
    // is touched.
    this.fetchRecords((records) => this.view && ui.states.fill(records, (row, record) => row.initByGymRecord(record)), options);
  }
  /**
   * The base class shows nothing by itself. Both windows override this method and `fetchRecords`.
   */
  protected showGyms(): void {}
  protected fetchRecords(_show: (records: readonly GymRecord[]) => void, _options?: AskOptions): void {}

  protected showCounts(gyms: readonly GymInfo[]): void {
    const { num1, num2, num3, num4 } = this.ui;
    // Relies on the tiers being consecutive numbers from `GymType.Normal` on: `num1` counts
    // `Normal`, `num4` counts `Normal + 3`. A gym of another type is in none of the counts.
    for (const [i, text] of [num1, num2, num3, num4].entries()) text.text = String(gyms.filter((gym) => gym.GymType === i + GymType.Normal).length);
  }
}

/** The player's own gyms, and what they have earned. */
export class UI_道馆_我的道馆 extends Win('道馆/道馆_我的道馆', GymList) {
  private isClaiming = false;

  override onAwake(): void {
    super.onAwake();
    this.ui.gyms.setVirtual();
    this.ui.getAll.onClick(this, this.claimAll);
    // Calls `showRecords` directly instead of `refresh`, so the list isn't put into its waiting
    // state each time. On the gyms page the callback does nothing.
    pollEarnings(this, () => !this.isOnGymsPage && this.showRecords(silentOptions));
  }
  /**
   * Joins the player's entry for each gym with the gym's shared state. Entries whose gym isn't
   * loaded or has no config row are dropped, so three entries with one unknown gym give two rows,
   * and each row has both halves.
   */
  private get ownGyms() {
    return (gymData().myInfo?.PlayerGymList ?? []).flatMap((own) => {
      const gym = gymData().getMyGymInfoById(own.GymGuid);
      return gym && isKnown(gym) ? { gym, own } : [];
    });
  }
  /**
   * Computed anew on each access, so a gym counts as soon as its remaining seconds reach 0.
   */
  private get claimableGyms() {
    return this.ownGyms.filter(({ own }) => getSecondsToClaim(own) <= 0);
  }
  protected override fetchRecords(show: (records: readonly GymRecord[]) => void, options?: AskOptions): void {
    gymData().getMyGymRecord(show, options);
  }
  protected override showGyms(): void {
    const { ownGyms, ui } = this, leave = () => this.closeWin();
    this.showCounts(ownGyms.map(({ gym }) => gym));
    ui.gyms.fill(ownGyms, (row, { gym, own }) => row.show(gym, own, leave, () => claimEarnings(own, (won) => this.showRewards(won))));
    // A gym becomes claimable merely because time passes, without any new data, so the button is
    // checked every second.
    systemTimer.loop(1000, this, this.updateClaimAllButton);
    this.updateClaimAllButton();
  }
  private updateClaimAllButton(): void {
    // Stays disabled during a run of `claimAll`, even if more gyms are claimable, so that a second
    // run can't start beside the first.
    this.ui.getAll.enabled = !this.isClaiming && this.claimableGyms.length > 0;
  }
  private showRewards(rewards: readonly RewardItem[]): void {
    // Skips the popup for an empty list, for example when the server refuses the very first gym of
    // `claimAll`.
    if (rewards.length) UIMgr.getInstance().showRewardItemsPopup(rewards);
  }

  /** Claims the earnings of one gym after the other until the server refuses one, then shows all rewards together. */
  private claimAll(): void {
    // `requestedGyms` and `won` belong to one run. `end` is the common exit for a finished,
    // refused or interrupted run. The button follows at the next check by the timer or the next
    // redraw.
    const requestedGyms: number[] = [], won: RewardItem[] = [], end = () => {
      this.isClaiming = false;
      this.showRewards(NetHelper.mergeRewardItems(won));
    };
    const next = (): void => {
      // Looks for the next gym after each answer, because the player may have lost some gyms meanwhile.
      const own = this.view && this.claimableGyms.find(({ gym }) => !requestedGyms.includes(gym.GymGuid))?.own;
      // Reached when the window has closed or no gym is left to ask for. Rewards won so far are
      // still shown.
      if (!own) return end();
      // Noted before the request, so that a gym which still looks claimable after its answer isn't
      // requested again and the run comes to an end.
      requestedGyms.push(own.GymGuid);
      this.ui.gyms.scrollToView(this.ownGyms.findIndex(({ gym }) => gym.GymGuid === own.GymGuid), true, true);
      // Each success starts the next claim, and a refusal goes to `end`. If gyms A and B succeed
      // and C is refused, the popup shows the merged rewards of A and B.
      claimEarnings(own, (rewards) => {
        won.push(...rewards);
        next();
      }, end);
    };
    // Must be set before the button is updated, or the button would stay enabled while the first
    // request runs.
    this.isClaiming = true;
    this.updateClaimAllButton();
    next();
  }
}

/** All gyms of the player's camp, the highest tier first. */
export class UI_道馆_我的阵营 extends Win('道馆/道馆_己方阵营', GymList) {
  override onAwake(): void {
    super.onAwake();
    this.ui.gyms.setVirtual();
  }
  protected override fetchRecords(show: (records: readonly GymRecord[]) => void): void {
    gymData().getCampGymRecord(show);
  }
  protected override showGyms(): void {
    // `filter` and `toSorted` return new arrays, so the stored list of the camp keeps its order. A
    // higher `GymType` comes first.
    const gyms = (gymData().myCampGyms?.GymList ?? []).filter(isKnown).toSorted((a, b) => b.GymType - a.GymType);
    this.showCounts(gyms);
    this.ui.gyms.fill(gyms, (row, gym) => row.show(gym, () => this.closeWin()));
  }
}
