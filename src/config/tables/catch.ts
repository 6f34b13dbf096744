// Written by tools/tables/generate.ts from tools/tables/schema/catch.txt.
import { defineTable, type Key, type List, type Rows, type Table, type TableGroup } from '../table.ts';

/**
 * Lowerpct, Lowestpct, Daypct and Nightpct are plain numbers, and the type gives neither their
 * scale nor their range. IsFly is a number as well, so comparing it with true does not compile.
 */
export type MapmonsterConfig = Readonly<{
  Id: number; Mapid: number; Monsterid: number; Lowerpct: number; Lowestpct: number; Daypct: number; Nightpct: number; IsFly: number;
  TrackNum: number; TrackRandomNum: number; MoveInterval: number; MaxMoveTimes: number; UpdateInterval: number;
}>;
/**
 * Id is listed as a group of its own, which is why this table declares Get_id. Tables that have an
 * Id column but no 'Id' group declare no such getter.
 */
export type MapmonsterTableGroup = TableGroup<'Mapid_monsterid' | 'Mapid' | 'Id'>;
export interface MapmonsterTable extends Table<MapmonsterConfig, MapmonsterTableGroup> {
  /**
   * The map comes first and the monster second: (10, 3) asks for Mapid 10 with Monsterid 3.
   * Get_mapid with 10 drops the second condition and covers the whole map.
   */
  Get_mapid_monsterid(mapid: Key, monsterid: Key): Rows<MapmonsterConfig>;
  Get_mapid(mapid: Key): Rows<MapmonsterConfig>;
  Get_id(id: Key): Rows<MapmonsterConfig>;
}
export const [GetMapmonsterTable, LoadMapmonsterTable] = defineTable<MapmonsterTable>('mapmonster.json', 'Id Mapid Monsterid Lowerpct Lowestpct Daypct Nightpct IsFly TrackNum TrackRandomNum MoveInterval MaxMoveTimes UpdateInterval', 'Get_mapid_monsterid Get_mapid Get_id');

export type CatchMapConfig = Readonly<{
  /**
   * Id and Mapid are separate columns, and there is a getter for neither; the declared lookups go
   * by MapType and Group. Finding a row by Mapid means filtering rows obtained some other way.
   */
  Id: number; MapName: string; Group: number; MapType: number; Mapid: number; RoomMaxPlayerNum: number; RoomMaxPetNum: number;
  PetUpdateTimeParam: number; MinPetNumParam: number; EffectiveTime: number; AllCatchRewardID: List; AllCatchRewardCount: List;
}>;
/**
 * MapType and Group are two single-column lookups, not a pair. Narrowing by both needs a filter on
 * the rows that one of the getters returns.
 */
export type CatchMapTableGroup = TableGroup<'MapType' | 'Group'>;
export interface CatchMapTable extends Table<CatchMapConfig, CatchMapTableGroup> {
  Get_mapType(mapType: Key): Rows<CatchMapConfig>;
  Get_group(group: Key): Rows<CatchMapConfig>;
}
/**
 * AllCatchRewardCount:list falls on the second line of the string, so a search for the column list
 * on one line misses it. It is the last of the twelve columns.
 */
export const [GetCatchMapTable, LoadCatchMapTable] = defineTable<CatchMapTable>('catchMap.json', `Id MapName:text Group MapType Mapid RoomMaxPlayerNum RoomMaxPetNum PetUpdateTimeParam MinPetNumParam EffectiveTime AllCatchRewardID:list
  AllCatchRewardCount:list`, 'Get_mapType Get_group');

export type CostConfig = Readonly<{
  /**
   * Define is a string and Times a number, yet both are looked up with the same Key type. The
   * compiler therefore does not object when a number is passed where the text of Define is meant.
   */
  Id: number; Define: string; Times: number; CostId: List; CostNum: List;
}>;
export type CostTableGroup = TableGroup<'Define' | 'Define_times'>;
export interface CostTable extends Table<CostConfig, CostTableGroup> {
  Get_define(define: Key): Rows<CostConfig>;
  /**
   * Narrows the rows of Get_define by Times as well. With a Define of 'x' and a Times of 3 the
   * call is ('x', 3); the reverse order also compiles but asks for a Define of 3.
   */
  Get_define_times(define: Key, times: Key): Rows<CostConfig>;
}
export const [GetCostTable, LoadCostTable] = defineTable<CostTable>('cost.json', 'Id Define:text Times CostId:list CostNum:list', 'Get_define Get_define_times');

