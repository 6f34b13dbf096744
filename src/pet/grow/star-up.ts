import { C2S_PetStarUp, S2C_PetStarUp } from '@proto';
import { PetPropertyIndex } from '@/config/enums.ts';
import type { CostEntry } from '@/config/queries/costs.ts';
import { getStarLimit, getStarUpCost } from '@/config/queries/pets/pet-costs.ts';
import { serializeBaseProperty } from '@/config/queries/pets/pets.ts';
import { UiConst } from '@/config/UiConst.ts';
import { BagMgr, type BagPet, data } from '@/data/index.ts';
import { AudioMgr } from '@/framework/audio.ts';
import { UrlConst } from '@/framework/url-const.ts';
import { UIMgr, Win } from '@/ui/index.ts';
import { setListBtnStyle } from '@/ui/presenters/costs.ts';
import { initLvStarCom } from '@/ui/presenters/stats.ts';
import { askPet } from './request.ts';

const ROW = UiConst.PET_START_MAX;
export const starLimit = ({ info }: BagPet): number => getStarLimit(info.Rarity, info.AwakeLevel);

/** Number of stars to draw, full and empty, for a pet with this many stars: a whole row, or less if its awakening level allows no more. */
export const starPlaces = (pet: BagPet, stars: number): number => Math.min(ROW, starLimit(pet) - ROW * Math.floor((stars - 1) / ROW));

/** Window that adds a star to a pet. Shows the price, and what the star gives according to the server's preview. */
export class UI_背包_精灵升星 extends Win('背包/背包_精灵_升星') {
  private cost: CostEntry[] | null = null;

  override onAwake(): void {
    super.onAwake();
    const { pet } = this;
    this.ui.btn_starUp.onClick(this, this.starUp);
    if (!pet) return;
    const refused = (code: number) => {
      this.showNow(pet);
      UIMgr.getInstance().showErrorCode(code);
    };
    askPet(this, C2S_PetStarUp.create({ PetGuid: pet.guidS, Preview: 1 }), S2C_PetStarUp, ({ PlanBaseProperty }) => {
      this.showNow(pet);
      initLvStarCom(pet.info.Star + 1, starPlaces(pet, pet.info.Star + 1), this.ui.com_nextStar, serializeBaseProperty(PlanBaseProperty ?? {}), true);
    }, { fail: refused });
  }
  private get pet(): BagPet | null {
    return BagMgr.getInstance().PetSelected;
  }

  private showNow(pet: BagPet): void {
    const { Star, Rarity } = pet.info;
    AudioMgr.inst.playSound(UrlConst.Audio_精灵升星);
    initLvStarCom(Star, starPlaces(pet, Star), this.ui.com_curStar, pet.getPropertyArr01(PetPropertyIndex.level));
    this.cost = getStarUpCost(pet.id, Rarity, Star + 1);
    if (this.cost) setListBtnStyle(this.ui.btn_starUp, this.cost);
  }

  private starUp(): void {
    const done = () => {
      data().hasStarEffect = true;
      this.closeWin();
    };
    askPet(this, C2S_PetStarUp.create({ PetGuid: this.pet?.guidS }), S2C_PetStarUp, done, { short: () => UIMgr.getInstance().showGetWayByCost(this.cost ?? []) });
  }
}
