import { ItemClassify } from '@/framework/constants.ts';
import type { BagEntry, OwnedPet } from '../higher-layers.ts';
import { getItemInfo } from './items.ts';

/** Values to sort by, the most important one first. Entries with a higher value come first. */
type SortKeys<T> = ((entry: T) => number)[];

/** Sorts in place by the first key that differs. Equal entries keep their order. */
function sortBy<T>(list: T[], keys: SortKeys<T>): T[] {
  return list.sort((a, b) => {
    for (const key of keys) {
      const difference = key(b) - key(a);
      if (difference) return difference;
    }
    return 0;
  });
}

type Pet = Pick<OwnedPet, 'id' | 'rarity' | 'info'>;
const PET_ORDER: SortKeys<Pet> = [(p) => p.rarity, (p) => p.info.Star, (p) => p.info.Level, (p) => -p.id];
const LEVEL_ORDER: SortKeys<Pet> = [(p) => p.info.Level, (p) => p.rarity, (p) => p.info.Star];

// All functions below except `getPetByType` sort the caller's list in place.
export const sortPetsGroup = <P extends Pet>(pets: P[]): P[] => sortBy(pets, PET_ORDER);
/** Sorts by level first, while `sortPetsGroup` sorts by rarity first. */
export const sortPetsGroup02 = <P extends Pet>(pets: P[]): P[] => sortBy(pets, LEVEL_ORDER);

/** Returns the pets for which `fits` returns true. If `value` is 0, returns the caller's list with all pets. */
const sortAndFilter = <P extends Pet>(pets: P[], value: number, fits: (pet: P) => boolean): P[] =>
  value === 0 ? sortPetsGroup(pets) : sortPetsGroup(pets).filter(fits);

export const getRarityGroup = <P extends Pet>(rarity: number, pets: P[]) => sortAndFilter(pets, rarity, (p) => p.info.Rarity === rarity);
/** Pets of at least this rarity. */
export const getRarityAboveGroup = <P extends Pet>(rarity: number, pets: P[]) => sortAndFilter(pets, rarity, (p) => p.info.Rarity >= rarity);
export const getStarGroup = <P extends Pet>(star: number, pets: P[]) => sortAndFilter(pets, star, (p) => p.info.Star === star);
export const getLockGroup = <P extends Pet>(pets: P[]) => sortPetsGroup(pets).filter((p) => p.info.Lock === 1);
/** Pets of at least this level. */
export const getPetByLvAbove = <P extends Pet>(pets: P[], level: number) => sortPetsGroup(pets).filter((p) => p.info.Level >= level);
/** Pets with at least this many stars. */
export const getPetByStarAbove = <P extends Pet>(pets: P[], star: number) => sortPetsGroup(pets).filter((p) => p.info.Star >= star);
export const getPetByType = <P extends Pet>(pets: P[], type: number) => sortPetsGroup(pets.filter((p) => p.info.PetRaceType.includes(type)));
export const getLvSortOrderGroup = <P extends Pet>(ascending: boolean, pets: P[]) =>
  ascending ? sortPetsGroup02(pets).reverse() : sortPetsGroup02(pets);

const EQUIPMENT_ORDER: SortKeys<BagEntry> = [(e) => getItemInfo(e.id)?.Rarity ?? 0, (e) => e.star ?? 0, (e) => e.level ?? 0, (e) => -e.id];
const ITEM_ORDER: SortKeys<BagEntry> = [(e) => -(getItemInfo(e.id)?.SubClassify ?? 0), (e) => e.rarity, (e) => -e.id];

/** Sorts bag entries in place. The first entry decides whether the list is sorted as equipment. */
export function sortItems<E extends BagEntry>(list: E[]): E[] {
  const equipment = list.length > 0 && getItemInfo(list[0]!.id)?.Classify === ItemClassify.EQUIPMENT;
  return sortBy<E>(list, equipment ? EQUIPMENT_ORDER : ITEM_ORDER);
}