export type NormalPetGroupConfig = Readonly<{
  /**
   * Probability, DayProbability and NightProbability are three separate columns, and the type does
   * not say how they combine. Code choosing between them has to decide that itself.
   */
  Id: number; Monsterid: number; Group: number; Probability: number; DayProbability: number; NightProbability: number;
  FindProbabilityLevel: number; CatchProbability: number; ShinyCatchProbability: number; AliveTime: number; MoveInterval: number;
}>;
export type NormalPetGroupTableGroup = TableGroup<'Monsterid' | 'Group' | 'Group_monsterid'>;
export interface NormalPetGroupTable extends Table<NormalPetGroupConfig, NormalPetGroupTableGroup> {
  Get_monsterid(monsterid: Key): Rows<NormalPetGroupConfig>;
  Get_group(group: Key): Rows<NormalPetGroupConfig>;
  /**
   * The group comes first here, whereas Get_petId_group on LegendPetGroupTable puts the pet first.
   * Copying a call from one table to the other without turning the arguments round still compiles.
   */
  Get_group_monsterid(group: Key, monsterid: Key): Rows<NormalPetGroupConfig>;
}
export const [GetNormalPetGroupTable, LoadNormalPetGroupTable] = defineTable<NormalPetGroupTable>('normalPetGroup.json', `Id Monsterid Group Probability DayProbability NightProbability FindProbabilityLevel CatchProbability ShinyCatchProbability AliveTime
  MoveInterval`, 'Get_monsterid Get_group Get_group_monsterid');

export type CatchRandomEventGroupConfig = Readonly<{
  Id: number; EventId: number; EventProbability: number; EventType: number; EventRare: number; Desc: string; EventKeepTime: number;
  /**
   * Param1 to Param4 are lists in this table but strings in CatchAuxiliarySkillConfig, so a helper
   * that reads parameters cannot serve both without telling them apart.
   */
  Param1: List; Param2: List; Param3: List; Param4: List;
}>;
export type CatchRandomEventGroupTableGroup = TableGroup<'EventId'>;
export interface CatchRandomEventGroupTable extends Table<CatchRandomEventGroupConfig, CatchRandomEventGroupTableGroup> {
  /**
   * EventId is looked up here, not Id or EventType. Rows that share an EventType can be found only
   * by filtering.
   */
  Get_eventId(eventId: Key): Rows<CatchRandomEventGroupConfig>;
}
export const [GetCatchRandomEventGroupTable, LoadCatchRandomEventGroupTable] = defineTable<CatchRandomEventGroupTable>('catchRandomEventGroup.json', 'Id EventId EventProbability EventType EventRare Desc:text EventKeepTime Param1:list Param2:list Param3:list Param4:list', 'Get_eventId');

/**
 * There is no Group column and no NightProbability, unlike NormalPetGroupConfig, so these rows
 * cannot stand in for that type even though several names agree.
 */
export type KivaronPoolConfig = Readonly<{
  Id: number; Monsterid: number; CatchScore: number; DayProbability: number; CatchProbability: number; AliveTime: number;
  MoveInterval: number;
}>;
export type KivaronPoolTableGroup = TableGroup<'Monsterid'>;
export interface KivaronPoolTable extends Table<KivaronPoolConfig, KivaronPoolTableGroup> {
  Get_monsterid(monsterid: Key): Rows<KivaronPoolConfig>;
}
export const [GetKivaronPoolTable, LoadKivaronPoolTable] = defineTable<KivaronPoolTable>('kivaronPool.json', 'Id Monsterid CatchScore DayProbability CatchProbability AliveTime MoveInterval', 'Get_monsterid');

export type LegendPetGroupConfig = Readonly<{
  Id: number; PetId: number; Group: number; FindProbability: number; UpdateProbability: number; CatchProbability: number;
  ShinyCatchProbability: number; AliveTime: number; MoveInterval: number; UpdateInterval: number;
}>;
/**
 * The compound 'PetId_group' sits beside both of its single columns, so a caller can ask by group,
 * by pet or by the pair without filtering afterwards.
 */
