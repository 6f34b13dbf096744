import { npcs } from '../../art/species.ts';
import { strengthAt } from '../curve.ts';
import { gymLands, gymPlaces, gymTiers as tiers, gymNames } from './gym-places.ts';
import { items } from '../ids.ts';
import { maps, wildPetsOf } from './maps.ts';
import { teamOf } from './monsters.ts';
import { range, settings, stack, type Row, type Sheets } from '../source.ts';

/** People who fight as gym leaders and trainers. */
export const leaders = npcs.filter((n) => n.id !== 803005 && n.id !== 803009);

interface Gym {
  id: number;
  land: number;
  type: number;
  /** Number among the land's gyms of the same tier, from 1. */
  n: number;
}
const gyms = gymLands.flatMap(({ id: land }) =>
  gymPlaces.toSorted((a, b) => a.type - b.type || a.n - b.n).map(({ type, n }): Gym => ({ id: land * 1000 + type * 100 + n, land, type, n })),
);

const CHAMPION_TASK = 59999;
/** Id of the task to defeat a gym's leader. Each gym above the first tier needs such a task, otherwise its leader would never leave. */
const taskOf = (land: number, type: number, n: number): number => 50000 + land * 100 + (type - 1) * 10 + n;

/** Ids of the tasks that must be done before the task of a gym. Third tier: two tasks of the second tier. Champion: all four tasks of the third tier. */
function getRequiredTasks({ land, type, n }: Gym): number[] {
  if (type < 3) return [];
  return type === 3 ? [taskOf(land, 2, 2 * n - 1), taskOf(land, 2, 2 * n)] : range(1, 4).map((k) => taskOf(land, 3, k));
}

const gymName = ({ land, type, n }: Gym): string => `${gymLands[land - 1]!.name}${gymNames[type]![n - 1]!}馆`;

/** Number of the task condition "defeat the leader of a gym". */
const DEFEAT_GYM = 58;
const FINISHED_FIRST = 2;

export const gymTasks: Row[] = [
  ...gyms
    .filter((gym) => gym.type > 1)
    .map((gym): Row => {
      const needed = getRequiredTasks(gym);
      return {
        Id: taskOf(gym.land, gym.type, gym.n),
        Name: gymName(gym),
        Type: 5,
        Sub_type: gym.land,
        Level_group: gym.type - 1,
        Target: `击败${gymName(gym)}的馆主`,
        Recievetype: needed.map(() => FINISHED_FIRST),
        Recievepar: needed,
        Completeid: DEFEAT_GYM,
        Completepar: [1, gym.id],
        ...stack('Finishreward Finishrewnum', items.crystal, 50 * (gym.type - 1), items.gymCoin, 100 * (gym.type - 1)),
      };
    }),
  {
    Id: CHAMPION_TASK,
    Name: '佩洛林冠军',
    Type: 5,
    Level_group: 4,
    Target: '击败八个地区的冠军',
    Recievetype: gymLands.map(() => FINISHED_FIRST),
    Recievepar: gymLands.map((land) => taskOf(land.id, 4, 1)),
    Completeid: 59,
    Completepar: [gymLands.length],
    ...stack('Finishreward Finishrewnum', items.crystal, 2000, items.masterBall, 3),
  },
];

/** Number of different teams in a tier of a land, so that neighbouring gyms have different creatures. */
const TEAMS = 4;
const getMonsterGroup = ({ land, type, n }: Gym) => 700000 + land * 100 + type * 10 + (n % TEAMS);

/** Prestige at which a gym's level is complete, counted from level 1. */
const getTotalPrestige = (level: number) => (level * (level + 1) * 500) / 2;

const DAY = 86_400;

export const sheets: Sheets = {
  gymConfig: settings({
    normalGymMaxLevel: 5,
    seniorGymMaxLevel: 7,
    eliteGymMaxLevel: 9,
    kingGymMaxLevel: 10,
    priorityOccupyTime: 300,
    freshProtectedTime: 600,
    berryPlusDrive: 10,
    kivaronDriveOverflowMax: 125,
    putinKivaronMax: 3,
    putinKivaronInitDrive: 100,
    putinKivaronGetPrestige: 100,
    gymOccupyMax: 10,
    traingTicketRefresh: 3600,
    fightingTicketRefresh: 3600,
    traingTicketMax: 5,
    fightingTicketMax: 5,
    kivaronDriveReduceValue: 5,
    kivaronDriveReduceTime: 1800,
    kivaronAutoDriveMin: 30,
    traingCost: 1,
    fightingCost: 1,
    // Lands merge three times, `mergeIslandTime` apart. The season ends `lastFightTime` after the third merge, and the gyms stay closed
    // for `openTime`.
    mergeIslandTime: 3 * DAY,
    lastFightTime: 5 * DAY,
    openTime: DAY,
  }),
  gymMaps: gymLands.map(({ name: MapName }, l) => {
    // A land merges with its neighbour first, then with the next two lands, then with the other four.
    const sort = range(0, 7).map((k) => (l ^ k) + 1);
    return { MapName, FirstMerge: 'ABCD'[l >> 1]!, SecondMerge: 'AB'[l >> 2]!, ThirdMerge: 'A', TaskSort: sort };
  }),
  gymCoordinates: gyms.map((gym): Row => {
    const tier = tiers[gym.type - 1]!;
    const leader = leaders[(gym.land * 3 + gym.type * 5 + gym.n) % leaders.length]!;
    return {
      MapID: gym.land,
      GymID: gym.id,
      GymName: gymName(gym),
      Type: gym.type,
      // A third of the small gyms stand empty from the start.
      Camp: gym.type === 1 && gym.n % 3 === 0 ? 2 : 1,
      LeaderID: leader.id,
      LeaderName: leader.name,
      MonsterGroupID: getMonsterGroup(gym),
      Level: tier.level,
      Prestige: getTotalPrestige(tier.level - 1),
      ProtectTime: 600,
      HaveGymBoss: gym.type > 1 ? 1 : 0,
      HasPreTask: getRequiredTasks(gym).length ? 1 : 0,
      Param1: getRequiredTasks(gym),
    };
  }),
  gymUpdate: range(1, 10).map((level) => ({
    Prestige: level < 10 ? level * 500 : 0,
    TotalPrestige: getTotalPrestige(level),
    KivaronSets: 2 + Math.floor(level * 0.75),
  })),
  gymOccupyReward: tiers.map(({ type }) => ({
    ItemID: [items.gymCoin],
    OccupyPetCount: [1, 2, 3],
    ItemCount: [2, 4, 6].map((n) => n * type),
    SettleTime: 600,
    Max: [500 * type],
    Interval: 3600,
  })),
};

/** Teams of the gym leaders. They are part of the table `mainMonsters`, which holds the teams of all trainers. */
export const gymMonsters: Row[] = [...new Map(gyms.map((gym) => [getMonsterGroup(gym), gym]))].flatMap(([MonsterGroupID, { land, type, n }]) => {
  const kind = n % TEAMS, list = wildPetsOf(maps[(land - 1 + type + kind) % maps.length]!);
  const pets = range(0, type + 1).map((i) => list[(i + kind) % list.length]!);
  return teamOf(pets, strengthAt(tiers[type - 1]!.boss), { MonsterGroupID });
});
