// Written by tools/tables/generate.ts from tools/tables/schema/battle.txt.
import { defineTable, type Key, type List, type Rows, type Table, type TableGroup, type Texts } from '../table.ts';

/**
 * These types vanish at run time, so the column string given to defineTable is what describes a
 * row there, and the two have to change together. A bare column such as Num is typed number, and a
 * column marked :list, such as Item_id:list, is typed List. Later tables add :text for string and
 * :texts for Texts.
 */
export type Fast_fight_rewardConfig = Readonly<{
  Id: number; Num: number; Item_id: List; Item_num: List;
}>;
/**
 * A group name keeps the capital of its column, while the getter usually lowers it: column Num
 * gives group 'Num' and getter Get_num. Adding a lookup therefore touches three places: this
 * union, a method on the interface and a name in the last argument of defineTable.
 */
export type Fast_fight_rewardTableGroup = TableGroup<'Num'>;
export interface Fast_fight_rewardTable extends Table<Fast_fight_rewardConfig, Fast_fight_rewardTableGroup> {
  /**
   * The result is Rows, not one config, and nothing in the types says that a Num occurs once, so
   * callers have to choose a row themselves.
   */
  Get_num(num: Key): Rows<Fast_fight_rewardConfig>;
}
/**
 * The pair is unpacked by position, not by name: the first element becomes the Get export and the
 * second the Load export. Both come from the same defineTable call, so they belong to one table
 * definition.
 */
export const [GetFast_fight_rewardTable, LoadFast_fight_rewardTable] = defineTable<Fast_fight_rewardTable>('fast_fight_reward.json', 'Id Num Item_id:list Item_num:list', 'Get_num');

export type MainBattleEventConfig = Readonly<{
  Id: number; EventType: number; Title: string; ChapterRange: List; Icon: number; Desc: string; Probability: number; Duration: number;
  /**
   * ChooseDesc and ResultDesc are Texts while Choose and Result are List, so the columns carry
   * different markers, :texts and :list. They are independent fields, and the type does not force
   * them to have the same length.
   */
  Choose: List; ChooseDesc: Texts; Result: List; ResultDesc: Texts; Param1: List; Param2: List; Param3: List; Param4: List; Param5: List;
  /**
   * Param6 is a plain string although the other Param columns are List, so code that loops over
   * Param1 to Param7 has to treat the sixth one separately.
   */
  Param6: string; Param7: List;
}>;
export type MainBattleEventTableGroup = TableGroup<'EventType'>;
export interface MainBattleEventTable extends Table<MainBattleEventConfig, MainBattleEventTableGroup> {
  Get_eventType(eventType: Key): Rows<MainBattleEventConfig>;
}
/**
 * The column string runs over two lines, so a line break and indentation stand between
 * ResultDesc:texts and Param1:list where other columns have one space. That whitespace is part of
 * the string and acts as a separator too.
 */
export const [GetMainBattleEventTable, LoadMainBattleEventTable] = defineTable<MainBattleEventTable>('mainBattleEvent.json', `Id EventType Title:text ChapterRange:list Icon Desc:text Probability Duration Choose:list ChooseDesc:texts Result:list ResultDesc:texts
  Param1:list Param2:list Param3:list Param4:list Param5:list Param6:text Param7:list`, 'Get_eventType');

/**
 * EventAchieveAmount is both the table's name and one of its numeric columns. The lookup goes by
 * that column, not by Id, so the two numbers must not be swapped when calling the getter.
 */
export type EventAchieveAmountConfig = Readonly<{
  Id: number; EventAchieveAmount: number; ItemID: List; ItemCount: List;
}>;
export type EventAchieveAmountTableGroup = TableGroup<'EventAchieveAmount'>;
export interface EventAchieveAmountTable extends Table<EventAchieveAmountConfig, EventAchieveAmountTableGroup> {
  Get_eventAchieveAmount(eventAchieveAmount: Key): Rows<EventAchieveAmountConfig>;
}
export const [GetEventAchieveAmountTable, LoadEventAchieveAmountTable] = defineTable<EventAchieveAmountTable>('eventAchieveAmount.json', 'Id EventAchieveAmount ItemID:list ItemCount:list', 'Get_eventAchieveAmount');

