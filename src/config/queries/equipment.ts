import type { List } from '../table.ts';
import { GetEquipmentTable, GetEquipQualityLevelTable, GetLvup_consumedTable, GetStarup_consumedTable } from '../tables/index.ts';
import { arr2Cost, combineCost, type CostEntry } from './costs.ts';
import { getName, getRarityId } from './items.ts';

const COLORS = new Map([
  ['green', '#00CC30'],
  ['blue', '#00A8FF'],
  ['purple', '#7168C5'],
  ['orange', '#FFA901'],
]);
/** Text colour of a colour word in the quality and awakening tables. */
export const qualityColor = (word: string): string => COLORS.get(word) ?? '#FFFFFF';

export const getEquipmentInfo = (equipment: number) => GetEquipmentTable().Get(equipment);
/** Species that may wear it; empty: any. */
export const getEquipment2Pet = (equipment: number) => getEquipmentInfo(equipment)?.Equippetid;

const starRow = (rarity: number, star: number) => GetStarup_consumedTable().Get_rarity_toStar(rarity, star)?.[0];
export const getEquipmentLvMax = (star: number, rarity: number) => starRow(rarity, star)?.MaxLevel;

export function getEquipStarCost(targetStar: number, rarity: number): CostEntry[] {
  const row = starRow(rarity, targetStar);
  if (!row) {
    console.warn('装备升星无该配置');
    return [];
  }
  return [...(arr2Cost(row.RequiredMaterial, row.MaterialCount) ?? []), ...(arr2Cost(row.ExRequiredMaterial, row.ExMaterialCount) ?? [])];
}

/** Of reaching this level from the one below; null when the piece has no such level. */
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

const qualityRow = (rarity: number | undefined, quality: number) => GetEquipQualityLevelTable().Get_rarity_qualityLevel(rarity, quality)?.[0];

export function getEquipQualityColor(rarity: number, quality: number): string {
  const row = qualityRow(rarity, quality);
  if (!row) console.warn('没有获取到相关品质的信息', quality);
  return qualityColor(row?.Color ?? '');
}

/** The name in the quality's colour, followed by its "+" number. */
export function getEquipQualityName(item: number, quality: number): string {
  const name = getName(item) ?? '';
  const row = qualityRow(getRarityId(item), quality);
  if (!row) return name;
  return `[color=${qualityColor(row.Color)}]${name}${row.ShowNumber > 0 ? `+${row.ShowNumber}` : ''}[/color]`;
}
