/*
 * Answers questions about the game's configuration, so that callers pass an id or a key and
 * needn't know which table holds the answer. `Get` finds a single row by its id, while the `Get_…`
 * lookups give a list of rows, from which `?.[0]` takes the first. A missing row usually comes out
 * as undefined, so callers must allow for that; a few functions put a fallback such as 0 in its
 * place. Results depend on the arguments and tables alone, except for the VIP privilege, which
 * also reads the current player.
 */
import { player } from '@/framework/above.ts';
import { ConfigHelper } from '@/framework/config-helper.ts';
import { TaskType } from '../enums.ts';
import {
  GetAchievementTotalRewardsTable,
  GetActivity_nameTable,
  GetBallExchangeTable,
  GetCard_rewardTable,
  GetCatchEventFirstWinTable,
  GetCatchMapTable,
  GetCatchRandomEventGroupTable,
  GetExpeditionWarTable,
  GetExplainTable,
  GetGashaponluckyTable,
  GetGashaponTable,
  GetGetgashaponTable,
  GetKivamartTable,
  GetLoadingtipTable,
  GetMinganciTable,
  GetPlayerExpTable,
  GetPvpScoresectionTable,
  GetRolemodeTable,
  GetShopconfigTable,
  GetSystem_messageTable,
  GetTaskTable,
  GetTeamUpConfigTable,
  GetTovani_rechargeTable,
  GetTreasureTasksTable,
  GetVip_extra_rewardTable,
  GetVipdescTable,
  GetVipprivilegeTable,
} from '../tables/index.ts';

// Texts and settings
export const getExplain = (topic: string) => GetExplainTable().Get_des(topic);
export const getSystemMsg = (id: number) => GetSystem_messageTable().Get(id);
export const getLoadingTip = (id: number) => GetLoadingtipTable().Get(id)?.Content;
/**
 * This is a count of rows, not the highest id. Drawing an id from 1 up to it works for
 * `getLoadingTip` only while the ids have no gaps.
 */
export const loadingTipsSize = () => GetLoadingtipTable()._Datas.size;
/**
 * The `??` turns a null into undefined, so callers have one empty value to test for.
 */
export const getGlobalTableParam = (key: string) => ConfigHelper.getGlobalConfigNumArr(key) ?? undefined;
/** Player levels at which battle-team slots open. */
export const getBattleTeamUnlock = () => getGlobalTableParam('battleTeamUnlockLevels');
/** The words that names and messages must not hold. */
export const getSensorWords = (): string[] =>
  GetMinganciTable().all().flatMap((row) => row.Words.split('|')).filter((word) => word !== '');

// Tasks and play modes
export const getTaskInfo = (task: number) => GetTaskTable().Get(task);
/**
 * Gives all reward rows of a task type; the four functions below differ only in the type they
 * pass.
 */
const totalRewards = (type: number) => GetAchievementTotalRewardsTable().Get_taskType(type);
export const getAchievementTotalRewards = () => totalRewards(TaskType.成就);
export const getDailyTaskTotalReward = () => totalRewards(TaskType.日常);
export const getWeeklyTaskTotalReward = () => totalRewards(TaskType.周常);
export const getPvpTaskTotalReward = () => totalRewards(TaskType.竞技场);
export const getTreasureInfo = (task: number) => GetTreasureTasksTable().Get(task);
export const getExpeditionWarInfo = (id: number) => GetExpeditionWarTable().Get(id);
export const getTeamUpConfig = (key: string) => GetTeamUpConfigTable().Get_key(key)?.[0]?.Value;
export const GetPvpScoresectionCfg = (id: number) => GetPvpScoresectionTable().Get(id);
export const getRoleMode = (sex: number) => GetRolemodeTable().Get_sex(sex)?.[0];

// Catching
export const getMapCfg = (map: number) => GetCatchMapTable().Get(map);
export const getMapName = (map: number) => getMapCfg(map)?.MapName;
export const getCatchEventInfo = (id: number) => GetCatchRandomEventGroupTable().Get(id);
/**
 * The row id is fixed: this reads row 1 and ignores any others.
 */
export const getCatchEventFirstWin = () => GetCatchEventFirstWinTable().Get(1);

// Shops and gacha
export const getShopItemInfo = (goods: number) => GetKivamartTable().Get_shopid(goods)?.[0];
export const getShopConfig = (shop: number) => GetShopconfigTable().Get(shop);
export const getShops = () => GetShopconfigTable().all();
export const getRechargeInfo = (wares: string) => GetTovani_rechargeTable().Get_wares_id(wares)?.[0];
export const GetBallExchangeInfo = (consumed: number) => GetBallExchangeTable().Get_consumedID(consumed);
export const getKivaronNiuDanType = (generation: number) => GetGashaponluckyTable().Get_gen(generation)?.[0];
export const GetGashaponName = (machine: number) => GetGashaponluckyTable().Get_typeid(machine)?.[0]?.Name;
/**
 * Returns the whole list of the machine's rows, unlike `GetGashaponName`, which takes a field of
 * the first.
 */
export const getGashaponPreview = (machine: number) => GetGashaponTable().Get_Order(machine);
/** The goods that sell what a draw costs. */
export const GetGashaponShopItemInfo = (draw: number) =>
  GetKivamartTable().Get_itemid(GetGetgashaponTable().Get_type(draw)?.[0]?.Reduceitemid);

// VIP and activities
export const GetCardRewardInfo = (card: number) => GetCard_rewardTable().Get_card_type(card)?.[0];
export const getVipExtraReward = (level: number) => GetVip_extra_rewardTable().Get(level);
/**
 * The table has a column for each level, so level 3 reads `VIP3` from all rows. Empty cells are
 * dropped, so a position in the result needn't match the row's position in the table.
 */
export const getVipDesc = (level: number): string[] => GetVipdescTable().all().map((row) => row[`VIP${level}`]).filter((text) => !!text);
/** What the player's VIP level grants. */
export function getVipPrivilege(key: string): number | undefined {
  const row = GetVipprivilegeTable().Get_KEY(key)?.[0];
  // The VIP level is read at the time of the call, so a result that was kept can be out of date
  // after the level changes.
  if (row) return ConfigHelper.getVipprivilegeByLv(row, player.vip());
  console.warn(`${key} not found`);
  // An unknown key counts as a privilege of 0, so callers can go on calculating after the warning.
  return 0;
}
/**
 * The activity type whose name is set in code: `getActivityName` doesn't consult the table for it.
 */
const PRIVILEGE_CARDS = 1001;
export const getActivity = (type: number) => GetActivity_nameTable().Get_typeid(type)?.[0];
export const getActivityName = (type: number) => (type === PRIVILEGE_CARDS ? '特权礼包' : getActivity(type)?.Activity_name);

// Player levels
/** Experience at a level's end. */
export const getPlayerLvTotalExp = (level: number): number => (level > 0 && GetPlayerExpTable().Get(level)?.TotalExp) || 0;
/** The level that the experience lies in. */
export function getLvInfoByExp(exp: number) {
  const rows = GetPlayerExpTable().all();
  // Relies on rows in ascending order of `TotalExp`. The comparison is strict because a level's
  // total already belongs to the next level: with totals of 100 and 250, 99 gives the first row
  // and 100 the second. From 250 on nothing matches, and the last row stands for the highest
  // level.
  return rows.find((row) => row.TotalExp > exp) ?? rows.at(-1);
}
