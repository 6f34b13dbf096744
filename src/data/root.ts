import type { GameDataMgr } from './game-data-mgr.ts';

let getRoot: () => GameDataMgr = () => {
  throw new Error('import the player state from @/data/index.ts');
};

/** Returns the root of the player's state, for code that can't import `GameDataMgr`, such as the models that `GameDataMgr` itself imports. */
export const gameData = (): GameDataMgr => getRoot();

export function setRootGetter(getInstance: () => GameDataMgr): void {
  getRoot = getInstance;
}
