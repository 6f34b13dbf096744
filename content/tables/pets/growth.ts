/*
 * Builds the sheets that govern how a pet grows: levels, stars, awake levels, effort limits,
 * natures, aptitudes and fusion. Most tables are crossed with `ranks`, the rarities counted from
 * 1, and look up their limits at `rarity - 1`. Awake levels instead count from 0, so their index
 * in `awakeLevels` is the level itself. `awakeCost` adds the price columns to those rows, while
 * `growth` and `gain` supply the aptitude numbers.
 */
import { candyFor } from '../curve.ts';
import { items } from '../ids.ts';
import { rarities } from './pets.ts';
import { range, roundToTwoDigits, stack, type Row, type Sheets } from '../source.ts';

/**
 * Follows the length of `rarities`, so a further rarity adds rows everywhere here and needs an
 * entry in `AWAKE_LIMIT`, `PLATE_SIZES` and `MATERIALS` too.
 */
const ranks = rarities.map((_, i) => i + 1);

/** Level cap by star count, 0 to 12. */
const LEVEL_CAPS = [10, 15, 25, 35, 45, 55, 65, 80, 95, 110, 130, 150, 180];

/** The twenty awake levels: name, colour, and the number behind the name. Equipment uses the first 19 for its quality. */
export const awakeLevels = [
  ['白', 'white', 1],
  ['绿', 'green', 2],
  ['蓝', 'blue', 4],
  ['紫', 'purple', 6],
  ['橙', 'orange', 7],
].flatMap(([word, color, steps]) => range(0, Number(steps) - 1).map((n) => ({ name: n ? `${word}+${n}` : String(word), color: String(color), number: n })));

/**
 * Highest awake level by rarity. No entry may exceed 19, the last index of `awakeLevels`.
 */
const AWAKE_LIMIT = [9, 10, 12, 15, 17, 19];
/**
 * Largest number of skill plates by rarity. `petAwakeParam` starts at 3 and adds one every three
 * awake levels until this cap: rarity 4 reaches its 6 plates at awake level 9, well below its
 * limit of 15.
 */
const PLATE_SIZES = [3, 4, 5, 6, 7, 7];

/** Cost of the next awake level: creatures of lower rarity, stones and gold. */
function awakeCost(rarity: number, level: number): Row {
  // `level` is the level a pet has now. Rows at or above the limit still exist in `petAwakeLevel`
  // but carry no cost columns: rarity 1 has costs for levels 0 to 8 only.
  if (level >= AWAKE_LIMIT[rarity - 1]!) return {};
  const star = 1 + Math.floor(level / 4);
  // From level 6 on, two kinds of creature are needed. The three columns below all switch on this
  // flag, so their entries keep matching by position. Rarity 5 at level 6 asks for one creature of
  // rarity 3 with 2 stars and two of rarity 2 with 1 star.
  const twoSlots = level >= 6;
  // Added to the id of the first awake stone, so the four grades must have consecutive ids. The
  // amount climbs from 5 to 25 within five levels and falls back to 5 when the grade rises: level
  // 4 takes 25 of grade 0, level 5 takes 5 of grade 1.
  const grade = Math.min(3, Math.floor(level / 5));
  return {
    ConsumeRareRequest: twoSlots ? [Math.max(1, rarity - 2), Math.max(1, rarity - 3)] : [Math.max(1, rarity - 2)],
    ConsumeStarRequest: twoSlots ? [star, 1] : [1],
    ConsumeCount: twoSlots ? [1, 2] : [1 + Math.floor(level / 3)],
    ...stack('ExConsumeid ExConsumenum', items.awakeStone + grade, 5 + (level % 5) * 5, items.gold, roundToTwoDigits(3000 * (level + 1) ** 1.6)),
  };
}

/**
 * The position plus one becomes the nature's id, so inserting or reordering rows changes what an
 * existing id means. Empty names leave all factors at 1. Otherwise the names must equal column
 * names of `petcharacter`, because they overwrite its defaults: 固执, id 5, gets `Atk` 1.1 and
 * `Matk` 0.9.
 */
