import { GetActivity_nameTable } from '../tables/index.ts';

const PRIVILEGE_CARDS_TYPE = 1001;
export const getActivity = (type: number) => GetActivity_nameTable().Get_typeid(type)?.[0];
export const getActivityName = (type: number) => (type === PRIVILEGE_CARDS_TYPE ? '特权礼包' : getActivity(type)?.Activity_name);

/** Price of the growth fund, in crystals. */
export const GROWTH_FUND_PRICE = 1000;
/** Days in the monthly sign-in calendar. Entries with this `Idx` or a higher one are bonus boxes for the total number of days signed in. */
export const SIGN_IN_CALENDAR_DAYS = 30;
/** Carnival tasks per day. `Idx` modulo this number is a task's position within its day. */
export const CARNIVAL_TASKS_PER_DAY = 5;
/** Value of `Condition` that means: the pack's purchase limit is reset every day. */
export const DAILY_PACK_CONDITION = 1;
