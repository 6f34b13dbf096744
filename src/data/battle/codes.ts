import type { BattleBuff, BattlePet, BattlePetRecord } from '@proto';

/** Codes and types of the battle rounds that the server sends. */

export type BattleAction = BattlePetRecord;
/** What an action does to one pet. */
export type BattleTargetResult = BattlePet;
export type BattleBuffChange = BattleBuff;

/** `MarkStatus` of `C2S_MarkBattle`. */
export const BattleMarkStatus = { 准备完毕: 0, 回合结束: 1, 选择集火对象: 2, 跳过战斗: 3 } as const;
/** `Result` of a round. Whatever isn't 0 ends the battle. */
export const BattleRoundResult = { 继续战斗: 0, 正常结束: 1, 战斗异常: 2 } as const;
export const BattleProcessState = { Waiting: 0, Processing: 1, End: 2 } as const;
export type BattleProcessState = (typeof BattleProcessState)[keyof typeof BattleProcessState];

/** Values of the field `PetStatus` in `BattlePetRecord`: the phase of a pet's action, or another event. */
export const BattleActionStatus = {
  开始行动_1: 1,
  开始释放技能_2: 2,
  结束释放技能_3: 3,
  行动结束_4: 4,
  触发身上buff_5: 5,
  上阵_6: 6,
  下阵_7: 7,
  回合开始_8: 8,
  回合结束_9: 9,
  触发特性_10: 10,
} as const;

export const BattleReportType = { 战斗信息: 0, 回合标题: 1, 行动内容: 2 } as const;
export type BattleReportType = (typeof BattleReportType)[keyof typeof BattleReportType];
/** Values of the field `BuffStatus` for weather. For a pet's state, 1 means that the state begins, and any other value that it ends. */
export const BattleBuffStatus = { 新增: 1, 移除: 2, 触发效果: 3 } as const;

/** Side of a team. The player's own team is always 正方. */
export const BattleSide = { 正方: 1, 对方: 2 } as const;
export type BattleSide = (typeof BattleSide)[keyof typeof BattleSide];
/** Maximum number of pets of one side on the field; the others wait. */
export const MAX_FIELD_PETS = 6;
/** Position of a pet that isn't on the field. On the field the player's pets stand at 1 to 6, the opponent's at 11, 22 … 66. */
export const BATTLE_IDLE_POS_INDEX = -1;

/** Values of the field `SkillStatus` in `BattleTargetResult`: how a move has hit its target. */
export const HitStatus = { 正常: 0, 暴击: 1, MISS: 2, 免疫: 3, 加血: 20 } as const;
/** Value of the field `EffectStatus` in `BattleTargetResult` if the hit was super effective. */
export const EFFECT_HIT_STATUS_效果拔群 = 1;

/** Bits of the field `ChangePropertyValue` in `BattleTargetResult`: one for each other field that is set. Listed in the order in which changes are shown. */
export const ChangeFlag = {
  FloatHp: 1,
  FloatAtk: 1 << 1,
  FloatMAtk: 1 << 2,
  FloatDef: 1 << 3,
  FloatMDef: 1 << 4,
  FloatSpeed: 1 << 5,
  Atk: 1 << 6,
  MAtk: 1 << 7,
  Def: 1 << 8,
  MDef: 1 << 9,
  Speed: 1 << 10,
  HitRate: 1 << 11,
  AvoidRate: 1 << 12,
  CriticalHit: 1 << 13,
  ActionPoint: 1 << 14,
  BattleBuffList: 1 << 15,
  Skills: 1 << 16,
  Features: 1 << 17,
  PetTypes: 1 << 18,
  Equip: 1 << 19,
} as const;

/** Changes that are shown on a pet. The values are the keys of their texts. */
export const BattlePropertyName = {
  血量: '血量',
  战斗力: '战斗力',
  特攻: '特攻',
  防御力: '防御力',
  特防: '特防',
  速度: '速度',
  战斗力能力: '攻击能力变化',
  特攻能力: '特攻能力变化',
  防御力能力: '防御能力变化',
  特防能力: '特防能力变化',
  速度能力: '速度能力变化',
  命中率: '命中能力变化',
  闪避率: '回避能力变化',
  会心一击: '会心等级变化',
  行动点: '行动点',
  灼伤: '灼伤',
  冰冻: '冰冻',
  麻痹: '麻痹',
  中毒: '中毒',
  剧毒: '剧毒',
  睡眠: '睡眠',
  混乱: '混乱',
  硬直: '硬直',
  束缚: '束缚',
  畏缩: '畏缩',
  着迷: '着迷',
} as const;
export type BattlePropertyName = (typeof BattlePropertyName)[keyof typeof BattlePropertyName];

/** States of a pet. Key: `Result_id` of the state in `result.json`. */
export const STATE_NAME_BY_ID: Readonly<Record<string, BattlePropertyName>> = {
  burn: '灼伤',
  freeze: '冰冻',
  paralysis: '麻痹',
  poison: '中毒',
  badlypoison: '剧毒',
  sleep: '睡眠',
  confusion: '混乱',
  flinch: '畏缩',
  infatuation: '着迷',
  bound: '束缚',
  stun: '硬直',
};

export const WeatherType = {
  大晴天: 'sunny',
  下雨: 'rain',
  沙暴: 'sandstorm',
  冰雹: 'hail',
  雾: 'fog',
  大日照: 'harshsunlight',
  大雨: 'heavyrain',
  乱流: 'strongwinds',
} as const;
export type WeatherType = (typeof WeatherType)[keyof typeof WeatherType];