export type MainBattleAllTypeEventConfig = Readonly<{
  Id: number; Desc: string; Probability: number; TimeLag: number; ExistsMax: number; IsServerRange: number;
}>;
/**
 * Without a type argument TableGroup falls back to its default, which is how a table with no
 * lookup by column is written here.
 */
export type MainBattleAllTypeEventTableGroup = TableGroup;
/**
 * The interface adds no getter to what Table already offers, and the defineTable call below
 * accordingly leaves out its third argument. A first getter would need both: a method here and
 * that argument.
 */
export interface MainBattleAllTypeEventTable extends Table<MainBattleAllTypeEventConfig, MainBattleAllTypeEventTableGroup> {}
export const [GetMainBattleAllTypeEventTable, LoadMainBattleAllTypeEventTable] = defineTable<MainBattleAllTypeEventTable>('mainBattleAllTypeEvent.json', 'Id Desc:text Probability TimeLag ExistsMax IsServerRange');

export type LumboTreasureConfig = Readonly<{
  Id: number; StageType: number; StageName: string; StageLevel: number; StageLevelName: string; PassReward: List; PassRewardNum: List;
  /**
   * PassReward has both a Num and a Float list beside it, but FirstPassReward has only a Num list,
   * so code shared between the two cannot expect a FirstPassRewardFloat.
   */
  PassRewardFloat: List; FirstPassReward: List; FirstPassRewardNum: List; MonsterIDGroup: number;
}>;
/**
 * In a compound group only the first column keeps its capital: StageType and StageLevel become
 * 'StageType_stageLevel', and the getter lowers the first as well, giving
 * Get_stageType_stageLevel.
 */
export type LumboTreasureTableGroup = TableGroup<'StageType' | 'StageType_stageLevel'>;
export interface LumboTreasureTable extends Table<LumboTreasureConfig, LumboTreasureTableGroup> {
  Get_stageType(stageType: Key): Rows<LumboTreasureConfig>;
  /**
   * Arguments follow the order of the columns in the name. Both are of type Key, so swapped
   * arguments still compile: (2, 5) asks for StageType 2 and StageLevel 5, and (5, 2) is a
   * different question.
   */
  Get_stageType_stageLevel(stageType: Key, stageLevel: Key): Rows<LumboTreasureConfig>;
}
export const [GetLumboTreasureTable, LoadLumboTreasureTable] = defineTable<LumboTreasureTable>('lumboTreasure.json', `Id StageType StageName:text StageLevel StageLevelName:text PassReward:list PassRewardNum:list PassRewardFloat:list FirstPassReward:list
  FirstPassRewardNum:list MonsterIDGroup`, 'Get_stageType Get_stageType_stageLevel');

export type PetskillConfig = Readonly<{
  /**
   * Skill and Skill_lv are separate lists whose lengths the type does not tie together, so check
   * the second before using an index taken from the first.
   */
  Id: number; Name: string; Born_skill: List; Skill: List; Skill_lv: List; Move: List;
}>;
export type PetskillTableGroup = TableGroup;
export interface PetskillTable extends Table<PetskillConfig, PetskillTableGroup> {}
export const [GetPetskillTable, LoadPetskillTable] = defineTable<PetskillTable>('petskill.json', 'Id Name:text Born_skill:list Skill:list Skill_lv:list Move:list');

