import { maps } from './maps.ts';

/** The main-line level at which a function opens. Something new should come every few minutes of the first two hours. */
export const opensAt = {
  gacha: 900103,
  evolution: 900105,
  tower: 900107,
  plant: 900201,
  arena: 900205,
  individual: 900208,
  radar: 900302,
  awake: 900305,
  dungeon: 900308,
  catchContest: 900401,
  treasureHunt: 900403,
  machines: 900405,
  nature: 900407,
  fusion: 900410,
  legion: 900502,
  expedition: 900503,
  gym: 900506,
  teamUp: 900507,
} as const;

export const levelName = (level: number): string => `${maps.find((map) => map.id === Math.floor(level / 100))!.name}${level % 100}`;
