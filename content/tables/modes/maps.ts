import { species, type Species } from '../../art/species.ts';

/** A map of the main line. The catch map with the same id belongs to it. */
interface GameMap {
  id: number;
  name: string;
  /** Creatures that appear only by day, only at night, or always. `legends`: legendary creatures, which are found with the radar. */
  day: number[];
  night: number[];
  always: number[];
  legends: number[];
}

export const maps: GameMap[] = [
  { id: 9001, name: '青芽草原', always: [101014, 101021, 101070, 101052, 101068], day: [101025], night: [101038], legends: [] },
  { id: 9002, name: '晨雾林道', always: [101023, 101027, 101054, 101001], day: [101042, 101044], night: [101058], legends: [101063] },
  { id: 9003, name: '砂鸣海岸', always: [101056, 101060, 101032, 101010, 101021, 101058], day: [101022], night: [101054], legends: [101210, 101033] },
  { id: 9004, name: '雷鸣峡谷', always: [101050, 101062, 101028, 101005, 101023, 101044], day: [101075], night: [101024], legends: [101040] },
  { id: 9005, name: '霜落高原', always: [101046, 101048, 101051, 101026, 101027, 101038], day: [101015], night: [101058], legends: [101202, 101035] },
];
export const LEVELS_PER_MAP = 10;
export const lastLevel = ({ id }: GameMap): number => id * 100 + LEVELS_PER_MAP;

export const wildPetsOf = (map: GameMap): number[] => [...map.always, ...map.day, ...map.night];
export const speciesOf = (id: number): Species => {
  const found = species.find((s) => s.id === id);
  if (!found) throw new Error(`there is no species ${id} in content/art/species.ts`);
  return found;
};
