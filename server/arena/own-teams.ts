import type { Character } from '../character/character.ts';
import { readTeam } from '../character/team.ts';

interface Teams {
  /** Guids, by the mode that they fight in. */
  league: string[];
  teamUp: string[];
}
/** What a player has put together for the arena. */
export const teams = (me: Character): Teams => me.part('teams', () => ({ league: [], teamUp: [] }));

export function keepTeam(me: Character, mode: keyof Teams, guids: string[]): string[] | null {
  if (!readTeam(me, guids)) return null;
  return (teams(me)[mode] = guids);
}
