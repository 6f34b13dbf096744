import { PetPropertyIndex } from '@/config/index.ts';
import type { Character } from '../character.ts';
import type { Handlers } from '../module.ts';
import { refreshStats } from '../pets.ts';

/** Before the pets are sent. */
export const order = -20;

/** Worlds saved by an older version lack rows. */
export function load(me: Character): void {
  for (const pet of me.state.pets) if (!pet.Propertys.some(({ Index }) => Index === PetPropertyIndex.seerMax)) refreshStats(pet);
}

export const handlers: Handlers = {};
