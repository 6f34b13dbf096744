// Written by tools/tables/generate.ts from tools/tables/schema/shop.txt.
import { defineTable, type Key, type List, type Rows, type Table, type TableGroup } from '../table.ts';

/**
 * One row of card_reward.json. Readonly blocks assignment to a column at compile time only, and it
 * is shallow, so it promises nothing about the contents of the lists a row holds.
 */
export type Card_rewardConfig = Readonly<{
  /**
   * The types do not tie the length of Daily_item to that of Daily_num, nor Hungup_up_item to
   * Hungup_up_num. Code that walks two of these lists with one index has to cope with the second
   * being shorter.
   */
  Id: number; Card_type: number; Daily_item: List; Daily_num: List; Hungup_time: number; Hungup_up_item: List; Hungup_up_num: List;
  Hungup_other_up_num: number;
}>;
/**
 * The group uses the column's own spelling, Card_type, while the method lowers the first letter to
 * give Get_card_type. Renaming the column means changing both.
 */
export type Card_rewardTableGroup = TableGroup<'Card_type'>;
export interface Card_rewardTable extends Table<Card_rewardConfig, Card_rewardTableGroup> {
  Get_card_type(card_type: Key): Rows<Card_rewardConfig>;
}
/**
 * The type argument is erased at run time, so defineTable works from the strings alone: file name,
 * column spec and getter names. A bare column such as Id is a number in the row type, :list is a
 * List and :text is a string, so a column edited in one place must be edited in the other. The
 * result is destructured by position, getter first and loader second, so swapping the two names
 * would silently swap their roles.
 */
export const [GetCard_rewardTable, LoadCard_rewardTable] = defineTable<Card_rewardTable>('card_reward.json', 'Id Card_type Daily_item:list Daily_num:list Hungup_time Hungup_up_item:list Hungup_up_num:list Hungup_other_up_num', 'Get_card_type');

export type Vip_extra_rewardConfig = Readonly<{
  /**
   * Rows here have no Id column, so helper code that reads row.Id does not compile against this
   * type.
   */
  Vip_level: number; Gift_item: List; Gift_num: List;
}>;
/**
 * TableGroup falls back to its default argument because this table declares no lookup methods. The
 * defineTable call below leaves out its third string to match.
 */
export type Vip_extra_rewardTableGroup = TableGroup;
export interface Vip_extra_rewardTable extends Table<Vip_extra_rewardConfig, Vip_extra_rewardTableGroup> {}
export const [GetVip_extra_rewardTable, LoadVip_extra_rewardTable] = defineTable<Vip_extra_rewardTable>('vip_extra_reward.json', 'Vip_level Gift_item:list Gift_num:list');

export type Tovani_rechargeConfig = Readonly<{
  Id: number; Type_index: number; Wares_id: string; Platforms: List; Index: number; Name: string; Des: string; Icon: string;
  Crystal: number; Crystal_ex: number; Crystal_first: number; Crystal_buy: number; Rmb: number; Recharge_type: number;
  Month_card_days: number; Vip_exp: number; Month_crystal: number; Sdk_des: string; GoodName: string; Ex_reward_id: List;
  Ex_reward_num: List; RealWaresId: string; Describe: string;
}>;
export type Tovani_rechargeTableGroup = TableGroup<'Wares_id' | 'GoodName'>;
export interface Tovani_rechargeTable extends Table<Tovani_rechargeConfig, Tovani_rechargeTableGroup> {
  Get_wares_id(wares_id: Key): Rows<Tovani_rechargeConfig>;
  /**
   * Only the first letter of the column is lowered, so GoodName becomes Get_goodName with its N
   * intact. Property names are case-sensitive, and the same spelling has to appear in the getter
   * string.
   */
  Get_goodName(goodName: Key): Rows<Tovani_rechargeConfig>;
}
/**
 * The spec is a template literal that wraps, so the line break and the two spaces of indentation
 * are part of the string. Columns are therefore separated by runs of whitespace, not by exactly
 * one space: splitting "Rmb", newline, two spaces, "Recharge_type" on a single space would yield
 * "Rmb" with a trailing newline, an empty entry, and "Recharge_type". Reflowing the text is
 * harmless only while the separator is read as a run.
 */
