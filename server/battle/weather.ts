import { WeatherType } from '@/data/battle/codes.ts';

interface Weather {
  /** Damage factor of moves. Key: type of the move. At 0 they have no effect. */
  damageFactors?: Readonly<Record<number, number>>;
  /** Elemental types whose pets aren't hurt by the weather at the end of each round. Without this field no pet is hurt. */
  immuneTypes?: readonly number[];
  /** Factor for the chance to hit. */
  hitFactor?: number;
}

const [FIRE, WATER, ICE, EARTH, ROCK, WIND, METAL] = [2, 3, 6, 7, 8, 9, 12] as const;

export const weathers: Readonly<Record<string, Weather>> = {
  [WeatherType.大晴天]: { damageFactors: { [FIRE]: 1.5, [WATER]: 0.5 } },
  [WeatherType.大日照]: { damageFactors: { [FIRE]: 1.5, [WATER]: 0 } },
  [WeatherType.下雨]: { damageFactors: { [WATER]: 1.5, [FIRE]: 0.5 } },
  [WeatherType.大雨]: { damageFactors: { [WATER]: 1.5, [FIRE]: 0 } },
  [WeatherType.沙暴]: { immuneTypes: [EARTH, ROCK, METAL] },
  [WeatherType.冰雹]: { immuneTypes: [ICE] },
  [WeatherType.雾]: { hitFactor: 0.7 },
  [WeatherType.乱流]: { damageFactors: { [WIND]: 1.5 } },
};