export type AbilityConfig = Readonly<{
  /**
   * The result columns mix two kinds: the ids and parameters are Texts, while Resulttriggerpro and
   * Resulttrigger_type are List. The :texts and :list markers in the column string have to follow
   * the same split.
   */
  Id: number; Name: string; Des: string; Result_id: Texts; Resulttriggerpro: List; Resulttrigger_id: Texts; Resulttrigger_type: List;
  Resulttriggerpar: Texts; Resultpar: Texts; Triggerbufftar: List; Is_substitute: List; Round: List; Times: List; Is_overlying: List;
  /**
   * Is_remove is a List, as are Is_substitute and Is_overlying, but Is_moldbreaker and
   * Is_accumulateSkill are single numbers. The Is_ prefix therefore does not tell how a column is
   * read, and none of them is a boolean.
   */
  Is_remove: List; Is_moldbreaker: number; Is_accumulateSkill: number;
}>;
export type AbilityTableGroup = TableGroup;
export interface AbilityTable extends Table<AbilityConfig, AbilityTableGroup> {}
export const [GetAbilityTable, LoadAbilityTable] = defineTable<AbilityTable>('ability.json', `Id Name:text Des:text Result_id:texts Resulttriggerpro:list Resulttrigger_id:texts Resulttrigger_type:list Resulttriggerpar:texts
  Resultpar:texts Triggerbufftar:list Is_substitute:list Round:list Times:list Is_overlying:list Is_remove:list Is_moldbreaker
  Is_accumulateSkill`);

export type SkillConfig = Readonly<{
  Id: number; Name: string; Des: string; Studmid: number; Type: number; Style: number; Property: number; Proshow: string; Target: number;
  Powerpoint: number; Cost: number; Effect: string; Hitrate: number; Hitshow: string; Priority: number; Decision: number;
  /**
   * Result_id through Resultpar have the same names and types as in AbilityConfig, so code reading
   * just those fields can accept either row. Skill rows have no Is_substitute or Times, though.
   * Skilltri_id and Skilltripar are single strings, unlike the Texts columns Resulttrigger_id and
   * Resulttriggerpar.
   */
  Skilltri_id: string; Skilltripar: string; Result_id: Texts; Resulttriggerpro: List; Resulttrigger_id: Texts; Resulttrigger_type: List;
  Resulttriggerpar: Texts; Resultpar: Texts; Round: List; Triggerbufftar: List; Is_overlying: List; Is_remove: List; Resulteffect: Texts;
  Resulticon: Texts; Is_touch: number; Is_mirrormove: number; Is_sound: number; Is_menghua: number; Is_fist: number; Skilleffect: string;
  SkilleffectTime: number; Skilllauncheffect: string; SkilllauncheffectTime: number; Skillfull: string; SkillfullTime: number;
  /**
   * Capitals differ between related columns: Skillhiteffect has a small h, but its time column is
   * SkillHiteffectTime. The column string uses the same spellings, and property names are
   * case-sensitive.
   */
  Skillpoint: string; Skillhiteffect: string; Effecttarget: number; Hitpoint: string; SkillHiteffectTime: number; Flightprop: string;
  Flighttype: string; Flightpar: number; Selfresult: Texts; Otherresult: Texts; Memoryitem: List; Memorynumber: List; Studymicon: string;
  Combatpriority: number; FenmoSkill: number; KenyaoSkill: number; SoundEffect: string; SkillMosaicCost: number; IsPropertyLv: number;
  PropertyLvNum: number; PerPropertyLvUp: number; PerPropertyLvExp: number; PerPropertyLvAddExp: number;
}>;
/**
 * The two groups are independent and there is no compound one, so finding skills by Studmid and
 * Type together means taking the rows of one getter and filtering them by the other column.
 */
export type SkillTableGroup = TableGroup<'Studmid' | 'Type'>;
export interface SkillTable extends Table<SkillConfig, SkillTableGroup> {
  Get_studmid(studmid: Key): Rows<SkillConfig>;
  Get_type(type: Key): Rows<SkillConfig>;
}
export const [GetSkillTable, LoadSkillTable] = defineTable<SkillTable>('skill.json', `Id Name:text Des:text Studmid Type Style Property Proshow:text Target Powerpoint Cost Effect:text Hitrate Hitshow:text Priority Decision
  Skilltri_id:text Skilltripar:text Result_id:texts Resulttriggerpro:list Resulttrigger_id:texts Resulttrigger_type:list
  Resulttriggerpar:texts Resultpar:texts Round:list Triggerbufftar:list Is_overlying:list Is_remove:list Resulteffect:texts Resulticon:texts
  Is_touch Is_mirrormove Is_sound Is_menghua Is_fist Skilleffect:text SkilleffectTime Skilllauncheffect:text SkilllauncheffectTime
  Skillfull:text SkillfullTime Skillpoint:text Skillhiteffect:text Effecttarget Hitpoint:text SkillHiteffectTime Flightprop:text
  Flighttype:text Flightpar Selfresult:texts Otherresult:texts Memoryitem:list Memorynumber:list Studymicon:text Combatpriority FenmoSkill
  KenyaoSkill SoundEffect:text SkillMosaicCost IsPropertyLv PropertyLvNum PerPropertyLvUp PerPropertyLvExp PerPropertyLvAddExp`, 'Get_studmid Get_type');

