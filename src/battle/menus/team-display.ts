import type { BattleInitPet, Pet } from '@proto';
import { CP } from '@/config/queries/formats.ts';
import { BagPet } from '@/data/index.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import { type LineUp, SLOT_INDEXES } from './own-team.ts';

/** Shows a team of up to six pets: an opponent's team, or one of the player's own where the player has several. */
export class Extension_出战阵容玩法敌方 extends UIComponent {
  private readonly ui = parts(this, '通用/通用_精灵出战阵容2');

  RefreshByBattleInitPetList(pets: readonly BattleInitPet[], showHp = false): void {
    this.fill(pets.map((pet) => new BagPet().initByTeamPet(pet)), showHp);
    this.showPower(pets.slice(0, SLOT_INDEXES.length).reduce((sum, pet) => sum + (pet.Fight || 0), 0));
  }
  RefreshByIPet(pets: readonly (Pet | null | undefined)[], showAdd = false, emptyStyle = false): void {
    this.RefreshByBagPet(pets.map((pet) => pet && new BagPet().init(pet)), showAdd, emptyStyle);
  }
  /** `showAdd`: whether empty slots are drawn. They show a plus sign, or a paw if `emptyStyle` is true. */
  RefreshByBagPet(pets: LineUp, showAdd = false, emptyStyle = false): void {
    this.ui.ctrl.showAdd.setPage(showAdd);
    this.fill(pets, false);
    for (const i of SLOT_INDEXES) {
      const add = this.ui[`add${i}`];
      add.visible = !pets[i];
      parts(add).ctrl.isEmpty.setPage(emptyStyle);
    }
    this.showPower(pets.slice(0, SLOT_INDEXES.length).reduce((sum, pet) => sum + (pet?.getBattle ?? 0), 0));
  }

  private fill(pets: LineUp, showHp: boolean): void {
    for (const i of SLOT_INDEXES) {
      const pet = pets[i], cell = this.ui[`pos${i}`];
      cell.visible = !!pet;
      if (!pet) continue;
      cell.init(pet, false, false);
      if (showHp) cell.showHp();
    }
  }
  private showPower(power: number): void {
    this.ui.txt_power.text = CP(power, 1, false);
  }
}
