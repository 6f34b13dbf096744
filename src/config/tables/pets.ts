// Written by tools/tables/generate.ts from tools/tables/schema/pets.txt.
import { defineTable, type Key, type List, type Rows, type Table, type TableGroup } from '../table.ts';

/**
 * Declares the pet and collection tables: each row type is tied to its lookup keys by a group type
 * and a getter interface, and defineTable receives the same columns and getter names again as
 * strings. Many tables carry a cost or reward as an id list beside a count list. Some words, such
 * as Petrarity and Awake, are a number in one row type and text in another, so a value can't be
 * carried between tables on the strength of its field name.
 */
export type KivadexConfig = Readonly<{
  Id: number; Category: number; Sub_type: number; Item_id: number;
}>;
export type KivadexTableGroup = TableGroup<'Category_sub_type' | 'Item_id'>;
export interface KivadexTable extends Table<KivadexConfig, KivadexTableGroup> {
  /**
   * The name covers two columns, Category and Sub_type, not three. The arguments go in that order,
   * and reversing them still compiles because both are of type Key.
   */
  Get_category_sub_type(category: Key, sub_type: Key): Rows<KivadexConfig>;
  Get_item_id(item_id: Key): Rows<KivadexConfig>;
}
/**
 * The file name starts with a capital K, unlike most table files. On a case-sensitive file system
 * kivadex.json would be a different file, so the case has to be kept.
 */
export const [GetKivadexTable, LoadKivadexTable] = defineTable<KivadexTable>('Kivadex.json', 'Id Category Sub_type Item_id', 'Get_category_sub_type Get_item_id');

/**
 * Contains all the fields of Kivaron_RewardConfig plus Goal. A row from this table is therefore
 * accepted wherever a Kivaron_RewardConfig is expected, but not the other way round.
 */
export type Kivadex_rewardConfig = Readonly<{
  Id: number; Category: number; Sub_type: number; Goal: number; Rewarditemid: List; Rewarditemcount: List;
}>;
export type Kivadex_rewardTableGroup = TableGroup<'Category_sub_type' | 'Category_sub_type_goal'>;
export interface Kivadex_rewardTable extends Table<Kivadex_rewardConfig, Kivadex_rewardTableGroup> {
  Get_category_sub_type(category: Key, sub_type: Key): Rows<Kivadex_rewardConfig>;
  /**
   * Narrows the search by Goal as well. The argument is the Goal stored on the row, so a player's
   * progress that lies between two goals has to be compared with the rows of Get_category_sub_type
   * instead.
   */
  Get_category_sub_type_goal(category: Key, sub_type: Key, goal: Key): Rows<Kivadex_rewardConfig>;
}
export const [GetKivadex_rewardTable, LoadKivadex_rewardTable] = defineTable<Kivadex_rewardTable>('Kivadex_reward.json', 'Id Category Sub_type Goal Rewarditemid:list Rewarditemcount:list', 'Get_category_sub_type Get_category_sub_type_goal');

export type Kivadex_typeConfig = Readonly<{
  /**
   * Check_bag and Is_activity are numbers, so they have to be compared with numbers and not with
   * true or false.
   */
  Id: number; Category: number; Sub_type: number; Sub_type_name: string; Res: string; Check_bag: number; Is_activity: number;
}>;
export type Kivadex_typeTableGroup = TableGroup<'Category' | 'Category_sub_type' | 'Is_activity'>;
export interface Kivadex_typeTable extends Table<Kivadex_typeConfig, Kivadex_typeTableGroup> {
  Get_category(category: Key): Rows<Kivadex_typeConfig>;
  Get_category_sub_type(category: Key, sub_type: Key): Rows<Kivadex_typeConfig>;
  /**
   * Searches one column whose own name contains an underscore, which is why there is a single
   * parameter.
   */
  Get_is_activity(is_activity: Key): Rows<Kivadex_typeConfig>;
}
export const [GetKivadex_typeTable, LoadKivadex_typeTable] = defineTable<Kivadex_typeTable>('Kivadex_type.json', 'Id Category Sub_type Sub_type_name:text Res:text Check_bag Is_activity', 'Get_category Get_category_sub_type Get_is_activity');

