import type { Pet } from '@proto';
import { ErrorCode } from '@/net/error-code.ts';
import { getOwnTeams } from '../../arena/own-teams.ts';
import { getTeamUpPetGuids, teamOf } from '../../arena/players-teams.ts';
import { pushItems } from '../../character/bag.ts';
import type { Character } from '../../character/character.ts';
import { removeSavedCosts } from '../../character/investment.ts';
import { petOf, removePet } from '../../character/pets.ts';
import { getFlagGuardGuids } from '../arena/legion.ts';
import { getHuntingPetGuids } from '../side/hunt.ts';

const PET_IN_TEAM_ERROR = 1701;

/** Returns the pets with these guids if all of them may be given up or reset, otherwise an error code. */
export function findFreePets(me: Character, guids: readonly string[]): Pet[] | number {
  if (!guids.length) return ErrorCode.Err_No_Choice;
  if (teamOf(me) && getTeamUpPetGuids(me).some((guid) => guids.includes(guid))) return PET_IN_TEAM_ERROR;
  const pets = [...new Set(guids)].flatMap((guid) => petOf(me, guid) ?? []);
  const needed = [...me.player.BattlePetList.map(({ Guid }) => Guid), ...Object.values(getOwnTeams(me)).flat(), ...getFlagGuardGuids(me), ...getHuntingPetGuids(me)];
  const isKept = (pet: Pet) => pet.IsBorn || pet.Lock || pet.IsGymDefend || needed.includes(pet.Guid);
  return pets.length === guids.length && !pets.some(isKept) ? pets : ErrorCode.Err_Param;
}

/** Removes pets for good. The items that they wore stay in the bag. */
export function consumePets(me: Character, pets: readonly Pet[]): void {
  for (const pet of pets) {
    const worn = me.state.items.filter((item) => item.UsePetId === pet.Guid);
    for (const item of worn) item.UsePetId = '';
    pushItems(me, worn);
    removeSavedCosts(me, pet);
    removePet(me, pet);
  }
}
