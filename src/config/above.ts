import type { Pet } from '@proto';
import type { PetPropertyIndex } from './enums.ts';

/**
 * What table queries ask of the player's state, which lives above them. `src/data/` fills `playerState` once, at the
 * start (`Object.assign(playerState, { … })`). Until then the player owns nothing and every pet counts as busy.
 * The VIP level and floating tips come from `@/framework/above.ts`.
 */
export const playerState = {
  /** How many of an item the bag holds. */
  itemAmount: (_item: number): number => 0,
  /** The bag's first entry of an item; of count 0 when there is none. */
  itemInfo: (item: number): BagEntry => ({ id: item, count: 0, rarity: 0 }),
  /** The pet chosen in the bag's pet windows. */
  selectedPet: (): OwnedPet | null => null,
  /** Guids of the pets that a play mode holds; null while its answer is missing, none while the mode is locked. */
  petsIn: (_mode: PetMode): readonly string[] | null => null,
  /** Asks the server for every list of `petsIn` that is neither held nor on its way. */
  requestPetsIn: (): void => {},
};

/** Where a pet can be that must then not be released or used up. */
export type PetMode = 'battle' | 'league' | 'legion' | 'teamUp' | 'treasure';

/** The part of an owned pet's view (`BagPet`) that table queries read. */
export interface OwnedPet {
  /** Species. */
  id: number;
  guidS: string;
  rarity: number;
  info: Pet;
  /** Six values in the order of `PetPropertyType`; empty without such a record. */
  getPropertyArr02(kind: PetPropertyIndex): readonly number[];
}

export interface BagEntry {
  id: number;
  count: number;
  rarity: number;
  /** Equipment only. */
  star?: number;
  level?: number;
}
