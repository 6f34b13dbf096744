import type { BaseProperty, Pet } from '@proto';
import { ItemId } from '@/framework/ids.ts';
import { calculateCombatPower } from '../../formula.ts';
import { StatDisplayOrder } from '../../enums.ts';
import type { OwnedPet } from '../../higher-layers.ts';
import type { List } from '../../table.ts';
import {
  GetFeaturesTable,
  GetPetAwakeLevelTable,
  GetPetevolutionTable,
  GetPetinitTable,
  GetPetTable,
  GetPettypeTable,
} from '../../tables/index.ts';
import { getQualityColor } from './equipment.ts';
import { getRarityId, getTrueItem, isShiny, getShinyForm } from '../items.ts';

/** Species from which the player chooses the first pet. */
export const STARTER_SPECIES: readonly number[] = [ItemId.青芽蛙仔, ItemId.焰尾蜥, ItemId.泡壳龟];

export const getPetInfo = (species: number) => GetPetTable().Get(species);
/** The elemental types of a species. */
export const getPetTypeId = (species: number) => getPetInfo(getTrueItem(species))?.Pettype;
export const getTypeName = (type: number) => GetPettypeTable().Get(type)?.Type;
/** Row of a feature: a trait of a pet that takes effect by itself in battle. */
export const getFeatureInfo = (feature: number) => GetFeaturesTable().Get(feature);

export const isShinyPet = (pet: Pet): boolean => pet.Shiny === 1;
/** Returns the shiny form of a species if `shiny` is set and there is one, otherwise the species itself. */
export const getPetId = (species: number, shiny: boolean): number => (shiny && !isShiny(species) && getShinyForm(species)) || species;

/** Species whose picture shows the pet: for a shiny pet, its shiny form. */
export const getIPetGifId = (pet: Pet): number => (isShinyPet(pet) && getShinyForm(pet.ConfigId)) || pet.ConfigId;
/** Like `getIPetGifId`, but shows an owned pet that wears a mega stone in its mega form. */
export function getPetGifId({ id, info }: Pick<OwnedPet, 'id' | 'info'>): number {
  const stone = info.EquipStoneConfigId;
  const shown = (stone > 0 && GetPetevolutionTable().Get_megaevolution(stone)?.[0]?.Id) || id;
  return (isShinyPet(info) && getShinyForm(shown)) || shown;
}

/** Row of a species' base stats. */
export const getPetInitInfo = (species: number) => GetPetinitTable().Get(species);
export const getPetInitSum = (species: number) => getPetInitInfo(species)?.Sum;

/** Six base stats in the order of `StatDisplayOrder`; a shiny pet's are a tenth higher, without fractions. */
export function getPetInitBaseInfo(species: number, shiny = false): List {
  const row = getPetInitInfo(species);
  if (!row) return [];
  const stats = [row.Hp, row.Atk, row.Def, row.Matk, row.Mdef, row.Speed];
  return shiny ? stats.map((value) => Math.floor(1.1 * value)) : stats;
}

/** Lists the stats in the order of `StatDisplayOrder`. */
export const serializeBaseProperty = (stats: Partial<BaseProperty>): List => StatDisplayOrder.map((stat) => stats[stat] ?? 0);

export const getIPetFightPower = (pet: Partial<Pet>): number => calculateCombatPower(pet.Propertys?.find((stats) => !stats.Index));

/** Text colour of an awakening level; empty without a row. */
export function getAwakeColor(level: number): string {
  const row = GetPetAwakeLevelTable().Get(level);
  if (!row) console.warn('没有获取到相关品质的信息', level);
  return row ? getQualityColor(row.Color) : '';
}

const RARITY_ANIMATIONS = ['', 'common', 'rare', 'epic', 'legend', 'surpass'];
export const getRaritySpineName02 = (item: number): string => RARITY_ANIMATIONS[getRarityId(item) ?? 0] ?? '';

/** Species that this one can evolve into, the usual one first. Mega forms aren't included. */
export function getNextForms(species: number): number[] {
  const table = GetPetevolutionTable(), row = table.Get(species);
  return row ? [row.Evolution_id, ...row.Evolution_branch].filter((form) => form > 0 && !table.Get(form)?.Megaevolution) : [];
}

/** Forms that the species can take with a mega stone. */
export const getMegaForms = (species: number): readonly number[] => GetPetevolutionTable().Get(species)?.Mega_evolution ?? [];
/** The mega form that this stone gives the species. */
export const getMegaForm = (species: number, stone: number): number | undefined => getMegaForms(species).find((form) => GetPetevolutionTable().Get(form)?.Megaevolution === stone);
