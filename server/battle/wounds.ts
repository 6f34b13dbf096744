import type { BattleInitPet, BattleInitTeam } from '@proto';
import type { Outcome } from './fight.ts';

/** What pets have left of their health and energy, by guid; who isn't named is fresh. It can be saved. */
export type Wounds = Record<string, { Hp: number; ActionPoint: number }>;

/** Adds what a fight has left of both teams. */
export const keepWounds = (wounds: Wounds, { left }: Outcome): void => void Object.assign(wounds, Object.fromEntries(left));

/** The pet as earlier fights have left it: windows show its health, a fight begins with it. */
export function wounded(pet: BattleInitPet, wounds: Wounds): BattleInitPet {
  const left = wounds[pet.PetData!.Guid], stats = pet.BattleTempProperty ?? pet.BattleBaseProperty!;
  if (!left) return pet;
  return Object.assign(pet, { BattleTempProperty: { ...stats, Hp: Math.min(left.Hp, pet.BattleBaseProperty!.Hp) }, CurActionPoint: left.ActionPoint });
}

/** A team for its next fight: who has fallen stays away. */
export function goOn(team: BattleInitTeam, wounds: Wounds): BattleInitTeam {
  team.PetList = team.PetList.map((pet) => wounded(pet, wounds)).filter((pet) => (pet.BattleTempProperty ?? pet.BattleBaseProperty!).Hp > 0);
  return team;
}
