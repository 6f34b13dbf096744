import type { Handlers } from '../module.ts';
import { teams } from './teams.ts';

/** What the arena and the treasure hunt tell a player who hasn't taken part yet: no season's score, no pet away; only his teams may be there. */
export const handlers: Handlers = {
  C2S_GetPVPLeague: (me) => ({ DefendPetList: teams(me).league }),
  C2S_GetLegion: () => ({}),
  C2S_GetTeamUpBattle: (me) => ({ PetIdList: teams(me).teamUp }),
  C2S_GetTreasureHunt: () => ({}),
};
