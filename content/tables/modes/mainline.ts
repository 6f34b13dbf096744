import { wardrobe } from '../../art/species.ts';
import { dungeonMonsters } from './dungeon.ts';
import { gymMonsters, leaders } from './gyms.ts';
import { candyAt, experienceAt, goldAt, passCandyAt, strengthAt } from '../curve.ts';
import { gearOfRoad } from '../pets/equipment.ts';
import { items, machineOf, fragmentBagOf } from '../ids.ts';
import { LEVELS_PER_MAP, maps, speciesOf, wildPetsOf } from './maps.ts';
import { teamOf } from './monsters.ts';
import { range, roundToTwoDigits, stack, type Row, type Sheets } from '../source.ts';
import { opensAt } from '../unlocks.ts';

const BOSS_NUMBER = 90;

const levels = maps.flatMap((map, m) => range(1, LEVELS_PER_MAP).map((n) => ({ map, n, place: m * LEVELS_PER_MAP + n, id: map.id * 100 + n })));
type Level = (typeof levels)[number];

const trainers = levels.flatMap((level) => {
  // The very first trainer has only one small creature, because nobody should lose the first fight.
  // Later levels have more trainers: at first a level takes little more than a minute, in the end two and a half.
  const count = level.place === 1 ? 1 : Math.min(9, 3 + Math.max(0, Math.floor((level.place - 6) / 3)));
  return range(1, count).map((k) => ({ level, k, id: level.id * 100 + k, pets: level.place === 1 ? 1 : Math.min(3, 1 + Math.floor((level.n + k) / 5)) }));
});

/**
 * Picks `count` of the creatures that live on the map. `step` must not divide the length of the list, otherwise all picks could come from one part
 * of it: one level would have only strong creatures, and the next one only weak ones.
 */
const petsAt = ({ map, place }: Level, count: number, seed: number): number[] => {
  const list = wildPetsOf(map).filter((id) => speciesOf(id).rarity <= 2 + place / 10);
  const step = [2, 3, 5].find((n) => list.length % n > 0) ?? 1;
  return range(0, count - 1).map((i) => list[(seed * 3 + i * step + place) % list.length]!);
};

const MOVES_AHEAD = 30;
/** Team of a level's boss. At the end of a map it has a legendary pet, better moves, and one pet more, which waits until another has fallen. */
function bossTeam(level: Level): Row[] {
  const { map, n, place } = level;
  const field = place < 4 ? 1 + Math.floor(place / 2) : Math.min(6, 3 + Math.floor(place / 12));
  const isLast = n === LEVELS_PER_MAP, count = isLast ? field + 1 : field;
  const pets = petsAt(level, count, 7);
  const [legend] = map.legends;
  if (isLast && legend) pets[0] = legend;
  return teamOf(pets, strengthAt(place), { BossID: level.id * 100 + BOSS_NUMBER }, isLast ? MOVES_AHEAD : 0);
}
/** Strength of the trainers on the road, as a fraction of the strength of the level's boss. */
const TRAINER_STRENGTH = 0.5;

/** Gifts for reaching a level: what the feature that opens there needs, and something valuable at the end of a map. */
const milestones: Record<number, number[]> = {
  900102: [items.ball, 5],
  [opensAt.gacha]: [items.gachaCoin, 10],
  [opensAt.evolution]: [items.greatBall, 3, items.evolutionStone, 15],
  [opensAt.tower]: [items.equipment, 1, items.towerTicket, 3, items.towerKey, 1],
  [opensAt.plant]: [207001, 3, 207007, 3, items.effortFruit, 10, items.fruitBasket, 3, items.partnerPieces, 1, items.gachaCoin, 2],
  [opensAt.arena]: [items.arenaTicket, 3, items.evolutionStone, 10],
  900301: [items.trainingGift, 1, items.gachaCoin, 3],
  [opensAt.radar]: [items.radarBattery, 3],
  [opensAt.awake]: [items.awakeStone, 30],
  [opensAt.individual]: [items.individualStone, 10],
  [opensAt.catchContest]: [items.masterBall, 1, items.gachaCoin, 3],
  [opensAt.treasureHunt]: [items.taskBook, 5],
  [opensAt.machines]: [machineOf(1, 1), 1],
  [opensAt.nature]: [items.natureMint, 5],
  [opensAt.fusion]: [items.fusionPowder, 10],
  900501: [items.masterBall, 1, items.gachaCoin, 5],
  [opensAt.expedition]: [items.expeditionTicket, 2],
  [opensAt.gym]: [items.gymTicket, 5, items.strawberry, 20],
};
/** The bosses of every fourth level leave a piece of equipment. */
const GEAR_EVERY = 4;
const LAST_LEVEL_GIFTS = [items.masterBall, 3, items.gachaCoin, 10];

