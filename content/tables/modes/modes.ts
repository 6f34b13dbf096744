/*
 * Builds the sheets for the tower, the expedition, treasure tasks, the plantation and some smaller
 * rewards. Most values come from formulas over a floor or step number, the rest from short literal
 * tables. For the tower, a floor number is turned into a place on the strength curve, then into a
 * team by `teamOf`. The teams are made once at load and feed two sheets: `skyTowerMonsters` lists
 * all their rows, and `skyTower` shows the first creature of each. Rewards go through `stack`,
 * which takes item and amount in turn.
 */
import { strengthAt } from '../curve.ts';
import { equipment } from '../pets/equipment.ts';
import { items } from '../ids.ts';
import { maps, wildPetsOf } from './maps.ts';
import { teamOf } from './monsters.ts';
import { grid, range, roundToTwoDigits, settings, stack, type Row, type Sheets } from '../source.ts';

/**
 * Must start at 1 without gaps: `defenders` is read by position, and the length of this list is
 * used as the number of the last floor.
 */
const TOWER_FLOORS = range(1, 60);
/** Floors of an expedition. */
const EXPEDITION_FLOORS = range(1, 30);
/**
 * Both the equipment in `defendersOf` and the `IsBoss` rewards depend on this. The last floor must
 * stay a multiple of it, because the tower frame is given inside the boss reward: 60 % 5 is 0, so
 * floor 60 has it.
 */
const BOSS_EVERY = 5;

/** Up to this floor, the tower gets as hard as the end of the main line. The floors above are a goal for the weeks after it. */
const MAIN_LINE_FLOORS = 30;
/**
 * Place on the curve that `strengthAt` reads. The two parts meet at the bend, so there is no jump:
 * floor 30 gives 5 + 42.9 = 47.9, floor 31 gives 48.95 and floor 60 gives 79.4.
 */
const placeOf = (floor: number): number => 5 + Math.min(floor, MAIN_LINE_FLOORS) * 1.43 + Math.max(0, floor - MAIN_LINE_FLOORS) * 1.05;
/**
 * Rate of the first key, before the rarer keys are divided down. Floor 1 has 1250, and the cap of
 * 9500 is reached exactly at floor 34, so higher floors no longer improve it.
 */
const keyChance = (floor: number): number => Math.min(9500, 1000 + floor * 250);

/**
 * Makes the rows of one floor's team, strongest level first. `teamOf` matches the strength before
 * equipment is attached, so a boss's equipment comes on top of the target from the curve.
 */
function defendersOf(floor: number): Row[] {
  // Six floors share a map: floors 1 to 6 use the first, 7 to 12 the second. The remainder starts
  // again at the first map when the tower has more groups of floors than there are maps.
  const list = wildPetsOf(maps[Math.floor((floor - 1) / 6) % maps.length]!);
  const boss = floor % BOSS_EVERY === 0;
  // Three creatures up to floor 9, four from 10, six from 30. They are neighbours in the map's
  // list, and each floor starts two places further on. A list shorter than the team repeats
  // species, and an empty one would make the index NaN.
  const pets = range(1, Math.min(6, 3 + Math.floor(floor / 10))).map((i) => list[(floor * 2 + i) % list.length]!);
  // `Petid` is taken out and put back as `PetId`, the spelling this sheet uses. On boss floors
  // only the creature at index 0 wears something, at its own level. Floor 5 picks equipment index
  // 5, while floor 60 wraps round to index 0.
  return teamOf(pets, strengthAt(placeOf(floor))).map(({ Petid, ...rest }, i) => ({
    ...rest,
    TowerFloor: floor,
    PetId: Petid!,
    Equip: boss && !i ? equipment[floor % equipment.length]!.id : 0,
    Equiplevel: boss && !i ? rest.Monsterlv! : 0,
  }));
}
/**
 * Index 0 is floor 1. Computed once because `teamOf` searches level by level, and so that both
 * tower sheets describe the same teams.
 */
const defenders = TOWER_FLOORS.map(defendersOf);

/**
 * These floors get `IsDepot` instead of a pass reward. Floors 12 and 24, where the awake stone
 * moves up a grade, are depots, so players first receive the better stones on floors 13 and 25.
 */
const depots = [6, 12, 18, 24];

/**
 * Lists picked by index must keep as many entries as their range has steps. In
 * `openBoxWithDiamond`, the price rises after every third opening: a legendary box costs 100 for
 * openings 1 to 3 and 400 for the tenth. The expedition's `PassFloor` runs from 3 to 30 and so
 * ends on its last floor.
 */