export type Kivaron_RewardConfig = Readonly<{
  Id: number; Category: number; Sub_type: number; Rewarditemid: List; Rewarditemcount: List;
}>;
export type Kivaron_RewardTableGroup = TableGroup<'Category_sub_type'>;
export interface Kivaron_RewardTable extends Table<Kivaron_RewardConfig, Kivaron_RewardTableGroup> {
  Get_category_sub_type(category: Key, sub_type: Key): Rows<Kivaron_RewardConfig>;
}
/**
 * Here the first letter is small and the R is a capital, the reverse of Kivadex_reward.json. The
 * file name does not follow the spelling of the type, so it can't be derived from it.
 */
export const [GetKivaron_RewardTable, LoadKivaron_RewardTable] = defineTable<Kivaron_RewardTable>('kivaron_Reward.json', 'Id Category Sub_type Rewarditemid:list Rewarditemcount:list', 'Get_category_sub_type');

/**
 * Each direction is a List, and BackPivot and FrontPivot exist only for those two directions. Code
 * that loops over the four directions can't expect a pivot field for Left or Right.
 */
export type PetdirectionConfig = Readonly<{
  Id: number; Petid: number; Front: List; Back: List; Left: List; Right: List; Special1: List; BackPivot: List; FrontPivot: List;
}>;
export type PetdirectionTableGroup = TableGroup<'Petid'>;
export interface PetdirectionTable extends Table<PetdirectionConfig, PetdirectionTableGroup> {
  Get_petid(petid: Key): Rows<PetdirectionConfig>;
}
export const [GetPetdirectionTable, LoadPetdirectionTable] = defineTable<PetdirectionTable>('petdirection.json', 'Id Petid Front:list Back:list Left:list Right:list Special1:list BackPivot:list FrontPivot:list', 'Get_petid');

export type PetresetConfig = Readonly<{
  Id: number; Resetpercent: number; Crystalcost: number;
}>;
/**
 * No key is declared, so choosing a row by Resetpercent or Crystalcost means going through the
 * rows.
 */
export type PetresetTableGroup = TableGroup;
export interface PetresetTable extends Table<PetresetConfig, PetresetTableGroup> {}
export const [GetPetresetTable, LoadPetresetTable] = defineTable<PetresetTable>('petreset.json', 'Id Resetpercent Crystalcost');

/**
 * DefaultPercent and PlusPercent are two fields with no combining rule in this type. ItemID with
 * ItemCount is a single item, whereas the ExItemID and ExItemCount fields are lists.
 */
export type PetMixRateConfig = Readonly<{
  Id: number; Rarity: number; MixMinTimes: number; MixMaxTimes: number; DefaultPercent: number; ItemID: number; ItemCount: number;
  PlusPercent: number; ExItemID: List; ExItemCount: List;
}>;
export type PetMixRateTableGroup = TableGroup<'Rarity'>;
export interface PetMixRateTable extends Table<PetMixRateConfig, PetMixRateTableGroup> {
  /**
   * Rarity alone does not settle which row applies when several share it. The number of times
   * still has to be compared with MixMinTimes and MixMaxTimes: 7 fits a row running from 5 to 10.
   */
  Get_rarity(rarity: Key): Rows<PetMixRateConfig>;
}
export const [GetPetMixRateTable, LoadPetMixRateTable] = defineTable<PetMixRateTable>('petMixRate.json', 'Id Rarity MixMinTimes MixMaxTimes DefaultPercent ItemID ItemCount PlusPercent ExItemID:list ExItemCount:list', 'Get_rarity');

/**
 * Six grades from Normal to SuperPlus each have a number and a List with the ending Ex. A further
 * grade would need both fields here and both names in the column list.
 */
