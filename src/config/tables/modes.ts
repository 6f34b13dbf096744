// Written by tools/tables/generate.ts from tools/tables/schema/modes.txt.
import { defineTable, type Key, type List, type Rows, type Table, type TableGroup } from '../table.ts';

/**
 * Declares the game mode configuration tables in repeated groups: a read-only row type, a group
 * type naming the lookup keys, an interface whose getters take those keys, and a defineTable call
 * that yields a Get and a Load binding. The types vanish at run time, so defineTable has only its
 * strings to work from: a JSON file name, the column list and the getter names. In the column
 * list, :list stands for List, :text for string and a bare name for number. A new or renamed
 * column or key therefore has to be changed in the types and the strings together.
 */
export type AchievementTotalRewardsConfig = Readonly<{
  /**
   * Readonly bars reassigning a field, at compile time and one level deep. It does not by itself
   * protect what ItemID and ItemCount hold. Nothing ties the lengths of the two lists together
   * either, so code that pairs them by position has to allow for a mismatch.
   */
  Id: number; TaskType: number; AchieveAmount: number; ItemID: List; ItemCount: List;
}>;
/**
 * In a combined key the first column keeps its capital and the next one starts in lower case,
 * hence TaskType_achieveAmount. The getter lowers the first letter as well, giving
 * Get_taskType_achieveAmount.
 */
export type AchievementTotalRewardsTableGroup = TableGroup<'TaskType' | 'AchieveAmount' | 'TaskType_achieveAmount'>;
export interface AchievementTotalRewardsTable extends Table<AchievementTotalRewardsConfig, AchievementTotalRewardsTableGroup> {
  /**
   * The result type is Rows and not a single row, so a caller can't conclude from the signature
   * that a TaskType is unique.
   */
  Get_taskType(taskType: Key): Rows<AchievementTotalRewardsConfig>;
  Get_achieveAmount(achieveAmount: Key): Rows<AchievementTotalRewardsConfig>;
  /**
   * Both parameters have type Key, so swapped arguments still compile. For TaskType 2 and
   * AchieveAmount 50 the call is (2, 50), while (50, 2) would ask for TaskType 50.
   */
  Get_taskType_achieveAmount(taskType: Key, achieveAmount: Key): Rows<AchievementTotalRewardsConfig>;
}
/**
 * The result is unpacked by position: the first element becomes the Get binding and the second the
 * Load binding, so swapping the two names would swap their roles without renaming anything. The
 * call itself runs when the module is first evaluated.
 */
export const [GetAchievementTotalRewardsTable, LoadAchievementTotalRewardsTable] = defineTable<AchievementTotalRewardsTable>('achievementTotalRewards.json', 'Id TaskType AchieveAmount ItemID:list ItemCount:list', 'Get_taskType Get_achieveAmount Get_taskType_achieveAmount');

/**
 * Type, Sub_type and Level_group can be combined in a key, while Sort is combined with Type alone.
 * Completeid is one number but Completepar is a List, so the two can't be walked side by side as
 * Finishreward and Finishrewnum can.
 */
export type TaskConfig = Readonly<{
  Id: number; Sort: number; Name: string; Type: number; Sub_type: number; Level_group: number; Target: string; Shorttarget: string;
  Return: number; Recievetype: List; Recievepar: List; Completeid: number; Completepar: List; Finishreward: List; Finishrewnum: List;
  Url: number;
}>;
/**
 * Type_sub_type stands for two columns, Type and Sub_type, and Type_sub_type_level_group for
 * three. Column names contain underscores themselves, so splitting a key at every underscore would
 * give pieces such as "sub" that are no columns.
 */
