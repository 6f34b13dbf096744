/*
 * Builds the table rows for the catching modes: ordinary catch rooms, legendary creatures found by
 * radar, the contest with its pool, titles and rewards, and the appearance dates of the rarest
 * species. The maps and the species list are flattened once into shared lists, from which the
 * tables are then mapped. Rarity, counted from 1, picks most chances, weights and step times out
 * of short arrays. All of this runs once, while the module loads.
 */
import { petTypes, species } from '../../art/species.ts';
import { items } from '../ids.ts';
import { maps, speciesOf, wildPetsOf } from './maps.ts';
import { closingTime, everyDay, openingTime } from '../settings.ts';
import { range, settings, stack, type Row, type Sheets } from '../source.ts';

/** Scene of the contest, which is that of the first catch map. */
const SCENE = 9001;
/**
 * Lies outside the ids in `maps`, because the contest has its own row in `catchMap`. That row
 * shares only the scene, through `Mapid`, with map 9001.
 */
const CONTEST_MAP_ID = 9900;

/** Chance to catch a creature with an ordinary ball, by rarity, in ten thousandths. */
const CATCH = [9000, 8000, 6500, 5000, 3000, 2000];
/**
 * The same for all rarities, unlike `CATCH`. It goes into the ordinary and legendary groups; rows
 * of the contest pool carry no shiny chance.
 */
const SHINY_CHANCE = 50;
/** Milliseconds for a step, by rarity: the rarer, the quicker. */
const STEP_MS = [1400, 1300, 1200, 1100, 1000, 900];
/**
 * Rarity starts at 1 and the array at 0, hence the `- 1`: rarity 6 gives 900 ms.
 */
const getStepMs = (id: number) => STEP_MS[speciesOf(id).rarity - 1]!;

/**
 * One entry for each pair of map and creature, so a species on two maps, such as 101021, appears
 * twice and can have different hours on each. `normalPetGroup` and `mapmonster` both read this
 * list, which keeps their weights equal.
 */
const wildPets = maps.flatMap((map) =>
  wildPetsOf(map).map((id): { map: number; id: number; day: number; night: number; rare: number } => {
    // `speciesOf` throws for an unknown id, so a mistyped number in a map's lists stops the load
    // here.
    const { rarity } = speciesOf(id);
    // Weight by rarity, 1 to 6. The contest pool repeats the first four numbers in a list of its
    // own, so a change here doesn't reach it.
    const weight = [3000, 2200, 800, 200, 60, 20][rarity - 1]!;
    // A night creature gets day weight 0 and the reverse; one that is always there keeps its
    // weight in both. On map 9001, 101025 lives by day, so its night weight is 0. An id must not
    // be in both lists, or both weights become 0. `rare` is 0 for rarities 1 and 2, 1 for rarity
    // 3, and 2 from rarity 4 up.
    return { map: map.id, id, day: map.night.includes(id) ? 0 : weight, night: map.day.includes(id) ? 0 : weight, rare: Math.max(0, Math.min(2, rarity - 2)) };
  }),
);

/**
 * The limit of 4 matches the four entries in the score and weight lists of `kivaronPool`. Raising
 * it means extending both lists.
 */
const contestants = species.filter((s) => !s.mega && s.rarity <= 4);
/**
 * Order matters: the index sets the weekday in `excellenceComeDate`. Index 6 gives 1 + 6 % 5 = 2,
 * so days 2, 6 and 7. A species inserted earlier shifts the days of those after it.
 */
const surpassing = species.filter((s) => !s.mega && s.rarity >= 5);

/** Random events in a catch room: better chances, drops, double scores, boxes of three grades. */
const roomEvents: Row[] = [
  { EventId: 1001, EventType: 1, Desc: '更易捉住', Param1: [items.ball], Param2: [1000] },
  // With each catch, the player also gets as much of the item `Param1` as `Param2` seconds of idling bring.
  { EventId: 1002, EventType: 2, Desc: '掉落糖果', Param1: [items.candy], Param2: [20] },
  { EventId: 2001, EventType: 3, Desc: '积分加倍', Param2: [2] },
  ...range(1, 3).map((grade) => ({
    EventId: 3000 + grade,
    EventType: 4,
    EventProbability: [1500, 300, 60][grade - 1]!,
    EventRare: grade,
    Param1: [[items.gold, items.crystal, items.gachaCoin][grade - 1]!],
    Param2: [[1000, 20, 1][grade - 1]!],
  })),
];

/**
 * `Group` is the map's position in `maps` plus 1, in `catchMap`, `normalPetGroup` and
 * `legendPetGroup` alike, so reordering the maps renumbers all three together. It also moves the
 * crystal reward, which grows from 100 on the first map to 500 on the fifth. In
 * `catchRandomEventGroup` the defaults stand before `...row`, so that the boxes keep their own
 * probabilities of 1500, 300 and 60.
 */
