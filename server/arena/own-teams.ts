import type { Character } from '../character/character.ts';
import { readTeam } from '../character/team.ts';

interface SavedTeams {
  /** Guids of the pets that the player has chosen for each mode. */
  league: string[];
  teamUp: string[];
}
/** The teams that a player has saved for arena modes. */
export const getOwnTeams = (me: Character): SavedTeams => me.getSaved('teams', () => ({ league: [], teamUp: [] }));

export function saveTeam(me: Character, mode: keyof SavedTeams, guids: string[]): string[] | null {
  if (!readTeam(me, guids)) return null;
  return (getOwnTeams(me)[mode] = guids);
}
