import { type BagPet, data } from '@/data/index.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { parts, UIButton } from '@/platform/ui/index.ts';
import { showUI } from '@/ui/index.ts';
import { seStarListForAwake } from '@/ui/presenters/stars.ts';
import { UI_背包_觉醒精灵选择 } from './awake-chooser.ts';

/** Key: slot; value: guids of the pets that are selected for it. */
export type ChosenPets = Map<number, string[]>;

const RARITY_NAMES = ['', '普通', '稀有', '史诗', '传说', '超越', '超越+'];

/** Slot for pets that an awakening uses up: how many, of which rarity, with how many stars. */
export class VT_觉醒精灵素材 extends UIButton {
  private readonly ui = parts(this, '背包/listitem_觉醒精灵');
  private isSuitable: (pet: BagPet) => boolean = () => false;

  private get candidates(): BagPet[] {
    return data().bagData.petsData.filter(this.isSuitable);
  }

  init(index: number, guid: string, rarity: number, star: number, count: number, chosenPets: ChosenPets, onChosen: () => void): void {
    const { ui } = this;
    this.isSuitable = (pet) => pet.rarity === rarity && pet.info.Star === star && pet.guidS !== guid;
    ui.loader.setRarityId(rarity);
    seStarListForAwake(ui.star, star, true);
    const tip = ConfigHelper.getClientTip('选择觉醒材料').replace('{0}', String(star)).replace('{1}', ConfigHelper.getClientTip(RARITY_NAMES[rarity] ?? '')).replace('1只', `${count}只`);
    const show = (guids: readonly string[]) => {
      const [first] = this.candidates.filter((pet) => guids.includes(pet.guidS));
      ui.num.text = `${guids.length}/${count}`;
      ui.ctrl.hasPet.setPage(!!first);
      if (!first) return;
      ui.pet.init(first, true, false);
    };
    show([]);
    this.setClick(() => {
      showUI(UI_背包_觉醒精灵选择, guid, this.candidates, chosenPets, index, count, tip, (chosen) => {
        chosenPets.set(index, chosen);
        if (this.isDisposed) return;
        show(chosen);
        onChosen();
      });
    });
  }

  /** Shows whether the player has a suitable pet that isn't selected for any slot yet. */
  checkState(chosenPets: ChosenPets): void {
    const chosen = [...chosenPets.values()].flat();
    this.ui.ctrl.canUse.setPage(this.candidates.some(({ guidS }) => !chosen.includes(guidS)));
  }
}