/** Random finds while idling. Stones appear from about the level where players can use them. */
const drops = (map: number, place: number): [item: number, count: number, chance: number][] => [
  [items.candy, 10 + place, 5000],
  [items.starStone, 3 + Math.floor(place / 20), 1500],
  [items.forgeStone, 4 + Math.floor(place / 3), 4000],
  [items.ball, 1, 1500],
  [items.grilledFish, 1, 1200],
  [fragmentBagOf(map), 1, 300],
  ...(place > 3 ? [[items.evolutionStone, 1, 1000] as [number, number, number]] : []),
  ...(place > 7 ? ([[items.forgeStar, 1 + Math.floor(place / 15), 1000], [gearOfRoad(place), 1, 60]] as [number, number, number][]) : []),
  ...(place > 10 ? [[items.breakStone, 1, 600] as [number, number, number]] : []),
  ...(place > 20 ? [[items.awakeStone, 2 + Math.floor((place - 20) / 8), 4000] as [number, number, number]] : []),
  ...(place > 35 ? [[items.awakeStone + 1, 1 + Math.floor((place - 35) / 6), 1200] as [number, number, number]] : []),
];

function levelRow({ map, n, place, id }: Level): Row {
  const found = drops(maps.indexOf(map) + 1, place);
  const next = levels[place]?.id;
  const npcs = trainers.filter((t) => t.level.id === id).map((t) => t.id);
  return {
    Id: place,
    LevelId: id,
    MapName: `${map.name}${n}`,
    NpcNum: npcs.length,
    NpcId: npcs,
    BossId: id * 100 + BOSS_NUMBER,
    PassExp: 60 + 30 * place + 3 * place ** 2,
    PassGolden: roundToTwoDigits(1000 + 300 * place),
    PassSpiritExp: roundToTwoDigits(passCandyAt(place)),
    ...stack(
      'PassExtendReward PassExtendRewardNum',
      ...(next ? (milestones[next] ?? []) : LAST_LEVEL_GIFTS),
      items.starStone,
      6 + place,
      ...(next && next > opensAt.awake ? [items.awakeStone, 12] : []),
      ...(place > 7 && place % GEAR_EVERY === 0 ? [gearOfRoad(place), 1] : []),
      items.crystal,
      n === LEVELS_PER_MAP ? 100 : 20,
    ),
    HookExp: experienceAt(place),
    HookGolden: goldAt(place),
    HookSpiritExp: Math.round(candyAt(place)),
    HangupRandReward: found.map((d) => d[0]),
    HangupRandRewardNum: found.map((d) => d[1]),
    HangupRandRewardProbability: found.map((d) => d[2]),
    HangupMapSceneName: `Hangup_${900_000 + (map.id % 1000)}`,
    BattleSceneName: `Battle_${map.id % 1000}`,
  };
}

/** Look of a trainer. All bosses and every third trainer on the road look like characters of the game, the others wear parts of the players' wardrobe. */
function figure(seed: number): Row {
  if (seed % 3 === 0) return { NpcResId: leaders[(seed / 3) % leaders.length]!.id };
  const pick = (from: readonly number[], step: number) => from[Math.floor(seed / step) % from.length]!;
  return { Head: pick(wardrobe.heads, 1), Body: pick(wardrobe.clothes, 2), Foot: pick(wardrobe.feet, 3) };
}

export const sheets: Sheets = {
  mainMap: maps.map((map) => ({ MapId: map.id, MapName: map.name, MapLevelIdList: levels.filter((l) => l.map === map).map((l) => l.id) })),
  mainLevel: levels.map(levelRow),
  mainNpc: [
    ...trainers.map((t, i): Row => ({ NpcId: t.id, MonsterGroup: t.id, MonsterNum: t.pets, ...figure(i + 1) })),
    ...levels.map((l, i): Row => ({ NpcId: l.id * 100 + BOSS_NUMBER, MonsterGroup: l.id * 100 + BOSS_NUMBER, MonsterNum: 0, ...figure(i * 3) })),
  ],
  mainMonsters: [
    ...trainers.flatMap((t) => teamOf(petsAt(t.level, t.pets, t.k), strengthAt(t.level.place) * TRAINER_STRENGTH, { MonsterGroupID: t.id })),
    ...dungeonMonsters,
    ...gymMonsters,
  ],
  mainMonstersBoss: levels.flatMap(bossTeam),
  fast_fight_reward: [5, 10, 15, 20, 30].map((Num, i) => ({
    Num,
    ...stack('Item_id Item_num', items.crystal, 20 * (i + 1), items.ultraBall, 3 * (i + 1), items.gachaCoin, i + 1),
  })),
};
