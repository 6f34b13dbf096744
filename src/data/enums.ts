/** `Type` of `C2S_QueRank`: leaderboards of the player's own server. */
export const RankType = {
  战力: 1,
  等级: 2,
  积分: 3,
  图鉴: 4,
  天空之塔: 5,
  道馆数量: 6,
  道馆训练: 7,
  道馆挑战: 8,
  道馆活跃: 9,
  充值排行: 10,
  军团之争: 11,
  PVP竞技场: 12,
  道馆赛季Top: 13,
  主线通关: 14,
  成就: 15,
  鲜花: 16,
} as const;
export type RankType = (typeof RankType)[keyof typeof RankType];

/** `RankType` of `C2S_GlobalRank`: leaderboards of all servers together. */
export const RankPanelType = {
  全服战力排行: 1,
  全服天空之塔排行: 2,
  全服充值排行榜: 3,
  PVP竞技场: 4,
  军团: 5,
  组队战: 6,
  捕虫大会: 7,
  捕虫大会每日排行: 8,
  道馆活跃排行榜: 9,
} as const;
export type RankPanelType = (typeof RankPanelType)[keyof typeof RankPanelType];

export const TeamUpState = { None: 0, InTeam: 1, Fighting: 2 } as const;
/** `PlayerStatus` in a team of the team-up battle. */
export const TeamUpRole = { none: 0, leader: 1, member: 2 } as const;
export const MarketExchangeType = { Buy: 1, Sell: 2 } as const;
/** What the friend picker is for: inviting a friend, or opening a private chat. */
export const InviteStyle = { default: 0, chat: 1 } as const;
export type InviteStyle = (typeof InviteStyle)[keyof typeof InviteStyle];
export const FirstWinType = { 捕虫大会: 1 } as const;
/** `Status` of a duel request and of its answers. */
export const DuelStatus = { asks: 0, accepts: 1, refuses: 2 } as const;
/** What `C2S_ChangeFriendStatus` asks for. */
export const FriendStatusFlag = { Apply: 0, Accept: 1, Reject: 2, Block: 3, Unblock: 4, Delete: 5 } as const;
/** `Flag` of `S2C_SyncChangeFriendStatus`: news about another player. */
export const FriendChange = { applied: 0, friend: 1, removed: 5, flower: 6 } as const;
/** `Status` of `S2C_Pet`. */
export const PetChange = { added: 1, gone: 2, changed: 3 } as const;
/** Indexes of the red dots of features. The server sends them among the red dots of activities, whose indexes are above 0. */
export const FeatureRedPointIndex = { Expedition: -1, PVP: -2, TOWER: -3, PLANT: -4 } as const;
export const GmCommandType = { 物品: 1, 重置: 2, 引导: 3, 关卡: 4 } as const;

/** `Channel` of chat lines. `fullService` reaches all servers, `currentService` only the player's own. */
export const ChatChannel = { fullService: 0, currentService: 1, camp: 2, recruit: 3, catch: 4, private: 5, system: 6, marquee: 7 } as const;
export type ChatChannel = (typeof ChatChannel)[keyof typeof ChatChannel];
/** `ChannelType` of an invitation in the chat: what it invites to. */
export const ChatInviteType = { 组队战: 1, 捕虫大赛: 2 } as const;

/** Pages of the chat widget, and first argument of the events that refresh them. */
export const ChatPageType = { Chat: 0, Events: 1, BattleReports: 2 } as const;

export const CatchPlayerStatus = { 捕捉: 0, 围观: 1 } as const;
/** `Status` of `S2C_SyncWaitingRoomPlayerInfo`: a player has entered or left the waiting room of a contest. */
export const WaitingRoomChange = { joined: 0, left: 1 } as const;
export const CatchRoomType = { 普通捕捉: 0, 传说捕捉: 1, 捉宠pk: 2, 超越来袭: 3 } as const;
export const CatchMapType = { 捕捉场景: 1, 捉宠pk: 2 } as const;
/** `EventType` of the random events in a catch room. */
export const CatchEventType = { 捕捉概率up类: 1, 掉落类: 2, 捕虫加分事件: 3, 捕捉场景出宝箱: 4 } as const;
/** `preg`: not there yet. `star`: appearing. `end`: disappearing. */
export const CatchPetState = { preg: 0, walk: 1, star: 2, end: 3, dead: 4, onCatch: 5 } as const;
export type CatchPetState = (typeof CatchPetState)[keyof typeof CatchPetState];

