import { ItemId } from '@/framework/ids.ts';
import { ShopType } from '../enums.ts';
import { GetBallExchangeTable, GetExchangeTable, GetGashaponTable, GetGashaponluckyTable, GetGetgashaponTable, GetKivamartTable, GetShopconfigTable, type KivamartConfig } from '../tables/index.ts';
import { arr2Cost, type CostEntry } from './costs.ts';
import { getPrivilegeAt } from './vip.ts';

const LIMITED_REQUIREMENT = 2;
/** Most that a player can buy at once of goods without a limit. */
export const MAX_PURCHASE_COUNT = 999;

/** A shop's goods in the order in which it shows them. */
export const getShopGoods = (shop: number): KivamartConfig[] => [...(GetKivamartTable().Get_shoptype(shop) ?? [])].sort((a, b) => a.Group - b.Group);

/** Price of `count` purchases, beginning with the currency that the shop shows; undefined for goods that aren't for sale. */
export function getShopCost(goods: KivamartConfig, count = 1): CostEntry[] | undefined {
  const price = arr2Cost(goods.Buytype, goods.Buynum);
  return price?.length ? price.map(({ id, num }) => ({ id, num: num * count })) : undefined;
}

export const isShopGoodsLimited = (goods: KivamartConfig): boolean => goods.Requirement === LIMITED_REQUIREMENT;
/** How many of these goods the player can buy at once. `bought`: how many they have bought already. */
export const getPurchasesLeft = (goods: KivamartConfig, bought: number): number =>
  isShopGoodsLimited(goods) ? Math.max(0, goods.Mingara - bought) : MAX_PURCHASE_COUNT;

export function getShopRefreshCost(shop: number): CostEntry | undefined {
  const row = GetShopconfigTable().Get(shop);
  return row && row.Consumenum > 0 ? { id: row.Consumeid, num: row.Consumenum } : undefined;
}

const REFRESH_PRIVILEGES: Record<number, string> = {
  [ShopType.友好商店]: 'FriendsMartRefreshTimes',
  [ShopType.放生商店]: 'FreeMartRefreshTimes',
  [ShopType.爬塔商店]: 'SkytowerMartRefreshTimes',
  [ShopType.种植商店]: 'PlantMartRefreshTimes',
  [ShopType.捕虫商店]: 'CatchingInsectsMartRefreshTimes',
  [ShopType.联赛商店]: 'LeagueMatchMartRefreshTimes',
  [ShopType.组队商店]: 'TeamMartRefreshTimes',
  [ShopType.道馆商店]: 'DaoguanMartRefreshTimes',
};
/** Refreshes per day that a VIP level allows; undefined for shops that can't be refreshed. */
export const getMaxShopRefreshes = (shop: number, vip: number): number | undefined => (REFRESH_PRIVILEGES[shop] ? getPrivilegeAt(REFRESH_PRIVILEGES[shop], vip) : undefined);

/** Price of `count` of an item at the exchange; undefined for items that the exchange doesn't offer. */
export function getExchangeCost(item: number, count: number): CostEntry | undefined {
  const row = GetExchangeTable().Get_itemID(item)?.[0];
  return row && row.ExchangeNum > 0 ? { id: row.CurrencyID, num: Math.ceil((count * row.CurrencyPrice) / row.ExchangeNum) } : undefined;
}
const DEFAULT_EXCHANGE_PRIVILEGE = 'KivaBallMartLimitCurrencyExchange';
/** VIP privileges that set the daily limit of an item at the exchange. Other items have their limit in their own row. */
const EXCHANGE_PRIVILEGES: Record<number, string> = {
  [ItemId.金币]: DEFAULT_EXCHANGE_PRIVILEGE,
  [ItemId.集市币]: DEFAULT_EXCHANGE_PRIVILEGE,
  [ItemId.爬塔入场券]: 'SkyTowerTimes',
  [ItemId.远征入场券]: 'ExpeditionBuyTimes',
  [ItemId.竞技场PVP票子]: 'PvpChallengeTimes',
  [ItemId.道馆挑战券]: 'GymChallengeTimes',
  [ItemId.道馆训练券]: 'GymTrainTimes',
};
/** Daily limit of an item at the exchange. An item whose row sets no limit has that of the default privilege. */
export const getExchangeLimit = (item: number, vip: number): number =>
  (!EXCHANGE_PRIVILEGES[item] && GetExchangeTable().Get_itemID(item)?.[0]?.DailyMax) || getPrivilegeAt(EXCHANGE_PRIVILEGES[item] ?? DEFAULT_EXCHANGE_PRIVILEGE, vip);

export const getShopItemInfo = (goods: number) => GetKivamartTable().Get_shopid(goods)?.[0];
export const getShopConfig = (shop: number) => GetShopconfigTable().Get(shop);
export const getShops = () => GetShopconfigTable().all();
export const GetBallExchangeInfo = (consumed: number) => GetBallExchangeTable().Get_consumedID(consumed);
/** Row of the gacha machine for the pets of a generation. */
export const getKivaronNiuDanType = (generation: number) => GetGashaponluckyTable().Get_gen(generation)?.[0];
export const GetGashaponName = (machine: number) => GetGashaponluckyTable().Get_typeid(machine)?.[0]?.Name;
export const getGashaponPreview = (machine: number) => GetGashaponTable().Get_Order(machine);
/** Shop goods that sell the item which a gacha draw costs. */
export const GetGashaponShopItemInfo = (draw: number) =>
  GetKivamartTable().Get_itemid(GetGetgashaponTable().Get_type(draw)?.[0]?.Reduceitemid);