export type PetMixGrowthConfig = Readonly<{
  Id: number; Normal: number; NormalEx: List; Rare: number; RareEx: List; Epic: number; EpicEx: List; Legend: number; LegendEx: List;
  Super: number; SuperEx: List; SuperPlus: number; SuperPlusEx: List;
}>;
export type PetMixGrowthTableGroup = TableGroup<'Id'>;
export interface PetMixGrowthTable extends Table<PetMixGrowthConfig, PetMixGrowthTableGroup> {
  Get_id(id: Key): Rows<PetMixGrowthConfig>;
}
export const [GetPetMixGrowthTable, LoadPetMixGrowthTable] = defineTable<PetMixGrowthTable>('petMixGrowth.json', 'Id Normal NormalEx:list Rare RareEx:list Epic EpicEx:list Legend LegendEx:list Super SuperEx:list SuperPlus SuperPlusEx:list', 'Get_id');

/**
 * MinGrowth and MaxGrowth bound a span on each row, and Probability is stored beside them. The
 * getter selects by Rarity only, so choosing among the rows it gives is the caller's task.
 */
export type RandomPetGrowthConfig = Readonly<{
  Id: number; Rarity: number; MinGrowth: number; MaxGrowth: number; Probability: number; GoodScore: number;
}>;
export type RandomPetGrowthTableGroup = TableGroup<'Rarity'>;
export interface RandomPetGrowthTable extends Table<RandomPetGrowthConfig, RandomPetGrowthTableGroup> {
  Get_rarity(rarity: Key): Rows<RandomPetGrowthConfig>;
}
export const [GetRandomPetGrowthTable, LoadRandomPetGrowthTable] = defineTable<RandomPetGrowthTable>('randomPetGrowth.json', 'Id Rarity MinGrowth MaxGrowth Probability GoodScore', 'Get_rarity');

/**
 * Sum is a stored column and is not worked out from the six stats here. If a stat changes in the
 * data, Sum keeps its old value until it is changed too.
 */
export type PetinitConfig = Readonly<{
  Id: number; Hp: number; Atk: number; Def: number; Matk: number; Mdef: number; Speed: number; Sum: number;
}>;
export type PetinitTableGroup = TableGroup;
export interface PetinitTable extends Table<PetinitConfig, PetinitTableGroup> {}
export const [GetPetinitTable, LoadPetinitTable] = defineTable<PetinitTable>('petinit.json', 'Id Hp Atk Def Matk Mdef Speed Sum');

export type PetexperienceConfig = Readonly<{
  Id: number; Lv_costId: List; Numb: List;
}>;
export type PetexperienceTableGroup = TableGroup;
export interface PetexperienceTable extends Table<PetexperienceConfig, PetexperienceTableGroup> {}
export const [GetPetexperienceTable, LoadPetexperienceTable] = defineTable<PetexperienceTable>('petexperience.json', 'Id Lv_costId:list Numb:list');

export type PetConfig = Readonly<{
  /**
   * Model is a number while Model_back and Model_small are text, so the three can't be handled
   * alike. Icon is text here but a number in PettypeConfig.
   */
  Id: number; Desc: string; Desctype: string; Icon: string; Model: number; Model_back: string; Model_small: string; Petsex: number;
  /**
   * Pettype is a List, so a test for one type has to look inside it. Petrarity is a number, while
   * the column of the same name in PetrarityConfig is text, so comparing the two directly does not
   * compile.
   */
  Pettype: List; Petrarity: number; Petstar: number; Starspecialgroup: number; Features: List; Init: number; Pieceid: number;
  Height: number; Weight: number; Shininystar: number; Shiny_icon: string; Shiny_model: string; Shinypercent: number; ShinyRGB: List;
}>;
export type PetTableGroup = TableGroup<'Pieceid'>;
export interface PetTable extends Table<PetConfig, PetTableGroup> {
  /**
   * Searches by Pieceid, not by the pet's own Id. The types do not rule out several pets with the
   * same Pieceid.
   */
  Get_pieceid(pieceid: Key): Rows<PetConfig>;
}
export const [GetPetTable, LoadPetTable] = defineTable<PetTable>('pet.json', `Id Desc:text Desctype:text Icon:text Model Model_back:text Model_small:text Petsex Pettype:list Petrarity Petstar Starspecialgroup
  Features:list Init Pieceid Height Weight Shininystar Shiny_icon:text Shiny_model:text Shinypercent ShinyRGB:list`, 'Get_pieceid');