export type TaskTableGroup = TableGroup<'Type' | 'Type_sort' | 'Type_sub_type' | 'Type_sub_type_level_group' | 'Type_level_group'>;
export interface TaskTable extends Table<TaskConfig, TaskTableGroup> {
  Get_type(type: Key): Rows<TaskConfig>;
  Get_type_sort(type: Key, sort: Key): Rows<TaskConfig>;
  Get_type_sub_type(type: Key, sub_type: Key): Rows<TaskConfig>;
  /**
   * Arguments follow the order in the name: Type, Sub_type, Level_group. All three are required,
   * so a search that ignores Sub_type has to go through Get_type_level_group instead.
   */
  Get_type_sub_type_level_group(type: Key, sub_type: Key, level_group: Key): Rows<TaskConfig>;
  Get_type_level_group(type: Key, level_group: Key): Rows<TaskConfig>;
}
/**
 * The backtick string keeps its line break and indentation as part of the value. Between
 * Completeid and Completepar stand a newline and two spaces instead of one space, so the column
 * list has to be split on runs of whitespace, not on single spaces.
 */
export const [GetTaskTable, LoadTaskTable] = defineTable<TaskTable>('task.json', `Id Sort Name:text Type Sub_type Level_group Target:text Shorttarget:text Return Recievetype:list Recievepar:list Completeid
  Completepar:list Finishreward:list Finishrewnum:list Url`, 'Get_type Get_type_sort Get_type_sub_type Get_type_sub_type_level_group Get_type_level_group');

/**
 * Value is a List here, whereas PvpConfigConfig and other Key and Value rows hold a plain number.
 * Code that reads a setting can't be moved between the two kinds unchanged.
 */
export type LegionConfigConfig = Readonly<{
  Id: number; Key: string; Value: List;
}>;
export type LegionConfigTableGroup = TableGroup<'Key'>;
export interface LegionConfigTable extends Table<LegionConfigConfig, LegionConfigTableGroup> {
  /**
   * Key is both the text column being searched and the imported type of the argument. That type is
   * shared by getters on number columns too, so the compiler can't tell whether the text passed
   * names an existing setting.
   */
  Get_key(key: Key): Rows<LegionConfigConfig>;
}
export const [GetLegionConfigTable, LoadLegionConfigTable] = defineTable<LegionConfigTable>('legionConfig.json', 'Id Key:text Value:list', 'Get_key');

/**
 * RankingStart and RankingEnd are two separate columns and neither is a lookup key. Finding the
 * row for a ranking means comparing it with both fields, and the type does not say whether the end
 * values are included.
 */
export type LegionTreasureSharePercentConfig = Readonly<{
  Id: number; RankingStart: number; RankingEnd: number; SharePercent: number; ExRewardItemID: List; ExRewardCount: List; Mailid: number;
}>;
export type LegionTreasureSharePercentTableGroup = TableGroup<'Id'>;
export interface LegionTreasureSharePercentTable extends Table<LegionTreasureSharePercentConfig, LegionTreasureSharePercentTableGroup> {
  Get_id(id: Key): Rows<LegionTreasureSharePercentConfig>;
}
export const [GetLegionTreasureSharePercentTable, LoadLegionTreasureSharePercentTable] = defineTable<LegionTreasureSharePercentTable>('legionTreasureSharePercent.json', 'Id RankingStart RankingEnd SharePercent ExRewardItemID:list ExRewardCount:list Mailid', 'Get_id');

/**
 * Has the same fields as PvpRefreshCostConfig and TeamUpRefreshCostConfig. TypeScript compares
 * types by shape, so a row from one of these tables is accepted where a row from another is
 * expected, and a mix-up shows only in the values.
 */
export type LegionRefreshCostConfig = Readonly<{
  Id: number; TimesStart: number; TimesEnd: number; ItemID: number; ItemCount: number;
}>;
export type LegionRefreshCostTableGroup = TableGroup<'Id'>;
export interface LegionRefreshCostTable extends Table<LegionRefreshCostConfig, LegionRefreshCostTableGroup> {
  /**
   * Takes the row Id, not a number of times. To find the row for the 4th time, compare 4 with
   * TimesStart and TimesEnd, which fits a row running from 3 to 5.
   */
  Get_id(id: Key): Rows<LegionRefreshCostConfig>;
}
export const [GetLegionRefreshCostTable, LoadLegionRefreshCostTable] = defineTable<LegionRefreshCostTable>('legionRefreshCost.json', 'Id TimesStart TimesEnd ItemID ItemCount', 'Get_id');

