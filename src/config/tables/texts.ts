// Written by tools/tables/generate.ts from tools/tables/schema/texts.txt.
import { defineTable, type Key, type List, type Rows, type Table, type TableGroup, type Texts } from '../table.ts';

/**
 * The shape equals that of NetCodeConfig, so the compiler treats rows of the two tables as
 * interchangeable. Which table a text came from has to be tracked by the caller.
 */
export type ClientTipConfig = Readonly<{
  Id: number; Key: string; Text: string;
}>;
export type ClientTipTableGroup = TableGroup<'Key'>;
export interface ClientTipTable extends Table<ClientTipConfig, ClientTipTableGroup> {
  Get_key(key: Key): Rows<ClientTipConfig>;
}
/**
 * In an entry such as Text:text, the part before the colon is the column, with its capital, and
 * the part after it is the kind. The file name keeps its capitals too, which matters wherever file
 * names are case-sensitive.
 */
export const [GetClientTipTable, LoadClientTipTable] = defineTable<ClientTipTable>('ClientTip.json', 'Id Key:text Text:text', 'Get_key');

export type GlobalConfig = Readonly<{
  /**
   * Param is a List for each key, so even a setting with one value has to be taken out of the list
   * before use.
   */
  Id: number; Key: string; Param: List;
}>;
export type GlobalTableGroup = TableGroup<'Key'>;
export interface GlobalTable extends Table<GlobalConfig, GlobalTableGroup> {
  Get_key(key: Key): Rows<GlobalConfig>;
}
export const [GetGlobalTable, LoadGlobalTable] = defineTable<GlobalTable>('global.json', 'Id Key:text Param:list', 'Get_key');

export type LoadingtipConfig = Readonly<{
  Id: number; Content: string;
}>;
export type LoadingtipTableGroup = TableGroup;
export interface LoadingtipTable extends Table<LoadingtipConfig, LoadingtipTableGroup> {}
export const [GetLoadingtipTable, LoadLoadingtipTable] = defineTable<LoadingtipTable>('loadingtip.json', 'Id Content:text');

export type SwitchConfig = Readonly<{
  /**
   * Value is a number, not a boolean, so comparing it with true by strict equality does not
   * compile; test it against a number.
   */
  Id: number; Key: string; Value: number;
}>;
export type SwitchTableGroup = TableGroup<'Key'>;
export interface SwitchTable extends Table<SwitchConfig, SwitchTableGroup> {
  Get_key(key: Key): Rows<SwitchConfig>;
}
export const [GetSwitchTable, LoadSwitchTable] = defineTable<SwitchTable>('switch.json', 'Id Key:text Value', 'Get_key');

export type RenameConfig = Readonly<{
  /**
   * No getter is declared for these columns, so picking the row for a given Renameitemtype is left
   * to the caller.
   */
  Id: number; Renameitemtype: number; Num: number; ChangeCD: number;
}>;
export type RenameTableGroup = TableGroup;
export interface RenameTable extends Table<RenameConfig, RenameTableGroup> {}
export const [GetRenameTable, LoadRenameTable] = defineTable<RenameTable>('rename.json', 'Id Renameitemtype Num ChangeCD');

export type NetCodeConfig = Readonly<{
  Id: number; Key: string; Text: string;
}>;
export type NetCodeTableGroup = TableGroup<'Id' | 'Key'>;
export interface NetCodeTable extends Table<NetCodeConfig, NetCodeTableGroup> {
  /**
   * Even a lookup by Id is declared to return Rows rather than one NetCodeConfig, so the caller
   * still has to take the row out of the result.
   */
  Get_id(id: Key): Rows<NetCodeConfig>;
  Get_key(key: Key): Rows<NetCodeConfig>;
}
export const [GetNetCodeTable, LoadNetCodeTable] = defineTable<NetCodeTable>('NetCode.json', 'Id Key:text Text:text', 'Get_id Get_key');

