import type { List } from '../../table.ts';
import { GetEquipmentTable, GetEquipQualityLevelTable, GetEquipQualityParamTable, GetLvup_consumedTable, GetStarup_consumedTable } from '../../tables/index.ts';
import { arr2Cost, combineCost, type CostEntry } from '../costs.ts';
import { fillPlaceholders } from '../formats.ts';
import { getName, getRarityId } from '../items.ts';

const COLOR_BY_WORD = new Map([
  ['green', '#00CC30'],
  ['blue', '#00A8FF'],
  ['purple', '#7168C5'],
  ['orange', '#FFA901'],
]);
/** Text colour of a colour word in the quality and awakening tables. */
export const getQualityColor = (word: string): string => COLOR_BY_WORD.get(word) ?? '#FFFFFF';

export const getEquipmentInfo = (equipment: number) => GetEquipmentTable().Get(equipment);
/** Species that may wear the equipment; empty when all may. */
export const getEquipment2Pet = (equipment: number) => getEquipmentInfo(equipment)?.Equippetid;

/** Highest level and quality of equipment. */
export const EQUIPMENT_LIMITS = { level: 200, quality: 19 };

/** Bonuses that a piece of equipment gives to its stats at a level, in thousandths. Level 0 counts as level 1. */
const getEquipBaseBonuses = (equipment: number, level: number): List => getEquipmentInfo(equipment)?.[`N_lv${level || 1}`] ?? [];
/** Percentage that the quality adds to the bonuses. */
export const getEquipQualityPercent = (rarity: number | undefined, quality: number): number => GetEquipQualityParamTable().Get_rarity_quality(rarity, quality)?.[0]?.AddPercent ?? 0;
/** Bonuses including the quality, rounded up to whole points. Both factors are whole numbers, so that 110 isn't rounded up to 111. */
export const getEquipBonuses = (equipment: number, level: number, quality: number): number[] =>
  getEquipBaseBonuses(equipment, level).map((value) => Math.ceil((value * (100 + getEquipQualityPercent(getRarityId(equipment), quality))) / 100_000));

/** One line of text for each stat. If `quality` is given, the values include its bonus. */
export function getEquipStatTexts(equipment: number, level: number, quality?: number): string[] {
  const values = quality === undefined ? getEquipBaseBonuses(equipment, level).map((value) => value / 1000) : getEquipBonuses(equipment, level, quality);
  return (getEquipmentInfo(equipment)?.N_des ?? []).map((text, i) => fillPlaceholders(text, values[i] ?? 0));
}
/** Text of the special effect at a quality; undefined for low qualities, which have none. */
export function getEquipEffectText(equipment: number, quality: number): string | undefined {
  const row = getEquipmentInfo(equipment), special = row?.[`S_lv${quality}`]?.[0];
  return special === undefined ? undefined : fillPlaceholders(row?.S_des[0] ?? '', `${special / 10}%`);
}

export const hasEquipStar = (star: number, rarity: number): boolean => !!getEquipStarRow(rarity, star);
const getEquipStarRow = (rarity: number, star: number) => GetStarup_consumedTable().Get_rarity_toStar(rarity, star)?.[0];
export const getEquipmentLvMax = (star: number, rarity: number) => getEquipStarRow(rarity, star)?.MaxLevel;

export function getEquipStarCost(targetStar: number, rarity: number): CostEntry[] {
  const row = getEquipStarRow(rarity, targetStar);
  if (!row) {
    console.warn('装备升星无该配置');
    return [];
  }
  return [...(arr2Cost(row.RequiredMaterial, row.MaterialCount) ?? []), ...(arr2Cost(row.ExRequiredMaterial, row.ExMaterialCount) ?? [])];
}

/** Price of raising a piece of equipment to this level from the one below; null when it has no such level. */
export function getEquipLvUpPerCost(level: number, equipment: number): CostEntry[] | null {
  // The column holds id, count, id, count …
  const flat: List | undefined = GetLvup_consumedTable().Get(equipment)?.[`Lv${level}`];
  if (!flat) return null;
  return Array.from({ length: Math.floor(flat.length / 2) }, (_, i) => ({ id: flat[2 * i]!, num: flat[2 * i + 1]! }));
}

export function getEquipLvUpTotolCost(level: number, target: number, equipment: number): CostEntry[] {
  const costs: CostEntry[] = [];
  for (let next = level + 1; next <= target; next++) costs.push(...(getEquipLvUpPerCost(next, equipment) ?? []));
  return combineCost(costs);
}

/** Row of a quality, which also holds the price of the next one. */
export const getEquipQualityRow = (rarity: number | undefined, quality: number) => GetEquipQualityLevelTable().Get_rarity_qualityLevel(rarity, quality)?.[0];

export function getEquipQualityColor(rarity: number, quality: number): string {
  const row = getEquipQualityRow(rarity, quality);
  if (!row) console.warn('没有获取到相关品质的信息', quality);
  return getQualityColor(row?.Color ?? '');
}

/** The name in the quality's colour, followed by its "+" number. */
export function getEquipQualityName(item: number, quality: number): string {
  const name = getName(item) ?? '';
  const row = getEquipQualityRow(getRarityId(item), quality);
  if (!row) return name;
  return `[color=${getQualityColor(row.Color)}]${name}${row.ShowNumber > 0 ? `+${row.ShowNumber}` : ''}[/color]`;
}