export type LegendPetGroupTableGroup = TableGroup<'Group' | 'PetId' | 'PetId_group'>;
export interface LegendPetGroupTable extends Table<LegendPetGroupConfig, LegendPetGroupTableGroup> {
  Get_group(group: Key): Rows<LegendPetGroupConfig>;
  Get_petId(petId: Key): Rows<LegendPetGroupConfig>;
  /**
   * The pet comes first, then the group: (25, 4) asks for PetId 25 in Group 4. Both parameters are
   * Key, so the compiler cannot notice a swap.
   */
  Get_petId_group(petId: Key, group: Key): Rows<LegendPetGroupConfig>;
}
export const [GetLegendPetGroupTable, LoadLegendPetGroupTable] = defineTable<LegendPetGroupTable>('legendPetGroup.json', 'Id PetId Group FindProbability UpdateProbability CatchProbability ShinyCatchProbability AliveTime MoveInterval UpdateInterval', 'Get_group Get_petId Get_petId_group');

export type CatchAuxiliarySkillConfig = Readonly<{
  Id: number; AuxSkillID: number; AuxSkillName: string; AuxSkillDescription: string; AuxSkillTimes: number; AuxSkillCD: number;
  /**
   * Each Param is a :text column and arrives as a string, so a numeric parameter has to be
   * converted before any arithmetic; with + it would be joined as text.
   */
  CanOverlay: number; IsFullScreen: number; Param1: string; Param2: string; Param3: string; Param4: string;
}>;
export type CatchAuxiliarySkillTableGroup = TableGroup<'AuxSkillID'>;
export interface CatchAuxiliarySkillTable extends Table<CatchAuxiliarySkillConfig, CatchAuxiliarySkillTableGroup> {
  Get_auxSkillID(auxSkillID: Key): Rows<CatchAuxiliarySkillConfig>;
}
export const [GetCatchAuxiliarySkillTable, LoadCatchAuxiliarySkillTable] = defineTable<CatchAuxiliarySkillTable>('catchAuxiliarySkill.json', `Id AuxSkillID AuxSkillName:text AuxSkillDescription:text AuxSkillTimes AuxSkillCD CanOverlay IsFullScreen Param1:text Param2:text
  Param3:text Param4:text`, 'Get_auxSkillID');

export type CatchEventFirstWinConfig = Readonly<{
  Id: number; ItemID: List; ItemCount: List;
}>;
export type CatchEventFirstWinTableGroup = TableGroup;
/**
 * Rows have no lookup column besides what Table itself provides, so a first getter would also need
 * a group name above and a third argument below.
 */
export interface CatchEventFirstWinTable extends Table<CatchEventFirstWinConfig, CatchEventFirstWinTableGroup> {}
export const [GetCatchEventFirstWinTable, LoadCatchEventFirstWinTable] = defineTable<CatchEventFirstWinTable>('catchEventFirstWin.json', 'Id ItemID:list ItemCount:list');

export type BornConfig = Readonly<{
  Id: number; SceneName: string; EffectName: string; Time: number;
}>;
export type BornTableGroup = TableGroup;
export interface BornTable extends Table<BornConfig, BornTableGroup> {}
export const [GetBornTable, LoadBornTable] = defineTable<BornTable>('born.json', 'Id SceneName:text EffectName:text Time');

/**
 * The doubled suffix is regular: the table is called CatchEventConfig, and the row type adds
 * Config to that name. CatchEventConfigTable, by contrast, is the table and not a row.
 */
export type CatchEventConfigConfig = Readonly<{
  /**
   * This property called Key does not clash with the imported type Key, because TypeScript keeps
   * property names and type names apart. In Get_key the parameter type still means the import.
   */
  Id: number; Key: string; Value: List;
}>;
export type CatchEventConfigTableGroup = TableGroup<'Key'>;
export interface CatchEventConfigTable extends Table<CatchEventConfigConfig, CatchEventConfigTableGroup> {
  Get_key(key: Key): Rows<CatchEventConfigConfig>;
}
export const [GetCatchEventConfigTable, LoadCatchEventConfigTable] = defineTable<CatchEventConfigTable>('catchEventConfig.json', 'Id Key:text Value:list', 'Get_key');

