// Written by tools/tables/generate.ts from tools/tables/schema/items.txt.
import { defineTable, type Key, type List, type Rows, type Table, type TableGroup, type Texts } from '../table.ts';

/**
 * Consumeid is the lookup column, so the getter starts from what is consumed and leads to the rows
 * that use it, not from a row's own Id.
 */
export type MergeConfig = Readonly<{
  Id: number; Consumeid: number; Consumenum: number;
}>;
export type MergeTableGroup = TableGroup<'Consumeid'>;
export interface MergeTable extends Table<MergeConfig, MergeTableGroup> {
  Get_consumeid(consumeid: Key): Rows<MergeConfig>;
}
export const [GetMergeTable, LoadMergeTable] = defineTable<MergeTable>('merge.json', 'Id Consumeid Consumenum', 'Get_consumeid');

export type ExchangeConfig = Readonly<{
  Id: number; ItemID: number; ItemName: string; ExchangeNum: number; CurrencyID: number; CurrencyPrice: number; MinExchange: number;
  DailyMax: number; StepSize: number; OtherSize: number;
}>;
/**
 * Id and ItemID are looked up separately. Get_itemID may match more than one row as far as the
 * types show, since ItemID is not the row's identifier.
 */
export type ExchangeTableGroup = TableGroup<'Id' | 'ItemID'>;
export interface ExchangeTable extends Table<ExchangeConfig, ExchangeTableGroup> {
  Get_id(id: Key): Rows<ExchangeConfig>;
  Get_itemID(itemID: Key): Rows<ExchangeConfig>;
}
export const [GetExchangeTable, LoadExchangeTable] = defineTable<ExchangeTable>('exchange.json', 'Id ItemID ItemName:text ExchangeNum CurrencyID CurrencyPrice MinExchange DailyMax StepSize OtherSize', 'Get_id Get_itemID');

export type Starup_consumedConfig = Readonly<{
  /**
   * There are two pairs of lists, RequiredMaterial with MaterialCount and ExRequiredMaterial with
   * ExMaterialCount. Keep each index within its own pair, as the type does not link their lengths.
   */
  Id: number; Rarity: number; ToStar: number; RequiredMaterial: List; MaterialCount: List; ExRequiredMaterial: List; ExMaterialCount: List;
  LowStarEquipmentCount: number; MaxLevel: number;
}>;
/**
 * Only the compound lookup exists, so both Rarity and ToStar are needed: Get_rarity_toStar(3, 2)
 * asks for Rarity 3 and ToStar 2. The rows of one rarity alone have to be filtered.
 */
export type Starup_consumedTableGroup = TableGroup<'Rarity_toStar'>;
export interface Starup_consumedTable extends Table<Starup_consumedConfig, Starup_consumedTableGroup> {
  Get_rarity_toStar(rarity: Key, toStar: Key): Rows<Starup_consumedConfig>;
}
export const [GetStarup_consumedTable, LoadStarup_consumedTable] = defineTable<Starup_consumedTable>('starup_consumed.json', 'Id Rarity ToStar RequiredMaterial:list MaterialCount:list ExRequiredMaterial:list ExMaterialCount:list LowStarEquipmentCount MaxLevel', 'Get_rarity_toStar');

export type EquipQualityLevelConfig = Readonly<{
  /**
   * Quality is a string in this table but a number in EquipQualityParamConfig. The numeric column
   * here is QualityLevel, so passing this Quality to Get_rarity_quality would mix text with a
   * numeric column.
   */
  Id: number; QualityLevel: number; Quality: string; Color: string; Rarity: number; ShowNumber: number; StarRequest: number; SelfCost: List;
  OtherCostNum: List; OtherCostStar: List; OtherCostRarity: List; ExConsumeid: List; ExConsumenum: List;
}>;
export type EquipQualityLevelTableGroup = TableGroup<'Rarity_qualityLevel' | 'Rarity'>;
export interface EquipQualityLevelTable extends Table<EquipQualityLevelConfig, EquipQualityLevelTableGroup> {
  Get_rarity_qualityLevel(rarity: Key, qualityLevel: Key): Rows<EquipQualityLevelConfig>;
  Get_rarity(rarity: Key): Rows<EquipQualityLevelConfig>;
}
export const [GetEquipQualityLevelTable, LoadEquipQualityLevelTable] = defineTable<EquipQualityLevelTable>('equipQualityLevel.json', `Id QualityLevel Quality:text Color:text Rarity ShowNumber StarRequest SelfCost:list OtherCostNum:list OtherCostStar:list
  OtherCostRarity:list ExConsumeid:list ExConsumenum:list`, 'Get_rarity_qualityLevel Get_rarity');