export type MainMapConfig = Readonly<{
  /**
   * MapId is a column apart from Id, and Get_mapId goes by MapId. An Id passed there would still
   * compile, since both are numbers.
   */
  Id: number; MapId: number; MapName: string; MapLevelIdList: List;
}>;
export type MainMapTableGroup = TableGroup<'MapId'>;
export interface MainMapTable extends Table<MainMapConfig, MainMapTableGroup> {
  Get_mapId(mapId: Key): Rows<MainMapConfig>;
}
export const [GetMainMapTable, LoadMainMapTable] = defineTable<MainMapTable>('mainMap.json', 'Id MapId MapName:text MapLevelIdList:list', 'Get_mapId');

export type ResultConfig = Readonly<{
  /**
   * The identifier column is spelled ID here, while the other tables in this file use Id. Generic
   * code that reads row.Id would find nothing on these rows.
   */
  ID: number; Result_id: string; Resultpar: string; Des: string;
}>;
/**
 * Result_id is one column whose own name contains an underscore, so this is not a compound group,
 * and Get_result_id takes a single argument. An underscore in a group name is no proof of two
 * columns.
 */
export type ResultTableGroup = TableGroup<'Result_id'>;
export interface ResultTable extends Table<ResultConfig, ResultTableGroup> {
  Get_result_id(result_id: Key): Rows<ResultConfig>;
}
export const [GetResultTable, LoadResultTable] = defineTable<ResultTable>('result.json', 'ID Result_id:text Resultpar:text Des:text', 'Get_result_id');

export type MainNpcConfig = Readonly<{
  Id: number; NpcId: number; MonsterGroup: number; MonsterNum: number; Head: number; Body: number; Foot: number; NpcResId: number;
}>;
export type MainNpcTableGroup = TableGroup<'NpcId'>;
export interface MainNpcTable extends Table<MainNpcConfig, MainNpcTableGroup> {
  Get_npcId(npcId: Key): Rows<MainNpcConfig>;
}
export const [GetMainNpcTable, LoadMainNpcTable] = defineTable<MainNpcTable>('mainNpc.json', 'Id NpcId MonsterGroup MonsterNum Head Body Foot NpcResId', 'Get_npcId');

/**
 * The columns equal those of MainMonstersConfig except for one: BossID stands where the other has
 * MonsterGroupID. Code that leaves that field alone can work on both row types, and a column added
 * to one usually has to be weighed for the other.
 */
export type MainMonstersBossConfig = Readonly<{
  Id: number; Petid: number; BossID: number; Monsterlv: number; Star: number; Readpar: number; Equip: number; Equiplevel: number;
  /**
   * Six stats (Hp, Atk, Def, Matk, Mdef, Speed) each appear with the suffixes _init, _seer and
   * _grow, which makes 18 numeric columns. A new stat would need all three to keep the pattern.
   */
  WakeupLv: number; Hp_init: number; Atk_init: number; Def_init: number; Matk_init: number; Mdef_init: number; Speed_init: number;
  Hp_seer: number; Atk_seer: number; Def_seer: number; Matk_seer: number; Mdef_seer: number; Speed_seer: number; Hp_grow: number;
  /**
   * Skill_list and Skill_list2 are single numbers despite their names, so they carry no :list
   * marker in the column string and cannot be iterated.
   */
  Atk_grow: number; Def_grow: number; Matk_grow: number; Mdef_grow: number; Speed_grow: number; Skill_list: number; Skill_list2: number;
  Features: number; Ability: string; Character: number; Mega_item: number;
}>;
export type MainMonstersBossTableGroup = TableGroup<'BossID'>;
export interface MainMonstersBossTable extends Table<MainMonstersBossConfig, MainMonstersBossTableGroup> {
  Get_bossID(bossID: Key): Rows<MainMonstersBossConfig>;
}
export const [GetMainMonstersBossTable, LoadMainMonstersBossTable] = defineTable<MainMonstersBossTable>('mainMonstersBoss.json', `Id Petid BossID Monsterlv Star Readpar Equip Equiplevel WakeupLv Hp_init Atk_init Def_init Matk_init Mdef_init Speed_init Hp_seer Atk_seer
  Def_seer Matk_seer Mdef_seer Speed_seer Hp_grow Atk_grow Def_grow Matk_grow Mdef_grow Speed_grow Skill_list Skill_list2 Features
  Ability:text Character Mega_item`, 'Get_bossID');

