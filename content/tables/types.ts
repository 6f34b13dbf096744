import { petTypes, type PetType } from '../art/species.ts';

/** Types against which attacks of each type are strong. In the opposite direction, attacks are weak. Most types are also weak against themselves. */
const chart: Record<PetType, string> = {
  普通: '',
  火: '木 冰 虫 金',
  水: '火 土 岩',
  木: '水 土 岩',
  雷: '水 风',
  冰: '木 土 风 龙',
  土: '火 雷 毒 金',
  岩: '火 冰 风 虫',
  风: '木 虫 武',
  虫: '木 暗 灵',
  毒: '水 木',
  金: '冰 岩 光',
  光: '暗 灵',
  暗: '灵 音',
  灵: '毒 武',
  龙: '龙',
  音: '岩 金',
  武: '普通 岩 暗',
};

export const strongAgainst = (type: number): number[] => chart[petTypes[type - 1]!].split(' ').filter(Boolean).map((name) => petTypes.indexOf(name as PetType) + 1);