/**
 * The table is called PvpConfig, so its row type ends in a second Config. A setting is not a field
 * of its own: its number is in Value on the row whose Key matches.
 */
export type PvpConfigConfig = Readonly<{
  Id: number; Key: string; Value: number;
}>;
export type PvpConfigTableGroup = TableGroup<'Key'>;
export interface PvpConfigTable extends Table<PvpConfigConfig, PvpConfigTableGroup> {
  Get_key(key: Key): Rows<PvpConfigConfig>;
}
export const [GetPvpConfigTable, LoadPvpConfigTable] = defineTable<PvpConfigTable>('pvpConfig.json', 'Id Key:text Value', 'Get_key');

/**
 * Score is a List, so it can't be compared with a number directly and its elements have to be
 * taken out first. NpcPetMinLevel and NpcPetMaxLevel, by contrast, are two plain numbers.
 */
export type PvpScoresectionConfig = Readonly<{
  Id: number; Section_icon: string; Section: string; Score: List; NpcPetMinLevel: number; NpcPetMaxLevel: number; Rewardid: List;
  Rewardnum: List; Mail_id: number;
}>;
export type PvpScoresectionTableGroup = TableGroup<'Section'>;
export interface PvpScoresectionTable extends Table<PvpScoresectionConfig, PvpScoresectionTableGroup> {
  /**
   * Section is a text column, so the argument is the section text and not the row Id or a score.
   */
  Get_section(section: Key): Rows<PvpScoresectionConfig>;
}
export const [GetPvpScoresectionTable, LoadPvpScoresectionTable] = defineTable<PvpScoresectionTable>('pvpScoresection.json', 'Id Section_icon:text Section:text Score:list NpcPetMinLevel NpcPetMaxLevel Rewardid:list Rewardnum:list Mail_id', 'Get_section');

/**
 * UsingRewardid and UsingRewardnum are fields apart from Rewardid and Rewardnum, so reading one
 * pair does not cover the other. All four are required by the type, which means code can't use a
 * missing field as a sign that there is no reward.
 */
export type PvpRankRewardConfig = Readonly<{
  Id: number; Rank_up: number; Rank_down: number; Rewardid: List; Rewardnum: List; UsingRewardid: List; UsingRewardnum: List;
  Mail_id: number;
}>;
/**
 * TableGroup without a type argument declares no lookup key. The interface then adds no getter and
 * defineTable gets no third argument, so giving this table a key means changing all three places.
 */
export type PvpRankRewardTableGroup = TableGroup;
export interface PvpRankRewardTable extends Table<PvpRankRewardConfig, PvpRankRewardTableGroup> {}
export const [GetPvpRankRewardTable, LoadPvpRankRewardTable] = defineTable<PvpRankRewardTable>('pvpRankReward.json', 'Id Rank_up Rank_down Rewardid:list Rewardnum:list UsingRewardid:list UsingRewardnum:list Mail_id');

/**
 * Count is a number and serves as the lookup key, while RewardItemCount is a List that belongs to
 * the reward. Mixing them up is a type error only where the use depends on number or List.
 */
export type AssistKivaronRewardsConfig = Readonly<{
  Id: number; Count: number; RewardItemID: List; RewardItemCount: List;
}>;
export type AssistKivaronRewardsTableGroup = TableGroup<'Count'>;
export interface AssistKivaronRewardsTable extends Table<AssistKivaronRewardsConfig, AssistKivaronRewardsTableGroup> {
  Get_count(count: Key): Rows<AssistKivaronRewardsConfig>;
}
export const [GetAssistKivaronRewardsTable, LoadAssistKivaronRewardsTable] = defineTable<AssistKivaronRewardsTable>('assistKivaronRewards.json', 'Id Count RewardItemID:list RewardItemCount:list', 'Get_count');

/**
 * Matches LegionRefreshCostConfig field by field but is declared on its own, so a column added to
 * one does not appear in the other.
 */