export type EquipQualityParamConfig = Readonly<{
  Id: number; Rarity: number; Quality: number; AddPercent: number;
}>;
export type EquipQualityParamTableGroup = TableGroup<'Rarity_quality'>;
export interface EquipQualityParamTable extends Table<EquipQualityParamConfig, EquipQualityParamTableGroup> {
  /**
   * The second argument matches the numeric Quality of this table; rarity goes first, as in
   * Get_rarity_qualityLevel.
   */
  Get_rarity_quality(rarity: Key, quality: Key): Rows<EquipQualityParamConfig>;
}
export const [GetEquipQualityParamTable, LoadEquipQualityParamTable] = defineTable<EquipQualityParamTable>('equipQualityParam.json', 'Id Rarity Quality AddPercent', 'Get_rarity_quality');

export type EquipmentConfig = Readonly<{
  Id: number; Name: string; Des: string; Icon: number; Equippetid: List; Lvuptips: string; Star_number: number; Fenjiejuan: number;
  /**
   * Capitals vary between the prefixes: I_ID but S_id and N_id. The I_ columns have one value
   * list, while S_ and N_ have a list per level in the numbered columns.
   */
  IsShinyEquip: number; I_des: Texts; I_ID: Texts; I_value: List; S_des: Texts; S_id: Texts; PropertyType: List;
  /**
   * The index signatures accept any number, but the column string names only S_lv1..19 and
   * N_lv1..200. Reading S_lv20 therefore compiles even though no such column is defined, so
   * callers must keep the level within the range themselves.
   */
  [column: `S_lv${number}`]: List; N_des: Texts; N_id: Texts; [column: `N_lv${number}`]: List;
}>;
export type EquipmentTableGroup = TableGroup;
export interface EquipmentTable extends Table<EquipmentConfig, EquipmentTableGroup> {}
/**
 * S_lv1..19:list is a shorthand for numbered columns sharing one prefix and one kind. Raising a
 * top level means changing the range here; the template key in the type already covers the new
 * name.
 */
export const [GetEquipmentTable, LoadEquipmentTable] = defineTable<EquipmentTable>('equipment.json', `Id Name:text Des:text Icon Equippetid:list Lvuptips:text Star_number Fenjiejuan IsShinyEquip I_des:texts I_ID:texts I_value:list
  S_des:texts S_id:texts PropertyType:list S_lv1..19:list N_des:texts N_id:texts N_lv1..200:list`);

export type ItemConfig = Readonly<{
  Id: number; Name: string; Type: number; SubType: number; BagType: number; Classify: number; SubClassify: number; Icon: number;
  Debris: number; Label: number; Rarity: number; UseLevel: number; Discardable: number; MaxCount: number; Desc: string; Para1: number;
  Para2: number; Para3: number; Shiny: number; True_item: number; Ability: number;
}>;
/**
 * True_item is a single column with an underscore, while 'Type_SubType_para1' joins three.
 * Capitals are uneven too: Type and SubType keep theirs in the getters, but Classify and Para1 are
 * lowered.
 */
export type ItemTableGroup = TableGroup<'Type' | 'Type_SubType' | 'True_item' | 'Type_SubType_para1' | 'Classify_SubType' | 'SubClassify' | 'Classify_subClassify'>;
export interface ItemTable extends Table<ItemConfig, ItemTableGroup> {
  Get_Type(type: Key): Rows<ItemConfig>;
  /**
   * SubType has no lookup alone and is always paired: here with Type, and in Get_classify_SubType
   * with Classify. The same (2, 5) thus means Type 2 here and Classify 2 there.
   */
  Get_Type_SubType(type: Key, subType: Key): Rows<ItemConfig>;
  Get_true_item(true_item: Key): Rows<ItemConfig>;
  /**
   * Narrows Get_Type_SubType by Para1 as well. Para2 and Para3 are not part of any group, so
   * conditions on them need a filter.
   */
  Get_Type_SubType_para1(type: Key, subType: Key, para1: Key): Rows<ItemConfig>;
  Get_classify_SubType(classify: Key, subType: Key): Rows<ItemConfig>;
  Get_subClassify(subClassify: Key): Rows<ItemConfig>;
  Get_classify_subClassify(classify: Key, subClassify: Key): Rows<ItemConfig>;
}
export const [GetItemTable, LoadItemTable] = defineTable<ItemTable>('item.json', `Id Name:text Type SubType BagType Classify SubClassify Icon Debris Label Rarity UseLevel Discardable MaxCount Desc:text Para1 Para2 Para3
  Shiny True_item Ability`, 'Get_Type Get_Type_SubType Get_true_item Get_Type_SubType_para1 Get_classify_SubType Get_subClassify Get_classify_subClassify');

export type Lvup_consumedConfig = Readonly<{
  /**
   * The template key stands for the numbered columns, each a List. The column string begins them
   * at Lv2, so Lv1 type-checks but is not a defined column; loops over levels should start at 2
   * and not pass 200.
   */
  Id: number; Name: string; [column: `Lv${number}`]: List;
}>;
export type Lvup_consumedTableGroup = TableGroup;
export interface Lvup_consumedTable extends Table<Lvup_consumedConfig, Lvup_consumedTableGroup> {}
export const [GetLvup_consumedTable, LoadLvup_consumedTable] = defineTable<Lvup_consumedTable>('lvup_consumed.json', 'Id Name:text Lv2..200:list');