export const [GetTovani_rechargeTable, LoadTovani_rechargeTable] = defineTable<Tovani_rechargeTable>('tovani_recharge.json', `Id Type_index Wares_id:text Platforms:list Index Name:text Des:text Icon:text Crystal Crystal_ex Crystal_first Crystal_buy Rmb
  Recharge_type Month_card_days Vip_exp Month_crystal Sdk_des:text GoodName:text Ex_reward_id:list Ex_reward_num:list RealWaresId:text
  Describe:text`, 'Get_wares_id Get_goodName');

export type Gift_pushConfig = Readonly<{
  Id: number; Push_type: number; Push_sub_type: number; Push_param: List; Pre_push: number; Is_multi_param: number; Effect_time: number;
  /**
   * Wares_id is text, as it is in the Tovani_recharge and Activity_gift rows, but this table
   * declares no getter for it. Finding a push by its ware means going through the rows.
   */
  Refresh_time: number; Is_delayed: number; Wares_id: string; Extra_multiple: number; Gift_item: List; Gift_num: List;
  Pet_piece_num: number; Image: string;
}>;
/**
 * An underscore both joins columns and occurs inside column names, so a group name cannot be split
 * on underscores alone. Push_type_push_sub_type has five parts but stands for two columns,
 * Push_type and Push_sub_type, which only becomes clear by matching it against the column list.
 */
export type Gift_pushTableGroup = TableGroup<'Push_type_push_sub_type' | 'Push_sub_type'>;
export interface Gift_pushTable extends Table<Gift_pushConfig, Gift_pushTableGroup> {
  /**
   * Both parameters have the type Key, so the compiler accepts them in either order. Pass them in
   * the order the method name gives: the Push_type value first, then the Push_sub_type value.
   */
  Get_push_type_push_sub_type(push_type: Key, push_sub_type: Key): Rows<Gift_pushConfig>;
  Get_push_sub_type(push_sub_type: Key): Rows<Gift_pushConfig>;
}
export const [GetGift_pushTable, LoadGift_pushTable] = defineTable<Gift_pushTable>('gift_push.json', `Id Push_type Push_sub_type Push_param:list Pre_push Is_multi_param Effect_time Refresh_time Is_delayed Wares_id:text Extra_multiple
  Gift_item:list Gift_num:list Pet_piece_num Image:text`, 'Get_push_type_push_sub_type Get_push_sub_type');

export type Activity_giftConfig = Readonly<{
  Id: number; Type: number; Idx: number; Condition: number; Param1: number; Wares_id: string; Item: List; Num: List;
}>;
/**
 * A lookup is declared in three places that must agree: this union, a method on the interface and
 * a name in the last string given to defineTable. Adding the method alone would let callers
 * compile, yet the name would never reach defineTable at run time.
 */
export type Activity_giftTableGroup = TableGroup<'Type' | 'Wares_id'>;
export interface Activity_giftTable extends Table<Activity_giftConfig, Activity_giftTableGroup> {
  Get_type(type: Key): Rows<Activity_giftConfig>;
  Get_wares_id(wares_id: Key): Rows<Activity_giftConfig>;
}
export const [GetActivity_giftTable, LoadActivity_giftTable] = defineTable<Activity_giftTable>('activity_gift.json', 'Id Type Idx Condition Param1 Wares_id:text Item:list Num:list', 'Get_type Get_wares_id');

/**
 * The table is itself called Shopconfig, so the Config suffix is doubled, and this type is a
 * single row rather than the whole table. Name and Shopname are separate text columns; the getter
 * is declared for Name.
 */
