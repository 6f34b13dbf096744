// Written by tools/tables/generate.ts from tools/tables/schema/gym.txt.
import { defineTable, type Key, type List, type Rows, type Table, type TableGroup } from '../table.ts';

export type GymConfigConfig = Readonly<{
  /**
   * Value is one number here, while the Key and Value tables for catch events and Excellence Come
   * hold a List. Code that reads settings generically must handle both forms, and the column
   * string correspondingly says Value with no marker.
   */
  Id: number; Key: string; Value: number;
}>;
export type GymConfigTableGroup = TableGroup<'Key'>;
export interface GymConfigTable extends Table<GymConfigConfig, GymConfigTableGroup> {
  Get_key(key: Key): Rows<GymConfigConfig>;
}
export const [GetGymConfigTable, LoadGymConfigTable] = defineTable<GymConfigTable>('gymConfig.json', 'Id Key:text Value', 'Get_key');

export type GymMapsConfig = Readonly<{
  Id: number; MapName: string; FirstMerge: string; SecondMerge: string; ThirdMerge: string; TaskSort: List;
}>;
/**
 * Four separate single-column groups. The three Merge columns are each searched on their own, so
 * finding a text that may stand in any of them takes three calls: Get_firstMerge, Get_secondMerge
 * and Get_thirdMerge.
 */
export type GymMapsTableGroup = TableGroup<'Id' | 'FirstMerge' | 'SecondMerge' | 'ThirdMerge'>;
export interface GymMapsTable extends Table<GymMapsConfig, GymMapsTableGroup> {
  Get_id(id: Key): Rows<GymMapsConfig>;
  Get_firstMerge(firstMerge: Key): Rows<GymMapsConfig>;
  Get_secondMerge(secondMerge: Key): Rows<GymMapsConfig>;
  Get_thirdMerge(thirdMerge: Key): Rows<GymMapsConfig>;
}
export const [GetGymMapsTable, LoadGymMapsTable] = defineTable<GymMapsTable>('gymMaps.json', 'Id MapName:text FirstMerge:text SecondMerge:text ThirdMerge:text TaskSort:list', 'Get_id Get_firstMerge Get_secondMerge Get_thirdMerge');

export type GymOccupyRewardConfig = Readonly<{
  /**
   * Max is a List like ItemID, OccupyPetCount and ItemCount, but SettleTime and Interval are
   * single numbers for the row. The type neither ties the lists' lengths together nor gives a unit
   * for the times.
   */
  Id: number; ItemID: List; OccupyPetCount: List; ItemCount: List; SettleTime: number; Max: List; Interval: number;
}>;
export type GymOccupyRewardTableGroup = TableGroup<'Id'>;
export interface GymOccupyRewardTable extends Table<GymOccupyRewardConfig, GymOccupyRewardTableGroup> {
  Get_id(id: Key): Rows<GymOccupyRewardConfig>;
}
export const [GetGymOccupyRewardTable, LoadGymOccupyRewardTable] = defineTable<GymOccupyRewardTable>('gymOccupyReward.json', 'Id ItemID:list OccupyPetCount:list ItemCount:list SettleTime Max:list Interval', 'Get_id');

export type GymUpdateConfig = Readonly<{
  /**
   * Prestige and TotalPrestige are both stored, so neither has to be derived from the other; a
   * data change to one does not update its neighbour.
   */
  Id: number; Prestige: number; TotalPrestige: number; KivaronSets: number;
}>;
export type GymUpdateTableGroup = TableGroup;
export interface GymUpdateTable extends Table<GymUpdateConfig, GymUpdateTableGroup> {}
export const [GetGymUpdateTable, LoadGymUpdateTable] = defineTable<GymUpdateTable>('gymUpdate.json', 'Id Prestige TotalPrestige KivaronSets');

export type GymCoordinatesConfig = Readonly<{
  /**
   * Id, MapID and GymID are three different numeric columns, and each has its own getter. Mixing
   * them up compiles, so pick the getter by the column the number was read from.
   */
  Id: number; MapID: number; GymID: number; GymName: string; Type: number; Camp: number; LeaderID: number; LeaderName: string;
  MonsterGroupID: number; Level: number; Prestige: number; ProtectTime: number; TerritoryRadius: number; HaveGymBoss: number;
  HasPreTask: number; Param1: List; Param2: List;
}>;
/**
 * Type occurs only in the compound group, so there is no lookup by Type alone; that needs a
 * filter.
 */
export type GymCoordinatesTableGroup = TableGroup<'Id' | 'MapID' | 'Type_mapID' | 'GymID'>;
export interface GymCoordinatesTable extends Table<GymCoordinatesConfig, GymCoordinatesTableGroup> {
  Get_id(id: Key): Rows<GymCoordinatesConfig>;
  Get_mapID(mapID: Key): Rows<GymCoordinatesConfig>;
  /**
   * Type comes before MapID, although MapID stands earlier in the row: (1, 7) asks for Type 1 on
   * MapID 7.
   */
  Get_type_mapID(type: Key, mapID: Key): Rows<GymCoordinatesConfig>;
  Get_gymID(gymID: Key): Rows<GymCoordinatesConfig>;
}
export const [GetGymCoordinatesTable, LoadGymCoordinatesTable] = defineTable<GymCoordinatesTable>('gymCoordinates.json', `Id MapID GymID GymName:text Type Camp LeaderID LeaderName:text MonsterGroupID Level Prestige ProtectTime TerritoryRadius HaveGymBoss
  HasPreTask Param1:list Param2:list`, 'Get_id Get_mapID Get_type_mapID Get_gymID');