export type PvpRefreshCostConfig = Readonly<{
  Id: number; TimesStart: number; TimesEnd: number; ItemID: number; ItemCount: number;
}>;
export type PvpRefreshCostTableGroup = TableGroup<'Id'>;
export interface PvpRefreshCostTable extends Table<PvpRefreshCostConfig, PvpRefreshCostTableGroup> {
  Get_id(id: Key): Rows<PvpRefreshCostConfig>;
}
export const [GetPvpRefreshCostTable, LoadPvpRefreshCostTable] = defineTable<PvpRefreshCostTable>('pvpRefreshCost.json', 'Id TimesStart TimesEnd ItemID ItemCount', 'Get_id');

/**
 * Value has one type for the whole table, so a setting used as a switch is still a number and has
 * to be compared with a number.
 */
export type TreasureConfigConfig = Readonly<{
  Id: number; Key: string; Value: number;
}>;
export type TreasureConfigTableGroup = TableGroup<'Key'>;
export interface TreasureConfigTable extends Table<TreasureConfigConfig, TreasureConfigTableGroup> {
  Get_key(key: Key): Rows<TreasureConfigConfig>;
}
export const [GetTreasureConfigTable, LoadTreasureConfigTable] = defineTable<TreasureConfigTable>('treasureConfig.json', 'Id Key:text Value', 'Get_key');

/**
 * RewardItemID is a single number while RandomItemCount is a List, so the counts have no item id
 * each. Code written for tables with parallel id and count lists does not fit these rows.
 */
export type TreasureTasksConfig = Readonly<{
  Id: number; TaskName: string; TaskStar: number; TaskTime: number; NeedPetNum: number; ConditionGroup: number; Prob: number;
  RewardItemID: number; RandomItemCount: List;
}>;
export type TreasureTasksTableGroup = TableGroup<'TaskStar'>;
export interface TreasureTasksTable extends Table<TreasureTasksConfig, TreasureTasksTableGroup> {
  /**
   * The types allow several rows with the same TaskStar. ConditionGroup and Prob are not part of
   * the key, so any choice by them has to be made on the rows returned.
   */
  Get_taskStar(taskStar: Key): Rows<TreasureTasksConfig>;
}
export const [GetTreasureTasksTable, LoadTreasureTasksTable] = defineTable<TreasureTasksTable>('treasureTasks.json', 'Id TaskName:text TaskStar TaskTime NeedPetNum ConditionGroup Prob RewardItemID RandomItemCount:list', 'Get_taskStar');

/**
 * Playerlevel is an ordinary column and the getter takes Id. A player level can be passed to
 * Get_id only if the data gives both columns the same value; otherwise the rows have to be
 * compared by Playerlevel.
 */
export type CompleteTasksWithDiamondsConfig = Readonly<{
  Id: number; Playerlevel: number; CostItemID: number; ItemCount: number; FreeTimesPerDay: number;
}>;
export type CompleteTasksWithDiamondsTableGroup = TableGroup<'Id'>;
export interface CompleteTasksWithDiamondsTable extends Table<CompleteTasksWithDiamondsConfig, CompleteTasksWithDiamondsTableGroup> {
  Get_id(id: Key): Rows<CompleteTasksWithDiamondsConfig>;
}
export const [GetCompleteTasksWithDiamondsTable, LoadCompleteTasksWithDiamondsTable] = defineTable<CompleteTasksWithDiamondsTable>('completeTasksWithDiamonds.json', 'Id Playerlevel CostItemID ItemCount FreeTimesPerDay', 'Get_id');

export type FriendConfigConfig = Readonly<{
  Id: number; Key: string; Value: number;
}>;
export type FriendConfigTableGroup = TableGroup<'Key'>;
export interface FriendConfigTable extends Table<FriendConfigConfig, FriendConfigTableGroup> {
  Get_key(key: Key): Rows<FriendConfigConfig>;
}
export const [GetFriendConfigTable, LoadFriendConfigTable] = defineTable<FriendConfigTable>('friendConfig.json', 'Id Key:text Value', 'Get_key');