const natures: [name: string, up: string, down: string][] = [
  ['坦率', '', ''],
  ['稳重', '', ''],
  ['随和', '', ''],
  ['好斗', 'Atk', 'Def'],
  ['固执', 'Atk', 'Matk'],
  ['顽皮', 'Atk', 'Mdef'],
  ['勇敢', 'Atk', 'Speed'],
  ['大胆', 'Def', 'Atk'],
  ['淘气', 'Def', 'Matk'],
  ['乐天', 'Def', 'Mdef'],
  ['悠闲', 'Def', 'Speed'],
  ['内敛', 'Matk', 'Atk'],
  ['温和', 'Matk', 'Def'],
  ['马虎', 'Matk', 'Mdef'],
  ['冷静', 'Matk', 'Speed'],
  ['沉着', 'Mdef', 'Atk'],
  ['温顺', 'Mdef', 'Def'],
  ['慎重', 'Mdef', 'Matk'],
  ['自大', 'Mdef', 'Speed'],
  ['胆小', 'Speed', 'Atk'],
  ['急躁', 'Speed', 'Def'],
  ['开朗', 'Speed', 'Matk'],
  ['天真', 'Speed', 'Mdef'],
];

/**
 * Lowest aptitude of a rarity, from 80 to 180. Opponents' creatures start from the same formula in
 * `monster`, so a change here alone would set the two apart.
 */
const growth = (rarity: number) => 60 + rarity * 20;
/** How much a stat of a pet with rarity `into` gains by fusion with a pet of rarity `from`. Much lower rarities add nothing. */
const gain = (into: number, from: number): number => (from < into - 2 ? 0 : Math.max(1, 3 + (from - into) * 2));
/**
 * Column names of `petMixGrowth` in order of rarity: index 0 stands for material of rarity 1.
 */
const MATERIALS = ['Normal', 'Rare', 'Epic', 'Legend', 'Super', 'SuperPlus'];

/**
 * `petAwakeLevel` ids run on by twenty per rarity, so rarity 2 at level 3 is 23. In
 * `randomPetGrowth` the bands are ten wide except the last, which is longer: rarity 3 has 120 to
 * 129, 130 to 139, 140 to 149 and 150 to 170. Their probabilities add up to 10000, and `GoodScore`
 * is where the last band starts. The highest effort limit has no cost, as nothing follows it.
 */