export const TaskStatus = { 未完成: 2, 完成未领奖: 3, 完成已领奖: 4, 删除任务: 5 } as const;

export const BattleType = {
  主线战斗: 0,
  主线随机事件: 1,
  道馆挑战: 2,
  道馆训练: 3,
  PVP: 4,
  PVE: 5,
  爬塔: 6,
  远征: 7,
  军团: 8,
  竞技场: 9,
  组队战: 10,
  主线BOSS战斗: 11,
  露波的宝藏: 12,
  战斗记录播放: 99,
} as const;
export type BattleType = (typeof BattleType)[keyof typeof BattleType];

/** Teams that the player puts together. */
export const FormationType = {
  玩家挂机: 0,
  爬塔: 1,
  远征: 2,
  PVP竞技场防守: 3,
  PVP竞技场攻击: 4,
  军团防守阵容: 5,
  军团攻击阵容: 6,
  组队战阵容: 7,
} as const;
export type FormationType = (typeof FormationType)[keyof typeof FormationType];

/** `EventType` of the events that the idling team meets on its way. */
export const MainBattleEventType = {
  宝箱: 1,
  玩家: 2,
  Npc: 3,
  青穗鸭猜拳: 4,
  多选一个物品: 5,
  回答问题: 6,
  专属限时礼包: 7,
  野生精灵喂食: 8,
  红包: 9,
  劫匪: 10,
  遭遇劲敌: 11,
} as const;
/** Results of the options that the player can choose in an idle event. */
export const MainBattleEventResult = {
  忽略: 0,
  喂食获得宠物: 1,
  青穗鸭猜拳窗口: 2,
  获得物品: 5,
  扣除指定道具: 6,
  战斗: 7,
  选择答题答案: 8,
  跳转指定界面: 9,
} as const;

/** The activities: values of the field `ActType` in messages about them. */
export const ActBackType = {
  Act_Back_Type_首充: 1,
  Act_Back_Type_成长基金: 2,
  Act_Back_Type_OneRechage: 3,
  Act_Back_Type_TotalRecharge: 4,
  Act_Back_Type_7天签到: 9,
  Act_Back_Type_嘉年华: 11,
  Act_Back_Type_OnlineAward: 12,
  Act_Back_Type_一元购: 13,
  Act_Back_Type_开服礼包: 15,
  Act_Back_Type_嘉年华礼包: 16,
  Act_Back_Type_会员礼包: 18,
  Act_Back_Type_等级礼包: 19,
  Act_Back_Type_活动扭蛋: 23,
  Act_Back_Type_命运之轮: 24,
  Act_Back_Type_累计消耗: 28,
  Act_Back_Type_DailySign: 30,
  Act_Back_Type_每月签到: 36,
  Act_back_Type_AD: 45,
  Act_Back_Type_直购礼包: 46,
  Act_Back_Type_14_Sign_In: 49,
  Act_Back_Type_PVPLeague: 50,
  Act_Back_Type_道馆: 52,
  Act_Back_Type_通关奖励: 53,
  Act_Back_Type_投球有礼: 54,
  Act_Back_Type_十连福利: 55,
  Act_Back_Type_自选礼包: 56,
  Act_Back_Type_金币集市: 57,
  Act_Back_Type_通关奖励排行榜: 59,
  Act_Back_Type_绑定手机: 60,
  Act_Back_Type_超越来袭: 61,
  Act_Back_Type_训练师证: 62,
  /** The client's own page; the server sends only its red dot. */
  Act_Back_Type_特权卡: 1001,
} as const;
export type ActBackType = (typeof ActBackType)[keyof typeof ActBackType];