export const sheets: Sheets = {
  skyTower: TOWER_FLOORS.map((floor, i) => {
    const boss = floor % BOSS_EVERY === 0;
    // One key up to floor 10, two up to 20, three above. Counts and rates are mapped from this
    // list, so the three columns keep equal length. Each further key is four times rarer: floor 30
    // gives 8500, 2125 and 531.
    const keys = [items.towerKey, ...(floor > 10 ? [items.rareKey] : []), ...(floor > 20 ? [items.legendKey] : [])];
    return {
      ShowPetId: defenders[i]![0]!.PetId!,
      IsBoss: boss ? 1 : 0,
      ...stack('PassReward PassRewardNum', items.gold, roundToTwoDigits(1000 * floor ** 1.1), items.towerCoin, 10 + floor * 2, items.forgeStone, 10 + floor),
      ...(boss && stack('PassExtendReward PassExtendRewardNum', items.gachaCoin, 1 + Math.floor(floor / 10), items.crystal, floor * 5, ...(floor === TOWER_FLOORS.length ? [items.towerFrame, 1] : []))),
      HangupKeyId: keys,
      HangupKeyCount: keys.map(() => 1),
      HangupKeyRate: keys.map((_, k) => Math.round(keyChance(floor) / 4 ** k)),
    };
  }),
  skyTowerMonsters: defenders.flat(),
  skyTowerConfig: settings({
    openSelfieBoxTimes: 10,
    openFriendBoxTimes: 5,
    skyTowerBoxUpdateCost: 20,
    rareBoxRate: 2500,
    legendBoxRate: 500,
    ticketMax: 10,
    ticketRefresh: 1800,
    keyDropInterval: 1800,
    boxRefreshTime: 3600,
  }),
  boxListUnlock: range(0, 8).map((i) => ({ Consume: items.crystal, Count: [0, 50, 100][Math.floor(i / 3)]! })),
  // Possible contents of a common (1), a rare (2) and a legendary box (3). Gold and candies are counted in minutes of idling.
  skyTowerBox: grid(
    'BoxType ItemID Count Rate',
    `
1 | ${items.gold} | [20 40] | 10000
1 | ${items.candy} | [15 30] | 10000
1 | ${items.greatBall} | [1 2] | 4000
1 | ${items.starStone} | [3 6] | 3000
2 | ${items.gold} | [60 100] | 10000
2 | ${items.starStone} | [8 15] | 10000
2 | ${items.crystal} | [10 30] | 6000
2 | ${items.gachaCoin} | [1 1] | 4000
2 | ${items.ultraBall} | [1 2] | 3000
3 | ${items.crystal} | [50 100] | 10000
3 | ${items.gachaCoin} | [2 4] | 10000
3 | ${items.megaPart} | [5 10] | 6000
3 | ${items.masterBallPart} | [5 15] | 4000
3 | ${items.skillBooster} | [2 5] | 4000
`,
  ),
  skyTowerRanking: [[1], [2], [3], [4, 10], [11, 50], [51, 100]].map((RankRange, i) => ({
    RankRange,
    ...stack('RewardId RewardNum', items.towerCoin, [1000, 800, 600, 400, 200, 100][i]!, items.crystal, [500, 400, 300, 200, 100, 50][i]!),
  })),
  openBoxWithDiamond: range(1, 3).flatMap((BoxType) =>
    range(1, 10).map((Times) => ({ BoxType, Times, Consume: items.crystal, Count: [10, 30, 100][BoxType - 1]! * Math.ceil(Times / 3) })),
  ),

  // `CpRate`: strength of the opponents compared with the player's best team, in ten thousandths. Players who keep six pets alive
  // should usually reach the end.
  expeditionWar: EXPEDITION_FLOORS.map((floor) => ({
    CpRate: 2500 + floor * 125,
    CpRateUpDown: [-500, 500],
    PetNum: Math.min(6, 3 + Math.floor(floor / 10)),
    LvRate: 10000,
    ...(depots.includes(floor)
      ? { IsDepot: 1 }
      : stack(
          'PassReward PassRewardNum',
          items.gold,
          2000 + floor * 300,
          items.candy,
          500 + floor * 100,
          items.awakeStone + Math.min(2, Math.floor(floor / 12)),
          1,
        )),
  })),
  expeditionDepot: grid(
    'Type Range Buff Rate Desc',
    `
1 | [1 6] | [1 2000] | 1000 | 全队物攻提升20%
2 | [1 6] | [2 2000] | 1000 | 全队物防和特防提升20%
3 | [1 6] | [3 2000] | 1000 | 全队速度提升20%
4 | [1 6] | [4 3000] | 1500 | 没倒下的精灵都恢复30%血量
5 | [1 1] | [5 10000] | 1000 | 一只倒下的精灵重新站起来
6 | [1 6] | [6 2000] | 1000 | 全队特攻提升20%
`,
  ),
  // The crystals and gacha coins are worth less than a ticket, otherwise players could buy tickets and gain by it.
  expeditionRewards: range(1, 10).map((i) => ({
    PassFloor: i * 3,
    ...stack('RewardItemID RewardItemCount', items.crystal, 5, items.megaPart, Math.ceil(i / 3), ...(i === 10 ? [items.gachaCoin, 1] : [])),
  })),
  expeditionWarConfig: settings({
    expeditionFirstFloorCP: 3000,
    expeditionResetTicketRefresh: 43200,
    expeditionBattlePetLevel: 10,
    expeditionBattlePetRarity: 1,
    resetTicketMax: 2,
    singleCPUpDown: 1000,
  }),

  assistKivaronRewards: [1, 5, 10, 20, 50].map((Count, i) => ({
    Count,
    ...stack('RewardItemID RewardItemCount', items.friendCoin, 50 * (i + 1), items.crystal, 10 * (i + 1)),
  })),
  treasureConfig: settings({ refreshTime: 28800, taskMax: 8, dailyTasks: 3, rareRefreshTime: 86400, rareTasks: 1 }),
  treasureTasks: grid(
    'TaskName TaskStar TaskTime NeedPetNum Prob RewardItemID RandomItemCount',
    `
草丛里的闪光 | 1 | 900 | 1 | 3000 | ${items.greatBall} | [10 20]
替花婆婆送信 | 1 | 900 | 1 | 3000 | ${items.natureMint} | [1 2]
寻找走丢的喵喵 | 2 | 1800 | 2 | 2500 | ${items.ultraBall} | [5 10]
海边拾贝 | 2 | 1800 | 2 | 2500 | ${items.forgeStone} | [50 100]
旧矿洞探险 | 3 | 3600 | 3 | 1500 | ${items.evolutionStone} | [2 5]
护送商队 | 3 | 3600 | 3 | 1500 | ${items.individualStone} | [3 6]
月下的歌声 | 4 | 7200 | 4 | 600 | ${items.gachaCoin} | [1 2]
遗迹的密室 | 4 | 7200 | 4 | 600 | ${items.skillBooster} | [3 6]
海底的旧背包 | 2 | 1800 | 2 | 2500 | ${items.breakStone} | [4 8]
钟楼的零件 | 3 | 3600 | 3 | 1500 | ${items.batteryPart} | [5 10]
露波的藏宝图 | 5 | 14400 | 5 | 200 | ${items.masterBall} | [2 4]
`,
  ),
  completeTasksWithDiamonds: [5, 10, 20, 40, 60, 80, 110, 140, 190, 230, 280, 320].map((ItemCount) => ({ Playerlevel: 1, CostItemID: items.crystal, ItemCount, FreeTimesPerDay: 0 })),

  plantationGroundUnlock: range(1, 9).map((n) => ({
    Consume: n > 6 ? items.crystal : items.gold,
    Count: [0, 0, 5000, 20000, 50000, 100000, 200, 400, 800][n - 1]!,
  })),
  // The client finds these rows by their position, so their order must stay.
  plantationConfig: settings({
    wateringInterval: 1800,
    wateringShorten: 600,
    friendWateringInterval: 1800,
    friendWateringShorten: 300,
    wateringMaxRate: 50,
    ticketInterval: 3600,
    ticketMax: 10,
    giveSeedPerDay: 5,
    helpWateringPerDay: 20,
    stealPerDay: 10,
    stealTime: 60,
    stealMax: 3,
    groundFriendWateringPerDay: 5,
    beStolenPerDay: 10,
  }),
  seedStateDisplay: [
    [86400, 1200, 'seed'],
    [1200, 600, 'sprout'],
    [600, 0, 'flower'],
  ].map(([from, to, flag]) => ({ TimeInterval: [Number(from), Number(to)], DisplayFlag: String(flag) })),
};
