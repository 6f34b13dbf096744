import { CP } from '@/config/queries/formats.ts';
import { getBattleTeamUnlock } from '@/config/queries/texts.ts';
import { type BagPet, data } from '@/data/index.ts';
import { parts, UIComponent } from '@/platform/ui/index.ts';
import type { VT_背包_精灵 } from '@/ui/cells/pet-cell.ts';

/** Indexes of a team's slots. */
export const SLOT_INDEXES = [0, 1, 2, 3, 4, 5] as const;
/** A team's pets by slot. When a pet is removed, its slot stays empty. */
export type LineUp = (BagPet | null | undefined)[];
export const getTeamPets = (pets: LineUp): BagPet[] => pets.filter((pet) => !!pet);

/** The player's own team of up to six pets. The player's level decides how many slots are unlocked. */
export class Extension_出战阵容 extends UIComponent {
  unlockLevels: readonly number[] = [];
  unlockStates: boolean[] = [];
  unlockCount = 0;
  /** Whether all slots are unlocked, regardless of the player's level. */
  areAllUnlocked = false;
  fightPower = 0;
  /** Power of the friend's pet that joins the team; 0 without one. */
  helpFightPower = 0;
  onClickPetCallBack: ((cell: VT_背包_精灵, place: number) => void) | null = null;
  private readonly teamUi = parts(this, '通用/通用_精灵出战阵容');

  override constructFromXML(): void {
    super.constructFromXML();
    for (const i of SLOT_INDEXES) {
      const cell = this.teamUi[`pos${i}`];
      cell.onClick(this, () => this.onClickPetCallBack?.(cell, i));
    }
  }

  /** `showHp` is for teams whose pets keep their lost HP from fight to fight. */
  Refresh(pets: LineUp, showHp = false): void {
    const level = data().playerData.Lv;
    this.unlockLevels = getBattleTeamUnlock() ?? [];
    this.unlockStates = this.unlockLevels.map((needed) => this.areAllUnlocked || level >= needed);
    this.unlockCount = this.unlockStates.filter(Boolean).length;
    if (pets.length > SLOT_INDEXES.length) console.error(`刷新上阵精灵数量超过了6只当前=${pets.length}`);
    for (const i of SLOT_INDEXES) {
      const pet = pets[i], cell = this.teamUi[`pos${i}`], lock = this.teamUi[`lock${i}`], { ctrl, title } = parts(lock);
      cell.visible = !!pet;
      lock.visible = !pet;
      ctrl.unlock.setPage(this.unlockStates[i] ? 1 : 0);
      title.setVars({ level: this.unlockLevels[i] ?? '' });
      if (!pet) continue;
      cell.init(pet, false, false);
      if (showHp) cell.showHp();
    }
    this.fightPower = getTeamPets(pets).reduce((sum, pet) => sum + (showHp ? pet.getTempBattleFight : pet.getBattle), 0);
    this.RefreshFightPower();
  }
  SetHelpFightPower(power: number): void {
    this.helpFightPower = power;
    this.RefreshFightPower();
  }
  RefreshFightPower(): void {
    this.teamUi.txt_power.text = CP(this.fightPower + this.helpFightPower);
  }
}