export type PetseerlimitConfig = Readonly<{
  Id: number; Property: number; Lv_num: number; Singlelimit: number; Consumeid: List; Consumenum: List; Sumlimit: number;
}>;
/**
 * Property_lv_num joins Property and Lv_num, so its getter has two parameters. Singlelimit is a
 * key of its own, whereas Sumlimit can't be looked up.
 */
export type PetseerlimitTableGroup = TableGroup<'Property_lv_num' | 'Singlelimit'>;
export interface PetseerlimitTable extends Table<PetseerlimitConfig, PetseerlimitTableGroup> {
  Get_property_lv_num(property: Key, lv_num: Key): Rows<PetseerlimitConfig>;
  Get_singlelimit(singlelimit: Key): Rows<PetseerlimitConfig>;
}
export const [GetPetseerlimitTable, LoadPetseerlimitTable] = defineTable<PetseerlimitTable>('petseerlimit.json', 'Id Property Lv_num Singlelimit Consumeid:list Consumenum:list Sumlimit', 'Get_property_lv_num Get_singlelimit');

/**
 * Has every field of PetcharconsumeConfig plus Lockcount, so these rows can be passed to code
 * written for that type. Consumecrystal is a cost apart from the Consumeid and Consumenum lists
 * and has to be read as well.
 */
export type PetbaptizeConfig = Readonly<{
  Id: number; Lockcount: number; Consumeid: List; Consumenum: List; Consumecrystal: number;
}>;
export type PetbaptizeTableGroup = TableGroup<'Lockcount'>;
export interface PetbaptizeTable extends Table<PetbaptizeConfig, PetbaptizeTableGroup> {
  Get_lockcount(lockcount: Key): Rows<PetbaptizeConfig>;
}
export const [GetPetbaptizeTable, LoadPetbaptizeTable] = defineTable<PetbaptizeTable>('petbaptize.json', 'Id Lockcount Consumeid:list Consumenum:list Consumecrystal', 'Get_lockcount');

/**
 * Covers Atk, Def, Matk, Mdef and Speed but has no Hp, unlike PetinitConfig. A loop over the stat
 * names of that type would find Hp missing here.
 */
export type PetcharacterConfig = Readonly<{
  Id: number; Name: string; Atk: number; Def: number; Matk: number; Mdef: number; Speed: number; Probability: number; Range: number;
}>;
export type PetcharacterTableGroup = TableGroup;
export interface PetcharacterTable extends Table<PetcharacterConfig, PetcharacterTableGroup> {}
export const [GetPetcharacterTable, LoadPetcharacterTable] = defineTable<PetcharacterTable>('petcharacter.json', 'Id Name:text Atk Def Matk Mdef Speed Probability Range');

export type PetcharconsumeConfig = Readonly<{
  Id: number; Consumeid: List; Consumenum: List; Consumecrystal: number;
}>;
export type PetcharconsumeTableGroup = TableGroup;
export interface PetcharconsumeTable extends Table<PetcharconsumeConfig, PetcharconsumeTableGroup> {}
export const [GetPetcharconsumeTable, LoadPetcharconsumeTable] = defineTable<PetcharconsumeTable>('petcharconsume.json', 'Id Consumeid:list Consumenum:list Consumecrystal');

/**
 * There is no Id column; AwakeLevelID comes first in its place. The getter searches MaxStars, so a
 * lookup by awake level has to compare AwakeLevelID on the rows.
 */
export type PetStarLevelConfig = Readonly<{
  AwakeLevelID: number; MaxStars: number; MaxLevel: number;
}>;
export type PetStarLevelTableGroup = TableGroup<'MaxStars'>;
export interface PetStarLevelTable extends Table<PetStarLevelConfig, PetStarLevelTableGroup> {
  Get_maxStars(maxStars: Key): Rows<PetStarLevelConfig>;
}
export const [GetPetStarLevelTable, LoadPetStarLevelTable] = defineTable<PetStarLevelTable>('petStarLevel.json', 'AwakeLevelID MaxStars MaxLevel', 'Get_maxStars');

