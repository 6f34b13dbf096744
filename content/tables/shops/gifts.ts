/*
 * Turns gifts into flat rows, one for each item that a gift holds. The hand-written gifts come
 * first, then one pack of fragments per map, filled from the species list. `contents` splits them
 * by the `chapter` flag, so both sheets share a row layout and no gift lands in both.
 */
import { species } from '../../art/species.ts';
import { fragmentOf, items, fragmentBagOf } from '../ids.ts';
import { maps } from '../modes/maps.ts';
import { range, type Row, type Sheets } from '../source.ts';

/** A gift. `holds`: its contents. A weight of 10000 means that the item is certain. */
interface Gift {
  id: number;
  name: string;
  rarity: number;
  kind: 'random' | 'fixed' | 'choice';
  text: string;
  /**
   * In the hand-written random gifts the weights add up to 10000, as 7000 + 2500 + 500 in the
   * crystal bag. An item may appear more than once with different counts.
   */
  holds: [item: number, count: number, weight?: number][];
  /** Whether the gift is a random pack of fragments. The table `kivarondrop` holds the contents of these packs, `drop` those of all other gifts. */
  chapter?: boolean;
}
const starters = [101001, 101005, 101010];
export const gifts: Gift[] = [
  {
    id: items.newcomerGift,
    name: '新手礼包',
    rarity: 3,
    kind: 'fixed',
    text: '送给新训练师的礼物。',
    holds: [
      [items.gold, 20000],
      [items.candy, 300],
      [items.ball, 10],
      [items.gachaCoin, 3],
    ],
  },
  {
    id: items.ballBag,
    name: '神秘球袋',
    rarity: 2,
    kind: 'random',
    text: '里面会是什么球呢？每次随机得到一种。',
    holds: [
      [items.ball, 5, 6000],
      [items.greatBall, 3, 3000],
      [items.ultraBall, 1, 950],
      [items.masterBall, 1, 50],
    ],
  },
  { id: items.partnerPieces, name: '初伴碎片自选袋', rarity: 3, kind: 'choice', text: '选择一种初始伙伴的碎片。', holds: starters.map((id) => [fragmentOf(id), 10]) },
  { id: items.fruitBasket, name: '努力果自选篮', rarity: 3, kind: 'choice', text: '选择一种努力果。', holds: range(0, 5).map((i) => [items.effortFruit + i, 10]) },
  {
    id: items.trainingGift,
    name: '培养礼包',
    rarity: 4,
    kind: 'fixed',
    text: '培养精灵的好帮手。',
    holds: [
      [items.candy, 5000],
      [items.fusionPowder, 5],
      [items.individualStone, 20],
      [items.natureMint, 10],
    ],
  },
  {
    id: items.crystalBag,
    name: '水晶袋',
    rarity: 4,
    kind: 'random',
    text: '沉甸甸的小袋子，每次随机倒出其中一份。',
    holds: [
      [items.crystal, 20, 7000],
      [items.crystal, 50, 2500],
      [items.crystal, 200, 500],
    ],
  },
  ...range(1, maps.length).map((chapter): Gift => {
    // The range of rarities moves up with the chapter: up to 2 in chapter 1, 2 to 4 in chapter 4,
    // and 4 alone from chapter 6 on. The species share the 10000 equally, rounded down, so 30 of
    // them get 333 each.
    const found = species.filter((s) => !s.mega && s.rarity <= Math.min(4, chapter + 1) && s.rarity >= Math.min(4, chapter - 2));
    return {
      id: fragmentBagOf(chapter),
      name: `第${'一二三四五六七八九十'[chapter - 1]}章碎片袋`,
      rarity: Math.min(5, chapter + 1),
      kind: 'random',
      text: '随机获得这一章出没的精灵碎片。',
      holds: found.map((s) => [fragmentOf(s.id), 10 - s.rarity, Math.floor(10000 / found.length)]),
      chapter: true,
    };
  }),
];
/**
 * A missing weight counts as 10000, so the entries of fixed and choice gifts get `RewardCondition`
 * 2 and weighted ones get 1. `Boolean` is needed because most gifts leave `chapter` undefined,
 * which would not equal `false`.
 */
const contents = (chapter: boolean): Row[] =>
  gifts
    .filter((g) => Boolean(g.chapter) === chapter)
    .flatMap((g) =>
      g.holds.map(([ItemId, DropCount, weight = 10000]) => ({
        Order: g.id,
        Name: g.name,
        RewardCondition: weight === 10000 ? 2 : 1,
        ItemId,
        DropCount,
        Is_show: 1,
        Probability: weight,
      })),
    );

export const sheets: Sheets = { drop: contents(false), kivarondrop: contents(true) };