export const sheets: Sheets = {
  catchMap: [
    ...maps.map((map, i): Row => ({
      Id: map.id,
      MapName: map.name,
      Group: i + 1,
      MapType: 1,
      Mapid: map.id,
      RoomMaxPlayerNum: 10,
      RoomMaxPetNum: 40,
      PetUpdateTimeParam: 10,
      MinPetNumParam: 12,
      EffectiveTime: 30,
      ...stack('AllCatchRewardID AllCatchRewardCount', items.crystal, 100 * (i + 1), items.gachaCoin, 3, items.greatBall, 10),
    })),
    { Id: CONTEST_MAP_ID, MapName: '捕虫大会', MapType: 2, Mapid: SCENE, RoomMaxPlayerNum: 10, RoomMaxPetNum: 40, PetUpdateTimeParam: 6, MinPetNumParam: 12, EffectiveTime: 1 },
  ],
  normalPetGroup: wildPets.map(({ map, id, day, night, rare }) => ({
    Monsterid: id,
    Group: maps.findIndex((m) => m.id === map) + 1,
    Probability: Math.max(day, night),
    DayProbability: day,
    NightProbability: night,
    FindProbabilityLevel: rare,
    CatchProbability: CATCH[speciesOf(id).rarity - 1]!,
    ShinyCatchProbability: SHINY_CHANCE,
    AliveTime: 120,
    MoveInterval: getStepMs(id),
  })),
  mapmonster: wildPets.map(({ map, id, day, night, rare }) => ({
    Mapid: map,
    Monsterid: id,
    Lowerpct: rare === 1 ? 1 : 0,
    Lowestpct: rare === 2 ? 1 : 0,
    Daypct: day,
    Nightpct: night,
    IsFly: speciesOf(id).look.flies ? 1 : 0,
    TrackNum: 3,
    TrackRandomNum: 2,
    MoveInterval: getStepMs(id),
    MaxMoveTimes: 20,
    UpdateInterval: 30,
  })),
  legendPetGroup: maps.flatMap((map, i) =>
    map.legends.map((PetId) => ({
      PetId,
      Group: i + 1,
      // `FindProbability`: weight of the legendary pet among those that the radar can find. `UpdateProbability`: chance that the radar then finds it.
      FindProbability: speciesOf(PetId).rarity > 5 ? 1000 : 5000,
      UpdateProbability: 5000,
      CatchProbability: CATCH[speciesOf(PetId).rarity - 1]!,
      ShinyCatchProbability: SHINY_CHANCE,
      AliveTime: 1800,
      MoveInterval: getStepMs(PetId),
      UpdateInterval: 600,
    })),
  ),
  kivaronPool: contestants.map((s) => ({
    Monsterid: s.id,
    CatchScore: [1, 2, 5, 12][s.rarity - 1]!,
    DayProbability: [3000, 2200, 800, 200][s.rarity - 1]!,
    CatchProbability: CATCH[s.rarity - 1]!,
    AliveTime: 90,
    MoveInterval: getStepMs(s.id),
  })),
  catchRandomEventGroup: roomEvents.map((row) => ({ EventProbability: 1500, EventKeepTime: 60, ...row })),
  catchAuxiliarySkill: [
    { AuxSkillID: 1101, AuxSkillName: '时间冻结', AuxSkillDescription: '让房间里所有的精灵停下脚步。', AuxSkillTimes: 5, AuxSkillCD: 30, IsFullScreen: 1 },
  ],
  cost: [1, 2].flatMap((Times) => [
    { Define: 'enterRoom', Times, ...stack('CostId CostNum', items.gold, 0) },
    { Define: 'freshMonster', Times, ...stack('CostId CostNum', items.crystal, 10 * Times) },
  ]),
  born: petTypes.map((_, i) => ({ SceneName: 'Born', EffectName: `born_${i + 1}` })),

  excellenceComeConfig: settings({ openTime: openingTime, closeTime: closingTime, preopenTime: openingTime, catchRewardNum: [1] }),
  // All creatures are in one group. Each has one weekday, and all of them appear at the weekend.
  excellenceComeDate: surpassing.map((s, i) => ({ PetGroup: 1, PetId: s.id, PetName: s.name, ShowDate: [...new Set([1 + (i % 5), 6, 7])] })),

  catchEventConfig: settings({
    openDay: everyDay,
    openTime: openingTime,
    closeTime: closingTime,
    realPlayersMin: [2],
    catchRoomCountDown: [120],
    seasonDays: [7],
    waitingTime: [15],
    timesPerGame: [300],
    firstWinScore: [10],
  }),
  catchEventTitle: ['初出茅庐', '捕捉能手', '捕捉达人', '捕捉大师', '捕捉之王'].map((CatchEventTitle, i, all) => ({
    Groupid: 1,
    CatchEventTitle,
    Icon: `称号_${i + 1}`,
    NextBetterTitle: i + 2 > all.length ? 0 : i + 2,
  })),
  catchEventFirstWin: [stack('ItemID ItemCount', items.crystal, 50, items.gachaCoin, 1, items.catchCoin, 100)],
  catchEventRewardsPool: [items.catchCoin, items.crystal, items.gachaCoin, items.masterBallPart, items.candy].map((Itemid) => ({ Itemid })),
  catchEventRanking: [[1], [2], [3], [4, 10], [11, 50], [51, 100]].map((Ranking, i) => ({
    Ranking,
    ...stack('RewardItemID RewardItemCount', items.catchCoin, [1000, 800, 600, 400, 200, 100][i]!, items.crystal, [500, 300, 200, 100, 50, 20][i]!),
  })),
  battleSettlement: [[1], [2], [3], [4], [5], [6, 10]].map((Ranking, i) => ({
    Ranking,
    ...stack(
      'RewardItemID RewardItemCount',
      items.catchCoin,
      [200, 150, 120, 90, 70, 40][i]!,
      items.candy,
      [3000, 2400, 1800, 1200, 900, 600][i]!,
      items.masterBallPart,
      [5, 3, 2, 1, 1, 0][i]!,
    ),
    PlayerFactorKey: range(2, 10),
    PlayerFactorValue: [1500, 2500, 3500, 4500, 5500, 6500, 7500, 8500, 10000],
  })),
};