export type CatchEventTitleConfig = Readonly<{
  /**
   * Groupid is an ordinary column here, with no group declared for it, so gathering the titles of
   * one Groupid means filtering. Icon is a string, while EquipmentConfig and ItemConfig have a
   * numeric Icon.
   */
  Id: number; Groupid: number; CatchEventTitle: string; Icon: string; NextBetterTitle: number;
}>;
export type CatchEventTitleTableGroup = TableGroup;
export interface CatchEventTitleTable extends Table<CatchEventTitleConfig, CatchEventTitleTableGroup> {}
export const [GetCatchEventTitleTable, LoadCatchEventTitleTable] = defineTable<CatchEventTitleTable>('catchEventTitle.json', 'Id Groupid CatchEventTitle:text Icon:text NextBetterTitle');

export type CatchEventRankingConfig = Readonly<{
  /**
   * All three columns besides Id are lists, Ranking included, so Ranking cannot be compared with a
   * single place number directly.
   */
  Id: number; Ranking: List; RewardItemID: List; RewardItemCount: List;
}>;
export type CatchEventRankingTableGroup = TableGroup;
export interface CatchEventRankingTable extends Table<CatchEventRankingConfig, CatchEventRankingTableGroup> {}
export const [GetCatchEventRankingTable, LoadCatchEventRankingTable] = defineTable<CatchEventRankingTable>('catchEventRanking.json', 'Id Ranking:list RewardItemID:list RewardItemCount:list');

/**
 * Has every column of CatchEventRankingConfig plus two PlayerFactor lists. By structural typing a
 * settlement row is accepted wherever a ranking row is expected, but not the other way round.
 */
export type BattleSettlementConfig = Readonly<{
  Id: number; Ranking: List; RewardItemID: List; RewardItemCount: List; PlayerFactorKey: List; PlayerFactorValue: List;
}>;
export type BattleSettlementTableGroup = TableGroup;
export interface BattleSettlementTable extends Table<BattleSettlementConfig, BattleSettlementTableGroup> {}
export const [GetBattleSettlementTable, LoadBattleSettlementTable] = defineTable<BattleSettlementTable>('battleSettlement.json', 'Id Ranking:list RewardItemID:list RewardItemCount:list PlayerFactorKey:list PlayerFactorValue:list');

/**
 * Just two numbers per row: Id names the row and Itemid the item, so passing one for the other
 * compiles without complaint.
 */
export type CatchEventRewardsPoolConfig = Readonly<{
  Id: number; Itemid: number;
}>;
export type CatchEventRewardsPoolTableGroup = TableGroup;
export interface CatchEventRewardsPoolTable extends Table<CatchEventRewardsPoolConfig, CatchEventRewardsPoolTableGroup> {}
export const [GetCatchEventRewardsPoolTable, LoadCatchEventRewardsPoolTable] = defineTable<CatchEventRewardsPoolTable>('catchEventRewardsPool.json', 'Id Itemid');

/**
 * The shape is identical to CatchEventConfigConfig, so the compiler does not tell rows of the two
 * tables apart. Which table a row came from has to be clear from the getter used.
 */
export type ExcellenceComeConfigConfig = Readonly<{
  Id: number; Key: string; Value: List;
}>;
export type ExcellenceComeConfigTableGroup = TableGroup<'Key'>;
export interface ExcellenceComeConfigTable extends Table<ExcellenceComeConfigConfig, ExcellenceComeConfigTableGroup> {
  /**
   * Matches the text column Key, so the argument should be the setting's text and not the numeric
   * Id beside it.
   */
  Get_key(key: Key): Rows<ExcellenceComeConfigConfig>;
}
export const [GetExcellenceComeConfigTable, LoadExcellenceComeConfigTable] = defineTable<ExcellenceComeConfigTable>('excellenceComeConfig.json', 'Id Key:text Value:list', 'Get_key');

/**
 * PetGroup is the only lookup column. PetId and RewardId are plain data, and ShowDate is a List,
 * not a single date value.
 */
export type ExcellenceComeDateConfig = Readonly<{
  Id: number; PetGroup: number; PetId: number; PetName: string; RewardId: number; ShowDate: List;
}>;
export type ExcellenceComeDateTableGroup = TableGroup<'PetGroup'>;
export interface ExcellenceComeDateTable extends Table<ExcellenceComeDateConfig, ExcellenceComeDateTableGroup> {
  Get_petGroup(petGroup: Key): Rows<ExcellenceComeDateConfig>;
}
export const [GetExcellenceComeDateTable, LoadExcellenceComeDateTable] = defineTable<ExcellenceComeDateTable>('excellenceComeDate.json', 'Id PetGroup PetId PetName:text RewardId ShowDate:list', 'Get_petGroup');
