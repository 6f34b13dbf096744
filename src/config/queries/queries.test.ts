/*
 * Checks the config queries against a small set of sample rows and a fake player. The tables and
 * the fakes are set up once, before the first test. The fakes read `stock`, `busy` and `selected`
 * at the moment of each call, so a test first fills these and then runs the query. `stock` and
 * `busy` are emptied before every test, but `selected` is not, so a test that depends on the
 * selected pet must set it.
 */
import { enableDecompose } from '@/config/queries/busy-pets.ts';
import { arr2Cost, getCharacterConsume, getPetResetCost, getReclaimCost } from '@/config/queries/costs.ts';
import { getEquipLvUpPerCost, getEquipLvUpTotolCost } from './pets/equipment.ts';
import { ALLCP, clientFormat, CP, fillPlaceholders, getStrLen, numFormat_Padding, timeFormat, timeFormatMin, timeFormatMinSec, unitConversion, unitDate } from '@/config/queries/formats.ts';
import { getMixValue } from './pets/growth.ts';
import { getPetMiniUrl } from '@/config/queries/icons.ts';
import { getGiftItems, getRewardsGrid, getTrueItem, isShiny } from '@/config/queries/items.ts';
import { getLvInfoByExp, getPlayerLvTotalExp } from './player-level.ts';
import { getSensorWords } from './texts.ts';
import { getVipDesc } from './vip.ts';
import { getLvSortOrderGroup, getRarityGroup, sortItems } from '@/config/queries/sorting.ts';
import { getEnableLv, getStarUpCost, getUpgradeFullLvCost, getUpgradeOneLvCost, lv2Star } from './pets/pet-costs.ts';
import { getIPetFightPower, getPetGifId, getPetId, getPetInitBaseInfo, getPetTypeId, serializeBaseProperty } from './pets/pets.ts';
import { tables, windows } from '@/framework/higher-layers.ts';
import { BaseProperty, Pet } from '@proto';
import { beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { useTables } from '../../../tools/tables/sample.ts';
import { PetPropertyType } from '../enums.ts';
import * as allTables from '../tables/index.ts';
import { playerState, type OwnedPet, type PetMode } from '../higher-layers.ts';

const stock: Record<number, number> = {};
/**
 * Guids of the pets in each mode. A missing key means that no pet is in that mode, null that its
 * pets aren't known.
 */
const busy: Partial<Record<PetMode, string[] | null>> = {};
let selected: OwnedPet;

beforeAll(() => {
  vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Look-ups inside the framework go through `tables`, so it needs the getters as well as the
  // queries that import them directly.
  Object.assign(tables, allTables);
  Object.assign(playerState, {
    itemAmount: (id: number) => stock[id] ?? 0,
    itemInfo: (id: number) => ({ id, count: stock[id] ?? 0, rarity: 0 }),
    selectedPet: () => selected,
    // Tests for the key instead of using `??`, which would turn a null set by a test into an empty
    // list.
    petsIn: (mode: PetMode) => (mode in busy ? busy[mode]! : []),
  });
  useTables({
    item: [
      { Id: 101001, Name: '芽', Classify: 1, Rarity: 4, MaxCount: 1 },
      { Id: 107001, Name: '芽·闪', Classify: 1, Rarity: 4, MaxCount: 1, True_item: 101001 },
      { Id: 101501, Name: '巨芽', Classify: 1 },
      { Id: 107501, Name: '巨芽·闪', Classify: 1, True_item: 101501 },
      { Id: 205001, Name: '糖', Classify: 2, SubClassify: 2, BagType: 3, MaxCount: 99 },
      { Id: 205002, Name: '盒', Classify: 6, BagType: 2, MaxCount: -1 },
      { Id: 205003, Name: '章盒', Classify: 6, SubClassify: 7, BagType: 1, MaxCount: -1 },
      { Id: 401001, Name: '剑', Classify: 4, Rarity: 2 },
      { Id: 401002, Name: '盾', Classify: 4, Rarity: 5 },
    ],
    drop: [205002, 205003].map((Order, i) => ({ RewardId: i + 1, Order, ItemId: 1, DropCount: 50 })),
    kivarondrop: [{ RewardId: 1, Order: 205003, ItemId: 301001, DropCount: 3 }],
    pet: [{ Id: 101001, Pettype: [4, 7] }],
    petinit: [{ Id: 101001, Hp: 41, Atk: 50, Def: 63, Matk: 70, Mdef: 85, Speed: 99 }],
    petevolution: [{ Id: 101501, Megaevolution: 303001 }],
    petStarLevel: [[0, 10], [1, 20], [2, 40], [3, 60]].map(([AwakeLevelID, MaxLevel]) => ({ AwakeLevelID: AwakeLevelID!, MaxLevel: MaxLevel! })),
    petexperience: [11, 12, 13, 14, 15].map((Id) => ({ Id, Lv_costId: [5, 1], Numb: [Id, 100] })),
    petStarUp: [{ Rarity: 1, Star: 1, CostId: [0], CostNum: [5] }, { Rarity: 1, Star: 2, CostId: [301001], CostNum: [5] }],
    lvup_consumed: [{ Id: 401001, Lv199: [1, 10], Lv200: [1, 20, 6, 2] }],
    plantationGroundUnlock: [{}, { Consume: 2, Count: 50 }],
    global: [{ Key: 'petResetCousumeRatio', Param: [100, 1] }, { Key: 'petResetMinConsume', Param: [10] }],
    petcharconsume: Array.from({ length: 12 }, (_, i) => ({ Consumecrystal: i })),
    randomPetGrowth: [{ Rarity: 3, MaxGrowth: 80, GoodScore: 60 }, { Rarity: 3, MaxGrowth: 100, GoodScore: 70 }],
    petMixGrowth: [{ Id: 3, Normal: 0, Rare: 15, RareEx: [0, 0, 3, 5], Epic: 5, EpicEx: [0, 0, 3, 10] }],
    ClientTip: [{ Key: '第_名', Text: '第{0}名 {1} {2}' }],
    vipdesc: [{ VIP1: '甲' }, {}, { VIP1: '乙' }],
    minganci: [{ Words: '坏|糟|' }, { Words: '丑' }],
    playerExp: [{ Lv: 1, Exp: 10, TotalExp: 10 }, { Lv: 2, Exp: 20, TotalExp: 30 }],
  });
});
beforeEach(() => {
  // Deletes the keys one by one because the fakes hold on to these two objects; they are constants
  // and can't be replaced.
  for (const all of [stock, busy]) for (const key of Object.keys(all)) delete all[key as never];
});

/**
 * `rarity` repeats `info.Rarity` because sorting reads the first and the rarity filters read the
 * second. The default Guid 'a' is the one that the release test puts into `busy`. `growth` is
 * returned as it is for any call of `getPropertyArr02`.
 */
function pet(fields: Parameters<typeof Pet.create>[0] = {}, growth: number[] = []): OwnedPet {
  const info = Pet.create({ Guid: 'a', ConfigId: 101001, Rarity: 3, ...fields });
  return { id: info.ConfigId, guidS: info.Guid, rarity: info.Rarity, info, getPropertyArr02: () => growth };
}

test('shiny and mega pets have the right ids, pictures, types and base stats', () => {
  expect([getTrueItem(101001), getTrueItem(107001)]).toEqual([101001, 101001]);
  expect([isShiny(101001), isShiny(107001)]).toEqual([false, true]);
  // Asking for the shiny id of a pet that is already shiny gives the same id back.
  expect([getPetId(101001, true), getPetId(107001, true), getPetId(101001, false)]).toEqual([107001, 107001, 101001]);
  // The stone 303001 leads to 101501 through `petevolution`, and the shiny item of 101501 is
  // 107501.
  expect(getPetGifId(pet({ Shiny: 1, EquipStoneConfigId: 303001 }))).toBe(107501);
  expect(getPetMiniUrl(107001)).toBe(getPetMiniUrl(101001));
  // `pet` has a row for 101001 only, so the types of 107001 have to come from its `True_item`.
  expect(getPetTypeId(107001)).toEqual([4, 7]);
  // The shiny stats are those of the `petinit` row times 1.1, rounded down: 85 gives 93.5 and so
  // 93.
  expect(getPetInitBaseInfo(101001, true)).toEqual([45, 55, 69, 77, 93, 108]);
});

test("combat power is computed from the pet's stats at its level, and is 0 without them", () => {
  const stats = { Hp: 100.5, Atk: 50, Def: 40, MAtk: 30, MDef: 20, Speed: 60 };
  // The entry with Index 4 comes first but is not counted. The other six stats add up to 300.5,
  // which is rounded down.
  expect(getIPetFightPower(Pet.create({ Propertys: [{ Index: 4, Hp: 9 }, stats] }))).toBe(300);
  expect(getIPetFightPower(Pet.create({ Propertys: [{ Index: 4, Hp: 9 }] }))).toBe(0);
  expect(serializeBaseProperty(BaseProperty.create(stats))).toEqual([100.5, 50, 40, 30, 20, 60]);
});

test('gifts list their contents, and rewards the number of bag slots they need', () => {
  expect(getGiftItems(205002)).toEqual([{ id: 1, num: 50 }]);
  // 205003 has rows in both `drop` and `kivarondrop`, and the contents must come from the second.
  expect(getGiftItems(205003)).toEqual([{ id: 301001, num: 3 }]);
  expect(getGiftItems(205001)).toEqual([]);
  // 250 pieces in stacks of 99 take 3 slots. A MaxCount of -1 puts any amount into one slot, and
  // an unknown item gives Infinity, so it fits into no bag.
  expect([getRewardsGrid(205001, 250), getRewardsGrid(205002, 250), getRewardsGrid(9, 1)]).toEqual([3, 1, Infinity]);
});

test("a pet can be levelled up as far as the player's items cover the cost", () => {
  Object.assign(stock, { 5: 23, 1: 250 });
  // Levels 11 and 12 cost 11 + 12 = 23 of item 5 and 200 of item 1. Level 13 would need 13 more of
  // item 5.
  expect(getEnableLv(10, 15)).toBe(12);
  expect(getUpgradeFullLvCost(10, 15)).toEqual([{ id: 5, num: 23 }, { id: 1, num: 200 }]);
  stock[1] = 150; // the second level's first cost is covered, its second is not
  expect(getEnableLv(10, 15)).toBe(11);
  stock[1] = 0;
  // If not even one level is affordable, the cost of the next level is returned, so there is still
  // a price to show.
  expect(getUpgradeFullLvCost(10, 15)).toEqual([{ id: 5, num: 11 }, { id: 1, num: 100 }]);
  expect(getUpgradeOneLvCost(60)).toEqual([]);
  // A level equal to MaxLevel still belongs to that row: 20 gives 1 and 21 gives 2. Level 5 gives
  // 1 although the row with AwakeLevelID 0 reaches to 10, and 61 is above the last row.
  expect([5, 20, 21, 61].map(lv2Star)).toEqual([1, 1, 2, 0]);
});

test('upgrade and reset costs are correct even if their table row is incomplete, free or missing', () => {
  // A CostId of 0 gives null, while a star without a row, as in the third case, gives an empty
  // list.
  expect(getStarUpCost(101001, 1, 1)).toBeNull();
  expect(getStarUpCost(101001, 1, 2)).toEqual([{ id: 301001, num: 5 }]);
  expect(getStarUpCost(101001, 1, 3)).toEqual([]);
  expect(getEquipLvUpPerCost(1, 401001)).toBeNull();
  // Sums the same item over the levels: 10 + 20 of item 1. Levels above 200 have no cost and add
  // nothing.
  expect(getEquipLvUpTotolCost(198, 205, 401001)).toEqual([{ id: 1, num: 30 }, { id: 6, num: 2 }]);
  expect(arr2Cost([1, 2], [10])).toBeUndefined();
  // There are 12 rows, and higher numbers get the last one.
  expect(getCharacterConsume(30)!.Id).toBe(12);
  expect(getReclaimCost(1)).toEqual({ id: 2, num: 50 });
  // Level 3 alone is raised to the minimum of 10 from `petResetMinConsume`.
  expect([[3], [30, 41]].map((levels) => getPetResetCost(levels).num)).toEqual([10, 70]);
});

// The highest MaxGrowth for rarity 3 is 100, and the raise stops there. From 50, a material with
// 95 gives 95 - 50 = 45, but one with 120 gives 100 - 50 = 50. A pet that is already at 120 gains
// nothing. A material with a lower value than the pet gives a range instead of one number.
test.each([
  { current: 90, material: 3, own: 0, text: '5~10' },
  { current: 90, material: 2, own: 100, text: '10' },
  { current: 120, material: 3, own: 0, text: '0' },
  { current: 50, material: 3, own: 95, text: '45' },
  { current: 50, material: 3, own: 120, text: '50' },
])('fusing pets is predicted to raise the stat by $text', ({ current, material, own, text }) => {
  // The growth list is ordered by stat. The 0 fills the first place, so that the value lands in
  // the place read for Atk.
  selected = pet({}, [0, current]);
  expect(getMixValue(pet({ Rarity: material }, [0, own]), PetPropertyType.Atk)).toBe(text);
});

test("a pet can't be released while it is locked or in use, or while its use is unknown", () => {
  const tip = vi.spyOn(windows, 'showTip');
  expect(enableDecompose(pet())).toBe(true);
  // Null stands for a mode whose pets aren't known yet, which must block the release just as a pet
  // in use does.
  busy.treasure = null;
  expect(enableDecompose(pet())).toBe(false);
  busy.battle = ['a'];
  expect(enableDecompose(pet(), true)).toBe(false);
  // Only the call with `true` may show a tip; the refusal before it has to stay silent.
  expect(tip).toHaveBeenCalledExactlyOnceWith('精灵在出战');
  // Clears both modes, so that the lock alone can cause the last refusal.
  busy.battle = busy.treasure = [];
  expect(enableDecompose(pet({ Lock: 1 }))).toBe(false);
});

test('pets are sorted by rarity or level with fixed tie-breaks, and items by rarity', () => {
  const pets = [
    pet({ ConfigId: 5, Rarity: 4, Star: 3, Level: 50 }),
    pet({ ConfigId: 1, Rarity: 4, Star: 3, Level: 50 }),
    pet({ ConfigId: 9, Rarity: 3, Star: 9, Level: 99 }),
  ];
  const ids = (list: OwnedPet[]) => list.map((p) => p.id);
  // For 0 the caller's own list comes back, sorted in place, which is why the next line can check
  // `pets` itself.
  expect(getRarityGroup(0, pets)).toBe(pets);
  // Pets 5 and 1 tie on rarity, star and level, so the lower id comes first. Pet 9 is last despite
  // its star and level, because rarity counts first.
  expect(ids(pets)).toEqual([1, 5, 9]);
  expect(ids(getRarityGroup(3, pets))).toEqual([9]);
  // Each call gets a copy because sorting changes the list. The level order has no key for the id,
  // so tied pets keep their incoming order, and both copies must start out the same for the
  // results to mirror each other.
  const down = ids(getLvSortOrderGroup(false, [...pets]));
  expect(ids(getLvSortOrderGroup(true, [...pets]))).toEqual(down.reverse());
  const items = [{ id: 401001, count: 1, rarity: 2 }, { id: 401002, count: 1, rarity: 5 }];
  expect(sortItems(items).map((i) => i.id)).toEqual([401002, 401001]);
});

test('amounts, combat power, times, dates and texts are formatted for players', () => {
  // Digits are cut off, not rounded: 999999 gives 999.9K. M begins at ten million, so a million is
  // still 1000K. Whole thousands have no decimal, but 100050 shows 100.0K.
  const amounts = { 99999: '99999', 100000: '100K', 100050: '100.0K', 999999: '999.9K', 1000000: '1000K', 10000000: '10M', 123456789: '123.4M', 1000000000: '1000M', 10000000000: '10000M' };
  for (const [amount, text] of Object.entries(amounts)) expect(unitConversion(Number(amount))).toBe(text);
  // Unlike `unitConversion`, `CP` shortens from 10000 on and keeps the decimal of a whole
  // thousand.
  expect([CP(9999), CP(10000), CP(12345), CP(500, 1, false), ALLCP(5)]).toEqual(['力9999', '力10.0K', '力12.3K', '500', '总5']);
  // Longer numbers are cut to their last digits: 101001 gives 001.
  expect([numFormat_Padding(7, 3), numFormat_Padding(101001, 3)]).toEqual(['007', '001']);
  // Hours run past 99 instead of turning into days, and a negative time gives an empty text.
  expect([timeFormat(-1), timeFormat(59), timeFormat(360000)]).toEqual(['', '00:00:59', '100:00:00']);
  // 3725 seconds are 1 hour, 2 minutes and 5 seconds. The first format drops the hour, the second
  // the seconds.
  expect([timeFormatMinSec(3725), timeFormatMin(3725)]).toEqual(['02:05', '01:02']);
  // Months count from 0 in `Date`, so 2 is March.
  expect(unitDate(new Date(2024, 2, 5, 12).getTime() / 1000)).toBe('2024-3-5');
  expect(getStrLen('ab^中')).toBe(6);
  // A player named "{1}" doesn't swallow the next value.
  expect(clientFormat('第_名', '{1}', 5)).not.toContain('第5名');
  // A placeholder without a value stays in the text here, while `fillPlaceholders` removes it.
  expect(clientFormat('第_名', 3, 4)).toBe('第3名 4 {2}');
  expect(fillPlaceholders('%s胜%s%s', '$&', '甲')).toBe(`${fillPlaceholders('%s', '$&')}胜甲`);
});

test('VIP benefits, banned words and player levels are read from their tables', () => {
  expect(getVipDesc(1)).toEqual(['甲', '乙']);
  // The trailing `|` yields an empty word, which must be dropped: every text contains it, so
  // `SensorMgr` would reject them all.
  expect(getSensorWords()).toEqual(['坏', '糟', '丑']);
  // TotalExp is where a level ends, so exactly 10 is already level 2. Past the last row, the last
  // level stays.
  expect([0, 10, 30].map((exp) => getLvInfoByExp(exp)!.Lv)).toEqual([1, 2, 2]);
  expect([0, 1, 9].map(getPlayerLvTotalExp)).toEqual([0, 10, 0]);
});
