import { getBusyPetGuids } from '@/config/queries/busy-pets.ts';
import { type CostEntry, getFeatureCostInfo } from '@/config/queries/costs.ts';
import { getMixGrowthRarity, isIntersection } from '@/config/queries/pets/growth.ts';
import { getPetMaxLvByStar, getStarLimit, getStarUpCost, getUpgradeOneLvCost, getMaxPetLevel } from '@/config/queries/pets/pet-costs.ts';
import { getNextForms, getPetInfo } from '@/config/queries/pets/pets.ts';
import { GetPetevolutionTable } from '@/config/tables/index.ts';
import type { BagPet } from './items.ts';
import { gameData } from '../root.ts';

/** Species of the first pet of players who have none marked as `IsBorn`. */
const STARTER_PET_ID = 101032;

/** Queries about the pets in the bag. */
export abstract class BagPets {
  readonly petsData: BagPet[] = [];
  /** Cached result of `getMaxPetLevel`: a level, not a number of stars. */
  _max_pet_star_level = 0;
  /** Combat power and guid of the pet that a pet window showed last. */
  lastBP = 0;
  lastPetGuid = '';
  /** Stats and guid of the pet that the level page showed last. */
  lastAttr: readonly number[] = [];
  lastAttrPetGuid = '';

  abstract getItemAmount(id: number): number;

  GetPetByGuid(guid: string): BagPet | null {
    return this.petsData.find((pet) => pet.guidS === guid) ?? null;
  }
  /** Returns the pets in the order of `guids`, without those that the player doesn't have. */
  getPetsByGuids(guids: readonly string[]): BagPet[] {
    return guids.flatMap((guid) => {
      const pet = this.GetPetByGuid(guid);
      if (!pet) console.error(`获取不到角色身上的出战宠物数据pid=${guid}`);
      return pet ?? [];
    });
  }
  getPetCount(species: number): number {
    return this.petsData.filter((pet) => pet.id === species).length;
  }
  getBornPetIndex(): number {
    const born = this.petsData.findIndex((pet) => pet.info.IsBorn === 1);
    return born >= 0 ? born : this.petsData.findIndex((pet) => pet.id === STARTER_PET_ID);
  }
  /** Index of the team's pet with the lowest level; 0 without a team. */
  getWeakestPetIndex(): number {
    return this.indexOfLowestInTeam((pet) => pet.info.Level);
  }
  getStrongestPetIndex(): number {
    return this.indexOfLowestInTeam((pet) => -pet.info.Level);
  }
  private indexOfLowestInTeam(score: (pet: BagPet) => number): number {
    const team = getTeamGuids();
    return this.indexOfLowest((pet) => (team.includes(pet.guidS) ? score(pet) : Infinity));
  }
  /** Index of the pet that lacks the fewest levels for its next evolution; 0 when no pet has one. */
  getSoonestEvolvingPetIndex(): number {
    return this.indexOfLowest(({ id, info }) => {
      const [next] = getNextForms(id);
      return next ? Math.max(0, (GetPetevolutionTable().Get(next)?.Levelneed ?? 0) - info.Level) : Infinity;
    });
  }
  private indexOfLowest(score: (pet: BagPet) => number): number {
    return this.petsData.reduce((first, pet, i, all) => (score(pet) < score(all[first]!) ? i : first), 0);
  }

  /** Pets that can be used up to raise the growth of `receiver`, lowest rarity first. */
  getMixPet(receiver: BagPet): BagPet[] {
    const rarities = getMixGrowthRarity(receiver.rarity);
    const busy = new Set([receiver.guidS, ...getBusyPetGuids()]);
    const fits = ({ guidS, rarity, info }: BagPet) =>
      isIntersection(info.PetRaceType, receiver.info.PetRaceType) &&
      info.Lock !== 1 && info.IsGymDefend !== 1 && info.IsBorn !== 1 &&
      rarities.includes(rarity) && !busy.has(guidS);
    return this.petsData.filter(fits).sort((a, b) => a.rarity - b.rarity);
  }

  /** Whether to show a level-up hint: the pet is in the team, below the player's own level, and can gain a level now. */
  checkIsPetCanLvlUp(guid: string): boolean {
    const pet = this.findTeamPet(guid);
    return !!pet && pet.info.Level < gameData().playerData.Lv && this.canLevelUp(pet);
  }

  /** Whether to show a star hint: the pet is in the team, has the highest level that its stars allow, and can gain a star now. */
  checkIsPetCanStarUp(guid: string): boolean {
    const pet = this.findTeamPet(guid);
    if (!pet) return false;
    const { Level, ConfigId, Rarity, Star, AwakeLevel } = pet.info;
    this._max_pet_star_level ||= getMaxPetLevel();
    if (Level >= this._max_pet_star_level || Level !== getPetMaxLvByStar(Star) || Star >= getStarLimit(Rarity, AwakeLevel)) return false;
    return this.canAfford(getStarUpCost(ConfigId, Rarity, Star + 1));
  }

  /** Whether the pet's stars allow one more level and the player can pay for it. */
  canLevelUp({ info: { Level, Star } }: BagPet): boolean {
    return Level < (getPetMaxLvByStar(Star) ?? 0) && this.canAfford(getUpgradeOneLvCost(Level));
  }
  /** Pets of the team that can gain a level or a star right now, lowest level first. */
  getUpgradablePets(): BagPet[] {
    const able = this.getPetsByGuids(getTeamGuids()).filter((pet) => this.canLevelUp(pet) || this.checkIsPetCanStarUp(pet.guidS));
    return able.sort((a, b) => a.info.Level - b.info.Level);
  }

  /** Whether the pet has a feature to learn and the player can pay for all features of its species. */
  checkUnlockFeature(guid: string): boolean {
    const pet = this.GetPetByGuid(guid);
    const features = (pet && getPetInfo(pet.id)?.Features) ?? [];
    return features.some((f) => pet!.getFeatureState(f) === 2) && features.every((f) => this.canAfford(getFeatureCostInfo(f)));
  }

  /** Returns null if the pet isn't in the team, or if its level is 1, because such pets get no hints. */
  private findTeamPet(guid: string): BagPet | null {
    const pet = this.GetPetByGuid(guid);
    return pet && pet.info.Level !== 1 && getTeamGuids().includes(guid) ? pet : null;
  }
  private canAfford(cost: readonly CostEntry[] | null | undefined): boolean {
    return !cost || cost.every(({ id, num }) => this.getItemAmount(id) >= num);
  }
}

const getTeamGuids = (): string[] => gameData().playerData.teamGuids;
