/** Fixed values that table columns and pet records hold. */

export const PropSubClassify = { BALL: 1, CULTIVATE: 2, MEGA: 3, STRIL: 4, SEED: 5 } as const;
export const AvatarSubClassify = { 头像框: 1, 角色头像: 2, 精灵头像: 3 } as const;
export const OtherSubClassify = { 精灵食材: 6, 随机获得章节精灵碎片礼包: 7 } as const;
export const GiftType = { 随机掉落: 1, 固定掉落: 2, 非礼包类道具: 3, 可自选奖励: 4 } as const;
export const Rarity = { 普通: 1, 稀有: 2, 史诗: 3, 传说: 4, 超越: 5, 超越_plus: 6 } as const;

/** Kinds of a pet's stat records, from their field `Index`. A record without `Index` is of kind `level`. */
export const PetPropertyIndex = {
  level: 0,
  race: 1,
  seer: 2,
  individual: 3,
  growth: 4,
  totalGrowth: 5,
  seerMax: 6,
  mega: 7,
  equipment: 8,
  mixPercent: 9,
} as const;
export type PetPropertyIndex = (typeof PetPropertyIndex)[keyof typeof PetPropertyIndex];

/** Stat numbers of the effort table and of the stat hexagon. Windows list the stats in the order of `StatDisplayOrder`. */
export const PetPropertyType = { Hp: 1, Atk: 2, MAtk: 3, Speed: 4, Def: 5, MDef: 6 } as const;
export type PetPropertyType = (typeof PetPropertyType)[keyof typeof PetPropertyType];
export const StatDisplayOrder = ['Hp', 'Atk', 'Def', 'MAtk', 'MDef', 'Speed'] as const;

export const TaskType = { 主线: 1, 日常: 2, 周常: 3, 成就: 4, 道馆: 5, 嘉年华: 6, 引导: 7, 训练师: 8, 竞技场: 9 } as const;

/** Kinds of goods sold for real money, as far as the client needs them. The server has more. */
export const RechargeType = { 充值商品: 1, 普通月卡: 2, VP月卡: 3 } as const;

/** Row ids of the shop table. */
export const ShopType = {
  水晶商店: 1,
  友好商店: 2,
  放生商店: 3,
  爬塔商店: 4,
  种植商店: 5,
  捕虫商店: 6,
  联赛商店: 7,
  组队商店: 8,
  道馆商店: 9,
  广告商店: 10,
  金币兑换: 11,
  神秘商店: 12,
} as const;

/** Kinds of ads: the values of `Type` in the advertising table. */
export const AdType = {
  快速战斗: 1,
  挂机双倍: 2,
  远征券: 3,
  爬塔券: 4,
  PvP联赛: 5,
  种植园时长: 6,
  精灵球捕捉: 7,
  道馆挑战券: 8,
  道馆训练券: 9,
  免费扭蛋机: 10,
  寻宝队立即完: 11,
} as const;
export type AdType = (typeof AdType)[keyof typeof AdType];
