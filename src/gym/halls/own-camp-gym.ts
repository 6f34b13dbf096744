/*
 * Lets a player train at, feed, reinforce and collect from a gym of the own camp. The base class
 * stores and draws the gym, and the buttons read this.gym when clicked, so they act on the latest
 * record. Earnings are drawn separately, through a followed method.
 */
import type { GymInfo } from '@proto';
import { BagPet, data } from '@/data/index.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';
import { occupyGym, trainAtGym } from '../teams/fights.ts';
import { PlacementMode, UI_我的阵容道馆上阵 } from '../teams/placement.ts';
import { claimEarnings, pollEarnings } from './claims.ts';
import { countOwnPets } from './earnings.ts';
import { GymWin, isOccupied } from './gym-win.ts';

/** Window of a gym that the player's camp holds. */
export class UI_阵营_己方 extends Win('道馆/阵营_己方', GymWin) {
  get btn_train() {
    return this.ui.train;
  }
  private get gymData() {
    return data().gymData;
  }

  override onAwake(): void {
    super.onAwake();
    const { ui } = this;
    ui.train.onClick(this, () => trainAtGym(this.gym));
    ui.feed.onClick(this, () => openWindow('UI_道馆_喂食', this.gym));
    ui.addPet.onClick(this, this.addPet);
    pollEarnings(this);
  }
  override onShow(gym: GymInfo): void {
    super.onShow(gym);
    // Comes after super.onShow, which sets the gym that showEarnings reads.
    this.follow(this.showEarnings);
  }
  protected override canShow(gym: GymInfo): boolean {
    return isOccupied(gym, true);
  }
  private showEarnings(): void {
    const { gym, ui } = this, ownGym = this.gymData.getMyGymPlayerInfo(gym.GymGuid);
    ui.ctrl.canGetReward.setPage(!!ownGym);
    // Without an own record at this gym there is nothing to claim, and the panel is left as it is.
    if (!ownGym) return;
    ui.earned.show(ownGym, countOwnPets(gym), () => claimEarnings(ownGym, (won) => UIMgr.getInstance().showRewardItemsPopup(won)));
  }

  private addPet(): void {
    const { gym } = this, { bagData, playerData } = data();
    // A player who isn't among the holders has to join them first; only holders go on to the
    // placement window.
    if (!this.gymData.checkGymIsPlayerSelf(gym)) return occupyGym(gym);
    // Entries without PetData are dropped, and the rest become BagPet objects like those in the
    // bag.
    const ownDefenders = gym.GymPetList.filter(({ PlayerId }) => PlayerId === playerData.id).flatMap(({ PetData }) => (PetData ? new BagPet().init(PetData) : []));
    UI_我的阵容道馆上阵.Show(PlacementMode.up, gym, ownDefenders, bagData.petsData);
  }
}
