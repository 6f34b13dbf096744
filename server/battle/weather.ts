import { WeatherType } from '@/data/battle/codes.ts';

interface Weather {
  /** Damage factor of moves. Key: type of the move. At 0 they have no effect. */
  blows?: Readonly<Record<number, number>>;
  /** Elemental types whose pets aren't hurt by the weather at the end of each round. Without this field no pet is hurt. */
  spares?: readonly number[];
  /** Factor for the chance to hit. */
  sight?: number;
}

const [FIRE, WATER, ICE, EARTH, ROCK, WIND, METAL] = [2, 3, 6, 7, 8, 9, 12] as const;

export const weathers: Readonly<Record<string, Weather>> = {
  [WeatherType.大晴天]: { blows: { [FIRE]: 1.5, [WATER]: 0.5 } },
  [WeatherType.大日照]: { blows: { [FIRE]: 1.5, [WATER]: 0 } },
  [WeatherType.下雨]: { blows: { [WATER]: 1.5, [FIRE]: 0.5 } },
  [WeatherType.大雨]: { blows: { [WATER]: 1.5, [FIRE]: 0 } },
  [WeatherType.沙暴]: { spares: [EARTH, ROCK, METAL] },
  [WeatherType.冰雹]: { spares: [ICE] },
  [WeatherType.雾]: { sight: 0.7 },
  [WeatherType.乱流]: { blows: { [WIND]: 1.5 } },
};