/**
 * These are the rows of the SkyTower table. The rows of SkyTowerConfigTable have the type
 * SkyTowerConfigConfig, so the shorter name is the wrong import for code that reads settings.
 */
export type SkyTowerConfig = Readonly<{
  /**
   * IsBoss is a number and not a boolean, so a strict comparison with true does not compile. The
   * PassExtend lists are separate from the PassReward lists and have to be read on their own.
   */
  Id: number; ShowPetId: number; IsBoss: number; PassReward: List; PassRewardNum: List; PassExtendReward: List; PassExtendRewardNum: List;
  KeyId: List; KeyDropPr: List; HangupKeyId: List; HangupKeyCount: List; HangupKeyRate: List;
}>;
export type SkyTowerTableGroup = TableGroup;
export interface SkyTowerTable extends Table<SkyTowerConfig, SkyTowerTableGroup> {}
/**
 * The column list runs over a line break inside the backticks, and the call ends after it because
 * this table has no getter names to pass.
 */
export const [GetSkyTowerTable, LoadSkyTowerTable] = defineTable<SkyTowerTable>('skyTower.json', `Id ShowPetId IsBoss PassReward:list PassRewardNum:list PassExtendReward:list PassExtendRewardNum:list KeyId:list KeyDropPr:list
  HangupKeyId:list HangupKeyCount:list HangupKeyRate:list`);

/**
 * The stats come in three sets with the endings _init, _seer and _grow, and each set covers Hp,
 * Atk, Def, Matk, Mdef and Speed. To keep the sets alike, a new stat needs three fields here and
 * three names in the column list.
 */
export type SkyTowerMonstersConfig = Readonly<{
  Id: number; TowerFloor: number; PetId: number; Monsterlv: number; Star: number; Readpar: number; Equip: number; Equiplevel: number;
  WakeupLv: number; Hp_init: number; Atk_init: number; Def_init: number; Matk_init: number; Mdef_init: number; Speed_init: number;
  Hp_seer: number; Atk_seer: number; Def_seer: number; Matk_seer: number; Mdef_seer: number; Speed_seer: number; Hp_grow: number;
  /**
   * Skill_list and Skill_list2 are single numbers despite their names, and they stand without
   * :list in the column list. Looping over them as lists would not compile.
   */
  Atk_grow: number; Def_grow: number; Matk_grow: number; Mdef_grow: number; Speed_grow: number; Skill_list: number; Skill_list2: number;
  Features: number; Ability: string; Character: number; Mega_item: number;
}>;
export type SkyTowerMonstersTableGroup = TableGroup<'TowerFloor'>;
export interface SkyTowerMonstersTable extends Table<SkyTowerMonstersConfig, SkyTowerMonstersTableGroup> {
  /**
   * Searches by TowerFloor, which is a column apart from Id. The types allow several monsters on
   * one floor, so a caller should handle more than one row.
   */
  Get_towerFloor(towerFloor: Key): Rows<SkyTowerMonstersConfig>;
}
export const [GetSkyTowerMonstersTable, LoadSkyTowerMonstersTable] = defineTable<SkyTowerMonstersTable>('skyTowerMonsters.json', `Id TowerFloor PetId Monsterlv Star Readpar Equip Equiplevel WakeupLv Hp_init Atk_init Def_init Matk_init Mdef_init Speed_init Hp_seer
  Atk_seer Def_seer Matk_seer Mdef_seer Speed_seer Hp_grow Atk_grow Def_grow Matk_grow Mdef_grow Speed_grow Skill_list Skill_list2 Features
  Ability:text Character Mega_item`, 'Get_towerFloor');

export type SkyTowerConfigConfig = Readonly<{
  Id: number; Key: string; Value: number;
}>;
export type SkyTowerConfigTableGroup = TableGroup<'Key'>;
export interface SkyTowerConfigTable extends Table<SkyTowerConfigConfig, SkyTowerConfigTableGroup> {
  Get_key(key: Key): Rows<SkyTowerConfigConfig>;
}
export const [GetSkyTowerConfigTable, LoadSkyTowerConfigTable] = defineTable<SkyTowerConfigTable>('skyTowerConfig.json', 'Id Key:text Value', 'Get_key');

