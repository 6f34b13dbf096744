/*
 * Generates the campaign: maps, levels, trainers, bosses and their creatures. Everything starts
 * from one flat list of levels, whose running `place` drives difficulty and rewards, while the
 * level id forms the ids of trainers and bosses. These ids tie the sheets together, since a
 * trainer's id is also the group of its monsters. Creatures are picked by arithmetic on place and
 * seed, not at random, so the same inputs give the same tables.
 */
import { wardrobe } from '../art/species.ts';
import { dungeonMonsters } from './dungeon.ts';
import { gymMonsters, leaders } from './gyms.ts';
import { items } from './ids.ts';
import { LEVELS_PER_MAP, maps, speciesOf, wild } from './maps.ts';
import { grownAt, monster } from './monsters.ts';
import { range, round, stack, type Row, type Sheets } from './source.ts';

/**
 * Last two digits of a boss id: level 900101 has boss 90010190. Trainers use 01 to 05 at that
 * spot, so the two cannot collide.
 */
const BOSS = 90;

/**
 * `n` restarts at 1 on each map, while `place` runs on through all of them: the first level of the
 * second map has place `LEVELS_PER_MAP + 1`.
 */
const levels = maps.flatMap((map, m) => range(1, LEVELS_PER_MAP).map((n) => ({ map, n, place: m * LEVELS_PER_MAP + n, id: map.id * 100 + n })));
type Level = (typeof levels)[number];

/**
 * From place 2 there are three trainers, four from 15 and five from 30. Creatures grow with level
 * and trainer number: n = 3, k = 2 gives 2, and n = 8, k = 2 gives the maximum of 3.
 */
const trainers = levels.flatMap((level) => {
  // The very first trainer brings one small creature: nobody should lose the first fight.
  const count = level.place === 1 ? 2 : Math.min(5, 3 + Math.floor(level.place / 15));
  return range(1, count).map((k) => ({ level, k, id: level.id * 100 + k, pets: level.place === 1 ? 1 : Math.min(3, 1 + Math.floor((level.n + k) / 5)) }));
});

/**
 * Picks `count` creatures living on the map. Trainers pass their number as seed, bosses 7, so
 * teams on one level can differ.
 */
const petsAt = ({ map, place }: Level, count: number, seed: number): number[] => {
  // At place 1 the limit is 2.1, so rarities 1 and 2 pass; 3 joins at place 10. At least one
  // species must remain, as the list's length is the divisor below.
  const list = wild(map).filter((id) => speciesOf(id).rarity <= 2 + place / 10);
  // Steps of two wrap around the list, so a species can repeat: with four entries, the third pick
  // equals the first.
  return range(0, count - 1).map((i) => grownAt(list[(seed * 3 + i * 2 + place) % list.length]!, place));
};

/** Gifts on the way that open with a function: coins when the gacha opens, tickets for the tower, the first equipment. */
const milestones: Record<number, number[]> = {
  900101: [items.ball, 5],
  900102: [items.ball, 10],
  900103: [items.gachaCoin, 10],
  900105: [items.greatBall, 3, items.evolutionStone, 5],
  900107: [items.equipment, 1, items.towerTicket, 3, items.towerKey, 1],
  900110: [602003, 1, items.gachaCoin, 2],
  900201: [207001, 3, 207007, 3],
  900205: [items.arenaTicket, 3, items.evolutionStone, 10],
  900210: [602005, 1, items.gachaCoin, 3],
  900302: [items.radarBattery, 3],
  900308: [items.awakeStone, 20],
  900310: [items.masterBall, 1, items.gachaCoin, 3],
  900408: [items.taskBook, 5],
  900410: [items.fusionPowder, 10, items.gachaCoin, 5],
  900503: [items.expeditionTicket, 2, items.natureMint, 5],
  900506: [items.gymTicket, 5, items.strawberry, 20],
  900510: [items.masterBall, 2, items.gachaCoin, 10],
};

const drops = (place: number): [item: number, count: number, chance: number][] => [
  [items.candy, 10 + place, 5000],
  [items.starStone, 1 + Math.floor(place / 15), 3000],
  [items.forgeStone, 2 + Math.floor(place / 10), 2000],
  ...(place > 5 ? [[items.evolutionStone, 1, 800] as [number, number, number]] : []),
  ...(place > 20 ? [[items.awakeStone + Math.min(1, Math.floor(place / 40)), 1, 1000] as [number, number, number]] : []),
  [items.ball, 1, 1500],
];

