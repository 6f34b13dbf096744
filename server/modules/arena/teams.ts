import type { Pet } from '@proto';
import { getBattleTeamUnlock } from '@/config/queries/texts.ts';
import { ErrorCode } from '@/net/error-code.ts';
import type { Character } from '../../character/character.ts';
import type { Handlers } from '../../module.ts';
import { petOf } from '../../character/pets.ts';

interface Teams {
  /** Guids, by the mode that they fight in. */
  league: string[];
  teamUp: string[];
}
/** What a player has put together for the arena. */
export const teams = (me: Character): Teams => me.part('teams', () => ({ league: [], teamUp: [] }));

/** The pets of a team that a client wants; null when it can't be: strangers, one pet twice, more than the level allows, nobody. */
export function teamOf(me: Character, guids: readonly string[]): Pet[] | null {
  const pets = guids.flatMap((guid) => petOf(me, guid) ?? []), levels = getBattleTeamUnlock()!;
  const places = levels.filter((level) => me.player.Level >= level).length;
  return pets.length && pets.length === guids.length && new Set(pets).size === pets.length && pets.length <= places ? pets : null;
}

export function keepTeam(me: Character, mode: keyof Teams, guids: string[]): string[] | null {
  if (!teamOf(me, guids)) return null;
  return (teams(me)[mode] = guids);
}

export const handlers: Handlers = {
  C2S_SetPVPLeagueDefendTeam(me, { DefendPetList }) {
    const kept = keepTeam(me, 'league', DefendPetList);
    return kept ? { DefendPetList: kept } : ErrorCode.Err_Param;
  },
};
