import { turnSeasons } from '../arena/seasons.ts';
import type { Handlers } from '../module.ts';
import type { World } from '../world.ts';
import { teams } from './teams.ts';

export function start(world: World): void {
  turnSeasons(world);
  world.every(1000, () => turnSeasons(world));
}

/** What teams of players tell a player who hasn't taken part yet: no season's score; only his team may be there. */
export const handlers: Handlers = {
  C2S_GetTeamUpBattle: (me) => ({ PetIdList: teams(me).teamUp }),
};
