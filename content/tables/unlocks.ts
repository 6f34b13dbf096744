import { maps } from './modes/maps.ts';

/** Main-line level at which each feature opens. In the first two hours, something new should open every few minutes. */
export const opensAt = {
  gacha: 900103,
  evolution: 900105,
  tower: 900107,
  plant: 900201,
  arena: 900205,
  individual: 900208,
  radar: 900210,
  awake: 900303,
  dungeon: 900305,
  catchContest: 900308,
  treasureHunt: 900310,
  machines: 900404,
  nature: 900406,
  fusion: 900408,
  legion: 900410,
  expedition: 900503,
  gym: 900504,
  teamUp: 900506,
} as const;

export const levelName = (level: number): string => `${maps.find((map) => map.id === Math.floor(level / 100))!.name}${level % 100}`;