export type ShopconfigConfig = Readonly<{
  Id: number; Sorting: number; Name: string; Shopname: string; Currencyid: number; Refresh: number; Consumeid: number; Consumenum: number;
  /**
   * Btn_limit is a string although Show beside it is a number. Convert it before any numeric
   * comparison, since as strings "10" sorts before "9".
   */
  Btn_limit: string; Show: number;
}>;
export type ShopconfigTableGroup = TableGroup<'Name'>;
export interface ShopconfigTable extends Table<ShopconfigConfig, ShopconfigTableGroup> {
  Get_name(name: Key): Rows<ShopconfigConfig>;
}
export const [GetShopconfigTable, LoadShopconfigTable] = defineTable<ShopconfigTable>('shopconfig.json', 'Id Sorting Name:text Shopname:text Currencyid Refresh Consumeid Consumenum Btn_limit:text Show', 'Get_name');

export type KivamartConfig = Readonly<{
  /**
   * Buytype and Buynum are lists, unlike the neighbouring Shoptype and Subtype, which are plain
   * numbers. Comparing Buytype directly with a number does not work.
   */
  Id: number; Shopid: number; Shoptype: number; Subtype: number; Itemid: number; Itemnum: number; Givenum: number; Buytype: List;
  Buynum: List; Probability: number; Group: number; Requirement: number; Mingara: number; Maxgara: number; Level: number; Viplevel: number;
  Guildlevel: number; Discount: number; Shopdisplay: number;
}>;
export type KivamartTableGroup = TableGroup<'Shopid' | 'Shoptype' | 'Itemid'>;
export interface KivamartTable extends Table<KivamartConfig, KivamartTableGroup> {
  Get_shopid(shopid: Key): Rows<KivamartConfig>;
  Get_shoptype(shoptype: Key): Rows<KivamartConfig>;
  Get_itemid(itemid: Key): Rows<KivamartConfig>;
}
export const [GetKivamartTable, LoadKivamartTable] = defineTable<KivamartTable>('kivamart.json', `Id Shopid Shoptype Subtype Itemid Itemnum Givenum Buytype:list Buynum:list Probability Group Requirement Mingara Maxgara Level Viplevel
  Guildlevel Discount Shopdisplay`, 'Get_shopid Get_shoptype Get_itemid');

export type VipdescConfig = Readonly<{
  /**
   * The template key stands for a family of columns, VIP0, VIP1 and so on, each holding a string.
   * It accepts any number, so VIP99 type-checks although the spec names no such column; keep a
   * computed level within the range of the spec. ID does not match the pattern, which is why it
   * may be a number here.
   */
  ID: number; [column: `VIP${number}`]: string;
}>;
export type VipdescTableGroup = TableGroup;
export interface VipdescTable extends Table<VipdescConfig, VipdescTableGroup> {}
/**
 * VIP0..20:text is shorthand for a run of numbered columns, with one suffix covering the whole
 * run. Extending the run needs no change to the row type, because its key pattern sets no upper
 * bound.
 */
export const [GetVipdescTable, LoadVipdescTable] = defineTable<VipdescTable>('vipdesc.json', 'ID VIP0..20:text');

export type VipprivilegeConfig = Readonly<{
  /**
   * The same key pattern holds numbers here but strings in VipdescConfig, so row.VIP3 differs in
   * type between the two tables. KEY and Desc fall outside the pattern and can stay strings.
   */
  ID: number; KEY: string; Desc: string; [column: `VIP${number}`]: number;
}>;
export type VipprivilegeTableGroup = TableGroup<'KEY'>;
export interface VipprivilegeTable extends Table<VipprivilegeConfig, VipprivilegeTableGroup> {
  Get_KEY(kEY: Key): Rows<VipprivilegeConfig>;
}
/**
 * The run ends at 15 here and at 20 in vipdesc.json. A loop over levels that reads both tables
 * cannot use one bound: at level 16 the vipdesc spec names a column and this one does not.
 */
