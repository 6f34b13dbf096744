/*
 * Decides which activity types the activity centre lists and builds the icon address for a type.
 * The set and the icon names are separate, so a new type may need an entry in both.
 */
import { ActBackType as Act } from '../enums.ts';

/** Types of the activities that the activity centre lists. */
export const ACTIVITY_CENTER_TYPES: ReadonlySet<number> = new Set([
  Act.Act_Back_Type_DailySign, Act.Act_Back_Type_等级礼包, Act.Act_Back_Type_TotalRecharge, Act.Act_Back_Type_OneRechage, Act.Act_Back_Type_投球有礼,
  Act.Act_Back_Type_十连福利, Act.Act_Back_Type_每月签到, Act.Act_Back_Type_嘉年华, Act.Act_Back_Type_一元购, Act.Act_Back_Type_成长基金,
  Act.Act_Back_Type_开服礼包, Act.Act_Back_Type_命运之轮, Act.Act_Back_Type_14_Sign_In, Act.Act_Back_Type_累计消耗,
]);

const ACTIVITY_ICON_NAMES: Record<number, string> = {
  [Act.Act_Back_Type_特权卡]: '特权卡',
  [Act.Act_Back_Type_等级礼包]: '等级礼包',
  [Act.Act_Back_Type_DailySign]: '每日登陆',
  [Act.Act_Back_Type_TotalRecharge]: '累计充值',
  [Act.Act_Back_Type_OneRechage]: '单笔充值',
  [Act.Act_Back_Type_投球有礼]: '投球有礼',
  [Act.Act_Back_Type_每月签到]: '每日签到',
  [Act.Act_Back_Type_嘉年华]: '嘉年华',
  [Act.Act_Back_Type_命运之轮]: '命运之轮',
  [Act.Act_Back_Type_会员礼包]: 'VIP礼包',
  [Act.Act_Back_Type_成长基金]: '成长基金',
  [Act.Act_Back_Type_一元购]: '一元购',
  [Act.Act_Back_Type_7天签到]: '7天累计登录',
  [Act.Act_Back_Type_累计消耗]: '累计消费',
  [Act.Act_Back_Type_自选礼包]: '定制礼包',
  [Act.Act_Back_Type_直购礼包]: '直购礼包',
};

export function getActivityIconUrl(type: number): string {
  // This icon is in the 通用 package, so it returns before the lookup, which can only build 活动
  // addresses.
  if (type === Act.Act_Back_Type_十连福利) return 'ui://通用/图标_十连福利';
  // A type without an entry gets the 通关有奖 icon; Act_Back_Type_14_Sign_In, for example, is listed
  // in the centre but has no name here.
  return `ui://活动/图标_${ACTIVITY_ICON_NAMES[type] ?? '通关有奖'}`;
}
