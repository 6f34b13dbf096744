import type { Pet } from '@proto';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { getBattleTeamUnlock } from '@/config/queries/texts.ts';
import type { Character } from './character.ts';
import { petOf } from './pets.ts';

/** Returns the character's main-line team. */
export function getMainTeam(who: Character): Pet[] {
  return who.player.BattlePetList.flatMap((pet) => petOf(who, pet.Guid) ?? []);
}
export const getTeamPower = (who: Character): number => getMainTeam(who).reduce((sum, pet) => sum + getIPetFightPower(pet), 0);

/**
 * Returns the pets that a client has chosen for a team, or null if the choice is invalid: no pets, unknown ones, a pet twice,
 * or more than the player's level allows.
 */
export function readTeam(me: Character, guids: readonly string[]): Pet[] | null {
  const pets = guids.flatMap((guid) => petOf(me, guid) ?? []), levels = getBattleTeamUnlock()!;
  const places = levels.filter((level) => me.player.Level >= level).length;
  return pets.length && pets.length === guids.length && new Set(pets).size === pets.length && pets.length <= places ? pets : null;
}