export type PetAwakeDefaultConfig = Readonly<{
  Id: number; InitAwake: number; AwakeLimited: number;
}>;
export type PetAwakeDefaultTableGroup = TableGroup;
export interface PetAwakeDefaultTable extends Table<PetAwakeDefaultConfig, PetAwakeDefaultTableGroup> {}
export const [GetPetAwakeDefaultTable, LoadPetAwakeDefaultTable] = defineTable<PetAwakeDefaultTable>('petAwakeDefault.json', 'Id InitAwake AwakeLimited');

/**
 * Awake_level is the number used in the key, while Awake is text. In PetAwakeParamConfig the field
 * called Awake is a number, so it is not the counterpart of this one by type.
 */
export type PetAwakeLevelConfig = Readonly<{
  Id: number; RareType: number; Awake_level: number; Awake: string; Color: string; ShowNumber: number; StarLimited: number;
  ConsumeRareRequest: List; ConsumeStarRequest: List; ConsumeCount: List; ExConsumeid: List; ExConsumenum: List;
}>;
export type PetAwakeLevelTableGroup = TableGroup<'RareType_awake_level' | 'RareType'>;
export interface PetAwakeLevelTable extends Table<PetAwakeLevelConfig, PetAwakeLevelTableGroup> {
  /**
   * The key joins RareType and Awake_level, in that order. Get_rareType drops the level and suits
   * code that needs the other levels of the same RareType too.
   */
  Get_rareType_awake_level(rareType: Key, awake_level: Key): Rows<PetAwakeLevelConfig>;
  Get_rareType(rareType: Key): Rows<PetAwakeLevelConfig>;
}
export const [GetPetAwakeLevelTable, LoadPetAwakeLevelTable] = defineTable<PetAwakeLevelTable>('petAwakeLevel.json', `Id RareType Awake_level Awake:text Color:text ShowNumber StarLimited ConsumeRareRequest:list ConsumeStarRequest:list ConsumeCount:list
  ExConsumeid:list ExConsumenum:list`, 'Get_rareType_awake_level Get_rareType');

export type PetAwakeParamConfig = Readonly<{
  Id: number; Rarity: number; Awake: number; FixAddValue: number; AddValue: number; SkillMosaicNum: number;
}>;
export type PetAwakeParamTableGroup = TableGroup<'Rarity_awake'>;
export interface PetAwakeParamTable extends Table<PetAwakeParamConfig, PetAwakeParamTableGroup> {
  /**
   * Both columns are required here, since no getter for Rarity alone is declared. The second
   * argument is the numeric Awake column of this table.
   */
  Get_rarity_awake(rarity: Key, awake: Key): Rows<PetAwakeParamConfig>;
}
export const [GetPetAwakeParamTable, LoadPetAwakeParamTable] = defineTable<PetAwakeParamTable>('petAwakeParam.json', 'Id Rarity Awake FixAddValue AddValue SkillMosaicNum', 'Get_rarity_awake');

export type PetStarUpConfig = Readonly<{
  Id: number; Rarity: number; Star: number; CostId: List; CostNum: List;
}>;
export type PetStarUpTableGroup = TableGroup<'Rarity_star'>;
export interface PetStarUpTable extends Table<PetStarUpConfig, PetStarUpTableGroup> {
  /**
   * Star is the second argument: rarity 3 at star 5 is (3, 5). The result carries CostId and
   * CostNum as two lists whose lengths the type does not tie together.
   */
  Get_rarity_star(rarity: Key, star: Key): Rows<PetStarUpConfig>;
}
export const [GetPetStarUpTable, LoadPetStarUpTable] = defineTable<PetStarUpTable>('petStarUp.json', 'Id Rarity Star CostId:list CostNum:list', 'Get_rarity_star');

/**
 * Petrarity is text in this table, so it can't be compared directly with the numeric Petrarity of
 * PetConfig. No getter is declared either, which leaves matching to the code that reads the rows.
 */
export type PetSkillMosaicConfig = Readonly<{
  Id: number; Petrarity: string; FirstSkillMosaicNum: number; LastSkillMosaicNum: number;
}>;
export type PetSkillMosaicTableGroup = TableGroup;
export interface PetSkillMosaicTable extends Table<PetSkillMosaicConfig, PetSkillMosaicTableGroup> {}
export const [GetPetSkillMosaicTable, LoadPetSkillMosaicTable] = defineTable<PetSkillMosaicTable>('petSkillMosaic.json', 'Id Petrarity:text FirstSkillMosaicNum LastSkillMosaicNum');

