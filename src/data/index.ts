export { battle, catchRoom, guide, loginNote, redPoints, screens } from './above.ts';
export * from './enums.ts';
export { GameDataMgr, type PlayerRequest } from './game-data-mgr.ts';
export * from './items.ts';
