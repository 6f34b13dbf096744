// Written by tools/tables/generate.ts from tools/tables/schema/people.txt.
import { defineTable, type Key, type List, type Rows, type Table, type TableGroup, type Texts } from '../table.ts';

/**
 * Declares the tables for player appearance, guides, characters and level progress, each as a row
 * type, a key group, a getter interface and a defineTable call that supplies the Get and Load
 * bindings. Besides numbers, text and lists, some rows use Texts, which the column list marks as
 * :texts. That ending differs from :text by one letter but goes with another field type, so the
 * row type and the column list have to agree on it.
 */
export type RolemodeConfig = Readonly<{
  Id: number; Sex: number; Avatarid: number; Rolesuitid: number; FrameId: number;
}>;
export type RolemodeTableGroup = TableGroup<'Sex'>;
export interface RolemodeTable extends Table<RolemodeConfig, RolemodeTableGroup> {
  Get_sex(sex: Key): Rows<RolemodeConfig>;
}
export const [GetRolemodeTable, LoadRolemodeTable] = defineTable<RolemodeTable>('rolemode.json', 'Id Sex Avatarid Rolesuitid FrameId', 'Get_sex');

/**
 * Id and Avatarid are separate columns, and the getter searches Avatarid. Kivaronid is a number
 * and a key, while Kivaronavatar is text and can't be searched through a getter.
 */
export type AvatarConfig = Readonly<{
  Id: number; Avatarid: number; AvatarName: string; Sorting: number; Type: number; ActiveType: number; LvLimited: number; Kivaronid: number;
  Kivaronavatar: string; Description: string;
}>;
export type AvatarTableGroup = TableGroup<'Avatarid' | 'Kivaronid' | 'Type_activeType'>;
export interface AvatarTable extends Table<AvatarConfig, AvatarTableGroup> {
  Get_avatarid(avatarid: Key): Rows<AvatarConfig>;
  Get_kivaronid(kivaronid: Key): Rows<AvatarConfig>;
  Get_type_activeType(type: Key, activeType: Key): Rows<AvatarConfig>;
}
export const [GetAvatarTable, LoadAvatarTable] = defineTable<AvatarTable>('avatar.json', 'Id Avatarid AvatarName:text Sorting Type ActiveType LvLimited Kivaronid Kivaronavatar:text Description:text', 'Get_avatarid Get_kivaronid Get_type_activeType');

/**
 * SuitId can be searched alone or together with Type, but Suit_sex is in no key. Code that needs
 * the variant for one sex has to filter the rows of a suit by that field.
 */
export type SkinConfig = Readonly<{
  Id: number; Type: number; OpenType: number; Itemid: number; Name: string; Desc: string; Sort: number; SuitId: number; Suit_sex: number;
  Is_suit: number;
}>;
export type SkinTableGroup = TableGroup<'Type' | 'Type_suitId' | 'SuitId' | 'Type_openType' | 'Itemid'>;
export interface SkinTable extends Table<SkinConfig, SkinTableGroup> {
  Get_type(type: Key): Rows<SkinConfig>;
  Get_type_suitId(type: Key, suitId: Key): Rows<SkinConfig>;
  Get_suitId(suitId: Key): Rows<SkinConfig>;
  Get_type_openType(type: Key, openType: Key): Rows<SkinConfig>;
  Get_itemid(itemid: Key): Rows<SkinConfig>;
}
export const [GetSkinTable, LoadSkinTable] = defineTable<SkinTable>('skin.json', 'Id Type OpenType Itemid Name:text Desc:text Sort SuitId Suit_sex Is_suit', 'Get_type Get_type_suitId Get_suitId Get_type_openType Get_itemid');

export type NewguideConfig = Readonly<{
  /**
   * IsBattle is text, not a boolean or number, so a non-empty value such as "0" passes a plain
   * truth test. Dialog and Uipass are Texts, while Name and Ui are single strings.
   */
  Id: number; Guideid: number; Guidestep: number; Name: string; Dialog: Texts; RewardsId: List; RewardsNum: List; IsBattle: string;
  SpecailLg: string; Ui: string; Uipass: Texts; Laomei: number; Xiaoshou: number; Xiaoshouspeical: number; Unlock: string; Istip: number;
  WaitTime: number; Finishstep: number;
}>;
export type NewguideTableGroup = TableGroup<'Guideid' | 'IsBattle' | 'Guideid_guidestep'>;
export interface NewguideTable extends Table<NewguideConfig, NewguideTableGroup> {
  Get_guideid(guideid: Key): Rows<NewguideConfig>;
  Get_isBattle(isBattle: Key): Rows<NewguideConfig>;
  /**
   * Takes Guideid first and Guidestep second. Step 3 of guide 12 is (12, 3), and the reverse would
   * compile but ask for guide 3.
   */
  Get_guideid_guidestep(guideid: Key, guidestep: Key): Rows<NewguideConfig>;
}
export const [GetNewguideTable, LoadNewguideTable] = defineTable<NewguideTable>('newguide.json', `Id Guideid Guidestep Name:text Dialog:texts RewardsId:list RewardsNum:list IsBattle:text SpecailLg:text Ui:text Uipass:texts Laomei
  Xiaoshou Xiaoshouspeical Unlock:text Istip WaitTime Finishstep`, 'Get_guideid Get_isBattle Get_guideid_guidestep');