export type PetevolutionConfig = Readonly<{
  /**
   * Mega_evolution is a List, and Megaevolution on the next line is a number. They differ by one
   * underscore, so a slip picks another existing field, which the compiler reports only where the
   * types clash.
   */
  Id: number; Yet_id: number; Evolution_id: number; Evolution_branch: List; Mega_evolution: List; Consumeid: List; Consumenum: List;
  Megaevolution: number; Starneed: number; Levelneed: number;
}>;
export type PetevolutionTableGroup = TableGroup<'Megaevolution'>;
export interface PetevolutionTable extends Table<PetevolutionConfig, PetevolutionTableGroup> {
  /**
   * Searches the numeric Megaevolution column, not the Mega_evolution list. To go from a pet to
   * its next form, Evolution_id has to be read from the row, as it is no lookup key.
   */
  Get_megaevolution(megaevolution: Key): Rows<PetevolutionConfig>;
}
export const [GetPetevolutionTable, LoadPetevolutionTable] = defineTable<PetevolutionTable>('petevolution.json', 'Id Yet_id Evolution_id Evolution_branch:list Mega_evolution:list Consumeid:list Consumenum:list Megaevolution Starneed Levelneed', 'Get_megaevolution');

/**
 * Type is text here, while the Pettype field on a pet is a List. Strong is a List as well, so
 * testing it against a single type means searching its contents.
 */
export type PettypeConfig = Readonly<{
  Id: number; Type: string; Icon: number; Strong: List;
}>;
export type PettypeTableGroup = TableGroup;
export interface PettypeTable extends Table<PettypeConfig, PettypeTableGroup> {}
export const [GetPettypeTable, LoadPettypeTable] = defineTable<PettypeTable>('pettype.json', 'Id Type:text Icon Strong:list');

/**
 * SkillMosaicCost is a number of its own beside the Consumeid and Consumenum lists, so a cost
 * taken from the lists alone leaves it out.
 */
export type FeaturesConfig = Readonly<{
  Id: number; Name: string; Consumeid: List; Consumenum: List; Describe: string; SkillMosaicCost: number;
}>;
export type FeaturesTableGroup = TableGroup;
export interface FeaturesTable extends Table<FeaturesConfig, FeaturesTableGroup> {}
export const [GetFeaturesTable, LoadFeaturesTable] = defineTable<FeaturesTable>('features.json', 'Id Name:text Consumeid:list Consumenum:list Describe:text SkillMosaicCost');

/**
 * The text Petrarity labels the row and Id is its number. No getter is declared for either, so
 * both kinds of lookup need a pass over the rows.
 */
export type PetrarityConfig = Readonly<{
  Id: number; Petrarity: string; Itemid: number; Throwbackratio: number; Branchpiece: number;
}>;
export type PetrarityTableGroup = TableGroup;
export interface PetrarityTable extends Table<PetrarityConfig, PetrarityTableGroup> {}
export const [GetPetrarityTable, LoadPetrarityTable] = defineTable<PetrarityTable>('petrarity.json', 'Id Petrarity:text Itemid Throwbackratio Branchpiece');

/**
 * Limited is the lookup key and is apart from Id. ItemID and ItemCount are single numbers here, so
 * code that walks cost lists does not apply.
 */
export type PetBagExtendConfig = Readonly<{
  Id: number; Limited: number; ItemID: number; ItemCount: number;
}>;
export type PetBagExtendTableGroup = TableGroup<'Limited'>;
export interface PetBagExtendTable extends Table<PetBagExtendConfig, PetBagExtendTableGroup> {
  Get_limited(limited: Key): Rows<PetBagExtendConfig>;
}
export const [GetPetBagExtendTable, LoadPetBagExtendTable] = defineTable<PetBagExtendTable>('petBagExtend.json', 'Id Limited ItemID ItemCount', 'Get_limited');