export const [GetVipprivilegeTable, LoadVipprivilegeTable] = defineTable<VipprivilegeTable>('vipprivilege.json', 'ID KEY:text Desc:text VIP0..15', 'Get_KEY');

export type AdvertisingConfig = Readonly<{
  Id: number; Type: number; Name: string; LimitedDaily: number; Des: string; Single_item: List; ExItemID: List; ExItemCount: List;
}>;
export type AdvertisingTableGroup = TableGroup<'Type'>;
export interface AdvertisingTable extends Table<AdvertisingConfig, AdvertisingTableGroup> {
  Get_type(type: Key): Rows<AdvertisingConfig>;
}
export const [GetAdvertisingTable, LoadAdvertisingTable] = defineTable<AdvertisingTable>('advertising.json', 'Id Type Name:text LimitedDaily Des:text Single_item:list ExItemID:list ExItemCount:list', 'Get_type');

export type GashaponConfig = Readonly<{
  /**
   * Ltemname is spelled the same way in the row type and in the spec. Correcting it in one place
   * alone would leave the type promising a column that the spec does not name.
   */
  RewardId: number; Order: number; ItemId: number; Ltemname: string; Quality: number; DropCount: number; Probability: number;
  Jackpot: number; JackpotPreview: number; Ifdebrist: number; Yield: number;
}>;
/**
 * Each combination of columns is its own entry, and having a combined lookup does not imply one
 * for its parts. Order_Quality is listed here, for example, but Quality alone is not, so a search
 * by quality without an order needs a walk over the rows.
 */
export type GashaponTableGroup = TableGroup<'Order' | 'Order_Quality' | 'Order_Jackpot' | 'Order_JackpotPreview' | 'Order_ItemId' | 'Order_Quality_Jackpot' | 'Jackpot' | 'ItemId'>;
export interface GashaponTable extends Table<GashaponConfig, GashaponTableGroup> {
  Get_Order(order: Key): Rows<GashaponConfig>;
  Get_Order_Quality(order: Key, quality: Key): Rows<GashaponConfig>;
  Get_Order_Jackpot(order: Key, jackpot: Key): Rows<GashaponConfig>;
  Get_Order_JackpotPreview(order: Key, jackpotPreview: Key): Rows<GashaponConfig>;
  Get_Order_ItemId(order: Key, itemId: Key): Rows<GashaponConfig>;
  /**
   * All three arguments share the type Key, so a mix-up compiles. Follow the name: for Order 2,
   * Quality 5 and Jackpot 1 the call is Get_Order_Quality_Jackpot(2, 5, 1).
   */
  Get_Order_Quality_Jackpot(order: Key, quality: Key, jackpot: Key): Rows<GashaponConfig>;
  Get_Jackpot(jackpot: Key): Rows<GashaponConfig>;
  Get_ItemId(itemId: Key): Rows<GashaponConfig>;
}
export const [GetGashaponTable, LoadGashaponTable] = defineTable<GashaponTable>('gashapon.json', 'RewardId Order ItemId Ltemname:text Quality DropCount Probability Jackpot JackpotPreview Ifdebrist Yield', 'Get_Order Get_Order_Quality Get_Order_Jackpot Get_Order_JackpotPreview Get_Order_ItemId Get_Order_Quality_Jackpot Get_Jackpot Get_ItemId');

export type GashaponluckyConfig = Readonly<{
  /**
   * Jackpot is a List in this table but a single number in GashaponConfig, so a comparison written
   * for one does not carry over to the other.
   */
  Id: number; Typeid: number; Name: string; Luckytime: number; Lucky_rare: List; Jackpot: List; Desc: string; Sub_type: number; Gen: number;
}>;
export type GashaponluckyTableGroup = TableGroup<'Typeid' | 'Gen'>;
export interface GashaponluckyTable extends Table<GashaponluckyConfig, GashaponluckyTableGroup> {
  Get_typeid(typeid: Key): Rows<GashaponluckyConfig>;
  Get_gen(gen: Key): Rows<GashaponluckyConfig>;
}
export const [GetGashaponluckyTable, LoadGashaponluckyTable] = defineTable<GashaponluckyTable>('gashaponlucky.json', 'Id Typeid Name:text Luckytime Lucky_rare:list Jackpot:list Desc:text Sub_type Gen', 'Get_typeid Get_gen');

