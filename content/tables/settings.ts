/*
 * Defines the global parameters, switches and friend settings of the game as tables, with
 * `settings` turning each object into rows. It also exports the day list and the opening hours.
 * Values that depend on other tables are computed from their modules, so they follow changes
 * there.
 */
import { quick } from './curve.ts';
import { items } from './ids.ts';
import { lastLevel, maps } from './modes/maps.ts';
import { range, settings, type Sheets } from './source.ts';

/**
 * Importers share this one array, so they must not change it in place.
 */
export const everyDay = range(1, 7);
/** Opening and closing time of timed modes as hour, minute, second. The sample world keeps them open all day. */
export const openingTime = [0, 0, 0];
/**
 * One second before midnight, so the span from `openingTime` stays within one day.
 */
export const closingTime = [23, 59, 59];

/**
 * `maxMainLevel` comes from the last entry of `maps`, so the order of that list matters.
 * `FastFightTime` turns the minutes of `quick` into seconds, and `FastFightUseItem` takes its
 * price from the same object.
 */
export const sheets: Sheets = {
  global: settings(
    {
      petBallCatchArea: [15],
      maxMainLevel: [lastLevel(maps.at(-1)!)],
      battleTeamUnlockLevels: [1, 1, 1, 15, 26, 41],
      helpPetInMainBattleCount: [5],
      helpPetInSkyTowerCount: [5],
      helpPetInExpeditionCount: [5],
      pvpLiansaiIcon: [items.leagueCoin, items.crystal, items.gold],
      pvpJuntuanIcon: [items.crystal, items.leagueCoin, items.gold],
      pvpZuduiIcon: [items.teamCoin, items.crystal, items.gold],
      petResetCousumeRatio: [100, 1],
      petResetMinConsume: [10],
      FastFightUseItem: [items.crystal, quick.crystals],
      ballMartSingleMax: [12],
      ballMartShelvesMax: [50],
      // Read by the server only
      FastFightTime: [60 * quick.minutes],
      FastFightFreeCount: [1],
      hangupFixRewardTimeCD: [60],
      hangupRandRewardTimeCD: [300],
      mainBattleEventMaxCount: [5],
      mainBattleEventSendCD: [180],
      mainBattleTeamInitCount: [3],
      skyTowerTeamInitCount: [3],
      worldChatTime: [5],
      rankNum: [100],
      bagItemMaxNum: [999999999],
      ballMartShelvesTime: [86400],
      ballMartShelvesCost: [5],
      friendApplyMax: [50],
      legendPetKeepTime: [1800],
      gashapon_least: [10],
      shinyPetInit: [50],
      bornPetInitIndividual: [25],
      petRestProbability: [3000],
      petRestTime: [3],
    },
    'Param',
  ),
  switch: settings({ 新背包: 1, 捕捉up: 1 }),
  friendConfig: settings({ favourTimesPerDay: 10, friendListLimited: 50, receivedFlowerPerDay: 50, praiseRewardId: items.friendCoin, praiseRewardCount: 10 }),
};
