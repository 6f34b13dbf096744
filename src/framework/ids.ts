/** Items that the client must know by id. Pets are items too. */
export const ItemId = {
  金币: 1,
  水晶: 2,
  角色经验: 3,
  VIP经验: 4,
  精灵经验: 5,
  捉宠币: 6,
  集市币: 7,
  放生币: 8,
  PvP币: 11,
  扭蛋币: 14,
  爬塔入场券: 16,
  远征入场券: 17,
  竞技场PVP票子: 18,
  爬塔秘宝钥匙: 27,
  稀有秘宝钥匙: 28,
  传说秘宝钥匙: 29,
  精灵糖果: 204007,
  普通任务书: 32,
  稀有任务书: 33,
  道馆挑战券: 34,
  道馆训练券: 35,
  种子兑换券: 21,
  种植币: 31,
  大师球: 201004,
  精灵球: 201001,
  超级球: 201002,
  大师球碎片: 307004,
  改名卡: 605001,
  草莓: 205023,
  斐洛蛟: 101210,
  焰尾蜥: 101005,
  泡壳龟: 101010,
  青芽蛙仔: 101001,
  雷达电池: 25,
  mega石碎片: 303019,
} as const;
export type ItemId = (typeof ItemId)[keyof typeof ItemId];

/** Variables that the server keeps for a player. Each holds a number, a list of numbers, or pairs of key and value. */
export const PlayerVariableId = {
  重置精灵次数: 301,
  /** Number of bag cells for a kind of item. The kind's `ItemClassify` is added to this id. */
  背包格数: 320,
  好友收花数量: 328,
  月卡周卡时间戳: 350,
  永久卡标识: 351,
  月卡周卡上次领取时间: 352,
  永久卡上次领取时间: 353,
  道馆训练次数: 355,
  道馆训练增加声望值: 356,
  道馆挑战次数: 357,
  道馆挑战扣除声望值: 358,
  /** Unused. Its id is also that of 永久卡上次领取时间, which is used. */
  兑换集市币数量: 353,
  /** Pairs: item id, amount exchanged. */
  兑换道具数量: 359,
  寻宝队免费次数: 360,
  /** List of finished guide ids. */
  引导id: 361,
  kszd_战斗次数: 362,
  /** Pairs: the week's quick fights and their reward boxes, see `QuickFightKey`. */
  kszd_周奖励领取: 363,
  /** Pairs: catch map id, reward state. */
  捕捉收集奖励领取状态: 365,
  /** List of gym ids. */
  道馆第一次通关的道馆: 366,
  /** Pairs: `AdType`, number of videos watched today. */
  观看广告次数: 368,
  lj_事件累计完成: 369,
  bx_宝箱id: 370,
  /** Pairs: stage kind, visits used today. */
  露波的宝藏: 371,
  /** List of cleared stages, as `getStageCode` numbers them. */
  露波的宝藏首通数据: 372,
} as const;
export type PlayerVariableId = (typeof PlayerVariableId)[keyof typeof PlayerVariableId];

/** Ways to get an item, named as in the table of item sources. */
const ITEM_SOURCES = [
  'MEGA进化', 'PvP联赛', '捕虫大会', '捕虫商店', '成就', '充值', '转传说出没', '道馆任务', '道馆商店', '道馆战斗', '兑换', '放生精灵',
  '挂机战斗', '好友送花', '合成', '精灵放生', '精灵扭蛋机', '精灵球集市', '军团夺宝', '快速挂机', '任务', '随机事件', '天空之塔', '图鉴',
  '协战奖励', '学习机扭蛋机', '寻宝队', '野外捕捉', '友好商店', '远征之路', '运营活动', '种植园', '种植园商店', '装备扭蛋机', '组队商店', '组队战',
  '组队战商店', '水晶商店', '联赛商店', '放生商店', '爬塔商店', '广告商店', '商店购买', '金币商店', '转野外捕捉', '转挂机战斗',
] as const;
export type ItemSourceName = (typeof ITEM_SOURCES)[number];
export const ItemSourceName = Object.fromEntries(ITEM_SOURCES.map((name) => [name, name])) as { [K in ItemSourceName]: K };
