import type { GameDataMgr } from './game-data-mgr.ts';

let find: () => GameDataMgr = () => {
  throw new Error('import the player state from @/data/index.ts');
};

/** Returns the root of the player's state. For its own models: `GameDataMgr` imports them, so they can't import it. */
export const gameData = (): GameDataMgr => find();

export function rootIs(getInstance: () => GameDataMgr): void {
  find = getInstance;
}