export type MainLevelConfig = Readonly<{
  /**
   * NpcId is a List here but a single number in MainNpcConfig, so the field cannot be handed whole
   * to a getter that takes one Key.
   */
  Id: number; LevelId: number; MapName: string; NpcNum: number; NpcId: List; BossId: number; PassExp: number; PassGolden: number;
  PassSpiritExp: number; PassExtendReward: List; PassExtendRewardNum: List; HookExp: number; HookGolden: number; HookSpiritExp: number;
  /**
   * The three HangupRandReward columns are separate lists. Reading them by a common index relies
   * on the data having equal lengths, which the type does not state.
   */
  HangupRandReward: List; HangupRandRewardNum: List; HangupRandRewardProbability: List; HangupMapSceneName: string; BattleSceneName: string;
}>;
export type MainLevelTableGroup = TableGroup<'LevelId'>;
export interface MainLevelTable extends Table<MainLevelConfig, MainLevelTableGroup> {
  Get_levelId(levelId: Key): Rows<MainLevelConfig>;
}
export const [GetMainLevelTable, LoadMainLevelTable] = defineTable<MainLevelTable>('mainLevel.json', `Id LevelId MapName:text NpcNum NpcId:list BossId PassExp PassGolden PassSpiritExp PassExtendReward:list PassExtendRewardNum:list HookExp
  HookGolden HookSpiritExp HangupRandReward:list HangupRandRewardNum:list HangupRandRewardProbability:list HangupMapSceneName:text
  BattleSceneName:text`, 'Get_levelId');

export type MainMonstersConfig = Readonly<{
  Id: number; Petid: number; MonsterGroupID: number; Monsterlv: number; Star: number; Readpar: number; Equip: number; Equiplevel: number;
  WakeupLv: number; Hp_init: number; Atk_init: number; Def_init: number; Matk_init: number; Mdef_init: number; Speed_init: number;
  Hp_seer: number; Atk_seer: number; Def_seer: number; Matk_seer: number; Mdef_seer: number; Speed_seer: number; Hp_grow: number;
  Atk_grow: number; Def_grow: number; Matk_grow: number; Mdef_grow: number; Speed_grow: number; Skill_list: number; Skill_list2: number;
  Features: number; Ability: string; Character: number; Mega_item: number;
}>;
export type MainMonstersTableGroup = TableGroup<'MonsterGroupID'>;
export interface MainMonstersTable extends Table<MainMonstersConfig, MainMonstersTableGroup> {
  /**
   * Several rows can share one MonsterGroupID as far as the types go, so treat the result as a set
   * of rows and not as one monster.
   */
  Get_monsterGroupID(monsterGroupID: Key): Rows<MainMonstersConfig>;
}
export const [GetMainMonstersTable, LoadMainMonstersTable] = defineTable<MainMonstersTable>('mainMonsters.json', `Id Petid MonsterGroupID Monsterlv Star Readpar Equip Equiplevel WakeupLv Hp_init Atk_init Def_init Matk_init Mdef_init Speed_init Hp_seer
  Atk_seer Def_seer Matk_seer Mdef_seer Speed_seer Hp_grow Atk_grow Def_grow Matk_grow Mdef_grow Speed_grow Skill_list Skill_list2 Features
  Ability:text Character Mega_item`, 'Get_monsterGroupID');
