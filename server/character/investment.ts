import type { Pet } from '@proto';
import { GetMergeTable } from '@/config/index.ts';
import { combineCost, type CostEntry } from '@/config/queries/costs.ts';
import { getLvCost, getStarUpCost } from '@/config/queries/pets/pet-costs.ts';
import { getOpenSkill } from '@/config/queries/pets/skills.ts';
import type { Character } from './character.ts';
import { getInitialState } from './pets.ts';

/** `costs`: what was spent on a pet but can't be calculated from its current state. `star`: highest star whose price is included in `costs`. */
interface SavedCosts {
  costs: CostEntry[];
  star: number;
}
const getSavedCosts = (me: Character) => me.getSaved<Record<string, SavedCosts>>('investment', () => ({}));

function starCosts(me: Character, pet: Pet): CostEntry[] {
  const costs: CostEntry[] = [];
  for (let next = Math.max(getInitialState(me, pet)[1], getSavedCosts(me)[pet.Guid]?.star ?? 0) + 1; next <= pet.Star; next++) costs.push(...(getStarUpCost(pet.ConfigId, pet.Rarity, next) ?? []));
  return costs;
}

/** Saves what was spent on a pet. Call this before the pet evolves (the new species' stars have other prices), and for an awakening with its `costs`. */
export function saveCosts(me: Character, pet: Pet, costs: readonly CostEntry[] = []): void {
  const before = getSavedCosts(me)[pet.Guid]?.costs ?? [];
  getSavedCosts(me)[pet.Guid] = { costs: combineCost([...before, ...starCosts(me, pet), ...costs]), star: pet.Star };
}
/** The fragments that make a pet like this one. */
export function getFragmentCost({ ConfigId }: Pet): CostEntry[] {
  const recipe = GetMergeTable().Get(ConfigId);
  return recipe ? [{ id: recipe.Consumeid, num: recipe.Consumenum }] : [];
}
export function removeSavedCosts(me: Character, pet: Pet): void {
  delete getSavedCosts(me)[pet.Guid];
}

/** Returns everything that was spent on a pet since the player got it. */
export function getTotalCosts(me: Character, pet: Pet): CostEntry[] {
  return [...getLvCost(getInitialState(me, pet)[0], pet.Level), ...starCosts(me, pet), ...(getSavedCosts(me)[pet.Guid]?.costs ?? [])];
}

/** Returns the pet's values as they were when the player got it, but for its current species. */
export function getInitialValues(me: Character, pet: Pet): Pick<Pet, 'Level' | 'Star' | 'AwakeLevel' | 'PetSkill' | 'IsReset'> {
  const [Level, Star] = getInitialState(me, pet), awakened = getOpenSkill(pet.ConfigId, 1, pet.AwakeLevel);
  const PetSkill = pet.PetSkill.filter(({ SkillId }) => !awakened.includes(SkillId)).map((skill) => ({ ...skill }));
  if (PetSkill.length && !PetSkill.some(({ IsUse }) => IsUse)) PetSkill.at(-1)!.IsUse = 1;
  return { Level, Star, AwakeLevel: 0, PetSkill, IsReset: false };
}
