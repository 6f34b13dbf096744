import type { Pet } from '@proto';
import { getIPetFightPower } from '@/config/queries/pets/pets.ts';
import { getBattleTeamUnlock } from '@/config/queries/texts.ts';
import type { Character } from './character.ts';
import { petOf } from './pets.ts';

/** The pets that somebody fights with on the main line. */
export function team(who: Character): Pet[] {
  return who.player.BattlePetList.flatMap((pet) => petOf(who, pet.Guid) ?? []);
}
export const fight = (who: Character): number => team(who).reduce((sum, pet) => sum + getIPetFightPower(pet), 0);

/** The pets of a team that a client wants; null when it can't be: strangers, one pet twice, more than the level allows, nobody. */
export function readTeam(me: Character, guids: readonly string[]): Pet[] | null {
  const pets = guids.flatMap((guid) => petOf(me, guid) ?? []), levels = getBattleTeamUnlock()!;
  const places = levels.filter((level) => me.player.Level >= level).length;
  return pets.length && pets.length === guids.length && new Set(pets).size === pets.length && pets.length <= places ? pets : null;
}
