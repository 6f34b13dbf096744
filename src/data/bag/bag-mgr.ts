import type { BagPet, Equipment } from './items.ts';
import { gameData } from '../root.ts';

/** The bag's list of pets, as far as the selection reads it. */
export interface PetGroup {
  /** Filtered and sorted, as the player sees them. */
  readonly datas_selectedGroup: readonly BagPet[];
  _refreshData(): void;
}

const FUSION_SLOTS = 6;
const emptySlots = (): (BagPet | null)[] => Array<BagPet | null>(FUSION_SLOTS).fill(null);

/**
 * Which pet the player raises, and what he has laid ready for it. Pet windows come and go in their queue; this stays.
 * The pet is known by its guid: every change on the server brings a new object, so ask `PetSelected` each time.
 */
export class BagMgr {
  private static instance: BagMgr | null = null;
  static getInstance(): BagMgr {
    return (this.instance ??= new BagMgr());
  }

  /** The list that the bag screen shows; it registers itself. */
  petList: PetGroup | null = null;
  /** The page that was open last in the pet window. */
  tabIndex = 0;
  /** Materials laid into the slots of the growth fusion. */
  mix_selectedPets = emptySlots();
  /** For raising an equipment's quality: more pieces of its own kind, and others by the index of their cost. */
  selfSelect: Equipment[] = [];
  otherSelect = new Map<number, Equipment[]>();
  private index = -1;
  private guid = '';

  get selectedGroup(): readonly BagPet[] {
    return this.petList?.datas_selectedGroup ?? [];
  }
  refreshExtension(): void {
    this.petList?._refreshData();
  }

  // --- the pet ----------------------------------------------------------------------------------------------------

  setCurrentPetSelectedIndex(index: number): void {
    this.index = index;
    this.guid = this.selectedGroup[index]?.guidS ?? '';
    this.mix_selectedPets = emptySlots();
  }
  /** To where that pet stands now. */
  refreshPetIndex(guid: string): void {
    this.index = this.selectedGroup.findIndex((pet) => pet.guidS === guid);
  }
  /** The list below the windows of a pet loses those that were used up, and sorts itself anew when one has grown. */
  findAgain(): void {
    const { PetSelected: pet } = this;
    if (this.selectedGroup.some(({ guidS }) => !this.getPetSelectedByGuid(guidS))) this.refreshExtension();
    if (pet) this.refreshPetIndex(pet.guidS);
  }
  get getPetSelectedIndex(): number {
    return this.index;
  }
  /** When the pet has left the bag, the one that took its place in the list. */
  get PetSelected(): BagPet | null {
    return this.getPetSelectedByGuid(this.guid) ?? this.getPetSelectedByGuid(this.selectedGroup[this.index]?.guidS ?? '');
  }
  getPetSelectedByGuid(guid: string): BagPet | null {
    return gameData().bagData.GetPetByGuid(guid);
  }

  // --- equipment for a better quality -----------------------------------------------------------------------------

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
  getAllSelectGuids(): string[] {
    return [this.selfSelect, ...this.otherSelect.values()].flat().map((e) => e.guidS);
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

  /** The next account begins without a choice. */
  static reset(): void {
    this.instance = null;
  }
}
