import { petTypes, species } from '../../art/species.ts';
import { equipment } from '../pets/equipment.ts';
import { fragmentOf, items, machineOf, machinePartOf } from '../ids.ts';
import { generations } from '../pets/pets.ts';
import { type Row, type Sheets } from '../source.ts';

type Prize = [item: number, quality: number, name: string];

/** Chance of each rarity in ten thousandths. The pool preview shows the same numbers: 35, 29, 20, 13, 2.5 and 0.5 percent. */
const RARITY_CHANCES = [3500, 2900, 2000, 1300, 250, 50];

const CREATURES = 1;
const LEGEND = 4;

interface Machine {
  type: number;
  name: string;
  /** 1 creatures, 2 equipment, 3 learning machines */
  kind: number;
  gen?: number;
  activity?: boolean;
  prizes: Prize[];
}

const pet = (id: number): Prize => {
  const { name, rarity } = species.find((s) => s.id === id)!;
  return [id, rarity, name];
};
/** Prizes that machines with creatures have besides the creatures, so that no rarity is missing. */
const fillers: Prize[] = [
  [items.candy, 1, '精灵糖果'],
  [items.starStone, 2, '升星石'],
  [items.individualStone, 3, '洗练石'],
  [items.featureBook, 4, '特性秘卷'],
  [items.masterBall, 5, '大师球'],
];
const PHOENIX = 101035;
/** Prizes that are added to machines without a prize of these rarities, because the preview promises a chance of each rarity. */
const rareFillers: Prize[] = [
  [items.megaPart, 5, 'MEGA石碎片'],
  [fragmentOf(PHOENIX), 6, '赤霞凰碎片'],
];

/** Number of pieces in a prize, for items that players need in large numbers. */
const prizeCounts: Record<number, number> = { [items.megaPart]: 10, [fragmentOf(PHOENIX)]: 50, [items.candy]: 500, [items.starStone]: 10, [items.individualStone]: 3, [items.featureBook]: 5, [items.forgeStone]: 50, [items.forgeStar]: 5 };

const machines: Machine[] = [
  ...generations.map(({ generation, list }) => ({
    type: generation,
    name: `${'一二三'[generation - 1]}世代扭蛋机`,
    kind: 1,
    gen: generation,
    prizes: [...list.map((s) => pet(s.id)), ...fillers],
  })),
  {
    type: 7,
    name: '装备扭蛋机',
    kind: 2,
    prizes: [...equipment.map((e): Prize => [e.id, e.rarity, e.name]), [items.forgeStone, 1, '锻造石'], [items.forgeStar, 2, '锻造星']],
  },
  {
    type: 8,
    name: '学习机扭蛋机',
    kind: 3,
    prizes: petTypes.flatMap((type, i): Prize[] => [
      [machinePartOf(i + 1, 1), 1, `${type}系零件`],
      [machinePartOf(i + 1, 2), 2, `${type}系高级零件`],
      [machineOf(i + 1, 1), 3, `${type}系学习机`],
      [machineOf(i + 1, 2), 4, `${type}系高级学习机`],
    ]),
  },
  {
    type: 9,
    name: '霞凰降临',
    kind: 1,
    activity: true,
    prizes: [...[101035, 101202, 101040, 101028, 101026, 101044, 101048, 101027, 101042, 101021].map(pet), ...fillers],
  },
];

/** Whether a guaranteed draw can bring the prize. In machines with creatures, it always brings a creature. */
const isBest = (kind: number, [item, quality]: Prize) => quality >= LEGEND && (kind !== CREATURES || species.some(({ id }) => id === item));

const rows = machines.flatMap(({ type, kind, prizes: own }) => {
  const prizes = [...own, ...rareFillers.filter(([, quality]) => own.every((prize) => prize[1] !== quality))];
  return prizes.map((prize): Row => {
    const [ItemId, Quality, Ltemname] = prize;
    const alike = prizes.filter((p) => p[1] === Quality).length;
    return {
      Order: type,
      ItemId,
      Ltemname,
      Quality,
      DropCount: prizeCounts[ItemId] ?? 1,
      Probability: Math.max(1, Math.round(RARITY_CHANCES[Quality - 1]! / alike)),
      Jackpot: isBest(kind, prize) ? 1 : 0,
      JackpotPreview: 1,
    };
  });
});
/** Prizes that are marked as "probability up". The machine shows the first one. */
const FEATURED_PRIZES = [PHOENIX, 101202];
const getFeaturedFlag = (row: Row) => (FEATURED_PRIZES.includes(Number(row.ItemId)) ? 1 : 0);

export const sheets: Sheets = {
  gashapon: rows,
  exgashapon: rows.filter((row) => row.Order === 9).map((row) => ({ ...row, Is_expensive: getFeaturedFlag(row), Display: getFeaturedFlag(row) })),
  gashaponlucky: machines.map((m) => ({
    Typeid: m.type,
    Name: m.name,
    Luckytime: 10,
    Lucky_rare: [LEGEND],
    Desc: '再扭{0}次必得传说精灵',
    Sub_type: m.kind,
    Gen: m.gen ?? 0,
  })),
  getgashapon: machines.flatMap((m) =>
    [1, 10].map((Count) => ({
      Type: m.type,
      Count,
      Gashapontype: Count === 1 ? '单抽' : '十连',
      Reduceitemid: items.gachaCoin,
      Quantity: Count,
      Name: m.name,
      ...(m.activity && { Serve_id: 23, Image_path: 'res/bigpic/machine_act.png', Word_path: 'res/bigpic/niudan_act.png' }),
    })),
  ),
};
