import type { Handlers } from '../module.ts';

/** What the arena and the treasure hunt tell a player who hasn't taken part yet: no season's score, no team, no pet away. */
export const handlers: Handlers = {
  C2S_GetPVPLeague: () => ({}),
  C2S_GetLegion: () => ({}),
  C2S_GetTeamUpBattle: () => ({}),
  C2S_GetTreasureHunt: () => ({}),
};
