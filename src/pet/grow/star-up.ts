/*
 * Opening the window sends the star-up message with `Preview: 1`, and the answer fills the
 * comparison between the current and the next star. The button sends the same message without that
 * flag, which performs the step. Both outcomes of the preview go through `showCurrentStars`, which
 * also stores the price in `cost` for the button's handler to use later.
 */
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
import { sendPetRequest } from './request.ts';

const STARS_PER_ROW = UiConst.PET_START_MAX;
/**
 * The limit depends on rarity and awakening level, and it shortens the last row in
 * `getShownStarCount`. If a row held 5 and the limit were 8, 6 stars would give min(5, 8 - 5 * 1)
 * = 3 places, while 5 stars would still fill the first row, since (5 - 1) / 5 rounds down to 0.
 */
export const getMaxStars = ({ info }: BagPet): number => getStarLimit(info.Rarity, info.AwakeLevel);

/** Number of stars to draw, full and empty, for a pet with this many stars: a whole row, or less if its awakening level allows no more. */
export const getShownStarCount = (pet: BagPet, stars: number): number => Math.min(STARS_PER_ROW, getMaxStars(pet) - STARS_PER_ROW * Math.floor(Math.max(0, stars - 1) / STARS_PER_ROW));

/** Window that adds a star to a pet. Shows the price, and what the star gives according to the server's preview. */
export class UI_背包_精灵升星 extends Win('背包/背包_精灵_升星') {
  /**
   * Null until the preview is answered, and also when `getStarUpCost` finds no price.
   */
  private cost: CostEntry[] | null = null;

  override onAwake(): void {
    super.onAwake();
    const { pet } = this;
    this.ui.btn_starUp.onClick(this, this.starUp);
    if (!pet) return;
    // A refused preview still draws the current stars and the price; only the next star stays
    // unfilled.
    const refused = (code: number) => {
      this.showCurrentStars(pet);
      UIMgr.getInstance().showErrorCode(code);
    };
    sendPetRequest(this, C2S_PetStarUp.create({ PetGuid: pet.guidS, Preview: 1 }), S2C_PetStarUp, ({ PlanBaseProperty }) => {
      this.showCurrentStars(pet);
      initLvStarCom(pet.info.Star + 1, getShownStarCount(pet, pet.info.Star + 1), this.ui.com_nextStar, serializeBaseProperty(PlanBaseProperty ?? {}), true);
    }, { fail: refused });
  }
  private get pet(): BagPet | null {
    return BagMgr.getInstance().PetSelected;
  }

  private showCurrentStars(pet: BagPet): void {
    const { Star, Rarity } = pet.info;
    AudioMgr.inst.playSound(UrlConst.Audio_精灵升星);
    initLvStarCom(Star, getShownStarCount(pet, Star), this.ui.com_curStar, pet.getPropertyArr01(PetPropertyIndex.level));
    // The price belongs to the star being added, hence `Star + 1`: a pet with 3 stars shows the
    // cost of the 4th. Without a price the button keeps its look.
    this.cost = getStarUpCost(pet.id, Rarity, Star + 1);
    if (this.cost) setListBtnStyle(this.ui.btn_starUp, this.cost);
  }

  /**
   * The window closes only from `done`, so after a refusal it stays open. The flag is set before
   * closing and lives in the shared data, so it outlasts this window.
   */
  private starUp(): void {
    const done = () => {
      data().hasStarEffect = true;
      this.closeWin();
    };
    sendPetRequest(this, C2S_PetStarUp.create({ PetGuid: this.pet?.guidS }), S2C_PetStarUp, done, { notEnough: () => UIMgr.getInstance().showGetWayByCost(this.cost ?? []) });
  }
}