/**
 * Has the same three fields as PlantationGroundUnlockConfig, but this table declares no getter
 * while that one offers Get_id. Code that looks up an unlock row by Id can't be shared between
 * them as it stands.
 */
export type BoxListUnlockConfig = Readonly<{
  Id: number; Consume: number; Count: number;
}>;
export type BoxListUnlockTableGroup = TableGroup;
export interface BoxListUnlockTable extends Table<BoxListUnlockConfig, BoxListUnlockTableGroup> {}
export const [GetBoxListUnlockTable, LoadBoxListUnlockTable] = defineTable<BoxListUnlockTable>('boxListUnlock.json', 'Id Consume Count');

/**
 * Count is a List in these rows but a plain number in OpenBoxWithDiamondConfig, although both also
 * carry a numeric BoxType.
 */
export type SkyTowerBoxConfig = Readonly<{
  Id: number; BoxType: number; ItemID: number; Count: List; Rate: number;
}>;
export type SkyTowerBoxTableGroup = TableGroup<'BoxType'>;
export interface SkyTowerBoxTable extends Table<SkyTowerBoxConfig, SkyTowerBoxTableGroup> {
  /**
   * Rate is stored on each row and is not part of the key. Code that chooses among the entries of
   * a BoxType by Rate needs all the rows returned and not just the first.
   */
  Get_boxType(boxType: Key): Rows<SkyTowerBoxConfig>;
}
export const [GetSkyTowerBoxTable, LoadSkyTowerBoxTable] = defineTable<SkyTowerBoxTable>('skyTowerBox.json', 'Id BoxType ItemID Count:list Rate', 'Get_boxType');

/**
 * RankRange is one List, where LegionTreasureSharePercentConfig uses two number fields. A rank
 * comparison written for the two fields can't read these rows unchanged.
 */
export type SkyTowerRankingConfig = Readonly<{
  Id: number; ServerRange: number; RankRange: List; RewardId: List; RewardNum: List;
}>;
export type SkyTowerRankingTableGroup = TableGroup<'ServerRange'>;
export interface SkyTowerRankingTable extends Table<SkyTowerRankingConfig, SkyTowerRankingTableGroup> {
  Get_serverRange(serverRange: Key): Rows<SkyTowerRankingConfig>;
}
export const [GetSkyTowerRankingTable, LoadSkyTowerRankingTable] = defineTable<SkyTowerRankingTable>('skyTowerRanking.json', 'Id ServerRange RankRange:list RewardId:list RewardNum:list', 'Get_serverRange');

export type OpenBoxWithDiamondConfig = Readonly<{
  Id: number; BoxType: number; Times: number; Consume: number; Count: number;
}>;
/**
 * The one key joins BoxType and Times, so there is no getter for a BoxType alone. Listing what a
 * box type offers means filtering the rows.
 */
export type OpenBoxWithDiamondTableGroup = TableGroup<'BoxType_times'>;
export interface OpenBoxWithDiamondTable extends Table<OpenBoxWithDiamondConfig, OpenBoxWithDiamondTableGroup> {
  /**
   * For BoxType 1 and Times 10 the call is (1, 10). Reversing the two compiles as well, but asks
   * for BoxType 10.
   */
  Get_boxType_times(boxType: Key, times: Key): Rows<OpenBoxWithDiamondConfig>;
}
export const [GetOpenBoxWithDiamondTable, LoadOpenBoxWithDiamondTable] = defineTable<OpenBoxWithDiamondTable>('openBoxWithDiamond.json', 'Id BoxType Times Consume Count', 'Get_boxType_times');

export type PlantationGroundUnlockConfig = Readonly<{
  Id: number; Consume: number; Count: number;
}>;
export type PlantationGroundUnlockTableGroup = TableGroup<'Id'>;
export interface PlantationGroundUnlockTable extends Table<PlantationGroundUnlockConfig, PlantationGroundUnlockTableGroup> {
  Get_id(id: Key): Rows<PlantationGroundUnlockConfig>;
}
export const [GetPlantationGroundUnlockTable, LoadPlantationGroundUnlockTable] = defineTable<PlantationGroundUnlockTable>('plantationGroundUnlock.json', 'Id Consume Count', 'Get_id');

