import type { BagPet, Equipment } from './items.ts';
import { gameData } from '../root.ts';

/** The part of the bag's pet list that `BagMgr` uses. */
export interface PetGroup {
  /** The pets as the player sees them: filtered and sorted. */
  readonly datas_selectedGroup: readonly BagPet[];
  _refreshData(): void;
}

const FUSION_SLOT_COUNT = 6;
const createEmptySlots = (): (BagPet | null)[] => Array<BagPet | null>(FUSION_SLOT_COUNT).fill(null);

/**
 * The pet that the player is raising, and the materials chosen for it. They are kept here because the pet windows close and open again.
 * The pet is stored by its guid: every update from the server replaces the `BagPet` object, so read `PetSelected` each time.
 */
export class BagMgr {
  private static instance: BagMgr | null = null;
  static getInstance(): BagMgr {
    return (this.instance ??= new BagMgr());
  }

  /** The pet list of the bag screen, which registers itself here. */
  petList: PetGroup | null = null;
  /** The page that was open last in the pet window. */
  tabIndex = 0;
  /** Pets chosen as materials for the growth fusion, one for each slot. */
  mix_selectedPets = createEmptySlots();
  /**
   * Materials for raising the quality of a piece of equipment. `selfSelect`: pieces of the same kind.
   * `otherSelect`: other pieces. Key: index of the cost that they pay.
   */
  selfSelect: Equipment[] = [];
  otherSelect = new Map<number, Equipment[]>();
  private index = -1;
  private selectedGuid = '';

  get selectedGroup(): readonly BagPet[] {
    return this.petList?.datas_selectedGroup ?? [];
  }
  /** Refreshes the bag's list of pets. */
  refreshExtension(): void {
    this.petList?._refreshData();
  }

  // --- the selected pet -------------------------------------------------------------------------------------------

  /** Selects a pet by its index in the list, and clears the materials chosen for the fusion. */
  setCurrentPetSelectedIndex(index: number): void {
    this.index = index;
    this.selectedGuid = this.selectedGroup[index]?.guidS ?? '';
    this.mix_selectedPets = createEmptySlots();
  }
  /** Looks up the pet's index in the list, which may have changed, and makes it the selected index. */
  refreshPetIndex(guid: string): void {
    this.index = this.selectedGroup.findIndex((pet) => pet.guidS === guid);
  }
  /** Refreshes the bag's list if it still shows pets that were used up. Then looks up the selected pet's index, because the order may have changed. */
  refreshSelection(): void {
    const { PetSelected: pet } = this;
    if (this.selectedGroup.some(({ guidS }) => !this.getPetSelectedByGuid(guidS))) this.refreshExtension();
    // A pet that no longer passes the list's filter keeps its index, so that the player can go on from there.
    if (pet && this.selectedGroup.some(({ guidS }) => guidS === pet.guidS)) this.refreshPetIndex(pet.guidS);
  }
  get getPetSelectedIndex(): number {
    return this.index;
  }
  /** The selected pet. If it has left the bag, the pet that is now at its index in the list. */
  get PetSelected(): BagPet | null {
    return this.getPetSelectedByGuid(this.selectedGuid) ?? this.getPetSelectedByGuid(this.selectedGroup[this.index]?.guidS ?? '');
  }
  /** Returns any pet of the player, not only the selected one. */
  getPetSelectedByGuid(guid: string): BagPet | null {
    return gameData().bagData.GetPetByGuid(guid);
  }

  // --- materials for a better quality of equipment ----------------------------------------------------------------

  getOtherSelect(cost: number): Equipment[] {
    const chosen = this.otherSelect.get(cost) ?? [];
    this.otherSelect.set(cost, chosen);
    return chosen;
  }
  findSelf(guid: string): Equipment | null {
    return this.selfSelect.find((e) => e.guidS === guid) ?? null;
  }
  findOther(guid: string): Equipment | null {
    return [...this.otherSelect.values()].flat().find((e) => e.guidS === guid) ?? null;
  }
  /** The server expects the pieces in the order of the costs. */
  getAllSelectGuids(): string[] {
    const others = [...this.otherSelect].sort(([a], [b]) => a - b).map(([, chosen]) => chosen);
    return [this.selfSelect, ...others].flat().map((e) => e.guidS);
  }
  clearSelfSelect(): void {
    this.selfSelect = [];
  }
  clearOtherSelect(cost?: number): void {
    for (const key of cost === undefined ? [...this.otherSelect.keys()] : [cost]) this.otherSelect.set(key, []);
  }
  clearEquipSelect(): void {
    this.clearSelfSelect();
    this.clearOtherSelect();
  }

  /** Called on logout, so that the next account starts without a selection. */
  static reset(): void {
    this.instance = null;
  }
}
