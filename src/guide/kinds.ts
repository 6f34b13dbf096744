export const GuideKind = { 强制: 0, 被动: 1, 点击: 2 } as const;

/** Direction in which the hand points. `无`: no hand. `三选一`: one hand at each of the three starter pets. */
export const GuideHandDir = { 上: 0, 下: 1, 左: 2, 右: 3, 无: 4, 三选一: 5 } as const;

/** What a step does to the game, before its target is shown or when it is tapped. */
export const GuideAction = {
  允许挂机: '允许挂机', 禁止挂机: '禁止挂机', 开始遇敌: '开始遇敌', 遇到敌人: '遇到敌人', 战斗完成: '战斗完成', 挑战首领: '挑战首领', 挑战首领结束: '挑战首领结束',
  增加事件: '增加事件', 遇到博士: '遇到博士', 不显示奖励: '不显示奖励', 新手结束: '新手结束', 暂停战斗: '暂停战斗', 果实成熟: '果实成熟', 选择道馆阵营: '选择道馆阵营',
  选择道馆攻击: '选择道馆攻击', 选择道馆占领: '选择道馆占领', 选择道馆己方: '选择道馆己方', 选择道馆敌方: '选择道馆敌方',
} as const;

/** Ids of guides that the code treats in a special way. */
export const GuideSpecialId = {
  精灵三选一: 1001002, 遇敌引导: 1001004, 挑战首领: 1001005, 挑战首领3: 1001015, 斐洛蛟: 1001030, 道馆引导结束: 1001045, 通关类型的引导: 200500,
} as const;

/** Guides up to this id report each step to the analytics. */
export const LAST_REPORTED_GUIDE = 1001018;