export type Activity_nameConfig = Readonly<{
  /**
   * Activity_name is a column that happens to share the table's name. Round is text while Sort,
   * Display and Limit_lv are numbers, so it needs converting before arithmetic: "1" + 1 gives
   * "11".
   */
  Id: number; Typeid: number; Activity_name: string; Sort: number; Activity_key: string; Display: number; Limit_lv: number; Round: string;
}>;
export type Activity_nameTableGroup = TableGroup<'Typeid'>;
export interface Activity_nameTable extends Table<Activity_nameConfig, Activity_nameTableGroup> {
  Get_typeid(typeid: Key): Rows<Activity_nameConfig>;
}
export const [GetActivity_nameTable, LoadActivity_nameTable] = defineTable<Activity_nameTable>('activity_name.json', 'Id Typeid Activity_name:text Sort Activity_key:text Display Limit_lv Round:text', 'Get_typeid');

export type MinganciConfig = Readonly<{
  Id: number; Words: string;
}>;
export type MinganciTableGroup = TableGroup;
export interface MinganciTable extends Table<MinganciConfig, MinganciTableGroup> {}
export const [GetMinganciTable, LoadMinganciTable] = defineTable<MinganciTable>('minganci.json', 'Id Words:text');

export type DirectConfig = Readonly<{
  /**
   * Des is Texts here, matching the :texts suffix in the spec, whereas Des in ExplainConfig is a
   * plain string. Code that displays one cannot be reused unchanged for the other. Prama is
   * spelled alike in type and spec and must stay so.
   */
  Direct_id: number; Item_id: number; Access_icon: Texts; Des: Texts; Change_ui: Texts; Prama: List;
}>;
export type DirectTableGroup = TableGroup;
export interface DirectTable extends Table<DirectConfig, DirectTableGroup> {}
export const [GetDirectTable, LoadDirectTable] = defineTable<DirectTable>('direct.json', 'Direct_id Item_id Access_icon:texts Des:texts Change_ui:texts Prama:list');

export type System_messageConfig = Readonly<{
  /**
   * The two columns differ by one letter in the spec: Operation is :texts and Message is :text.
   * Dropping or adding that s changes the kind of value without changing this type.
   */
  Id: number; Operation: Texts; Message: string;
}>;
export type System_messageTableGroup = TableGroup;
export interface System_messageTable extends Table<System_messageConfig, System_messageTableGroup> {}
export const [GetSystem_messageTable, LoadSystem_messageTable] = defineTable<System_messageTable>('system_message.json', 'Id Operation:texts Message:text');

export type ExplainConfig = Readonly<{
  Id: number; Text: string; Des: string;
}>;
/**
 * The declared lookup is by Des, not by Id or Text, so code that holds only an Id has to search
 * the rows itself.
 */
export type ExplainTableGroup = TableGroup<'Des'>;
export interface ExplainTable extends Table<ExplainConfig, ExplainTableGroup> {
  Get_des(des: Key): Rows<ExplainConfig>;
}
export const [GetExplainTable, LoadExplainTable] = defineTable<ExplainTable>('explain.json', 'Id Text:text Des:text', 'Get_des');

export type MailConfig = Readonly<{
  /**
   * RewardsId and RewardsNum are separate lists with no declared link between their lengths, so
   * check both before pairing entries by index.
   */
  Id: number; Type: number; Title: string; Desc: string; RewardsId: List; RewardsNum: List;
}>;
export type MailTableGroup = TableGroup<'Id'>;
export interface MailTable extends Table<MailConfig, MailTableGroup> {
  Get_id(id: Key): Rows<MailConfig>;
}
export const [GetMailTable, LoadMailTable] = defineTable<MailTable>('mail.json', 'Id Type Title:text Desc:text RewardsId:list RewardsNum:list', 'Get_id');

export type RandnameConfig = Readonly<{
  /**
   * The two parts are independent text columns, so joining them, including any separator, is up to
   * the caller.
   */
  Id: number; Firstname: string; Lastname: string;
}>;
export type RandnameTableGroup = TableGroup;
export interface RandnameTable extends Table<RandnameConfig, RandnameTableGroup> {}
export const [GetRandnameTable, LoadRandnameTable] = defineTable<RandnameTable>('randname.json', 'Id Firstname:text Lastname:text');