export const sheets: Sheets = {
  petexperience: range(2, LEVEL_CAPS.at(-1)!).map((Id) => ({
    Id,
    ...stack('Lv_costId Numb', items.candy, roundToTwoDigits(candyFor(Id)), ...(Id % 10 === 0 ? [items.gold, roundToTwoDigits(100 * Id ** 1.5)] : [])),
  })),
  petStarLevel: LEVEL_CAPS.map((MaxLevel, star) => ({ AwakeLevelID: star, MaxStars: star, MaxLevel })),
  petStarUp: ranks.flatMap((Rarity) =>
    range(1, 12).map((Star) => ({
      Rarity,
      Star,
      ...(Star === 1
        ? stack('CostId CostNum', 0, 0)
        : stack('CostId CostNum', items.starStone, roundToTwoDigits(Star ** 1.8 * (1 + Rarity / 3)), items.gold, roundToTwoDigits(500 * Star ** 2.4))),
    })),
  ),
  petAwakeDefault: ranks.map((r) => ({ InitAwake: 0, AwakeLimited: AWAKE_LIMIT[r - 1]! })),
  // Rows of the first rarity have their awake level as id, because the client looks up names and colours by this id.
  petAwakeLevel: ranks.flatMap((RareType) =>
    awakeLevels.map(({ name, color, number }, level) => ({
      Id: (RareType - 1) * awakeLevels.length + level,
      RareType,
      Awake_level: level,
      Awake: name,
      Color: color,
      ShowNumber: number,
      StarLimited: Math.min(12, 4 + Math.floor(level / 2)),
      ...awakeCost(RareType, level),
    })),
  ),
  petAwakeParam: ranks.flatMap((Rarity) =>
    awakeLevels.map((_, Awake) => ({
      Rarity,
      Awake,
      FixAddValue: Awake * 10,
      AddValue: Awake * 300,
      SkillMosaicNum: Math.min(PLATE_SIZES[Rarity - 1]!, 3 + Math.floor(Awake / 3)),
    })),
  ),
  petSkillMosaic: ranks.map((r) => ({ Petrarity: rarities[r - 1]!, FirstSkillMosaicNum: 3, LastSkillMosaicNum: PLATE_SIZES[r - 1]! })),

  petseerlimit: range(1, 6).flatMap((Property) =>
    [50, 100, 150, 200, 255].map((Singlelimit, Lv_num, caps) => ({
      Property,
      Lv_num,
      Singlelimit,
      ...(Lv_num < caps.length - 1 && stack('Consumeid Consumenum', items.breakStone, 5 * (Lv_num + 1), items.gold, 10000 * (Lv_num + 1))),
      Sumlimit: Property === 1 && Lv_num === 0 ? 1020 : 0,
    })),
  ),
  petbaptize: range(0, 5).map((Lockcount) => ({
    Lockcount,
    ...stack('Consumeid Consumenum', items.individualStone, [1, 2, 4, 7, 11, 16][Lockcount]!),
    Consumecrystal: [10, 20, 40, 70, 110, 160][Lockcount]!,
  })),
  petcharacter: natures.map(([Name, up, down], i) => ({
    Id: i + 1,
    Name,
    Atk: 1,
    Def: 1,
    Matk: 1,
    Mdef: 1,
    Speed: 1,
    ...(up && { [up]: 1.1, [down]: 0.9 }),
    Probability: 100,
  })),
  petcharconsume: range(1, 12).map((n) => ({ ...stack('Consumeid Consumenum', items.natureMint, n), Consumecrystal: 10 * n })),

  randomPetGrowth: ranks.flatMap((Rarity) =>
    [0, 1, 2, 3].map((step) => ({
      Rarity,
      MinGrowth: growth(Rarity) + step * 10,
      MaxGrowth: growth(Rarity) + step * 10 + 9 + (step === 3 ? 11 : 0),
      Probability: [4000, 3500, 2000, 500][step]!,
      GoodScore: growth(Rarity) + 30,
    })),
  ),
  petMixGrowth: ranks.map((into) =>
    Object.fromEntries(
      MATERIALS.flatMap((name, i) => {
        // For a pet of rarity 4, materials of rarity 1 to 6 give 0, 1, 1, 3, 5 and 7.
        const base = gain(into, i + 1);
        // Offsets are listed only for material of at least the pet's own rarity, where the base is
        // 3 or more and even -2 leaves 1. With a base of 1 the same offset would fall below zero.
        return [
          [name, base],
          [`${name}Ex`, base > 2 ? [-2, -1, 0, 1] : []],
        ];
      }),
    ),
  ),
  petMixRate: ranks.flatMap((Rarity) =>
    [
      [0, 5, 10000],
      [6, 10, 8000],
      [11, 20, 6000],
      [21, 999, 4000],
    ].map(([MixMinTimes, MixMaxTimes, DefaultPercent]) => ({
      Rarity,
      MixMinTimes: MixMinTimes!,
      MixMaxTimes: MixMaxTimes!,
      DefaultPercent: DefaultPercent!,
      ItemID: items.fusionPowder,
      ItemCount: Rarity,
      PlusPercent: 1000,
      ...stack('ExItemID ExItemCount', items.gold, 2000 * Rarity),
    })),
  ),
  petreset: range(1, 7).map((n) => ({ Resetpercent: 10000, Crystalcost: n * 10 })),
  // The bag is large, because players who play an hour a day get about 50 pets each day, and making a pet from fragments needs a free slot.
  petBagExtend: range(1, 20).map((size) => ({ Limited: size * 200, ItemID: items.crystal, ItemCount: (size - 1) * 100 })),
};
