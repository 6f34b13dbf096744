export { catchRoom, guide, idlePlay, interruptions, loginNote, screens } from './higher-layers.ts';
export { BagMgr } from './bag/bag-mgr.ts';
export * from './battle/codes.ts';
export { BattlePet } from './battle/pet.ts';
export type { BattleRoundResultInfo } from './battle/reports.ts';
export { battleExit, battleHud, battleStage } from './battle/display.ts';
export * from './enums.ts';
export { data, GameDataMgr } from './game-data-mgr.ts';
export * from './bag/items.ts';