/**
 * The first ten columns match GashaponConfig in name and type; after them come Is_expensive and
 * Display where the other has Yield. A helper that reads just the shared columns can take rows of
 * both tables.
 */
export type ExgashaponConfig = Readonly<{
  RewardId: number; Order: number; ItemId: number; Ltemname: string; Quality: number; DropCount: number; Probability: number;
  Jackpot: number; JackpotPreview: number; Ifdebrist: number; Is_expensive: number; Display: number;
}>;
export type ExgashaponTableGroup = TableGroup<'Order' | 'ItemId' | 'Quality' | 'Jackpot' | 'Order_Jackpot' | 'Order_Quality_Jackpot' | 'Order_JackpotPreview' | 'Order_Quality' | 'Order_ItemId'>;
export interface ExgashaponTable extends Table<ExgashaponConfig, ExgashaponTableGroup> {
  Get_Order(order: Key): Rows<ExgashaponConfig>;
  Get_ItemId(itemId: Key): Rows<ExgashaponConfig>;
  Get_Quality(quality: Key): Rows<ExgashaponConfig>;
  Get_Jackpot(jackpot: Key): Rows<ExgashaponConfig>;
  Get_Order_Jackpot(order: Key, jackpot: Key): Rows<ExgashaponConfig>;
  Get_Order_Quality_Jackpot(order: Key, quality: Key, jackpot: Key): Rows<ExgashaponConfig>;
  Get_Order_JackpotPreview(order: Key, jackpotPreview: Key): Rows<ExgashaponConfig>;
  Get_Order_Quality(order: Key, quality: Key): Rows<ExgashaponConfig>;
  Get_Order_ItemId(order: Key, itemId: Key): Rows<ExgashaponConfig>;
}
export const [GetExgashaponTable, LoadExgashaponTable] = defineTable<ExgashaponTable>('exgashapon.json', 'RewardId Order ItemId Ltemname:text Quality DropCount Probability Jackpot JackpotPreview Ifdebrist Is_expensive Display', 'Get_Order Get_ItemId Get_Quality Get_Jackpot Get_Order_Jackpot Get_Order_Quality_Jackpot Get_Order_JackpotPreview Get_Order_Quality Get_Order_ItemId');

export type GetgashaponConfig = Readonly<{
  Id: number; Type: number; Count: number; Gashapontype: string; Giveitemid: List; Giveitempar: List; Reduceitemid: number;
  Quantity: number; Name: string; Show_rank: number; Serve_id: number; Image_path: string; Word_path: string;
}>;
export type GetgashaponTableGroup = TableGroup<'Type' | 'Type_count'>;
export interface GetgashaponTable extends Table<GetgashaponConfig, GetgashaponTableGroup> {
  Get_type(type: Key): Rows<GetgashaponConfig>;
  Get_type_count(type: Key, count: Key): Rows<GetgashaponConfig>;
}
/**
 * The doubled Get is the accessor prefix followed by the table name Getgashapon, which is why the
 * loader is LoadGetgashaponTable. The spec wraps before Word_path, so the whitespace there
 * includes a line break.
 */
export const [GetGetgashaponTable, LoadGetgashaponTable] = defineTable<GetgashaponTable>('getgashapon.json', `Id Type Count Gashapontype:text Giveitemid:list Giveitempar:list Reduceitemid Quantity Name:text Show_rank Serve_id Image_path:text
  Word_path:text`, 'Get_type Get_type_count');