/**
 * DisplayFlag is text in spite of its name. In a plain condition any non-empty string counts as
 * true, even "0" or "false", so it has to be compared with the expected text.
 */
export type SeedStateDisplayConfig = Readonly<{
  Id: number; TimeInterval: List; DisplayFlag: string;
}>;
export type SeedStateDisplayTableGroup = TableGroup<'Id'>;
export interface SeedStateDisplayTable extends Table<SeedStateDisplayConfig, SeedStateDisplayTableGroup> {
  Get_id(id: Key): Rows<SeedStateDisplayConfig>;
}
export const [GetSeedStateDisplayTable, LoadSeedStateDisplayTable] = defineTable<SeedStateDisplayTable>('seedStateDisplay.json', 'Id TimeInterval:list DisplayFlag:text', 'Get_id');

export type PlantationConfigConfig = Readonly<{
  Id: number; Key: string; Value: number;
}>;
export type PlantationConfigTableGroup = TableGroup<'Key'>;
export interface PlantationConfigTable extends Table<PlantationConfigConfig, PlantationConfigTableGroup> {
  Get_key(key: Key): Rows<PlantationConfigConfig>;
}
export const [GetPlantationConfigTable, LoadPlantationConfigTable] = defineTable<PlantationConfigTable>('plantationConfig.json', 'Id Key:text Value', 'Get_key');

/**
 * The spelling RewadItemCount is used in both the row type and the column list. Callers have to
 * write it the same way, and a rename has to cover both places.
 */
export type TeamTreasureConfig = Readonly<{
  Id: number; TotalBattleCount: number; RewardItemID: List; RewadItemCount: List;
}>;
export type TeamTreasureTableGroup = TableGroup<'TotalBattleCount'>;
export interface TeamTreasureTable extends Table<TeamTreasureConfig, TeamTreasureTableGroup> {
  Get_totalBattleCount(totalBattleCount: Key): Rows<TeamTreasureConfig>;
}
export const [GetTeamTreasureTable, LoadTeamTreasureTable] = defineTable<TeamTreasureTable>('teamTreasure.json', 'Id TotalBattleCount RewardItemID:list RewadItemCount:list', 'Get_totalBattleCount');

export type TeamUpRefreshCostConfig = Readonly<{
  Id: number; TimesStart: number; TimesEnd: number; ItemID: number; ItemCount: number;
}>;
/**
 * Unlike the Legion and Pvp refresh cost tables, this one has no Id key, so code meant for all
 * three can't rely on Get_id.
 */
export type TeamUpRefreshCostTableGroup = TableGroup;
export interface TeamUpRefreshCostTable extends Table<TeamUpRefreshCostConfig, TeamUpRefreshCostTableGroup> {}
export const [GetTeamUpRefreshCostTable, LoadTeamUpRefreshCostTable] = defineTable<TeamUpRefreshCostTable>('teamUpRefreshCost.json', 'Id TimesStart TimesEnd ItemID ItemCount');

/**
 * Value is a List, as in LegionConfigConfig, and the two row types are interchangeable to the
 * compiler. The Key texts are what tells their settings apart.
 */
export type TeamUpConfigConfig = Readonly<{
  Id: number; Key: string; Value: List;
}>;
export type TeamUpConfigTableGroup = TableGroup<'Key'>;
export interface TeamUpConfigTable extends Table<TeamUpConfigConfig, TeamUpConfigTableGroup> {
  Get_key(key: Key): Rows<TeamUpConfigConfig>;
}
export const [GetTeamUpConfigTable, LoadTeamUpConfigTable] = defineTable<TeamUpConfigTable>('teamUpConfig.json', 'Id Key:text Value:list', 'Get_key');

/**
 * Repeats the fields of PvpRankRewardConfig as an independent declaration. The compiler accepts
 * either row for the other, so passing rows from the wrong table raises no type error.
 */