function levelRow({ map, n, place, id }: Level): Row {
  // Computed once, because the three `HangupRand` columns below must agree in order and length.
  // Evolution stones join from place 6, awakening stones from 21, and from 40 the second kind
  // replaces the first.
  const found = drops(place);
  const npcs = trainers.filter((t) => t.level.id === id).map((t) => t.id);
  return {
    Id: place,
    LevelId: id,
    MapName: `${map.name}${n}`,
    NpcNum: npcs.length,
    NpcId: npcs,
    BossId: id * 100 + BOSS,
    PassExp: 40 + 20 * place,
    PassGolden: round(1000 + 300 * place),
    PassSpiritExp: round(60 + 40 * place),
    ...stack(
      'PassExtendReward PassExtendRewardNum',
      ...(milestones[id] ?? []),
      items.starStone,
      2 + Math.floor(place / 6),
      items.crystal,
      n === LEVELS_PER_MAP ? 100 : 20,
    ),
    HookExp: 10 + 3 * place,
    HookGolden: 60 + 12 * place,
    HookSpiritExp: 20 + 5 * place,
    HangupRandReward: found.map((d) => d[0]),
    HangupRandRewardNum: found.map((d) => d[1]),
    HangupRandRewardProbability: found.map((d) => d[2]),
    HangupMapSceneName: `Hangup_90000${1 + ((map.id - 1) % 2)}`,
    BattleSceneName: `Battle_${map.id % 10}`,
  };
}

/** Every third trainer is a person of the land; the others are dressed from the wardrobe. */
function figure(seed: number): Row {
  // Bosses pass multiples of 3 and thus are always leaders, taken in turn; seed 6 picks index 2.
  if (seed % 3 === 0) return { NpcResId: leaders[(seed / 3) % leaders.length]!.id };
  // The different steps keep outfits from changing in lockstep: the head moves on with each seed,
  // clothes after two, shoes after three.
  const pick = (from: readonly number[], step: number) => from[Math.floor(seed / step) % from.length]!;
  return { Head: pick(wardrobe.heads, 1), Body: pick(wardrobe.clothes, 2), Foot: pick(wardrobe.feet, 3) };
}

/**
 * Boss teams have 1, 2, 2 and 3 creatures at places 1 to 4, reaching six at place 36. The first
 * creature gets `place + 2`, the others `place + 1`, against plain `place` for trainers.
 */
export const sheets: Sheets = {
  mainMap: maps.map((map) => ({ MapId: map.id, MapName: map.name, MapLevelIdList: levels.filter((l) => l.map === map).map((l) => l.id) })),
  mainLevel: levels.map(levelRow),
  mainNpc: [
    ...trainers.map((t, i): Row => ({ NpcId: t.id, MonsterGroup: t.id, MonsterNum: t.pets, ...figure(i + 1) })),
    ...levels.map((l, i): Row => ({ NpcId: l.id * 100 + BOSS, MonsterGroup: l.id * 100 + BOSS, MonsterNum: 0, ...figure(i * 3) })),
  ],
  mainMonsters: [
    ...trainers.flatMap((t) => petsAt(t.level, t.pets, t.k).map((pet) => monster(pet, t.level.place, { MonsterGroupID: t.id }))),
    ...dungeonMonsters,
    ...gymMonsters,
  ],
  mainMonstersBoss: levels.flatMap((l) =>
    petsAt(l, l.place < 4 ? 1 + Math.floor(l.place / 2) : Math.min(6, 3 + Math.floor(l.place / 12)), 7).map((pet, i) =>
      monster(pet, l.place + (i ? 1 : 2), { BossID: l.id * 100 + BOSS }),
    ),
  ),
  fast_fight_reward: [5, 10, 15, 20, 30].map((Num, i) => ({
    Num,
    ...stack('Item_id Item_num', items.crystal, 20 * (i + 1), items.candy, 200 * (i + 1), items.gachaCoin, i + 1),
  })),
};