export type BallMartConfig = Readonly<{
  Id: number; BallId: number; BallRandomCount: List; BallRandomPrice: List; UpdateInterval: number; SaleTime: number; MaxSKU: number;
  MinSKU: number; SuggestPrice: number;
}>;
export type BallMartTableGroup = TableGroup<'BallId'>;
export interface BallMartTable extends Table<BallMartConfig, BallMartTableGroup> {
  Get_ballId(ballId: Key): Rows<BallMartConfig>;
}
/**
 * The file name starts with a lower-case b and keeps the capital M, so it can be derived neither
 * by copying the type name nor by lower-casing it.
 */
export const [GetBallMartTable, LoadBallMartTable] = defineTable<BallMartTable>('ballMart.json', 'Id BallId BallRandomCount:list BallRandomPrice:list UpdateInterval SaleTime MaxSKU MinSKU SuggestPrice', 'Get_ballId');

export type BallMartconfigConfig = Readonly<{
  Id: number; Key: string; Value: number;
}>;
export type BallMartconfigTableGroup = TableGroup<'Key'>;
export interface BallMartconfigTable extends Table<BallMartconfigConfig, BallMartconfigTableGroup> {
  /**
   * Key the type is the imported lookup argument, while Key the column is a string property of the
   * row. The two live in separate namespaces and do not clash.
   */
  Get_key(key: Key): Rows<BallMartconfigConfig>;
}
export const [GetBallMartconfigTable, LoadBallMartconfigTable] = defineTable<BallMartconfigTable>('ballMartconfig.json', 'Id Key:text Value', 'Get_key');

export type BallExchangeConfig = Readonly<{
  Id: number; ConsumedID: number; ExchangeID: number; ConsumedNum: number; ExchangeNum: number; DailyLimited: number;
}>;
export type BallExchangeTableGroup = TableGroup<'ConsumedID_exchangeID' | 'ConsumedID'>;
export interface BallExchangeTable extends Table<BallExchangeConfig, BallExchangeTableGroup> {
  /**
   * The name joins ConsumedID and ExchangeID, and the arguments follow that order. There is a
   * separate lookup for ConsumedID alone but none for ExchangeID alone.
   */
  Get_consumedID_exchangeID(consumedID: Key, exchangeID: Key): Rows<BallExchangeConfig>;
  Get_consumedID(consumedID: Key): Rows<BallExchangeConfig>;
}
export const [GetBallExchangeTable, LoadBallExchangeTable] = defineTable<BallExchangeTable>('ballExchange.json', 'Id ConsumedID ExchangeID ConsumedNum ExchangeNum DailyLimited', 'Get_consumedID_exchangeID Get_consumedID');

export type DropConfig = Readonly<{
  RewardId: number; Order: number; Name: string; RewardCondition: number; ItemId: number; DropCount: number; Is_show: number;
  Probability: number;
}>;
export type DropTableGroup = TableGroup<'Order'>;
export interface DropTable extends Table<DropConfig, DropTableGroup> {
  Get_Order(order: Key): Rows<DropConfig>;
}
export const [GetDropTable, LoadDropTable] = defineTable<DropTable>('drop.json', 'RewardId Order Name:text RewardCondition ItemId DropCount Is_show Probability', 'Get_Order');

/**
 * This row type has the same columns and types as DropConfig. TypeScript compares structure, so
 * rows from one table are accepted where the other's are expected, and the compiler will not
 * notice a mix-up.
 */
export type KivarondropConfig = Readonly<{
  RewardId: number; Order: number; Name: string; RewardCondition: number; ItemId: number; DropCount: number; Is_show: number;
  Probability: number;
}>;
export type KivarondropTableGroup = TableGroup<'Order'>;
export interface KivarondropTable extends Table<KivarondropConfig, KivarondropTableGroup> {
  Get_Order(order: Key): Rows<KivarondropConfig>;
}
export const [GetKivarondropTable, LoadKivarondropTable] = defineTable<KivarondropTable>('kivarondrop.json', 'RewardId Order Name:text RewardCondition ItemId DropCount Is_show Probability', 'Get_Order');
