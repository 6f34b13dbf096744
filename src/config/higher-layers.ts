import type { Pet } from '@proto';
import type { PetPropertyIndex } from './enums.ts';

/**
 * What table queries need of the player's state, which is in a higher layer. `src/data/` fills in `playerState` at start-up
 * (`Object.assign(playerState, { … })`). Until then the player owns nothing and every pet counts as busy.
 * The VIP level and floating tips come from `@/framework/higher-layers.ts`.
 */
export const playerState = {
  /** How many of an item the bag holds. */
  itemAmount: (_item: number): number => 0,
  /** The bag's first entry of an item, or an entry with count 0. */
  itemInfo: (item: number): BagEntry => ({ id: item, count: 0, rarity: 0 }),
  /** The pet chosen in the bag's pet windows. */
  selectedPet: (): OwnedPet | null => null,
  /** Guids of the pets that a play mode uses; null until the server has sent them, empty while the mode is locked. */
  petsIn: (_mode: PetMode): readonly string[] | null => null,
  /** Called to request the lists of `petsIn` that are neither loaded nor pending. */
  requestPetsIn: (): void => {},
};

/** Play modes that use pets. A pet in one of them can't be released or used as material. */
export type PetMode = 'battle' | 'league' | 'legion' | 'teamUp' | 'treasure';

/** A pet that the player owns: the members of `BagPet` that table queries read. */
export interface OwnedPet {
  /** Species. */
  id: number;
  guidS: string;
  rarity: number;
  info: Pet;
  /** The six values of a stat record, in the order of `PetPropertyType`; empty when the pet has no such record. */
  getPropertyArr02(kind: PetPropertyIndex): readonly number[];
}

export interface BagEntry {
  id: number;
  count: number;
  rarity: number;
  /** `star` and `level`: only for equipment. */
  star?: number;
  level?: number;
}
