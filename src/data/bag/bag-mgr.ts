import type { BagPet, Equipment } from './items.ts';
import { gameData } from '../root.ts';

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

  /** The bag's list of pets, as the player sees them: filtered and sorted. It is registered here by the bag screen. */
  petList: { readonly datas_selectedGroup: readonly BagPet[] } | null = null;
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
  /**
   * Guids of the pets to which the arrows of the pet windows lead, in the order that the bag had when the player opened one of them.
   * Raising a pet changes its place in the bag, but not here.
   */
  private guids: readonly string[] = [];
  private index = -1;

  // --- the selected pet -------------------------------------------------------------------------------------------

  /** Selects a pet by its index in the bag's list. */
  setCurrentPetSelectedIndex(index: number): void {
    this.guids = this.petList?.datas_selectedGroup.map(({ guidS }) => guidS) ?? [];
    this.select(index);
  }
  /** Selects the next (`by` 1) or the previous (`by` -1) pet. Returns false if there is none. */
  step(by: 1 | -1): boolean {
    const moved = this.hasNeighbor(by);
    if (moved) this.select(this.getNeighborIndex(by));
    return moved;
  }
  hasNeighbor(by: 1 | -1): boolean {
    return this.getNeighborIndex(by) in this.guids;
  }
  private getNeighborIndex(by: 1 | -1): number {
    return this.skipLostPets(this.skipLostPets(this.index, 1) + by, by);
  }
  /** Returns the index of the first pet, from `index` on in the direction `by`, that the player still has. */
  private skipLostPets(index: number, by: 1 | -1): number {
    while (index in this.guids && !this.getPetSelectedByGuid(this.guids[index]!)) index += by;
    return index;
  }
  private select(index: number): void {
    this.index = index;
    this.mix_selectedPets = createEmptySlots();
  }
  /** The selected pet. If it has left the bag, the one after it. */
  get PetSelected(): BagPet | null {
    return this.getPetSelectedByGuid(this.guids[this.skipLostPets(this.index, 1)] ?? '');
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