export type TeamUpRankRewardConfig = Readonly<{
  Id: number; Rank_up: number; Rank_down: number; Rewardid: List; Rewardnum: List; UsingRewardid: List; UsingRewardnum: List;
  Mail_id: number;
}>;
export type TeamUpRankRewardTableGroup = TableGroup;
export interface TeamUpRankRewardTable extends Table<TeamUpRankRewardConfig, TeamUpRankRewardTableGroup> {}
export const [GetTeamUpRankRewardTable, LoadTeamUpRankRewardTable] = defineTable<TeamUpRankRewardTable>('teamUpRankReward.json', 'Id Rank_up Rank_down Rewardid:list Rewardnum:list UsingRewardid:list UsingRewardnum:list Mail_id');

export type ExpeditionRewardsConfig = Readonly<{
  Id: number; PassFloor: number; RewardItemID: List; RewardItemCount: List;
}>;
export type ExpeditionRewardsTableGroup = TableGroup<'PassFloor'>;
export interface ExpeditionRewardsTable extends Table<ExpeditionRewardsConfig, ExpeditionRewardsTableGroup> {
  Get_passFloor(passFloor: Key): Rows<ExpeditionRewardsConfig>;
}
export const [GetExpeditionRewardsTable, LoadExpeditionRewardsTable] = defineTable<ExpeditionRewardsTable>('expeditionRewards.json', 'Id PassFloor RewardItemID:list RewardItemCount:list', 'Get_passFloor');

/**
 * Type, Range and Rate are not lookup keys. Selecting entries by Type means filtering rows, since
 * Get_id takes the row Id alone.
 */
export type ExpeditionDepotConfig = Readonly<{
  Id: number; Type: number; Range: List; Buff: List; Rate: number; Desc: string;
}>;
export type ExpeditionDepotTableGroup = TableGroup<'Id'>;
export interface ExpeditionDepotTable extends Table<ExpeditionDepotConfig, ExpeditionDepotTableGroup> {
  Get_id(id: Key): Rows<ExpeditionDepotConfig>;
}
export const [GetExpeditionDepotTable, LoadExpeditionDepotTable] = defineTable<ExpeditionDepotTable>('expeditionDepot.json', 'Id Type Range:list Buff:list Rate Desc:text', 'Get_id');

/**
 * These are the rows of the ExpeditionWar table, while the settings table below has rows of type
 * ExpeditionWarConfigConfig. CpRate is one number but CpRateUpDown is a List, and IsDepot is a
 * number to be compared as such.
 */
export type ExpeditionWarConfig = Readonly<{
  Id: number; CpRate: number; CpRateUpDown: List; PetNum: number; LvRate: number; IsDepot: number; PassReward: List; PassRewardNum: List;
}>;
export type ExpeditionWarTableGroup = TableGroup<'Id'>;
export interface ExpeditionWarTable extends Table<ExpeditionWarConfig, ExpeditionWarTableGroup> {
  Get_id(id: Key): Rows<ExpeditionWarConfig>;
}
export const [GetExpeditionWarTable, LoadExpeditionWarTable] = defineTable<ExpeditionWarTable>('expeditionWar.json', 'Id CpRate CpRateUpDown:list PetNum LvRate IsDepot PassReward:list PassRewardNum:list', 'Get_id');

export type ExpeditionWarConfigConfig = Readonly<{
  Id: number; Key: string; Value: number;
}>;
export type ExpeditionWarConfigTableGroup = TableGroup<'Key'>;
export interface ExpeditionWarConfigTable extends Table<ExpeditionWarConfigConfig, ExpeditionWarConfigTableGroup> {
  Get_key(key: Key): Rows<ExpeditionWarConfigConfig>;
}
/**
 * The file name differs from expeditionWar.json only in its ending. Swapping the two would hand
 * this column list, with Key and Value, to rows of another shape.
 */
export const [GetExpeditionWarConfigTable, LoadExpeditionWarConfigTable] = defineTable<ExpeditionWarConfigTable>('expeditionWarConfig.json', 'Id Key:text Value', 'Get_key');