/**
 * Chat is Texts while the name and title are single strings, so code that shows a title can't show
 * Chat the same way.
 */
export type NpcConfig = Readonly<{
  Id: number; Npctype: number; Npcmapres: string; Npcname: string; Npctitle: string; Chat: Texts;
}>;
export type NpcTableGroup = TableGroup<'Npctype'>;
export interface NpcTable extends Table<NpcConfig, NpcTableGroup> {
  Get_npctype(npctype: Key): Rows<NpcConfig>;
}
export const [GetNpcTable, LoadNpcTable] = defineTable<NpcTable>('npc.json', 'Id Npctype Npcmapres:text Npcname:text Npctitle:text Chat:texts', 'Get_npctype');

export type OpeningConfig = Readonly<{
  Id: number; Lines: Texts;
}>;
export type OpeningTableGroup = TableGroup;
export interface OpeningTable extends Table<OpeningConfig, OpeningTableGroup> {}
export const [GetOpeningTable, LoadOpeningTable] = defineTable<OpeningTable>('opening.json', 'Id Lines:texts');

/**
 * Resid is text, so the lookup key is a resource string. PetdirectionConfig has similar direction
 * lists but is keyed by a numeric Petid.
 */
export type NpcdirectionConfig = Readonly<{
  Id: number; Resid: string; Front: List; Back: List; Left: List; Right: List;
}>;
export type NpcdirectionTableGroup = TableGroup<'Resid'>;
export interface NpcdirectionTable extends Table<NpcdirectionConfig, NpcdirectionTableGroup> {
  Get_resid(resid: Key): Rows<NpcdirectionConfig>;
}
export const [GetNpcdirectionTable, LoadNpcdirectionTable] = defineTable<NpcdirectionTable>('npcdirection.json', 'Id Resid:text Front:list Back:list Left:list Right:list', 'Get_resid');

export type BtnlimitConfig = Readonly<{
  /**
   * The Showlimit and Openlimit fields are two separate sets, each with a Type list and a Value
   * list. Code that checks one set has not checked the other, and the type does not promise equal
   * lengths within a set.
   */
  Id: number; BtnName: string; BtnUrl: string; ShowName: string; Guideid: number; ShowlimitType: List; ShowlimitValue: List;
  OpenlimitType: List; OpenlimitValue: List; Limitbtnclicktips: string; IsOpenlimitGrey: number; UiUrl: string; Openui: number;
  Openicon: string; Openname: string; Toopendes: string; Opendes: string; RewardId: List; RewardNum: List;
}>;
export type BtnlimitTableGroup = TableGroup<'BtnName' | 'Guideid'>;
export interface BtnlimitTable extends Table<BtnlimitConfig, BtnlimitTableGroup> {
  Get_btnName(btnName: Key): Rows<BtnlimitConfig>;
  Get_guideid(guideid: Key): Rows<BtnlimitConfig>;
}
/**
 * This column list spans three lines inside one backtick string, so two line breaks with
 * indentation separate names just as spaces do elsewhere in it.
 */
export const [GetBtnlimitTable, LoadBtnlimitTable] = defineTable<BtnlimitTable>('btnlimit.json', `Id BtnName:text BtnUrl:text ShowName:text Guideid ShowlimitType:list ShowlimitValue:list OpenlimitType:list OpenlimitValue:list
  Limitbtnclicktips:text IsOpenlimitGrey UiUrl:text Openui Openicon:text Openname:text Toopendes:text Opendes:text RewardId:list
  RewardNum:list`, 'Get_btnName Get_guideid');

/**
 * Guideid is also a key of the Newguide and Btnlimit tables, but nothing in the types links the
 * three. A Guideid found in one may have no row in another.
 */
export type GuidetypeConfig = Readonly<{
  Id: number; Guideid: number; Type: number; Follow: number; Greenhand: number; Isgym: number; Skip: number;
}>;
export type GuidetypeTableGroup = TableGroup<'Guideid'>;
export interface GuidetypeTable extends Table<GuidetypeConfig, GuidetypeTableGroup> {
  Get_guideid(guideid: Key): Rows<GuidetypeConfig>;
}
export const [GetGuidetypeTable, LoadGuidetypeTable] = defineTable<GuidetypeTable>('guidetype.json', 'Id Guideid Type Follow Greenhand Isgym Skip', 'Get_guideid');

/**
 * This row type has no Id; Lv is its first column. No getter is declared, so finding a level means
 * comparing Lv on the rows. Exp and TotalExp are both stored, and nothing here derives one from
 * the other.
 */
export type PlayerExpConfig = Readonly<{
  Lv: number; Exp: number; TotalExp: number; LevelupRewardID: List; ItemCount: List;
}>;
export type PlayerExpTableGroup = TableGroup;
export interface PlayerExpTable extends Table<PlayerExpConfig, PlayerExpTableGroup> {}
export const [GetPlayerExpTable, LoadPlayerExpTable] = defineTable<PlayerExpTable>('playerExp.json', 'Lv Exp TotalExp LevelupRewardID:list ItemCount:list');
