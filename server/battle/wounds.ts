import type { BattleInitPet, BattleInitTeam } from '@proto';
import type { Outcome } from './fight.ts';

/** Health and energy that pets have left after earlier fights. Key: guid. Pets that are missing here are unhurt. Can be saved. */
export type Wounds = Record<string, { Hp: number; ActionPoint: number }>;

/** Saves the health and energy that all pets of both teams have left after a fight. */
export const saveWounds = (wounds: Wounds, { remaining }: Outcome): void => void Object.assign(wounds, Object.fromEntries(remaining));

/** Gives a pet the health and energy that it has left after earlier fights: windows show them, and the next fight begins with them. */
export function applyWounds(pet: BattleInitPet, wounds: Wounds): BattleInitPet {
  const left = wounds[pet.PetData!.Guid], stats = pet.BattleTempProperty ?? pet.BattleBaseProperty!;
  if (!left) return pet;
  return Object.assign(pet, { BattleTempProperty: { ...stats, Hp: Math.min(left.Hp, pet.BattleBaseProperty!.Hp) }, CurActionPoint: left.ActionPoint });
}

/** Prepares a team for its next fight: applies the wounds and removes fallen pets. */
export function prepareNextFight(team: BattleInitTeam, wounds: Wounds): BattleInitTeam {
  team.PetList = team.PetList.map((pet) => applyWounds(pet, wounds)).filter((pet) => (pet.BattleTempProperty ?? pet.BattleBaseProperty!).Hp > 0);
  return team;
}
