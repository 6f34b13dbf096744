import type { Character } from '../character/character.ts';
import { readTeam } from '../character/team.ts';

interface Teams {
  /** Guids of the pets that the player has chosen for each mode. */
  league: string[];
  teamUp: string[];
}
/** The teams that a player has saved for arena modes. */
export const teams = (me: Character): Teams => me.part('teams', () => ({ league: [], teamUp: [] }));

export function keepTeam(me: Character, mode: keyof Teams, guids: string[]): string[] | null {
  if (!readTeam(me, guids)) return null;
  return (teams(me)[mode] = guids);
}
