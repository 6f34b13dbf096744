import { GetActivity_nameTable } from '../tables/index.ts';

const PRIVILEGE_CARDS = 1001;
export const getActivity = (type: number) => GetActivity_nameTable().Get_typeid(type)?.[0];
export const getActivityName = (type: number) => (type === PRIVILEGE_CARDS ? '特权礼包' : getActivity(type)?.Activity_name);

/** Of the growth fund, in crystals. */
export const FUND_PRICE = 1000;
/** Days of the monthly calendar; the boxes for many days stand behind them. */
export const CALENDAR_DAYS = 30;
/** `Idx` tells which of its day's tasks one of the carnival is. */
export const CARNIVAL_TASKS_A_DAY = 5;
/** `Condition` of a pack whose limit holds for a day. */
export const DAILY_PACK = 1;
