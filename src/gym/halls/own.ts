/*
 * Offers training, feeding, placing pets and claiming at a gym of the own camp. The earnings are
 * redrawn from three sides: when the window is filled, when followEarnings reports, and after a
 * successful claim. All of them go through showEarned, which looks up the player's record afresh.
 */
import type { GymInfo } from '@proto';
import { BagPet, data } from '@/data/index.ts';
import { openWindow, UIMgr, Win } from '@/ui/index.ts';
import { occupy, train } from '../teams/fights.ts';
import { PlaceMode, UI_我的阵容道馆上阵 } from '../teams/placement.ts';
import { claimGym, followEarnings } from './claims.ts';
import { ownPetsIn } from './earned.ts';
import { GymWin, isHeld } from './window.ts';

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
    ui.train.onClick(this, () => train(this.gym));
    ui.feed.onClick(this, () => openWindow('UI_道馆_喂食', this.gym));
    ui.addPet.onClick(this, this.addPet);
    // The callback is set up before a gym has been given to the window, so it does nothing while
    // this.gym is unset.
    followEarnings(this, () => this.gym && this.showEarned());
  }
  protected override fits(gym: GymInfo): boolean {
    return isHeld(gym, true);
  }
  protected override fill(): void {
    this.showEarned();
  }
  private showEarned(): void {
    const { gym, ui } = this, held = this.gymData.getMyGymPlayerInfo(gym.GymGuid);
    ui.ctrl.canGetReward.turn(!!held);
    if (!held) return;
    ui.earned.show(held, ownPetsIn(gym), () => claimGym(held, (won) => {
      UIMgr.getInstance().showRewardItemsPopup(won);
      // The window may have closed while the claim was under way, so the panel is redrawn only if
      // its view still exists.
      if (this.view) this.showEarned();
    }));
  }

  private addPet(): void {
    const { gym } = this, { bagData, playerData } = data();
    // Someone who doesn't hold the gym yet is sent to occupy it instead of placing pets.
    if (!this.gymData.checkGymIsPlayerSelf(gym)) return occupy(gym);
    const placed = gym.GymPetList.filter(({ PlayerId }) => PlayerId === playerData.id).flatMap(({ PetData }) => (PetData ? new BagPet().init(PetData) : []));
    UI_我的阵容道馆上阵.Show(PlaceMode.up, gym, placed, bagData.petsData);
  }
}
