import type { GameDataMgr } from './game-data-mgr.ts';

let find: () => GameDataMgr = () => {
  throw new Error('import the player state from @/data/index.ts');
};

/** The root for its own models, which it imports and which therefore can't import it. */
export const gameData = (): GameDataMgr => find();

export function rootIs(getInstance: () => GameDataMgr): void {
  find = getInstance;
}
